#pragma once
// Memberships, buffs, popup shops, resource bars and other small tables of the shop and the event screens.
#include "client.hpp"

namespace DataManager {

// Monthly memberships
inline auto GetMonthlyMembershipInfo(Defines::MembershipType type) {
  return Tables().MonthlyMembershipPk.Find(&MonthlyMembershipPkScript::membershipType, type);
}
Ref<MembershipBuffScript> GetMonthlyMembershipBuff(Defines::MembershipType type, Defines::BuffType buff,
                                                   std::int64_t itemType);
// One more purchase would pass the limit.
bool IsMonthlyMembershipMaximum(const MonthlyMembershipData& membership);
// By how many days; -1 when there is none.
std::int32_t GetRemainDayActivationMonthlyMembership(const MonthlyMembershipData& membership);

// Buffs of the boosting server, as long as it boosts the player
Ref<BuffInfoScript> GetBuffInfo(Defines::ContentsType contents, std::int32_t index);
// Those of the table, whether they hold now or not
List<Ref<BuffInfoScript>> GetBuffInfoListByContentsType(
    const std::vector<std::pair<Defines::ContentsType, std::int32_t>>& wanted);

// Shops
inline auto GetGoodsRewardListByGoodsID(std::int64_t goodsID) {
  return Tables().GoodsRewardGroup.All(&GoodsRewardGroupScript::goodsID, goodsID);
}
bool IsFirstPaymentDoubleItem(std::int32_t goodsID);
List<Ref<PopupShopScript>> GetPointPopupShopInfoList();  // those that the player's points have opened
inline auto GetPointPackageConditionByIndex(std::int64_t index) {
  return Tables().PointPackage.Find(&PointPackageScript::index, index);
}
inline auto GetGachaInfoByCostType(std::int64_t itemType) {
  return Tables().GachaInfo.Find(&GachaInfoScript::costType, itemType);
}
inline auto GetBoxItemMaxValueScript(std::int64_t itemType) {
  return Tables().BoxItemMaxValue.Find(&BoxItemMaxValueScript::itemType, itemType);
}
inline auto GetUserResourceBarList(std::int32_t bar) {
  return Tables().UserResourceBar.All(&UserResourceBarScript::resourceBarType, bar);
}
List<Ref<UserResourceBarScript>> GetUserResourceBarListBySubTab(std::int32_t bar, Defines::ShopSubTab tab);

// Events
List<Ref<ShowMainEventScript>> GetShowMainEventInfoList(Defines::ShowEventUIType where);
inline auto GetEventAttendanceByEventSubID(std::int32_t eventSubID) {
  return Tables().EventAttendance.Find(&EventAttendanceScript::eventSubID, eventSubID);
}
inline auto GetEventAttendanceListByEventSubID(std::int32_t eventSubID) {
  return Tables().EventAttendance.All(&EventAttendanceScript::eventSubID, eventSubID);
}

}  // namespace DataManager

namespace ZKUserInfo {

Ref<MonthlyMembershipData> GetRunningMembership(Defines::MembershipType type);  // the player's; none before and after
// What it adds, as the table has it; 0 without one.
std::int64_t GetMembershipBonus(Defines::MembershipType type, Defines::BuffType buff);

}  // namespace ZKUserInfo
