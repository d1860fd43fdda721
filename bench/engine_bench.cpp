// What a frame costs. Run: build/release/benchmarks --benchmark_filter=Frame
#include <benchmark/benchmark.h>

#include "engine/engine.hpp"

using namespace engine;

namespace {

// Times the engine's frame loop and node tree under four loads: many nodes, many waiting tasks,
// copies of a tree and an event with many subscribers. Each function builds its load in the active
// scene before the timed loop. Still is a component without an Update of its own, while Busy
// overrides it with the least work that can be seen.
struct Still : Component {};
struct Busy : Component { int turns = 0; void Update() override { ++turns; } };

void Frame20000NodesOfWhich2000Update(benchmark::State& state) {
  auto& root = Scene::Active().AddRoot("many");
  for (int i = 0; i < 20'000; ++i) {
    auto& node = root.AddChild("node");
    // Every tenth node is Busy, 2,000 in all. The casts to void give both branches one type, since
    // Add returns a different reference in each.
    i % 10 ? void(node.Add<Still>()) : void(node.Add<Busy>());
  }
  for (auto _ : state) Loop::Frame(0.01);
  root.DestroyNow();
  Loop::Frame(0.01);
}
BENCHMARK(Frame20000NodesOfWhich2000Update)->Unit(benchmark::kMicrosecond);

void Frame10000WaitingTasks(benchmark::State& state) {
  auto& owner = Scene::Active().AddRoot("owner").Add<Still>();
  bool over = false;
  // The coroutine reaches its capture through this lambda object, so both work and over must
  // outlive the waiting tasks. A temporary lambda would leave them dangling.
  auto work = [&over]() -> Task<> { co_await Until([&over] { return over; }); };
  for (int i = 0; i < 10'000; ++i) owner.Run(work());
  for (auto _ : state) Loop::Frame(0.01);
  // The flag was never set, so the tasks still wait here; their owner goes while the flag and the
  // lambda exist.
  owner.node().DestroyNow();
  Loop::Frame(0.01);
}
BENCHMARK(Frame10000WaitingTasks)->Unit(benchmark::kMicrosecond);

void CopyTreeOf200Nodes(benchmark::State& state) {
  auto& original = Scene::Active().AddRoot("original");
  for (int i = 0; i < 20; ++i) {
    auto& row = original.AddChild("row");
    // With the root and 20 rows, these 180 cells make 201 nodes.
    for (int j = 0; j < 9; ++j) row.AddChild("cell").Add<Still>();
  }
  for (auto _ : state) {
    // Copying and destroying are both timed; the frame that follows is not.
    original.Copy().DestroyNow();
    state.PauseTiming();
    Loop::Frame(0.01);
    state.ResumeTiming();
  }
  original.DestroyNow();
  Loop::Frame(0.01);
}
BENCHMARK(CopyTreeOf200Nodes)->Unit(benchmark::kMicrosecond);

void FireEventWith100Subscribers(benchmark::State& state) {
  Event<int> event;
  auto& owner = Scene::Active().AddRoot("owner").Add<Still>();
  int sum = 0;
  for (int i = 0; i < 100; ++i) event.Subscribe(&owner, [&sum](int v) { sum += v; });
  for (auto _ : state) event.Fire(1);
  benchmark::DoNotOptimize(sum);
}
BENCHMARK(FireEventWith100Subscribers);

}  // namespace
