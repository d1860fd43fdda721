#pragma once
// The dungeon of the summer event: one monster after the other, two minutes for all of them, and now and then a box.
#include "battle/rules.hpp"
#include "scenes/battle/walk_in.hpp"
#include "scenes/waves/box_offer.hpp"

class SummerEventBattleInfo final : public DungeonBattleInfo,
                                    public IWaveTime,
                                    public BoxOffer<SummerWaveRandomBoxScript> {
 public:
  Event<int> OnAddTimer;                         // seconds that a box has brought
  Event<> OnAllCleared;                          // told once; the field stays empty then

  void Init(int dungeon, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy);
  void FrameMove(float delta) override;
  bool IsEndCondition() const override;
  void DungeonReset() override;                  // halts, and clears the field

  int GetRemainWaveTime() const override { return int(std::max(0.f, maxWaveTimer - waveTimer)); }
  int GetCurrentWave() const { return std::min(waveIndex, GetMaxWave()); }  // that came last, from 1
  int GetMaxWave() const { return int(waves_.size()); }
  int ClearedWaves() const { return cleared_; }

 private:
  using DungeonBattleInfo::Init;
  void Fight(float delta);
  bool IsWaveDown() const;
  void ClearWave();
  Task<> SpawnMonster();
  void Apply(const BoxEffect& box) override;

  static constexpr float maxWaveTimer = 120;
  std::vector<Ref<SummerDungeonWaveScript>> waves_;
  SideRef player, spawnEnemy;
  WalkIn walkIn_;
  int waveIndex = 0, cleared_ = 0;               // came, and were beaten
  float waveTimer = 0;
  bool isSpawnMonster = false;
  bool useRandomBox = false;                     // the wave that came last offers boxes
};

// Up to three boxes of a group, by weight
List<Ref<SummerWaveRandomBoxScript>> DrawSummerBoxes(int group);
