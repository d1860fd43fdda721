#pragma once
// A fight against a boss for a score: the sides walk up to each other, the clock runs, and the damage that
// the boss takes is counted until the time is over, the party has fallen or the player stops.
#include "battle/mode_faces.hpp"
#include "battle/rules.hpp"
#include "scenes/battle/walk_in.hpp"

struct BossFightData {
  std::int64_t score = 0;
  std::optional<float> scoreRate;          // of the damage; none: each point is one
  float currentTime = 0, limitTime = 0;    // seconds of the fight
  int phase = 0;
};

struct BossApproach {                      // how the sides meet
  float halfGap = 5, forward = 2;          // how far from the start they stand, and what they come towards each other
  float wait = 2, rest = 2;                // seconds until they set out, and once they stand
  bool atOnce = false;                     // the step in which they set out counts for the walk
};

class BossBattleInfo : public DungeonBattleInfo, public IStoppable {
 public:
  BossFightData scoreDungeonData;
  bool endsWithBoss = false;               // he can be beaten: his hit points are seen

  UnitRef boss;                            // whose shields are seen

  // What the display tells besides score and time; 0 or none: this fight has none of it
  struct Shown {
    int phase = 0, phases = 0;
    int wave = 0, waves = 0;
    float rate = 0;
    std::optional<std::int64_t> toNextPhase;
    int added = 0;                         // seconds that this phase has brought
    bool changing = false;                 // its time is over, and the next hasn't begun
    bool scored = true;                    // damage counts
  };
  virtual Shown Show() const { return {}; }

  void FrameMove(float delta) final;
  bool IsEndCondition() const override;
  bool IsOver() const { return IsBattleEnd() || battleStat.Get() == EBATTLE_STATE::STOP; }  // or was given up
  void SetStop() override { isStop = true; }
  void CheatKill();                        // for tests of the game by hand
  void AddCheatScore(std::int64_t score) { scoreDungeonData.score += score; }

 protected:
  using DungeonBattleInfo::Init;
  void Init(Vec3 start, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy, float seconds, BossApproach approach = {});
  void CountDamage(UnitLogic& unit);       // its losses score from now on
  virtual void Begin() {}                  // the fight does
  virtual void Fight(float) {}             // a step of it, after the clock's
  virtual bool IsBeaten() const { return enemyDungeonPlayer->IsAllDie(); }  // a boss who can be
  virtual bool IsTimeUp() const { return scoreDungeonData.currentTime >= scoreDungeonData.limitTime; }

  bool overruns = false;                   // the clock goes on beyond its limit

  SideRef player, enemyDungeonPlayer;

 private:
  bool isSort = false, isStop = false;
  BossApproach approach_;
  WalkIn walkIn;
};
