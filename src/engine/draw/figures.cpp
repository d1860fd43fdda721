// How people and effects in the world look, as long as nobody has drawn them better.
#include <array>
#include <span>

#include "engine/draw/painter.hpp"
#include "engine/world/figure.hpp"
#include "engine/world/particles.hpp"

namespace engine {

namespace {

// Points on a part of a circle, which begins at its top and turns right; both in whole turns.
template <std::size_t N>
std::array<Vec2, N> Arc(Vec2 middle, Vec2 radius, float from = 0, float turn = 1) {
  std::array<Vec2, N> points;
  for (std::size_t i = 0; i < N; ++i) {
    float angle = (from + turn * float(i) / float(turn < 1 ? N - 1 : N)) * 2 * Pi;
    points[i] = middle + Vec2{std::sin(angle) * radius.x, std::cos(angle) * radius.y};
  }
  return points;
}

// Thin limbs overlap at their joints with round ends; thick ones fill just their length.
void DrawLimb(Painter& painter, Vec2 from, Vec2 to, float width, float grown, Color color) {
  auto along = to - from;
  float length = along.Length(), side = width / 2, end = side;
  if (length < 1e-4f) return;
  along = along / length;
  if (width >= length * 0.6f) {
    end = std::min(side, length / 2);
    from += along * end;
    to += along * -end;
  }
  Vec2 across{-along.y, along.x};
  constexpr std::size_t Most = 32;
  std::array<Vec2, Most * 2> corners;
  std::size_t half = width > 0.6f ? Most : 12;  // a body as large as a boss's shows its corners
  auto points = std::span(corners).first(half * 2);
  for (std::size_t i = 0; i < half; ++i) {
    float angle = float(i) * Pi / float(half - 1);
    auto out = across * (std::cos(angle) * (side + grown)) + along * (std::sin(angle) * (end + grown));
    points[i] = to + out;
    points[i + half] = from - out;
  }
  painter.Shape(points, color);
}

}  // namespace

void Figure::Draw(Painter& painter) const {
  Vec2 feet;
  float grown = 1;  // on a screen it is as large as its widget; without a size there, as in the world
  if (auto* rect = node().rect(); rect && rect->Height() > 1) {
    auto area = rect->Area();
    feet = Vec2{area.Center().x, area.y} / 100;
    grown = area.height / 100 / (Size().y * 1.1f);
  }
  auto turned = [&](Vec2 v) { return feet + Vec2{left ? -v.x : v.x, v.y} * grown; };
  for (auto& limb : Pose()) {
    if (limb.bone->width <= 0) continue;
    auto from = turned(limb.from), to = turned(limb.to);
    auto color = ColorOf(limb.bone->part);
    DrawLimb(painter, from, to, limb.bone->width * grown, 0.012f * grown, color * Color{0.45f, 0.45f, 0.45f, 1});
    DrawLimb(painter, from, to, limb.bone->width * grown, 0, color);
  }
}

// Effects ---------------------------------------------------------------------------------------

std::string_view Particles::Layer() const {
  return look == "disc" || look == "square" || look == "fan" ? "ground" : "effect";
}
void Particles::Draw(Painter& painter) const {
  if (!Alive(false)) return;
  if (Layer() == "ground") return DrawMark(painter);
  for (auto& particle : Flying()) {
    auto at = particle.at.XY();
    float radius = size->x / 2 * particle.size;
    auto tint = color->WithAlpha(color->a * (1 - particle.life));
    if (look == "ring") {
      float reach = radius + spread * particle.life, half = radius * 0.15f;
      auto outer = Arc<48>({}, Vec2{1, 1} * (reach + half)), inner = Arc<48>({}, Vec2{1, 1} * (reach - half));
      for (std::size_t i = 0; i < outer.size(); ++i) {
        auto next = (i + 1) % outer.size();
        painter.Shape(std::array{outer[i], outer[next], inner[next], inner[i]}, tint);
      }
    } else if (look == "beam") {
      painter.Line({0, 0}, {at.x * 0.3f, std::abs(at.y) + spread}, radius, tint);
    } else if (look == "smoke") {
      painter.Shape(Arc<12>(at, Vec2{radius, radius} * (1 + particle.life * 2)), tint.WithAlpha(tint.a / 2));
    } else {
      painter.Shape(Arc<8>(at, {radius, radius}), tint);
    }
  }
}

// Lies on the ground, and fills up from its middle as its time comes.
void Particles::DrawMark(Painter& painter) const {
  auto number = [this](const char* name, float otherwise) {
    auto found = numbers.find(name);
    return found == numbers.end() ? otherwise : found->second;
  };
  auto place = Placing::Of(node());
  painter.PlaceAgain({place.x, place.z, place.y, place.at + Vec3{0, 0.02f, 0}});
  auto tint = color->WithAlpha(color->a * 0.3f);
  for (float share : {1.f, Clamp01(number("_Duration", duration > 0 ? time_ / duration : 1))}) {
    Vec2 reach = Vec2{size->x, size->z > 0 ? size->z : size->x} * (share / 2);
    if (look == "square") {
      painter.Box({-reach.x, -reach.y, reach.x * 2, reach.y * 2}, tint);
    } else if (look == "disc") {
      painter.Shape(Arc<32>({}, reach), tint);
    } else {
      float open = Clamp(number("_Angle", 60) / 360, 0.01f, 0.999f);
      auto rim = Arc<24>({}, reach, -open / 2, open);
      for (std::size_t i = 1; i < rim.size(); ++i) painter.Shape(std::array{Vec2(), rim[i - 1], rim[i]}, tint);
    }
  }
}

void Trail::Draw(Painter& painter) const {
  for (std::size_t i = 1; i < points_.size(); ++i) {
    auto from = points_[i - 1].at, to = points_[i].at;
    float fresh = 1 - Clamp01(points_[i].age / std::max(0.01f, seconds.value));
    painter.PlaceAgain({{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, {0, 0, to.z}});
    painter.Line(from.XY(), to.XY(), width * fresh, color->WithAlpha(color->a * fresh));
  }
}

}  // namespace engine
