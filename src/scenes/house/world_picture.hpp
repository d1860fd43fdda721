#pragma once
// Pictures and words that stand in the world of the house, in its units.
#include "engine/draw/drawn.hpp"
#include "engine/ui/label.hpp"
#include "state/icons.hpp"

namespace HouseWorld {

// From back to front; what is near to the viewer within a layer is drawn later.
enum class Depth { Sky, Room, Wall, Decoration, Figure, Held, Mark };

template <class T>
T& Add(Node& parent, const char* name, Depth depth, Vec3 at, Vec2 size) {
  static constexpr const char* layers[] = {"map", "map", "map", "ground", "unit", "effect", "unitui"};
  auto& node = parent.AddChild(name);
  node.Add<RectTransform>().SetSizeDelta(size * 100);  // a hundred units of a widget are one of the world
  node.position = at;
  auto& sorting = node.Add<Sorting>();
  sorting.layer = layers[int(depth)];
  sorting.order = int(depth);
  return node.Add<T>();
}
inline Image& AddPicture(Node& parent, const char* name, Depth depth, Vec3 at, Vec2 size) {
  return Add<Image>(parent, name, depth, at, size);
}

// What a finger finds there: a rectangle around a middle.
struct Box {
  Vec2 middle, size;
  bool Holds(Vec3 point) const {
    return std::abs(point.x - middle.x) <= size.x / 2 && std::abs(point.y - middle.y) <= size.y / 2;
  }
};
Vec3 Pointer();  // in the plane of the house

}  // namespace HouseWorld
