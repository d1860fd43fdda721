#pragma once
// A wall around the area of a mission. It is seen once somebody of the party walks into it.
#include "battle/map/trigger.hpp"

class Fence final : public WallCollider {
 public:
  void SetSize(Vec3 size, bool alongDepth);
  void Enter(UnitLogic& unit) override;
  void Exit(UnitLogic& unit) override;

 private:
  void Start() override { Run(LoadWall()); }
  Task<> LoadWall();
  Handle<Node> wall_;
  bool alongDepth_ = false;
};
