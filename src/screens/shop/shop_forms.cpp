/*
 * Fills the shop's tabs with lists of goods, a banner, the first payment offer or a monthly
 * membership. Init hands a form its goods, Start subscribes to events, and UpdateUI draws the
 * present state. The list forms draw through ShowList, which takes its goods from Shown; Shown
 * sorts by the states that StateOf caches and Bought replaces after a purchase. The two single
 * offers have a Start of their own that doesn't call the base one, and they look their goods up in
 * the shop's data instead of using the list they were given.
 */
#include "screens/shop/shop_forms.hpp"

#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "model/lists.hpp"
#include "model/rules/items.hpp"
#include "model/rules/times.hpp"
#include "screens/shop/shop_banners.hpp"
#include "state/events/time_events.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/memberships.hpp"
#include "state/user_info.hpp"
#include "ui/extension/goods_price.hpp"
#include "ui/shop/membership_lines.hpp"
#include "ui/shop/purchase_popup.hpp"
#include "ui/widgets/animations.hpp"
#include "ui/widgets/countdown.hpp"
#include "ui/widgets/reward_cell.hpp"
#include "ui/widgets/unit_profile.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE, Define::GoodsOpenError;

// Lists -----------------------------------------------------------------------------------------

void BaseShop::Start() {
  auto& events = Managers::Server().Events();
  events.OnCashPurchaseRewardAck.Subscribe(
      this, [this](const Ref<ShopBuyData>& bought) { Bought(bought->UserPurchaseInfos); });
  events.OnBuyShopItemAck.Subscribe(this, [this](const Ref<UserPurchaseInfo>& purchase) { Bought({purchase}); });
  events.OnGetShopInfoAck.Subscribe(this, [this](bool) {     // on a new day all can be bought again
    // Has to come before UpdateUI: StateOf answers from the map as long as an entry is there, and
    // yesterday's sold out goods would stay so.
    cache_.clear();
    UpdateUI();
  });
  UpdateUI();
}
void BaseShop::Bought(const List<Ref<UserPurchaseInfo>>& purchases) {
  if (!node().Active()) return;
  for (auto& purchase : purchases) {
    // Only goods already in the cache are checked again; the others get their first answer from
    // StateOf when they are drawn.
    auto known = cache_.find(purchase->ShopUID);
    auto goods = Shop().GetShopInfo(purchase->ShopUID);
    if (known != cache_.end() && goods) known->second = Shop().CheckGoodsOpenCondition(*goods);
  }
  UpdateUI();
}
void BaseShop::ShowList() {
  // Asked once for both the notice and the list, so the two agree even if an offer ends in
  // between. The link to scrollView is optional, but a form that calls ShowList must have one.
  auto shown = Shown();
  if (empty) empty->SetActive(shown.empty());
  scrollView->SetItemList(shown);
  scrollView->SetContentPos();
}

// What is left to buy is counted once; a purchase then looks at every condition.
GoodsOpenError BaseShop::StateOf(const ShopInfo& goods) {
  // Looks up and inserts in one step. isNew is true only at the first request for a ShopUID, and
  // the default value just inserted is then overwritten.
  auto [state, isNew] = cache_.try_emplace(goods.ShopUID);
  if (isNew)
    state->second = Shop().IsGoodsRemainBuyCount(goods) ? GoodsOpenError::None : GoodsOpenError::RemainPurchaseCount;
  return state->second;
}
// Drops what isn't open now, sets chains aside, adds one step of each chain and sorts.
// listShopInfo stays whole, so the next call can choose a different step.
std::vector<Ref<ShopInfo>> BaseShop::Shown() {
  std::vector<Ref<ShopInfo>> shown;
  std::vector<std::vector<Ref<ShopInfo>>> chains;            // sold step by step
  for (auto& goods : listShopInfo) {
    if (!ExtendedHelper::CheckOpenTime(*goods)) continue;    // its time ended while the shop was open
    if (goods->relayPackageType != RelayPackageType::Package) {
      shown.push_back(goods);
      continue;
    }
    // Joins the chain with the same relayPackageID or starts one. A new chain gets its first step
    // in this same statement, so steps[0] exists for each later search.
    auto chain = std::ranges::find(chains, goods->relayPackageID, [](auto& steps) { return steps[0]->relayPackageID; });
    (chain == chains.end() ? chains.emplace_back() : *chain).push_back(goods);
  }
  for (auto& steps : chains) {
    // The first step that isn't bought up is on sale, in the order of listShopInfo. With three
    // steps of buyCount 1 and the first one bought, the second is shown. When all are bought up,
    // the last one stands for the chain.
    auto next = std::ranges::find_if(
        steps, [](auto& goods) { return Shop().CalcCurrentBuyCount(goods->ShopUID) < goods->buyCount; });
    shown.push_back(next == steps.end() ? steps.back() : *next);
  }
  // false sorts before true, so goods in state None come first and ShopIndex decides within each
  // group. If 1 is sold out while 3 and 2 can be bought, the order is 2, 3, 1.
  std::ranges::stable_sort(
      shown, {}, [this](auto& goods) { return std::pair(StateOf(*goods) != GoodsOpenError::None, goods->ShopIndex); });
  return shown;
}

