#pragma once
// Where a unit stands, and how it gets elsewhere: by steps, at once, or by itself along a path. Every move goes
// through the navigation agent, so nobody leaves the ground.
#include "battle/scene.hpp"
#include "core/custom_timer.hpp"
#include "engine/world/collider.hpp"
#include "engine/world/navigation.hpp"

class UnitPlace {
 public:
  static constexpr float baseOffset = 0.15f;

  explicit UnitPlace(UnitLogic& unit) : unit_(unit) {}
  void FindWays();  // from now on, when it goes by itself; bosses don't
  void Init();
  void FrameMove(float delta);

  Handle<NavAgent> navMesh;
  Handle<Collider> sphere;     // its body
  Face<IBlockData> blockData;  // the fence of the scene
  Vec2 prevMoveDirection;      // of the player's hand
  Vec3 turnBackPosition;       // kept by a graph
  bool forcedMove = false;     // the mode moves it

  // By itself
  Vec3 targetPosition = Nowhere;
  NavPath path;
  void SetTargetPosition(Vec3 position);
  void UpdateNavPath();
  bool IsStopAutoMove() const { return IsNowhere(targetPosition); }

  // At once
  void AddUnitPosition(Vec3 offset);  // along the ground, inside the fence
  void AddUnitPosition(Vec2 offset) { AddUnitPosition(Vec3{offset.x, 0, offset.y}); }
  void SetUnitPosition(Vec3 position) { navMesh->Warp(position); }
  // To a place beside the target; without one the offset is the place itself.
  void TeleportUnit(const UnitLogic* moveTarget, Vec3 offset, bool isLeft);

  // A step; false: crowd control holds it, or it is there
  bool MoveUnit(const UnitLogic* moveTarget);
  bool MoveDistance(Vec2 offset);
  bool MoveDirection(Vec2 direction);
  void MoveUnitFear(const UnitLogic* from);  // these two heed no crowd control
  void MoveUnitConfusion(const UnitLogic* host);

 private:
  UnitLogic& unit_;
  std::optional<CustomTimer> pathTick_;
};
