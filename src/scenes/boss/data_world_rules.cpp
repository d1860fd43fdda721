/*
 * Turns the clock of the fight into phases that are read from the area's phase group. Begin enters
 * phase 0 and strengthens the party once for each held area; the steps after that move on whenever
 * the current row's limit is reached, until no row is left.
 */
#include "scenes/boss/data_world_rules.hpp"

#include "scenes/battle/spawning.hpp"
#include "state/bosses/data_world.hpp"
#include "state/user_info.hpp"

static constexpr float FightSeconds = 120;

void DataWorldDungeonLocalBattleinfo::Init(Vec3 start, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy,
                                           Ref<DataWorldAreaInfoScript> attacked, Areas held) {
  BossBattleInfo::Init(start, own, enemy, FightSeconds);
  boss = enemy.GetUnitBossMonsterGrade();
  area = std::move(attacked);
  held_ = std::move(held);
  scoreDungeonData.scoreRate = 0;  // until the first phase counts
  for (auto& unit : enemy.listUnit)
    if (unit) CountDamage(*unit);
}

void DataWorldDungeonLocalBattleinfo::Begin() {
  EnterPhase(0);
  for (auto& one : held_) {
    bool blessed = bool(ZKUserInfo::my.dataWorldInfo->GetRandomBuffAreaByDungeonID(one->index));
    GameScene::Strengthen(*player, blessed ? one->blessbuffType : one->buffType,
                          blessed ? one->blessbuffVal : one->buffVal);
  }
}
void DataWorldDungeonLocalBattleinfo::EnterPhase(int phase) {
  scoreDungeonData.phase = phase;
  // Past the last row phase_ is null, and Fight returns early from the next step on, so the phase
  // number and the rate stay as they are.
  phase_ = Tables().DataWorldAreaPhaseInfo.Find(&DataWorldAreaPhaseInfoScript::phaseGroup, area->phaseGroup,
                                                [=](auto& row) { return row.phase == phase; });
  // The table holds percentages: an atkLevel of 150 is passed on as 1.5.
  if (boss && phase_) boss->SetLevelByContent(float(phase_->atkLevel) * 0.01f, float(phase_->DefLevel) * 0.01f);
}
void DataWorldDungeonLocalBattleinfo::Fight(float) {
  if (!phase_) return;
  auto& clock = scoreDungeonData;
  // The limit is compared with the time since the fight began, not since the phase did, and one
  // step moves on by one phase at most.
  if (clock.currentTime >= float(phase_->limit)) EnterPhase(clock.phase + 1);
  clock.scoreRate = float(clock.phase) * 0.1f + 1;
}
