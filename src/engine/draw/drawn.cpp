/*
 * Paints the world for one camera. Components that draw themselves enter a shared list when
 * constructed and leave it when destroyed; PaintWorld gathers them with the widgets that stand in
 * the world, sorts both kinds together from back to front and draws them one by one. Each is
 * placed first, since it then draws in its own units.
 */
#include "engine/draw/drawn.hpp"

#include <algorithm>

#include "engine/draw/painter.hpp"
#include "engine/ui/canvas.hpp"

namespace engine {

static const Registered<Sorting> sorting("Sorting");

namespace {

std::vector<Drawn*>& Everything() {
  // Never destroyed, so objects that die during program exit can still take themselves out.
  static auto& all = *new std::vector<Drawn*>;
  return all;
}
// From back to front. Unknown names count as the first.
constexpr std::string_view Layers[] = {"", "map", "ground", "unit", "effect", "unitui"};

// Ground, so that one sees where things stand and how the camera moves.
void PaintGround(Painter& painter, const Camera& camera) {
  auto at = camera.node().WorldPosition(), ahead = camera.node().WorldRotation() * Vec3{0, 0, 1};
  // Painted only for a camera that is above the ground and looks clearly towards positive z, as
  // the field lies on that side.
  if (ahead.z < 0.3f || at.y <= 0.05f) return;
  float near = at.z + 1, far = at.z + 60, left = at.x - 60, right = at.x + 60;
  // The plane's second axis is the world's z, so the points below are pairs of x and z.
  painter.Place({{1, 0, 0}, {0, 0, 1}, {0, 1, 0}, {}}, 1, -1, &camera);  // on the ground
  Vec2 field[] = {{left, near}, {left, far}, {right, far}, {right, near}};
  painter.Shape(field, {0.21f, 0.25f, 0.29f, 1});
  constexpr Color faint{1, 1, 1, 0.045f};
  // Starting at a multiple of 2 keeps the lines fixed in the world while the camera moves: at x
  // 5.3 the first is at -18, not at -18.7.
  for (float x = std::ceil(std::max(left, at.x - 24) / 2) * 2; x < at.x + 24; x += 2)
    painter.Line({x, near}, {x, at.z + 30}, 0.03f, faint);
  for (float z = std::ceil(near / 2) * 2; z < at.z + 30; z += 2) painter.Line({left, z}, {right, z}, 0.03f, faint);
}

struct Entry {
  int over, layer, order;
  float distance;
  const Drawn* drawn;
  Graphic* graphic;
};

// A map's own picture that lies flat below everything.
bool IsGround(const Entry& entry) {
  // An upward axis with almost no height means that the picture lies flat.
  return entry.graphic && entry.layer == SortingLayer("map") &&
         std::abs(Placing::Of(entry.graphic->node()).y.y) < 0.01f;
}

void PaintGraphic(Painter& painter, Graphic& graphic, const Camera& camera) {
  constexpr float unit = 0.01f;           // a hundred units of a widget are one of the world
  auto& node = graphic.node();
  float alpha = 1;
  // The alphas of all groups from here to the root multiply: 0.5 within 0.5 shows at 0.25.
  for (auto* above = &node; above; above = above->Parent())
    if (auto* group = above->rect() ? above->rect()->shown.group : nullptr) alpha *= Clamp01(group->alpha);
  auto place = Placing::Of(node);
  // Only the axes shrink; the position is already in units of the world.
  place.x = place.x * unit;
  place.y = place.y * unit;
  painter.Place(place, alpha, -1, &camera);
  graphic.Draw(painter);
}

}  // namespace

Drawn::Drawn() { Everything().push_back(this); }
Drawn::~Drawn() { std::erase(Everything(), this); }
const std::vector<Drawn*>& Drawn::All() { return Everything(); }

int SortingLayer(std::string_view name) {
  auto found = std::ranges::find(Layers, name);
  return found == std::end(Layers) ? 0 : int(found - Layers);
}

void PaintWorld(Painter& painter, const Camera& camera) {
  std::vector<Entry> entries;
  auto away = [at = camera.node().WorldPosition()](const Node& node) { return (node.WorldPosition() - at).Length(); };
  // Layers that the camera lists in over come after all others, in the order of the list: 0 for
  // one that is not listed, 1 for the first. This outranks the sorting layer.
  auto over = [&layers = camera.over.value](const Node& node) {
    auto found = std::find(layers.begin(), layers.end(), node.layer);
    return found == layers.end() ? 0 : int(found - layers.begin()) + 1;
  };
  // What is under a canvas is left out here.
  for (auto* drawn : Drawn::All())
    if (auto& node = drawn->Self().node(); drawn->Self().ActiveAndEnabled() && !node.GetInParents<Canvas>())
      entries.push_back({over(node), SortingLayer(drawn->Layer()), drawn->Order(), away(node), drawn, nullptr});
  // The Sorting found at or above the widget decides; without one it goes to "unitui" with order
  // 0.
  for (auto* graphic : WorldGraphics()) {
    auto* sorting = graphic->node().GetInParents<Sorting>();
    entries.push_back({over(graphic->node()), SortingLayer(sorting ? std::string_view(sorting->layer.value) : "unitui"),
                       sorting ? sorting->order.value : 0, away(graphic->node()), nullptr, graphic});
  }
  // The distances are swapped between the two sides, so the greater one comes first: 12 is drawn
  // before 5, and the nearer covers it. Full ties keep the order in which they were gathered.
  std::stable_sort(entries.begin(), entries.end(), [](auto& a, auto& b) {
    return std::tie(a.over, a.layer, a.order, b.distance) < std::tie(b.over, b.layer, b.order, a.distance);
  });
  // Painted before all entries so that they cover it, and left out as soon as the scene brings a
  // flat map picture of its own.
  if (std::none_of(entries.begin(), entries.end(), IsGround)) PaintGround(painter, camera);
  for (auto& entry : entries)
    Guarded("drawing", [&] {
      if (entry.graphic) return PaintGraphic(painter, *entry.graphic, camera);
      painter.Place(Placing::Of(entry.drawn->Self().node()), 1, -1, &camera);
      entry.drawn->Draw(painter);
    });
}

}  // namespace engine
