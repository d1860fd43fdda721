#pragma once
// The terms that a player agrees to before the first start, and the consent to advertising messages.
#include "core/managers.hpp"
#include "engine/ui/widgets.hpp"

enum class TermsType { Service, Privacy, DayPush, NightPush };
const char* TermString(TermsType type);            // the preference that holds the answer

class TermItem final : public Component {
 public:
  Link<Label> titleText{this, "titleText"};
  Link<Toggle> checkToggle{this, "checkToggle"};
  Link<Button> linkBtn{this, "linkBtn"};
  Setting<int> titleStringID{this, "titleStringID"};
  Setting<std::string> strLinkUrl{this, "strLinkUrl"};       // Korean
  Setting<std::string> strLinkUrlEng{this, "strLinkUrlEng"};
  Setting<std::string> strLinkUrlFr{this, "strLinkUrlFr"};
  Setting<TermsType> termsType{this, "termsType"};
  Setting<bool> bRequire{this, "bRequire"};

  bool IsPush() const { return termsType == TermsType::DayPush || termsType == TermsType::NightPush; }
  bool GetTermStatusCheck() const { return !bRequire || checkToggle->isOn; }
  void SetTermItemAgreement(bool all);                       // stores the answer; with `all`, yes

 private:
  void Start() override;
};

class TermsUI final : public Component {
 public:
  Links<TermItem> termItemList{this, "termItemList"};
  Link<Label> titleText{this, "titleText"};
  Link<Label> descText{this, "descText"};
  Link<Label> startText{this, "startText"};
  Link<Label> autoAgreementText{this, "autoAgreementText"};
  Link<Label> exitText{this, "exitText"};
  Link<Button> startBtn{this, "startBtn"};
  Link<Button> autoAgreementBtn{this, "autoAgreementBtn"};
  Link<Button> gameQuitBtn{this, "gameQuitBtn"};
  Link<Button> gameExitBtn{this, "gameExitBtn", Optional};
  bool bTermComplete = false;

  // Which panel a start needs, if any
  static bool CheckTermOpenCondition();
  static bool CheckPushTermOpenCondition();
  static bool CheckAOSNewPushTermOpenCondition();
  static bool IsOverAndroidSDK33();
  void Show(bool onlyPush);

 private:
  void Start() override;
  void UpdateUI();                                           // the start button waits for the required boxes
  Task<> SetTermAgreement(bool all);
  bool push_ = false;
};
