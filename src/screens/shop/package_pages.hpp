#pragma once
// Pages of packages that pay out step by step after they were bought: day by day, level by level, or with missions.
#include "model/popups/shop.hpp"
#include "screens/shop/package_items.hpp"
#include "ui/lists/copies.hpp"
#include "ui/shop/price_buttons.hpp"

class BasePackageShop : public Component {
 public:
  Link<ZWTMPro> titleText{this, "titleText"}, desc1Text{this, "desc1Text", Optional};
  Link<Node> buyCompleteObj{this, "buyCompleteObj", Optional};
  Link<ZWTMPro> completeText{this, "completeText", Optional};
  Link<Button> moveShopBtn{this, "moveShopBtn", Optional};
  Link<Image> backGroundImage{this, "backGroundImage", Optional}, backUnitImage{this, "backUnitImage", Optional};
  Link<Button> buy1Button{this, "buy1Button"}, buy2Button{this, "buy2Button"};
  Link<ShopBuyButton> buy1btn{this, "buy1btn"}, buy2btn{this, "buy2btn"};  // without a limit, and with one

  std::function<void()> onLeave;                             // the player goes to the shop
  virtual void Init(const Ref<ShopInfo>& goods);             // hidden still
  virtual void UpdateUI() = 0;                               // how far the package has paid

 protected:
  void Start() override;
  virtual void SetPrice();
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
  void Start() override;
  Copies<DayRewardItem> days_{rewardItemOrigin};
  std::vector<Handle<DayRewardItem>> itemList_;
};

// Opens the popup that asks before such a package is bought.
void AskPackagePurchase(std::int64_t shopUID);
// Shows the price, or that the goods were bought; which of the two buttons it is depends on whether they have a limit.
void ShowPackagePrice(const ShopInfo& goods, ShopBuyButton& unlimited, ShopBuyButton& limited, const Link<Node>& complete, const Link<ZWTMPro>& completeText);
