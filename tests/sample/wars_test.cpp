// Both ranker wars by the sample server's rules: players take each other's place.
#include "visitor.hpp"

using namespace Defines;

namespace {

// The same fight in both wars, whose messages have names of their own.
struct Words {
  // The first five are stems of requests, without the Req; report and attack are keys inside the
  // packets.
  const char *refresh, *challenge, *ticket, *result, *log, *report, *attack;
  Json asked;                                     // what every request says besides
  PartyType party;
  std::int64_t item;                              // its ticket
};
// Filled in the order of the members. The spellings must stay as the messages have them, since Ask
// looks the records up by name and throws for an unknown one.
const Words guildWar{"RefrashRankerWarMatchingData",
                     "RankerWarChallengeData",
                     "RankerArenaTicketConsume",
                     "ResultRankerWarChallengeData",
                     "GetRankerWarLog",
                     "rankerWarMatchPlayData",
                     "warRankAttackRank",
                     Json::object(),
                     PartyType::RankerWar,
                     15003000},
    worldWar{"RefrashWorldRankerArenaMatchingData",
             "WorldRankerArenaChallengeData",
             "WorldRankerArenaTicketConsume",
             "ResultWorldRankerArenaChallengeData",
             "GetWorldRankerArenaLog",
             "arenaMatchPlayData",
             "attackRank",
             {{"rankTier", 2}},
             PartyType::WordRankerArena,
             15007000};

// Gives each test a server of its own and two players who have a place and a party in both wars.
// Una comes second and so stands right below me.
struct WarRules : testing::Test {
  sample::SampleServer server;
  Visitor me{server}, una{server};
  sample::Player *mine = nullptr, *unas = nullptr;

  void SetUp() override {
    server.game.rich = true;
    mine = server.players.Find(me.SignIn("me")->AccountID);
    unas = server.players.Find(una.SignIn("Una")->AccountID);
    for (auto* visitor : {&me, &una}) {
      visitor->Ask("GetRankerWarData");
      Post(visitor->hub, GetWorldRankerArenaDataReq(WorldRankArenaTier::Tier2));
      EXPECT_GT(visitor->Take<PGetWorldRankerArenaPlayerDataAck>()->myRank->warRank, 0);
      for (auto party : {8, 33})
        visitor->Ask("SetParty", {{"party", {{"PartyID", party}, {"CharacterType1", 2}, {"CharacterType2", 105}}}});
    }
  }
  static Json With(const Json& one, const Json& more) {
    auto all = one;
    all.update(more);
    return all;
  }
  // The zeros make the refresh pick those right above him, so the opponent must stand there. If he
  // isn't offered, the test fails but goes on with an empty offer.
  Json Offer(Visitor& who, const Words& war, const sample::Player& opponent) {
    server.game.luck = {0, 0, 0, 0, 0, 0};        // those right above him
    auto answer = who.Ask(war.refresh, war.asked);
    for (auto& offer : answer["matchUsers"])
      if (offer["playData"]["AccountID"] == opponent.Id()) return offer;
    ADD_FAILURE() << "he isn't offered";
    return {};
  }
  // Sends back the index and the account as the offer named them, since the server compares them
  // with what it offered.
  Json Challenge(Visitor& who, const Words& war, const Json& offer, Errors expected = Errors::S_OK) {
    return who.Ask(war.challenge,
                   With(war.asked, {{"selIndex", offer["matchIndex"]}, {"matchAccountID", offer["accountID"]}}),
                   expected);
  }
  int Report(Visitor& who, const Words& war, const sample::Player& opponent, RankWarMatchState how) {
    return who.Ask(
        war.result,
        With(war.asked, {{war.report, {{"matchUserID", opponent.Id()}, {"state", int(how)}}}}))["myRank"]["warRank"];
  }
};

}  // namespace

