#pragma once
// After a fight against a boss: who fought and what it has brought, then the player's choice whether it
// counts. A mode adds its own rewards and its request.
#include "ui/popup/popup_base.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/animations.hpp"
#include "ui/widgets/unit_profile.hpp"

void OpensDamageTable(const Link<Button>& button, Component* popup);  // who dealt how much

class FoughtParty : public PopupBase {
 public:
  Link<ResourceProfileUI> profileImage1{this, "profileImage1"}, profileImage2{this, "profileImage2"},
      profileImage3{this, "profileImage3"}, profileImage4{this, "profileImage4"},
      profileImage5{this, "profileImage5"}, profileImage6{this, "profileImage6", Optional};
  Link<UIOpenAni> bottomObj{this, "bottomObj"};
  Link<Button> damageBtn{this, "damageBtn", Optional};
  Setting<float> infoDelay{this, "infoDelay", 1.3f};

 protected:
  Task<> ShowParty(Defines::PartyType party);  // ends when what the fight has brought comes in
};

class BossResult : public FoughtParty {
 public:
  Link<ZWTMPro> bossNameText{this, "bossNameText"}, scoreText{this, "scoreText"};
  Link<Button> confirm{this, "confirm"};  // leads to the choice

 protected:
  void Show(Defines::PartyType party, std::int64_t score);
};

class BossResultSelect : public PopupBase {
 public:
  Link<ZWTMPro> scoreText{this, "scoreText"};
  Link<Button> recordBtn{this, "recordBtn"}, cancelBtn{this, "cancelBtn"};
  Setting<float> waitTime{this, "waitTime", 2};

  void PressBackButton() override {}  // it has to be answered

 protected:
  void Show(std::int64_t score);
  virtual Task<> End(bool save) = 0;   // as the player has chosen
  static void Tell(bool wished, bool saved, float seconds);

 private:
  void Choose(bool save);
  bool chosen_ = false;
};
