#pragma once
// The hard tower: a dungeon sends one strong monster after the other, and all of them have to fall in time. The server
// pays for each, and lets the next one come. Runs can be repeated as often as the player has tickets for them.
#include "battle/mode_faces.hpp"
#include "battle/rules.hpp"
#include "scenes/battle/spawning.hpp"
#include "scenes/battle/walk_in.hpp"

void ReturnToHardTower(int dungeonID);     // home, to the map of its dungeons

class RicePotHardBattleInfo final : public DungeonBattleInfo, public IWaveDungeonInfo {
 public:
  using DungeonBattleInfo::Init;
  void Init(int dungeonID, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy);
  void FrameMove(float delta) override;
  bool IsEndCondition() const override;
  void DungeonReset() override;            // on to the next run
  static bool IsRepeat();                  // there is one to come

  int GetRemainWaveTime() const override { return int(std::max(0.f, float(maxWaveTimer) - waveTimer)); }
  int GetCurrentWave() const override { return std::min(maxWave(), waveIndex + 1); }
  int GetMaxWave() const override { return maxWave(); }
  int GetDungeonID() const override { return dungeonID; }
  float GetWavePercent() const override { return std::min(1.f, float(waveIndex + 1) / float(maxWave())); }
  Monsters GetStageRemainMonsterCount() const override { return {spawnEnemy->dieCount, 1}; }
  Vec3 LastKillPosition() const { return lastKillPosition; }

 private:
  int maxWave() const { return int(dungeonWaveInfo.size()); }
  bool IsWaveOver() const;
  Task<> ClearWave();
  Task<> SpawnMonster();
  void EndChain();                         // with this run
  Task<> BeginAgain();
  void WalkIn();

  SideRef player, spawnEnemy;
  std::vector<UnitBaseData> dungeonWaveInfo;
  int dungeonID = 0, waveIndex = 0, maxWaveTimer = 30;
  float waveTimer = 0;                     // of the run
  bool isSendClearPacket = false;          // no wave is on the field, or its end was told
  int turn = 0;                            // of the runs: what began in one ends with it
  Vec3 lastKillPosition;
  ::WalkIn walkIn;
};
