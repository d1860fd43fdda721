#pragma once
// What gifts are worth for a friendship.
#include "client.hpp"

namespace DataManager {

// Of one, with what the unit likes about it
std::int64_t GetGiftPoint(const ItemData& gift, const UnitInfoScript& unit);
std::int64_t GetFriendShipGiftBonus(const ItemData& gift, const UnitInfoScript& unit);  // per thousand
bool CheckFriendShipGiftBonus(const ItemData& gift, const Ref<UnitInfoScript>& unit);
std::int64_t GetFriendShipGiftItemPointMinValue();

}  // namespace DataManager
