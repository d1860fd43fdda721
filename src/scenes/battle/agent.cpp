#include "scenes/battle/agent.hpp"

#include <cmath>

#include "battle/rules.hpp"

namespace {

constexpr float FollowSpeed = 10;

// Turns the direction and grows the length, each by the same share.
Vec3 Slerp(Vec3 from, Vec3 to, float share) {
  float a = from.Length(), b = to.Length();
  if (a < 1e-5f || b < 1e-5f) return Lerp(from, to, share);
  Vec3 start = from / a, end = to / b;
  float angle = std::acos(std::clamp(start.x * end.x + start.y * end.y + start.z * end.z, -1.f, 1.f));
  float sine = std::sin(angle);
  if (sine < 1e-4f) return Lerp(from, to, share);
  Vec3 direction = start * (std::sin((1 - share) * angle) / sine) + end * (std::sin(share * angle) / sine);
  return direction * Lerp(a, b, share);
}

}  // namespace

void ControlAdventureAgent::Awake() {
  if (auto scene = CurrentScene<IGameData>()) scene->Agent = this;
}
void ControlAdventureAgent::SetBattleZone(Node* place) {
  targetBattle_ = place;
  if (place) MoveDirection = {};
}

const Node* ControlAdventureAgent::Followed() const {
  if (targetBattle_) return targetBattle_.get();
  auto* unit = playerInfo_ ? playerInfo_->GetLeader() : nullptr;
  if (!unit && playerInfo_) unit = playerInfo_->GetRightPositionUnit();
  return unit ? &unit->node() : nullptr;
}

void ControlAdventureAgent::ForcedPositionUpdate() {
  auto scene = CurrentScene<IGameData>();
  if (!scene || !scene->BattleInfo) return;
  if (!playerInfo_) playerInfo_ = scene->BattleInfo->GetLocalPlayer();
  if (auto* followed = Followed()) node().SetWorldPosition(followed->WorldPosition() + Offset());
}

void ControlAdventureAgent::FixedUpdate() {
  if (auto* followed = Followed())
    node().SetWorldPosition(Slerp(node().WorldPosition(), followed->WorldPosition() + Offset(), Clamp01(Clock::Delta() * FollowSpeed)));
}

static const Registered<ControlAdventureAgent> registered("ControlAdventureAgent");
