#pragma once
// The last part of a unit's step: its shields, crowd control and cool-downs, the player's hand, the rules
// of the scene, its way, and its state graph.
#include "battle/scene.hpp"

class IUnitLogicMovement {
 public:
  virtual ~IUnitLogicMovement() = default;
  virtual void Init(UnitLogic& unit) = 0;
  virtual void FrameMove(float delta, Vec2 moveDirection, bool leader) = 0;
  virtual void SetFollowLeader(bool) {}      // runs after the leader, wherever its own place is
};

class UnitLogicMovement final : public IUnitLogicMovement {
 public:
  void Init(UnitLogic& unit) override;
  void FrameMove(float delta, Vec2 moveDirection, bool leader) override;
  void SetFollowLeader(bool on) override;

 private:
  bool IsDisabled() const;
  bool LeaderMovement(float delta, Vec2 direction);
  bool DailyDungeonMove();                   // true when the rules of the scene took the step
  void MoveBasic();
  bool LeaderFollowMove();                   // true while it is too far away
  void Move(float delta);                    // along its path
  void MoveAway();

  UnitRef unitLogic;
  Define::EMOVEMENT_TYPE moveType{};
  Face<IDailyDungeon> daily;
};

class UnitLogicDecoy final : public IUnitLogicMovement {
 public:
  void Init(UnitLogic&) override {}
  void FrameMove(float, Vec2, bool) override {}
};
