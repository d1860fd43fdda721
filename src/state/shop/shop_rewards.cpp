// Memberships and packages that pay out over time.
#include "core/notices.hpp"
#include "model/lists.hpp"
#include "model/popups/shop.hpp"
#include "model/rules/rewards.hpp"
#include "model/rules/times.hpp"
#include "state/seasons.hpp"
#include "state/shop/memberships.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

void ShopData::SetShopLockerData(const List<Ref<CashPurchaseLocker>>& lockers) {
  for (auto& locker : lockers) Replace(purchaseLockerData, locker, &CashPurchaseLocker::orderId);
}
void ShopData::SetShopDayRewardData(const List<Ref<ShopDayRewardPackageData>>& packages) {
  for (auto& package : packages) Replace(shopDayRewardData, package, &ShopDayRewardPackageData::goodsID);
}
void ShopData::SetShopLevelRewardData(const List<Ref<ShopLevelRewardPackageData>>& packages) {
  using Package = ShopLevelRewardPackageData;
  // Two fields form the key here, so packages with the same goodsID but another account stay
  // apart.
  for (auto& package : packages) Replace(shopLevelUpRewardData, package, &Package::goodsID, &Package::accountID);
}
void ShopData::SetMonthlyMembershipData(const List<Ref<MonthlyMembershipData>>& memberships) {
  // An updated membership moves to the end, and GetMembershipRewardsPopup shows them in the order
  // of this list.
  for (auto& membership : memberships) MoveToEnd(monthlyMembershipDatas, membership, &MonthlyMembershipData::goodsID);
}
// Gives null when there is no such package, which IsGoodsRemainBuyCount takes as free to buy.
Ref<ShopDayRewardPackageData> ShopData::GetShopDayRewardPackageDataByGoodID(std::int64_t goodsID) const {
  return Find(shopDayRewardData, &ShopDayRewardPackageData::goodsID, goodsID);
}
Ref<ShopLevelRewardPackageData> ShopData::GetShopLevelUpRewardPackageDataByGoodID(std::int64_t goodsID) const {
  return Find(shopLevelUpRewardData, &ShopLevelRewardPackageData::goodsID, goodsID);
}

// Memberships -----------------------------------------------------------------------------------

Ref<MonthlyMembershipData> ShopData::GetMonthlyMembershipData(int goodsID) const {
  return Find(monthlyMembershipDatas, &MonthlyMembershipData::goodsID, goodsID);
}
Ref<MonthlyMembershipData> ShopData::GetMonthlyMembershipData(MembershipType type) const {
  return Find(monthlyMembershipDatas, &MonthlyMembershipData::membershipType, type);
}
// Days are counted in seasons of type Day. A membership that ends at 130 has 2 days left at 128
// and 0 from 130 on. Without a current Day season the answer is 0, so the membership counts as run
// out.
int ShopData::GetMonthlyMembershipRemainDays(const MonthlyMembershipData& membership) {
  auto today = ZKUserInfo::GetSeasonData(SeasonType::Day);
  return today ? std::max(0, membership.endDaySeason - today->seasonCount) : 0;
}
Ref<ShopInfo> ShopData::GetMonthlyMembershipShopInfo(MembershipType type) const {
  auto row = DataManager::GetMonthlyMembershipInfo(type);
  Ref<ShopInfo> regular;
  for (auto& [uid, goods] : dicShopInfo) {
    // Without a table row for the type, all goods are skipped and the result is null.
    if (!row || goods->goodsID != row->goodsID || goods->shopType != ShopType::MonthlyMembership ||
        !ExtendedHelper::CheckOpenTime(*goods))
      continue;
    // Goods on first sale win at once, wherever they stand in the list.
    if (IsFirstSales(*goods)) return goods;
    // First-sale goods that failed the test above must not pass for regular ones. If several
    // regular goods are open, the last one stays.
    if (!IsFirstSalesGoods(*goods)) regular = goods;
  }
  return regular;
}

// Gathers all running memberships into one popup and shows none if there are none.
Task<> ShopData::GetMembershipRewardsPopup() const {
  auto arg = New<PBGetMonthlyMembershipReward>();
  for (auto& membership : monthlyMembershipDatas) {
    auto days = GetMonthlyMembershipRemainDays(*membership);
    if (days < 1) continue;
    auto running = New<MembershipRewardData>();
    running->goodsID = membership->goodsID;
    running->membershipType = membership->membershipType;
    running->remainDays = days;
    // Added before the table lookup, so a membership without a row still appears with its
    // remaining days, only without items.
    arg->membershipRewardDatas.push_back(running);
    auto row = DataManager::GetMonthlyMembershipInfo(membership->membershipType);
    if (!row) continue;
    for (auto& item : ExtendedHelper::RewardsOf(*row)) arg->resourceItemDataList.push_back(item);
  }
  if (arg->membershipRewardDatas.empty()) co_return;
  arg->descStringID = 70162;
  // This popup is requested only after the wait on PopupGetReward, so the two keep their order.
  co_await Opened(EPOPUP_TYPE::PopupGetReward);
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetMonthlyMembershipReward, arg);
}
