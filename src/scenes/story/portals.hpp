#pragma once
// Places that lead the party elsewhere on the map.
#include "battle/map/trigger.hpp"
#include "scenes/story/people.hpp"

class PortalTrigger final : public InteractionTrigger {  // when the player wants it to, once
 public:
  MapPerson person{this};                    // how it looks
  Setting<Vec3> exitPosition{this, "exitPosition"};
  Task<> Load() override;
  void Interaction(UnitLogic& unit) override;
};

class ReadyPortalTrigger final : public BaseTrigger {  // for rules that take the party through it
 public:
  Setting<Vec3> exitPosition{this, "exitPosition"};
  Setting<Ref<Timeline>> clearSequence{this, "clearSequence"};  // plays when somebody comes
  bool overlap = false;                      // the player's party is there
  void Enter(UnitLogic& unit) override;
};

class MultiReadyPortalTrigger final : public BaseTrigger {
 public:
  Setting<Vec3> exitPosition{this, "exitPosition"};
  bool overlap = false;                      // somebody has been there
  void Enter(UnitLogic&) override { overlap = true; }
};
