/*
 * Keeps one list of the switched-on colliders, roughly sorted by their left ends, and compares it
 * with itself in every step. The pairs that overlap now are set against those of the step before:
 * what is missing fires left, what is new fires entered. Raycast and OverlapSphere walk the same
 * list between steps and place each area they consider anew, so they see objects where they stand
 * at that moment.
 */
#include "engine/world/collider.hpp"

#include <algorithm>
#include <cmath>

#include "engine/loop.hpp"

namespace engine {

namespace {

// Where a collider stands in this step. The order in which colliders were switched on decides every
// order below, so that equal battles run alike.
struct Area {
  Vec3 center, half;
  bool oval, body;
  std::uint32_t turn;
  Collider* collider;
  float Left() const { return center.x - half.x; }
  float Right() const { return center.x + half.x; }
};
// A pair, with the collider of the lower turn first, so that it has one form however the two lie.
// Comparing uses the turns alone and never touches the colliders, which may be gone by then.
struct Touch {
  std::uint32_t firstTurn, secondTurn;
  Handle<Collider> first, second;
  friend bool operator<(const Touch& a, const Touch& b) {
    return a.firstTurn != b.firstTurn ? a.firstTurn < b.firstTurn : a.secondTurn < b.secondTurn;
  }
};

struct Overlaps {
  std::vector<Area> areas;      // sorted by their left ends, as far as the last step knew
  std::vector<Touch> touching;  // sorted
  std::uint32_t nextTurn = 0;
  bool ready = false;
};
// Made on first use and never destroyed, so a collider that is switched off while the program ends
// still finds it.
Overlaps& The() {
  static auto& overlaps = *new Overlaps;
  return overlaps;
}

// The centre takes the whole transform, the size just the amount of the scale: a size of 2 under a
// scale of -3 gives a half size of 3.
void Place(Area& area) {
  auto& c = *area.collider;
  auto scale = c.node().WorldScale();
  area.center = c.node().ToWorld(c.center);
  area.half = {std::abs(c.size->x * scale.x) / 2, std::abs(c.size->y * scale.y) / 2, std::abs(c.size->z * scale.z) / 2};
  area.oval = c.oval;
  area.body = c.body;
}

float Squared(float v) { return v * v; }
// How far a point lies outside a span around 0, and 0 within it: a distance of -5 with a half of 2
// gives 3.
float Beyond(float distance, float half) { return std::max(0.f, std::abs(distance) - half); }

// Whether an ellipse around the origin reaches a box; both given by their half sizes.
bool EllipseMeetsBox(Vec3 ellipse, Vec3 box, Vec3 between) {
  // A flat ellipse has nothing to divide by, so it counts as a box.
  if (ellipse.x <= 0 || ellipse.z <= 0)
    return std::abs(between.x) <= box.x + ellipse.x && std::abs(between.z) <= box.z + ellipse.z;
  // Measures from the ellipse's middle to the nearest point of the box, in units of the ellipse's
  // half sizes. With 2 for the ellipse, 1 for the box and 2.5 between them along x, it is 1.5 / 2
  // = 0.75, so they meet.
  return Squared(Beyond(between.x, box.x) / ellipse.x) + Squared(Beyond(between.z, box.z) / ellipse.z) <= 1;
}
bool Meet(const Area& a, const Area& b) {
  Vec3 between = b.center - a.center, reach = a.half + b.half;
  // Height is settled here for every shape, since ovals stand upright too. Areas that just touch
  // count as meeting.
  if (std::abs(between.y) > reach.y || std::abs(between.z) > reach.z || std::abs(between.x) > reach.x) return false;
  if (!a.oval && !b.oval) return true;
  // Two ellipses are tested as a point against one ellipse with the summed half sizes: circles of
  // 1 and 2 meet up to 3 apart.
  if (a.oval && b.oval)
    return reach.x <= 0 || reach.z <= 0 || Squared(between.x / reach.x) + Squared(between.z / reach.z) <= 1;
  return a.oval ? EllipseMeetsBox(a.half, b.half, between) : EllipseMeetsBox(b.half, a.half, between);
}

// An insertion sort, which costs little more than one pass when the list is nearly in order.
void SortFromLeft(std::vector<Area>& areas) {  // little changes from one step to the next
  for (std::size_t i = 1; i < areas.size(); ++i) {
    if (areas[i - 1].Left() <= areas[i].Left()) continue;
    Area moved = areas[i];
    std::size_t to = i;
    for (; to > 0 && areas[to - 1].Left() > moved.Left(); --to) areas[to] = areas[to - 1];
    areas[to] = moved;
  }
}

// Needs the areas sorted by their left ends: once one begins beyond the right end of a, no later
// one can reach a.
std::vector<Touch> FindTouches(std::vector<Area>& areas) {
  std::vector<Touch> found;
  found.reserve(The().touching.size() + 8);
  for (std::size_t i = 0; i < areas.size(); ++i) {
    auto& a = areas[i];
    float end = a.Right();
    for (std::size_t j = i + 1; j < areas.size() && areas[j].Left() <= end; ++j) {
      auto& b = areas[j];
      if ((!a.body && !b.body) || !Meet(a, b)) continue;
      auto& older = a.turn < b.turn ? a : b;
      auto& newer = a.turn < b.turn ? b : a;
      found.push_back({older.turn, newer.turn, older.collider, newer.collider});
    }
  }
  std::sort(found.begin(), found.end());
  return found;
}

bool StillOn(const Touch& touch) {
  return touch.first && touch.second && touch.first->ActiveAndEnabled() && touch.second->ActiveAndEnabled();
}

// The new pairs are stored before anybody is told, and the loops run over local lists, because a
// handler may switch colliders on or off and so change the shared ones.
void Step() {
  auto& the = The();
  for (auto& area : the.areas) Place(area);
  SortFromLeft(the.areas);
  auto now = FindTouches(the.areas);
  std::vector<Touch> gone, come;
  // Both lists must be sorted for this. If 1-2 and 1-3 touched before and 1-3 and 2-3 do now, 1-2
  // is gone and 2-3 has come.
  std::set_difference(the.touching.begin(), the.touching.end(), now.begin(), now.end(), std::back_inserter(gone));
  std::set_difference(now.begin(), now.end(), the.touching.begin(), the.touching.end(), std::back_inserter(come));
  the.touching = std::move(now);
  for (auto& touch : gone) {
    if (!StillOn(touch)) continue;
    touch.first->left.Fire(*touch.second);
    // Asked again, as the first handler may have ended either collider.
    if (StillOn(touch)) touch.second->left.Fire(*touch.first);
  }
  for (auto& touch : come) {
    if (!StillOn(touch)) continue;
    touch.first->entered.Fire(*touch.second);
    if (StillOn(touch)) touch.second->entered.Fire(*touch.first);
  }
}

}  // namespace

void Collider::SetCapsule(float radius, float height, Vec3 at) {
  oval = true;
  center = at;
  size = Vec3{radius * 2, height, radius * 2};
}

void Collider::OnEnable() {
  auto& the = The();
  if (!std::exchange(the.ready, true)) Loop::Add(Loop::Phase::Overlaps, Step);
  // The area has no place yet; the next step or question fills it in. As no pair holds this new
  // turn, whoever already overlaps it will count as new.
  the.areas.push_back({.turn = ++the.nextTurn, .collider = this});
}
void Collider::OnDisable() {
  auto& the = The();
  auto own = std::find_if(the.areas.begin(), the.areas.end(), [this](auto& area) { return area.collider == this; });
  if (own == the.areas.end()) return;
  auto turn = own->turn;
  the.areas.erase(own);
  std::erase_if(the.touching, [=](auto& touch) { return touch.firstTurn == turn || touch.secondTurn == turn; });
}

// Questions -------------------------------------------------------------------------------------

namespace {

// Layers wrap at 32, so layer 33 answers to the bit of layer 1.
bool OnLayers(const Area& area, std::uint32_t layers) { return LayerMask(area.collider->node().layer) & layers; }

// Narrows [from, to] to the part of the ray between two planes.
bool Clip(float origin, float direction, float low, float high, float& from, float& to) {
  // A ray along the planes is between them for its whole length or not at all; dividing by 0 would
  // not tell which.
  if (direction == 0) return origin >= low && origin <= high;
  // From -5 in direction 1, planes at -1 and 1 are passed at 4 and 6. For the opposite direction
  // the two swap, hence min and max below.
  float a = (low - origin) / direction, b = (high - origin) / direction;
  from = std::max(from, std::min(a, b));
  to = std::min(to, std::max(a, b));
  return from <= to;
}
// Raises from to where the ray enters; to is a copy, so the caller's length stays as it is.
bool Meets(const Area& area, const Ray& ray, float& from, float to) {
  Vec3 origin = ray.origin - area.center, d = ray.direction;
  if (!Clip(origin.y, d.y, -area.half.y, area.half.y, from, to)) return false;
  if (!area.oval)
    return Clip(origin.x, d.x, -area.half.x, area.half.x, from, to) &&
           Clip(origin.z, d.z, -area.half.z, area.half.z, from, to);
  if (area.half.x <= 0 || area.half.z <= 0) return false;
  // Scaled so that the ellipse becomes a circle of radius 1, then solved as a quadratic with half
  // the usual b. From x = -5 with half sizes of 1, a is 1, b is -5 and c is 24, so the ray enters
  // at 5 - 1 = 4.
  float x = origin.x / area.half.x, z = origin.z / area.half.z, dx = d.x / area.half.x, dz = d.z / area.half.z;
  float a = dx * dx + dz * dz, b = x * dx + z * dz, c = x * x + z * z - 1;
  // The ray runs straight up or down: it is inside the ellipse throughout or never, and the height
  // has already set from.
  if (a == 0) return c <= 0;
  float root = b * b - a * c;
  if (root < 0) return false;
  root = std::sqrt(root);
  from = std::max(from, (-b - root) / a);
  return from <= std::min(to, (-b + root) / a);
}

}  // namespace

std::optional<RayHit> Raycast(const Ray& ray, float length, std::uint32_t layers) {
  std::optional<RayHit> nearest;
  for (auto& area : The().areas) {
    if (!OnLayers(area, layers)) continue;
    Place(area);
    float at = 0;
    // An area around the ray's origin leaves at on 0 and is passed over. Of two at the same
    // distance, the earlier in the list stays.
    if (Meets(area, ray, at, length) && at > 0 && (!nearest || at < nearest->distance))
      nearest = RayHit{area.collider, ray.At(at), at};
  }
  return nearest;
}

std::vector<Collider*> OverlapSphere(Vec3 center, float radius, std::uint32_t layers) {
  std::vector<const Area*> found;
  for (auto& area : The().areas) {
    if (!OnLayers(area, layers)) continue;
    Place(area);
    float above = std::max(0.f, std::abs(center.y - area.center.y) - area.half.y);  // how far the ball must reach to it
    if (above > radius) continue;
    // The ball's radius at the height nearest to the area: a ball of 5 whose middle is 3 above it
    // is 4 wide there. The test above keeps the root from going negative.
    float wide = std::sqrt(radius * radius - above * above);                        // the ball there
    if (Meet({.center = center, .half = {wide, radius, wide}, .oval = true}, area)) found.push_back(&area);
  }
  // The list is ordered by position, which changes as objects move, so the answer is put in order
  // of turn.
  std::sort(found.begin(), found.end(), [](auto* a, auto* b) { return a->turn < b->turn; });
  std::vector<Collider*> colliders;
  for (auto* area : found) colliders.push_back(area->collider);
  return colliders;
}

static const Registered<Collider> registered("Collider");

}  // namespace engine
