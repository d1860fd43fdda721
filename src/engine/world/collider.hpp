#pragma once
// Areas that know who is inside: the bodies of units, hit areas, map triggers, walls. Nothing is
// pushed or stopped by them.
//
// Once in every fixed step, after the fixed hooks, two colliders that began or ceased to overlap tell
// each other; at least one of them must be a body. A collider that is switched on hears of everyone
// who already stands inside. One that is switched off or destroyed ends its overlaps without a word.
#include <cstdint>
#include <optional>
#include <vector>

#include "engine/event.hpp"
#include "engine/fields.hpp"
#include "engine/node.hpp"

namespace engine {

// The shape keeps to the world's axes: turning the object carries its centre along and nothing else.
class Collider final : public Component {
 public:
  Setting<bool> oval{this, "oval"};              // upright, with an ellipse as its ground; else a box
  Setting<Vec3> center{this, "center"};          // both in the object's own measure
  Setting<Vec3> size{this, "size", {1, 1, 1}};
  Setting<bool> body{this, "body"};              // belongs to someone who walks about
  void SetCapsule(float radius, float height, Vec3 at);  // upright; its ends are flat

  Event<Collider&> entered, left;                // the other one

 private:
  void OnEnable() override;
  void OnDisable() override;
};

constexpr std::uint32_t LayerMask(int layer) { return 1u << (layer & 31); }
inline constexpr std::uint32_t AllLayers = ~0u;

struct RayHit {
  Handle<Collider> collider;
  Vec3 point;
  float distance;
};
struct Ray {
  Vec3 origin, direction;                        // of length 1
  Vec3 At(float distance) const { return origin + direction * distance; }
};

// The first collider that a ray meets, from outside, on one of the layers.
std::optional<RayHit> Raycast(const Ray& ray, float length = 1e9f, std::uint32_t layers = AllLayers);
// Those that a ball touches, the longest active first.
std::vector<Collider*> OverlapSphere(Vec3 center, float radius, std::uint32_t layers = AllLayers);

}  // namespace engine
