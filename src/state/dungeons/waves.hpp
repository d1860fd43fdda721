#pragma once
// How far a fight that goes on wave by wave has come, for its result.
#include "state/chosen.hpp"

struct WavesFought {
  int reached = 0, today = 0, record = 0;  // the last two before the fight
};
struct RegionWaves : WavesFought {};
struct SeasonWaves : WavesFought {};
struct SummerWaves : WavesFought {};
