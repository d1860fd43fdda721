/*
 * Works out how long memberships run and what they add. The day limit is computed from a
 * membership's record and its table row, and a bonus counts only while the player's own membership
 * has days left, so the lookup of the running one comes before that of its buff.
 */
#include "state/shop/memberships.hpp"

#include "state/shop/shop.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace DataManager {

Ref<MembershipBuffScript> GetMonthlyMembershipBuff(MembershipType type, BuffType buff, std::int64_t itemType) {
  return Tables().MembershipBuff.Find(&MembershipBuffScript::membershipType, type, [=](auto& row) {
    // The item type matters only for AddItemCountRate; with other buffs the first row of that type
    // and buff is taken.
    return row.buffType == buff && (buff != BuffType::AddItemCountRate || row.itemType == itemType);
  });
}
// By how many days one more purchase would pass the limit.
static std::int32_t DaysBeyondLimit(const MonthlyMembershipData& membership, const MonthlyMembershipPkScript& row) {
  // With 25 days left, a term of 30 and a maximum of 50 this gives 5; reaching the maximum exactly
  // gives 0, which still counts as within it.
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

}  // namespace DataManager

namespace ZKUserInfo {

Ref<MonthlyMembershipData> GetRunningMembership(MembershipType type) {
  auto goods = DataManager::GetMonthlyMembershipInfo(type);
  auto membership = goods ? my.shopData->GetMonthlyMembershipData(goods->goodsID) : nullptr;
  return membership && ShopData::IsMonthlyMembership(*membership) ? membership : nullptr;
}
std::int64_t GetMembershipBonus(MembershipType type, BuffType buff) {
  // The item type is passed as 0, so an AddItemCountRate row is found only if its own item type is
  // 0.
  auto row = GetRunningMembership(type) ? DataManager::GetMonthlyMembershipBuff(type, buff, 0) : nullptr;
  return row ? std::int64_t(row->buffValue) : 0;
}

bool CheckAdPassMembership() {
  auto row = Tables().MonthlyMembershipPk.Find(
      [](auto& row) { return row.userEffect == Defines::MonthlyMembershipEffect::NoAD; });
  return row && GetRunningMembership(row->membershipType);
}

}  // namespace ZKUserInfo
