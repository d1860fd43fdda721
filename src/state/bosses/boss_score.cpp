#include "state/bosses/boss_score.hpp"

#include "model/lists.hpp"

void BossScoreDungeonInfo::SetData(const Ref<BossRaidDayScoreData>& day, const Ref<BossRaidWeekScoreData>& week) {
  for (auto& boss : FindAll(bossScoreDungeonDatas, &TotalBossScoreDungeonData::raidBossType, day->bossRaidType)) {
    boss->dayData = day;
    boss->weekData = week;
  }
}
Ref<TotalBossScoreDungeonData> BossScoreDungeonInfo::GetBossScoreDungeonDatas(
    Defines::BossScoreDungeonType boss) const {
  return Find(bossScoreDungeonDatas, &TotalBossScoreDungeonData::raidBossType, boss);
}
