#pragma once
// The camera of the world, and the rigs that lead it.
//
// The world lies flat: x to the right, y up, z away from the viewer. A rig stands at a distance from
// what it follows and looks down on it at an angle; the active rig with the highest priority leads
// the main camera, and a change between two rigs blends.
#include "engine/fields.hpp"
#include "engine/node.hpp"
#include "engine/world/collider.hpp"

namespace engine {

class Camera final : public Component {
 public:
  Setting<float> fieldOfView{this, "fieldOfView", 40};    // degrees, from top to bottom
  Setting<bool> orthographic{this, "orthographic"};
  Setting<float> orthographicSize{this, "orthographicSize", 5};  // half the height it sees
  Setting<std::vector<int>> over{this, "over"};  // layers of objects that it draws over all others, one after another
  static Camera* Main();                                  // the first active one

  // Pixels from the lower left corner; z is the distance in front of the camera.
  Vec3 ToScreen(Vec3 world) const;
  Vec3 ToWorld(Vec3 pixel) const;
  Vec3 ViewportToWorld(Vec3 share) const;                 // x and y from 0 to 1
  Ray ScreenRay(Vec2 pixel) const;
  float PixelsPerUnit(float distance) const;

 private:
  void OnEnable() override;
  void OnDisable() override;
};

class CameraRig final : public Component {
 public:
  Link<Node> follow{this, "follow"}, lookAt{this, "lookAt"};
  Setting<float> angle{this, "angle", 16};                // degrees it looks down
  Setting<float> distance{this, "distance", 7.9f};
  Setting<float> deadZone{this, "deadZone"};  // share of the screen's width in which the followed may move freely,
  Setting<float> softZone{this, "softZone"};              // and beyond that, be caught up with gently
  Setting<int> priority{this, "priority"};
  Setting<float> blend{this, "blend"};                    // seconds from the rig before
  float noiseAmplitude = 0, noiseFrequency = 0;           // a shake, while both are above 0

  static CameraRig* Active();                             // none without an active rig

 private:
  void OnEnable() override;
  void OnDisable() override;
  void LateUpdate() override;
  void Center(Vec3 on);

  Vec3 center_;                                           // what the screen's middle shows
  bool centered_ = false;
  float shaken_ = 0;
};

}  // namespace engine
