#pragma once
// The waves of the seasonal training: five minutes for each.
#include "scenes/waves/wave_rules.hpp"

class SeasonAFKTrainingBattleInfo final : public WaveBattleInfo {
 public:
  SeasonAFKTrainingBattleInfo() : WaveBattleInfo(300, 7) {}
  void Init(int dungeon, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy);
  bool IsEndCondition() const override { return WaveBattleInfo::IsEndCondition() || waveTimer >= float(maxWaveTimer); }

 private:
  void WaveCleared() override { waveTimer = 0; }
};
