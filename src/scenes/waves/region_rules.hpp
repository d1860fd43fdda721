#pragma once
// The waves of a region's floor, with boxes between them. How far they go depends on how much of the tower was won.
#include "scenes/waves/box_offer.hpp"
#include "scenes/waves/wave_rules.hpp"

// Two minutes, which waves and boxes prolong
class SingleRegionFloorBattleInfo : public WaveBattleInfo, public BoxOffer<RegionFloorRandomBoxScript> {
 public:
  SingleRegionFloorBattleInfo() : WaveBattleInfo(120, 4) {}
  virtual void Init(int dungeon, int firstWave, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy);
  bool IsEndCondition() const override { return IsOver() || waveTimer >= float(maxWaveTimer); }

 protected:
  using WaveBattleInfo::Init;
  using Waves = RegionFloorWaveInfoScript;
  bool IsOver() const;                     // also when the tower doesn't reach this wave
  // The row of a group for the present wave; none after its last one
  const Waves* Row(int group) const { return Place(group) < rows_.size() ? rows_[Place(group)].get() : nullptr; }
  const Waves* Row() const { return Row(index); }            // of the present group
  static Boxes DrawFrom(int boxGroup);
  bool Interrupts(float delta) override;
  virtual Boxes NextOffer();               // none: the fight goes on
  virtual void OfferClosed() { offersBox_ = false; }
  void WaveCleared() override { AddTime(Row(0)->WaveClearAddTime); }
  void GroupCame() override { offersBox_ = Row()->OpenRandomBox >= 1; }
  void Apply(const BoxEffect& box) override;
  void AddTime(int seconds);

  std::vector<Ref<Waves>> rows_;
  bool offersBox_ = false;                 // the group that came last does
};

// No clock, but a crowd that may not stay: the next group always comes. It begins at the player's save point, with the
// boxes of the waves before it, and goes on in a fresh scene now and then.
class SingleRegionFloorHardVerBattleInfo final : public SingleRegionFloorBattleInfo {
 public:
  void Init(int dungeon, int savePoint, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy) override;
  bool IsEndCondition() const override { return IsOver() || currentTimerOverTimer >= waveMaxMonsterTimer; }

  int GetRemainWaveTime() const override { return int(std::max(0.f, SecondsToNextGroup() - currentSpawnTimer)); }
  int GetTimerOverTime() const override { return int(std::max(0.f, waveMaxMonsterTimer - currentTimerOverTimer)); }
  Monsters GetStageRemainMonsterCount() const override { return {monsterCnt, waveMaxMonster}; }
  int GetStartApplyBuffCount() const override { return int(owedBoxes_.size()); }
  bool CheckSavePointStart() const override { return GetRandomBoxHistory().size() < owedBoxes_.size(); }
  bool GetSelectAutoBuff() const override { return CheckSavePointStart() && autoSelectBuff; }
  void SetSelectAutoBuff(bool on) override { autoSelectBuff = on; }

 private:
  void Count(float delta) override;
  float SecondsToNextGroup() const override { return Row() ? float(Row()->spawnTimer) : 0; }
  bool WaitsForTheLast() const override { return false; }
  void WaveCleared() override {}
  void WalkedIn() override;
  Task<bool> BeforeGroup() override;
  Boxes NextOffer() override;

  std::vector<int> owedBoxes_;             // their groups
  bool autoSelectBuff = false, isReStart = false;
  int startWave = 0, monsterCnt = 0, waveMaxMonster = 0;
  float waveMaxMonsterTimer = 0, currentTimerOverTimer = 0;  // seconds in which there are too many
};
