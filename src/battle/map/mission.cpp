#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/map/mission.hpp"

bool InstantMissionInfo::IsDone() const {
  return std::all_of(listEventMission.begin(), listEventMission.end(), [](auto& goal) { return !goal || goal->IsDone(); });
}
