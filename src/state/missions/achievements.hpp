#pragma once
// Achievements come in levels, and what a cleared level is worth adds up to the level of its group. A row is one level;
// a group's own levels are rows as well, told apart by their clear type.
#include "state/missions/mission_progress.hpp"

using Achievements = List<Ref<AchievementInfoScript>>;

// Levels of one achievement
bool IsClearAchievement(const AchievementInfoScript& level);
bool IsAllClearAchievement(const AchievementInfoScript& level);
Ref<AchievementInfoScript> GetLastAchievement(const AchievementInfoScript& level);
// The first that isn't cleared, or none.
Ref<AchievementInfoScript> GetCurrentAchievement(const AchievementInfoScript& level);
Ref<AchievementInfoScript> GetCurrentAchievement(std::int32_t group, std::int64_t mission);
Ref<AchievementInfoScript> GetCurrentAchievementInfo(const AchievementInfoScript& level);  // from this one on
bool ConfirmClearAchievementInfo(const AchievementInfoScript& level);                  // can be collected
Progress ProgressOf(const AchievementInfoScript& level);                               // none when it never began

// Groups
int GetAchievementGroupPoint(std::int32_t group);
int GetAchievementPrevGroupLevelPoint(std::int32_t group, int groupLevel);             // what the level before needed
Ref<AchievementInfoScript> GetLastAchievementGroup(const AchievementInfoScript& level);
Ref<AchievementInfoScript> GetCurrentAchievementGroupInfo(const AchievementInfoScript& level);
bool IsAchievementGroupMaxLevel(const AchievementInfoScript& level);
bool IsAchievementGroupClearble(const AchievementInfoScript& level);
bool IsAchievementGroupRedDot(std::int32_t group);                                     // one can be collected

// The highest level of each achievement that can be collected: asking for it brings those below it, too.
std::vector<std::int64_t> GetAllClearAchievementGroup(const Achievements& levels);
