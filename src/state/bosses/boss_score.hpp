#pragma once
// The boss score dungeon.
#include "client.hpp"
#include "state/chosen.hpp"

struct BossScoreFight {
  struct Best {
    std::int64_t score = 0, phase = 0;
  };  // from 0

  Defines::BossScoreDungeonType boss{};
  Best fought, day, week;  // what it brought, and the best before it
};

struct PBBossScoreDungeonReward;

struct BossScoreDungeonInfo : engine::Shared {
  List<Ref<TotalBossScoreDungeonData>> bossScoreDungeonDatas;
  List<Ref<BossRaidWeekScoreAccountData>> rankers;
  List<Ref<BossRaidGuildRankData>> totalServerGuildRanks;
  std::vector<Ref<PBBossScoreDungeonReward>> bossScoreDungeonRewardList;  // last week's, still to be shown

  // Both records become those of the day record's boss.
  void SetData(const Ref<BossRaidDayScoreData>& day, const Ref<BossRaidWeekScoreData>& week);
  Ref<TotalBossScoreDungeonData> GetBossScoreDungeonDatas(Defines::BossScoreDungeonType boss) const;
};

namespace DataManager {

// Phases. Each opens at its floor.
// The seconds of all open phases together
float GetBossScoreLimitTime(Defines::BossScoreDungeonType type, std::int32_t floor);
std::int32_t GetBossScorePhaseLimit(Defines::BossScoreDungeonType type, std::int32_t phase);
Ref<BossScorePhaseInfoScript> GetBossScoreMaxPhaseInfo(Defines::BossScoreDungeonType type, std::int32_t floor);

}  // namespace DataManager
