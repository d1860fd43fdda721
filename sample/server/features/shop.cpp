// The shop: what is sold for the game's own money and for real money, and packages that are opened for one player.
#include "paying_goods.hpp"
#include "name_hunt.hpp"
#include "periods.hpp"
#include "model/json.hpp"
#include "model/rules/one_of.hpp"
#include "model/rules/times.hpp"
#include "state/shop/goods.hpp"

namespace sample {

// What shop.json lists, and every other row of the table in the game's own shop.
Ref<ServerShopData> ReadShop(const std::string& text) {
  auto shop = FromJson<ServerShopData>(text);
  for (auto& row : Tables().ShopInfo) {
    // What the text lists wins; the table only fills in goods that are missing there.
    if (Has(shop->shopInfos, &ShopInfo::goodsID, row->goodsID)) continue;
    auto goods = New<ShopInfo>();
    // One number serves as each of the IDs, so these goods are found by ShopUID as well as by
    // goodsID, and their price by costID.
    goods->ShopUID = goods->ShopIndex = goods->goodsID = goods->costID = row->goodsID;
    goods->shopType = ShopType::InGame;
    goods->costType = Has(Tables().GoodsInGameCost.Rows(), &GoodsInGameCostScript::buyIngameCodeID, row->goodsID)
                          ? ShopCostType::GameItem
                          : ShopCostType::Free;
    shop->shopInfos.push_back(goods);
  }
  for (auto& goods : shop->shopInfos) {
    // Goods with the Normal reset have no limit in IsSoldOut, so free ones could be taken without
    // end. They become daily with a count of 1.
    if (goods->costType == ShopCostType::Free && goods->buyInitType == BuyInitType::Normal)
      goods->buyInitType = BuyInitType::Daily, goods->buyCount = 1;  // what costs nothing is there once a day
    // Set for each of the goods, also over times that the text gives.
    goods->startTime = DateTime::Of(2024, 1, 1);
    goods->endTime = DateTime::Of(2099, 1, 1);
  }
  return shop;
}

namespace {

Ref<ShopInfo> Goods(Visit& my, std::int64_t uid) { return Find(my.hub.shop->shopInfos, &ShopInfo::ShopUID, uid); }

ANSWER(GetShopInfo) {
  auto& shop = *say.shopInfo;
  for (auto& goods : my.hub.shop->shopInfos) {
    // The shop in the hub is shared by all players, so the offer is a copy that can be fitted to
    // this request.
    auto offer = New<ShopInfo>(*goods);
    offer->marketType = ask.marketType;
    if (offer->buyPeriod == BuyPeriod::Time) offer->endTime = my.Season(SeasonType::Week)->endTime;  // and then again
    shop.shopInfos.push_back(offer);
  }
  shop.goodsProductSets = my.hub.shop->goodsProductSets;
  shop.userPurchaseInfos = my.All<UserPurchaseInfo>();
}

// Limits ----------------------------------------------------------------------------------------

void Renew(Visit& my, BuyInitType period) {
  // buyCount keeps running over all time. Setting initCount to it starts the count since the reset
  // at zero again without losing the total.
  for (auto& purchase : my.All<UserPurchaseInfo>())
    if (auto goods = Goods(my, purchase->ShopUID); goods && goods->buyInitType == period)
      purchase->initCount = purchase->buyCount;
}
AT(NewDay) {
  Renew(my, BuyInitType::Daily);
  // Renews only if the period's number differs from the one last seen. A player who was away when
  // a season changed thus gets his reset on his next new day.
  auto renewWith = [&](BuyInitType period, const char* known, int count) {
    if (std::exchange(my.Number(known), count) != count) Renew(my, period);
  };
  auto today = Clock::Utc();
  // The year is part of the number, so the same month a year later is a change, too: December 2024
  // gives 24300 and January 2025 gives 24301.
  renewWith(BuyInitType::Monthly, "shopMonth", today.Year() * 12 + today.Month());
  renewWith(BuyInitType::WorldBoss, "shopWorldBoss", my.Season(SeasonType::WorldBossDungeon)->seasonCount);
  renewWith(BuyInitType::DataWorld, "shopDataWorld", my.Season(SeasonType::DataWorld)->seasonCount);
  renewWith(BuyInitType::WorldRankerArena, "shopWorldRankerArena",
            my.Season(SeasonType::WorldRankerArena)->seasonCount);
}
AT(NewWeek) { Renew(my, BuyInitType::Weekly); }
// Resets the limits when the event ends, so its goods can be bought anew if it returns.
const WhenOver shops(TimeEventType::EventShop, [](Visit& my, auto& over) {
  for (auto& goods : FindAll(my.hub.shop->shopInfos, &ShopInfo::shopOpenType, ShopOpenType::Event,
                             &ShopInfo::shopOpenCondition, over.eventSubID))
    SellAgain(my, goods->goodsID);
});

// For the game's own money ----------------------------------------------------------------------

std::int64_t Bought(Visit& my, const ShopInfo& goods) {  // since the last reset
  // No record means that nothing was ever bought, hence 0.
  auto known = Find(my.All<UserPurchaseInfo>(), &UserPurchaseInfo::ShopUID, goods.ShopUID);
  return known ? ExtendedHelper::GetBuyCount(*known) : 0;
}
// Usually the limit in the goods themselves. World boss goods with ranking bands take it from the
// band of the player's rank instead.
std::int64_t LimitOf(Visit& my, const ShopInfo& goods) {
  auto bands = Tables().WorldbossRanking.All(&WorldbossRankingScript::goodsID, goods.goodsID);
  if (goods.shopType != ShopType::WorldBossSpecial || bands.empty()) return goods.buyCount;
  auto rank = NameHuntRank(my);
  // Takes the first band that ends at or after the rank, which needs the rows in rising order of
  // endRank. With ends of 10 and 100, rank 37 falls into the second. Without a rank, or behind the
  // last end, the last band holds.
  auto own = rank ? Find(bands, [&](auto& band) { return band.endRank >= rank; }) : nullptr;
  return (own ? own : bands.back())->buyCount;
}
// Counts the wished number as well: with a limit of 5 and 3 bought, 2 more are fine and 3 are
// refused. Goods with the Normal reset are never sold out.
bool IsSoldOut(Visit& my, const ShopInfo& goods, int count) {
  return goods.buyInitType != BuyInitType::Normal && Bought(my, goods) + count > LimitOf(my, goods);
}
// A chain is sold step by step.
bool IsItsTurn(Visit& my, const ShopInfo& goods) {
  auto before = goods.relayPackageType == RelayPackageType::Package
                    ? Find(my.hub.shop->shopInfos, &ShopInfo::relayPackageID, goods.relayPackageID,
                           &ShopInfo::relayPackageIndex, goods.relayPackageIndex - 1)
                    : nullptr;
  // The first of a chain has none before it and is open at once. The others need the one before to
  // be bought since its last reset.
  return !before || Bought(my, *before);
}
// Goods of an event are sold while it lasts, and some of the summer's only from a later week on.
bool IsOpen(Visit& my, const ShopInfo& goods) {
  if (goods.shopOpenType == ShopOpenType::Event)
    return bool(my.Event(TimeEventType::EventShop, int(goods.shopOpenCondition)));
  if (goods.shopOpenType != ShopOpenType::SummerEvent) return true;
  auto event = my.Event(TimeEventType::SummerEvent, int(goods.shopOpenCondition));
  auto week = Tables().RandomShopWeek.Find(&RandomShopWeekScript::eventID, int(goods.shopOpenCondition),
                                           [&](auto& row) { return row.index == goods.shopOpenVal; });
  // Week 1 starts with the event and week 3 after 14 days, as 3 * 7 - 7 = 14. Goods without a row
  // are sold during the whole event.
  return event && (!week || Clock::Utc() >= event->startTime + TimeSpan::Days(week->weekCount * 7 - 7));
}
Ref<UserPurchaseInfo> Note(Visit& my, const ShopInfo& goods, int count) {
  auto record = my.Record(&UserPurchaseInfo::ShopUID, goods.ShopUID);
  record->buyCount += count;
  return record;
}
void Give(Visit& my, const ShopInfo& goods, int count, Items& bought) {
  // Widened before the multiplication, so that large counts don't overflow an int.
  for (auto& row : Tables().GoodsRewardGroup.All(&GoodsRewardGroupScript::goodsID, goods.goodsID))
    bought.push_back(my.Gain(row->rewardType, std::int64_t(row->rewardCount) * count));
}
// Gives the goods, starts what they pay over time and records the purchase. Goods that go to the
// locker skip this and are only noted.
Ref<UserPurchaseInfo> Hand(Visit& my, const ShopInfo& goods, int count, Items& bought) {
  Give(my, goods, count, bought);
  StartPaying(my, goods);
  return Note(my, goods, count);
}

// Each check comes before the payment, and the goods are handed out only after it, so a refusal
// costs nothing.
void Buy(Visit& my, std::int64_t uid, int count, Ref<UserPurchaseInfo>& record, Items& bought) {
  auto goods = Goods(my, uid);
  if (!goods || count < 1) Refuse(E_BuyShopItem_SelectShopInfo);
  // Goods for real money go through CheckCashPurchase and CashPurchaseReward instead.
  if (IsOneOf(goods->costType, ShopCostType::Cash, ShopCostType::None)) Refuse(E_BuyShopItem_GetPurchaseCostInfo);
  if (!IsOpen(my, *goods)) Refuse(E_BuyShopItem_CheckOpenShop);
  if (IsSoldOut(my, *goods, count)) Refuse(E_BuyShopItem_BuyCountMax);
  if (!IsItsTurn(my, *goods)) Refuse(E_BuyShopItem_CheckOpenShop);
  CheckMembership(my, *goods, E_BuyShopItem_BuyCountMax);
  auto before = Bought(my, *goods);
  auto first = DataManager::GetGoodsCost(goods->costType, goods->costID, before);
  auto price = first->ItemCount * count;
  // With prices of 40, 50 and 60 and 100 held, the sum goes 40, 90, 150 and the loop stops there.
  // Pay then refuses the 150. Stopping early also keeps a huge count from running the loop on and
  // on.
  if (goods->costType == ShopCostType::IncreaseCostGameItem) {  // it rises with each; nobody pays more than he has
    price = 0;
    for (int i = 0; i < count && price <= my.Held(first->ItemType); ++i)
      price += DataManager::GetGoodsCost(goods->costType, goods->costID, before + i)->ItemCount;
  }
  my.Pay(first->ItemType, price, E_BuyShopItem_Cost);
  bought = {};
  record = Hand(my, *goods, count, bought);
}
ANSWER(BuyShopItem) { Buy(my, ask.shopUID, 1, say.userPurchaseInfo, say.buyItems); }
ANSWER(BuyShopItems) { Buy(my, ask.shopUID, ask.count, say.userPurchaseInfo, say.buyItems); }
ANSWER(FreeBuyShop) {
  auto goods = Goods(my, ask.shopUID);
  // Free are goods without a price, and the first few of others, up to freeBuyCount since the last
  // reset. These go into the same record and so use up the normal limit as well.
  bool free = goods && (goods->costType == ShopCostType::Free || Bought(my, *goods) < goods->freeBuyCount);
  if (!free) Refuse(E_BuyShopItem_Cost);
  Need(IsOpen(my, *goods) && IsItsTurn(my, *goods), E_BuyShopItem_CheckOpenShop);
  Need(!IsSoldOut(my, *goods, 1), E_BuyShopItem_BuyCountMax);
  Items bought;
  say.userPurchaseInfo = Hand(my, *goods, 1, bought);
}

// For real money --------------------------------------------------------------------------------

// Each step of the purchase points opens the same goods again.
Ref<PointPackageData> PointPackage(Visit& my, std::int64_t uid, std::int64_t point) {
  // Matches the step by its points and only while it isn't purchased, so a package that was paid
  // for no longer opens the goods.
  return Find(my->pointPackageDataList, &PointPackageData::shopUID, uid, &PointPackageData::packagePoint, point,
              &PointPackageData::purchase, PurchaseState::UNSPECIFIED_STATE);
}

// Settles everything that could forbid the purchase before the player pays in the store, and tells
// the client which product to order there.
ANSWER(CheckCashPurchase) {
  auto goods = Goods(my, ask.shopUID);
  if (!goods) Refuse(E_CheckCashPurchase_SelectShopInfo);
  if (goods->costType != ShopCostType::Cash) Refuse(E_CheckCashPurchase_NotCash);
  if (IsSoldOut(my, *goods, 1)) Refuse(E_CheckCashPurchase_BuyCountMax);
  CheckMembership(my, *goods, E_CheckCashPurchase_BuyCountMax);  // before he pays
  // Popup goods need either an unbought package of the purchase points for this step or a popup of
  // theirs that hasn't run out.
  if (goods->shopType == ShopType::PopupShop && !PointPackage(my, ask.shopUID, ask.packagePoint) &&
      !Has(my->popupShopDatas,
           [&](auto& package) { return package.popupShopUID == ask.shopUID && package.endTime > Clock::Utc(); }))
    Refuse(E_CheckCashPurchase_CheckOpenPopupShop);
  auto product = Find(my.hub.shop->goodsProductSets, &GoodsProductSet::buyCashCodeID, goods->costID);
  // GetProductID also fills the reply's productID for the player's market. Goods that have none
  // there can't be bought.
  if (!product || !ExtendedHelper::GetProductID(*product, say.productID, ask.marketType))
    Refuse(E_CheckCashPurchase_SelectGoodsProductSet);
  // An order that was paid but not delivered must be fetched with CashPurchaseReward first.
  for (auto& order : my.player->orders)
    if (!order.delivered) Refuse(E_CheckCashPurchase_NotReward);
  // The order only names a product, so the step is remembered here until delivery.
  my.Number("packagePoint") = ask.packagePoint;
  say.pointData = my->pointData;
}

// Gives everything that the store has been paid for.
ANSWER(CashPurchaseReward) {
  for (auto& order : my.player->orders) {
    auto product = Find(my.hub.shop->goodsProductSets, [&](auto& one) {
      return ExtendedHelper::GetProductID(one, ask.marketType) == order.productID;
    });
    auto goods = product ? Find(my.hub.shop->shopInfos, &ShopInfo::costType, ShopCostType::Cash, &ShopInfo::costID,
                                product->buyCashCodeID)
                         : nullptr;
    // An order is marked as delivered only if its goods were found, because the exchange isn't
    // reached otherwise. An unknown one stays open for a later call, and a delivered one is passed
    // over.
    if (!goods || std::exchange(order.delivered, true)) continue;
    auto result = New<CashPurchaseResult>();
    auto row = DataManager::GetShopInfoScript(goods->goodsID);
    bool toLocker = row && row->immediateReward == ImmediateCashShopType::Locker;
    result->immediateReward = toLocker ? ImmediateCashShopType::Locker : ImmediateCashShopType::Immediate;
    // Must be read before the purchase is noted below, which creates the record.
    auto first = !Find(my.All<UserPurchaseInfo>(), &UserPurchaseInfo::ShopUID, goods->ShopUID);
    // For the locker only the purchase is recorded; the goods are put there by KeepInLocker and
    // not given now.
    say.userPurchaseInfos.push_back(toLocker ? Note(my, *goods, 1) : Hand(my, *goods, 1, result->rewardItems));
    if (toLocker) KeepInLocker(my, *goods, order.transaction);
    else if (first && row && row->firstPaymentDouble == PaymentDoubleReward::FirstTime)
      Give(my, *goods, 1, result->rewardItems);
    say.buyResult.push_back(result);
    my->pointData->totalPoint += product->point;
    // Closes the step remembered in CheckCashPurchase, so that it can't be bought twice.
    if (auto package = PointPackage(my, goods->ShopUID, my.Number("packagePoint")))
      package->purchase = PurchaseState::PURCHASED;
  }
  my.changes->pointData = my->pointData;
  my.changes->pointPackageDataList = my->pointPackageDataList;
}

// Packages for one player -----------------------------------------------------------------------

Ref<PopupShopData> Open(Visit& my, const ShopInfo& goods, TimeSpan time) {
  auto package = New<PopupShopData>();
  package->accountID = my.Id();
  package->popupShopUID = goods.ShopUID;
  package->goodsID = goods.goodsID;
  package->endTime = Clock::Utc() + time;
  // There is one package per popupShopUID, so opening it again takes the place of the old one with
  // a new end.
  Replace(my->popupShopDatas, package, &PopupShopData::popupShopUID);
  return package;
}

ANSWER(OpenPopupshop) {
  for (auto uid : ask.shopUIDs) {
    auto goods = Goods(my, uid);
    auto row = goods ? Tables().PopupShop.Find(&PopupShopScript::goodsID, goods->goodsID) : nullptr;
    // A package still in the list isn't opened again, even if its time is over, so asking twice
    // doesn't extend it.
    if (row && !Has(my->popupShopDatas, &PopupShopData::popupShopUID, uid))
      say.openInfos.push_back(Open(my, *goods, TimeSpan::Hours(double(row->popupShopOpenTime))));
  }
  // The purchase points are looked at only when the client names no goods.
  if (!ask.shopUIDs.empty()) return;

  // Without a wish the player gets what his purchase points are worth.
  auto& packages = my->pointPackageDataList;
  auto steps = Tables().PointPackage.Find(&PointPackageScript::index, 1);
  auto points = my->pointData->totalPoint;
  auto goods = steps ? Find(my.hub.shop->shopInfos, &ShopInfo::goodsID, int(steps->firstCheckGoodsID)) : nullptr;
  if (goods && points >= steps->startPoint) {
    auto package = New<PointPackageData>();
    package->accountID = my.Id();
    package->shopUID = goods->ShopUID;
    package->goodsID = goods->goodsID;
    package->packagePoint = points - (points - steps->startPoint) % steps->repeatPoint;
    package->startTime = Clock::Utc();
    package->endTime = package->startTime + TimeSpan::Days(1);
    // Each step gives one package. A bought or expired one still in the list keeps its step from
    // being opened again.
    if (!Has(packages, &PointPackageData::packagePoint, package->packagePoint)) packages.push_back(package);
  }
  say.pointerPackageDataList = packages;
}

ANSWER(OpenStarterPackage) {
  // Only goods of the Level kind are opened, for three days; other or unknown IDs are passed over
  // without an error.
  for (auto uid : ask.shopUIDs)
    if (auto goods = Goods(my, uid); goods && goods->shopOpenType == ShopOpenType::Level)
      say.openInfos.push_back(Open(my, *goods, TimeSpan::Days(3)));
}

}  // namespace

// Starts the limit anew for one kind of goods, whatever its reset period, and for each shop entry
// that sells it.
void SellAgain(Visit& my, int goodsID) {
  for (auto& purchase : my.All<UserPurchaseInfo>())
    if (auto goods = Goods(my, purchase->ShopUID); goods && goods->goodsID == goodsID)
      purchase->initCount = purchase->buyCount;
}

}  // namespace sample