// A tab that shows banners in place of a list.
class ShopForm1 final : public BaseShop {
 public:
  Link<ShopGoodsBanner> goodsBannerUI{this, "goodsBannerUI"};
  Link<ShopGachaBanner> gachaBannerUI{this, "gachaBannerUI", Optional};

  void UpdateUI() override {
    if (empty) empty->SetActive(listShopInfo.empty());
    goodsBannerUI->node().SetActive(!listShopInfo.empty());
    if (!listShopInfo.empty()) goodsBannerUI->Init(listShopInfo);
  }
};

// Packages. Those for newcomers of a level are only seen while they run, each with the player's own end.
class ShopForm2 final : public BaseShop {
 public:
  void UpdateUI() override { ShowList(); }

 private:
  std::vector<Ref<ShopInfo>> Shown() override {
    auto shown = BaseShop::Shown();
    // On the tab for newcomers the level packages are taken out of the base list and put back from
    // those running for this player, so one that isn't running for him vanishes even if the shop
    // lists it.
    if (!ShopData::CheckIsStarterPackageTab(mainType, subType)) return shown;
    std::erase_if(shown, [](auto& goods) { return ShopData::CheckIsLevelStarterPackage(*goods); });
    std::vector<Ref<ShopInfo>> running;
    for (auto& package : Shop().GetActiveLevelStarterPackage(false))
      if (auto goods = Shop().GetShopInfo(package->popupShopUID)) {
        // The player's own end time goes into a copy, so that the shop's entry keeps its own.
        running.push_back(New<ShopInfo>(*goods));
        running.back()->endTime = package->endTime;
      }
    std::ranges::stable_sort(running, {}, &ShopInfo::shopOpenVal);
    // Running packages stand in front of all others, by shopOpenVal and whether or not they can
    // still be bought.
    shown.insert(shown.begin(), running.begin(), running.end());
    return shown;
  }
};

// A plain list, with filter, chains and order as BaseShop makes them.
class ShopForm3 final : public BaseShop {
 public:
  void UpdateUI() override { ShowList(); }
};

// Single offers ---------------------------------------------------------------------------------

// The offer for a first payment, until its time is over.
class ShopForm4 final : public BaseShop {
 public:
  Link<ResourceRewardUI> rewardUIOrigin{this, "rewardUIOrigin"};
  Link<ResourceProfileUI> unitProfile{this, "unitProfile", Optional};
  Link<UIOpenAni> unitProfileAni{this, "unitProfileAni", Optional};
  Link<ShopBuyButton> buy1btn{this, "buy1btn"};
  Link<Button> purchaseBtn{this, "purchaseBtn"};
  Link<ZWTMPro> day_10{this, "day_10"}, day_1{this, "day_1"}, Hour_10{this, "Hour_10"}, Hour_1{this, "Hour_1"};
  Link<ZWTMPro> min_10{this, "min_10"}, min_1{this, "min_1"}, second_10{this, "second_10"}, second_1{this, "second_1"};
  Setting<bool> reviewerMode{this, "reviewerMode", false};   // lasts as long as the event that opens everything

  // Settles the end time that Start gives to the countdown, so Init has to run first. In reviewer
  // mode the event's end wins over the offer's; with neither, the form is hidden.
  void Init(const ShopData::Goods& goods) override {
    BaseShop::Init(goods);
    auto forAll = reviewerMode ? ZKUserInfo::GetUserTimeEvent(TimeEventType::GodModeEvent) : nullptr;
    auto offer = Shop().GetFirstPaymentPopupShopData();
    if (forAll) endTime_ = forAll->endTime;
    else if (offer) endTime_ = offer->endTime;
    else node().SetActive(false);
  }
  void UpdateUI() override {
    goods_ = Shop().GetFirstPaymentShopInfo();
    if (!goods_) return node().SetActive(false);
    DataManager::SetGoodsPriceButton(*buy1btn, *goods_);
    if (DataManager::GetShopInfoScript(goods_->goodsID))
      ShowRewards(DataManager::GetGoodsRewardListByGoodsID(goods_->goodsID));
  }

