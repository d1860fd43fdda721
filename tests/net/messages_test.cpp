/*
 * Checks the layer between the hub and the typed messages: requests go out as a name with a Base64
 * packet, and incoming packets are decoded and passed to the virtual method of the same name.
 * RecordingHub keeps what is sent and lets a test call the registered handlers by hand, as the
 * server would. Waiting for an answer runs over Loop frames, so each case moves the frames on
 * itself.
 */
#include <gtest/gtest.h>

#include "engine/base64.hpp"
#include "model/codec.hpp"

namespace {

// A hub without a network. result belongs to the latest request only; a test changes its state to
// make that sending fail afterwards.
struct RecordingHub : Hub {
  std::vector<std::string> sent;
  std::map<std::string, Handler> handlers;
  std::shared_ptr<SendResult> result;
  bool connected = true;

  bool Connected() const override { return connected; }
  std::shared_ptr<SendResult> Send(const std::string& message, std::optional<std::string> argument) override {
    sent.push_back(message + (argument ? " " + *argument : ""));
    return result = std::make_shared<SendResult>();
  }
  void On(const std::string& message, Handler handler) override {
    // emplace refuses a name that is already there, so registering a message twice fails the test.
    EXPECT_TRUE(handlers.emplace(message, handler).second) << message;
  }
};

struct GameServer : SignalRGameServerAck {
  std::shared_ptr<RecordingHub> hub = std::make_shared<RecordingHub>();
  std::vector<std::string> log;

