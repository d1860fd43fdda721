// What a battle costs: six against six of the sample world, one fixed step at a time.
// Run: build/release/benchmarks --benchmark_filter=Battle
#include <benchmark/benchmark.h>

#include "../tests/battle/fight.hpp"

namespace {

void BattleStep6Against6(benchmark::State& state) {
  auto fight = std::make_unique<Fight>(1);
  std::uint64_t seed = 1;
  for (auto _ : state) {
    Loop::Frame(Clock::FixedDelta());
    if (!fight->Over()) continue;
    state.PauseTiming();
    fight.reset();
    fight = std::make_unique<Fight>(++seed);
    state.ResumeTiming();
  }
  state.counters["times real time"] =
      benchmark::Counter(double(state.iterations()) * Clock::FixedDelta(), benchmark::Counter::kIsRate);
}
BENCHMARK(BattleStep6Against6);

}  // namespace
