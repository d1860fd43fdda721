#pragma once
// Packages of the shop that pay out mission by mission.
#include "client.hpp"

namespace DataManager {

// One follows the other: the first with an open mission is on offer.
Ref<MissionPackageInfoScript> GetCurrentOpenMissionPackageInfo(Defines::MissionType type);
Defines::MissionType GetMissionPackageMissionType(std::int32_t goodsID);
Ref<MissionPackageInfoScript> GetMissionPackageInfoByGoodsID(std::int32_t goodsID);

using PackageMissions = List<Ref<MissionPackageScript>>;
PackageMissions GetMissionPackageMissionList(std::int32_t packageID);
PackageMissions GetMissionPackageNormalMissionList(std::int32_t packageID);  // open to everyone
PackageMissions GetMissionPackageCashMissionList(std::int32_t packageID);    // opened by buying it
Ref<MissionPackageScript> GetMissionPackageMissionByRewardIndex(std::int32_t packageID, std::int32_t index);

}  // namespace DataManager

namespace ZKUserInfo {

bool CheckBuyMissionPackage(int packageID);
int GetOpenMissionPackageIndex();  // the last one bought, or 0

}  // namespace ZKUserInfo
