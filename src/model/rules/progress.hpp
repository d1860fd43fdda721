#pragma once
// Achievement ids, guild missions, and numbered progress of god water and revolution roads.
#include "client.hpp"

namespace ExtendedHelper {

// An achievement mission is group x 1,000,000 + index x 10,000 + step; index 0 is the group's own entry.
constexpr std::int32_t GetAchievementType(std::int64_t uid) { return std::int32_t(uid / 10'000); }
constexpr std::int32_t GetAchievementGroup(std::int32_t achievementType) { return achievementType / 100; }
constexpr std::int64_t GetAchievementMission(std::int64_t uid) { return uid % 1'000'000 / 10'000; }
constexpr bool IsAchievementGroupMission(std::int64_t uid) { return GetAchievementMission(uid) == 0; }

// -1 for a mission that isn't counted
std::int64_t GetMissionProgressCount(const GuildInfo& guild, Defines::GuildMissionClearType mission);
std::int64_t GetMissionMyClearCount(const GuildMemberInfo& member, Defines::GuildMissionClearType mission);
std::int64_t GetMissionTotalClearCount(const GuildMemberInfo& member);

std::int32_t GetGodWaterSlotLevel(const GodWaterData& godWater, std::int32_t slot);
Defines::RevolutionRoadClearType GetRevolutionRoadClearType(const RevolutionRoadData& road, std::int32_t index);
// The class that it serves; Max for none.
Defines::EUNIT_CLASS_TYPE GetClassType(Defines::GodWarterEnhanceType type);

}  // namespace ExtendedHelper
