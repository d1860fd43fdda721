/*
 * Finds the mission package on offer, leads from sold goods to their package, and splits a
 * package's missions into free and bought ones. The lookups chain through the tables: goods to a
 * reward, the reward's type to the package, the packageID to its mission rows. Progress comes from
 * the mission manager and purchases from the player's missionPackageDatas; neither is changed
 * here.
 */
#include "state/missions/package_missions.hpp"

#include "core/missions.hpp"
#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/user_info.hpp"
#include "tables/sorted.hpp"

using namespace Defines;

namespace DataManager {

Ref<MissionPackageInfoScript> GetCurrentOpenMissionPackageInfo(MissionType type) {
  auto packages = Tables().MissionPackageInfo.All(&MissionPackageInfoScript::missionType, type);
  // The order of packageID decides what comes next: if package 1 is all clear and 2 and 3 are not,
  // 2 is returned. When none is left the result is empty.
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
  // The filter passes over rewards of other kinds. Without a fitting one the search below runs
  // with 0 as its key.
  auto reward = Tables().GoodsRewardGroup.Find(&GoodsRewardGroupScript::goodsID, goodsID, [](auto& row) {
    return ExtendedHelper::GetItemType(row.rewardType) == ItemType::MissionPackage;
  });
  return Tables().MissionPackageInfo.Find(&MissionPackageInfoScript::packageCashItemType,
                                          reward ? reward->rewardType : 0);
}

PackageMissions GetMissionPackageMissionList(std::int32_t packageID) {
  return Tables().MissionPackage.All(&MissionPackageScript::packageID, packageID);
}
// A mission counts as bought when its openValue is the package's own ID: in package 7, openValue 7
// goes to the cash list and any other value to the normal one. A row whose mission isn't found is
// in neither list.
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

}  // namespace DataManager

namespace ZKUserInfo {

bool CheckBuyMissionPackage(int packageID) {
  return Has(my.missionPackageDatas, &MissionPackageData::buyPackageID, packageID);
}
// Takes the highest buyPackageID, whatever the order of the purchases: 3 bought before 2 still
// gives 3.
int GetOpenMissionPackageIndex() {
  int last = 0;
  for (auto& package : my.missionPackageDatas) last = std::max(last, int(package->buyPackageID));
  return last;
}

}  // namespace ZKUserInfo
