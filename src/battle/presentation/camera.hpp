#pragma once
// The camera of a battle: its angle and distance, what it follows, whom it lifts out of the crowd, and
// its shakes. A unit may take hold of it; then only that unit moves it.
#include "battle/scene.hpp"
#include "core/custom_timer.hpp"

struct MapCamera {
  bool isCustomCamera = true;
  // Outside and in a fight; the distances are those that the screen's width needs
  float angle = 16, distance = 7.9f, battleAngle = 25, battleDistance = 10;
};

class CameraExtension final : public Component {
 public:
  Link<Node> focusLayerTop{this, "focusLayerTop"}, focusLayer{this, "focusLayer"},
      focusLayerBack{this, "focusLayerBack"};
  float targetAngle = 0, targetCameraDistance = 0;     // to return to after a battle zone
  float originalAngle = 0, originalCameraDistance = 0; // the map's
  float battleCameraAngle = 25, battleCameraDistance = 10;
  UnitRef haveControlUnit;

  Task<> Init();                             // waits for the rig
  void ChangeData(const MapCamera& map);
  void FrameMove(float delta);               // each battle step
  bool IsPlay(const UnitLogic* unit) const;  // whether a request of that unit counts
  void SetPosition(const UnitLogic* unit, Vec3 position);
  Vec3 GetPosition() const;
  void ClearTarget();                        // back to the scene's agent
  void MoveAngle(const UnitLogic* unit, float time, float value);
  void MoveDistance(const UnitLogic* unit, float time, float value);
  void ForcedTweenComplete();                // stops them where they are
  void SetBattleZone(float duration);
  void ClearBattleZone();
  void SetAngle(float angle);
  void SetDistance(float distance);
  float GetCurrentAngle() const;
  float GetCurrentDistance() const;
  float GetOriginAngle() const { return originalAngle; }
  float GetOriginDistance() const { return originalCameraDistance; }
  void SetOriginAngle(float angle, float distance) { originalAngle = angle; originalCameraDistance = distance; }
  void SetTargetAngle(float angle) { targetAngle = angle; }
  void SetTargetDistance(float distance) { targetCameraDistance = distance; }
  void RevertTarget();
  void RevertOrigin();
  void SetDeadZone(int width);
  void SetControlUnit(UnitLogic* unit);
  void AddFocusing(UnitLogic& unit, float time);  // lifts it in front of a dark backdrop
  void ClearFocusing();
  void ExecuteCameraShake(const UnitLogic* unit, float time);
  void SetCameraShake(float gain);
  void ClearCameraShake();

 private:
  void MoveValue(const UnitLogic* unit, float time, float value, Tween& running, float (CameraExtension::*get)() const,
                 void (CameraExtension::*set)(float));
  Task<> Shake(float time);
  void Follow(Node& target);
  void Frame(float angle, float distance);   // with the zones of the rig
  Handle<CameraRig> rig_;
  Handle<Node> cameraTarget_;                // the point that skills move
  float targetDeadzone_ = 0, targetSoftZone_ = 0;
  Tween moveTween_, angleTween_;
  std::map<std::int64_t, CustomTimer> focused_;  // by unit uid
  int shake_ = 0;                            // the last one begun; older ones end silently
};

Vec3 Slerp(Vec3 from, Vec3 to, float share);  // turns the direction and changes the length, each by the same share
void FaceCamera(Node& node);                 // turns it to the viewer

// Turns its object to the camera, after everything has moved. One that was drawn upside down shows its back.
class LookAtCamera final : public Component {
  void Start() override { initialRotation_ = node().rotation.z; }
  void LateUpdate() override;
  float initialRotation_ = 0;
};

// A marker that turns with the leader of the local side.
class LookAtLeader final : public Component {
  void Start() override;
  void Update() override;
  SideRef player_;
};
