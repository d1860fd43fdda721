#pragma once
// A mission as lists show it. One that goes up step by step shows the step that the player is at.
#include "state/missions/mission_progress.hpp"

struct MissionFace {
  Progress progress;
  bool shown = true;                                         // false before its first step has begun
  bool rewarded = false, ready = false;                      // its last reward was taken; one can be taken now
  bool leads = false;                                        // there is something to do, and a way to where it is done
  std::int64_t goal = 0;                                     // as its title names it: of a story mission the chapter
  std::vector<std::pair<std::int64_t, std::int64_t>> rewards;  // items and their counts
};
MissionFace FaceOf(const MissionInfoScript& mission);
std::int64_t NamedGoal(const MissionInfoScript& mission, std::int64_t goal);
