/*
 * Keeps the day and week records of each boss and works out time limits and phases from the phase
 * table, where a phase counts as open once the floor reaches its openFloor.
 */
#include "state/bosses/boss_score.hpp"

#include "model/lists.hpp"
#include "tables/thresholds.hpp"

using namespace Defines;
using PhaseRow = BossScorePhaseInfoScript;

// The day record alone picks the boss, so the caller must pass a week record of the same one.
// Without an entry for that boss nothing is stored.
void BossScoreDungeonInfo::SetData(const Ref<BossRaidDayScoreData>& day, const Ref<BossRaidWeekScoreData>& week) {
  for (auto& boss : FindAll(bossScoreDungeonDatas, &TotalBossScoreDungeonData::raidBossType, day->bossRaidType)) {
    boss->dayData = day;
    boss->weekData = week;
  }
}
Ref<TotalBossScoreDungeonData> BossScoreDungeonInfo::GetBossScoreDungeonDatas(
    BossScoreDungeonType boss) const {
  return Find(bossScoreDungeonDatas, &TotalBossScoreDungeonData::raidBossType, boss);
}

namespace DataManager {

float GetBossScoreLimitTime(BossScoreDungeonType type, std::int32_t floor) {
  float seconds = 0;
  // With phases opening at floors 1, 10 and 20 and limits of 60, 60 and 90, floor 12 gives 120
  // seconds.
  for (auto& phase : Tables().BossScorePhaseInfo)
    if (phase->bossType == type && phase->openFloor <= floor) seconds += float(phase->limit);
  return seconds;
}
std::int32_t GetBossScorePhaseLimit(BossScoreDungeonType type, std::int32_t phase) {
  auto row = Tables().BossScorePhaseInfo.Find(&PhaseRow::bossType, type, [=](auto& row) { return row.phase == phase; });
  return row ? row->limit : 0;
}
Ref<PhaseRow> GetBossScoreMaxPhaseInfo(BossScoreDungeonType type, std::int32_t floor) {
  // Relies on the table listing a boss's phases by rising openFloor, as nothing sorts them here.
  return LastBeforeOrFirst(Tables().BossScorePhaseInfo.All(&PhaseRow::bossType, type),
                           [=](auto& row) { return row.openFloor > floor; });
}

}  // namespace DataManager
