/*
 * Turns the ground polygons of the active pieces into one walkable mesh with Recast, and answers
 * questions about it with Detour. Switching a piece on or off just marks the surface as changed;
 * the next question through The() rebuilds it. Agents ask for a path, then walk its corners in
 * fixed steps, with Move keeping them on the mesh. Where no query exists, points are taken as they
 * are and paths are straight lines.
 */
#include "engine/world/navigation.hpp"

#include <recastnavigation/DetourCommon.h>
#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/DetourNavMeshQuery.h>
#include <recastnavigation/Recast.h>

#include <algorithm>
#include <array>

#include "engine/log.hpp"
#include "engine/time.hpp"

namespace engine {

namespace {

// In cells of this height, a step may climb 10 and the headroom is 40.
constexpr float CellHeight = 0.05f, LongestStep = 0.5f, Headroom = 2, SnapDistance = 2;
// Sizes of the buffers handed to Detour. A way through more polygons than fit is cut short and
// counts as incomplete.
constexpr int MaxCorners = 128, MaxPolygons = 512;

// Lets a unique_ptr release an object through the library's own free function.
template <auto Free>
struct Freed { template <class T> void operator()(T* t) const { Free(t); } };

struct Surface {
  std::vector<NavSurface*> pieces;
  bool changed = true;
  int version = 0;                                    // so that agents know their polygon is outdated
  std::unique_ptr<dtNavMesh, Freed<dtFreeNavMesh>> mesh;
  std::unique_ptr<dtNavMeshQuery, Freed<dtFreeNavMeshQuery>> query;
  dtQueryFilter filter;
};

// The flat arrays that Recast reads: three floats to a point, three indices to a triangle. The
// bounds start inside out, so that the first point sets both.
struct Triangles {
  std::vector<float> points;
  std::vector<int> corners;
  float low[3] = {1e9f, 1e9f, 1e9f}, high[3] = {-1e9f, -1e9f, -1e9f};

