/*
 * Fills the shop's cells with goods and leads a press on them to a purchase. Init of each form
 * first calls Take, which stores the goods in Info and their row in script; the steps after it
 * read these two, so nothing may be drawn before Take has succeeded. Each form then sets its
 * picture and contents and ends in SetProduct, which draws lock, labels, time, relay and price. A
 * press goes through Press, where adverts buy directly and other goods reach the virtual
 * OnPurchase. Cells can be given other goods later, so pictures that load late and running
 * countdowns are checked or stopped.
 */
#include "screens/shop/goods_cells.hpp"

#include "model/lists.hpp"
#include "model/popups/bosses.hpp"
#include "model/popups/shop.hpp"
#include "model/popups/units.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "screens/shop/popup_shop.hpp"
#include "state/adverts.hpp"
#include "state/clock.hpp"
#include "state/icons.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/memberships.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "ui/extension/goods_price.hpp"
#include "ui/shop/purchase_popup.hpp"

using namespace Defines;
using Tab = Defines::ShopSubTab;
using Define::EPOPUP_TYPE, Define::GoodsOpenError;

namespace {

// Lets callers name optional parts without testing them: an unlinked one is skipped. A Node is
// switched itself, any other part through its node, and if constexpr compiles only the call that
// fits T.
template <class T>
void Show(const Link<T>& part, bool shown) {
  if (!part) return;
  if constexpr (std::is_same_v<T, Node>) part->SetActive(shown);
  else part->node().SetActive(shown);
}
// May be empty, which the callers test. Forms 1 and 3 show the count of this one row, while form 2
// lists all rows.
Ref<GoodsRewardGroupScript> FirstReward(const ShopInfo& goods) {
  return Tables().GoodsRewardGroup.Find(&GoodsRewardGroupScript::goodsID, goods.goodsID);
}
// Level starter packages count as limited whatever their buyPeriod says.
bool IsLimited(const ShopInfo& goods) {
  return goods.buyPeriod == BuyPeriod::Time || ShopData::CheckIsLevelStarterPackage(goods);
}

}  // namespace

// What all cells have ---------------------------------------------------------------------------

void BaseProduct::Awake() {
  purchaseBtn->clicked.SubscribeFirst(0.5, this, [this] { Press(); });
  if (infoBtn)
    infoBtn->clicked.SubscribeFirst(1, this, [] {
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupLegendUnitPieceInfo, New<PBLegendUnitPieceInfo>());
    });
}
// False leaves the cell as it was. The row may be missing although the goods exist, so code that
// reads script has to test it or, like form 2, stop without it.
bool BaseProduct::Take(const Ref<ShopInfo>& goods) {
  if (!goods) return false;
  Info = goods;
  script = DataManager::GetShopInfoScript(goods->goodsID);
  if (script) nameText->SetStringID(script->title);
  return true;
}
void BaseProduct::ShowPicture(std::string bundle, std::string sprite) {
  Run(Icons::Show(productImage.get(), {std::move(bundle), std::move(sprite)}));
}
// The button appears if at least one of the rewards is a piece of a legendary unit.
void BaseProduct::SetInfoButton() {
  auto piece = Extension::ToID(ItemMaterialType::LegendUnitPiece);
  Show(infoBtn,
       Has(DataManager::GetGoodsRewardListByGoodsID(Info->goodsID), &GoodsRewardGroupScript::rewardType, piece));
}

