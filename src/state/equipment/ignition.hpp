#pragma once
// Ignition weapons and pets, without those that the server keeps hidden.
#include "client.hpp"

namespace DataManager {

List<Ref<ItemInfoScript>> GetIgnitionItemList();
List<Ref<ItemInfoScript>> GetIgnitionItemListByRarity(Defines::ItemRarity rarity);  // None: all
// Owned ones first, then the rarest.
List<Ref<ItemInfoScript>> IgnitionItemListSort(const List<Ref<ItemInfoScript>>& weapons);
List<Ref<ItemData>> IgnitionIPeaceListSort(const List<Ref<ItemData>>& weapons);

std::int64_t PieceOfIgnitionWeapon(std::int64_t itemType);
// A weapon serves anybody, one unit or those of a region.
bool MayWearIgnitionWeapon(const UnitInfoScript& unit, std::int64_t weapon);

Ref<EquipEnhanceInfoScript> GetIgnitionEnhanceInfo(std::int32_t enhance);  // the same for every rarity
Ref<IgnitionWeaponAwakeInfoScript> GetIgnitionAwakeInfo(Defines::ItemRarity rarity, std::int32_t awake);
List<Ref<EquipIgnitionSubStatScript>> GetIgnitionAwakeStatList(std::int64_t itemType);
Ref<EquipIgnitionSubStatScript> GetIgnitionBasePassive(std::int64_t itemType);

List<Ref<IgnitionCollectionScript>> GetIgnitionWeaponCollectionInfos();
// None: all.
List<Ref<IgnitionCollectionScript>> GetIgnitionCollectionInfoListByRarity(Defines::ItemRarity rarity);

const std::vector<Ref<ItemInfoScript>>& GetpetItemList();
Ref<ItemInfoScript> GetpetItemScript(std::int64_t itemType);

}  // namespace DataManager
