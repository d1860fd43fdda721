#pragma once
#include "battle/map/trigger.hpp"

class StartPositionTrigger final : public BaseTrigger {  // where a battle begins
 public:
  Setting<bool> isLookAtLeft{this, "isLookAtLeft"};
  void Enter(UnitLogic&) override {}
};
class IdleBattleTrigger final : public Component {};     // the middle of the training's fight
