#pragma once
// The boss of an area in the data world: two minutes, in which he grows by the clock and damage counts for
// more and more. The areas that the player and his guild hold help the party.
#include "scenes/boss/boss_rules.hpp"

class DataWorldDungeonLocalBattleinfo final : public BossBattleInfo {
 public:
  using Areas = List<Ref<DataWorldAreaInfoScript>>;
  Ref<DataWorldAreaInfoScript> area;

  void Init(Vec3 start, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy, Ref<DataWorldAreaInfoScript> attacked,
            Areas held);
  Shown Show() const override { return {.phase = scoreDungeonData.phase + 1, .rate = *scoreDungeonData.scoreRate}; }

 private:
  void Begin() override;
  void Fight(float delta) override;
  void EnterPhase(int phase);

  Areas held_;
  Ref<DataWorldAreaPhaseInfoScript> phase_;  // none after the last one
};
