#pragma once
// Fights that stay in one place: the party comes from the left, its enemies wait on the right. A mode adds what the
// player chose, the enemies with their rules, and what follows the fight.
#include "battle/map/start_position.hpp"
#include "scenes/battle/battle_scene.hpp"

class ArenaSceneBase : public BattleSceneBase {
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
  virtual void Ready() {}                  // everything stands, and the fight is about to begin

  Task<> BuildSides(bool looksLeft = false);  // the enemies' is still empty

  Handle<StartPositionTrigger> startPosition;
  SideRef enemyPlayer;

 private:
  void Start() override { Run(Enter(Load())); }
  Task<> Load();
};
