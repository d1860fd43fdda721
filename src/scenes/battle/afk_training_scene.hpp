#pragma once
// The training field: where the player arrives after signing in and returns to from every other mode. The
// party trains there by itself, while menus and popups stand over the fight.
#include "battle/map/start_position.hpp"
#include "scenes/battle/afk_training_rules.hpp"
#include "scenes/battle/battle_scene.hpp"
#include "scenes/hub/main_menu.hpp"
#include "scenes/tutorial/check_popup_tutorial.hpp"

class AFKTrainingSceneInit final : public BattleSceneBase {
 public:
  AFKTrainingSceneInit();
  Link<Node> safeArea{this, "safeArea"};       // holds all that stands over it
  Link<IngameMainMenuUI> mainMenuUI{this, "mainMenuUI"};
  // Shown once: with the first legendary ignition weapon, when the hard story opens, on the player's own screen
  Link<CheckPopupTutorial> ignitionWeaponOnOffTutorial{this, "ignitionWeaponOnOffTutorial"};
  Link<CheckPopupTutorial> storyHardOpenTutorial{this, "storyHardOpenTutorial"},
      mainTabTutorial{this, "mainTabTutorial"};

  bool IsChangeParty() override;               // not while a boss is fought
  bool IsNotBattle() override { return true; }
  void SetLockChangeParty(bool closed) override;  // the party editor opens, or was closed

 private:
  void Start() override;
  void OnDestroy() override;
  void FollowPartyChanges();
  Task<> Loading();
  Task<bool> EnterTraining();
  Task<> LoadDisplay();
  Task<> BuildBattle();
  void OfferTutorials();
  Handle<IdleBattleTrigger> start_;
  Task<> CheckReservationAction();
  AFKTrainingBattleInfo* Rules() const { return dynamic_cast<AFKTrainingBattleInfo*>(BattleInfo.get()); }
};
