#pragma once
// Which unit a piece of equipment is bound to, and which one wears it.
#include "client.hpp"

namespace ZKUserInfo {

Ref<EquipmentUnitStat> GetEquipUnitStatByItemUID(std::int64_t itemUID);  // the unit that some of its stats are for
bool IsCheckEquipedItem(Defines::ItemEquipType slot, std::int64_t itemUID);  // some unit wears it there

}  // namespace ZKUserInfo

namespace DataManager {

bool IsSelectUnitEquipItem(const Ref<ItemData>& item);  // the player has yet to choose its unit

}  // namespace DataManager
