/*
 * Runs a timed fight against an enemy side whose first unit is the boss. Init() places the sides,
 * and FrameMove() takes them through waiting, walking in and fighting while it advances the clock.
 * Units passed to CountDamage() feed the score, and IsEndCondition() adds its own reasons to end
 * to those of the base class.
 */
#include "scenes/boss/boss_rules.hpp"

namespace {
constexpr int InvincibleGrade = 4;         // its bar would always be full
}  // namespace

void BossBattleInfo::Init(Vec3 start, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy, float seconds,
                          BossApproach approach) {
  Init();
  approach_ = approach;
  scoreDungeonData.limitTime = seconds;
  player = &own;
  enemyDungeonPlayer = &enemy;
  // With start at x = 10 and a halfGap of 3, the own side stands at 7 and the enemy at 13.
  own.node().SetWorldPosition(start - Vec3{approach.halfGap, 0, 0});
  enemy.node().SetWorldPosition(start + Vec3{approach.halfGap, 0, 0});
  boss = enemy.GetUnitFromIndex(0);
  enemy.Entry();
}

void BossBattleInfo::CountDamage(UnitLogic& unit) {
  unit.OnDamageEvent.Subscribe(this, [this](std::int64_t change) {
    auto& [score, rate, time, limit, phase] = scoreDungeonData;
    // A negative change raises the score: -200 adds 200 without a rate and 300 with a rate of 1.5.
    score -= rate ? std::int64_t(*rate * float(change)) : change;
  });
}

void BossBattleInfo::FrameMove(float delta) {
  DungeonBattleInfo::FrameMove(delta);
  if (IsOver() || GetGameSpeedDown()) return;
  if (!isSort) {
    approach_.wait -= delta;
    if (approach_.wait > 0) return;
    isSort = true;
    walkIn.Begin(*this, *player, *enemyDungeonPlayer, approach_.forward);
    // With atOnce the walk takes its first step in this same frame, otherwise in the next.
    if (!approach_.atOnce) return;
  }
  if (battleStat.Get() == EBATTLE_STATE::SORT) {
    for (auto& unit : enemyDungeonPlayer->listUnit)
      if (unit && !endsWithBoss && unit->MonsterGrade() == InvincibleGrade) unit->looks.InvisibleOnlyHpBar();
    if (walkIn.Step(*this, delta, approach_.rest)) Begin();
  } else if (battleStat.Get() == EBATTLE_STATE::BATTLE) {
    auto& clock = scoreDungeonData;
    clock.currentTime += delta;
    // Unless overruns is set, the clock stops at the limit: 59.99 + 0.03 becomes 60 when the limit
    // is 60.
    if (!overruns) clock.currentTime = std::min(clock.currentTime, clock.limitTime);
    Fight(delta);
  }
}

bool BossBattleInfo::IsEndCondition() const {
  return DungeonBattleInfo::IsEndCondition() || isStop || IsTimeUp() || (endsWithBoss && IsBeaten());
}

void BossBattleInfo::CheatKill() {
  auto* leader = player->GetLeader();
  if (!leader) return;
  // Goes through a copy, since a unit's death may change the list itself.
  for (auto& unit : UnitList(enemyDungeonPlayer->listUnit)) if (unit) unit->AddHp(leader, -unit->hp);
}
