#pragma once
// The other boss's score mode and its trials of four bosses, which share their tickets.
#include "client.hpp"

struct OtherBossScoreDungeonInfo : engine::Shared {
  Ref<OtherBossScoreData> otherBossScoreData = New<OtherBossScoreData>();
  List<Ref<OtherBossScoreLogData>> logDatas = List<Ref<OtherBossScoreLogData>>::Empty();

  std::int64_t GetRemainTicketCount() const;
};
