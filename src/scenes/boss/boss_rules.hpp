#pragma once
// A fight against a boss for a score: the sides walk up to each other, the clock runs, and the damage that
// the boss takes is counted until the time is over or the party has fallen.
#include "battle/rules.hpp"
#include "scenes/battle/walk_in.hpp"

struct BossFightData {                     // what the display follows
  std::int64_t score = 0;
  float currentTime = 0, limitTime = 0;    // seconds of the fight
  int phase = 0;
};

class BossBattleInfo : public DungeonBattleInfo {
 public:
  BossFightData scoreDungeonData;

  void FrameMove(float delta) final;
  bool IsEndCondition() const override;
  void CheatKill();                        // for tests of the game by hand
  void AddCheatScore(std::int64_t score) { scoreDungeonData.score += score; }

 protected:
  using DungeonBattleInfo::Init;
  void Init(Vec3 start, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy, float seconds);
  void CountDamage(UnitLogic& unit);       // its losses score from now on
  virtual void Begin() {}                  // the fight does
  virtual void Fight(float) {}             // a step of it, after the clock's

  SideRef player, enemyDungeonPlayer;

 private:
  bool isSort = false;
  float sortTimer = 2;                     // until the sides set out
  WalkIn walkIn;
};
