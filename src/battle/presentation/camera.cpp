/*
 * Steers the battle's camera rig: angle, distance, followed point, focus layer and shakes.
 * Requests that name a unit pass through IsPlay, which lets the holder of the camera in and, while
 * nobody holds it, the leader of the local side. Moves over time run as tweens, one for the angle
 * and one for the distance, while FrameMove follows the battle's own steps to end focuses and to
 * free the camera from a holder that can't go on. Init has to find a rig first; until then most
 * requests do nothing. Small components that align objects with the camera or the leader follow at
 * the end.
 */
#include "battle/presentation/camera.hpp"

#include "battle/rules.hpp"
#include "core/option.hpp"

namespace {
constexpr float ShakeFrequency = 5, ReturnSeconds = 2;
}

// The rig -------------------------------------------------------------------------------------------

Task<> CameraExtension::Init() {
  while (!CameraRig::Active()) co_await NextFrame();
  rig_ = CameraRig::Active();
  // Kept because SetDeadZone overwrites the rig's zones; Frame puts these back with either revert.
  targetDeadzone_ = rig_->deadZone;
  targetSoftZone_ = rig_->softZone;
  targetAngle = originalAngle = rig_->angle;
  targetCameraDistance = originalCameraDistance = rig_->distance;
  cameraTarget_ = &node().scene()->AddRoot("FollowAnimationCamera");
  if (auto scene = CurrentScene<IGameData>())
    scene->OnFrameMove.Subscribe(this, [this](float delta) { FrameMove(delta); });
  if (focusLayerBack) focusLayerBack->SetActive(false);
}

// Applies the map's values at once and makes them both the target and the origin, so both reverts
// lead here. The battle pair is only stored, and takes effect with the next SetBattleZone.
void CameraExtension::ChangeData(const MapCamera& map) {
  if (!map.isCustomCamera) return;
  SetAngle(map.angle);
  SetDistance(map.distance);
  targetAngle = originalAngle = map.angle;
  targetCameraDistance = originalCameraDistance = map.distance;
  battleCameraAngle = map.battleAngle;
  battleCameraDistance = map.battleDistance;
}

void CameraExtension::SetAngle(float angle) { if (rig_) rig_->angle = angle; }
void CameraExtension::SetDistance(float distance) { if (rig_) rig_->distance = distance; }
float CameraExtension::GetCurrentAngle() const { return rig_ ? rig_->angle : 0.f; }
float CameraExtension::GetCurrentDistance() const { return rig_ ? rig_->distance : 0.f; }

void CameraExtension::Frame(float angle, float distance) {
  if (!rig_) return;
  rig_->deadZone = targetDeadzone_;
  rig_->softZone = targetSoftZone_;
  SetDistance(distance);
  SetAngle(angle);
}
void CameraExtension::RevertTarget() { Frame(targetAngle, targetCameraDistance); }
void CameraExtension::RevertOrigin() { Frame(originalAngle, originalCameraDistance); }
void CameraExtension::SetDeadZone(int width) {
  if (!rig_) return;
  rig_->deadZone = float(width);
  rig_->softZone = float(width);
}

// Who leads it --------------------------------------------------------------------------------------

bool CameraExtension::IsPlay(const UnitLogic* unit) const {
  // While a unit holds the camera, a request without a unit is refused too, not just those of
  // other units.
  if (haveControlUnit) return haveControlUnit.get() == unit;
  return !unit || (unit->owner && unit->owner->isLocaPlayer && unit->IsLeader());
}
void CameraExtension::SetControlUnit(UnitLogic* unit) { haveControlUnit = unit; }

// Doesn't check the rig; its callers do that before.
void CameraExtension::Follow(Node& target) {
  rig_->follow.Set(&target);
  rig_->lookAt.Set(&target);
}
void CameraExtension::SetPosition(const UnitLogic* unit, Vec3 position) {
  if (!rig_ || !cameraTarget_ || !IsPlay(unit)) return;
  Follow(*cameraTarget_);
  cameraTarget_->SetWorldPosition(position);
}
Vec3 CameraExtension::GetPosition() const { return rig_ && rig_->follow ? rig_->follow->WorldPosition() : Vec3(); }
void CameraExtension::ClearTarget() {
  auto scene = CurrentScene<IGameData>();
  if (rig_ && scene && scene->Agent) Follow(scene->Agent->node());
}

