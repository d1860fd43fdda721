#pragma once
// The training field: where the player arrives after signing in and returns to from every other mode. The
// party trains there by itself, while menus and popups stand over the fight.
#include "scenes/battle/afk_training_rules.hpp"
#include "scenes/battle/battle_scene.hpp"

class AFKTrainingSceneInit final : public BattleSceneBase {
 public:
  AFKTrainingSceneInit();
  Link<Node> startPoint{this, "startPoint"};   // the middle of the battle

  bool IsChangeParty() override;               // not while a boss is fought
  bool IsNotBattle() override { return true; }
  void SetLockChangeParty(bool closed) override;  // the party editor opens, or was closed

 private:
  void Start() override;
  void OnDestroy() override;
  void FollowPartyChanges();
  Task<> Loading();
  Task<bool> EnterTraining();
  Task<> BuildBattle();
  Task<> CheckReservationAction();
  AFKTrainingBattleInfo* Rules() const { return dynamic_cast<AFKTrainingBattleInfo*>(BattleInfo.get()); }
};
