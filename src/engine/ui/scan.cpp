/*
 * Flattens the trees under the root canvases into items to draw or touch, with place,
 * transparency, clip and camera worked out on the way down. Canvases settles the layouts, then
 * walks each tree; Walk adds to the layer of the nearest canvas that sorts for itself, parents
 * before their children, and at the end the layers are sorted. The scan is one shared object that
 * each call fills anew, so its results hold only until the next call.
 */
#include "engine/ui/scan.hpp"

#include <algorithm>

#include "engine/draw/drawn.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/layout.hpp"

namespace engine {

Placing Placing::Of(const Node& node) {
  auto at = node.ToWorld({});
  return {node.ToWorld({1, 0, 0}) - at, node.ToWorld({0, 1, 0}) - at, node.ToWorld({0, 0, 1}) - at, at};
}
Placing Placing::Below(const Node& child) const {
  Placing below;
  auto p = child.position;
  below.at = at + x * p.x + y * p.y + z * p.z;
  below.x = x * child.scale.x;
  below.y = y * child.scale.y;
  below.z = z * child.scale.z;
  if (child.rotation != Quat()) {
    auto turn = [&](Vec3 axis, float scale) {
      auto v = child.rotation * axis;
      return (x * v.x + y * v.y + z * v.z) * scale;
    };
    below.x = turn({1, 0, 0}, child.scale.x);
    below.y = turn({0, 1, 0}, child.scale.y);
    below.z = turn({0, 0, 1}, child.scale.z);
  }
  return below;
}

// The upright box around the four corners; a turned mask therefore clips by this box and not by
// its own edges.
Rect Bounds(const Placing& place, const Rect& area, const Camera* camera) {
  Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
  for (auto corner : {area.Min(), Vec2{area.Min().x, area.Max().y}, area.Max(), Vec2{area.Max().x, area.Min().y}}) {
    auto at = place.Point(corner);
    if (camera) at = camera->ToScreen(at);
    low = {std::min(low.x, at.x), std::min(low.y, at.y)};
    high = {std::max(high.x, at.x), std::max(high.y, at.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Scan::Layer& Scan::Open(const Canvas& canvas, int space) {
  // Layers are reused together with the storage of their items. Each has its own allocation,
  // because the walk holds pointers to them while the vector grows.
  if (used_ == layers_.size()) layers_.push_back(std::make_unique<Layer>());
  auto& layer = *layers_[used_++];
  layer.space = space;
  layer.layer = SortingLayer(canvas.sortingLayer.value);
  layer.order = canvas.sortingOrder;
  layer.items.clear();
  return layer;
}

// `state` is a copy, so what a node sets counts for itself and what is below it, not for its
// siblings.
void Scan::Walk(const Node& node, const Placing& parent, State state) {
  if (!node.Active()) return;
  auto place = parent.Below(node);
  if (auto* rect = node.rect()) {
    auto& shown = rect->shown;
    if (shown.canvas) {
      if (!shown.canvas->Enabled()) return;
      if (shown.canvas->overrideSorting) state.layer = &Open(*shown.canvas, state.layer->space);
      if (auto* receiver = node.Get<TouchReceiver>(); receiver && !receiver->Enabled()) state.touchable = false;
    }
    if (shown.group) {
      // This undoes what groups above have set, and a disabled receiver too, since that was
      // handled before.
      if (shown.group->ignoreParentGroups) { state.alpha = 1; state.touchable = true; }
      state.alpha *= Clamp01(shown.group->alpha);
      state.touchable &= shown.group->blocksTouches.value;
    }
    // Added before the mask is looked at: a mask clips what is below it, not its own graphic.
    if (shown.graphic)
      state.layer->items.push_back({shown.graphic, nullptr, place, rect->Area(), state.alpha, state.clip,
                                    state.touchable && shown.graphic->touchable, state.camera});
    if (shown.mask) {
      auto inside = Bounds(place, rect->Area(), state.camera);
      // Nested masks clip to their overlap: 0 to 100 and 80 to 150 leave 80 to 100. Without any
      // overlap the size is 0, not negative.
      if (state.clip >= 0) {
        auto& outer = clips[std::size_t(state.clip)];
        auto low = Vec2{std::max(inside.x, outer.x), std::max(inside.y, outer.y)};
        auto high = Vec2{std::min(inside.Max().x, outer.Max().x), std::min(inside.Max().y, outer.Max().y)};
        inside = {low.x, low.y, std::max(0.f, high.x - low.x), std::max(0.f, high.y - low.y)};
      }
      state.clip = int(clips.size());
      clips.push_back(inside);
    }
  }
  if (!drawn_.empty())
    if (auto found = drawn_.find(&node); found != drawn_.end()) {
      auto larger = place;                // a hundred units of a widget are one of the world
      larger.x = larger.x * 100;
      larger.y = larger.y * 100;
      state.layer->items.push_back({nullptr, found->second, larger, {}, state.alpha, state.clip, false, state.camera});
    }
  for (std::size_t i = 0, count = node.ChildCount(); i < count; ++i) Walk(node.ChildAt(i), place, state);
}

Scan& Scan::Canvases() {
  static auto& scan = *new Scan;
  Layout::Settle();
  scan.clips.clear();
  scan.order_.clear();
  scan.used_ = 0;
  scan.drawn_.clear();
  for (auto* drawn : Drawn::All())
    if (drawn->Self().ActiveAndEnabled() && drawn->Self().node().GetInParents<Canvas>())
      scan.drawn_[&drawn->Self().node()] = drawn;
  for (auto* canvas : RootCanvases()) {
    bool world = canvas->space == CanvasSpace::World;
    if (world && !Camera::Main()) continue;
    auto* above = canvas->node().Parent();
    auto parent = above ? Placing::Of(*above) : Placing();
    // World canvases get space 0 and so sort before those of the screen, which get 1.
    State state{&scan.Open(*canvas, world ? 0 : 1)};
    if (world) state.camera = Camera::Main();
    scan.Walk(canvas->node(), parent, state);
  }
  // Collected only now, since canvases with their own sorting open further layers during the walk.
  for (std::size_t i = 0; i < scan.used_; ++i) scan.order_.push_back(scan.layers_[i].get());
  // Stable, so that layers with equal keys keep the order in which they were opened.
  std::stable_sort(scan.order_.begin(), scan.order_.end(), [](auto* a, auto* b) {
    return std::tie(a->space, a->layer, a->order) < std::tie(b->space, b->layer, b->order);
  });
  return scan;
}

}  // namespace engine