TEST_F(WarRules, PlayersTakeEachOthersPlaces) {
  for (auto& war : {guildWar, worldWar}) {
    auto offer = Offer(una, war, *mine);
    int place = offer["matchRank"];
    auto& unit = offer["playData"]["partyUnitInfo"][0];
    EXPECT_EQ(unit["partyType"], int(war.party));
    EXPECT_EQ(unit["partyIndex"], 1);
    Challenge(una, war, offer);
    una.Ask(war.ticket);
    EXPECT_EQ(Report(una, war, *mine, RankWarMatchState::Win), place);
    EXPECT_EQ(Report(una, war, *mine, RankWarMatchState::Win), place);  // told again, it counts once

    offer = Offer(me, war, *unas);                // she has it now, and I want it back
    EXPECT_EQ(offer["matchRank"], place);
    Clock::SetUtc(Clock::Utc() + TimeSpan::Seconds(10));
    Challenge(me, war, offer);
    EXPECT_EQ(Report(me, war, *unas, RankWarMatchState::Lose), place + 1);
    Challenge(me, war, Offer(me, war, *unas));
    EXPECT_EQ(Report(me, war, *unas, RankWarMatchState::Win), place);

    auto fights = una.Ask(war.log, war.asked)["rankWarlogs"];  // both know of all of them
    // Her win, my defeat and my win make three; the win that was told twice is logged once. Each
    // was begun from place + 1, so the check of the first entry holds whichever comes first.
    ASSERT_EQ(fights.size(), 3u);
    EXPECT_EQ(fights[0][war.attack], place + 1);
    EXPECT_EQ(me.Ask(war.log, war.asked)["rankWarlogs"], fights);
  }
  // Each duel costs a ticket, also two whose client didn't say that they began.
  EXPECT_EQ(unas->data->gameProgressInfo->dailyRankerWarFreeTicket, 1);
  EXPECT_EQ(mine->data->gameProgressInfo->dailyRankerWarFreeTicket, 2);
  EXPECT_EQ(unas->Held(worldWar.item), mine->Held(worldWar.item) + 1);
}

TEST_F(WarRules, WhoWasFasterHasChangedTheOpponents) {
  struct Case { const Words& war; Errors outdated; };
  for (auto& [war, outdated] : {Case{guildWar, Errors::E_RankerWarChallengeData_NotMatchAccountID},
                                {worldWar, Errors::E_WorldRankerArenaChallengeData_NotMatchAccountID}}) {
    auto old = Offer(una, war, *mine);
    // Three opponents are offered, and index 9 fits none of them. The refusal still has to bring a
    // list of three.
    old["matchIndex"] = 9;
    EXPECT_EQ(Challenge(una, war, old, outdated)["matchUsers"].size(), 3u);
  }
}

TEST_F(WarRules, NobodyIsOfferedWhoHasGone) {
  Offer(una, guildWar, *mine);
  // Kept before the account is deleted, as mine may point at nothing afterwards.
  auto gone = mine->Id();
  me.Ask("WidthDrawUserUID", {{"nickName", mine->data->accountInfo->NickName.str()}});
  auto opponents = una.Ask("GetRankerWarMatchingData")["matchUsers"];
  EXPECT_EQ(opponents.size(), 3u);
  for (auto& one : opponents) EXPECT_NE(one["accountID"], gone);
}