 private:
  void Start() override {
    Managers::Server().Events().OnCashPurchaseRewardAck.Subscribe(this, [this](const Ref<ShopBuyData>& bought) {
      if (Has(bought->UserPurchaseInfos, [](auto& one) { return Shop().IsFirstPaymentShopUID(one.ShopUID); }))
        node().SetActive(false);
    });
    purchaseBtn->clicked.SubscribeFirst(0.5, this, [this] { if (goods_) AskPurchase(*goods_); });
    countdown_.To(endTime_, [this](TimeSpan left) { ShowTime(left); }, [this] { node().SetActive(false); });
    UpdateUI();
  }
  // A companion stands beside the other things.
  void ShowRewards(const List<Ref<GoodsRewardGroupScript>>& rewards) {
    // UpdateUI can run more than once, and without this the cells would pile up.
    rewards_.Clear();
    auto unit = Find(rewards, [](auto& row) { return ExtendedHelper::IsUnit(row.rewardType); });
    for (auto& row : rewards)
      if (!unit || row->rewardType != unit->rewardType) rewards_.Add().Init(row->rewardType, row->rewardCount);
    if (!unit) return;
    rewardUIOrigin->node().SetActive(true);
    rewardUIOrigin->Init(unit->rewardType, unit->rewardCount);
    if (unitProfileAni) unitProfileAni->StartPlay();
    if (!unitProfile) return;
    unitProfile->spineOn = true;
    unitProfile->Init(ExtendedHelper::GetItemType2ID(unit->rewardType));
  }
  void ShowTime(TimeSpan left) {
    // Days are the whole span cut down to full days, the other parts are what is left over: 26
    // hours are 1 day and 2 hours.
    ShowDigits(*day_10, *day_1, int(left.TotalDays()));
    ShowDigits(*Hour_10, *Hour_1, left.Hours());
    ShowDigits(*min_10, *min_1, left.Minutes());
    ShowDigits(*second_10, *second_1, left.Seconds());
  }

  Ref<ShopInfo> goods_;
  DateTime endTime_;
  Copies<ResourceRewardUI> rewards_{rewardUIOrigin};
  Countdown countdown_{this};
};

// A monthly membership: what it brings, and how long it runs.
class ShopForm5 final : public BaseShop {
 public:
  Link<ResourceProfileUI> unitProfile{this, "unitProfile", Optional};
  Setting<bool> spMode{this, "spMode", true};
  Link<ShopBuySalesButton> salesBuyBtn{this, "salesBuyBtn"};
  Link<ShopBuyButton> buyBtn{this, "buyBtn"};
  Link<Button> purchaseBtn{this, "purchaseBtn"};
  Link<Node> buyObj{this, "buyObj"}, extendPeriodObj{this, "extendPeriodObj"}, lockBxObj{this, "lockBxObj"};
  Setting<MembershipType> membershipType{this, "membershipType"};
  Link<MonthlyMembershipBuffDesc> membershipDescOrigin{this, "membershipDescOrigin"};
  Link<MonthlyMembershipRewardDesc> membershipRewardDescOrigin{this, "membershipRewardDescOrigin"};
  Link<ZWTMPro> titleText{this, "titleText"}, subTitleText{this, "subTitleText"},
      immediatelyRewardCoutText{this, "immediatelyRewardCoutText"};
  Link<ZWTMPro> purchaseDaysText{this, "purchaseDaysText"}, beforePurchaseDaysText{this, "beforePurchaseDaysText"};
  Link<ZWTMPro> remainDaysPurchaseText{this, "remainDaysPurchaseText"};

