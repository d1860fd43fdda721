/*
 * Picks whom a unit fights and lets go of him again. SearchAggroTarget chooses the nearest enemy
 * and LosePatience gives up, both through SetAggroTarget, where a taunt or the crown may replace
 * the candidate. SetBroadcastMoveTarget and JoinFights write the target directly, so they pass by
 * those overrides as well as the turn and the notice. DropGone empties only the target and leaves
 * amount and attackTimer as they were.
 */
#include "battle/unit/aggro.hpp"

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
  if (unit.owner->isLocaPlayer) unit.battleInfo->notices.AddAggroLookParticle(unit.node(), target.node());
  else if (unit.owner->IsMonster)
    unit.battleInfo->notices.AddAggroIconParticle(unit.NoticePosition() + Vec3{0, 0.3f, 0}, target.UnitID());
}

}  // namespace

void UnitAggro::SetAggroTarget(UnitLogic* candidate) {
  // Tested before the taunt, so a clearing call works on a taunted unit too.
  if (!candidate) {
    target = {};
    return;
  }
  if (unit_.effects.CurrentCc() == CcType::TAUNT) {
    candidate = unit_.effects.crowdControlInfo->ccOwner.get();
    // Whoever taunted is gone: the present target stays.
    if (!candidate) return;
  } else if (auto* holder = CrownHolder(unit_)) {
    candidate = holder;
  }
  auto* before = target.get();
  // A first target counts double: with a rate of 50 it gives 200, and 100 when there already was
  // one. The amount is renewed even if the target stays the same; the turn and the notice below
  // are not.
  amount = candidate->statSo->aggroRate * (before ? 2 : 4);
  target = candidate;
  if (before == candidate) return;
  unit_.looks.SetFlipAttackTarget(candidate);
  if (unit_.battleInfo) ShowNewTarget(unit_, *candidate);
}

void UnitAggro::SearchAggroTarget() {
  // Only the distance along X counts, and a living target within the release range is kept even if
  // somebody else is nearer.
  if (target && !target->IsDie() && std::abs(target->X() - unit_.X()) <= unit_.statSo->explorationReleaseRange) return;
  UnitLogic* nearest = nullptr;
  float best = Infinity;
  for (auto* other : UnitLogicExtension::SearchUnitAround(unit_, WholeField)) {
    float distance = std::abs(other->X() - unit_.X());
    if (distance >= best || unit_.CheckSameTeam(*other)) continue;
    nearest = other;
    best = distance;
  }
  // With no enemy found this passes null and so clears the old target.
  SetAggroTarget(nearest);
}

void UnitAggro::SetBroadcastMoveTarget(UnitLogic& other) {
  if (target || unit_.CheckSameTeam(other)) return;
  target = &other;
  amount = 4 * other.statSo->aggroRate;
}

// Each step -----------------------------------------------------------------------------------------

void UnitAggro::JoinFights() {
  // FrameMove drives this timer; until JoinFights has been called there is none, and FrameMove
  // does nothing.
  joinTick_.emplace(0.3f, [this] {
    if (target) return;
    target = unit_.owner->GetEnemy();
    attackTimer = 0;
  });
}
void UnitAggro::DropGone() {
  if (target && (target->IsDie() || target->IsHide())) target = {};
}
void UnitAggro::LosePatience(float delta) {
  constexpr float Patience = 20;  // seconds without hitting anyone who is after it
  if ((attackTimer += delta) < Patience) return;
  SetAggroTarget(nullptr);
  attackTimer = 0;
}