TEST_F(WarRules, ADayPaysARankOnceAndItsGuildToo) {
  me.Ask("CreateGuild", {{"guildName", "Lanterns"}});
  Challenge(me, guildWar, me.Ask(guildWar.refresh)["matchUsers"][0]);
  // The list is asked for again without a refresh, so its first entry is still the one just
  // challenged.
  Report(me, guildWar,
         *server.players.Find(me.Ask("GetRankerWarMatchingData")["matchUsers"][0]["accountID"].get<std::int64_t>()),
         RankWarMatchState::Lose);
  EXPECT_EQ(mine->guild->guildInfo->typeCnt5, 1);  // a mission of the guild counts its duels
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(1));
  auto first = me.Ask("GetRankerWarData");
  auto rank = first["myRank"]["warRank"];
  // A wrong rank is refused, but the answer names the right one.
  EXPECT_EQ(me.Ask("CheckRankerWarPointData", {{"currentRank", 1}},
                   Errors::E_CheckRankerWarPointData_CurrentRank)["myRankData"]["warRank"],
            rank);
  auto paid = me.Ask("CheckRankerWarPointData", {{"currentRank", rank}});
  EXPECT_GT(paid["currentRank"]["todayPoint"].get<int>(), 0);
  EXPECT_EQ(paid["guildData"]["totalPoint"], paid["currentRank"]["weekTotalPoint"]);
  me.Ask("CheckRankerWarPointData", {{"currentRank", rank}}, Errors::E_CheckRankerWarPointData_LastUpdateSeasonCount);

  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(7));  // the season's own rewards come with the next one
  auto season = me.Ask("GetRankerWarData");
  EXPECT_EQ(season["preSeasonRank"]["warRank"], rank);
  EXPECT_FALSE(season["userRewards"].empty());
  auto points = [](Json& data) { return data["preSeasonData"][0]["totalPoint"].get<int>(); };
  // Multiplied crosswise instead of divided. If the 7 days of a full season gave 700 points, the 6
  // that count after the founding give 600, and 600 * 7 = 700 * 6 = 4200.
  EXPECT_EQ(points(season) * 7, points(first) * 6);  // days on which nobody looked count; that of the founding doesn't
  EXPECT_TRUE(me.Ask("GetRankerWarData")["userRewards"].empty());
}

TEST_F(WarRules, WhoStaysAwayIsPaidForTheSeasonThatHeFoughtIn) {
  auto rank = me.Ask("GetRankerWarData")["myRank"]["warRank"];
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(7));
  una.Ask("GetRankerWarData");
  Challenge(una, guildWar, Offer(una, guildWar, *mine));
  Report(una, guildWar, *mine, RankWarMatchState::Win);
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(7));
  auto late = me.Ask("GetRankerWarData");
  EXPECT_NE(late["myRank"]["warRank"], rank);
  EXPECT_EQ(late["preSeasonRank"]["warRank"], rank);
  EXPECT_TRUE(me.Ask("GetRankerWarData")["userRewards"].empty());
}

TEST_F(WarRules, WhoJoinsAGuildAfterTheSeasonThatHeFoughtInIsPaidForHimselfAlone) {
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(7));
  auto open = server.players.Guilds()[0]->guildUID;
  me.Ask("JoinGuild", {{"guildUID", open}});
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(7));
  EXPECT_EQ(me.Ask("GetRankerWarData")["userRewards"], una.Ask("GetRankerWarData")["userRewards"]);
}

TEST_F(WarRules, HoursOfASeasonCountAlsoWhenNobodyCameInTheNext) {
  auto& places = server.players.world.All<WorldRankerArenaPlayAllData>();
  // Found before the time jumps, so this is the entry of the season now running. The local name
  // hides the fixture's mine, hence this->.
  auto mine = Find(places, &WorldRankerArenaPlayAllData::accountID, this->mine->Id());
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(30));
  // This request has nothing to do with the war, and still the hours must have been credited after
  // it.
  me.Ask("PostList");
  EXPECT_GT(mine->Point, 0);
}

TEST_F(WarRules, ABetOnTheBetterOneIsPaidWhenTheSeasonEnds) {
  auto bet = me.Ask("GetLikeWorldRankerArenaPlayer", {{"rankTier", 1}})["likeData"][0];
  auto held = mine->Held(1017000);
  auto stake = [&](int coins) {
    return Json{
        {"rankTier", 1}, {"betUID", bet["betUID"]}, {"targetAccountID", bet["accountID1"]}, {"coinCount", coins}};
  };
  // Too little.
  me.Ask("LikeWorldRankerArenaPlayer", stake(5), Errors::E_LikeWorldRankerArenaPlayer_GetSeasonDataWorldRankerArena);
  me.Ask("LikeWorldRankerArenaPlayer", stake(100));
  EXPECT_EQ(mine->Held(1017000), held - 100);
  server.game.seasons.Open(SeasonType::WorldRankerArena, int(WorldRankerArenaSeasonState::ViewResult));
  auto won = me.Ask("GetWorldRankerArenaData", {{"rankTier", 1}})["likeRewards"];
  ASSERT_EQ(won.size(), 1u);
  // The stake of 100 is gone already. It is paid at 600 / 400 = 1.5, so 150 come back: -100 + 150
  // = 50.
  EXPECT_EQ(mine->Held(1017000), held + 50);      // 600 on 400
  EXPECT_TRUE(me.Ask("GetWorldRankerArenaData", {{"rankTier", 1}})["likeRewards"].empty());
}

