#pragma once
// Before a fight both sides walk to their places. That takes a few seconds at most; once everybody stands,
// only a short rest is left of them.
#include "battle/side.hpp"

class WalkIn {
 public:
  // Both come `forward` from where they stand.
  void Begin(DungeonBattleInfo& rules, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy, float forward);
  bool Step(DungeonBattleInfo& rules, float delta, float rest);  // true: the fight has begun

 private:
  float left_ = 0;
};
