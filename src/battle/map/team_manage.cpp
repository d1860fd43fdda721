/*
 * Turns pointer input into choosing and moving parties while the dungeon is being managed. Update
 * casts a ray from the pointer; a party of the player that it meets goes into SelectParty, whose
 * watcher sets moveTarget in reserve mode. Update then drags that party or, with none held, pans
 * the view, and puts the focus back inside the map last.
 */
#include "battle/map/team_manage.hpp"

#include "battle/mode_faces.hpp"
#include "engine/ui/input.hpp"
#include "engine/ui/pointer.hpp"

namespace {

constexpr float PickDistance = 1000, UnitsPerPixel = 0.1f;
constexpr int PlayerTeam = 1;

Vec3 Pointer() {
  Vec2 at = Input::PointerPosition();
  return {at.x, at.y, 0};
}
bool OverPanel() {
  return std::ranges::any_of(Pointers::HitsAt(Input::PointerPosition()), [](Node* hit) { return hit->GetInParents<CommanderPanel>() != nullptr; });
}

}  // namespace

void DungeonManageInfo::Start() {
  challenge = CurrentScene<IChallenge>();
  CurrentScene<IGameData>()->DungeonState().OnStateObservable().Watch(this, [this](EDUNGEON_STATE state) {
    isActive = state == EDUNGEON_STATE::MANAGE;
    if (isActive) for (auto& one : commander) if (one) one->node().SetParent(&node());
  });
  challenge->SelectParty.Watch(this, [this](const Handle<UnitCommander>& selected) {
    moveTarget = {};
    if (!selected || !IsReserve) return;
    // Matched by type and team, not by identity. An empty party can't be taken up.
    auto same = std::ranges::find_if(commander, [&](auto& one) {
      return one && one->partyType == selected->partyType && one->teamIndex == selected->teamIndex;
    });
    if (same != commander.end() && !(*same)->IsEmptyParty()) moveTarget = *same;
  });
}

void DungeonManageInfo::Update() {
  auto* camera = Camera::Main();
  if (!isActive || !camera) return;
  // Reserve mode acts from a press on, the other mode at a release, so each ignores that event
  // over the UI. A release there also ends the panning.
  bool touched = IsReserve ? Input::PointerDown() : Input::PointerUp();
  if (touched && Pointers::OverUi()) {
    if (!IsReserve) preTouchPos = Nowhere;
    return;
  }
  auto ray = camera->ScreenRay(Input::PointerPosition());
  if (IsReserve) Reserve(ray);
  else Select(ray);
  Pan();
  if (moveTarget) Drag(ray);
  KeepFocusInside();
}

bool DungeonManageInfo::PickCommander(const Ray& ray) {
  auto hit = Raycast(ray, PickDistance, std::uint32_t(Define::LAYER_UNIT));
  auto* party = hit && hit->collider ? hit->collider->node().Get<UnitCommander>() : nullptr;
  if (party && party->teamIndex == PlayerTeam) challenge->SelectParty.Force(party);
  // Another team's party isn't selected but still counts as a hit, so Select clears the choice
  // only when the ray meets nothing on the unit layer.
  return bool(hit);
}
void DungeonManageInfo::Reserve(const Ray& ray) {
  if (Input::PointerDown()) {
    PickCommander(ray);
    preTouchPos = Pointer();
  }
  if (!Input::PointerUp()) return;
  if (moveTarget) {
    // Cancelled first, so over a panel, or when the ray meets nothing, the party stays where it
    // was.
    moveTarget->CancleDrag();
    if (!OverPanel()) if (auto hit = Raycast(ray)) moveTarget->Move(hit->point);
  }
  moveTarget = {};
  preTouchPos = Nowhere;
}
void DungeonManageInfo::Select(const Ray& ray) {
  if (Input::PointerDown()) preTouchPos = Pointer();
  if (!Input::PointerUp()) return;
  if (!PickCommander(ray)) challenge->SelectParty.Force({});
  preTouchPos = Nowhere;
}
void DungeonManageInfo::Drag(const Ray& ray) {
  if (OverPanel()) moveTarget->CancleDrag();
  else if (auto hit = Raycast(ray)) moveTarget->Drag(hit->point);
}

// The view ------------------------------------------------------------------------------------------

void DungeonManageInfo::Pan() {
  if (moveTarget || IsNowhere(preTouchPos) || !focus) return;
  // Moving the pointer 50 pixels to the left shifts the focus by 5 units along x.
  focus->SetWorldPosition(focus->WorldPosition() + (preTouchPos - Pointer()) * UnitsPerPixel);
  preTouchPos = Pointer();
}
void DungeonManageInfo::KeepFocusInside() {
  if (!focus) return;
  auto* camera = Camera::Main();
  Vec3 half = (camera->ViewportToWorld({1, 1, 1}) - camera->ViewportToWorld({0, 0, 0})) * 0.5f;
  Vec3 low = boundsMin + half, high = boundsMax - half, at = focus->WorldPosition();
  // A view wider than the map swaps the limits, which std::clamp doesn't allow. Bounds 0 to 10
  // with a half of 6 give 6 and 4, so the focus is kept between 4 and 6.
  auto inside = [](float value, float one, float other) { return std::clamp(value, std::min(one, other), std::max(one, other)); };
  focus->SetWorldPosition({inside(at.x, low.x, high.x), inside(at.y, low.y, high.y), inside(at.z, low.z, high.z)});
}
