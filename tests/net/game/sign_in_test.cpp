/*
 * Plays the answers to a sign-in, good and refused, and the notices that can end a session. A good
 * answer fills ZKUserInfo::my and sets off a fixed row of requests, some of which may only follow
 * in later frames.
 */
#include "core/service_info.hpp"
#include "model/json.hpp"
#include "net/chat/chat_server_manager.hpp"
#include "server/player.hpp"
#include "state/social/friends.hpp"
#include "trace.hpp"

using Steps = Trace::Steps;

TEST(SignInReplies, BringThePlayerInAndAskForTheRest) {
  Trace trace;
  ServiceInfoManager service;
  ChatServerManager chat;
  Managers::Set<ServiceInfoManager>(&service);
  Managers::Set<ChatServerManager>(&chat);
  LoginAccountData account;
  sample::Fresh(account, 7);
  // Joins the handler's steps with those of the next five frames into one list. The text in more
  // goes behind recvCount and so has to start with a comma.
  auto enter = [&](Errors error, const char* more = "") {
    auto steps = trace.Feed("SignUserAck",
                            fmt::format(R"({{"loginData": {}, "recvCount": 2{}}})", ToJson(&account), more), error);
    for (auto& step : trace.Frames(5)) steps.push_back(step);
    return steps;
  };
  const Steps rest{"request GetSeasonDataReq", "request GetShopInfoReq PGetShopInfoReq{}",
                   "request GetChatServerReq", "event OnSignUserAck"};
  auto with = [&](Steps first) {
    first.insert(first.end(), rest.begin(), rest.end());
    return first;
  };
  // Trace gives the player an account; without it this counts as a fresh sign-in.
  ZKUserInfo::my.accountInfo = nullptr;
  EXPECT_EQ(enter(Errors::S_OK), with({"attribution ko-login", "strings"}));
  EXPECT_EQ(ZKUserInfo::my.friendsData->giftReceiveCount, 2);
  // Failed answers must not break the chain: the remaining requests and the final event still
  // come.
  trace.answer = false;  // every one of them fails
  EXPECT_EQ(enter(Errors::S_OK, R"(, "guildInfo": {"guildMemberInfo": {}, "guildInfo": {"guildUID": 3}})"),
            with({"attribution ko-login", "strings", "request GetGuildDungeonDataReq", "state OnChangeResult"}));

  // Cleared again so that the last check can tell that none of the refusals filled it.
  ZKUserInfo::my.accountInfo = nullptr;
  EXPECT_EQ(enter(Errors::E_SendSignUser_Update), Steps{"error E_SendSignUser_Update, then quit"});
  EXPECT_EQ(enter(Errors::E_CheckConnectService_CheckBlockUserInvoke), Steps{"request TicketTimeCheckReq"});
  EXPECT_EQ(enter(Errors::E_SendSignUser_ConnectedUser),
            (Steps{"error E_SendSignUser_ConnectedUser", "event OnSignUserErrorAck E_SendSignUser_ConnectedUser"}));
  EXPECT_FALSE(ZKUserInfo::my.accountInfo);
}

TEST(SignInReplies, NoticesEndTheGame) {
  Trace trace;
  EXPECT_EQ(trace.Feed("MaintenanceNotice"), Steps{"popup PopupConfirm 23885 23884"});
  EXPECT_EQ(trace.Feed("BlockUserNot", R"({"blockDesc": "rude", "blockInfo": {}})", Errors(5)),
            Steps{"popup PopupBlockConfirm"});
  EXPECT_EQ(trace.Feed("CheckChannelAccountAllAck", R"({"channelData": [{"channel": 3}]})"),
            Steps{"event OnCheckChannelAccountAllAck S_OK"});
  EXPECT_EQ(trace.Feed("CheckChannelAccountAllAck", "{}", Errors::E_CheckConnectService_CheckBlockUserInvoke),
            Steps{"event OnCheckChannelAccountAllAck E_CheckConnectService_CheckBlockUserInvoke"});
  // The refused answer brought no channels and leaves the one from before in place.
  EXPECT_EQ(ZKUserInfo::my.channelData.size(), 1u);
}
