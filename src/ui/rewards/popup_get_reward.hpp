#pragma once
// What an answer of the server has paid out.
#include "model/popups/common.hpp"
#include "ui/rewards/reward_show.hpp"

class PopupBaseGetReward : public RewardShow<PBGetReward> {
 public:
  Link<Button> OkBtn{this, "OkBtn"}, backBtn{this, "backBtn"};
  Link<ZWTMPro> expText{this, "expText"}, titleText{this, "titleText"}, descText{this, "descText"};
  Link<CanvasGroup> expTextObjcg{this, "expTextObjcg"};      // the line of experience
  Setting<float> delayTime{this, "delayTime", 0.5f};         // until a tap beside the button closes it

  std::function<void()> OnAddtionalInit;                     // derived popups add to the row here

 protected:
  void InitPopupbox(Ref<PopupArg> arg) override;
  void Start() override;
  void OnClosePopup() override;

 private:
  std::int64_t AddRewards();                                 // gives the experience among them
  void ShowExperience(std::int64_t gained);
};

class PopupGetReward final : public PopupBaseGetReward { void Start() override; };

// A notice that closes itself, but not before all was seen.
class PopupPushGetReward final : public RewardShow<PBPushGetReward> {
 public:
  Link<ZWTMPro> titleText{this, "titleText"}, subText{this, "subText"}, touchCloseText{this, "touchCloseText"};
  Link<ZWTMPro> timeCloseText{this, "timeCloseText"}, expText{this, "expText"};
  Link<Node> effectObj{this, "effectObj"};
  Link<Button> closeBtn{this, "closeBtn"};

 private:
  void PressBackButton() override { if (close_) Close(); }
  void Start() override;
  void Update() override;
  void OnClosePopup() override;
  Task<> ShowAll();
  void AddRewards();
  float count_ = 5;                                          // seconds that are left
  bool close_ = false;
};

// What equipment was taken apart into: sure results, and cards that chance has filled.
class PopupGetRewardDecomposition final : public RewardShow<PBGetRewardDecomposition> {
 public:
  Link<Button> OkBtn{this, "OkBtn"}, speedBtn{this, "speedBtn"};
  Link<RandomResourceRewardUI> randomOrigin{this, "randomOrigin"};
  Setting<float> randomRewardTime{this, "randomRewardTime", 0.15f};

 private:
  void Start() override;
  Task<> ShowAll();
  std::vector<Handle<RandomResourceRewardUI>> randoms_;
};
