/*
 * Moves the node that the battle camera follows and decides where the party is sent. Both update
 * methods wait for loaded_, which the subscription made in Start sets when loading completes.
 * FixedUpdate then brings the node towards what Followed picks, while Update takes MoveDirection
 * from the input, turns the arrow and gives the leader a goal. They share targetBattle_: while it
 * is set, the place of the fight replaces the leader, the battle offset applies, and the arrow and
 * the automatic walk rest.
 */
#include "scenes/battle/agent.hpp"

#include <cmath>

#include "battle/map/mission.hpp"
#include "battle/mode.hpp"
#include "battle/mode_faces.hpp"
#include "battle/presentation/camera.hpp"
#include "battle/rules.hpp"
#include "core/device_manager.hpp"
#include "engine/ui/input.hpp"
#include "engine/ui/input_field.hpp"
#include "ui/popup/popup_stack.hpp"

namespace {

constexpr float FollowSpeed = 10, WalkSeconds = 0.1f;
constexpr float GoalDistance = 5;          // off the ground a goal may lie
constexpr float FightDistance = 1;         // from where monsters wait
constexpr int ArrowFrames = 10;

}  // namespace

void ControlAdventureAgent::Awake() {
  if (auto scene = CurrentScene<IGameData>()) scene->Agent = this;
}
void ControlAdventureAgent::Start() {
  gameData_ = CurrentScene<IGameData>();
  // The node jumps to its place before loaded_ lets FixedUpdate glide it. Outside explored modes
  // joyStick_ stays empty, and its users check for that.
  gameData_->OnLoadingComplete.Subscribe(this, [this](bool) {
    ForcedPositionUpdate();
    if (gameData_->Mode().explored) joyStick_ = Scene::FindFirst<Joystick>();
    loaded_ = true;
  });
}

void ControlAdventureAgent::SetBattleZone(Node* place) {
  targetBattle_ = place;
  if (place) MoveDirection = {};
  if (joyStick_) joyStick_->node().SetActive(!place);  // nobody is led during a fight
}

UnitLogic* ControlAdventureAgent::Leader() const { return playerInfo_ ? playerInfo_->GetLeader() : nullptr; }
bool ControlAdventureAgent::CutscenePlays() const {
  auto* director = gameData_->GetDirector();
  return director && director->IsPlaying();
}

// The camera ----------------------------------------------------------------------------------------

const Node* ControlAdventureAgent::Followed() const {
  if (targetBattle_) return targetBattle_.get();
  auto* unit = Leader();
  if (!unit && playerInfo_) unit = playerInfo_->GetRightPositionUnit();
  return unit ? &unit->node() : nullptr;
}

void ControlAdventureAgent::ForcedPositionUpdate() {
  auto scene = CurrentScene<IGameData>();
  if (!scene || !scene->BattleInfo) return;
  if (!playerInfo_) playerInfo_ = scene->BattleInfo->GetLocalPlayer();
  if (auto* followed = Followed()) node().SetWorldPosition(followed->WorldPosition() + Offset());
}

// The middle between the outermost fighters, with the map's origin among them
Vec3 ControlAdventureAgent::MiddleOfFight() const {
  // Both bounds start at 0, so fighters at 3 and 7 give (0 + 7) / 2 = 3.5, while -4 and 6 give 1.
  float left = 0, right = 0;
  for (auto& side : gameData_->BattleInfo->listPlayer)
    for (auto& unit : side->listUnit) if (unit) {
      left = std::min(left, unit->X());
      right = std::max(right, unit->X());
    }
  auto zone = targetBattle_->WorldPosition();
  return {(left + right) / 2, zone.y, zone.z};
}

void ControlAdventureAgent::FixedUpdate() {
  auto* followed = loaded_ ? Followed() : nullptr;
  if (!followed) return;
  auto at = node().WorldPosition();
  // The share of the way covered in a step of 0.02 s is 0.02 here, and ten times that, 0.2, when a
  // single node is followed. Clamp01 keeps a long step from overshooting.
  if (targetBattle_ && gameData_->Mode().showsAll)
    node().SetWorldPosition(Lerp(at, MiddleOfFight() + Offset(), Clamp01(Clock::Delta())));
  else node().SetWorldPosition(Slerp(at, followed->WorldPosition() + Offset(), Clamp01(Clock::Delta() * FollowSpeed)));
}

// The player's hand ---------------------------------------------------------------------------------

void ControlAdventureAgent::Update() {
  if (!loaded_) return;
  if (gameData_->Mode().explored) ReadInput();
  if (frames_++ % ArrowFrames == 0) PointTheWay();
  untilWalk_ -= Clock::Delta();
  if (untilWalk_ > 0 || targetBattle_ || CutscenePlays()) return;
  untilWalk_ = WalkSeconds;
  WalkToGoal();
}