  void Add(const Polygon& polygon) {
    int first = int(points.size() / 3);
    for (auto& p : polygon) {
      points.insert(points.end(), {p.x, p.y, p.z});
      // Relies on x, y and z lying side by side in memory, as do the other calls here that pass
      // the address of x.
      dtVmin(low, &p.x);
      dtVmax(high, &p.x);
    }
    // A fan around the first corner, which suits convex polygons: four corners give two triangles.
    // Fewer than three give none.
    for (int i = 2; i < int(polygon.size()); ++i) {
      Vec3 up = Cross(polygon[std::size_t(i)] - polygon[0], polygon[std::size_t(i) - 1] - polygon[0]);
      int a = first + i, b = first + i - 1;
      // Swapped where needed so that the triangle faces up, whichever way round the polygon runs.
      if (up.y < 0) std::swap(a, b);
      corners.insert(corners.end(), {first, a, b});
    }
  }
};

Polygon InWorld(const Node& node, const Polygon& polygon) {
  Polygon world;
  for (auto& p : polygon) world.push_back(node.ToWorld(p));
  return world;
}

// Starts by dropping the old mesh and query. The query is what the rest of the code looks at: it
// is there only after a build that succeeded.
void Build(Surface& surface) {
  surface.mesh.reset();
  surface.query.reset();
  Triangles ground;
  for (auto* piece : surface.pieces)
    for (auto& polygon : piece->ground.value) ground.Add(InWorld(piece->node(), polygon));
  if (ground.corners.empty()) return;

  float longest = std::max(ground.high[0] - ground.low[0], ground.high[2] - ground.low[2]);
  // Up to 200 units across, cells are 0.1 wide. Beyond that they grow, to keep the grid near 2000
  // cells a side: 400 units give 0.2.
  float cell = std::max(0.1f, longest / 2000);
  // Leaves room to stand above the highest ground.
  ground.high[1] += Headroom;
  rcContext context(false);
  int width = 0, depth = 0;
  rcCalcGridSize(ground.low, ground.high, cell, &width, &depth);

  std::unique_ptr<rcHeightfield, Freed<rcFreeHeightField>> field(rcAllocHeightfield());
  std::unique_ptr<rcCompactHeightfield, Freed<rcFreeCompactHeightfield>> compact(rcAllocCompactHeightfield());
  std::unique_ptr<rcContourSet, Freed<rcFreeContourSet>> contours(rcAllocContourSet());
  std::unique_ptr<rcPolyMesh, Freed<rcFreePolyMesh>> polygons(rcAllocPolyMesh());
  // Each triangle counts as walkable, whatever its slope.
  std::vector<unsigned char> areas(ground.corners.size() / 3, RC_WALKABLE_AREA);
  int climb = int(LongestStep / CellHeight);
  // Each stage feeds on the one before, so the first failure skips the rest. Nothing narrows the
  // ground by an agent's width, so paths may run right along its edge.
  bool built = rcCreateHeightfield(&context, *field, width, depth, ground.low, ground.high, cell, CellHeight) &&
               rcRasterizeTriangles(&context, ground.points.data(), int(ground.points.size() / 3),
                                    ground.corners.data(), areas.data(), int(areas.size()), *field, climb) &&
               rcBuildCompactHeightfield(&context, int(Headroom / CellHeight), climb, *field, *compact);
  // Blocked areas must be marked after the compact field exists and before regions are formed from
  // it.
  if (built)
    for (auto* piece : surface.pieces)
      for (auto& polygon : piece->blocked.value) {
        auto world = InWorld(piece->node(), polygon);
        if (!world.empty())
          rcMarkConvexPolyArea(&context, &world[0].x, int(world.size()), ground.low[1] - 1, ground.high[1] + 1,
                               RC_NULL_AREA, *compact);
      }
  built = built && rcBuildRegionsMonotone(&context, *compact, 0, 0, 0) &&
          rcBuildContours(&context, *compact, 1, 0, *contours) &&
          rcBuildPolyMesh(&context, *contours, DT_VERTS_PER_POLYGON, *polygons) && polygons->npolys > 0;
  if (!built) { LogError("the walkable surface could not be built"); return; }
  // The default filter refuses polygons without any flag, so each gets one.
  std::fill_n(polygons->flags, polygons->npolys, 1);

  dtNavMeshCreateParams how{};
  how.verts = polygons->verts;
  how.vertCount = polygons->nverts;
  how.polys = polygons->polys;
  how.polyFlags = polygons->flags;
  how.polyAreas = polygons->areas;
  how.polyCount = polygons->npolys;
  how.nvp = polygons->nvp;
  dtVcopy(how.bmin, polygons->bmin);
  dtVcopy(how.bmax, polygons->bmax);
  how.bmin[1] -= CellHeight;                          // a flat triangle fills the cell above it
  how.walkableHeight = Headroom;
  how.walkableClimb = LongestStep;
  how.cs = cell;
  how.ch = CellHeight;
  how.buildBvTree = true;
  unsigned char* data = nullptr;
  int size = 0;
  surface.mesh.reset(dtAllocNavMesh());
  surface.query.reset(dtAllocNavMeshQuery());
  // With this flag the mesh owns the data and frees it.
  if (!dtCreateNavMeshData(&how, &data, &size) || dtStatusFailed(surface.mesh->init(data, size, DT_TILE_FREE_DATA)) ||
      dtStatusFailed(surface.query->init(surface.mesh.get(), 2048))) {
    LogError("the walkable surface could not be built");
    surface.query.reset();
  }
}

// The surface as it stands, without building it: many pieces switched on in a row cost one build
// later.
Surface& Pieces() {
  static auto& surface = *new Surface;
  return surface;
}
Surface& The() {                                      // built from what there is now
  auto& surface = Pieces();
  // The version rises even when nothing could be built, since the old mesh is gone in that case
  // too.
  if (std::exchange(surface.changed, false)) { Build(surface); ++surface.version; }
  return surface;
}

// A polygon of 0 means none.
struct Place { dtPolyRef polygon = 0; Vec3 point; };
Place Nearest(Surface& surface, Vec3 point, float within) {
  float extents[3] = {within, within, within};
  Place place;
  surface.query->findNearestPoly(&point.x, extents, &surface.filter, &place.polygon, &place.point.x);
  // Detour searches a box, whose corners lie farther out than its sides: with 2 the corner is
  // about 3.46 away. This cuts it down to a ball.
  if (place.polygon && (place.point - point).Length() > within) place.polygon = 0;
  return place;
}

// Distance as seen from above. Ways and speeds are measured like this, so slopes do not count.
float Flat(Vec3 a, Vec3 b) { return std::sqrt((a.x - b.x) * (a.x - b.x) + (a.z - b.z) * (a.z - b.z)); }

}  // namespace

void NavSurface::OnEnable() {
  auto& surface = Pieces();
  surface.pieces.push_back(this);
  surface.changed = true;
}
void NavSurface::OnDisable() {
  auto& surface = Pieces();
  std::erase(surface.pieces, this);
  surface.changed = true;
}

// The point itself where there is no surface, and nothing where the surface is too far away.
std::optional<Vec3> NearestGround(Vec3 point, float within) {
  auto& surface = The();
  if (!surface.query) return point;
  auto place = Nearest(surface, point, within);
  return place.polygon ? std::optional(place.point) : std::nullopt;
}

bool FindPath(Vec3 from, Vec3 to, NavPath& path) {
  auto& surface = The();
  if (!surface.query) { path = {{from, to}, true}; return true; }
  auto start = Nearest(surface, from, SnapDistance), end = Nearest(surface, to, SnapDistance);
  // On failure the caller's path is left untouched.
  if (!start.polygon || !end.polygon) return false;
  std::array<dtPolyRef, MaxPolygons> polygons;
  int count = 0;
  surface.query->findPath(start.polygon, end.polygon, &start.point.x, &end.point.x, &surface.filter, polygons.data(),
                          &count, MaxPolygons);
  if (count == 0) return false;
  // When the goal cannot be reached, Detour gives the way to the polygon nearest to it. The end is
  // then moved onto that last polygon, so that the corners stop where the walkable way does.
  path.complete = polygons[std::size_t(count) - 1] == end.polygon;
  if (!path.complete)
    surface.query->closestPointOnPoly(polygons[std::size_t(count) - 1], &end.point.x, &end.point.x, nullptr);
  // Made as long as the buffer needs to be, then cut to what was written.
  path.corners.resize(MaxCorners);
  int corners = 0;
  surface.query->findStraightPath(&start.point.x, &end.point.x, polygons.data(), count, &path.corners[0].x, nullptr,
                                  nullptr, &corners, MaxCorners);
  path.corners.resize(std::size_t(corners));
  return true;
}

// Agents ----------------------------------------------------------------------------------------

Vec3 NavAgent::Feet() const { return node().WorldPosition() - Vec3{0, baseOffset, 0}; }
void NavAgent::Put(Vec3 onSurface) { node().SetWorldPosition(onSurface + Vec3{0, baseOffset, 0}); }
void NavAgent::OnEnable() { if (Arrived()) destination_ = Feet(); }  // else it walks on

// Drops the path and settles on the nearest ground within SnapDistance; where there is none, the
// object goes to the position itself.
void NavAgent::Warp(Vec3 position) {
  auto& surface = The();
  polygon_ = 0;
  ClearPath();
  destination_ = position;
  if (surface.query)
    if (auto place = Nearest(surface, position, SnapDistance); place.polygon) {
      polygon_ = place.polygon;
      surface_ = surface.version;
      destination_ = place.point;
    }
  polygon_ ? Put(destination_) : node().SetWorldPosition(position);
}

void NavAgent::Move(Vec3 offset) {
  auto& surface = The();
  Vec3 from = Feet(), to = from + offset;
  if (!surface.query) return Put(to);
  if (surface_ != std::exchange(surface_, surface.version)) polygon_ = 0;
  float height;  // somebody else may have moved the object since
  // The height cannot be had when the position lies outside the polygon, so this also notices an
  // object that was moved away, and looks for its polygon again.
  if (!polygon_ || dtStatusFailed(surface.query->getPolyHeight(dtPolyRef(polygon_), &from.x, &height)))
    polygon_ = Nearest(surface, from, SnapDistance).polygon;
  // Too far from the surface to be held by it, the agent moves freely.
  if (!polygon_) return Put(to);
  std::array<dtPolyRef, 16> passed;
  int count = 0;
  Vec3 reached = from;
  // Slides along the edges of the mesh instead of crossing them, so the point reached may fall
  // short of the one asked for. The last polygon passed becomes the agent's own.
  surface.query->moveAlongSurface(dtPolyRef(polygon_), &from.x, &to.x, &surface.filter, &reached.x, passed.data(),
                                  &count, int(passed.size()));
  if (count > 0) polygon_ = passed[std::size_t(count) - 1];
  // The slide does not settle the height, so it is read from the polygon.
  if (dtStatusSucceed(surface.query->getPolyHeight(dtPolyRef(polygon_), &reached.x, &height))) reached.y = height;
  Put(reached);
}

bool NavAgent::SetDestination(Vec3 to) {
  // When no path is found, the agent keeps the one it had.
  if (!FindPath(Feet(), to, path_)) return false;
  // Corner 0 is where the path starts, so walking begins with the next.
  next_ = 1;
  // The end of the path, which may differ from the point asked for.
  destination_ = path_.corners.back();
  return true;
}

// From the feet to the next corner, then from corner to corner: 5 to the next and 6 from there to
// the last make 11.
float NavAgent::Remaining() const {
  if (next_ >= path_.corners.size()) return 0;
  float way = Flat(Feet(), path_.corners[next_]);
  for (std::size_t i = next_ + 1; i < path_.corners.size(); ++i) way += Flat(path_.corners[i - 1], path_.corners[i]);
  return way;
}

void NavAgent::FixedUpdate() {
  if (next_ >= path_.corners.size() || stopped) return;
  // Never goes past the stopping distance: a speed of 5 in a step of 0.02 allows 0.1, but with
  // 3.05 remaining and a stopping distance of 3 it is 0.05.
  float way = std::min(speed * Clock::FixedDelta(), Remaining() - stoppingDistance);
  if (way <= 0) return ClearPath();
  // What is left after a corner is spent on the next leg, so corners do not slow the agent.
  while (next_ < path_.corners.size() && way > 0) {
    Vec3 to = path_.corners[next_], at = Feet();
    float left = Flat(at, to), step = std::min(way, left);
    // Already at the corner there is no direction to divide out. The offset is level because Move
    // finds the height.
    if (left > 0) Move(Vec3{to.x - at.x, 0, to.z - at.z} * (step / left));
    way -= step;
    // A corner counts as passed once its distance is spent, even if an edge held the agent back.
    if (step == left) ++next_;
  }
}

static const Registered<NavSurface> navSurface("NavSurface");
static const Registered<NavAgent> navAgent("NavAgent");

}  // namespace engine
