#pragma once
// A fight against a boss for a score: the sides walk up to each other, the clock runs, and the damage that
// the boss takes is counted until the time is over, the party has fallen or the player stops.
#include "battle/mode_faces.hpp"
#include "battle/rules.hpp"
#include "scenes/battle/walk_in.hpp"

struct BossFightData {
  std::int64_t score = 0;
  float scoreRate = 1;                     // of the damage
  float currentTime = 0, limitTime = 0;    // seconds of the fight
  int phase = 0;
};

class BossBattleInfo : public DungeonBattleInfo, public IStoppable {
 public:
  BossFightData scoreDungeonData;
  bool endsWithBoss = false;               // he can be beaten: his hit points are seen

  // What the display tells besides score and time; 0 or none: this fight has none of it
  struct Shown { int phase = 0, phases = 0; float rate = 0; std::optional<std::int64_t> toNextPhase; };
  virtual Shown Show() const { return {}; }

  void FrameMove(float delta) final;
  bool IsEndCondition() const override;
  void SetStop() override { isStop = true; }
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
  bool isSort = false, isStop = false;
  float sortTimer = 2;                     // until the sides set out
  WalkIn walkIn;
};
