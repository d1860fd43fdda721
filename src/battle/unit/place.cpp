/*
 * Moves a unit over the ground and keeps the path it walks by itself. Init takes the navigation
 * agent from the unit's node and has to run before any move. Most moves end in AddUnitPosition,
 * which applies the fence and hands the offset to the agent; only teleporting warps past it.
 * SetTargetPosition and UpdateNavPath prepare targetPosition and path, and the unit's movement
 * logic then walks the corners. FindWays starts the tick that renews the path, driven by
 * FrameMove.
 */
#include "battle/unit/place.hpp"

#include "battle/side.hpp"

namespace {

float Direction(float x) { return x < 0 ? -1.f : 1.f; }

// Crowd control that leaves a unit its legs, or none at all. One that has just ended still binds.
bool MayMove(const UnitLogic& unit) {
  auto type = unit.effects.crowdControlInfo ? unit.effects.crowdControlInfo->ccType : CcType::NONE;
  return type == CcType::NONE || type == CcType::SILENCE || type == CcType::TAUNT;
}

// Outside the fence a unit can't move further away from it.
float Fenced(float step, float at, float center, float size) {
  float half = size / 2;
  bool before = center - half > at, behind = center + half < at;
  return (before && step < 0) || (behind && step > 0) ? 0 : step;
}

}  // namespace

void UnitPlace::FindWays() {
  // The tick holds this object's address, so the place must not be moved in memory while it
  // exists.
  pathTick_.emplace(0.1f, [this] { UpdateNavPath(); });
  pathTick_->isRepeat = true;
}
void UnitPlace::Init() {
  navMesh = &unit_.node().GetOrAdd<NavAgent>();
  navMesh->SetEnabled(true);
  navMesh->baseOffset = baseOffset;
  navMesh->speed = unit_.statSo->speed;
  navMesh->stoppingDistance = 0.1f;
  navMesh->ClearPath();
  // The agent gets no path of its own to follow: steps reach it as offsets through Move.
  navMesh->stopped = true;
  // Null when the game data has no block, and then there is no fence.
  blockData = unit_.owner->GameData.As<IBlockData>();
  forcedMove = false;
  targetPosition = Nowhere;
  path = {};
}
void UnitPlace::FrameMove(float delta) {
  if (pathTick_) pathTick_->Update(delta);
}

void UnitPlace::AddUnitPosition(Vec3 offset) {
  // The dead stay where they fell, whichever move asks.
  if (unit_.IsDie()) return;
  if (blockData && !IsNowhere(blockData->BlockPosition())) {
    Vec3 at = unit_.Position(), center = blockData->BlockPosition();
    Vec2 size = blockData->BlockSize();
    offset = {Fenced(offset.x, at.x, center.x, size.x), offset.y, Fenced(offset.z, at.z, center.z, size.y)};
  }
  navMesh->Move(offset);
}
void UnitPlace::TeleportUnit(const UnitLogic* moveTarget, Vec3 offset, bool isLeft) {
  unit_.looks.SetFlip(isLeft);
  navMesh->Warp(offset + (moveTarget ? moveTarget->Position() : Vec3()));
  unit_.looks.ResetPrevPosition();
}

bool UnitPlace::MoveUnit(const UnitLogic* moveTarget) {
  if (!moveTarget || !MayMove(unit_)) return false;
  Vec3 way = moveTarget->Position() - unit_.Position();
  if (unit_.owner->autoData.battle) {
    if (std::abs(way.x) < 0.001f) return false;
    way = {Direction(way.x), 0, 0};
  }
  way = way.Normalized();
  // The step is speed times frame time: 2 at 0.02 s gives 0.04.
  AddUnitPosition(way * (Clock::Delta() * unit_.numbers.GetMoveSpeed()));
  unit_.looks.SetFlip(way.x);
  return true;
}
bool UnitPlace::MoveDistance(Vec2 offset) {
  // The offset is a finished distance, so unlike MoveDirection it isn't scaled by speed here.
  if (offset.x * offset.x + offset.y * offset.y < 1e-10f || !MayMove(unit_)) return false;
  AddUnitPosition(offset);
  unit_.looks.SetFlip(offset.x);
  return true;
}
bool UnitPlace::MoveDirection(Vec2 direction) {
  if (!MayMove(unit_)) return false;
  Vec3 way = Vec3{direction.x, 0, direction.y}.Normalized();
  AddUnitPosition(way * (Clock::Delta() * unit_.numbers.GetMoveSpeed()));
  unit_.looks.SetFlip(way.x);
  return true;
}

void UnitPlace::MoveUnitFear(const UnitLogic* from) {
  if (!from) return;
  float way = from->X() > unit_.X() ? -1.f : 1.f;
  // Fear and confusion don't ask MayMove, which would refuse just these types. Fear also ignores
  // the unit's own speed.
  AddUnitPosition(Vec3{way * Clock::Delta() * UnitNumbers::MinMoveSpeed, 0, 0});
  unit_.looks.SetFlip(way);
}
void UnitPlace::MoveUnitConfusion(const UnitLogic* host) {
  if (!host) return;
  float goal = host->X() + (host->looks.IsLeft() ? -1.f : 1.f), way = unit_.X() > goal ? -1.f : 1.f;
  if (std::abs(goal - unit_.X()) > 0.1f)
    AddUnitPosition(Vec3{way * Clock::Delta() * unit_.numbers.GetMoveSpeed(), 0, 0});
  unit_.looks.SetFlip(way);
}

// Where it goes by itself ---------------------------------------------------------------------------

void UnitPlace::SetTargetPosition(Vec3 position) {
  // Without corners the walk stops at once. A real position leaves the old path in use until
  // UpdateNavPath replaces it.
  if (IsNowhere(position)) path.corners.clear();
  targetPosition = position;
}
void UnitPlace::UpdateNavPath() {
  if (IsStopAutoMove()) return;
  // The leader goes where the player sends him.
  if (!unit_.owner->autoData.isAutoMoveAndUltimateSkill && !forcedMove && unit_.IsLeader())
    return SetTargetPosition(Nowhere);
  // When no way to the target is found, the unit heads for its leader instead.
  if (FindPath(unit_.Position(), targetPosition, path)) return;
  if (auto* leader = unit_.owner->GetLeader()) FindPath(unit_.Position(), leader->Position(), path);
}
