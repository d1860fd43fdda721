/*
 * Gathers what a list needs to show of one mission: progress, goal, rewards and whether something
 * can be collected. FaceOf first settles `rewarded`, which ShowStep reads, then takes one of two
 * paths: the current step for BoostingLevel missions, the whole mission for the rest. `leads`
 * comes last because it depends on `ready`, which those paths set.
 */
#include "state/missions/mission_face.hpp"

#include "state/missions/level_missions.hpp"
#include "state/missions/mission_lists.hpp"

using namespace Defines;

std::int64_t NamedGoal(const MissionInfoScript& mission, std::int64_t goal) {
  constexpr int Chapter = 10'000, Chapters = 100;            // in the number of a story
  // A goal of 1230045 divided by 10000 is 123, and the remainder by 100 leaves chapter 23.
  return mission.clearType == MissionClearType::ScenarioClear ? goal / Chapter % Chapters : goal;
}

static void Fill(MissionFace& face, const auto& rewards) {
  for (auto& reward : rewards) face.rewards.emplace_back(reward->rewardType, reward->rewardVal);
}
static void ShowStep(MissionFace& face, const MissionInfoScript& mission) {
  auto& missions = Managers::Mission();
  auto live = missions.GetMission(mission.missionID);
  auto steps = DataManager::GetLevelMissionInfoListByMissionID(mission.missionID);
  // Once everything is rewarded there is no current step, so the last one stands in; the list is
  // ascending.
  auto step = face.rewarded && !steps.empty() ? steps.back()
              : live                          ? DataManager::GetCurrentLevelMissionInfo(*live)
                                              : nullptr;
  face.shown = bool(step);
  if (!step) return;
  face.goal = NamedGoal(mission, step->clearVal);
  Fill(face, DataManager::GetLevelMisisonRewardListByLevelMissionInfo(*step));
  if (face.rewarded) {
    // A story's clearVal is a coded number, not an amount, so it keeps 1 of 1; other missions show
    // their full clearVal below.
    face.progress = {1, 1};
    if (face.rewards.empty()) Fill(face, DataManager::GetLastLevelMissionRewardList(mission.missionID));
    if (mission.clearType != MissionClearType::ScenarioClear) face.progress = {step->clearVal, step->clearVal};
  } else {
    // `live` can't be null here: without a reward taken, a step is found only through it.
    face.progress = ProgressOf(*live, step->clearVal);
    face.ready = missions.ConfirmClearLevelMission(*live, step->clearVal);
  }
  face.shown = !face.rewards.empty();
}
static void ShowWhole(MissionFace& face, const MissionInfoScript& mission) {
  face.progress = ProgressInList(mission.missionID);
  face.ready = Managers::Mission().IsCollectable(mission.missionID);
  face.goal = NamedGoal(mission, mission.ClearVal);
  Fill(face, DataManager::GetMissionRewards(mission.missionID));
}
MissionFace FaceOf(const MissionInfoScript& mission) {
  MissionFace face;
  face.rewarded = Managers::Mission().IsClearMission(mission.missionID);
  mission.achieveType == MissionAchieveType::BoostingLevel ? ShowStep(face, mission) : ShowWhole(face, mission);
  face.leads = !face.rewarded && !face.ready && mission.shortcut != ShortCut::None;
  return face;
}
