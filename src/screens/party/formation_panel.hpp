#pragma once
// Formations: what each row of one gains, the list to choose from, and the panel that puts a party into one.
#include "core/request_guard.hpp"
#include "screens/party/party_editor.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/text/zw_tmpro.hpp"

// Panels that take turns at one place. Who can't be seen isn't touched either.
void FadePanel(CanvasGroup& panel, bool shown);

// What one row of a formation gains at a level.
class FomationBuffDesc final : public Component {
 public:
  Link<ZWTMPro> buffText1{this, "buffText1"}, buffText2{this, "buffText2"};
  Setting<Define::EPARTY_FORMATION> formationType{this, "formationType"};
  void Init(int formation, int level);
};

class BattleFormInfoUI final : public Component {
 public:
  Link<ZWTMPro> formNameText{this, "formNameText"}, formLevelText{this, "formLevelText"};
  Link<FomationBuffDesc> buffForward{this, "buffForward"}, buffCenter{this, "buffCenter"},
      buffBackyard{this, "buffBackyard"};
  Link<Node> maxObj{this, "maxObj", Optional};
  void Init(int formation, bool nextLevel);
};

class BattleFormScrollViewItem final : public BaseScrollViewItem<Ref<PartyFormation>> {
 public:
  Link<Image> formImage{this, "formImage"};
  Link<ZWTMPro> nameTxt{this, "nameTxt"}, levelTxt{this, "levelTxt"};
  Link<Node> selectObj{this, "selectObj"}, maxLevelText{this, "maxLevelText"}, lockObj{this, "lockObj"};
  Ref<PartyFormation> info;
  void Init(const Ref<PartyFormation>& formation, int index) override;

 private:
  void Start() override;
};

class BattleFormScrollView final : public BaseScrollView<BattleFormScrollViewItem, Ref<PartyFormation>> {
 public:
  Value<int> selectForm = 1;

 private:
  void Start() override;
  void InitFirstItem(BattleFormScrollViewItem& item) override;
};

class PartyBattleformeInfo final : public Component {
 public:
  Link<Image> formImage{this, "formImage"};
  Link<ZWTMPro> formNameText{this, "formNameText"}, formLevelText{this, "formLevelText"};
  Link<FomationBuffDesc> forwardFomationBuff{this, "forwardFomationBuff"},
      middleFomationBuff{this, "middleFomationBuff"}, backFomationBuff{this, "backFomationBuff"};
  Link<Button> learnBtn{this, "learnBtn"}, enhanceBtn{this, "enhanceBtn"}, applyBtn{this, "applyBtn"},
      closeBtn{this, "closeBtn"};
  Link<CanvasGroup> canvasGroup{this, "canvasGroup"};

  void Init(IPopupPartyManage& editor);
  void SetOnOffUI(bool on);                          // it slides in from the side

 private:
  void Start() override;
  void Show(int formation);
  void ShowApply();
  void ChangeBattleFormation();

  IPopupPartyManage* editor_ = nullptr;
  RequestGuard asked_{applyBtn};
};