  void Init(const ShopData::Goods& goods) override {
    BaseShop::Init(goods);
    // The descriptions depend on the membership and not on the player, so they are built here,
    // while UpdateUI redraws price, days and lock.
    if (Look()) Describe();
    UpdateUI();
  }
  void UpdateUI() override {
    if (!membership_) return;
    // regular is the same offer before the first sale. The sales button needs both, so first sale
    // goods without a regular one fall back to the plain button.
    auto regular = ShopData::IsFirstSalesGoods(*goods_) ? Shop().GetOriginFirstSalesGoods(*goods_) : nullptr;
    bool sale = bool(regular);
    if (sale) DataManager::SetGoodsPriceButton(*salesBuyBtn, *goods_, *regular);
    else DataManager::SetGoodsPriceButton(*buyBtn, *goods_);
    salesBuyBtn->node().SetActive(sale);
    buyBtn->node().SetActive(!sale);

    // A record alone doesn't mean that the membership still runs, so both are checked. If it runs,
    // the days left are shown, otherwise the term a purchase brings.
    bool runs = data_ && ShopData::IsMonthlyMembership(*data_);
    beforePurchaseDaysText->node().SetActive(!runs);
    purchaseDaysText->node().SetActive(runs);
    if (runs) purchaseDaysText->SetText(ShopData::GetMonthlyMembershipRemainDays(*data_));
    else beforePurchaseDaysText->SetText(membership_->membershipTerm);
    buyObj->SetActive(!runs);
    extendPeriodObj->SetActive(runs);

    // At the maximum the membership can't be extended, so the button is locked and the lock box
    // tells the days.
    bool full = data_ && DataManager::IsMonthlyMembershipMaximum(*data_);
    purchaseBtn->interactable = !full;
    lockBxObj->SetActive(full);
    if (full) remainDaysPurchaseText->SetText(DataManager::GetRemainDayActivationMonthlyMembership(*data_));
  }

 private:
  void Start() override {
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] {
      Look();
      UpdateUI();
    });
    purchaseBtn->clicked.SubscribeFirst(0.5, this, [this] { if (goods_) Purchase(); });
    if (unitProfile && membership_) {
      unitProfile->SetSpMode(spMode, true);
      unitProfile->Init(membership_->membershipUnitID);
    }
    UpdateUI();
  }
  // Goes from the type to the goods, to the membership's row, to the player's record; a miss
  // leaves the later ones null. True means that the row was found, not that the player owns the
  // membership.
  bool Look() {
    goods_ = Shop().GetMonthlyMembershipShopInfo(membershipType);
    membership_ =
        goods_ ? Tables().MonthlyMembershipPk.Find(&MonthlyMembershipPkScript::goodsID, goods_->goodsID) : nullptr;
    data_ = membership_ ? Shop().GetMonthlyMembershipData(membership_->goodsID) : nullptr;
    return bool(membership_);
  }
  void Describe() {
    buffs_.Clear();
    for (auto& buff : Tables().MembershipBuff.All(&MembershipBuffScript::membershipType, membership_->membershipType))
      buffs_.Add().Init(buff, false);
    std::int64_t daily[] = {membership_->dailyReward1Type, membership_->dailyReward2Type,
                            membership_->dailyReward3Type};
    rewards_.Clear();
    // Init counts the rewards from 1, the array from 0. Reward types 5, 0 and 7 give cells for
    // rewards 1 and 3.
    for (int i = 0; i < 3; ++i) if (daily[i] > 0) rewards_.Add().Init(membership_, i + 1);
    immediatelyRewardCoutText->SetText(membership_->immediatelyRewardValue);
    if (auto row = DataManager::GetShopInfoScript(goods_->goodsID)) {
      titleText->SetStringID(row->title);
      subTitleText->SetStringID(row->subscript);
    }
  }
  void Purchase() {
    // The membership popup is only for goods outside a chain and without a limit per period.
    // Others take the same way as the first payment offer.
    bool plain =
        goods_->relayPackageType != RelayPackageType::Package && goods_->buyCountPerTime == MaxBuyCountPerTime::None;
    if (!plain) return AskPurchase(*goods_);
    auto ask = New<PBShopMemebershipPurchase>();
    ask->shopUID = goods_->ShopUID;
    ask->isFirstBuy = ShopData::IsFirstSalesGoods(*goods_);
    ask->membershipType = membership_->membershipType;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupShopMembershipPurchase, ask);
  }

  Ref<ShopInfo> goods_;
  Ref<MonthlyMembershipPkScript> membership_;
  Ref<MonthlyMembershipData> data_;                          // the player's own, if he has ever bought it
  Copies<MonthlyMembershipBuffDesc> buffs_{membershipDescOrigin};
  Copies<MonthlyMembershipRewardDesc> rewards_{membershipRewardDescOrigin};
};

static const Registered<ShopForm1> form1("ShopForm1");
static const Registered<ShopForm2> form2("ShopForm2");
static const Registered<ShopForm3> form3("ShopForm3");
static const Registered<ShopForm4> form4("ShopForm4");
static const Registered<ShopForm5> form5("ShopForm5");
