#pragma once
// Rankings: who leads them, and what a score or a place earns.
#include "client.hpp"

struct TopRankings : engine::Shared {
  Ref<AccountSimpleData> myRanker;
  List<Ref<AccountSimpleData>> ranker;
  Ref<GuildSimpleData> myGuildRanker;
  List<Ref<GuildSimpleData>> guildRanker;
};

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

// Other rankings
List<Ref<ArenaInfoScript>> GetArenaInfoScriptListByRank(Defines::WorldRankArenaTier tier, std::int32_t rank);
Ref<RankingRewardScript> GetRankingStat(Defines::RankPageType type, std::int32_t rank);

}  // namespace DataManager
