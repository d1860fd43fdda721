#pragma once
// How a map wants to be seen and heard.
#include "battle/presentation/camera.hpp"
#include "battle/side.hpp"
#include "engine/audio/clip.hpp"
#include "engine/world/timeline.hpp"

class MapSettingData final : public Component {
 public:
  Setting<Ref<AudioClip>> bgm{this, "bgm"};
  Setting<bool> isCustomCamera{this, "isCustomCamera", true};
  Setting<Vec3> cameraOffset{this, "cameraOffset"};              // from the leader, while exploring
  Setting<float> CameraDistance{this, "CameraDistance", 7.9f};
  Setting<float> Angle{this, "Angle", 16};
  Setting<Vec3> battleCameraOffset{this, "battleCameraOffset"};  // from the place of a fight
  Setting<float> battleCameraDistance{this, "battleCameraDistance", 10};
  Setting<float> battleCameraAngle{this, "battleCameraAngle", 25};
  Setting<Ref<Timeline>> endSequenece{this, "endSequenece"};     // its last cutscene

  // Narrow screens are seen from farther away.
  float GetCameraDistance() const { return CameraDistance * ScreenFactor(); }
  float GetBattleCameraDistance() const { return battleCameraDistance * ScreenFactor(); }
  MapCamera Camera() const {
    return {isCustomCamera, Angle, GetCameraDistance(), battleCameraAngle, GetBattleCameraDistance()};
  }

 private:
  static float ScreenFactor();
};

// Leads a side by hand while a map is made.
class DevJoystick final : public Component {
 public:
  static void SetAttackTarget(UnitLogic& unit, float length);  // the nearest enemy within it

 private:
  void Start() override;
  SideRef logic_;
};
