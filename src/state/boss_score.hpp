#pragma once
// The boss score dungeon.
#include "client.hpp"

struct BossScoreDungeonInfo : engine::Shared {
  List<Ref<TotalBossScoreDungeonData>> bossScoreDungeonDatas;
  List<Ref<BossRaidWeekScoreAccountData>> rankers;
  List<Ref<BossRaidGuildRankData>> totalServerGuildRanks;
};
