#pragma once
// Pages of packages that pay out step by step after they were bought: day by day, level by level, or with missions.
#include "model/popups/shop.hpp"
#include "screens/shop/package_items.hpp"
#include "ui/lists/copies.hpp"
#include "ui/shop/price_buttons.hpp"

// What a package costs, on one button if it has no limit and on another if it has; or that it was bought. Its members
// are those of the component that owns it.
class PackagePrice {
  Component* const owner_;

 public:
  explicit PackagePrice(Component* owner) : owner_(owner) {}
  Link<Button> buy1Button{owner_, "buy1Button"}, buy2Button{owner_, "buy2Button"};
  Link<ShopBuyButton> buy1btn{owner_, "buy1btn"}, buy2btn{owner_, "buy2btn"};
  Link<Node> buyCompleteObj{owner_, "buyCompleteObj", Optional};
  Link<ZWTMPro> completeText{owner_, "completeText", Optional};

  // A press asks before it buys them; purchase points may have opened them.
  void Init(const Ref<ShopInfo>& goods, std::int64_t packagePoint = 0);
  void Show();

 private:
  Ref<ShopInfo> goods_;
  std::int64_t packagePoint_ = 0;
  bool wired_ = false;
};

class BasePackageShop : public Component {
 public:
  Link<ZWTMPro> titleText{this, "titleText"}, desc1Text{this, "desc1Text", Optional};
  Link<Button> moveShopBtn{this, "moveShopBtn", Optional};
  Link<Image> backGroundImage{this, "backGroundImage", Optional}, backUnitImage{this, "backUnitImage", Optional};
  PackagePrice price{this};

  std::function<void()> onLeave;                             // the player goes to the shop
  virtual void Init(const Ref<ShopInfo>& goods);             // hidden still
  virtual void UpdateUI() = 0;                               // how far the package has paid

 protected:
  void Start() override;
  bool IsBought() const;
  Ref<ShopInfo> Info;
};

class DayRewardPackage final : public BasePackageShop {
 public:
  Link<DayRewardItem> rewardImmediately{this, "rewardImmediately"}, rewardItemOrigin{this, "rewardItemOrigin"};
  Link<DayRewardItem> rewardFinalItemOrigin{this, "rewardFinalItemOrigin"};
  void Init(const Ref<ShopInfo>& goods) override;
  void UpdateUI() override;

 private:
  Copies<DayRewardItem> days_{rewardItemOrigin};
  std::vector<Handle<DayRewardItem>> itemList_;
};
