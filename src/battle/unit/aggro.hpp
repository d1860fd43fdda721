#pragma once
// Whom a unit fights, and for how long it stays with him.
#include "battle/types.hpp"
#include "core/custom_timer.hpp"

class UnitAggro {
 public:
  explicit UnitAggro(UnitLogic& unit) : unit_(unit) {}
  void JoinFights();  // of its side, once in its life; bosses don't

  UnitRef target;
  std::int32_t amount = 0;
  float attackTimer = 0;  // since it last hit somebody who is after it

  void SetAggroTarget(UnitLogic* candidate);  // none clears it; a taunt has its own mind
  void SearchAggroTarget();
  void SetBroadcastMoveTarget(UnitLogic& other);  // only when it has none

  // Each step
  void DropGone();  // the dead, and those who hide
  void FrameMove(float delta) {
    if (joinTick_) joinTick_->Update(delta);
  }
  void LosePatience(float delta);

 private:
  UnitLogic& unit_;
  std::optional<CustomTimer> joinTick_;
};
