#pragma once
// The shop: a row of kinds of goods, a row of tabs for the chosen kind, and below it what the tab sells.
#include "model/popups/shop.hpp"
#include "screens/shop/shop_forms.hpp"
#include "screens/shop/shop_tabs.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/animations.hpp"
#include "ui/widgets/resource_bars.hpp"

std::optional<Defines::MembershipType> MembershipOf(Defines::ShopSubTab tab);

// Which resources are shown above a kind of goods.
struct ResourceBarOfShop {
  Defines::ShopType type{};
  int bar = 0;
  template <class V> void Fields(V& v) { v("type", type); v("bar", bar); }
};

class PopupShop final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Links<ShopMainTab> listMainTab{this, "listMainTab"};
  Links<ShopSubTab> listSubTab{this, "listSubTab"};
  Links<BaseShop> listShop{this, "listShop"};
  Link<Toggle> lockerBoxToggle{this, "lockerBoxToggle"};
  Link<Node> lockerBox{this, "lockerBox"}, shopObj{this, "shopObj"};
  Link<UserResourceBar> userResourceBar{this, "userResourceBar"};
  Setting<std::vector<ResourceBarOfShop>> dicResourceBar{this, "dicResourceBar"};

  static PopupShop* Active();                    // none when it isn't open
  void ShowLockerTab() { lockerBoxToggle->isOn.Set(true); }
  void OnSelectMainTab(Defines::ShopType type);
  void OnSelectSubTab(Defines::ShopSubTab tab);
  void OnSelectSubTabForLimitPackage();          // an offer of the packages has ended

 private:
  using Goods = ShopData::Goods;
  using SubTabs = std::vector<Defines::ShopSubTab>;

  void InitPopupbox(Ref<PopupArg> given) override { arg_ = Ref<PBShopData>(dynamic_cast<PBShopData*>(given.get())); }
  void PressBackButton() override;
  void Awake() override { for (auto& form : listShop) form->node().SetActive(false); }  // until they have their goods
  void Start() override;
  void FillForms();
  Goods GoodsOf(const BaseShop& form) const;
  void MarkTabs(const BaseShop& form, const Goods& goods);
  void HideFirstPurchaseMark();                  // goods that bring twice as much were bought
  void TakeMark(const List<Ref<UserPurchaseInfo>>& purchases);
  void ShowLocker();
  void ShowResources(bool ofSubTab);

  Ref<PBShopData> arg_;                          // none: the packages
  std::vector<Handle<ShopSubTab>> subTabs_;      // those that can be seen at all
  std::map<Defines::ShopType, SubTabs> dicType_;  // the tabs of each kind that sell something
  Defines::ShopType selectMainType_ = Defines::ShopType::Package;
  Defines::ShopSubTab selectSubType_ = Defines::ShopSubTab::EventPackageGoods;
  Handle<BaseShop> currentShop_;
};
