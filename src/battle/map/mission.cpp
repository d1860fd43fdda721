#include "battle/map/mission.hpp"

bool InstantMissionInfo::IsDone() const {
  return std::all_of(listEventMission.begin(), listEventMission.end(), [](auto& goal) { return !goal || goal->IsDone(); });
}
void MissionTrigger::Arm() {
  node().SetActive(false);
  BaseTrigger::Arm();
}
