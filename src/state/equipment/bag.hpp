#pragma once
// Which of the player's things the equipment screen lists: those of its tab that can take part in what it does now,
// the best first.
#include "model/popups/equipment.hpp"

using EquipTab = Defines::EquipItemScrollView_EEQUIP_ITEM_FILTER;
using EquipMode = Defines::PopupEquipInfo_EEQUIP_UI_TYPE;

namespace ZKUserInfo {

List<Ref<ItemData>> GetBag(EquipTab tab, EquipMode mode);
bool BelongsTo(EquipTab tab, std::int64_t itemType);
EquipTab TabOf(Defines::ItemEquipType slot);
bool OwnsBox();                                              // one that can be opened

// The best that the player has for each slot of a unit, as battle power counts it. Ignition weapon and artifact stay.
Ref<UnitData> AutoEquipped(const UnitData& unit);
std::int64_t GetItemPower(const ItemData& item, const UnitInfoScript& unit);
// The player owns something for an empty slot of that tab, whoever wears it. Only gear and accessories count.
bool CheckAbleToEquip(const UnitData& unit, EquipTab tab);

}  // namespace ZKUserInfo