TEST_F(WarRules, WhoJoinsLaterCanBeBetOn) {
  auto pairs = [&] { return me.Ask("GetLikeWorldRankerArenaPlayer", worldWar.asked)["likeData"].size(); };
  auto before = pairs();
  // Each visitor goes at the end of his round, but his account keeps its place. Two newcomers make
  // one pair more.
  for (auto name : {"Ida", "Ole"}) {
    Visitor late{server};
    late.SignIn(name);
    Post(late.hub, GetWorldRankerArenaDataReq(WorldRankArenaTier::Tier2));
    late.Take<PGetWorldRankerArenaPlayerDataAck>();
  }
  EXPECT_EQ(pairs(), before + 1);
}

TEST_F(WarRules, RanksEarnPointsByTheHourUntilTheWarCloses) {
  Clock::SetUtc(Clock::Utc() + TimeSpan::Hours(1));  // the first hour of a season pays nothing
  auto mineNow = [&] { return me.Ask("RefreshWorldRankerArenaData", worldWar.asked)["myRank"]; };
  auto winners = [&] { return me.Ask("GetTopRankerRecord", worldWar.asked)["topRankerAccountData"].size(); };
  int before = mineNow()["Point"];
  Clock::SetUtc(Clock::Utc() + TimeSpan::Hours(3));
  int hourly = (mineNow()["Point"].get<int>() - before) / 3;
  EXPECT_GT(hourly, 0);
  Clock::SetUtc(server.game.seasons.EndOf(SeasonType::WorldRankerArena, int(WorldRankerArenaSeasonState::ViewResult)) -
                TimeSpan::Hours(1));
  int all = mineNow()["Point"], days = 11;
  // 11 days are 264 hours and 9 are 216. The points must be worth more than 216 hours and at most
  // 264, though the clock stands an hour before the results close.
  EXPECT_LE(all, days * 24 * hourly);
  EXPECT_GT(all, (days - 2) * 24 * hourly);
  EXPECT_EQ(winners(), 1u);
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(3));
  EXPECT_EQ(winners(), 2u);
  // The next season has begun, with one winner more on record and the points back at 0.
  EXPECT_EQ(mineNow()["Point"], 0);
  auto mail = me.Ask("PostList")["addDatas"]["changePost"];  // he hadn't fetched his reward
  EXPECT_TRUE(std::ranges::any_of(mail, [](auto& post) { return post["titleData"] == "The World Ranker War"; }));
}

TEST_F(WarRules, BarredUnitsStayAtHome) {
  auto banned = me.Ask("GetWorldRankerArenaBanInfo", {{"rankTier", 2}})["benResult"]["useUnitID"];
  // SetParty takes a barred unit without complaint; it is the challenge that refuses it. The
  // defence party, 46, is refused as soon as it is set.
  me.Ask("SetParty", {{"party", {{"PartyID", 33}, {"CharacterType1", banned}}}});
  Challenge(me, worldWar, me.Ask(worldWar.refresh, worldWar.asked)["matchUsers"][0],
            Errors::E_GetWorldRankerArenaPlayerData_WorldRankerArenaBanUnitInclude);
  me.Ask("SetArenaDefenceParty", {{"party", {{"PartyID", 46}, {"CharacterType1", banned}}}},
         Errors::E_GetWorldRankerArenaPlayerData_WorldRankerArenaBanUnitInclude);
}
