// Places and turns. Every move goes through the navigation agent, so nobody leaves the ground.
#include "battle/side.hpp"

namespace {

// Zero counts as right, so the result is never 0.
float Direction(float x) { return x < 0 ? -1.f : 1.f; }

// Crowd control that leaves a unit its legs, or none at all. One that has just ended still binds.
bool MayMove(const UnitLogic& unit) {
  auto type = unit.crowdControlInfo ? unit.crowdControlInfo->ccType : CcType::NONE;
  return type == CcType::NONE || type == CcType::SILENCE || type == CcType::TAUNT;
}

// Outside the fence a unit can't move further away from it.
float Fenced(float step, float at, float center, float size) {
  // Only the present place is judged, not where the step ends. With center 0 and size 10, a unit
  // at 5.2 can't go right but may go left, while one at 4.9 may still step to 5.2.
  bool before = at < center - size / 2, behind = at > center + size / 2;
  return (before && step < 0) || (behind && step > 0) ? 0 : step;
}

}  // namespace

void UnitLogic::AddUnitPosition(Vec3 offset) {
  if (IsDie()) return;
  if (blockData && !IsNowhere(blockData->BlockPosition())) {
    Vec3 at = Position(), center = blockData->BlockPosition();
    Vec2 size = blockData->BlockSize();
    // The axes are fenced one by one, so a unit held on x can still slide along z. The y of the
    // size is the depth on z.
    offset = {Fenced(offset.x, at.x, center.x, size.x), offset.y, Fenced(offset.z, at.z, center.z, size.y)};
  }
  navMesh->Move(offset);
}
void UnitLogic::SetUnitPosition(Vec3 position) { navMesh->Warp(position); }
void UnitLogic::TeleportUnit(const UnitLogic* moveTarget, Vec3 offset, bool isLeft) {
  SetFlip(isLeft);
  // Without a target the offset is itself the place in the world.
  navMesh->Warp(offset + (moveTarget ? moveTarget->Position() : Vec3()));
  looks.ResetPrevPosition();
}

bool UnitLogic::MoveUnit(const UnitLogic* moveTarget) {
  if (!moveTarget || !MayMove(*this)) return false;
  Vec3 way = moveTarget->Position() - Position();
  if (owner->autoData.battle) {
    // In battle only x counts. Without this gap a unit level with its target would step to and
    // fro, since Direction never gives 0.
    if (std::abs(way.x) < 0.001f) return false;
    way = {Direction(way.x), 0, 0};
  }
  way = way.Normalized();
  AddUnitPosition(way * (Clock::Delta() * numbers.GetMoveSpeed()));
  SetFlip(way.x);
  return true;
}
bool UnitLogic::MoveDistance(Vec2 offset) {
  // An offset shorter than 0.00001 is refused before SetFlip, so standing still doesn't turn the
  // unit.
  if (offset.x * offset.x + offset.y * offset.y < 1e-10f || !MayMove(*this)) return false;
  AddUnitPosition(offset);
  SetFlip(offset.x);
  return true;
}
bool UnitLogic::MoveDirection(Vec2 direction) {
  if (!MayMove(*this)) return false;
  Vec3 way = Vec3{direction.x, 0, direction.y}.Normalized();
  AddUnitPosition(way * (Clock::Delta() * numbers.GetMoveSpeed()));
  SetFlip(way.x);
  return true;
}

void UnitLogic::MoveUnitFear(const UnitLogic* from) {
  if (!from) return;
  // At the same x it runs to the right.
  float way = from->X() > X() ? -1.f : 1.f;
  AddUnitPosition(Vec3{way * Clock::Delta() * UnitNumbers::MinMoveSpeed, 0, 0});
  SetFlip(way);
}
void UnitLogic::MoveUnitConfusion(const UnitLogic* host) {
  if (!host) return;
  // The goal is one unit in front of the host: a host at 4 that looks left gives 3. Within 0.1 of
  // it the unit stops walking but still turns.
  float goal = host->X() + (host->IsLeft() ? -1.f : 1.f), way = X() > goal ? -1.f : 1.f;
  if (std::abs(goal - X()) > 0.1f) AddUnitPosition(Vec3{way * Clock::Delta() * numbers.GetMoveSpeed(), 0, 0});
  SetFlip(way);
}
void UnitLogic::SetFlipAttackTarget(const UnitLogic* lookTarget, bool reverse) {
  if (!lookTarget || lookTarget->X() == X()) return;
  // The comparison is true for a target on the left, and reverse turns it over: left and reversed
  // gives false.
  SetFlip((lookTarget->X() < X()) != reverse);
}
