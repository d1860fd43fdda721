// What the world costs: 60 people who walk about among 200 areas. One frame here is one fixed step.
// Run: build/release/benchmarks --benchmark_filter=World
#include <benchmark/benchmark.h>

#include "engine/engine.hpp"
#include "engine/world/collider.hpp"
#include "engine/world/figure.hpp"
#include "engine/world/navigation.hpp"

using namespace engine;

namespace {

// Builds a walking ground with a wall across it, 140 standing areas and 60 walkers with capsule
// bodies, then times the steps of that world. The walkers are sent back and forth between the two
// ends, so path finding, movement and contacts between colliders all have work to do.
void WorldStep60WalkersAnd200Colliders(benchmark::State& state) {
  auto& root = Scene::Active().AddRoot("world");
  auto& surface = root.AddChild("ground").Add<NavSurface>();
  surface.ground = {{{-50, 0, -5}, {50, 0, -5}, {50, 0, 5}, {-50, 0, 5}}};
  // The wall leaves a gap one unit wide, from z 4 to 5, through which a path to the other side has
  // to pass.
  surface.blocked = {{{-1, 0, -5}, {1, 0, -5}, {1, 0, 4}, {-1, 0, 4}}};
  for (int i = 0; i < 140; ++i) {
    auto& area = root.AddChild("area").Add<Collider>();
    area.node().position = {float(i % 70) - 35, 0, float(i % 9) - 4};
    area.size = {2, 1, 2};
    area.oval = i % 2 == 0;
  }
  std::vector<NavAgent*> walkers;
  for (int i = 0; i < 60; ++i) {
    auto& unit = root.AddChild("side").AddChild("unit");
    auto& body = unit.Add<Collider>();
    body.SetCapsule(0.25f, 1.5f, {0, 0.5f, 0});
    // These 60 bodies and the 140 areas make up the 200 colliders.
    body.body = true;
    unit.Add<Figure>().Play("walk", true);
    walkers.push_back(&unit.Add<NavAgent>());
    walkers.back()->speed = 2;
    walkers.back()->Warp({float(i) - 30, 0, float(i % 5) - 2});
  }
  int step = 0;
  for (auto _ : state) {
    // One walker is looked at in each step, so each has its turn every 60 steps, or 1.2 seconds of
    // world time.
    auto& walker = *walkers[std::size_t(++step) % walkers.size()];
    // The goal lies on the far side of the wall, with z between -3 and 3.
    if (walker.Arrived()) walker.SetDestination({walker.node().position.x > 0 ? -40.f : 40.f, 0, float(step % 7) - 3});
    Loop::Frame(0.02);
  }
  root.DestroyNow();
  Loop::Frame(0);
}
BENCHMARK(WorldStep60WalkersAnd200Colliders)->Unit(benchmark::kMicrosecond);

}  // namespace
