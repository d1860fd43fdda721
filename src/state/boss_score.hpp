/*
 * Keeps the score records of the bosses beside the player and guild rankings. A day record and its
 * week record are handed over together.
 */
#pragma once
// The boss score dungeon.
#include "client.hpp"

struct BossScoreDungeonInfo : engine::Shared {
  List<Ref<TotalBossScoreDungeonData>> bossScoreDungeonDatas;
  List<Ref<BossRaidWeekScoreAccountData>> rankers;
  List<Ref<BossRaidGuildRankData>> totalServerGuildRanks;

  void SetData(const Ref<BossRaidDayScoreData>& day,
               const Ref<BossRaidWeekScoreData>& week);  // of the day record's boss
  Ref<TotalBossScoreDungeonData> GetBossScoreDungeonDatas(Defines::BossScoreDungeonType boss) const;
};
