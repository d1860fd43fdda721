/*
 * Looks up rows for ranks, scores and experience, builds a bot's data and tries the door of the
 * ranker war. Each test first fills the script tables with a few rows, then calls a lookup that
 * reads those tables and the player's records. A second Fill of the same table puts new rows in
 * place of the old, which lets one test go through several layouts. The values sit on the edges of
 * brackets and just outside them.
 */
#include "player.hpp"
#include "state/arena/ai_player.hpp"
#include "state/arena/ranker_war.hpp"
#include "state/arena/rankings.hpp"
#include "state/guild/guild_levels.hpp"
#include "state/house/expeditions.hpp"
#include "state/missions/mission_lists.hpp"

using namespace Defines;
using namespace ZKUserInfo;
using namespace DataManager;

TEST_F(PlayerTest, ArenaRanksOutsideAllBandsTakeTheOpenOne) {
  Fill(Tables().ArenaInfo, "rankerwarType startRank endRank\n 1 101 -1\n 1 11 100\n 1 1 10\n 2 1 -1");
  // Rank 10 still belongs to the band 1 to 10, while 500 lies past the closed bands and 0 is no
  // rank, so both take the open row from 101. The row of the other rankerwarType starts at 1 and
  // must not show up.
  for (auto [rank, start] : {std::pair{50, 11}, {500, 101}, {0, 101}, {10, 1}})
    EXPECT_EQ(Column(GetArenaInfoScriptListByRank(WorldRankArenaTier(1), rank), &ArenaInfoScript::startRank),
              Numbers{start})
        << rank;
}

TEST_F(PlayerTest, RanksAndScoresFallIntoBrackets) {
  // The rows are out of order on purpose: 2500 reaches both 0 and 2000, and the higher floor has
  // to win wherever it stands.
  Fill(Tables().ArenaTierInfo, "tier arenaScore rank\n 3 0 -1\n 1 3000 -1\n 2 2000 -1");
  EXPECT_EQ(TryGetArenaTierInfo(2500, 1)->tier, 2);
  Fill(Tables().ArenaTierInfo, "tier arenaScore rank\n 1 0 100\n 2 0 -1");
  EXPECT_EQ(TryGetArenaTierInfo(0, 50)->tier, 2);
  EXPECT_EQ(TryGetArenaTierInfo(0, 100)->tier, 1);
  // These brackets have only a start, so the last one has no end and takes 5000. Place 0, which no
  // bracket holds, gets the last row too.
  Fill(Tables().AdminWarPoint, "rankRangeStart AdminstratorWarPoint\n 1 30\n 11 20\n 101 10");
  for (auto [place, points] : {std::pair{10, 30}, {11, 20}, {5000, 10}, {0, 10}})
    EXPECT_EQ(GetRankerWarPointScript(place)->AdminstratorWarPoint, points) << place;
  // Here only the ends are given, unsorted. Place 10 fits the ends 10, 100 and 1000 and takes the
  // nearest; the 77 belongs to another tier. Past the last end there are no points.
  Fill(Tables().Worldrankarenapoint, "rankRangeEnd arenaPoint rankTier\n 100 5 1\n 10 9 1\n 1000 1 1\n 10 77 2");
  for (auto [place, points] : {std::pair{10, 9}, {50, 5}, {1000, 1}, {1001, 0}})
    EXPECT_EQ(GetWorldrankarenapoint(place, WorldRankArenaTier::Tier1), points) << place;
  Fill(Tables().BossScoreDailyReward, "BossType Phase TotalDamage\n 1 1 0\n 1 1 1000\n 1 2 500");
  EXPECT_EQ(GetBossScoreGetDayReward(2000, 1, BossScoreDungeonType::ZararAruvOve)->TotalDamage, 1000);
  // The second row ends the walk.
  EXPECT_EQ(GetBossScoreGetDayReward(600, 2, BossScoreDungeonType::ZararAruvOve)->TotalDamage, 0);
  // A boss type without rows gives null, not a row of another type.
  EXPECT_FALSE(GetBossScoreGetDayReward(600, 2, BossScoreDungeonType::Voriruve));
  // Experience 0 is below even the first row's 10 and still gives level 1.
  Fill(Tables().GuildLevelInfo, "guildLevel guildExp\n 1 10\n 2 100");
  for (auto [exp, level] : {std::pair{0, 1}, {99, 1}, {100, 2}})
    EXPECT_EQ(GetGuildLevelInfo(exp)->guildLevel, level) << exp;

  Fill(Tables().ItemInfo, "ItemType rarity\n 4010000 4");
  Fill(Tables().ExpeditionRecomUnitList, "groupID unitID6\n 3 10");
  // Awakening 8 is counted with the column awake6, the highest one filled here.
  auto unit = Make<UnitData>([](auto& unit) { unit.UnitID = 10, unit.awake = 8; });
  // Halves go to the even neighbour.
  for (auto [base, rate, points] : {std::tuple{1233, 150, 1851}, {24, 10, 2}, {14, 10, 2}, {14, 0, 0}}) {
    Fill(Tables().AgitExpeditionUnitPoint, fmt::format("unitRarity basePoint awake6\n 4 {} 1", base));
    Fill(Tables().ConstValue, fmt::format("type value\n 189 {}", rate));
    // The unit is in group 3, so the rate applies to base and awakening together: (1233 + 1) *
    // 150% = 1851. For 24 it is 2.5, for 14 it is 1.5, and both become 2.
    EXPECT_EQ(GetAgitExpeditionUnitPoint(*unit, 3), points);
    // Group 4 doesn't list the unit, so the rate is left out.
    EXPECT_EQ(GetAgitExpeditionUnitPoint(*unit, 4), base + 1);
  }
}

