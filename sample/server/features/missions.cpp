// Missions: deeds are counted by Visit::Count, the rewards are fetched here.
#include "../answer.hpp"

namespace sample {
namespace {

AT(SignIn) {
  for (auto& row : Tables().MissionInfo) {
    if (Has(my->missions, &MissionData::missionID, row->missionID)) continue;
    auto mission = my.Record(&MissionData::missionID, row->missionID);
    mission->clearState = MissionClearStateType::Going;
    mission->startTime = Clock::Utc();
  }
}

ANSWER(MissionList) {
  say.goinMissions = my->missions;
  say.clearMissions = my->clearedMissionIDs;
}

ANSWER(ClearMission) {
  auto mission = Find(my->missions, &MissionData::missionID, ask.missionID);
  Need(mission && mission->clearState != MissionClearStateType::Clear, E_ClearMission_MissionClearStateTypeClear);
  mission->clearState = MissionClearStateType::Clear;
  my->clearedMissionIDs.push_back(ask.missionID);
  my.Tell(mission);
  say.clearMissionID = ask.missionID;
  for (auto& row : Tables().MissionReward)
    if (row->missionID == ask.missionID) say.reward.push_back(ItemOf(row->rewardType, row->rewardVal));
  my.Gain(say.reward);
}

}  // namespace
}  // namespace sample
