#pragma once
// Where people can walk, the way from one place to another, and those who walk it.
//
// A map authors its ground as flat pieces; all that are active make one walkable surface, drawn up
// when somebody first asks after a change. Without any, everything is walkable.
#include <optional>
#include <vector>

#include "engine/fields.hpp"
#include "engine/node.hpp"

namespace engine {

using Polygon = std::vector<Vec3>;                    // convex

class NavSurface final : public Component {
 public:
  Setting<std::vector<Polygon>> ground{this, "ground"};
  Setting<std::vector<Polygon>> blocked{this, "blocked"};  // taken out again, at any height

 private:
  void OnEnable() override;
  void OnDisable() override;
};

struct NavPath {
  std::vector<Vec3> corners;                          // from the start to the end
  bool complete = false;                              // else it ends where the way does
};
bool FindPath(Vec3 from, Vec3 to, NavPath& path);     // false when either is off the surface: the path stays as it was
std::optional<Vec3> NearestGround(Vec3 point, float within);

// Keeps its object on the surface, and walks it to a destination in the fixed steps.
class NavAgent final : public Component {
 public:
  Setting<float> speed{this, "speed", 3.5f};          // units a second
  Setting<float> stoppingDistance{this, "stoppingDistance", 0.1f};
  Setting<float> baseOffset{this, "baseOffset"};      // height of the object above the surface
  Setting<float> radius{this, "radius", 0.25f};       // of the body; paths don't mind it
  bool stopped = false;

  void Move(Vec3 offset);                             // at once, along edges where it meets them
  void Warp(Vec3 position);
  bool SetDestination(Vec3 to);                       // false when there is no way at all
  Vec3 Destination() const { return destination_; }   // its own place when it has none
  float Remaining() const;                            // way left
  bool Arrived() const { return Remaining() <= stoppingDistance; }
  void ClearPath() { path_.corners.clear(); }

 private:
  void OnEnable() override;
  void FixedUpdate() override;
  void Put(Vec3 onSurface);
  Vec3 Feet() const;

  NavPath path_;
  std::size_t next_ = 0;                              // the corner it heads for
  Vec3 destination_;
  std::uint64_t polygon_ = 0;                         // of the surface, where it stood last
  int surface_ = -1;
};

}  // namespace engine