void ControlAdventureAgent::ReadInput() {
  // Cleared first, so that a popup, a focused input field or a cutscene stops the party instead of
  // leaving the last direction standing.
  MoveDirection = {};
  auto& popups = Managers::Get<PopupStack>();
  bool reads = popups.HoldsPlayer() || popups.systemMenuVisible;
  if (reads || InputField::Focused() || CutscenePlays()) return;
  auto held = [](KeyCode key) { return Input::KeyHeld(key) ? 1.f : 0.f; };
  // Opposite keys cancel out: A with D gives 1 - 1 = 0. W with D gives (1, 1). The joystick is
  // asked when the keys add up to nothing.
  MoveDirection = {held(KeyCode::D) - held(KeyCode::A), held(KeyCode::W) - held(KeyCode::S)};
  if (MoveDirection == Vec2() && joyStick_ && !IsBattle() && !Managers::Device().IsOnPCForGooglePlayGames())
    MoveDirection = joyStick_->Direction();
}

static bool HasTarget(const UnitLogic& unit) { return unit.aggro.target && !unit.aggro.target->IsDie(); }

void ControlAdventureAgent::PointTheWay() {
  if (!navigationArrow) return;
  auto show = [this](bool on) { navigationArrow->SetActive(on); };
  if (!playerInfo_ || targetBattle_) return show(false);
  auto* leader = Leader();
  if (!leader) return;
  if (HasTarget(*leader) || !gameData_->GetDirector() || CutscenePlays()) return show(false);
  auto goal = gameData_->BattleInfo->GetNextPosition();
  if (IsNowhere(goal)) return show(false);

  auto from = node().WorldPosition();
  way_.corners.clear();
  // The path starts at this node, which trails the leader. Where it has fewer than two corners, a
  // second try goes to the nearest ground within GoalDistance of the goal.
  if (!FindPath(from, goal, way_) || way_.corners.size() < 2)
    if (auto near = NearestGround(goal, GoalDistance)) FindPath(from, *near, way_);
  if (way_.corners.size() < 2) return;
  // The first leg sets the turn about the y axis: along +x it is 0 degrees; along (1, 0, 1) atan2
  // gives 45, and the arrow gets -45.
  auto step = way_.corners[1] - way_.corners[0];
  navigationArrow->rotation = Quat::Euler({0, -std::atan2(step.z, step.x) * 180 / Pi, 0});
  show(true);
}

void ControlAdventureAgent::WalkToGoal() {
  auto* leader = Leader();
  if (!leader || !playerInfo_->autoData.isAutoMoveAndUltimateSkill) return;
  auto& units = playerInfo_->listUnit;
  bool fights = std::ranges::any_of(units, [](auto& unit) { return unit && HasTarget(*unit); });
  // No unit has a live target, yet one is still in its attack: the leader waits for that to end
  // before walking on.
  bool ending = !fights && std::ranges::any_of(units, [](auto& unit) { return unit && unit->IsAttackState(); });
  if (HasTarget(*leader) || ending || Managers::Popup().IsPopupActive(Define::EPOPUP_TYPE::PopupPartyInfo))
    return leader->place.SetTargetPosition(Nowhere);

  // ending is false while another unit fights, so the leader can come here in the middle of an
  // attack; the target then stays as it is.
  auto walk = [leader](Vec3 to) {
    if (!leader->IsAttackState()) leader->place.SetTargetPosition(to);
  };
  if (auto* next = gameData_->BattleInfo->GetNextTrigger()) {
    auto goal = next->node().WorldPosition();
    // A fight begins by itself where the party comes near enough.
    if (dynamic_cast<MonsterTrigger*>(next) && (goal - node().WorldPosition()).Length() < FightDistance) return;
    if (auto* talk = dynamic_cast<InteractionTrigger*>(next); talk && leader->interactions.Has(*talk))
      return talk->Interaction(*leader);
    walk(goal);
  }
  // walk sets the goal anew each time, so in a daily dungeon the crown's goal or a unit that
  // CheckPelinra accepts replaces the trigger's.
  auto daily = gameData_.As<IDailyDungeon>();
  if (!daily) return;
  if (auto* crown = daily->GetCrownGame()) walk(crown->goal);
  if (auto* flower = daily->GetPelinra())
    for (auto& side : gameData_->BattleInfo->listPlayer)
      for (auto& unit : side->listUnit) if (unit && flower->CheckPelinra(*unit)) walk(unit->Position());
}

static const Registered<ControlAdventureAgent> registered("ControlAdventureAgent");
