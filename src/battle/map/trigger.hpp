#pragma once
// What stands on a map and notices units: the battle's view of it. A unit whose body touches one tells
// it, and tells it again on leaving.
#include "battle/scene.hpp"

class BaseTrigger : public Component {
 public:
  bool isDone = false;
  Face<IGameData> gameData;                  // set by the scene while it loads
  void Init() {}                             // called by the scene then,
  virtual Task<> Load() { co_return; }       // which waits for this
  virtual bool IsDone() const { return isDone; }
  virtual void Done() { isDone = true; }
  virtual void Enter(UnitLogic& unit) = 0;
  virtual void Exit(UnitLogic&) {}
};

class BaseCollision : public Component {     // things of the map that follow its triggers
 public:
  virtual void Init() = 0;                   // after all triggers have theirs
};

class InteractionTrigger : public BaseTrigger {  // people to talk to, portals
 public:
  virtual void Interaction(UnitLogic&) { isDone = true; }
};

class WallCollider : public Component {
 public:
  virtual void Enter(UnitLogic& unit) = 0;
  virtual void Exit(UnitLogic& unit) = 0;
};
