/*
 * Runs the shop popup: goods are sorted into forms, and the chosen tabs decide which form is seen.
 * FillForms gives each form its goods and notes in dicType_ which sub tabs belong to a main tab.
 * OnSelectMainTab reads that map, shows the fitting sub tabs and selects one, and OnSelectSubTab
 * then swaps the form kept in currentShop_. The forms therefore have to be filled before the first
 * tab is selected. Later answers of the server fill them again or change the mark for first
 * purchases.
 */
#include "screens/shop/popup_shop.hpp"

#include "core/device_manager.hpp"
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "model/lists.hpp"
#include "model/popups/common.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/purchasing.hpp"
#include "state/user_info.hpp"
#include "ui/popup/popup_stack.hpp"

using namespace Defines;
using Tab = Defines::ShopSubTab;
using Define::EPOPUP_TYPE, Define::GoodsOpenError;

constexpr int ShopTitle = 23836, StoreClosed = 29061;

// Empty for a tab that sells no membership; FillForms uses that to leave other forms unchecked.
std::optional<MembershipType> MembershipOf(Tab tab) {
  switch (tab) {
    case Tab::MembershipDaskoGoods: return MembershipType::Dasko;
    case Tab::MembershipMireloGoods: return MembershipType::Mirelo;
    case Tab::MembershipVessmiraGoods: return MembershipType::Vessmira;
    default: return {};
  }
}

PopupShop* PopupShop::Active() {
  return dynamic_cast<PopupShop*>(Managers::Get<PopupStack>().GetActivePopupBox(EPOPUP_TYPE::PopupShop));
}

void PopupShop::PressBackButton() {
  if (arg_ && arg_->OnClose) arg_->OnClose();
  Close();
}

void PopupShop::Start() {
  closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
  SendUntilAnswered(GetWorldBossDungeonRankingDataReq());  // the limits of some goods hang on the player's place
  auto& events = Managers::Server().Events();
  // The answer may come after the player has moved on, so only a name hunt form that is on view is
  // drawn again; it reads the current form at that moment.
  events.OnGetWorldBossDungeonRankingDataAck.Subscribe(this, [this](auto&&...) {
    if (currentShop_ && currentShop_->subType == Tab::NameHuntCoinInGameGoods) currentShop_->UpdateUI();
  });
  events.OnGetShopInfoAck.Subscribe(this, [this](bool) { FillForms(); });  // a new week sells other things
  events.OnBuyShopItemAck.Subscribe(this, [this](const Ref<UserPurchaseInfo>& purchase) { TakeMark({purchase}); });
  events.OnCashPurchaseRewardAck.Subscribe(
      this, [this](const Ref<ShopBuyData>& bought) { TakeMark(bought->UserPurchaseInfos); });
  Managers::Purchasing().OnShowLocker.Subscribe(this, [this] { ShowLockerTab(); });
  lockerBoxToggle->isOn.Changed().Subscribe(this, [this](bool on) { if (on) ShowLocker(); });
  for (auto& tab : listMainTab)
    if (!Shop().GetShopTabPackageCount(tab->type)) tab->node().SetActive(false);
  // Filled before FillForms, because MarkTabs may take a tab out of this list.
  subTabs_.assign(listSubTab.begin(), listSubTab.end());
  FillForms();
  // The inner tab refers to the widget itself, not to the loop variable, which is gone when the
  // callback runs. The callbacks must be set before Select is called below.
  for (auto& tab : listMainTab) tab->onSelect = [this, &tab = *tab] { OnSelectMainTab(tab.type); };
  for (auto& tab : listSubTab) tab->onSelect = [this, &tab = *tab] { OnSelectSubTab(tab.type); };

  // Without an argument the initial value of selectMainType_ decides, which is Package. If no main
  // tab of that kind exists, the kind is still opened directly, but only when no argument was
  // given.
  auto wanted = arg_ ? arg_->selectMainType : selectMainType_;
  auto tab = std::ranges::find_if(listMainTab, [&](auto& one) { return one->type == wanted; });
  if (tab != listMainTab.end()) (*tab)->Select();
  else if (!arg_) OnSelectMainTab(wanted);

  auto market = Managers::Device().MartketType();
  // Only the two mobile markets need purchasing to be ready. The notice is laid over the shop, and
  // Start goes on after it.
  if ((market == MarketType::AOS || market == MarketType::IOS) && !Managers::Purchasing().IsInitialized()) {
    auto closed = New<PBConfirm>();
    closed->strTitleID = ShopTitle;
    closed->strDesc = Managers::String().GetString(StoreClosed);
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupConfirm, closed);
  }
  Shop().CheckAndSendLimitPackageThatUserDidntReceive(true);
  // Comes after the tab selection, since OnSelectMainTab hides the locker again.
  if (arg_ && arg_->ShowLockerTab) ShowLockerTab();
}

