#pragma once
// The menu of the training field. Its tabs: the player's own screen, the fight with its panel, the other ways to
// fight, and the roads of revolution. The fight goes on under all of them.
#include "core/main_menu.hpp"
#include "core/request_guard.hpp"
#include "scenes/hub/profile_panel.hpp"
#include "scenes/hub/training_panel.hpp"

class IRevolutionRoad : public Component {   // the panel of the last tab
 public:
  virtual void Init(int unitID) = 0;         // -1: whatever road the player is on
};

class IngameMainMenuUI final : public Component {
 public:
  Link<Toggle> mainToggle{this, "mainToggle"}, afkToggle{this, "afkToggle"}, challengeToggle{this, "challengeToggle"};
  // The tab of the roads: on while it is shown. The player gets there by choosing a road.
  Link<Toggle> revolutionSelect{this, "revolutionSelect"};
  Setting<float> toggleDelay{this, "toggleDelay", 1.5f};     // seconds before the next change

  Link<Node> mainBtnOBJ{this, "mainBtnOBJ"};                 // the buttons of the features
  Link<Button> mainMenuOpenBtn{this, "mainMenuOpenBtn"}, mainMenuCloseBtn{this, "mainMenuCloseBtn"};
  Link<Node> mainMenuBtnObj{this, "mainMenuBtnObj"};         // holds these two
  Link<Node> mainMenuRedDot{this, "mainMenuRedDot"};         // the training's reward is full

  Link<IngameProfileUI> profileUI{this, "profileUI"};
  Link<UIOpenAni> challengeObj{this, "challengeObj"};
  Link<Node> challengeBack{this, "challengeBack"};
  Link<Button> revolutionBtn{this, "revolutionBtn"}, revolutionBackBtn{this, "revolutionBackBtn"};
  Link<UIOpenAni> revolutionBack{this, "revolutionBack"};
  Link<IRevolutionRoad> revolutionObj{this, "revolutionObj", Optional};
  Links<Node> revolutionHideObj{this, "revolutionHideObj"};  // not seen there

  Link<Button> scenarioBtn{this, "scenarioBtn"}, buffBtn{this, "buffBtn"};
  Link<Node> storySelecUI{this, "storySelecUI"};             // the kinds of stories

  // How the training goes
  Link<ZWTMPro> rewardPercentText{this, "rewardPercentText"}, floorText{this, "floorText"};
  Link<Node> bossObj{this, "bossObj"}, bossAutoObj{this, "bossAutoObj"};
  Link<Node> ricePotHardWeeklyBuffObj{this, "ricePotHardWeeklyBuffObj"},
      regionOrTrialWeeklyBuffObj{this, "regionOrTrialWeeklyBuffObj"};
  Links<CanvasGroup> viewmodeBtnList{this, "viewmodeBtnList"};  // fades while the player looks at his unit
  Links<UIOpenAni> entryAniList{this, "entryAniList"};       // come in again when a popup that covered them is gone

  Value<EMainMenu> state;
  void InitAfkTrainingBattleUI(AFKTrainingBattleUI& panel);
  void MainBtnOpen();
  void MainBtnClose();
  void UpdateAFKTrainingInfo();

 private:
  void Start() override;
  void FollowButtons();
  void FollowTutorials();
  void FollowPopups();
  void FollowTraining();

  Toggle& ToggleOf(EMainMenu tab) const;
  void Apply(EMainMenu tab);
  Task<> LockToggles();
  void ShowButtons(bool shown);
  void ShowStories(bool shown);
  void SetWeeklyBuffNotice();
  void ChooseRevolution();
  Task<> ShowCollection();
  bool PressBack();

  Handle<AFKTrainingBattleInfo> training_;                   // none before all is loaded
  RequestGuard asked_{buffBtn};
};
