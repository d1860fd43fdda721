#pragma once
// What cameras see in the world. A component that derives from Drawn draws itself in its object's units.
//
// Layers are drawn one after another, within a layer by order, and what has the same order from the
// far to the near: the order of what stands on the ground follows from where it stands.
#include <string>
#include <string_view>
#include <vector>

#include "engine/fields.hpp"
#include "engine/node.hpp"

namespace engine {

class Camera;
class Painter;

class Drawn {
 public:
  virtual void Draw(Painter& painter) const = 0;
  virtual const Component& Self() const = 0;
  virtual std::string_view Layer() const { return "unit"; }
  virtual int Order() const { return OrderAt(Self().node()); }
  static const std::vector<Drawn*>& All();
  static int OrderAt(const Node& node) { return -int(node.WorldPosition().z * 200); }

 protected:
  Drawn();
  ~Drawn();
  Drawn(const Drawn&) = delete;
};

// Layer and order of the pictures and texts in the world at this object and below.
class Sorting final : public Component {
 public:
  Setting<std::string> layer{this, "layer", "unitui"};
  Setting<int> order{this, "order", 0};
};

int SortingLayer(std::string_view name);  // the higher, the nearer

void PaintWorld(Painter& painter, const Camera& camera);

}  // namespace engine
