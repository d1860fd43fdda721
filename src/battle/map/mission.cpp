#include "battle/map/mission.hpp"

bool InstantMissionInfo::IsDone() const {
  return std::all_of(listEventMission.begin(), listEventMission.end(), [](auto& goal) { return !goal || goal->IsDone(); });
}
static int Sum(const InstantMissionInfo& mission, int (BaseTrigger::*of)() const) {
  int sum = 0;
  for (auto& goal : mission.listEventMission) if (goal) sum += (goal.get()->*of)();
  return sum;
}
int InstantMissionInfo::GetInstantMissionProgres() const { return Sum(*this, &BaseTrigger::GetCurrentEventProgress); }
int InstantMissionInfo::GetInstantMissionMaxProgress() const { return Sum(*this, &BaseTrigger::GetMaxEventProgress); }

void MissionTrigger::Arm() {
  node().SetActive(false);
  BaseTrigger::Arm();
}