void CameraExtension::MoveValue(const UnitLogic* unit, float time, float value, Tween& running,
                                float (CameraExtension::*get)() const, void (CameraExtension::*set)(float)) {
  // Stricter than IsPlay alone: a named unit has to hold the camera, and being the local leader
  // isn't enough. A request without a unit passes only while nobody holds it.
  if ((unit && haveControlUnit.get() != unit) || !IsPlay(unit)) return;
  // The old tween has to go even when the value is set at once, or it would overwrite that value
  // on its next step.
  running.Kill();
  if (time == 0) return (this->*set)(value);
  running = Tween::Value<float>(
      *this, &running == &angleTween_ ? "angle" : "distance", [this, get] { return (this->*get)(); },
      [this, set](float next) { (this->*set)(next); }, value, time);
}
void CameraExtension::MoveAngle(const UnitLogic* unit, float time, float value) {
  MoveValue(unit, time, value, angleTween_, &CameraExtension::GetCurrentAngle, &CameraExtension::SetAngle);
}
void CameraExtension::MoveDistance(const UnitLogic* unit, float time, float value) {
  MoveValue(unit, time, value, moveTween_, &CameraExtension::GetCurrentDistance, &CameraExtension::SetDistance);
}
void CameraExtension::ForcedTweenComplete() {
  moveTween_.Kill();
  angleTween_.Kill();
}
// Both moves go without a unit, so they have no effect while a unit holds the camera.
void CameraExtension::SetBattleZone(float duration) {
  MoveAngle(nullptr, duration, battleCameraAngle);
  MoveDistance(nullptr, duration, battleCameraDistance);
}
void CameraExtension::ClearBattleZone() {
  MoveAngle(nullptr, ReturnSeconds, targetAngle);
  MoveDistance(nullptr, ReturnSeconds, targetCameraDistance);
}

// Focus ---------------------------------------------------------------------------------------------

void CameraExtension::AddFocusing(UnitLogic& unit, float time) {
  // A unit already in focus keeps its running timer; a second request neither restarts nor extends
  // it.
  if (focused_.contains(unit.uid)) return;
  unit.node().SetLayer(Define::LAYER_NUM_FOCUS_UNIT);
  // The timer keeps a UnitRef and tests it at the end, since the unit may be gone by then.
  focused_.emplace(unit.uid, CustomTimer(time, [unit = UnitRef(&unit)] {
                     if (unit) unit->node().SetLayer(Define::LAYER_NUM_UNIT);
                   }));
}
void CameraExtension::ClearFocusing() {
  focused_.clear();
  if (focusLayerBack) focusLayerBack->SetActive(false);
}

void CameraExtension::FrameMove(float delta) {
  for (auto& [uid, timer] : focused_) timer.Update(delta);
  // Ended timers are removed in a pass of their own, because erasing inside the loop above would
  // invalidate its iterator. The backdrop is set afterwards, so it goes in the same step as the
  // last focus.
  std::erase_if(focused_, [](auto& one) { return one.second.isEnd; });
  if (focusLayerBack) focusLayerBack->SetActive(!focused_.empty());
  auto* holder = haveControlUnit.get();
  if (!holder || (holder->node().Active() && !holder->IsDie() && holder->IsAttackState())) return;
  // Letting go has to come before ClearBattleZone: its moves name no unit, and IsPlay would turn
  // them down while a holder is set.
  haveControlUnit = nullptr;                 // its skill was broken off, and can't bring the camera back itself
  ClearTarget();
  ClearBattleZone();
}

// Shakes --------------------------------------------------------------------------------------------

