#pragma once
// A mission as lists show it. One that goes up step by step shows the step that the player is at.
#include "state/missions/mission_progress.hpp"

struct MissionFace {
  Progress progress;
  bool rewarded = false, ready = false;                      // its last reward was taken; one can be taken now
  std::int64_t goal = 0;                                     // as its title names it: of a story mission the chapter
  std::vector<std::pair<std::int64_t, std::int64_t>> rewards;  // items and their counts
};
MissionFace FaceOf(const MissionInfoScript& mission);
std::int64_t NamedGoal(const MissionInfoScript& mission, std::int64_t goal);
