/*
 * Keeps the list of tokens on the map and turns the pointer into selection, marching orders and
 * camera movement. Update casts a ray each frame and gives it to Order while orders are allowed,
 * otherwise to Select; panning, dragging and the limits of the view follow. Both ways of picking
 * go through the challenge's SelectParty, and the watcher set in Start fills moveTarget from it.
 * An order is given on release, and preTouchPos is Nowhere when no pan is under way.
 */
#include "battle/map/commanders.hpp"

#include "battle/mode_faces.hpp"
#include "engine/ui/input.hpp"
#include "engine/ui/pointer.hpp"

namespace {

constexpr float PickDistance = 1000, UnitsPerPixel = 0.1f;

Vec3 Pointer() {
  Vec2 at = Input::PointerPosition();
  return {at.x, at.y, 0};
}
bool OverPanel() {
  return std::ranges::any_of(Pointers::HitsAt(Input::PointerPosition()),
                             [](Node* hit) { return hit->GetInParents<CommanderPanel>() != nullptr; });
}

}  // namespace

void DungeonCommanderInfo::Start() {
  scene = CurrentScene<IGameData>();
  challenge = CurrentScene<IChallenge>();
  challenge->SelectParty.Watch(this, [this](const Handle<UnitCommander>& selected) {
    for (auto& one : commander) if (one) one->CancleDrag();
    moveTarget = {};
    // Outside the order states a party can be selected but not dragged.
    if (selected && Orders() && !selected->IsEmptyParty()) moveTarget = selected;
  });
}

// The parties ---------------------------------------------------------------------------------------

void DungeonCommanderInfo::JoinCommander(UnitCommander& one) {
  one.node().SetParent(&node());
  commander.push_back(&one);
}
// The team check matters because monsters carry a party type as well, UNKNOWN. The result is null
// when no token fits.
UnitCommander* DungeonCommanderInfo::GetCommander(Defines::PartyType party) const {
  for (auto& one : commander)
    if (one && one->teamIndex == UnitCommander::PlayerTeam && one->partyType == party) return one.get();
  return nullptr;
}
void DungeonCommanderInfo::StartCommander() {
  battleLoading = false;
  for (auto& one : commander)
    if (one && one->teamIndex == UnitCommander::PlayerTeam && one->IsEmptyParty()) one->node().SetActive(false);
}
void DungeonCommanderInfo::FrameMove(float delta) {
  for (auto& one : commander) if (one) one->FrameMove(delta);
}
bool DungeonCommanderInfo::Fallen(int team) const {
  return std::ranges::none_of(commander, [&](auto& one) {
    // Init leaves a monster token's partyUnitList empty, so without the team check all monsters
    // would count as fallen. A player with two fallen tokens and one empty one has lost, and so
    // has a team with no tokens.
    bool waits = one && team == UnitCommander::PlayerTeam && one->IsEmptyParty();
    return one && one->teamIndex == team && !one->isDie && !waits;
  });
}

// The hand ------------------------------------------------------------------------------------------

bool DungeonCommanderInfo::Orders() const {
  return State() == EDUNGEON_STATE::COMMANDER || (State() == EDUNGEON_STATE::MANAGE && IsReserve);
}

void DungeonCommanderInfo::Update() {
  auto* camera = Camera::Main();
  bool seen = State() == EDUNGEON_STATE::COMMANDER || State() == EDUNGEON_STATE::MANAGE;
  if (!seen || battleLoading || !camera) return;
  // Orders begin with a press and selections happen on release, so that is the moment at which the
  // interface may swallow the touch. A release during an order still reaches Order, which has to
  // finish the drag.
  bool orders = Orders(), touched = orders ? Input::PointerDown() : Input::PointerUp();
  if (touched && !Pointers::HitsAt(Input::PointerPosition()).empty()) {  // a lifted finger is over nothing
    if (!orders) preTouchPos = Nowhere;
    return;
  }
  auto ray = camera->ScreenRay(Input::PointerPosition());
  if (orders) Order(ray);
  else Select(ray);
  Pan();
  if (moveTarget) Drag(ray);
  KeepFocusInside();
}

bool DungeonCommanderInfo::PickCommander(const Ray& ray) {
  auto hit = Raycast(ray, PickDistance, std::uint32_t(Define::LAYER_UNIT));
  auto* party = hit && hit->collider ? hit->collider->node().Get<UnitCommander>() : nullptr;
  if (party && party->teamIndex == UnitCommander::PlayerTeam) challenge->SelectParty.Force(party);
  // An enemy token counts as a hit without being selected, so Select does not clear the selection
  // over it.
  return bool(hit);
}
void DungeonCommanderInfo::Order(const Ray& ray) {
  if (Input::PointerDown()) {
    PickCommander(ray);
    preTouchPos = Pointer();
  }
  if (!Input::PointerUp()) return;
  if (moveTarget) {
    moveTarget->CancleDrag();
    // Letting go over the panel drops the order, and the party keeps its former destination.
    if (!OverPanel()) if (auto hit = Raycast(ray)) moveTarget->Move(hit->point);
  }
  moveTarget = {};
  preTouchPos = Nowhere;
}
void DungeonCommanderInfo::Select(const Ray& ray) {
  if (Input::PointerDown()) preTouchPos = Pointer();
  if (!Input::PointerUp()) return;
  if (!PickCommander(ray)) challenge->SelectParty.Force({});
  preTouchPos = Nowhere;
}
void DungeonCommanderInfo::Drag(const Ray& ray) {
  // The target is kept, so the drag goes on once the pointer leaves the panel.
  if (OverPanel()) moveTarget->CancleDrag();
  else if (auto hit = Raycast(ray)) moveTarget->Drag(hit->point);
}

// The view ------------------------------------------------------------------------------------------

void DungeonCommanderInfo::Pan() {
  if (moveTarget || IsNowhere(preTouchPos) || !focus) return;
  // The difference runs against the finger, so the ground seems to follow it: 20 pixels to the
  // right move the focus 2 units to the camera's left.
  Vec3 along = Camera::Main()->node().WorldRotation() * (preTouchPos - Pointer());
  focus->SetWorldPosition(focus->WorldPosition() + along * UnitsPerPixel);
  preTouchPos = Pointer();
}
void DungeonCommanderInfo::KeepFocusInside() {
  if (!focus) return;
  auto* camera = Camera::Main();
  // Half of the visible extent is taken off the bounds, so that the edges of the view stay inside
  // and not just its centre.
  Vec3 half = (camera->ViewportToWorld({1, 1, 1}) - camera->ViewportToWorld({0, 0, 0})) * 0.5f;
  Vec3 low = boundsMin + half, high = boundsMax - half, at = focus->WorldPosition();
  // If the view is larger than the map the limits cross, and std::clamp must not get them in that
  // order. Bounds of 0 to 10 with a half of 8 give 8 and 2, which are used as 2 to 8.
  auto inside = [](float value, float one, float other) {
    return std::clamp(value, std::min(one, other), std::max(one, other));
  };
  focus->SetWorldPosition({inside(at.x, low.x, high.x), inside(at.y, low.y, high.y), inside(at.z, low.z, high.z)});
}
