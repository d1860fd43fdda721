#include "state/missions/package_missions.hpp"

#include "core/missions.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/missions/mission_lists.hpp"
#include "tables/sorted.hpp"

using namespace Defines;

namespace DataManager {

Ref<MissionPackageInfoScript> GetCurrentOpenMissionPackageInfo(MissionType type) {
  auto packages = Tables().MissionPackageInfo.All(&MissionPackageInfoScript::missionType, type);
  for (auto& package : SortedBy(&MissionPackageInfoScript::packageID, packages)) {
    std::vector<std::int32_t> missions;
    for (auto& row : GetMissionPackageMissionList(package->packageID)) missions.push_back(row->missionID);
    if (!Managers::Mission().IsAllClearMission(missions)) return package;
  }
  return {};
}
MissionType GetMissionPackageMissionType(std::int32_t goodsID) {
  auto row = Tables().MissionPackageInfo.Find(&MissionPackageInfoScript::goodsID, goodsID);
  return row ? row->missionType : MissionType::None;
}
Ref<MissionPackageInfoScript> GetMissionPackageInfoByGoodsID(std::int32_t goodsID) {
  auto reward = Tables().GoodsRewardGroup.Find(&GoodsRewardGroupScript::goodsID, goodsID, [](auto& row) {
    return ExtendedHelper::GetItemType(row.rewardType) == ItemType::MissionPackage;
  });
  return Tables().MissionPackageInfo.Find(&MissionPackageInfoScript::packageCashItemType,
                                          reward ? reward->rewardType : 0);
}

PackageMissions GetMissionPackageMissionList(std::int32_t packageID) {
  return Tables().MissionPackage.All(&MissionPackageScript::packageID, packageID);
}
static PackageMissions OpenedBy(std::int32_t packageID, bool purchase) {
  return Tables().MissionPackage.All(&MissionPackageScript::packageID, packageID, [=](auto& row) {
    auto mission = GetPackageMission(row.missionID);
    return mission && (mission->openValue == packageID) == purchase;
  });
}
PackageMissions GetMissionPackageNormalMissionList(std::int32_t packageID) { return OpenedBy(packageID, false); }
PackageMissions GetMissionPackageCashMissionList(std::int32_t packageID) { return OpenedBy(packageID, true); }
Ref<MissionPackageScript> GetMissionPackageMissionByRewardIndex(std::int32_t packageID, std::int32_t index) {
  return Tables().MissionPackage.Find(&MissionPackageScript::packageID, packageID,
                                      [=](auto& row) { return row.RewardIndex == index; });
}

List<Ref<MissionInfoScript>> GetMissionInfoListByLevelMissionType(BoostingServerMissionType type,
                                                                  MissionAchieveType achieveType) {
  auto levels = Tables().LevelMissionInfo.All(&LevelMissionInfoScript::missionType, type);
  if (levels.empty()) return {};
  return MissionsOf(GetMissionInfoListByAchieveType(achieveType), [&](auto& mission) {
    return std::any_of(levels.begin(), levels.end(),
                       [&](auto& level) { return level->missionID == mission.missionID; });
  });
}
List<Ref<LevelMissionInfoScript>> GetLevelMissionInfoListByMissionID(std::int32_t missionID) {
  return SortedBy(&LevelMissionInfoScript::clearCount,
                  Tables().LevelMissionInfo.All(&LevelMissionInfoScript::missionID, missionID));
}
Ref<LevelMissionInfoScript> GetCurrentLevelMissionInfo(const MissionData& mission) {
  return Tables().LevelMissionInfo.Find(&LevelMissionInfoScript::missionID, mission.missionID,
                                        [&](auto& level) { return level.clearCount == mission.rewardClearCount; });
}
bool CheckCanClearLevelMissionIsActivated(MissionAchieveType achieveType, bool checkAll,
                                          BoostingServerMissionType type) {
  for (auto& row : GetMissionInfoListByAchieveType(achieveType)) {
    auto mission = Managers::Mission().GetMission(row->missionID);
    auto level = mission ? GetCurrentLevelMissionInfo(*mission) : nullptr;
    if (level && (checkAll || level->missionType == type) &&
        Managers::Mission().ConfirmClearLevelMission(*mission, level->clearVal))
      return true;
  }
  return false;
}

LevelRewards GetLevelMisisonRewardListByLevelMissionInfo(const LevelMissionInfoScript& level) {
  return Tables().LevelMissionReward.All(&LevelMissionRewardScript::missionID, level.missionID,
                                         [&](auto& reward) { return reward.clearCount == level.clearCount; });
}
LevelRewards GetLastLevelMissionRewardList(std::int32_t missionID) {
  auto last = Highest(&LevelMissionRewardScript::clearCount, GetAllLevelMissionRewardByMissionID(missionID));
  if (!last) return LevelRewards::Empty();
  return Tables().LevelMissionReward.All(&LevelMissionRewardScript::missionID, missionID,
                                         [&](auto& reward) { return reward.clearCount == last->clearCount; });
}

}  // namespace DataManager
