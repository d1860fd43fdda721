#pragma once
// A boss who can't be beaten grows from phase to phase. Each brings time of its own and makes damage count
// for more; how far the player may go depends on his training. A party's reserve comes in when somebody
// falls.
#include "scenes/boss/boss_rules.hpp"

class BossUnitLogic;

class BossScoreDungeonLocalBattleInfo final : public BossBattleInfo {
 public:
  int maxPhase = 1;  // that the player may fight

  void Init(Vec3 start, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy);
  Shown Show() const override;
  void CheatMonsterDie() override { AddCheatScore(10'000); }
  void CheatHeal();

 private:
  void Begin() override;
  void Fight(float delta) override;
  bool IsTimeUp() const override;
  void FollowPhase();
  void CallReserve();

  Handle<BossUnitLogic> bossUnitLogic;
  bool keepsSlowness = false;  // also when a phase's time is over
};
