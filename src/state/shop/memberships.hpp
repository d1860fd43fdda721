#pragma once
// Monthly memberships: what they are, and which of them the player has.
#include "client.hpp"

namespace DataManager {

inline auto GetMonthlyMembershipInfo(Defines::MembershipType type) {
  return Tables().MonthlyMembershipPk.Find(&MonthlyMembershipPkScript::membershipType, type);
}
Ref<MembershipBuffScript> GetMonthlyMembershipBuff(Defines::MembershipType type, Defines::BuffType buff,
                                                   std::int64_t itemType);
// One more purchase would pass the limit.
bool IsMonthlyMembershipMaximum(const MonthlyMembershipData& membership);
// By how many days; -1 when there is none.
std::int32_t GetRemainDayActivationMonthlyMembership(const MonthlyMembershipData& membership);

}  // namespace DataManager

namespace ZKUserInfo {

Ref<MonthlyMembershipData> GetRunningMembership(Defines::MembershipType type);  // the player's; none before and after
// What it adds, as the table has it; 0 without one.
std::int64_t GetMembershipBonus(Defines::MembershipType type, Defines::BuffType buff);
bool CheckAdPassMembership();  // one that brings rewards for adverts without the advert

}  // namespace ZKUserInfo
