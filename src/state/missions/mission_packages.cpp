// Which missions of a bought package can be collected now.
#include <set>

#include "model/lists.hpp"
#include "state/missions/mission_progress.hpp"
#include "state/missions/package_missions.hpp"

using DataManager::PackageMissions;

// The missions open to everyone, then those that the purchase opens.
static std::vector<PackageMissions> OpenMissions(int packageID) {
  std::vector open{DataManager::GetMissionPackageNormalMissionList(packageID)};
  if (ZKUserInfo::CheckBuyMissionPackage(packageID))
    open.push_back(DataManager::GetMissionPackageCashMissionList(packageID));
  return open;
}

std::vector<std::int32_t> MissionProgress::GetMissionPackageClearableMissionList(std::int32_t packageID) const {
  std::vector<std::int32_t> clearable;
  for (auto& missions : OpenMissions(packageID))
    for (auto& row : missions)
      if (IsCollectable(row->missionID)) clearable.push_back(row->missionID);
  return clearable;
}

// Here a mission consists of others, and the first unfinished one holds up those behind it.
std::vector<std::int32_t> MissionProgress::GetMissionPackage2ClearableMissionList(std::int32_t packageID) const {
  std::set<std::int32_t, std::greater<>> clearable;
  for (auto& missions : OpenMissions(packageID))
    for (auto& row : missions) {
      if (!GetMission(row->missionID) || IsClearMission(row->missionID)) continue;
      auto parts = Tables().MissionAllClear.All(&MissionAllClearScript::missionID, row->missionID);
      if (Has(parts, [&](auto& part) {
            auto mission = GetMission(part.clearMissionID);
            return mission && !ConfirmClearMission(*mission);
          }))
        break;
      for (auto& part : parts) clearable.insert(part->clearMissionID);
      clearable.insert(row->missionID);
    }
  return {clearable.begin(), clearable.end()};
}
