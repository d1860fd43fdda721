#include "state/shop/memberships.hpp"

#include "state/events/boosting.hpp"
#include "state/shop/shop.hpp"
#include "state/tables/indexes.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace DataManager {

Ref<MembershipBuffScript> GetMonthlyMembershipBuff(MembershipType type, BuffType buff, std::int64_t itemType) {
  return Tables().MembershipBuff.Find(&MembershipBuffScript::membershipType, type, [=](auto& row) {
    return row.buffType == buff && (buff != BuffType::AddItemCountRate || row.itemType == itemType);
  });
}
// By how many days one more purchase would pass the limit.
static std::int32_t DaysBeyondLimit(const MonthlyMembershipData& membership, const MonthlyMembershipPkScript& row) {
  return ShopData::GetMonthlyMembershipRemainDays(membership) + row.membershipTerm - row.membershipMax;
}
bool IsMonthlyMembershipMaximum(const MonthlyMembershipData& membership) {
  auto row = GetMonthlyMembershipInfo(membership.membershipType);
  return row && DaysBeyondLimit(membership, *row) > 0;
}
std::int32_t GetRemainDayActivationMonthlyMembership(const MonthlyMembershipData& membership) {
  auto row = GetMonthlyMembershipInfo(membership.membershipType);
  return row ? DaysBeyondLimit(membership, *row) : -1;
}

static Ref<BuffInfoScript> Buff(ContentsType contents, std::int32_t index) {
  return Tables().BuffInfo.Find(&BuffInfoScript::contentsType, contents, [=](auto& row) { return row.index == index; });
}
Ref<BuffInfoScript> GetBuffInfo(ContentsType contents, std::int32_t index) {
  return ZKUserInfo::CheckBoostingServerIsAvailable() ? Buff(contents, index) : nullptr;
}
List<Ref<BuffInfoScript>> GetBuffInfoListByContentsType(
    const std::vector<std::pair<ContentsType, std::int32_t>>& wanted) {
  auto buffs = List<Ref<BuffInfoScript>>::Empty();
  for (auto [contents, index] : wanted)
    if (auto buff = Buff(contents, index)) buffs.push_back(buff);
  return buffs;
}

bool IsFirstPaymentDoubleItem(std::int32_t goodsID) {
  auto& doubled = indexes.firstPaymentDoubleItemList;
  return std::find(doubled.begin(), doubled.end(), goodsID) != doubled.end();
}
List<Ref<PopupShopScript>> GetPointPopupShopInfoList() {
  auto points = ZKUserInfo::my.pointData ? ZKUserInfo::my.pointData->totalPoint : 0;
  return Tables().PopupShop.All([=](auto& row) {
    return row.shopOpenType == ShopOpenType::Lock ||
           (row.shopOpenType == ShopOpenType::Point && points >= row.shopOpenVal);
  });
}
List<Ref<UserResourceBarScript>> GetUserResourceBarListBySubTab(std::int32_t bar, ShopSubTab tab) {
  return Tables().UserResourceBar.All(&UserResourceBarScript::resourceBarType, bar,
                                      [=](auto& row) { return row.ShopSubTab == int(tab); });
}

List<Ref<ShowMainEventScript>> GetShowMainEventInfoList(ShowEventUIType where) {
  return Tables().ShowMainEvent.All([=](auto& row) { return row.show == where || row.show == ShowEventUIType::ALL; });
}

}  // namespace DataManager

namespace ZKUserInfo {

Ref<MonthlyMembershipData> GetRunningMembership(MembershipType type) {
  auto goods = DataManager::GetMonthlyMembershipInfo(type);
  auto membership = goods ? my.shopData->GetMonthlyMembershipData(goods->goodsID) : nullptr;
  return membership && ShopData::IsMonthlyMembership(*membership) ? membership : nullptr;
}
std::int64_t GetMembershipBonus(MembershipType type, BuffType buff) {
  auto row = GetRunningMembership(type) ? DataManager::GetMonthlyMembershipBuff(type, buff, 0) : nullptr;
  return row ? std::int64_t(row->buffValue) : 0;
}

}  // namespace ZKUserInfo
