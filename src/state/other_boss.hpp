#pragma once
// Bosses of the other world: one player opens a boss, others attack it while it lasts. A boss is known
// by who opened it and by how many that player had opened before.
#include "client.hpp"

struct OtherBossInfo : engine::Shared {
  using Bosses = List<Ref<OtherBossDungeonInfo>>;
  using Attackers = List<Ref<OtherBossDungeonUserDataRanking>>;

  Bosses myDungeonDatas = Bosses::Empty();             // the player's own and those of others
  Attackers userRankingDataList = Attackers::Empty();
  Ref<OtherBossDungeonReward> dailyRewardData = New<OtherBossDungeonReward>();
};
