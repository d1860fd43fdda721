// Two players, and their guilds, take areas of the data world from each other.
#include "visitor.hpp"

using namespace Defines;

namespace {

// These are the numbers of two areas, not amounts.
constexpr int ForOne = 3, ForOneGuild = 8;  // one player, or one guild, holds such an area
constexpr PartyType First = PartyType::DataWorldDungeon1, OfGuild = PartyType::DataWorldDungeon4;

// Both visitors sign in to one server, so what one does shows in the other's answers. The season
// is opened on its first day, after both are there.
struct DataWorldRules : testing::Test {
  sample::SampleServer server;
  Visitor me{server}, una{server};
  DateTime now = Clock::Utc();

  void SetUp() override {
    server.game.rich = true;
    me.SignIn("me");
    una.SignIn("Una");
    server.game.seasons.Open(SeasonType::DataWorld, 1);
  }
  // The clock is shared by the tests, so the time from before is put back for the next one.
  ~DataWorldRules() { Clock::SetUtc(now); }
  void SleepTo(int day) { server.game.seasons.Open(SeasonType::DataWorld, day); }

  // Takes the season and its state from the server at the moment of the call; a packet made before
  // SleepTo would name a day that has passed.
  Json With(PartyType party, int area = ForOne) {
    auto season = server.game.seasons.Now(SeasonType::DataWorld);
    return {{"sesasonCount", season->seasonCount},
            {"seasonState", season->seasonState},
            {"dungeonIndex", area},
            {"partyType", int(party)}};
  }
  // A whole fight: the end repeats the packet of the start and adds the score, with save set so
  // that it counts.
  void Attack(Visitor& who, std::int64_t score, PartyType party = First, int area = ForOne) {
    auto fight = With(party, area);
    who.Ask("StartDataWorld", fight);
    fight["endScore"] = score;
    fight["save"] = true;
    who.Ask("EndDataWorld", fight);
  }
  static std::vector<int> Areas(const Json& entries) {
    std::vector<int> areas;
    for (auto& entry : entries) areas.push_back(entry["dungeonIndex"]);
    return areas;
  }
  using List = std::vector<int>;
};

// The day follows a fixed course: fights change the ranking at once, but who holds an area is
// settled only when the next day begins, and then the reward waits for the holder.
TEST_F(DataWorldRules, WhoIsOvertakenLosesHisAreaWhenTheDayEnds) {
  Attack(me, 1'000'000);
  // A party that holds a place can't start elsewhere, and a second party of the same player can't
  // enter the same area.
  me.Ask("StartDataWorld", With(First, 1), Errors::E_StartDataWorld_PlayParty);
  me.Ask("StartDataWorld", With(PartyType::DataWorldDungeon2), Errors::E_StartDataWorld_PlayDungeon);
  auto look = With(First);
  look["endScore"] = 2'000'000;
  // The preview tells una what 2000000 would bring without entering it: the area still shows
  // 1000000 afterwards.
  EXPECT_EQ(una.Ask("EndDataWorldPreRank", look)["rankPreview"]["ranking"], 1);
  EXPECT_EQ(una.Ask("GetDataWorldDungeonInfo",
                    {{"dungeonIndex", ForOne}})["dataWorldDungeonRankings"][0]["dealAccount"],
            1'000'000);
  Attack(una, 2'000'000);

  auto mine = me.Ask("GetDataWorldInfo");  // he may still do something about it: nothing, as it is
  EXPECT_EQ(mine["myDataWorldRankings"][0]["ranking"], 2);
  SleepTo(2);
  mine = me.Ask("GetDataWorldInfo");
  // After the night the lost area and its party have moved from the current lists to the failed
  // ones.
  EXPECT_EQ(Areas(mine["myDataWorldRankings"]), List());
  EXPECT_EQ(Areas(mine["myDataWorldFailRankings"]), List{ForOne});
  EXPECT_EQ(Areas(mine["myDataWorldParty"]), List());
  EXPECT_EQ(Areas(mine["myDataWorldFailRankerParty"]), List{ForOne});
  EXPECT_EQ(Areas(una.Ask("GetDataWorldInfo")["myDataWorldRankings"]), List{ForOne});

  // True while CheckReward still names the data world, which it must stop doing once the reward is
  // taken.
  auto waits = [this] {
    auto contents = una.Ask("CheckReward")["contentsList"].get<std::vector<int>>();
    return std::ranges::count(contents, int(ContentsType::DataWorld)) > 0;
  };
  EXPECT_TRUE(waits());
  EXPECT_TRUE(me.Ask("GetDataWorldRankReward")["dataWorldRewards"].empty());
  EXPECT_EQ(Areas(una.Ask("GetDataWorldRankReward")["dataWorldRewards"]), List{ForOne});
  EXPECT_TRUE(una.Ask("GetDataWorldRankReward")["dataWorldRewards"].empty());
  EXPECT_FALSE(waits());
  EXPECT_EQ(Areas(una.Ask("GetDataWorldRewardInfo")["myDataWorldRewardInfo"]), List{ForOne});

  Attack(me, 3'000'000);  // his party is free again, and takes it back
  SleepTo(3);
  EXPECT_EQ(Areas(me.Ask("GetDataWorldRankReward")["dataWorldRewards"]), List{ForOne});
  EXPECT_EQ(Areas(una.Ask("GetDataWorldInfo")["myDataWorldFailRankings"]), List{ForOne});
}

TEST_F(DataWorldRules, WhoStaysAwayIsPaidForTheSeasonThatHeFoughtIn) {
  me.Ask("JoinGuild", {{"guildUID", me.Ask("GetRecommendedGuild")["guilds"][0]["guildUID"]}});
  Attack(me, 1'000'000);
  int fought = server.game.seasons.Now(SeasonType::DataWorld)->seasonCount;
  Clock::SetUtc(now + TimeSpan::Days(30) + TimeSpan::Hours(1));
  auto rewards = me.Ask("GetDataWorldRankReward")["dataWorldRewards"];
  // A season can bring more than one reward, and the set keeps each season once. The one right
  // after the fight is not among them.
  std::set<int> paid;  // his guild held areas in all that passed
  for (auto& reward : rewards) paid.insert(int(reward["seasonCount"]));
  EXPECT_EQ(paid, (std::set{fought, fought + 2, fought + 3}));
  EXPECT_TRUE(me.Ask("GetDataWorldRankReward")["dataWorldRewards"].empty());
}

TEST_F(DataWorldRules, GuildsFightTogetherAndCallBackWhoHasLost) {
  Visitor late(server);
  late.SignIn("late");
  late.Ask("StartDataWorld", With(OfGuild, 6), Errors::E_StartDataWorld_NotJoinGuild);
  late.Ask("JoinGuild", {{"guildUID", me.Ask("CreateGuild", {{"guildName", "Lanterns"}})["guild"]["guildUID"]}});
  una.Ask("CreateGuild", {{"guildName", "Moths"}});
  late.Ask("StartDataWorld", With(OfGuild, 6));  // who has just joined fights along
  // The guilds' area is closed on the first day and open on the third.
  me.Ask("StartDataWorld", With(OfGuild, ForOneGuild), Errors::E_StartDataWorld_DungeonOpenState);
  SleepTo(3);
  me.Ask("StartDataWorld", With(First, ForOneGuild), Errors::E_StartDataWorld_CheckDataWorldGuildPartyType);
  Attack(me, 1'000'000, OfGuild, ForOneGuild);
  Attack(una, 2'000'000, OfGuild, ForOneGuild);
  EXPECT_EQ(me.Ask("GetDataWorldGuildUserInfo")["dataWorldGuildUserInfos"][0]["dealGuild"], 1'000'000);
  // On the day of the fight the loss isn't settled yet, so the party can't be called back; the
  // same request succeeds on day 4.
  me.Ask("DataWorldGuildPartyCancel", {{"partyType", int(OfGuild)}},
         Errors::E_DataWorldGuildPartyCancel_CheckFailRanker);
  SleepTo(4);
  auto mine = me.Ask("GetDataWorldInfo");
  EXPECT_EQ(Areas(mine["myGuildDataWorldTopFailRankings"]), List{ForOneGuild});
  // Unlike a single player's party, the guild's beaten party stays in the current list as well as
  // the failed one, until it is called back.
  EXPECT_EQ(Areas(mine["myDataWorldParty"]), List{ForOneGuild});
  EXPECT_EQ(Areas(mine["myDataWorldFailRankerParty"]), List{ForOneGuild});
  EXPECT_EQ(Areas(una.Ask("GetDataWorldInfo")["myGuildDataWorldTopRankings"]), List{ForOneGuild});
  EXPECT_TRUE(me.Ask("DataWorldGuildPartyCancel", {{"partyType", int(OfGuild)}})["myDataWorldParty"].empty());
  // 1000000 + 1500000 = 2500000, which passes the 2000000 of the other guild.
  Attack(me, 1'500'000, OfGuild, ForOneGuild);  // for a guild it adds up
  EXPECT_EQ(Areas(me.Ask("GetDataWorldInfo")["myGuildDataWorldTopRankings"]), List{ForOneGuild});

  // The first target doesn't accept the area for one player, while the second accepts the one for
  // a guild.
  me.Ask("SetDataWorldGuildTarget", {{"dataWorldGuildTarget", {{"targetDungeon1", ForOne}}}},
         Errors::E_SetDataWorldGuildTarget_CheckGuildTargetDungeon);
  me.Ask("SetDataWorldGuildTarget", {{"dataWorldGuildTarget", {{"targetDungeon2", ForOneGuild}}}});
  EXPECT_EQ(me.Ask("GetDataWorldInfo")["dataWorldGuildTarget"]["targetDungeon2"], ForOneGuild);
}

TEST_F(DataWorldRules, ThreeFightsADayAreFreeAndTheNextTakesATicket) {
  constexpr std::int64_t Ticket = 15'014'000;
  me.Ask("CreateGuild", {{"guildName", "Lanterns"}});
  auto& mine = *server.players.Find(AuthType::GuestAuth, "me", 1)->data;
  auto tickets = Held(mine, Ticket);
  // Areas 1, 2 and 3 are fought by three different parties, because a party that is placed can't
  // start again elsewhere.
  for (int area : {1, 2, 3}) Attack(me, 1000, PartyType(int(First) + area - 1), area);
  EXPECT_EQ(Held(mine, Ticket), tickets);
  EXPECT_EQ(me.Ask("GetDataWorldGuildUserInfo")["dataWorldGuildUserInfos"].size(), 3);  // the guild sees them
  // The fourth fight of the day, this time with a guild's party, costs one ticket; the three
  // before left the number unchanged.
  Attack(me, 1000, OfGuild, 6);
  EXPECT_EQ(Held(mine, Ticket), tickets - 1);
}

}  // namespace