void CameraExtension::ExecuteCameraShake(const UnitLogic* unit, float time) {
  bool off = Managers::Has<ZKOption>() && Managers::Option().GetGamePlayOption(
                                              Defines::GamePlayOption::InGame, int(Defines::InGame::CameraShake)) == 1;
  // The option holds back only named units that don't hold the camera, such as the local leader.
  // The holder's shakes and those without a unit come through regardless.
  if ((unit && haveControlUnit.get() != unit && off) || !IsPlay(unit)) return;
  Run(Shake(time));
}
Task<> CameraExtension::Shake(float time) {
  int mine = ++shake_;
  SetCameraShake(std::clamp(time * 3, 0.1f, 0.9f));
  co_await Seconds(time);
  if (mine == shake_) ClearCameraShake();
}
void CameraExtension::SetCameraShake(float gain) {
  if (!rig_) return;
  rig_->noiseAmplitude = gain;
  rig_->noiseFrequency = ShakeFrequency;
}
void CameraExtension::ClearCameraShake() { if (rig_) rig_->noiseFrequency = 0; }

// From (2, 0, 0) to (0, 4, 0) at half share, the angle is 90 degrees and the length 3, which gives
// about (2.12, 2.12, 0). A vector of almost no length has no direction to turn, so that case is
// blended in a straight line.
Vec3 Slerp(Vec3 from, Vec3 to, float share) {
  float a = from.Length(), b = to.Length();
  if (a < 1e-5f || b < 1e-5f) return Lerp(from, to, share);
  Vec3 start = from / a, end = to / b;
  float angle = std::acos(std::clamp(start.x * end.x + start.y * end.y + start.z * end.z, -1.f, 1.f)),
        sine = std::sin(angle);
  // Parallel or opposite directions bring the sine close to zero, and the division below would
  // blow up.
  if (sine < 1e-4f) return Lerp(from, to, share);
  return (start * std::sin((1 - share) * angle) + end * std::sin(share * angle)) * (Lerp(a, b, share) / sine);
}

// Takes over only the camera's tilt about x; the node's own turns about y and z are reset to zero.
void FaceCamera(Node& node) {
  if (auto* camera = Camera::Main()) node.rotation = Quat::Euler({camera->node().rotation.Euler().x, 0, 0});
}

// Markers -------------------------------------------------------------------------------------------

void LookAtCamera::LateUpdate() {
  // The stored number is the z part of a quaternion, not an angle: 0 for an upright object, and 1
  // for one turned by 180 degrees about z, which then gets half a turn about y.
  if (auto* camera = Camera::Main())
    node().SetWorldRotation(camera->node().WorldRotation() * Quat::Euler({0, initialRotation_ * 180, 0}));
}

void LookAtLeader::Start() {
  // The object comes in as a parameter because a coroutine keeps its parameters in its frame,
  // whereas captures would die with this temporary lambda.
  Run([](LookAtLeader& self) -> Task<> {
    while (!CurrentScene<IGameData>()) co_await NextFrame();
    // The side is looked up only when loading completes; until then player_ is empty and Update
    // leaves the marker as it is.
    CurrentScene<IGameData>()->OnLoadingComplete.Subscribe(&self, [&self](bool) {
      if (auto scene = CurrentScene<IGameData>(); scene && scene->BattleInfo)
        self.player_ = scene->BattleInfo->GetLocalPlayer();
    });
  }(*this));
}
void LookAtLeader::Update() {
  auto* leader = player_ ? player_->GetLeader() : nullptr;
  if (!leader) return;
  auto way = leader->Position() - node().WorldPosition();
  float angle = std::atan2(way.z, way.x) * 180 / Pi;
  node().rotation = Quat::Euler({0, 0, (angle + 90) * 2});
}

// A second camera sees as wide as the main one.
class MainCameraCopy final : public Component {
  void Update() override {
    auto *main = Camera::Main(), *own = node().Get<Camera>();
    if (main && own) own->fieldOfView.value = main->fieldOfView.value;
  }
};

static const Registered<CameraExtension> camera("CameraExtension");
static const Registered<MainCameraCopy> second("MainCameraCopy");
static const Registered<LookAtCamera> lookAtCamera("LookAtCamera");
static const Registered<LookAtLeader> marker("LookAtLeader");
