/*
 * Holds the battle back while the sides walk to their places. Begin stops the fight, locks
 * movement and sets the goals; Step, called with the time passed, then counts down and undoes
 * both. Begin must come first, as the countdown starts at 0.
 */
#include "scenes/battle/walk_in.hpp"

#include "battle/rules.hpp"

void WalkIn::Begin(DungeonBattleInfo& rules, std::vector<Goal> goals, float longest) {
  rules.SetBattle(false, false);
  rules.SetMoveLock();
  for (auto& goal : goals) goal.side->SetFormation(goal.place, goal.looksLeft);
  goals_ = std::move(goals);
  left_ = longest;
}
void WalkIn::Begin(DungeonBattleInfo& rules, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy, float forward) {
  Vec3 step{forward, 0, 0};
  Begin(rules, {{&own, own.Position() + step, false}, {&enemy, enemy.Position() - step, true}});
}

bool WalkIn::Turn(DungeonBattleInfo& rules) const {
  bool arrived = true;
  for (auto& side : rules.listPlayer) {
    auto goal = std::ranges::find(goals_, side, &Goal::side);
    // A side without a goal still turns: monsters look left, others right.
    bool looksLeft = goal == goals_.end() ? side->IsMonster : goal->looksLeft;
    for (auto& unit : side->listUnit) {
      if (!unit) continue;
      if (unit->place.IsStopAutoMove()) unit->looks.SetFlip(looksLeft);
      else arrived = false;
    }
  }
  return arrived;
}

bool WalkIn::Step(DungeonBattleInfo& rules, float delta, float rest) {
  // With 3.2 seconds left and a rest of 0.5, arrival cuts the wait to 0.5; later calls keep the
  // smaller remainder, so the rest doesn't start over.
  if (Turn(rules)) left_ = std::min(left_, rest);
  left_ -= delta;
  if (left_ > 0) return false;
  rules.SetBattle(true, false);
  rules.MoveLockRelease();
  return true;
}
