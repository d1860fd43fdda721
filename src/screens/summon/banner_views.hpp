#pragma once
// What the summon screen shows beside its list: one banner in full, with the draws that it offers.
#include "core/request_guard.hpp"
#include "engine/ui/controls.hpp"
#include "ui/items/featured_item.hpp"
#include "screens/summon/banner_backdrop.hpp"
#include "screens/summon/pick_slots.hpp"
#include "ui/widgets/animations.hpp"
#include "ui/widgets/countdown.hpp"
#include "ui/widgets/web_link.hpp"

class GachaDetailUI : public Component {
 public:
  Link<ZWTMPro> titleText{this, "titleText"}, descText{this, "descText"};
  Link<ResourceIconUI> gacha1CostIcon{this, "gacha1CostIcon"}, gacha10CostIcon{this, "gacha10CostIcon"};
  Link<ZWTMPro> gacha1CostText{this, "gacha1CostText"}, gacha10CostText{this, "gacha10CostText"},
      origin10CostText{this, "origin10CostText"};
  Link<ZWTMPro> discountRateText{this, "discountRateText"};
  Link<Button> gacha1Btn{this, "gacha1Btn"}, gacha10Btn{this, "gacha10Btn"};
  Link<WebLink> BtnProbability{this, "BtnProbability"}, BtnHistory{this, "BtnHistory"};
  Link<ZWTMPro> gachaMileageText{this, "gachaMileageText"};
  Link<Image> progressRect{this, "progressRect"};
  Link<Toggle> gachaMovieSkipBtn{this, "gachaMovieSkipBtn"};
  Link<Button> infoOpenBtn{this, "infoOpenBtn", Optional}, infoCloseBtn{this, "infoCloseBtn", Optional};
  Link<UIOpenAni> infoOpenAni{this, "infoOpenAni", Optional};  // how this banner works

  Event<Ref<GachaInfoScript>, bool> OnSendGacha;             // the player wants to draw; true: once
  virtual void Init(const Ref<GachaInfoScript>& banner);
  static Color PriceColor(std::int64_t costType, std::int64_t price);  // whether the player can pay it

 protected:
  void Start() override;
  virtual void ShowAmounts();                                // what the player has has changed
  Ref<GachaInfoScript> script;
};

// One that ends. When it has, the summon screen closes and says so.
class TimedBannerUI : public GachaDetailUI {
 public:
  Link<ZWTMPro> remainTimerText{this, "remainTimerText"};
  void Init(const Ref<GachaInfoScript>& banner) override;

 private:
  Countdown remaining_{this};
};

// One or two units, or a weapon, come more often.
class GachaPickUpUI final : public TimedBannerUI {
 public:
  Link<GachaQuorvelAnimationUI> backdrop{this, "backdrop"};
  Link<FeaturedItem> featured{this, "featured"}, featuredB{this, "featuredB"};
  void Init(const Ref<GachaInfoScript>& banner) override;
};

// The player chooses what comes more often.
class GachaChoiceUI final : public TimedBannerUI {
 public:
  Link<GachaQuorvelAnimationUI> backdrop{this, "backdrop"};
  Link<FeaturedItem> featured{this, "featured"};
  Link<Node> noneSelectObj{this, "noneSelectObj"};
  Link<ZWTMPro> selectDescText{this, "selectDescText"};
  Link<Button> selectBtn{this, "selectBtn"};
  void Init(const Ref<GachaInfoScript>& banner) override;

 private:
  void Start() override;
  void ShowChoice();
};

// Always there. The summon that can be drawn again until a pair is taken shows here, too.
class GachaAlwaysUI final : public GachaDetailUI {
 public:
  Link<Button> adFree{this, "adFree"};                       // once for an advert
  Link<Node> drawObj{this, "drawObj"}, selectInfoObj{this, "selectInfoObj"};
  Link<Button> selectSummonListBtn{this, "selectSummonListBtn"}, selectSummonBtn{this, "selectSummonBtn"};
  Event<Ref<GachaInfoScript>> OnSendSelectionGacha;
  void Init(const Ref<GachaInfoScript>& banner) override;

 private:
  void Start() override;
  void ShowAmounts() override;
  RequestGuard asked_{adFree};
};

// The ancient of the season, whom the player has chosen, or his weapon. Its mileage buys a reward.
class AncientGachaUI final : public TimedBannerUI {
 public:
  Link<GachaQuorvelAnimationUI> backdrop{this, "backdrop"};
  Link<FeaturedItem> featured{this, "featured"};
  Link<Button> openAncientEventBtn{this, "openAncientEventBtn"}, selectAncientBtn{this, "selectAncientBtn"};
  Link<ResourceIconUI> mileageRewardUI{this, "mileageRewardUI"};
  Link<ZWTMPro> mileageRewardNameTxt{this, "mileageRewardNameTxt"};
  Link<Button> getMileageRewardBtn{this, "getMileageRewardBtn"};
  Link<Node> getMileageRewardEffectObj{this, "getMileageRewardEffectObj"};
  void Init(const Ref<GachaInfoScript>& banner) override;

 private:
  void Start() override;
  void ShowAmounts() override;
  void ShowAncient();
  Task<> ChooseFirst();
  void ClaimReward();
  void OpenAncients();
  RequestGuard asked_{this}, claimed_{getMileageRewardBtn};
};

// Legends are tickets for one of the units or weapons that the player has picked.
class GachaMultiSelectUI final : public GachaDetailUI {
 public:
  Link<Button> selectBtn{this, "selectBtn"};
  Link<Node> gachaObj{this, "gachaObj"};
  Link<EventMultiPreviewScrollView> previewScrollView{this, "previewScrollView"};
  void Init(const Ref<GachaInfoScript>& banner) override;

 private:
  void Start() override;
  void ShowPicks();
};
