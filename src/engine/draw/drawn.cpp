#include "engine/draw/drawn.hpp"

#include <algorithm>

#include "engine/draw/painter.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/world/figure.hpp"
#include "engine/world/particles.hpp"

namespace engine {

static const Registered<Sorting> sorting("Sorting");

namespace {

std::vector<Drawn*>& Everything() {
  static auto& all = *new std::vector<Drawn*>;
  return all;
}
std::vector<std::string>& Layers() {
  static auto& names = *new std::vector<std::string>{"", "map", "ground", "unit", "effect", "unitui"};
  return names;
}

// Points on a circle, the first one above its middle.
template <std::size_t N>
std::array<Vec2, N> Round(Vec2 middle, Vec2 radius, float from = 0, float turn = 1) {
  std::array<Vec2, N> points;
  for (std::size_t i = 0; i < N; ++i) {
    float angle = (from + turn * float(i) / float(turn < 1 ? N - 1 : N)) * 2 * Pi;
    points[i] = middle + Vec2{std::sin(angle) * radius.x, std::cos(angle) * radius.y};
  }
  return points;
}

// on the ground
Placing Flat(Vec3 at, float lift = 0.01f) { return {{1, 0, 0}, {0, 0, 1}, {0, 1, 0}, at + Vec3{0, lift, 0}}; }

// Ground, so that one sees where things stand and how the camera moves.
void PaintGround(Painter& painter, const Camera& camera) {
  auto at = camera.node().WorldPosition(), ahead = camera.node().WorldRotation() * Vec3{0, 0, 1};
  if (ahead.z < 0.3f || at.y <= 0.05f) return;
  float near = at.z + 1, far = at.z + 60, left = at.x - 60, right = at.x + 60;
  painter.Place(Flat({0, 0, 0}, 0), 1, -1, &camera);
  Vec2 field[] = {{left, near}, {left, far}, {right, far}, {right, near}};
  painter.Shape(field, {0.21f, 0.25f, 0.29f, 1});
  constexpr Color faint{1, 1, 1, 0.045f};
  for (float x = std::ceil(std::max(left, at.x - 24) / 2) * 2; x < at.x + 24; x += 2)
    painter.Line({x, near}, {x, at.z + 30}, 0.03f, faint);
  for (float z = std::ceil(near / 2) * 2; z < at.z + 30; z += 2)
    painter.Line({left, z}, {right, z}, 0.03f, faint);
}

struct Entry {
  int layer, order;
  float distance;
  const Drawn* drawn;
  Graphic* graphic;
};

void PaintGraphic(Painter& painter, Graphic& graphic, const Camera& camera) {
  constexpr float unit = 0.01f;           // a hundred units of a widget are one of the world
  auto& node = graphic.node();
  float alpha = 1;
  for (auto* above = &node; above; above = above->Parent())
    if (auto* group = above->rect() ? above->rect()->shown.group : nullptr) alpha *= Clamp01(group->alpha);
  Placing place;
  place.at = node.ToWorld({});
  place.x = (node.ToWorld({1, 0, 0}) - place.at) * unit;
  place.y = (node.ToWorld({0, 1, 0}) - place.at) * unit;
  painter.Place(place, alpha, -1, &camera);
  graphic.Draw(painter);
}

}  // namespace

Drawn::Drawn() { Everything().push_back(this); }
Drawn::~Drawn() { std::erase(Everything(), this); }
const std::vector<Drawn*>& Drawn::All() { return Everything(); }

void SetSortingLayers(std::vector<std::string> names) { Layers() = std::move(names); }
int SortingLayer(std::string_view name) {
  auto found = std::find(Layers().begin(), Layers().end(), name);
  return found == Layers().end() ? 0 : int(found - Layers().begin());
}

void PaintWorld(Painter& painter, const Camera& camera) {
  PaintGround(painter, camera);
  std::vector<Entry> entries;
  auto away = [at = camera.node().WorldPosition()](const Node& node) {
    return (node.WorldPosition() - at).Length();
  };
  for (auto* drawn : Drawn::All())
    if (drawn->Self().ActiveAndEnabled() && !drawn->Self().node().GetInParents<Canvas>())
      entries.push_back(
          {SortingLayer(drawn->Layer()), drawn->Order(), away(drawn->Self().node()), drawn, nullptr});
  for (auto* graphic : WorldGraphics()) {
    auto* sorting = graphic->node().GetInParents<Sorting>();
    entries.push_back({SortingLayer(sorting ? std::string_view(sorting->layer.value) : "unitui"),
                       sorting ? sorting->order.value : 0, away(graphic->node()), nullptr, graphic});
  }
  std::stable_sort(entries.begin(), entries.end(), [](auto& a, auto& b) {
    return std::tie(a.layer, a.order, b.distance) < std::tie(b.layer, b.order, a.distance);
  });
  for (auto& entry : entries)
    Guarded("drawing", [&] {
      if (entry.graphic) return PaintGraphic(painter, *entry.graphic, camera);
      auto& node = entry.drawn->Self().node();
      Placing place;
      place.at = node.ToWorld({});
      place.x = node.ToWorld({1, 0, 0}) - place.at;
      place.y = node.ToWorld({0, 1, 0}) - place.at;
      place.z = node.ToWorld({0, 0, 1}) - place.at;
      painter.Place(place, 1, -1, &camera);
      entry.drawn->Draw(painter);
    });
}

// Figures and effects ---------------------------------------------------------------------------

void Figure::Draw(Painter& painter) const {
  // Thin limbs overlap at their joints with round ends; thick ones fill just their length.
  auto limb = [&](Vec2 from, Vec2 to, float width, float grown, Color color) {
    auto along = to - from;
    float length = along.Length(), r = width / 2, tip = width < length * 0.6f ? r : std::min(r, length / 2);
    if (length < 1e-4f) return;
    along = along / length;
    if (tip < r || width >= length * 0.6f) { from += along * tip; to += along * -tip; }
    r += grown;
    tip += grown;
    Vec2 side{-along.y, along.x};
    std::array<Vec2, 14> points;
    for (std::size_t i = 0; i < 7; ++i) {
      float angle = float(i) * Pi / 6, s = std::sin(angle) * tip, c = std::cos(angle) * r;
      points[i] = to + side * c + along * s;
      points[i + 7] = from - side * c - along * s;
    }
    painter.Shape(points, color);
  };
  for (auto& one : Pose()) {
    if (one.bone->width <= 0) continue;
    auto from = left ? Vec2{-one.from.x, one.from.y} : one.from,
         to = left ? Vec2{-one.to.x, one.to.y} : one.to;
    auto color = ColorOf(one.bone->part);
    limb(from, to, one.bone->width, 0.012f, {color.r * 0.45f, color.g * 0.45f, color.b * 0.45f, color.a});
    limb(from, to, one.bone->width, 0, color);
  }
}

std::string_view Particles::Layer() const {
  return look == "disc" || look == "square" || look == "fan" ? "ground" : "effect";
}
void Particles::Draw(Painter& painter) const {
  auto number = [&](const char* name, float otherwise) {
    auto found = numbers.find(name);
    return found == numbers.end() ? otherwise : found->second;
  };
  float fade = Alive(false) ? 1 : 0;
  if (fade <= 0) return;
  if (Layer() == "ground") {              // a mark whose inner part fills up as its time comes
    Placing flat = Flat(node().WorldPosition(), 0.02f);
    auto scale = node().WorldScale();
    flat.x = node().WorldRotation() * Vec3{scale.x, 0, 0};
    flat.y = node().WorldRotation() * Vec3{0, 0, scale.z};
    painter.PlaceAgain(flat);
    float filled = Clamp01(number("_Duration", duration > 0 ? time_ / duration : 1));
    for (float share : {1.f, filled}) {
      Vec2 reach{size->x / 2 * share, (size->z > 0 ? size->z : size->x) / 2 * share};
      auto tint = color->WithAlpha(color->a * 0.3f);
      if (look == "square")
        painter.Shape(
            std::array<Vec2, 4>{
                Vec2{-reach.x, -reach.y}, {-reach.x, reach.y}, {reach.x, reach.y}, {reach.x, -reach.y}},
            tint);
      else if (look == "disc") painter.Shape(Round<32>({}, reach), tint);
      else {
        float open = Clamp(number("_Angle", 60) / 360, 0.01f, 1);
        auto rim = Round<24>({}, reach, -open / 2, std::min(open, 0.999f));
        for (std::size_t i = 1; i < rim.size(); ++i)
          painter.Shape(std::array<Vec2, 3>{Vec2(), rim[i - 1], rim[i]}, tint);
      }
    }
    return;
  }
  for (auto& particle : Flying()) {
    Vec2 at = particle.at.XY();
    float r = size->x / 2 * particle.size;
    auto tint = color->WithAlpha(color->a * (1 - particle.life));
    if (look == "ring") {
      auto outer = Round<20>({}, Vec2{1, 1} * (r + spread * particle.life));
      for (std::size_t i = 0; i < outer.size(); ++i)
        painter.Line(outer[i], outer[(i + 1) % outer.size()], r * 0.3f, tint);
    } else if (look == "beam") {
      painter.Line({0, 0}, {at.x * 0.3f, std::abs(at.y) + spread}, r, tint);
    } else if (look == "smoke") {
      painter.Shape(Round<12>(at, Vec2{r, r} * (1 + particle.life * 2)), tint.WithAlpha(tint.a * 0.5f));
    } else {
      painter.Shape(Round<8>(at, {r, r}), tint);
    }
  }
}

void Trail::Draw(Painter& painter) const {
  painter.PlaceAgain({});                 // its points are the world's
  for (std::size_t i = 1; i < points_.size(); ++i) {
    auto &a = points_[i - 1], &b = points_[i];
    float fresh = 1 - Clamp01(b.age / std::max(0.01f, seconds.value));
    Placing here;
    here.at = {0, 0, b.at.z};
    painter.PlaceAgain(here);
    painter.Line(a.at.XY(), b.at.XY(), width * fresh, color->WithAlpha(color->a * fresh));
  }
}

}  // namespace engine
