#pragma once
// The fights against one boss for a score: the party comes from the left, the boss waits on the right. A mode
// adds what the player chose, the boss with its rules, and what becomes of the score.
#include "battle/map/start_position.hpp"
#include "scenes/battle/battle_scene.hpp"

class BossSceneBase : public BattleSceneBase {
 public:
  bool IsChangeParty() override { return true; }
  bool IsNotBattle() override { return true; }
  void SetLockChangeParty(bool) override {}

 protected:
  using BattleSceneBase::BattleSceneBase;

  struct Fight {
    std::string map;
    Defines::PartyType party{};
  };
  virtual Fight Choice() = 0;              // what the lobby has left, asked first of all
  virtual Task<> BuildBattle() = 0;        // makes the rules, then the sides, and joins them
  virtual void Report() = 0;               // the score, at the end

  Task<> BuildSides();                     // the boss's is still empty
  Task<> SpawnBoss(UnitBaseData boss);     // into it

  Handle<StartPositionTrigger> startPosition;
  SideRef enemyPlayer;

 private:
  void Start() override { Run(Enter(Load())); }
  Task<> Load();
};
