#pragma once
// Popups that list rewards without a show: before a decision, of a content, and with the experience gained.
#include "model/popups/common.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/reward_list.hpp"

// Asks to confirm what was chosen on the screen below, and shows what it brings.
template <class Arg>
class RewardQuestion : public PopupOf<Arg> {
 public:
  Link<Node> materialLayout{this, "materialLayout"};
  Link<Button> okBtn{this, "okBtn"}, cancelBtn{this, "cancelBtn"};
  Link<ZWTMPro> topTitle{this, "topTitle"}, panelDesc{this, "panelDesc"};
  Link<ResourceRewardUI> resultItemImageUI{this, "resultItemImageUI"};
  Link<Label> textRewardTitle{this, "textRewardTitle"}, textOkBtn{this, "textOkBtn"},
      textCancelBtn{this, "textCancelBtn"};

 protected:
  void Start() override;
  void OnClosePopup() override;
  static void Write(const Link<Label>& label, const std::string& text);  // a blank text leaves it as it was drawn

 private:
  bool clickYes_ = false;
};

class PopupSelectReward final : public RewardQuestion<PBSelectReward> {};
class PopupYesNoReward final : public RewardQuestion<PBYesnoReward> {
 public:
  Link<Label> textWarning{this, "textWarning"};

 private:
  void Start() override;
};

class PopupDetailRewardList final : public PopupOf<PBDetailRewardList> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<ResourceRewardScrollView> scrollView{this, "scrollView"};

 private:
  void Start() override;
};

class PopupRewardWithExperience final : public PopupOf<PBRewardWithExperience> {
 public:
  Link<Node> materialLayout{this, "materialLayout"};
  Link<Button> OkBtn{this, "OkBtn"};
  Link<ResourceRewardAdvanceUI> origin{this, "origin"};
  Link<ZWTMPro> expText{this, "expText"};
  Link<CanvasGroup> expTextObjcg{this, "expTextObjcg"};
  Setting<int> firstViewCount{this, "firstViewCount", 8};
  Setting<float> fadeTime{this, "fadeTime", 0.4f};
  Setting<std::string> target{this, "target"};               // the format of the numbers

 private:
  void InitPopupbox(Ref<PopupArg> arg) override;
  void Start() override;
  void AddReward(const ItemData& item, int place, bool inUnits, float fade);
  Task<> RevealRest();
};
