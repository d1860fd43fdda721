#pragma once
// Which of the player's items can serve as material for a piece of equipment, or the other way round.
// Locked and worn pieces are never offered for crafting.
#include "client.hpp"

namespace ZKUserInfo {

using Items = List<Ref<ItemData>>;

// Materials that raise a piece to a fixed step
Items GetItemListForFixedEnhance(const ItemData& selected);
Items GetItemListForFixedAwaken(const ItemData& selected);
Items GetItemListForPromote(const ItemData& selected);  // absent unless it is an accessory
bool CheckOwnFixEnhanceItem(const ItemData& selected);
bool CheckOwnFixAwakenItem(const ItemData& selected);
// What it can be used on; absent for no such material.
Items GetFindFixEnhanceTargetItemList(const ItemData& material);

// Crafting
Items GetCraftTransmissionFindItemList(Defines::ItemEquipType slot, Defines::ItemRarity rarity, Defines::ItemTier tier);
// Enhanced at least, awakened exactly so far.
Items GetCraftMaterialFindItemList(std::int64_t itemType, int enhance, int awake);
Items GetCraftMaterialFindItemList(Defines::ItemEquipType slot, int rarity, int enhance, int awake,
                                   Defines::ItemTier tier);

}  // namespace ZKUserInfo
