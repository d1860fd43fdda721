#pragma once
// Missions that are done level by level: those of the boosting server and of newcomers.
#include "client.hpp"

namespace DataManager {

// Absent when that type has no missions
List<Ref<MissionInfoScript>> GetMissionInfoListByLevelMissionType(Defines::BoostingServerMissionType type,
                                                                  Defines::MissionAchieveType achieveType);
List<Ref<LevelMissionInfoScript>> GetLevelMissionInfoListByMissionID(std::int32_t missionID);  // ascending
// The level it is at; none after the last.
Ref<LevelMissionInfoScript> GetCurrentLevelMissionInfo(const MissionData& mission);
bool CheckCanClearLevelMissionIsActivated(Defines::MissionAchieveType achieveType, bool checkAll,
                                          Defines::BoostingServerMissionType type);

using LevelRewards = List<Ref<LevelMissionRewardScript>>;
inline LevelRewards GetAllLevelMissionRewardByMissionID(std::int32_t missionID) {
  return Tables().LevelMissionReward.All(&LevelMissionRewardScript::missionID, missionID);
}
LevelRewards GetLevelMisisonRewardListByLevelMissionInfo(const LevelMissionInfoScript& level);
LevelRewards GetLastLevelMissionRewardList(std::int32_t missionID);

}  // namespace DataManager
