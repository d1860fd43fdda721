/*
 * Checks which guild dungeon levels and seasons are open, and how the guild's data takes in what
 * is handed to it. The dungeon answers depend on the shared tables, the server's locks, the
 * current season and the clock, so each step changes one of these and asks again.
 */
#include "player.hpp"
#include "state/guild/guild.hpp"
#include "state/guild/guild_dungeon.hpp"
#include "state/missions/mission_lists.hpp"

using namespace Defines;
using namespace ZKUserInfo;
using namespace DataManager;

TEST_F(PlayerTest, GuildDungeonStopsAtTheLockedLevel) {
  // The rows are out of order on purpose: asking for level 99 has to give the highest open level,
  // not the last row.
  Fill(Tables().GuildDungeonBossInfo,
       "guildDungeonType bossPosition dungeonLevel bossUnitID\n 1 0 7 70\n 1 0 5 50\n 1 0 6 60\n 1 1 5 51");
  DataManager::indexes.guildDungeonLastStage = 7;
  constexpr auto dungeon = GuildDungeonType(1);
  EXPECT_EQ(GetGuildDungeonBossInfo(dungeon, GuildBoss::MainBoss, 99)->bossUnitID, 70);
  // The locked level is closed itself, so 5 is the last one open. The list below loses 6 and 7 as
  // well.
  Lock(ServerEventType::GuildDungeonLevelLock, 6);
  EXPECT_EQ(GetGuildDungeonLastStage(), 5);
  EXPECT_EQ(GetGuildDungeonBossInfo(dungeon, GuildBoss::MainBoss, 99)->bossUnitID, 50);
  EXPECT_EQ(Column(GetGuildDungeonBossInfo(GuildBoss::MainBoss, dungeon), &GuildDungeonBossInfoScript::dungeonLevel),
            Numbers{5});
}

TEST_F(PlayerTest, TheGuildDungeonTurnsWithItsSeasons) {
  // From season 3 on the three types take turns. Seasons 0 and 1 don't fit that turn: counted back
  // from 3, they would be Regular and Family only if shifted by one.
  std::pair<int, GuildDungeonType> seasons[] = {{0, GuildDungeonType::Regular},
                                                {1, GuildDungeonType::Family},
                                                {3, GuildDungeonType::Freedom},
                                                {4, GuildDungeonType::Regular},
                                                {5, GuildDungeonType::Family}};
  for (auto [season, type] : seasons) EXPECT_EQ(UserGuildData::GetGuildDungeonType(season), type) << season;
  // Min stands for no running season, both before one is set and after it has ended.
  EXPECT_EQ(UserGuildData::GuildDungeonRemainSeasonTime(), TimeSpan::Min());
  SetSeason(SeasonType::GuildDungeon, 5);
  EXPECT_GT(UserGuildData::GuildDungeonRemainSeasonTime().TotalMinutes(), 59);
  Clock::SetUtc(now + TimeSpan::Hours(2));
  EXPECT_EQ(UserGuildData::GuildDungeonRemainSeasonTime(), TimeSpan::Min());

  auto& guild = *my.guildData;
  auto post = [](std::int64_t uid) { return Make<GuildBoardInfo>([&](auto& info) { info.boardUID = uid; }); };
  guild.AddGuildBoardInfo({post(3), post(1)});
  // Post 3 comes a second time and is still kept once; the posts are returned by rising uid.
  guild.AddGuildBoardInfo({post(3), post(2)});
  EXPECT_EQ(Values(guild.GetGuildBoardInfo(), &GuildBoardInfo::boardUID), (std::vector<std::int64_t>{1, 2, 3}));
  // Account 7 is the player's own, so setting the members also fills myGuilmemberInfo. A subMaster
  // may manage the guild without being its master.
  guild.SetGuildMemberInfo(UserGuildData::Members{Make<GuildMemberAccountInfo>([](auto& member) {
    member.AccountID = 7, member.memberType = GuildMemberType::subMaster, member.typeClearCnt10 = 4;
  })});
  EXPECT_TRUE(guild.IsManageGuild() && !guild.IsGuildMaster());
  EXPECT_EQ(guild.myGuilmemberInfo->typeClearCnt10, 4);
}
