/*
 * Finds the table rows for a boss, its levels and phases, and the rewards for damage, waves and
 * ranks. The guild dungeon part combines the tables with the server's level lock, so its answers
 * can change while the tables stay the same. Threshold lookups walk the rows in order and take the
 * last one reached, or the first when none is. Exact lookups give null or an empty list when
 * nothing matches.
 */
#include "state/bosses/boss_levels.hpp"

#include "model/rules/numbered.hpp"
#include "model/rules/records.hpp"
#include "state/content_state.hpp"
#include "state/server_events.hpp"
#include "state/tables/indexes.hpp"
#include "tables/sorted.hpp"
#include "tables/thresholds.hpp"

using namespace Defines;

namespace DataManager {

// Guild dungeon ---------------------------------------------------------------------------------

using GuildBossRow = GuildDungeonBossInfoScript;

// Levels from this one on are closed.
static std::int32_t ClosedGuildLevel() {
  auto lock = ZKUserInfo::GetGuildDungeonLevelLock();
  // -1 stands for no lock. The largest integer then keeps every level below the limit, and taking
  // 1 from it can't overflow.
  return lock == -1 ? INT32_MAX : lock;
}
// With 30 stages in the tables and a lock at 21, the last stage is 20. Without a lock it is 30.
std::int32_t GetGuildDungeonLastStage() { return std::min(indexes.guildDungeonLastStage, ClosedGuildLevel() - 1); }
Ref<GuildBossRow> GetGuildDungeonBossInfo(GuildDungeonType type, GuildBoss boss, std::int32_t level) {
  // A level beyond the last open stage gets the row of that stage instead of null, so the row's
  // dungeonLevel can be lower than the level asked for.
  level = std::min(level, GetGuildDungeonLastStage());
  return Tables().GuildDungeonBossInfo.Find(&GuildBossRow::dungeonLevel, level, [=](auto& row) {
    return row.guildDungeonType == type && row.bossPosition == boss;
  });
}
// The level is ignored: the unit ID and the dungeon type alone choose the row, and the lock has no
// say. Only the argument types tell this overload from the one above, so a boss passed as a plain
// integer would land here.
Ref<GuildBossRow> GetGuildDungeonBossInfo(GuildDungeonType type, std::int32_t, std::int32_t monsterID) {
  return Tables().GuildDungeonBossInfo.Find(&GuildBossRow::bossUnitID, monsterID,
                                            [=](auto& row) { return row.guildDungeonType == type; });
}
List<Ref<GuildBossRow>> GetGuildDungeonBossInfo(GuildBoss boss, GuildDungeonType type) {
  // Read once, so that all rows are judged by the same lock.
  auto closed = ClosedGuildLevel();
  return SortedBy(&GuildBossRow::dungeonLevel, Tables().GuildDungeonBossInfo.All([=](auto& row) {
    return row.bossPosition == boss && row.guildDungeonType == type && row.dungeonLevel < closed;
  }));
}

// Takes the level from the row, not from the caller, so a boss found through the level limit gets
// the debuffs of the level he really has.
GuildDungeonDebuffs GetGuildDungeonDebuffs(const GuildBossRow& boss) {
  return Tables().GuildDungeonDebuffInfo.All([&](auto& row) {
    return row.guildDungeonType == boss.guildDungeonType && row.bossPosition == boss.bossPosition &&
           row.dungeonLevel == boss.dungeonLevel;
  });
}
// The level is used as given, without the limit that the boss lookup applies. For a closed level
// the two can therefore speak of different levels.
GuildDungeonRewards GetGuildDungeonReward(GuildDungeonType type, GuildBoss boss, std::int32_t level) {
  return Tables().GuildDungeonReward.All(&GuildDungeonRewardScript::dungeonLevel, level, [=](auto& row) {
    return row.guildDungeonType == type && row.bossPosition == boss;
  });
}
List<Ref<ItemData>> GuildDungeonRewardConvert(const GuildDungeonRewards& rewards) {
  auto items = List<Ref<ItemData>>::Empty();
  for (auto& row : rewards) items.push_back(DataManagerExtension::GuildDungeonRewardConvert(*row));
  return items;
}

// Score dungeons --------------------------------------------------------------------------------

using PhaseRow = BossScorePhaseInfoScript;

// Adds up the limits of the open phases. With phases of 60, 60 and 30 seconds that open at floors
// 1, 5 and 10, floor 5 gives 120. Before the first opening it is 0.
float GetBossScoreLimitTime(BossScoreDungeonType type, std::int32_t floor) {
  float seconds = 0;
  for (auto& phase : Tables().BossScorePhaseInfo)
    if (phase->bossType == type && phase->openFloor <= floor) seconds += float(phase->limit);
  return seconds;
}
// The limit of this phase alone, whatever the floor; 0 when the boss has no such phase.
std::int32_t GetBossScorePhaseLimit(BossScoreDungeonType type, std::int32_t phase) {
  auto row = Tables().BossScorePhaseInfo.Find(&PhaseRow::bossType, type, [=](auto& row) { return row.phase == phase; });
  return row ? row->limit : 0;
}
Ref<PhaseRow> GetBossScoreMaxPhaseInfo(BossScoreDungeonType type, std::int32_t floor) {
  // Stops at the first phase that isn't open yet, so the rows of a boss must stand in the order of
  // their floors. The sum in GetBossScoreLimitTime doesn't need that order. Below the first
  // opening this still returns the first phase.
  return LastBeforeOrFirst(Tables().BossScorePhaseInfo.All(&PhaseRow::bossType, type),
                           [=](auto& row) { return row.openFloor > floor; });
}
List<Ref<WorldBossSectionRewardScript>> GetWorldBossSections(WorldBossDungeonType boss) {
  auto sections = Tables().WorldBossSectionReward.All(&WorldBossSectionRewardScript::BossType, boss);
  // Stable, so sections of equal tier keep their table order.
  std::ranges::stable_sort(sections, {}, [](auto& section) { return section->rewardTier; });
  return sections;
}
// Damage below the first threshold still gets the first row, so having a row doesn't prove that
// its damage was reached.
Ref<WorldBossScoreRewardScript> GetWorldBossScoreRewardScriptByTotalDamage(std::int64_t damage) {
  return LastBeforeOrFirst(Tables().WorldBossScoreReward, [=](auto& row) { return row.TotalDamage > damage; });
}

// Other world -----------------------------------------------------------------------------------

Ref<OtherDungeonBossInfoScript> GetOtherBossInfo(OtherBoss boss, std::int32_t level) {
  return Tables().OtherDungeonBossInfo.Find(&OtherDungeonBossInfoScript::dungeonLevel, level,
                                            [=](auto& row) { return row.bossPosition == boss; });
}
List<Ref<OtherDungeonRewardScript>> GetOtherBossReward(OtherWorldBossDungeonRewardType type, OtherBoss boss,
                                                       std::int32_t level) {
  return Tables().OtherDungeonReward.All(&OtherDungeonRewardScript::dungeonLevel, level,
                                         [=](auto& row) { return row.rewardType == type && row.bossPosition == boss; });
}

// Both ends count as inside; a rank in no range gives null.
Ref<OtherBossRankRewardScript> GetOtherBossRankRewardByRank(std::int32_t rank) {
  return Tables().OtherBossRankReward.Find(
      [=](auto& row) { return row.scoreRank_S <= rank && rank <= row.scoreRank_E; });
}
List<Ref<ItemData>> GetOtherBossRankRewardItems(const OtherBossRankRewardScript& reward) {
  static constexpr auto types = NUMBERED(OtherBossRankRewardScript, itemType, 5);
  static constexpr auto counts = NUMBERED(OtherBossRankRewardScript, itemCount, 5);
  auto items = List<Ref<ItemData>>::Empty();
  // The slots are numbered from 1. One needs both a type and a count above 0 to give an item, and
  // an empty slot doesn't end the loop, so gaps between filled ones do no harm.
  for (int n = 1; n <= types.size(); ++n)
    if (types.Get(reward, n) > 0 && counts.Get(reward, n) > 0)
      items.push_back(ExtendedHelper::ItemOf(types.Get(reward, n), counts.Get(reward, n)));
  return items;
}
std::int32_t GetLastOtherBossTrialWave(OtherScoreBossType boss) {
  // Looks for the highest wave itself, so the table order doesn't matter. A boss without rows
  // gives 0.
  auto last = Highest(&OtherTrialBossInfoScript::wave,
                      Tables().OtherTrialBossInfo.All(&OtherTrialBossInfoScript::otherBossType, boss));
  return last ? last->wave : 0;
}
List<Ref<OtherBossTrialRewardScript>> GetOtherBossTrialRewardList(OtherScoreBossType boss) {
  return Tables().OtherBossTrialReward.All(&OtherBossTrialRewardScript::otherBossType, boss);
}
Ref<OtherBossTrialRewardScript> GetOtherBossTrialReward(OtherScoreBossType boss, std::int64_t clearWave) {
  // With rows for 5, 10 and 15 waves, 12 cleared waves give the row for 10. With 3 the row for 5
  // comes back, so a caller that must know whether it was earned has to compare clearWave.
  return LastBeforeOrFirst(GetOtherBossTrialRewardList(boss), [=](auto& row) { return row.clearWave > clearWave; });
}

// Ranker war and rankings -----------------------------------------------------------------------

List<Ref<ArenaInfoScript>> GetArenaInfoScriptListByRank(WorldRankArenaTier tier, std::int32_t rank) {
  // Sorting by startRank puts the best places first, whichever test picked the rows.
  auto rowsOfTier = [=](auto fits) {
    return SortedBy(&ArenaInfoScript::startRank, Tables().ArenaInfo.All(&ArenaInfoScript::rankerwarType, tier, fits));
  };
  // With rows 1 to 100 and 101 to -1, rank 150 is in no closed range and falls through to the open
  // one. So does any other rank that no range holds.
  auto holding = rowsOfTier([=](auto& row) { return row.startRank <= rank && rank <= row.endRank; });
  // -1: down to the last place.
  return holding.empty() ? rowsOfTier([](auto& row) { return row.endRank == -1; }) : holding;
}
// Unlike the lookup above, this has no open-ended fallback: a rank outside the ranges gives null.
Ref<RankingRewardScript> GetRankingStat(RankPageType type, std::int32_t rank) {
  return Tables().RankingReward.Find(
      [=](auto& row) { return row.rankingType == type && row.rankStart <= rank && rank <= row.rankEnd; });
}

}  // namespace DataManager