// What each form sells ---------------------------------------------------------------------------

void PopupShop::FillForms() {
  for (auto& form : listShop) {
    auto goods = GoodsOf(*form);
    // A skipped form isn't entered in dicType_ by this pass, so its sub tab isn't offered on its
    // account.
    if (form->subType == Tab::FirstPaymentGoods && goods.empty()) continue;
    if (auto membership = MembershipOf(form->subType); membership && !Shop().GetMonthlyMembershipShopInfo(*membership))
      continue;
    MarkTabs(*form, goods);
    form->Init(goods);
    auto& tabs = dicType_[form->mainType];
    // FillForms runs again with each shop answer while dicType_ is kept, so a tab is added only if
    // it isn't there yet.
    if (std::ranges::find(tabs, form->subType.value) == tabs.end()) tabs.push_back(form->subType);
  }
}
// The first payment form has at most one piece of goods, from its own source. Other forms filter
// the whole shop list by sub tab and kind, and sort it by ShopIndex.
PopupShop::Goods PopupShop::GoodsOf(const BaseShop& form) const {
  if (form.subType == Tab::FirstPaymentGoods) {
    auto goods = Shop().GetFirstPaymentPopupShopData() ? Shop().GetFirstPaymentShopInfo() : nullptr;
    return goods ? Goods{goods} : Goods{};
  }
  bool nameHunt = form.Serves(ShopType::ContentShop, Tab::NameHuntCoinInGameGoods);
  bool member = form.mainType == ShopType::MonthlyMembership &&
                Shop().GetMonthlyMembershipData(MembershipOf(form.subType).value_or(MembershipType::Dasko));
  auto sold = [&](const ShopInfo& goods) {
    if (goods.subTab != int(form.subType.value) || ShopData::IsADFreeProductToHide(&goods)) return false;
    // The name hunt form draws on two kinds of goods, so the plain comparison of kinds at the end
    // would lose those of WorldBossSpecial.
    if (nameHunt) return goods.shopType == ShopType::ContentShop || goods.shopType == ShopType::WorldBossSpecial;
    // Without membership data the form keeps only the offers for a first payment; with it, goods
    // of every open type stay.
    if (form.mainType == ShopType::MonthlyMembership && !member &&
        goods.shopOpenType != ShopOpenType::FirstPaymentSales)
      return false;
    return goods.shopType == form.mainType;
  };
  return SortedByKey(FindAll(Shop().GetShopList(), sold), [](auto& goods) { return goods.ShopIndex; });
}
void PopupShop::MarkTabs(const BaseShop& form, const Goods& goods) {
  if (form.subType == Tab::ResourceNormalGoods) {
    bool used = Has(goods, [](auto& one) {
      auto row = DataManager::GetShopInfoScript(one.goodsID);
      return row && row->firstPaymentDouble == PaymentDoubleReward::FirstTime &&
             Shop().CalcCurrentBuyCount(one.ShopUID);
    });
    if (used) HideFirstPurchaseMark();
  }
  // When no starter package can be opened, its tab is hidden and also taken out of subTabs_.
  // Hiding alone wouldn't do, because OnSelectMainTab sets the visibility of each tab left in that
  // list.
  if (form.subType == Tab::RealStarterPackageGoods &&
      !Has(goods, [](auto& one) { return Shop().CheckGoodsOpenCondition(one) == GoodsOpenError::None; })) {
    auto tab = std::ranges::find_if(subTabs_, [](auto& one) { return one->type == Tab::RealStarterPackageGoods; });
    if (tab == subTabs_.end()) return;
    (*tab)->node().SetActive(false);
    subTabs_.erase(tab);
  }
}

