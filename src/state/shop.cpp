/*
 * Holds the goods on sale, the player's purchases and his packages, and works out prices and
 * counts from them. Goods and purchases are separate maps with the same key, ShopUID, so a price
 * or a remaining count joins the two. AddShopInfo starts the goods afresh, while the other setters
 * merge into what is there.
 */
#include "state/shop.hpp"

#include "model/lists.hpp"
#include "model/rules/times.hpp"
#include "state/items.hpp"
#include "state/seasons.hpp"
#include "tables/queries/goods.hpp"

using namespace Defines;

template <class Record>
static Ref<Record> Entry(const std::map<std::int64_t, Ref<Record>>& records, std::int64_t key) {
  auto at = records.find(key);
  return at == records.end() ? nullptr : at->second;
}

// Goods -----------------------------------------------------------------------------------------

Ref<ShopInfo> ShopData::Listed(std::int64_t shopUID) const {
  auto goods = Entry(dicShopInfo, shopUID);
  return goods && ExtendedHelper::CheckOpenTime(*goods) ? goods : nullptr;
}
// The map is keyed by ShopUID, so this has to go through it; if several entries share a goodsID,
// the one with the lowest ShopUID comes back.
Ref<ShopInfo> ShopData::GetShopInfoByGoodID(int goodsID) const {
  for (auto& [uid, goods] : dicShopInfo)
    if (goods->goodsID == goodsID) return goods;
  return {};
}
Ref<UserPurchaseInfo> ShopData::TryGetUserPurchaseInfoByUid(std::int64_t shopUID) const {
  return Entry(dicUserPurchaseInfo, shopUID);
}
std::int64_t ShopData::CalcCurrentBuyCount(std::int64_t shopUID) const {
  auto purchases = TryGetUserPurchaseInfoByUid(shopUID);
  return purchases ? ExtendedHelper::GetBuyCount(*purchases) : 0;
}
// The purchases so far go into the lookup because some prices depend on them. Goods that aren't
// listed give an empty item and not null, so callers can read its count directly.
Ref<ItemData> ShopData::GetGoodsCost(std::int64_t shopUID) const {
  auto goods = Listed(shopUID);
  return goods ? DataManager::GetGoodsCost(goods->costType, goods->costID, CalcCurrentBuyCount(shopUID))
               : New<ItemData>();
}
std::int64_t ShopData::GetOnceBuyableCount(std::int64_t shopUID) const {
  auto goods = Listed(shopUID);
  if (!goods) return 0;
  // A day reward package can be bought once, and not again while the last one is in progress.
  if (goods->buyInitType == BuyInitType::ShopDayRewardPackage) {
    auto package = GetShopDayRewardPackageDataByGoodID(goods->goodsID);
    return package && package->shopDayRewardState == ShopDayRewardState::Progress ? 0 : 1;
  }
  // Limited goods give what is left and ignore the player's means: 5 allowed and 2 bought leaves
  // 3.
  if (goods->buyInitType != BuyInitType::Normal) return goods->buyCount - CalcCurrentBuyCount(shopUID);
  if (goods->buyCountPerTime == MaxBuyCountPerTime::Count99) return 99;
  if (goods->buyCountPerTime == MaxBuyCountPerTime::Count999) return 999;
  auto cost = GetGoodsCost(shopUID);  // as many as the player can pay for
  // With 2500 in hand and a price of 300 this gives 8; with 200 the division gives 0, which is
  // raised to 1. The test for a zero price also keeps the division from failing.
  return cost->ItemCount
             ? std::max<std::int64_t>(1, ZKUserInfo::GetResourceValue(cost->ItemType) / cost->ItemCount)
             : 1;
}

void ShopData::AddShopInfo(const List<Ref<ShopInfo>>& goods) {
  dicShopInfo.clear();
  limitShopInfo.clear();
  summerShopInfo.clear();
  for (auto& one : goods) {
    // emplace reports false for a ShopUID already present. Skipping it here too keeps the two side
    // maps in step with dicShopInfo.
    if (!one || !dicShopInfo.emplace(one->ShopUID, one).second) continue;
    if (one->shopType == ShopType::PopupShop) limitShopInfo[one->ShopUID] = one;
    if (one->shopType == ShopType::SummerShop) summerShopInfo[one->ShopUID] = one;
  }
}
void ShopData::AddUserPurchaseInfo(const Ref<UserPurchaseInfo>& purchase) {
  if (purchase) dicUserPurchaseInfo[purchase->ShopUID] = purchase;
}

// Packages --------------------------------------------------------------------------------------

void ShopData::AddLimitPopupShopInfo(const List<Ref<PopupShopData>>& packages) {
  for (auto& package : packages)
    if (package) limitPopupShopDic[package->popupShopUID] = package;
}
void ShopData::SetShopLockerData(const List<Ref<CashPurchaseLocker>>& lockers) {
  for (auto& locker : lockers) Replace(purchaseLockerData, locker, &CashPurchaseLocker::orderId);
}
void ShopData::SetShopDayRewardData(const List<Ref<ShopDayRewardPackageData>>& packages) {
  for (auto& package : packages) Replace(shopDayRewardData, package, &ShopDayRewardPackageData::goodsID);
}
void ShopData::SetShopLevelRewardData(const List<Ref<ShopLevelRewardPackageData>>& packages) {
  using Package = ShopLevelRewardPackageData;
  // The key is goodsID together with accountID, so records of the same goods for different
  // accounts stay side by side.
  for (auto& package : packages)
    Replace(shopLevelUpRewardData, package, &Package::goodsID, &Package::accountID);
}
// A renewed membership moves to the end, so the order of the list follows the latest update.
void ShopData::SetMonthlyMembershipData(const List<Ref<MonthlyMembershipData>>& memberships) {
  for (auto& membership : memberships)
    MoveToEnd(monthlyMembershipDatas, membership, &MonthlyMembershipData::goodsID);
}
Ref<ShopDayRewardPackageData> ShopData::GetShopDayRewardPackageDataByGoodID(std::int64_t goodsID) const {
  return Find(shopDayRewardData, &ShopDayRewardPackageData::goodsID, goodsID);
}
Ref<ShopLevelRewardPackageData> ShopData::GetShopLevelUpRewardPackageDataByGoodID(
    std::int64_t goodsID) const {
  return Find(shopLevelUpRewardData, &ShopLevelRewardPackageData::goodsID, goodsID);
}
Ref<MonthlyMembershipData> ShopData::GetMonthlyMembershipData(int goodsID) const {
  return Find(monthlyMembershipDatas, &MonthlyMembershipData::goodsID, goodsID);
}
// With the end on day 130, day 100 leaves 30 and day 130 or later leaves 0. The day season has to
// be known first: until then SeasonCount gives -1, and the result is one more than endDaySeason.
int ShopData::GetMonthlyMembershipRemainDays(const MonthlyMembershipData& membership) {
  return std::max(0, membership.endDaySeason - ZKUserInfo::SeasonCount(SeasonType::Day));
}
