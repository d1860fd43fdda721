/*
 * Finds the levels of missions that are cleared one level at a time, and what each level pays.
 * Level rows and reward rows are joined by missionID and clearCount: a mission's rewardClearCount
 * picks its current level, and the clearCount of that level picks the rewards. The check for a
 * level that can be cleared also asks Managers::Mission() for the player's own missions.
 */
#include "state/missions/level_missions.hpp"

#include "core/missions.hpp"
#include "state/missions/mission_lists.hpp"
#include "tables/sorted.hpp"

using namespace Defines;

namespace DataManager {

List<Ref<MissionInfoScript>> GetMissionInfoListByLevelMissionType(BoostingServerMissionType type,
                                                                  MissionAchieveType achieveType) {
  auto levels = Tables().LevelMissionInfo.All(&LevelMissionInfoScript::missionType, type);
  if (levels.empty()) return {};
  // Goes through the missions and not the levels, so a mission with several levels of this type is
  // listed once.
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
  // With rewardClearCount at 2 this finds the row whose clearCount is 2. Once the count has passed
  // the last row nothing matches and the result is null.
  return Tables().LevelMissionInfo.Find(&LevelMissionInfoScript::missionID, mission.missionID,
                                        [&](auto& level) { return level.clearCount == mission.rewardClearCount; });
}
bool CheckCanClearLevelMissionIsActivated(MissionAchieveType achieveType, bool checkAll,
                                          BoostingServerMissionType type) {
  for (auto& row : GetMissionInfoListByAchieveType(achieveType)) {
    auto mission = Managers::Mission().GetMission(row->missionID);
    auto level = mission ? GetCurrentLevelMissionInfo(*mission) : nullptr;
    // `level` is tested first because it is null both for a mission that the player doesn't have
    // and for one past its last level. With checkAll the type is ignored.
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
  // A level can pay several rewards, so the highest clearCount is found first and then all rows
  // that share it. Rows with 1, 2 and 2 give the last two.
  auto last = Highest(&LevelMissionRewardScript::clearCount, GetAllLevelMissionRewardByMissionID(missionID));
  if (!last) return LevelRewards::Empty();
  return Tables().LevelMissionReward.All(&LevelMissionRewardScript::missionID, missionID,
                                         [&](auto& reward) { return reward.clearCount == last->clearCount; });
}

}  // namespace DataManager