void PopupShop::HideFirstPurchaseMark() {
  auto tab = std::ranges::find_if(listMainTab, [](auto& one) { return one->type == ShopType::Normal; });
  if (tab != listMainTab.end()) (*tab)->SetFirstPurchase(true);
}
void PopupShop::TakeMark(const List<Ref<UserPurchaseInfo>>& purchases) {
  if (Has(purchases, [](auto& one) { return Shop().CheckBuyFirstPaymentDoubleItem(one.ShopUID); }))
    HideFirstPurchaseMark();
}

// Choosing ---------------------------------------------------------------------------------------

void PopupShop::OnSelectMainTab(ShopType type) {
  selectMainType_ = type;
  // These two lines undo ShowLocker, which hides the goods to make room for the locker.
  lockerBox->SetActive(false);
  shopObj->SetActive(true);
  ShowResources(false);

  auto& sold = dicType_[type];
  auto wanted = arg_ ? arg_->selectSubType : Tab();
  Handle<::ShopSubTab> chosen;
  // Picks the first tab that is listed and active, unless the argument wishes for another. With A,
  // B and C listed and B wished for, A is taken first, B replaces it, and C is passed over. The
  // wish is then reset, so it counts for one selection only.
  for (auto& tab : subTabs_) {
    bool listed = std::ranges::find(sold, tab->type.value) != sold.end(), able = tab->IsActive();
    tab->SetActive(listed && able);
    tab->IsOff();
    if (listed && wanted != Tab() && tab->type == wanted) {
      arg_->selectSubType = Tab();
      chosen = tab;
    } else if (listed && able && !chosen) chosen = tab;
  }
  if (chosen) chosen->Select();
}
// The type is stored before ShowResources, which reads it. The old form is hidden before the new
// one is looked up, so nothing of it stays on view if no form serves the tab; a form that also
// serves the new tab stays active throughout.
void PopupShop::OnSelectSubTab(Tab tab) {
  selectSubType_ = tab;
  ShowResources(true);
  if (currentShop_ && !currentShop_->Serves(selectMainType_, tab)) currentShop_->node().SetActive(false);
  auto form = std::ranges::find_if(listShop, [&](auto& one) { return one->Serves(selectMainType_, tab); });
  currentShop_ = form == listShop.end() ? Handle<BaseShop>() : *form;
  if (!currentShop_) return;
  currentShop_->node().SetActive(true);
  if (currentShop_->scrollView) currentShop_->scrollView->ReLoadRefreshAni();
}
void PopupShop::OnSelectSubTabForLimitPackage() {
  // Does nothing under another main tab, so the end of an offer doesn't pull the player away from
  // other goods.
  if (selectMainType_ != ShopType::Package) return;
  auto tab = std::ranges::find_if(subTabs_, [](auto& one) { return one->type == Tab::EventPackageGoods; });
  if (tab != subTabs_.end()) (*tab)->Select();
}
void PopupShop::ShowLocker() {
  for (auto& tab : subTabs_) tab->IsOff();
  shopObj->SetActive(false);
  lockerBox->SetActive(true);
  userResourceBar->node().SetActive(false);
}
// The bar is shown even when the settings have no entry for the main type; it then keeps what it
// last displayed.
void PopupShop::ShowResources(bool ofSubTab) {
  userResourceBar->node().SetActive(true);
  auto bar = std::ranges::find(dicResourceBar.value, selectMainType_, &ResourceBarOfShop::type);
  if (bar == dicResourceBar.value.end()) return;
  if (ofSubTab) userResourceBar->UpdateUIBySubTab(bar->bar, selectSubType_);
  else userResourceBar->UpdateUI(bar->bar);
}

static const RegisteredPopup<PopupShop> registered("PopupShop");
