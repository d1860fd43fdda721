/*
 * Runs a fight in which the boss unit's own phase drives the clock. Each step compares that phase
 * with the one kept in scoreDungeonData; a change sets his level anew and lengthens the limit, and
 * the rate for damage follows from it. Init has to come first, since it finds the boss unit and
 * the last phase allowed.
 */
#include "scenes/boss/boss_score_rules.hpp"

#include "battle/effects/timed.hpp"
#include "battle/unit/boss.hpp"
#include "state/bosses/boss_score.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/server_events.hpp"
#include "state/user_info.hpp"

namespace {

constexpr int FullField = 6;  // as long as so many stand, nobody else comes
Defines::BossScoreDungeonType BossType() { return Chosen<BossScoreFight>.value().boss; }
float SecondsOf(int phase) { return float(DataManager::GetBossScorePhaseLimit(BossType(), phase)); }

}  // namespace

void BossScoreDungeonLocalBattleInfo::Init(Vec3 start, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy) {
  auto& training = ZKUserInfo::my.traningData->data;
  // Without training data the limit starts at 0 seconds, and maxPhase keeps its default of 1.
  BossBattleInfo::Init(start, own, enemy, training ? SecondsOf(0) : 0,
                       {.halfGap = 3, .forward = 0, .wait = 0.5f, .rest = 0.5f, .atOnce = true});
  scoreDungeonData.scoreRate = 1;
  // The cast gives null for a missing boss as well as for one of another type, so both end in the
  // throw.
  bossUnitLogic = dynamic_cast<BossUnitLogic*>(boss.get());
  if (!bossUnitLogic) throw std::runtime_error("nobody here can be fought for a score");
  keepsSlowness = ZKUserInfo::CheckClientCustomTimeEvent(Define::ClientCustomTimeEventType::Client8);
  overruns = true;
  if (training)
    if (auto last = DataManager::GetBossScoreMaxPhaseInfo(BossType(), training->floor)) maxPhase = last->phase;
  CountDamage(*bossUnitLogic);
}

BossBattleInfo::Shown BossScoreDungeonLocalBattleInfo::Show() const {
  auto& [score, rate, time, limit, phase] = scoreDungeonData;
  return {.phase = std::min(phase, maxPhase) + 1,
          .phases = maxPhase + 1,
          .rate = *rate,
          .added = int(SecondsOf(phase)),
          .changing = limit - time < 1};
}

void BossScoreDungeonLocalBattleInfo::Begin() { bossUnitLogic->SetLevelByPhase(scoreDungeonData.phase); }

void BossScoreDungeonLocalBattleInfo::Fight(float) {
  if (!bossUnitLogic) return;
  auto& [score, rate, time, limit, phase] = scoreDungeonData;
  // The loop runs over a copy, so that the list itself may change while debuffs end.
  if (time >= limit && !keepsSlowness)
    for (auto& debuff : std::vector(bossUnitLogic->effects.listDebuff))
      if (debuff->debuffType == EDEBUFF_TYPE::ATK_SPEED_DOWN_PER) debuff->End();
  FollowPhase();
  // Phase 0 counts damage at 1, phase 3 at 1.3.
  rate = float(phase) * 0.1f + 1;
  CallReserve();
  // At 59.2 of 60 seconds the limit becomes 59.2 and then follows the clock from step to step. If
  // a phase of 30 seconds begins at about 62, FollowPhase adds to that limit, and the phase runs
  // until about 92.
  if (limit - time < 1)
    limit = time;  // the last second is over at once; a phase that comes late has its whole time
}
void BossScoreDungeonLocalBattleInfo::FollowPhase() {
  auto& clock = scoreDungeonData;
  if (bossUnitLogic->phase == clock.phase) return;
  clock.phase = bossUnitLogic->phase;
  bossUnitLogic->SetLevelByPhase(clock.phase);
  clock.limitTime += SecondsOf(clock.phase);
}
void BossScoreDungeonLocalBattleInfo::CallReserve() {
  // Summoned units take no place: five of the party and two summoned count as 5, so one more may
  // join.
  auto party = std::ranges::count_if(player->listUnit, [](auto& unit) { return unit && !unit->isSummoned; });
  if (party < FullField) player->JoinWaitUnit();
  player->ReleaseArrived();
}

bool BossScoreDungeonLocalBattleInfo::IsTimeUp() const {
  auto& clock = scoreDungeonData;
  // Before maxPhase the clock can't end the fight, however late it is; it waits for the boss to
  // change his phase.
  return clock.phase > maxPhase || (clock.phase == maxPhase && clock.currentTime >= clock.limitTime);
}

void BossScoreDungeonLocalBattleInfo::CheatHeal() {
  for (auto& unit : UnitList(player->listUnit))
    if (unit) unit->Heal(unit.get(), HealEffectType::FullHP, float(unit->numbers.GetFullHp()));
}
