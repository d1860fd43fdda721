#pragma once
// Packages of the shop that pay out mission by mission, and missions that are done level by level.
#include "client.hpp"

namespace DataManager {

// Packages. One follows the other: the first with an open mission is on offer.
Ref<MissionPackageInfoScript> GetCurrentOpenMissionPackageInfo(Defines::MissionType type);
Defines::MissionType GetMissionPackageMissionType(std::int32_t goodsID);
Ref<MissionPackageInfoScript> GetMissionPackageInfoByGoodsID(std::int32_t goodsID);

using PackageMissions = List<Ref<MissionPackageScript>>;
PackageMissions GetMissionPackageMissionList(std::int32_t packageID);
PackageMissions GetMissionPackageNormalMissionList(std::int32_t packageID);  // open to everyone
PackageMissions GetMissionPackageCashMissionList(std::int32_t packageID);    // opened by buying it
Ref<MissionPackageScript> GetMissionPackageMissionByRewardIndex(std::int32_t packageID, std::int32_t index);

// Level missions of the boosting server and of newcomers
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
