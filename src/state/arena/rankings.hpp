#pragma once
// What a score or a place in a ranking earns. And the expedition points of a unit.
#include "client.hpp"

namespace DataManager {

// Arena
Ref<ArenaTierInfoScript> TryGetArenaTierInfo(std::int32_t score, std::int32_t place);
std::int32_t GetArenaTierGroupMaxCount(std::int32_t tierGroup);
std::int64_t GetWorldrankarenapoint(std::int32_t place, Defines::WorldRankArenaTier tier);

// Ranker war: a place outside all ranges belongs to the last one
Ref<AdminWarDailyRewardScript> GetRankerWarDailyRewardScript(std::int32_t place);
Ref<AdminWarPointScript> GetRankerWarPointScript(std::int32_t place);

// Score dungeons
Ref<BossScoreDailyRewardScript> GetBossScoreGetDayReward(std::int64_t score, std::int64_t phase,
                                                         Defines::BossScoreDungeonType boss);
Ref<BossScoreRankingRewardScript> GetBossRankingWeekGetReward(std::int64_t rank);

// Expeditions: units that the bonus group recommends earn more
std::int64_t GetAgitExpeditionUnitPoint(const UnitData& unit, std::int32_t bonusGroup);
bool CheckAgitExpeditionRecomUnit(std::int32_t unitID, std::int32_t bonusGroup);

}  // namespace DataManager
