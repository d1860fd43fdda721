#pragma once
// What is seen in this moment, in the order of drawing: the ground for both drawing and touching.
#include <unordered_map>
#include <vector>

#include "engine/ui/graphic.hpp"
#include "engine/world/camera.hpp"

namespace engine {

class Drawn;

struct Placing {                          // where a node's own units lie in the world
  Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, at;
  static Placing Of(const Node& node);
  Placing Below(const Node& child) const;
  Vec3 Point(Vec2 p) const { return at + x * p.x + y * p.y; }
};

class Scan {
 public:
  struct Item {
    Graphic* graphic;                     // or
    const Drawn* drawn;                   // a figure or effect among widgets
    Placing place;
    Rect area;
    float alpha;
    int clip;                             // in clips; -1: none
    bool touchable;
    Camera* camera;                       // of what stands in the world
  };
  std::vector<Rect> clips;                // in pixels

  static Scan& Canvases();                // looks at all canvases now; valid until the next call
  template <class F>
  void Each(F&& visit) const { for (auto* layer : order_) for (auto& item : layer->items) visit(item); }

 private:
  struct Layer { int space, layer, order; std::vector<Item> items; };
  struct State {
    Layer* layer;
    float alpha = 1;
    int clip = -1;
    bool touchable = true;
    Camera* camera = nullptr;
  };
  Layer& Open(const Canvas& canvas, int space);
  void Walk(const Node& node, const Placing& parent, State state);

  std::unordered_map<const Node*, const Drawn*> drawn_;
  std::vector<std::unique_ptr<Layer>> layers_;
  std::size_t used_ = 0;
  std::vector<Layer*> order_;
};

Rect Bounds(const Placing& place, const Rect& area, const Camera* camera);  // in pixels

}  // namespace engine
