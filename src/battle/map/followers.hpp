#pragma once
// Things of a map that come or go when one of its triggers is done.
#include "battle/map/trigger.hpp"

class ActivateAfterCollisionDone final : public BaseCollision {  // hidden until then
 public:
  Link<BaseTrigger> connecitonEvent{this, "connecitonEvent", Optional};
  bool isActive = false;                     // it has come
  void Init() override;

 private:
  Task<> Wait();
};
class DeactivateAfterCollisionDone final : public BaseCollision {  // goes, with what it says
 public:
  Link<BaseTrigger> connecitonEvent{this, "connecitonEvent", Optional};
  void Init() override { Run(Wait()); }

 private:
  Task<> Wait();
};
