#pragma once
// Goods as the shop's lists show them: picture, contents, labels, price, and why they can't be bought.
#include "ui/lists/base_scroll_view.hpp"
#include "ui/lists/copies.hpp"
#include "ui/shop/price_buttons.hpp"
#include "ui/widgets/countdown.hpp"

class GoodsEventIcon final : public Component {
 public:
  Setting<Defines::ShopGoodsEvent> type{this, "label"};
  Link<ZWTMPro> titleText{this, "titleText"};
  void SetTitle(int stringID) { if (stringID) titleText->SetStringID(stringID); }
};

class BaseProduct : public Component {
 public:
  Links<GoodsEventIcon> eventIconList{this, "eventIconList"};
  Link<Button> purchaseBtn{this, "purchaseBtn"};
  Link<ZWTMPro> nameText{this, "nameText"};
  Link<Button> infoBtn{this, "infoBtn", Optional};           // tells of the pieces of legendary companions
  Link<Image> productImage{this, "productImage"}, relayImage{this, "relayImage", Optional};
  Link<ZWTMPro> relayText{this, "relayText", Optional};
  Link<Node> timeObj{this, "timeObj", Optional}, lockObj{this, "lockObj"};
  Link<ZWTMPro> remainTimeText{this, "remainTimeText", Optional}, lockText{this, "lockText"};
  // Buy goods without a limit, goods with one, and goods that an advert pays for.
  Link<ShopBuyButton> buy1btn{this, "buy1btn"}, buy2btn{this, "buy2btn"}, buy3btn{this, "buy3btn", Optional};
  Setting<int> limitRemainTime{this, "limitRemainTime", 2200};  // what ends in this year or later shows no countdown

  virtual void Init(const Ref<ShopInfo>& goods) = 0;

 protected:
  void Awake() override;
  bool Take(const Ref<ShopInfo>& goods);                     // false: there is nothing to show
  void ShowPicture(std::string bundle, std::string sprite);
  virtual void SetProduct();
  void SetGoodsLock();
  void SetTimeLimitPackage();
  virtual void OnPurchase();                                 // asks in a popup before anything is bought

  Ref<ShopInfo> Info;
  Ref<ShopInfoScript> script;                                // how the goods are shown, if they have a row

 private:
  void Press();
  void SetLabel();
  void SetRelayPackage();
  void SetInfoButton();
  void SetPrice();
};

// Basic goods: a number of one thing.
class GoodsProductForm1 : public BaseProduct {
 public:
  Link<ZWTMPro> rewardCountText{this, "rewardCountText"};
  void Init(const Ref<ShopInfo>& goods) override;
};

// A package: the list of what is in it, and a glow when it is new, recommended or about to end.
class GoodsProductForm2 final : public BaseProduct {
 public:
  Link<ProductReward> productRewardOrigin{this, "productRewardOrigin"};
  Link<Node> contentObj{this, "contentObj", Optional};
  Link<Node> effectPeriod{this, "effectPeriod", Optional},
      effectPeriodAlmostEnd{this, "effectPeriodAlmostEnd", Optional};
  Link<Node> effectRecommand{this, "effectRecommand", Optional};
  Setting<int> Periodeffect{this, "Periodeffect", 24};       // it is about to end in so many hours

  void Init(const Ref<ShopInfo>& goods) override;

 private:
  void SetProduct() override;
  void CountDown();
  Task<> ShowPackage();
  Copies<ProductReward> rewards_{productRewardOrigin};
  Countdown countdown_{this, Define::TimeType::UTC};
};

// Goods that bring twice as much the first time, and those of the world boss.
class GoodsProductForm3 final : public BaseProduct {
 public:
  Link<ZWTMPro> rewardCountText{this, "rewardCountText"}, doubleText{this, "doubleText", Optional};
  Link<Node> crystalDoubleReward{this, "crystalDoubleReward", Optional},
      nameHuntSpecial{this, "nameHuntSpecial", Optional};
  Link<Button> worldBossRewardInfo{this, "worldBossRewardInfo", Optional};

  void Init(const Ref<ShopInfo>& goods) override;

 private:
  void Awake() override;
  void OnPurchase() override;
  bool isDoubleReward_ = false;
};

// A list of goods; each item holds the kind of cell that shows them.
class ProductScrollViewItem final : public BaseScrollViewItem<Ref<ShopInfo>> {
 public:
  void Init(const Ref<ShopInfo>& goods, int) override;
};
class ProductScrollView final : public BaseRemindScrollView<ProductScrollViewItem, Ref<ShopInfo>> {};
