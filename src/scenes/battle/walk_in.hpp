#pragma once
// Before a fight the sides walk to their places. That takes a few seconds at most; once everybody stands,
// only a short rest is left of them.
#include "battle/side.hpp"

class WalkIn {
 public:
  struct Goal { SideRef side; Vec3 place; bool looksLeft; };
  void Begin(DungeonBattleInfo& rules, std::vector<Goal> goals, float longest = 5);
  // Both sides walk forward so far from where they stand.
  void Begin(DungeonBattleInfo& rules, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy, float forward);
  bool Step(DungeonBattleInfo& rules, float delta, float rest);  // true: the fight has begun
  bool Turn(DungeonBattleInfo& rules) const;                     // who stands looks at the others; true: everybody does

 private:
  std::vector<Goal> goals_;
  float left_ = 0;
};
