#pragma once
// Waves after waves, each a few groups of monsters: the next group comes when the one before is down, or after a while.
// What ends a run, and what happens between the waves, is up to the mode.
#include "battle/mode_faces.hpp"
#include "battle/rules.hpp"
#include "scenes/battle/spawning.hpp"
#include "scenes/battle/walk_in.hpp"

struct WaveGroup {
  int wave = 0;
  bool left = false;                       // of the party
  GameScene::MonsterRows monsters;
};

class WaveBattleInfo : public DungeonBattleInfo, public IWaveDungeonInfo {
 public:
  void FrameMove(float delta) override;
  bool IsEndCondition() const override;

  int GetRemainWaveTime() const override { return int(std::max(0.f, float(maxWaveTimer) - waveTimer)); }
  Monsters GetStageRemainMonsterCount() const override;
  float GetWavePercent() const override { return std::min(1.f, float(wave) / float(maxWave)); }
  int GetMaxWave() const override { return maxWave; }
  int GetCurrentWave() const override { return wave; }
  int GetDungeonID() const override { return dungeonID; }

 protected:
  WaveBattleInfo(int seconds, float distance) : maxWaveTimer(seconds), distance_(distance) {}
  using DungeonBattleInfo::Init;
  // Begins the first wave. Without any wave the run is over at once.
  void Init(int dungeon, int firstWave, std::vector<WaveGroup> groups, DungeonPlayerInfo& own,
            DungeonPlayerInfo& enemy);

  // A step of the fight, unless the mode has something else to do first
  virtual bool Interrupts(float) { return false; }
  virtual void Count(float delta) { waveTimer += delta; }
  virtual float SecondsToNextGroup() const { return 3; }
  virtual bool WaitsForTheLast() const { return true; }      // of a wave, before the next one
  virtual void WaveCleared() {}                              // `wave` still is that one
  virtual void WalkedIn() {}
  virtual Task<bool> BeforeGroup() { co_return true; }       // false: it doesn't come
  virtual void GroupCame() {}
  std::size_t Place(int group) const;                        // of one of the present wave's among all

  SideRef player, spawnEnemy;
  int dungeonID = 0, wave = 1, maxWave = 0;
  int index = 0;                                             // of the group in its wave
  int maxWaveTimer;
  float waveTimer = 0, currentSpawnTimer = 0;

 private:
  int GroupsOf(int wave) const { return int(std::ranges::count(groups_, wave, &WaveGroup::wave)); }
  void ClearWave();
  Task<> SpawnMonster();

  std::vector<WaveGroup> groups_;
  const float distance_;                                     // at which they come
  bool isSpawning_ = false;
  WalkIn walkIn_;
};

// The rows of a dungeon's waves, with the monsters of their groups
template <class Waves, class Monster>
std::vector<WaveGroup> WaveGroupsOf(const Waves* waves, const Table<Monster>& monsters) {
  std::vector<WaveGroup> groups;
  if (waves)
    for (auto& [wave, rows] : *waves)
      for (auto& row : rows)
        groups.push_back(
            {wave, row->Left != 0, GameScene::MonstersOf(monsters.All(&Monster::MonsterGroup, row->MonsterGroup))});
  return groups;
}
