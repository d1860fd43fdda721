// What of the chat server's messages reaches the player.
#include <gtest/gtest.h>

#include "../state/make.hpp"
#include "../state/recorders.hpp"
#include "core/service_info.hpp"
#include "engine/base64.hpp"
#include "engine/draw/font.hpp"
#include "engine/utf16.hpp"
#include "model/codec.hpp"
#include "model/text_forms.hpp"
#include "net/chat/chat_server_manager.hpp"
#include "server/server.hpp"
#include "state/guild/guild.hpp"
#include "state/user_info.hpp"

using Defines::ChatType;

namespace {

// Plays the server's side of the connection: it keeps the handler registered for each message
// name, so a test can call one as if the server had pushed something. What the client sends goes
// nowhere.
struct ServerEnd final : Hub {
  std::map<std::string, Handler> handlers;
  bool Connected() const override { return true; }
  std::shared_ptr<SendResult> Send(const std::string&, std::optional<std::string>) override {
    return std::make_shared<SendResult>();
  }
  void On(const std::string& message, Handler handler) override { handlers[message] = std::move(handler); }
};

// One push and what the player should notice of it; an empty announced text means the message is
// dropped.
struct Case {
  const char* push;
  const char* what;
  std::function<void(ChatMessageAccountInfo&)> change;
  std::string announced;  // c: OnChatNot, n: OnNoticeMessage, b: OnBannedFromGame, in their order
};

}  // namespace

// If a tag in a player's name took effect, its characters would vanish from the drawn count, so
// that count has to equal the UTF-16 length. A second PlainText must change nothing, or names
// would alter each time they pass through.
TEST(Chat, TagsThatPlayersWriteStayText) {
  auto sent = New<ChatMessageAccountInfo>();
  sent->NickName = "<size=200>Big";
  auto heard = Decode<ChatMessageAccountInfo>(Encode(sent));
  for (auto& text : {heard->NickName.str(), PlainText("<size=nan>a<3")})
    EXPECT_EQ(CountCharacters(text), int(Utf16Length(text)));
  EXPECT_EQ(PlainText(heard->NickName), heard->NickName);
}

