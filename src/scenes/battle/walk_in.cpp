#include "scenes/battle/walk_in.hpp"

#include "battle/rules.hpp"

static constexpr float LongestWalk = 5;

void WalkIn::Begin(DungeonBattleInfo& rules, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy, float forward) {
  rules.SetBattle(false, false);
  rules.SetMoveLock();
  own.SetFormation(own.Position() + Vec3{forward, 0, 0}, false);
  enemy.SetFormation(enemy.Position() - Vec3{forward, 0, 0}, true);
  left_ = LongestWalk;
}

bool WalkIn::Step(DungeonBattleInfo& rules, float delta, float rest) {
  bool arrived = true;
  for (auto& side : rules.listPlayer)
    for (auto& unit : side->listUnit) {
      if (!unit) continue;
      if (unit->IsStopAutoMove()) unit->SetFlip(side->IsMonster);
      else arrived = false;
    }
  if (arrived) left_ = std::min(left_, rest);
  left_ -= delta;
  if (left_ > 0) return false;
  rules.SetBattle(true, false);
  rules.MoveLockRelease();
  return true;
}
