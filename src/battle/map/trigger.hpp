#pragma once
// What stands on a map and notices units: the battle's view of it. A unit whose body touches one tells
// it, and tells it again on leaving.
#include "battle/scene.hpp"

class BaseTrigger : public Component {
 public:
  bool isDone = false;
  Face<IGameData> gameData;                  // set by the scene while it loads
  void Init();                               // called by the scene then: nobody is noticed before all is loaded
  virtual Task<> Load() { co_return; }       // the scene waits for this
  virtual bool IsDone() const { return isDone; }
  virtual void Done();                       // it notices nobody any more
  virtual void Enter(UnitLogic& unit) = 0;
  virtual void Exit(UnitLogic&) {}
  virtual int GetCurrentEventProgress() const { return IsDone(); }  // of its part in a mission
  virtual int GetMaxEventProgress() const { return 1; }

 protected:
  void Awake() override;
  virtual void Arm();                        // everything is loaded
  void Notice(bool units);

 private:
  bool armed_ = false;
};

class BaseCollision : public Component {     // things of the map that follow its triggers
 public:
  virtual void Init() = 0;                   // after all triggers have theirs
};

class InteractionTrigger : public BaseTrigger {  // people to talk to, portals: offered to whoever of the party comes
 public:
  void Enter(UnitLogic& unit) override;
  void Exit(UnitLogic& unit) override;
  virtual void Interaction(UnitLogic&) { isDone = true; }
};

class WallCollider : public Component {
 public:
  virtual void Enter(UnitLogic& unit) = 0;
  virtual void Exit(UnitLogic& unit) = 0;
};

bool IsLocalLeader(const UnitLogic& unit);   // it leads a side of players
