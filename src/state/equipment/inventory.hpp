#pragma once
// The equipment that takes room, worn or not. Ignition weapons take none.
#include "state/items/capacity.hpp"

namespace ZKUserInfo {

// Whether so many more are too many; offers to make room.
bool CheckInventoryAndMoveDecomposition(std::int64_t inputItemCount);
Task<> OfferDecomposition();  // leads to where equipment is taken apart, if the player wants

List<Ref<ItemData>> GetEquipItemList();
List<Ref<ItemData>> GetUnequipedItemList();
List<Ref<ItemData>> GetEquipedItemList();
bool CheckUnequipedItemInInventory();

// Some unit wears something in that slot, or something of that rarity
bool IsCheckEquipedItem(Defines::ItemEquipType slot);
bool IsCheckEquipedItemAndRarity(Defines::ItemEquipType slot, Defines::ItemRarity rarity);
bool IsCheckEquipedItemAndRarity(std::int64_t itemUID, Defines::ItemRarity rarity);

}  // namespace ZKUserInfo