  GameServer() {
    // The callbacks are registered on the hub set here, so this has to come first.
    SetHubInstance(hub);
    GameServerHubClient::InitGameServerCallBack(*this);
  }
  void MaintenanceNotice() override { log.push_back("notice"); }
  // Makes CheckStringAck throw, to see what becomes of someone waiting for that answer.
  bool fails = false;
  void CheckStringAck(Errors error, bool check) override {
    if (fails) throw std::runtime_error("as it should");
    log.push_back(fmt::format("handled {} {}", int(error), check));
  }
  void StartDailyDungeonAck(Errors error) override { log.push_back(fmt::format("started {}", int(error))); }
};

std::string Packet(const Record& packet) { return ToBase64(Encode(&packet)); }

TEST(Messages, RequestsTravelUnderTheirNameWithTheirPacket) {
  RecordingHub hub;
  Post(hub, UnitItemMountReq(5, Defines::ItemEquipType(9), 0));
  Post(hub, PostListReq());
  EXPECT_EQ(hub.sent, (std::vector<std::string>{"UnitItemMountReq kwUJAA==", "PostListReq"}));
}

TEST(Messages, AMessageReachesItsHandler) {
  GameServer server;
  PCheckStringAck packet;
  packet.check = true;
  // An error doesn't keep the message from its handler: both the 7 and the packet arrive.
  server.hub->handlers["CheckStringAck"](7, Packet(packet));
  server.hub->handlers["StartDailyDungeonAck"](0, "");
  server.hub->handlers["MaintenanceNotice"](0, "");
  EXPECT_EQ(server.log, (std::vector<std::string>{"handled 7 true", "started 0", "notice"}));
}

TEST(Messages, EachReachesTheHandlerOfItsName) {
  // Overrides nothing, so each call ends in the base method, which throws with its own name. That
  // name shows whether a message was wired to the right method.
  struct Bare : SignalRGameServerAck {} server;
  auto hub = std::make_shared<RecordingHub>();
  server.SetHubInstance(hub);
  GameServerHubClient::InitGameServerCallBack(server);
  EXPECT_FALSE(hub->handlers.empty());
  std::map<std::string, const RecordType*> types;
  for (auto* type : AllRecordTypes()) types[type->name] = type;
  for (auto& [name, handler] : hub->handlers) {
    // count comes first because operator[] would insert a null type for a message without a
    // packet.
    auto packet = types.count("P" + name) ? types["P" + name]->make() : Ref<Record>();
    std::string reached;
    try {
      handler(0, packet ? Packet(*packet) : "");
    } catch (const std::logic_error& failure) {
      reached = failure.what();
    }
    EXPECT_EQ(reached, name + " has no handler");
  }
}

// Everything that can become of a request
TEST(Messages, AnAnswerAlwaysComes) {
  // happens is what befalls the request between two frames; error and came are what the waiting
  // side must then be told.
  struct { const char* name; Errors error; bool came; std::function<void(GameServer&)> happens;
  } cases[] = {
      {"success", Errors::S_OK, true,
       [](auto& server) { server.hub->handlers["CheckStringAck"](0, Packet(PCheckStringAck())); }},
      {"refusal", Errors(7), true,
       [](auto& server) { server.hub->handlers["CheckStringAck"](7, Packet(PCheckStringAck())); }},
      {"unreadable", Errors::E_Client_Unknown, false,
       [](auto& server) { server.hub->handlers["CheckStringAck"](0, "?"); }},
      {"no packet", Errors::E_Client_Unknown, false,
       [](auto& server) { server.hub->handlers["CheckStringAck"](0, ToBase64("\xc0")); }},
      {"arguments of the wrong type", Errors::E_Client_Unknown, false,
       [](auto& server) { server.hub->handlers["CheckStringAck"](Hub::Unreadable, ""); }},
      {"handler fails", Errors::E_Client_Unknown, false,
       [](auto& server) {
         server.fails = true;
         // The exception still reaches whoever called the handler, while the waiting side gets
         // E_Client_Unknown.
         EXPECT_THROW(server.hub->handlers["CheckStringAck"](0, Packet(PCheckStringAck())), std::runtime_error);
       }},
      {"not sent", Errors::E_Client_ConnectFailedServer, false,
       [](auto& server) { server.hub->result->state = SendResult::Failed; }},
      {"lost after the answer came", Errors::S_OK, true,
       [](auto& server) {
         server.hub->handlers["CheckStringAck"](0, Packet(PCheckStringAck()));
         // The answer is already there, so neither the failed sending nor the end of the waits may
         // replace it.
         server.hub->result->state = SendResult::Failed;
         server.EndWaits();
       }},
  };
  for (auto& one : cases) {
    GameServer server;
    // The server is a parameter, not a capture: the lambda object is gone after this statement,
    // while the coroutine goes on and would read its captures from it.
    auto wait = [](GameServer& server) -> Task<Reply<PCheckStringAck>> {
      co_return co_await SentRequest<PCheckStringAck>(server.Ask(CheckStringReq({})));
    }(server);
    // A frame in which nothing has happened yet must leave the wait open.
    Loop::Frame(0.01);
    EXPECT_FALSE(wait.Done()) << one.name;
    one.happens(server);
    EXPECT_FALSE(wait.Done()) << one.name;  // never inside the handler
    Loop::Frame(0.01);
    ASSERT_TRUE(wait.Done()) << one.name;
    auto answer = wait.await_resume();
    EXPECT_EQ(answer.error, one.error) << one.name;
    EXPECT_EQ(answer.came, one.came) << one.name;
    // A packet is there exactly when an answer came, also for a refusal such as Errors(7).
    EXPECT_EQ(bool(answer.packet), one.came) << one.name;
  }
  GameServer offline;
  offline.hub->connected = false;
  // Without a connection the wait is over at once, without a single frame.
  EXPECT_TRUE(offline.Ask(CheckStringReq({})).Over());
}

TEST(Messages, WhatCanNotBeReadIsLoggedUnderItsName) {
  std::vector<std::string> logged;
  WatchLog([&](LogLevel level, std::string_view text) { if (level == LogLevel::Error) logged.emplace_back(text); });
  GameServer server;
  // This message needs a packet, so empty text can't be read; the failure is logged and the
  // handler isn't called.
  server.hub->handlers["CheckStringAck"](0, "");
  server.hub->handlers["UserChangeDataNot"](0, "Zg==");
  // The watcher refers to the local list, so it is removed before an ASSERT can leave the test.
  WatchLog({});
  ASSERT_EQ(logged.size(), 2u);
  EXPECT_TRUE(logged[0].starts_with("CheckStringAck : "));
  EXPECT_TRUE(logged[1].starts_with("UserChangeDataNot : "));
  EXPECT_TRUE(server.log.empty());
}

TEST(Messages, TheChatHubWorksAlike) {
  struct Chat : SignalRChatServerAck {
    std::string said;
    void GuildChatNot(Errors, const Ref<ChatMessageAccountInfo>& info) override { said = info->message; }
  } chat;
  auto hub = std::make_shared<RecordingHub>();
  chat.SetHubInstance(hub);
  // The chat side registers its own handlers in the same way; of these only GuildChatNot is
  // overridden here.
  ChatServerHubClient::InitChatServerCallBack(chat);
  Post(chat, GuildChatReq(1, 2, "hi"));
  EXPECT_EQ(hub->sent, std::vector<std::string>{"GuildChatReq kwEComhp"});
  EXPECT_EQ(hub->handlers.size(), 5u);
  PGuildChatNot packet;
  packet.chatMessageAccountInfo = New<ChatMessageAccountInfo>();
  packet.chatMessageAccountInfo->message = "hello";
  hub->handlers["GuildChatNot"](0, Packet(packet));
  EXPECT_EQ(chat.said, "hello");
}

}  // namespace