TEST_F(GrowingPlayer, BotsLookLikePlayers) {
  Fill(Tables().AiUserInfo, "botID botGrade NickName\n 900 2 Vor");
  // Party index 2 is the arena's, so 11 and 12 fill the party in row order. Unit 13 is outside it
  // but still among the bot's three units; 14 is of another grade.
  Fill(Tables().AiPartyUnitData, "botGrade partyIndex UnitID\n 2 2 11\n 2 2 12\n 2 7 13\n 3 1 14");
  // The stat with a total of 0 is dropped, which leaves one.
  Fill(Tables().AiAccountStatData, "botGrade statType totalVal\n 2 1 5\n 2 4 0");
  Fill(Tables().AiParty, "botGrade selFormation\n 2 3");
  EXPECT_FALSE(GetAiPlayerData(900, PartyType::Arena));  // its formation is missing
  Fill(Tables().AiPartyFormationInfo, "botGrade formationLevel10\n 2 8");
  auto bot = GetAiPlayerData(900, PartyType::Arena);
  ASSERT_TRUE(bot);
  EXPECT_EQ(bot->partyData->CharacterType2, 12);
  EXPECT_EQ(bot->partyUnitInfo.size(), 3u);
  EXPECT_EQ(bot->accountStat.size(), 1u);
  EXPECT_EQ(bot->partiPomationLevel->formationLevel10, 8);
}

TEST_F(PlayerTest, TheRankerWarOpensWithItsSeason) {
  struct Case {
    RankSwapArenaState state;
    bool opens;
    Strings notices;
  };
  for (auto& one : {Case{RankSwapArenaState::Init, false, {"17079 {0}"}},
                    Case{RankSwapArenaState::EndTime, false, {"17078 {0}"}},
                    Case{RankSwapArenaState::Play, true, {}}}) {
    // Without this the season of the case before would still be there beside the new one.
    my.seasonData = {};
    SetSeason(SeasonType::RankSwapArena, 1, int(one.state));
    popups.notices.clear();
    EXPECT_EQ(UserRankerWar::CheckRankerWarOpen(), one.opens);
    EXPECT_EQ(popups.notices, one.notices);
  }
}
