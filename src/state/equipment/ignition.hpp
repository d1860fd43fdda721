#pragma once
// Ignition weapons, without those that the server keeps hidden.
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
bool IsEquipUniqueIgnitionWeapon(const UnitInfoScript& unit, std::int64_t weapon);  // it has a special effect on her

Ref<EquipEnhanceInfoScript> GetIgnitionEnhanceInfo(std::int32_t enhance);  // the same for every rarity
Ref<IgnitionWeaponAwakeInfoScript> GetIgnitionAwakeInfo(Defines::ItemRarity rarity, std::int32_t awake);
List<Ref<EquipIgnitionSubStatScript>> GetIgnitionAwakeStatList(std::int64_t itemType);
Ref<EquipIgnitionSubStatScript> GetIgnitionBasePassive(std::int64_t itemType);

List<Ref<IgnitionCollectionScript>> GetIgnitionWeaponCollectionInfos();
// Those of a rarity; None stands for all
List<Ref<IgnitionCollectionScript>> GetIgnitionCollectionInfoListByRarity(Defines::ItemRarity rarity);

inline bool IsCollaboIgnitionWeapon(std::int64_t itemType) {
  return bool(Tables().CollaboIgnitionLock.Find(&CollaboIgnitionLockScript::lockItemType, itemType));
}

}  // namespace DataManager

namespace ZKUserInfo {

// The player's
List<Ref<ItemData>> GetIgnitionItem();
List<Ref<ItemData>> GetIgnitionItemByRarity(Defines::ItemRarity rarity);  // None: all
Ref<ItemData> GetIgnitionItemByID(int ignitionID);
int GetIgnitionCollectionProgressCount(const List<Ref<ItemData>>& items, Defines::ItemRarity rarity, int awake);

}  // namespace ZKUserInfo
