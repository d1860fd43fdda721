#pragma once
// What sees the world. It looks along its node's z axis; the first active one is the main camera.
#include "engine/fields.hpp"
#include "engine/node.hpp"

namespace engine {

struct Ray { Vec3 from, direction; };     // the direction has length 1

class Camera : public Component {
 public:
  Setting<bool> orthographic{this, "orthographic", false};
  Setting<float> size{this, "size", 5};                    // orthographic: half the height that it sees
  Setting<float> fieldOfView{this, "fieldOfView", 60};     // perspective: degrees from the lower to the upper edge
  Setting<float> nearPlane{this, "near", 0.3f};
  Setting<float> farPlane{this, "far", 1000};
  Setting<Color> background{this, "background", {0.12f, 0.14f, 0.19f, 1}};
  Setting<int> depth{this, "depth", 0};                    // cameras with higher ones draw later
  Setting<std::int64_t> layers{this, "layers", -1};        // a bit for each layer that it sees

  static Camera* Main();                  // tagged "MainCamera", else the first active one
  static const std::vector<Camera*>& All();

  Vec3 ToScreen(Vec3 world) const;        // pixels from the lower left corner; z is the distance ahead, negative behind
  Vec3 ToWorld(Vec3 screen) const;        // z is the distance ahead
  Vec3 ToViewport(Vec3 world) const;      // shares of the screen
  Vec3 ViewportToWorld(Vec3 share) const;
  Ray RayAt(Vec2 pixels) const;

 protected:
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace engine
