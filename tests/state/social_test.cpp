/*
 * Covers two things that decide what the player gets to see: options that are filled up from
 * defaults, and chat messages that are sorted into lists. The option test compares records in
 * which -1 stands for a value that isn't set. The chat test sends one message at a time through
 * AddChat and turns the sizes of the four lists into one number, so a single comparison tells
 * where the message went.
 */
#include "model/rules/numbered.hpp"
#include "player.hpp"
#include "state/guild/guild.hpp"
#include "state/options.hpp"
#include "state/social/chat.hpp"

using namespace Defines;
using namespace ZKUserInfo;
using namespace DataManagerExtension;

TEST_F(GrowingPlayer, OptionsFillUpFromTheirDefaults) {
  auto options = [](int first, int second) {
    return Make<ClientOptionData>([=](auto& data) {
      // All ten values start unset, so a test names just the two it cares about.
      for (auto field : NUMBERED(ClientOptionData, optionValue, 10)) data.*field = -1;
      data.optionValue1 = first, data.optionValue2 = second;
    });
  };
  EXPECT_TRUE(CheckServerOptionDataOld(*options(5, -1), *options(-1, 3)));
  // The 3 in the second record doesn't matter here: with nothing set in the first, the answer is
  // no.
  EXPECT_FALSE(CheckServerOptionDataOld(*options(-1, -1), *options(-1, 3)));
  // 0 is a real value and is kept against the default 9, while the -1 is replaced by 4.
  auto mine = options(0, -1);
  EXPECT_TRUE(ApplyDefaultOption(*mine, *options(9, 4)));
  EXPECT_TRUE(CompareOptionData(*mine, *options(0, 4)));
  // Nothing is left to fill, so the second call reports no change.
  EXPECT_FALSE(ApplyDefaultOption(*mine, *options(9, 4)));
  // Values are counted from zero: 1 reads optionValue2, and 10 lies past the last, which gives -1.
  EXPECT_EQ(GetOptionData({mine}, GamePlayOption::InGame, 1), 4);
  EXPECT_EQ(GetOptionData({mine}, GamePlayOption::InGame, 10), -1);
  EXPECT_EQ(ConvertLanguage(23), SystemLanguage::Korean);
  EXPECT_EQ(ConvertLanguage(42), SystemLanguage::English);
}

TEST_F(PlayerTest, ChatKeepsWhatConcernsThePlayer) {
  SetConst({{ConstDefType::MaxChatRemainCount, 2}});
  auto friendship = [](std::int64_t id, FriendStateType state) {
    return Make<FriendAccountData>([&](auto& data) { data.FriendID = id, data.FriendState = state; });
  };
  // Account 2 has merely been sent a request, so it isn't a friend yet.
  my.friendList = {friendship(1, FriendStateType::Friend), friendship(2, FriendStateType::Send)};
  auto say = [](ChatType type, std::int64_t sender, std::int64_t guild = 0, int group = 0) {
    ChatMessageAccountInfo message;
    message.chatType = type, message.sendAccountID = sender, message.guildUID = guild, message.contentsGroup = group;
    AddChat(message);
    // One digit for each list: 1000 is a world message, 100 a system, 10 a party and 1 a guild
    // message. The lists are emptied afterwards so that cases don't add up.
    auto count = my.worldCustomChatList.size() * 1000 + my.systenCustomChatList.size() * 100 +
                 my.partyCustomChatList.size() * 10 + my.guildCustomChatList.size();
    my.worldCustomChatList = my.systenCustomChatList = my.partyCustomChatList = my.guildCustomChatList = {};
    return count;
  };
  EXPECT_EQ(say(ChatType::Guild, 3, 0), 0u);  // nobody's guild
  my.guildData->myGuilmemberInfo->guildUID = 5;
  struct Case {
    ChatType type;
    std::int64_t sender, guild;
    std::size_t lists;
  };
  for (auto& one :
       {Case{ChatType::Normal, 3, 0, 1000}, Case{ChatType::System, 3, 0, 100}, Case{ChatType::Party, 3, 0, 10},
        Case{ChatType::Guild, 3, 5, 1}, Case{ChatType::Guild, 3, 6, 0}, Case{ChatType::ItemDrop, 3, 0, 0},
        Case{ChatType::OtherWorldBossFriend, 1, 0, 100}, Case{ChatType::OtherWorldBossFriend, 2, 5, 0},
        Case{ChatType::OtherWorldBossGuild, 1, 0, 0}, Case{ChatType::OtherWorldBossAll, 3, 5, 100},
        Case{ChatType::OtherWorldBossAll, 7, 0, 100}, Case{ChatType::WorldRankerArenaWinnerJoin, 3, 0, 0}})
    EXPECT_EQ(say(one.type, one.sender, one.guild), one.lists) << int(one.type) << " " << one.sender;
  // Three boss messages were listed, but the one from account 7 is the player's own and causes no
  // request.
  EXPECT_EQ(server.sent.size(), 2u);  // others opened two bosses
  ChatMessageAccountInfo message;
  // With a limit of 2 the third message pushes out the oldest, which leaves 2 and 3.
  for (int i = 1; i <= 3; ++i) message.profileUnit = i, AddChat(message);
  EXPECT_EQ(my.worldCustomChatList.size(), 2u);
  EXPECT_EQ(my.worldCustomChatList[0]->profileUnit, 2);
}
