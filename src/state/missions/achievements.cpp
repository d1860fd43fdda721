/*
 * Works out from the achievement table and the mission manager's records which levels are cleared,
 * which one is current and what can be collected. LevelsOf and IsOpen carry most of it: one gives
 * the rows of an achievement, the other tells whether a row is still uncleared. Group levels are
 * judged by points, which are summed afresh from the cleared levels at each call.
 */
#include "state/missions/achievements.hpp"

#include "model/lists.hpp"
#include "model/rules/progress.hpp"
#include "state/missions/mission_lists.hpp"
#include "tables/ordered_map.hpp"
#include "tables/sorted.hpp"

using namespace Defines;
using Row = AchievementInfoScript;

static Achievements LevelsOf(std::int32_t achievementType) {
  return Tables().AchievementInfo.All(&Row::achievementType, achievementType);
}
static bool IsOpen(const Row& level) { return !IsClearAchievement(level); }

// Levels of one achievement ---------------------------------------------------------------------

bool IsClearAchievement(const Row& level) {
  // The record holds only the highest level reached, so all levels up to it count as cleared;
  // without a record none does.
  auto reached = Managers::Mission().GetAchievement(level.achievementType);
  return reached && reached->achievementLevel >= level.level;
}
bool IsAllClearAchievement(const Row& level) {
  auto last = GetLastAchievement(level);
  return last && IsClearAchievement(*last);
}
Ref<Row> GetLastAchievement(const Row& level) {
  auto levels = DataManager::SortedBy(&Row::level, LevelsOf(level.achievementType));
  return levels.empty() ? nullptr : levels.back();
}
// Takes the first open row in the order of the table, so the levels must be listed there in rising
// order.
Ref<Row> GetCurrentAchievement(const Row& level) { return Find(LevelsOf(level.achievementType), IsOpen); }
Ref<Row> GetCurrentAchievement(std::int32_t group, std::int64_t mission) {
  // The mission only leads to the achievement. The row returned may be another level of it.
  auto row = Tables().AchievementInfo.Find(
      &Row::group, group, [=](auto& row) { return ExtendedHelper::GetAchievementMission(row.uid) == mission; });
  return row ? GetCurrentAchievement(*row) : nullptr;
}
Ref<Row> GetCurrentAchievementInfo(const Row& level) {
  return Find(LevelsOf(level.achievementType), [&](auto& row) { return row.uid >= level.uid && IsOpen(row); });
}

Progress ProgressOf(const Row& level) {
  auto begun = Managers::Mission().GetAchievement(level.achievementType);
  if (!begun) return {};
  // Counting starts from the startMissionCount kept in the record.
  return ProgressOf({level.clearType, level.clearCondition, level.clearVal, level.clearCondition2},
                    begun->startMissionCount);
}
bool ConfirmClearAchievementInfo(const Row& level) { return IsOpen(level) && ProgressOf(level).IsComplete(); }

// Groups ----------------------------------------------------------------------------------------

int GetAchievementGroupPoint(std::int32_t group) {
  // Reaching level 2 of levels worth 10, 20 and 30 points adds 30. The group's own rows are left
  // out, because their clearVal is what these points are measured against.
  int points = 0;
  for (auto& reached : Managers::Mission().achievementList)
    if (ExtendedHelper::GetAchievementGroup(reached->achievementType) == group)
      for (auto& row : LevelsOf(reached->achievementType))
        if (row->clearType != MissionClearType::AchievementGroupMission && row->level <= reached->achievementLevel)
          points += row->recievedPoint;
  return points;
}
int GetAchievementPrevGroupLevelPoint(std::int32_t group, int groupLevel) {
  // Group level 1 looks for level 0; where no such row exists, the answer is 0.
  auto before = Find(DataManager::GetAchievementGroupList(), &Row::group, group, &Row::level, groupLevel - 1);
  return before ? before->clearVal : 0;
}
Ref<Row> GetLastAchievementGroup(const Row& level) {
  return DataManager::Highest(
      &Row::level, FindAll(DataManager::GetAchievementGroupList(), &Row::achievementType, level.achievementType));
}
Ref<Row> GetCurrentAchievementGroupInfo(const Row& level) {
  return Find(DataManager::GetAchievementGroupList(), &Row::group, level.group,
              [&](auto& row) { return row.uid >= level.uid && IsOpen(row); });
}
bool IsAchievementGroupMaxLevel(const Row& level) {
  // Also true for a group without any rows.
  return !Has(DataManager::GetAchievementGroupList(), &Row::group, level.group,
              [&](auto& row) { return row.level > level.level; });
}
bool IsAchievementGroupClearble(const Row& level) {
  // Compares points only; whether the level was already collected isn't asked here.
  auto row = Find(DataManager::GetAchievementGroupList(), &Row::achievementType, level.achievementType, &Row::level,
                  level.level);
  return row && GetAchievementGroupPoint(level.group) >= row->clearVal;
}
bool IsAchievementGroupRedDot(std::int32_t group) {
  return bool(Tables().AchievementInfo.Find(&Row::group, group, ConfirmClearAchievementInfo));
}

std::vector<std::int64_t> GetAllClearAchievementGroup(const Achievements& levels) {
  OrderedMap<std::int32_t, std::int64_t> highest;
  for (auto& level : levels)
    for (auto& row : LevelsOf(level->achievementType))
      if (ConfirmClearAchievementInfo(*row)) {
        // The uid also yields the achievement's type, which is the key here, so several input
        // levels of one achievement end in one entry.
        auto& uid = highest[ExtendedHelper::GetAchievementType(row->uid)];
        // The largest uid stands for the highest level, so uids must rise with the level. If 101
        // and 102 of one type can be collected, 102 remains.
        uid = std::max(uid, row->uid);
      }
  std::vector<std::int64_t> uids;
  for (auto& [type, uid] : highest) uids.push_back(uid);
  return uids;
}
