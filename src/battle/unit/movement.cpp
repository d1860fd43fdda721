/*
 * Decides once per frame how a unit takes its step. FrameMove runs effects and cool-downs, then
 * offers the step to the player's steering, the scene's rules and the follow move; if none takes
 * it, the state graph or the path walk in Move does. moveType carries the walking mode from frame
 * to frame, while the unit's place holds the target and path that MoveBasic asks for and Move uses
 * up. Init must come first, since the other methods read unitLogic.
 */
#include "battle/unit/movement.hpp"

#include "battle/mode_faces.hpp"
#include "battle/rules.hpp"

namespace {

constexpr float FormationSlack = 0.25f;  // nobody walks for less
constexpr float FollowSlack = 1;         // from a leader who is followed

}  // namespace

void UnitLogicMovement::Init(UnitLogic& unit) {
  unitLogic = &unit;
  daily = CurrentScene<IDailyDungeon>();
}
void UnitLogicMovement::SetFollowLeader(bool on) {
  moveType = on ? Define::EMOVEMENT_TYPE::FOLLOW : Define::EMOVEMENT_TYPE::BASIC;
}
void UnitLogicMovement::FrameMove(float delta, Vec2 moveDirection, bool leader) {
  auto& unit = *unitLogic;
  unit.effects.FrameMoveSlots(delta);
  unit.skills.CoolDown(delta);
  // Effects and cool-downs have already run, so they go on while crowd control holds the unit.
  if (IsDisabled()) return;

  // Steering sets LEADER_MOVE, and MoveBasic is skipped while it lasts. A unit that no longer
  // leads has to drop it to get back into formation.
  if (!leader && moveType == Define::EMOVEMENT_TYPE::LEADER_MOVE) moveType = Define::EMOVEMENT_TYPE::BASIC;
  bool steered = moveDirection.x * moveDirection.x + moveDirection.y * moveDirection.y >= 1e-10f;
  if (leader && steered && LeaderMovement(delta, moveDirection)) return;
  if (daily && unit.owner->IsMonster && DailyDungeonMove()) return;
  if (moveType == Define::EMOVEMENT_TYPE::BASIC && !unit.IsAttackState()) MoveBasic();
  if (moveType == Define::EMOVEMENT_TYPE::FOLLOW && LeaderFollowMove()) return;

  // The local reference keeps the graph alive should one of its nodes give the unit another.
  Ref graph = unit.nodeGraph;
  if (unit.state == EUNIT_STATE::ENTRY) return graph->FrameMove(delta);
  if (!unit.place.forcedMove) {
    // In battle the graph takes the whole step, and attack speed stretches its time: 0.02 s at 1.5
    // counts as 0.03 s. A forced move skips this and walks its path.
    if (unit.owner->autoData.battle) return graph->FrameMove(delta * unit.numbers.GetAtkSpeedPer());
    if (unit.place.IsStopAutoMove()) return;
  }
  Move(delta);
}

bool UnitLogicMovement::IsDisabled() const {
  if (!unitLogic->effects.crowdControlInfo) return false;
  switch (unitLogic->effects.crowdControlInfo->ccType) {
    case CcType::STUN:
    case CcType::FEAR:
    case CcType::KNOCKBACK:
    case CcType::CONFUSION:
    case CcType::Frozen: return true;
    default: return false;
  }
}

// The player's hand
bool UnitLogicMovement::LeaderMovement(float delta, Vec2 direction) {
  auto& unit = *unitLogic;
  if (unit.IsAttackState() || unit.place.forcedMove) return false;
  moveType = Define::EMOVEMENT_TYPE::LEADER_MOVE;
  float length = direction.Length();
  // Dividing by the length makes the speed the same however far the stick is pushed. The step
  // counts as taken even if MoveDistance refuses.
  if (length > 1e-5f) unit.place.MoveDistance(direction * (delta * unit.numbers.GetMoveSpeed() / length));
  return true;
}

bool UnitLogicMovement::DailyDungeonMove() {
  auto& unit = *unitLogic;
  auto type = daily->GetDungeonType();
  if (type == Defines::DailyDungeonType::CrownGame) {
    auto* game = daily->GetCrownGame();
    if (!game || !game->CheckCrownUnit(unit) || unit.IsAttackState()) return false;
    MoveAway();
    return true;
  }
  if (type == Defines::DailyDungeonType::PelinrasFlower) {
    auto* game = daily->GetPelinra();
    if (!game || !game->CheckPelinra(unit)) return false;
    Vec3 way = game->pelinraPosition - unit.Position();
    // On overlap the unit stays put, but the step still counts as taken.
    if (!game->overlap) unit.place.MoveDirection({way.x, way.z});
    return true;
  }
  return false;
}
void UnitLogicMovement::MoveAway() {
  auto* local = unitLogic->battleInfo->GetLocalPlayer();
  // Without a leader to run from the unit doesn't move, yet it still goes idle.
  unitLogic->place.MoveUnitFear(local ? local->GetLeader() : nullptr);
  unitLogic->SetState(EUNIT_STATE::IDLE);
}

// On a field the party keeps its formation around the leader.
void UnitLogicMovement::MoveBasic() {
  auto& unit = *unitLogic;
  if (unit.place.forcedMove || unit.owner->autoData.battle) return;
  if (unit.aggro.target && !unit.aggro.target->IsDie()) return unit.place.SetTargetPosition(Nowhere);
  auto* leader = unit.owner->GetLeader();
  Vec3 place;
  if (!leader || leader == &unit || !unit.owner->TryGetFormationPosition(unit.formationPosition, place)) return;
  if ((place - unit.Position()).Length() <= FormationSlack) return;
  unit.place.SetTargetPosition(place);
  // Needs the target set just above; asking now saves waiting for the next path tick.
  unit.place.UpdateNavPath();
}
bool UnitLogicMovement::LeaderFollowMove() {
  auto* leader = unitLogic->owner->GetLeader();
  if (!leader || leader == unitLogic.get() || unitLogic->IsAttackState()) return false;
  Vec3 way = leader->Position() - unitLogic->Position();
  return way.Length() > FollowSlack && unitLogic->place.MoveDirection({way.x, way.z});
}
void UnitLogicMovement::Move(float delta) {
  auto& unit = *unitLogic;
  auto& corners = unit.place.path.corners;
  if (corners.size() < 2) {
    // A complete path that is used up ends the journey. An incomplete one keeps its target, so a
    // later UpdateNavPath can try again.
    if (unit.place.path.complete) unit.place.SetTargetPosition(Nowhere);
    return;
  }
  // Corners closer than 0.01 to the first are skipped, as they give no direction to walk in.
  auto goal = std::find_if(corners.begin() + 1, corners.end(),
                           [&](Vec3 corner) { return (corner - corners[0]).Length() >= 0.01f; });
  if (goal == corners.end()) return unit.place.SetTargetPosition(Nowhere);
  Vec3 way = *goal - unit.Position();
  way.y = 0;
  float left = way.Length(), step = delta * unit.numbers.GetMoveSpeed();
  if (left > step) return unit.place.AddUnitPosition(way * (step / left));
  unit.place.AddUnitPosition(way);
  // The reached corner becomes the first: A, B, C turns into B, C. What was left of this step is
  // not spent on the next stretch.
  corners.erase(corners.begin(), goal);    // the way goes on from there
}