TEST(Chat, OnlyWhatConcernsThePlayerIsAnnounced) {
  RecordedPopups popups;
  NumberedStrings strings;
  Managers::Set<PopupManager>(&popups);
  Managers::Set<StringManager>(&strings);
  // The user's state is static and outlives tests, so it is emptied before this player is set up.
  auto& my = ZKUserInfo::my;
  my = {};
  my.accountInfo = New<AccountInfo>();
  my.chatBlockAccountIDs = {66};
  my.guildData->myGuilmemberInfo->guildUID = 9;
  // The channel group is matched against a message's channelGroup, and the contents group against
  // its contentsGroup.
  auto group = [&](Defines::ServerGroup kind, int index) {
    my.serverGroupInfo.push_back(Make<ServerGroupInfo>([&](auto& info) { info.group = kind; info.index = index; }));
  };
  group(Defines::ServerGroup::ChannelGroup, 2);
  group(Defines::ServerGroup::Contents2Group, 3);

  auto hub = std::make_shared<ServerEnd>();
  // The client registers its handlers while it is built, so pushes can be played without
  // connecting first.
  ChatServerClient client(hub);
  std::string announced;
  Ref<ChatMessageAccountInfo> last;
  // Keeps the message as the client passes it on, so that what it filled in can be checked at the
  // end.
  client.OnChatNot.Subscribe([&](auto& message) { announced += 'c'; last = message; });
  client.OnNoticeMessage.Subscribe([&](auto&) { announced += 'n'; });
  client.OnBannedFromGame.Subscribe([&](auto&) { announced += 'b'; });

  auto blocked = [](auto& m) { m.sendAccountID = 66; };
  auto otherGroup = [](auto& m) { m.channelGroup = 1; };
  auto winner = [](int contents) {
    return [=](auto& m) {
      m.chatType = ChatType::WorldRankerArenaWinnerJoin;
      m.contentsGroup = contents;
    };
  };
  // The block list silences chat and user notices but not general ones. A ban raises only its own
  // event, and a notice is announced as notice first and as chat second. A contents group of -1
  // reaches everyone, and a guild message needs the player's guild, 9.
  const Case cases[] = {
      {"ChannelChatNot", "a message", [](auto&) {}, "c"},
      {"ChannelChatNot", "of a blocked player", blocked, ""},
      {"ChannelChatNot", "of another channel group", otherGroup, ""},
      {"ChannelChatNot", "a ban", [](auto& m) { m.chatType = ChatType::ChatBlock; }, "b"},
      {"NoticeMessage", "a notice", [](auto&) {}, "nc"},
      {"NoticeMessage", "a notice of a blocked player", blocked, "nc"},
      {"NoticeMessage", "a notice of another group", otherGroup, ""},
      {"UserNoticeNotice", "of a blocked player", blocked, ""},
      {"UserNoticeNotice", "a winner of the player's contents", winner(3), "nc"},
      {"UserNoticeNotice", "a winner of other contents", winner(4), ""},
      {"UserNoticeNotice", "a winner for everybody", winner(-1), "nc"},
      {"GuildChatNot", "of the own guild", [](auto& m) { m.chatType = ChatType::Guild; m.guildUID = 9; }, "c"},
      {"GuildChatNot", "of another guild", [](auto& m) { m.chatType = ChatType::Guild; m.guildUID = 8; }, ""},
  };
  for (auto& one : cases) {
    PChannelChatNot packet;  // the pushes all look the same
    packet.chatMessageAccountInfo = New<ChatMessageAccountInfo>();
    // Starts out in the player's own channel group, so unless a case changes something the message
    // gets through.
    packet.chatMessageAccountInfo->channelGroup = 2;
    packet.chatMessageAccountInfo->NickName = "Ann";
    one.change(*packet.chatMessageAccountInfo);
    // The handler does all its work inside this call, so the letters are complete on the next
    // line. Using at() makes a message that the client never registered fail the test.
    hub->handlers.at(one.push)(0, ToBase64(Encode(&packet)));
    // Empties the letters for the next case while comparing them.
    EXPECT_EQ(std::exchange(announced, ""), one.announced) << one.push << ": " << one.what;
  }
  EXPECT_EQ(last->NickName, "Ann");
  PUserNoticeNotice notice;
  // The message has no sender name or picture; the client fills in unit 60 and text 296 before it
  // announces it.
  notice.chatMessageAccountInfo = Make<ChatMessageAccountInfo>([](auto& m) { m.channelGroup = 2; });
  hub->handlers.at("UserNoticeNotice")(0, ToBase64(Encode(&notice)));
  EXPECT_EQ(last->profileUnit, 60);
  EXPECT_EQ(last->NickName, strings.GetString(296));
  hub->handlers.at("ChannelChatNot")(0, "no packet");  // is dropped
}

TEST(Chat, ALostConnectionStaysLostUntilItIsAskedFor) {
  sample::SampleServer server;
  ServiceInfoManager info;
  ChatServerManager chat;
  Managers::Set<ServiceInfoManager>(&info);
  // Runs frames until the flag has the wanted value, 5000 at most, and returns the flag itself.
  // Waiting for a lost connection therefore succeeds with false.
  auto until = [&](bool connected) {
    for (int i = 0; i < 5000 && chat.isConnect != connected; ++i) Loop::Frame(0.01);
    return chat.isConnect;
  };
  chat.ChatServerConnect();
  EXPECT_FALSE(chat.IsConectedChatServer());  // nobody has told where it is
  info.ChatHostName = server.Address("ChatServer");
  chat.ChatServerConnect();
  chat.ChatServerConnect();                   // it is on its way
  EXPECT_TRUE(until(true));
  // The server drops the connection here, not the client.
  server.chat.CutAll();
  EXPECT_FALSE(until(false));
  // Ten seconds of frame time pass without the client reconnecting by itself.
  Loop::Frames(100, 0.1);
  EXPECT_FALSE(chat.isConnect);
  chat.ChatServerConnect();
  EXPECT_TRUE(until(true));
  chat.StartClose();
  // Closing shows at once, with no frame in between.
  EXPECT_FALSE(chat.isConnect || chat.IsConectedChatServer());
}
