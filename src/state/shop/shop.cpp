// Goods and what they cost.
#include "state/shop/shop.hpp"

#include "core/device_manager.hpp"
#include "model/lists.hpp"
#include "model/rules/times.hpp"
#include "state/items/items.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/purchasing.hpp"
#include "state/user_info.hpp"

using namespace Defines;

// Dereferences without a check, so the player's shop data must be set before the first call.
ShopData& Shop() { return *ZKUserInfo::my.shopData; }

void ShopData::AddShopInfo(const Goods& goods) {
  // All three are emptied and filled together, so the limited and summer maps hold only goods that
  // are also in dicShopInfo, and share their records.
  dicShopInfo = limitShopInfo = summerShopInfo = {};
  for (auto& one : goods) {
    if (!one || dicShopInfo.Find(one->ShopUID)) continue;
    dicShopInfo[one->ShopUID] = one;
    if (one->shopType == ShopType::PopupShop) limitShopInfo[one->ShopUID] = one;
    if (one->shopType == ShopType::SummerShop) summerShopInfo[one->ShopUID] = one;
  }
}
void ShopData::AddUserPurchaseInfo(const Ref<UserPurchaseInfo>& purchase) {
  if (purchase) dicUserPurchaseInfo[purchase->ShopUID] = purchase;
}

// Finding goods ---------------------------------------------------------------------------------

static ShopData::Goods Listed(const ShopData::ById<ShopInfo>& all, auto&& wanted) {
  auto listed = ShopData::Goods::Empty();
  // The opening time is checked at each call, so goods come and go without a new answer from the
  // server; keep no list for later.
  for (auto& [uid, goods] : all)
    if (ExtendedHelper::CheckOpenTime(*goods) && wanted(*goods)) listed.push_back(goods);
  return listed;
}

ShopData::Goods ShopData::GetShopList() const {
  return Listed(dicShopInfo, [](auto&) { return true; });
}
Ref<ShopInfo> ShopData::TryGetShopInfoByUID(std::int64_t shopUID) const {
  auto goods = GetShopInfo(shopUID);
  return goods && ExtendedHelper::CheckOpenTime(*goods) ? goods : nullptr;
}
// Goes through all goods without a look at the opening time, so it also finds those that aren't on
// sale now.
Ref<ShopInfo> ShopData::GetShopInfoByGoodID(int goodsID) const {
  for (auto& [uid, goods] : dicShopInfo)
    if (goods->goodsID == goodsID) return goods;
  return {};
}
ShopData::Goods ShopData::GetShopListByType(ShopType type) const {
  return SortedByKey(Listed(dicShopInfo, [=](auto& goods) { return goods.shopType == type; }),
                     [](auto& goods) { return goods.ShopIndex; });
}
ShopData::Goods ShopData::GetRelayPackageList(int relayID) const {
  return SortedByKey(Listed(dicShopInfo, [=](auto& goods) { return goods.relayPackageID == relayID; }),
                     [](auto& goods) { return goods.relayPackageIndex; });
}
ShopData::Goods ShopData::GetSummerShopInfosByEventID(int summerEventID) const {
  // The open condition is compared with an event number only for goods that a summer event opens;
  // both must fit.
  return Listed(summerShopInfo, [=](auto& goods) {
    return goods.shopOpenType == ShopOpenType::SummerEvent && goods.shopOpenCondition == summerEventID;
  });
}
Ref<ShopInfo> ShopData::GetOriginFirstSalesGoods(const ShopInfo& offer) const {
  // Both offers have the same goodsID and differ in their open type, so the first that isn't a
  // first-purchase offer is the regular one.
  for (auto& [uid, goods] : dicShopInfo)
    if (goods->goodsID == offer.goodsID && !IsFirstSalesGoods(*goods)) return goods;
  return {};
}
bool ShopData::CheckBuyFirstPaymentDoubleItem(std::int64_t shopUID) const {
  auto goods = GetShopInfo(shopUID);
  return goods && goods->buyCount > 0 && DataManager::IsFirstPaymentDoubleItem(goods->goodsID);
}

// Buying ----------------------------------------------------------------------------------------

std::int64_t ShopData::CalcCurrentBuyCount(std::int64_t shopUID) const {
  auto purchases = TryGetUserPurchaseInfoByUid(shopUID);
  return purchases ? ExtendedHelper::GetBuyCount(*purchases) : 0;
}
Ref<ItemData> ShopData::GetGoodsCost(std::int64_t shopUID) const {
  // Goods that aren't listed give an empty item instead of null, so callers can read the count at
  // once.
  auto goods = TryGetShopInfoByUID(shopUID);
  return goods ? DataManager::GetGoodsCost(goods->costType, goods->costID, CalcCurrentBuyCount(shopUID))
               : New<ItemData>();
}
std::int64_t ShopData::GetOnceBuyableCount(std::int64_t shopUID) const {
  auto goods = TryGetShopInfoByUID(shopUID);
  if (!goods) return 0;
  // A package that pays by days can't be bought again while it is in progress; otherwise one can
  // be.
  if (goods->buyInitType == BuyInitType::ShopDayRewardPackage) {
    auto package = GetShopDayRewardPackageDataByGoodID(goods->goodsID);
    return package && package->shopDayRewardState == ShopDayRewardState::Progress ? 0 : 1;
  }
  // Goods with a reset have a limit per period: with a limit of 5 and 2 bought, 3 are left.
  if (goods->buyInitType != BuyInitType::Normal) return goods->buyCount - CalcCurrentBuyCount(shopUID);
  if (goods->buyCountPerTime == MaxBuyCountPerTime::Count99) return 99;
  if (goods->buyCountPerTime == MaxBuyCountPerTime::Count999) return 999;
  auto cost = GetGoodsCost(shopUID);  // as many as the player can pay for
  // With 1000 of the item and a price of 300 this gives 3. With only 200 it still gives 1, and a
  // price of 0 gives 1 without a division.
  return cost->ItemCount ? std::max<std::int64_t>(1, ZKUserInfo::GetResourceValue(cost->ItemType) / cost->ItemCount)
                         : 1;
}

// Prices that rise begin anew with each period, as the limits do.
std::int64_t ShopData::GetCalcGoodsCost(const ShopInfo& goods, const UserPurchaseInfo* purchases, int count) {
  // The count of the current period is where the price steps begin; without a record it starts at
  // 0.
  auto made = purchases ? ExtendedHelper::GetBuyCount(*purchases) : 0;
  bool limited = goods.shopType != ShopType::WorldBossSpecial && goods.buyInitType != BuyInitType::Normal;
  auto left = limited ? std::min<std::int64_t>(count, goods.buyCount) : count;
  std::int64_t cost = 0;
  // Each piece is priced by the number bought before it, since the price may change between them.
  // With 2 bought and 3 wanted, the prices after 2, 3 and 4 purchases are added.
  for (std::int64_t i = 0; i < left; ++i)
    cost += DataManager::GetGoodsCost(goods.costType, goods.costID, made + i)->ItemCount;
  return cost;
}

// Looks the goods up without their opening time. Cash goods leave for the store before the guard
// is reached, so buying_ covers only purchases at the server, and the point number goes only with
// cash.
void ShopData::OnPurchase(std::int64_t shopUID, std::int64_t pointPackage) const {
  auto goods = GetShopInfo(shopUID);
  if (!goods) return;
  if (goods->costType == ShopCostType::Cash) return Managers::Purchasing().OnCheckPurchase(shopUID, pointPackage);
  buying_.Send(BuyShopItemReq(Managers::Device().MartketType(), shopUID));
}