void BaseProduct::SetProduct() {
  SetInfoButton();
  SetGoodsLock();
  SetLabel();
  SetTimeLimitPackage();
  SetRelayPackage();
  SetPrice();
}
void BaseProduct::SetGoodsLock() {
  auto error = Shop().CheckGoodsOpenCondition(*Info);
  bool open = error == GoodsOpenError::None;
  lockObj->SetActive(!open);
  purchaseBtn->interactable = open;
  if (!open) lockText->SetPlain(DataManager::GetGoodsOpenErrorString(*Info, error));
}
// An icon is shown when its type equals the row's eventID. An eventArg of 0 leaves the title that
// the icon has.
void BaseProduct::SetLabel() {
  if (!script) return;
  for (auto& icon : eventIconList) {
    bool shown = icon->type == script->eventID;
    icon->node().SetActive(shown);
    if (shown) icon->SetTitle(script->eventArg);
  }
}
void BaseProduct::SetTimeLimitPackage() {
  bool limited = IsLimited(*Info);
  // With the default of 2200, goods that end in 2199 show their time and goods that end in 2200
  // don't.
  Show(timeObj, limited && Info->endTime.Year() < limitRemainTime);
  if (!limited || !remainTimeText) return;
  auto left = Info->endTime - ZKUserInfo::GetTime(Define::TimeType::UTC);
  // Whole days, then the hours and minutes that remain: 49 and a half hours give 2, 1 and 30.
  remainTimeText->SetText(int(left.TotalDays()), left.Hours(), left.Minutes());
}
void BaseProduct::SetRelayPackage() {
  bool relay = Info->relayPackageType == RelayPackageType::Package;
  Show(relayImage, relay);
  Show(relayText, relay);
  // The index counts from 0, so the first of three packages shows 1 and 3.
  if (relay && relayText)
    relayText->SetText(Info->relayPackageIndex + 1, Shop().GetRelayPackageList(Info->relayPackageID).size());
}
void BaseProduct::SetPrice() {
  // All buttons are hidden first, because the cell may have shown goods with another one before.
  for (auto* button : {&buy1btn, &buy2btn, &buy3btn}) {
    Show(*button, false);
    if (*button) Show((*button)->buyCountText, false);       // it may stand elsewhere
  }
  // Adverts use the third button only if the cell has it; without it they fall through to the
  // other two, chosen by buyInitType.
  auto& shown = Info->costType == ShopCostType::Advertising && buy3btn ? buy3btn
                : Info->buyInitType != BuyInitType::Normal             ? buy2btn
                                                                       : buy1btn;
  DataManager::SetGoodsPriceButton(*shown, *Info);
}

// An advert buys at once, and who has the pass doesn't even watch it.
void BaseProduct::Press() {
  if (Info->costType != ShopCostType::Advertising) return OnPurchase();
  // The number is copied now, since the cell may hold other goods by the time the advert has
  // ended.
  auto buy = [uid = Info->ShopUID] { Shop().OnPurchase(uid, 0); };
  if (ZKUserInfo::CheckAdPassMembership()) return buy();
  Managers::MobileAds().AdsShow(AdvertisingType::Shop, buy);
}
void BaseProduct::OnPurchase() { AskPurchase(*Info); }

// The kinds -------------------------------------------------------------------------------------

void GoodsProductForm1::Init(const Ref<ShopInfo>& goods) {
  if (!Take(goods)) return;
  ShowPicture("ui/scene/shopbasegoods", fmt::format("shop_basegoods_{}", goods->goodsID));
  auto reward = FirstReward(*goods);
  if (!reward) return;
  rewardCountText->SetPlain(Extension::ValueToString(reward->rewardCount));
  SetProduct();
}

