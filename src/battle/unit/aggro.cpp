// Whom a unit fights.
#include "battle/mode_faces.hpp"
#include "battle/unit/operations.hpp"

namespace {

constexpr float WholeField = 999;

// In the crown game everybody is after whoever holds the crown.
UnitLogic* CrownHolder(const UnitLogic& unit) {
  auto daily = unit.owner->GameData.As<IDailyDungeon>();
  auto* game = daily ? daily->GetCrownGame() : nullptr;
  auto* holder = game ? game->crownOwner.get() : nullptr;
  return holder && !unit.CheckSameTeam(*holder) ? holder : nullptr;
}

void ShowNewTarget(UnitLogic& unit, const UnitLogic& target) {
  if (unit.owner->isLocaPlayer) unit.battleInfo->AddAggroLookParticle(unit.node(), target.node());
  else if (unit.owner->IsMonster)
    unit.battleInfo->AddAggroIconParticle(unit.NoticePosition() + Vec3{0, 0.3f, 0}, target.UnitID());
}

}  // namespace

void UnitLogic::SetAggroTarget(UnitLogic* candidate) {
  if (!candidate) {
    aggroTarget = {};
    return;
  }
  if (CurrentCc() == CcType::TAUNT) {
    candidate = crowdControlInfo->ccOwner.get();
    if (!candidate) return;
  } else if (auto* holder = CrownHolder(*this)) {
    candidate = holder;
  }
  auto* before = aggroTarget.get();
  aggro = candidate->statSo->aggroRate * (before ? 2 : 4);
  aggroTarget = candidate;
  if (before == candidate) return;
  SetFlipAttackTarget(candidate);
  if (battleInfo) ShowNewTarget(*this, *candidate);
}

void UnitLogic::SearchAggroTarget() {
  if (aggroTarget && !aggroTarget->IsDie() && std::abs(aggroTarget->X() - X()) <= statSo->explorationReleaseRange)
    return;
  UnitLogic* nearest = nullptr;
  float best = Infinity;
  for (auto* other : UnitLogicExtension::SearchUnitAround(*this, WholeField)) {
    float distance = std::abs(other->X() - X());
    if (distance >= best || CheckSameTeam(*other)) continue;
    nearest = other;
    best = distance;
  }
  SetAggroTarget(nearest);
}

void UnitLogic::SetBroadcastMoveTarget(UnitLogic& target) {
  if (aggroTarget || CheckSameTeam(target)) return;
  aggroTarget = &target;
  aggro = 4 * target.statSo->aggroRate;
}
bool UnitLogic::IsLeader() const { return owner->GetLeader() == this; }
