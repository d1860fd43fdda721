#pragma once
// The boss score dungeon.
#include "client.hpp"

struct BossScoreDungeonInfo : engine::Shared {
  List<Ref<TotalBossScoreDungeonData>> bossScoreDungeonDatas;
  List<Ref<BossRaidWeekScoreAccountData>> rankers;
  List<Ref<BossRaidGuildRankData>> totalServerGuildRanks;

  // Of the day record's boss.
  void SetData(const Ref<BossRaidDayScoreData>& day, const Ref<BossRaidWeekScoreData>& week);
  Ref<TotalBossScoreDungeonData> GetBossScoreDungeonDatas(Defines::BossScoreDungeonType boss) const;
};