void GoodsProductForm2::Init(const Ref<ShopInfo>& goods) {
  countdown_.Stop();                                         // of the package that the cell showed before
  // The row is required here, as SetProduct reads its label without a test.
  if (!Take(goods) || !script) return;
  Run(ShowPackage());
  rewards_.Clear();
  for (auto& row : DataManager::GetGoodsRewardListByGoodsID(goods->goodsID))
    rewards_.Add().Set(row->rewardType, row->rewardCount);
  SetProduct();
  if (IsLimited(*goods)) CountDown();
}
// Falls back to picture 0 if the package has none of its own. Loading takes time, so the goods are
// remembered and the picture is dropped if the cell has been given others meanwhile.
Task<> GoodsProductForm2::ShowPackage() {
  auto shown = Info;
  auto picture = [](int goods) {
    return Icons::Icon{"ui/scene/shopeventpackage", fmt::format("shop_eventpackage_{}", goods)};
  };
  auto sprite = co_await picture(shown->goodsID).Load();
  if (!sprite) sprite = co_await picture(0).Load();
  if (shown == Info) productImage->sprite = sprite;
}
void GoodsProductForm2::CountDown() {
  // Each tick only rewrites the remaining time; at the end the shop that holds the cell is drawn
  // anew.
  countdown_.To(Info->endTime, [this](TimeSpan) { SetTimeLimitPackage(); }, [this] {
    if (auto* shop = node().GetInParents<BaseShop>()) shop->UpdateUI();  // without it, which may leave nothing to offer
  });
}
void GoodsProductForm2::SetProduct() {
  BaseProduct::SetProduct();
  // Goods that were bought as often as allowed lose every glow.
  bool sold = Shop().CheckGoodsOpenCondition(*Info) == GoodsOpenError::RemainPurchaseCount;
  auto label = script->eventID;
  auto hours = (Info->endTime - ZKUserInfo::GetTime(Define::TimeType::UTC)).TotalHours();
  Show(effectPeriod, !sold && (label == ShopGoodsEvent::Hot || label == ShopGoodsEvent::New));
  Show(effectRecommand, !sold && label == ShopGoodsEvent::Event);
  // Applies to a Time period only, not to level starter packages. With the default of 24, 23.5
  // hours left glow and 24.5 don't.
  Show(effectPeriodAlmostEnd, !sold && Info->buyPeriod == BuyPeriod::Time && hours <= Periodeffect);
}

void GoodsProductForm3::Awake() {
  // Needed first: the base connects the purchase button.
  BaseProduct::Awake();
  if (worldBossRewardInfo) worldBossRewardInfo->clicked.SubscribeFirst(1, this, [this] {
    auto list = New<PBWorldBossRankingRewardList>();
    list->info = Info;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupWorldBossRankingRewardList, list);
  });
}
void GoodsProductForm3::Init(const Ref<ShopInfo>& goods) {
  if (!Take(goods)) return;
  // True only if the cell has the part for it, the row grants it and nothing has been bought yet.
  // It is kept for OnPurchase, which passes it on to the popup.
  isDoubleReward_ = crystalDoubleReward && script && script->firstPaymentDouble == PaymentDoubleReward::FirstTime &&
                    !Shop().CalcCurrentBuyCount(goods->ShopUID);
  Show(crystalDoubleReward, isDoubleReward_);
  Show(nameHuntSpecial, goods->shopType == ShopType::WorldBossSpecial);
  Show(worldBossRewardInfo, goods->shopType == ShopType::WorldBossSpecial);
  ShowPicture("ui/scene/shopbasegoods", fmt::format("shop_basegoods_{}", goods->goodsID));
  auto reward = FirstReward(*goods);
  if (!reward) return;
  rewardCountText->SetPlain(Extension::ValueToString(reward->rewardCount));
  Show(doubleText, isDoubleReward_);
  // The second number is the bonus, not the sum: a reward of 500 shows 500 twice.
  if (isDoubleReward_ && doubleText) doubleText->SetPlain(Extension::ValueToString(reward->rewardCount));
  SetProduct();
}
void GoodsProductForm3::OnPurchase() { AskPurchase(*Info, isDoubleReward_); }

// The form must sit on the item's own node; the base type finds it whichever kind it is.
void ProductScrollViewItem::Init(const Ref<ShopInfo>& goods, int) { node().Get<BaseProduct>()->Init(goods); }

static const Registered<GoodsEventIcon> icon("GoodsEventIcon");
static const Registered<GoodsProductForm1> form1("GoodsProductForm1");
static const Registered<GoodsProductForm2> form2("GoodsProductForm2");
static const Registered<GoodsProductForm3> form3("GoodsProductForm3");
static const Registered<ProductScrollViewItem> item("ProductScrollViewItem");
static const Registered<ProductScrollView> list("ProductScrollView");
