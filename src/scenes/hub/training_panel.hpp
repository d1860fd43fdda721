#pragma once
// The training field's own panel: where the party fights, what it has earned meanwhile, and the boss of the
// floor, whom the player challenges himself or lets the party challenge as soon as it has reached him.
#include "engine/ui/controls.hpp"
#include "scenes/battle/afk_training_rules.hpp"
#include "ui/text/zw_tmpro.hpp"

class AFKTrainingBattleUI final : public Component {
 public:
  Link<ZWTMPro> floor{this, "floor"}, chapter{this, "chapter"}, monsterCount{this, "monsterCount"};
  Link<Image> stageProgress{this, "stageProgress"};
  Link<Image> zub{this, "zub"};                              // walks along the stages of the floor: AFKProgressZubUI
  Setting<Color> normalColor{this, "normalColor", {1, 1, 1, 1}}, specialColor{this, "specialColor", {1, 1, 1, 1}};

  Link<Button> timeRewardBtn{this, "timeRewardBtn"};
  Link<ZWTMPro> rewardTick{this, "rewardTick"};
  Link<Image> rewardTickProgress{this, "rewardTickProgress"};  // empties as rewards gather
  Setting<float> fCorrectionValue{this, "fCorrectionValue", 0.25f};  // the least that is seen of them
  Link<Node> touch1{this, "touch1"};
  Link<Node> rewardEffect1{this, "rewardEffect1"}, rewardEffect2{this, "rewardEffect2"},
      rewardEffect3{this, "rewardEffect3"};

  Link<Button> bossBtnNormal{this, "bossBtnNormal"}, bossBtnSpecial{this, "bossBtnSpecial"};
  Link<Node> lastFloorObj{this, "lastFloorObj"};             // stands in their place
  Link<Node> bossTimerObj{this, "bossTimerObj"};
  Link<ZWTMPro> bossTimer{this, "bossTimer"}, redbossTimer{this, "redbossTimer"};
  Link<Node> bossDirectToggleObj{this, "bossDirectToggleObj"};
  Link<Toggle> bossDirecttoggle{this, "bossDirecttoggle"};
  Link<Button> blockClickAutoChallengeBtn{this, "blockClickAutoChallengeBtn"};  // lies over the toggle

  Link<Button> afkFloorOpenBtn1{this, "afkFloorOpenBtn1"}, afkFloorOpenBtn2{this, "afkFloorOpenBtn2"};
  Link<Node> specialRewardObj{this, "specialRewardObj"};
  Link<Image> specialRewardImage{this, "specialRewardImage"};
  Link<Node> weeklyBuffObj{this, "weeklyBuffObj"};
  // The party's strip; against a boss the one from which the player orders skills
  Link<Node> ingamePartyInfo{this, "ingamePartyInfo"}, bossPartyInfo{this, "bossPartyInfo"};

  static std::int64_t TotalTick();                           // minutes in which rewards gather
  bool IsBossBtnActive() const;
  void UpdateUI();

 private:
  void Awake() override;
  void Start() override;
  void Update() override;
  void Loaded();

  void ShowRewards();
  void UpdateFloorInfo();
  void ShowBossTime();

  void HideBossBtns();
  void BossBtnClick();
  void EnterBoss();
  void ToggleDirectBoss(bool on);
  void CheckAutoChallenge();                 // switches it off where the floor or the player's level forbids it
  void TellWhyBlocked() const;
  void FloorAdvanced();
  Task<> UnlockAutoChallenge();
  void AlertOfBoss();

  Handle<AFKTrainingBattleInfo> afkTrainingBattleInfo;       // none before all is loaded
  int prefloor = 0, prevStage = 0;
  bool bossReady_ = false;
  bool ricePotTutorial = true;                               // rewards and boss wait for a tutorial
};
