#pragma once
// What units and equipment need to grow, forge lines, the size of parties, and which unit an ignition
// weapon or a bound item is meant for.
#include "client.hpp"

namespace DataManager {

// Units
Ref<UnitLevelScript> GetNextGetLevelUpRewardScript(std::int32_t level);  // the next level that pays something
std::int64_t GetUnitOverComeItemType(Defines::ItemRarity rarity);        // -1: such units can't overcome
std::int32_t GetUnitAwakeInfoItemType(const Ref<UnitAwakeInfoScript>& step, Defines::ItemRarity rarity);
bool VaildUnitAwake2Info(const Ref<UnitAwakeInfoScript>& step, Defines::ItemRarity rarity);
Ref<UnitAwakeNameScript> GetUnitAwakeName(Defines::EUNIT_CLASS_TYPE unitClass, std::int32_t awake);
inline auto GetPetStatList(std::int32_t statGroup) {
  return Tables().PetStat.All(&PetStatScript::statGroup, statGroup);
}

// Parties
inline auto GetPartyConfigInfo(Defines::PartyType type) {
  return Tables().PartyConfig.Find(&PartyConfigScript::partyType, type);
}
std::int32_t GetPartyMaxCount(Defines::PartyType type);

// Forge: lines count from 1 to 3
Defines::EStatType GetEquipmentForgeStat(const EquipmentForgeData& forge, std::int32_t line);
using ForgeStat = std::pair<Defines::EStatType, std::int64_t>;
ForgeStat GetEquipmentForgeStatValue(const EquipmentForgeData& forge, std::int32_t line);
ForgeStat GetEquipmentForgeStatValue(const EquipmentForgeData& forge, Defines::EStatType stat);
bool IsUnidentifiedForgeStat(const EquipmentForgeData& forge);  // a line that the item has room for is empty
List<Ref<EquipForgeCostScript>> GetUseableForgeStone(Defines::ItemEquipGroupType group, Defines::ItemRarity rarity);

// Moving an enhancement to another item
using TransmissionMaterials = List<Ref<TransmissionMaterialScript>>;
Ref<TransmissionMaterialScript> GetTransMissionMaterialInfo(Defines::ItemEquipType slot, Defines::ItemRarity rarity,
                                                            Defines::ItemTier tier, std::int32_t enhance);
// As many as are shown.
TransmissionMaterials GetTransMissionMaterialInfoList(Defines::ItemEquipType slot, Defines::ItemRarity rarity,
                                                      Defines::ItemTier tier);

// Artifacts: options change on those of legend rarity that are fully enhanced
bool IsOptionChangeableArtifact(const Ref<ItemData>& item, bool checkEnhance);
List<Ref<ItemData>> GetOptionChangeableArtifactList(const Ref<ItemData>& except);

// Which unit an item is for
// The unit has the weapon's special effect.
bool IsEquipUniqueIgnitionWeapon(const UnitInfoScript& unit, std::int64_t weapon);
bool IsSelectUnitEquipItem(const Ref<ItemData>& item);  // the player has yet to choose its unit
inline bool IsCollaboIgnitionWeapon(std::int64_t itemType) {
  return bool(Tables().CollaboIgnitionLock.Find(&CollaboIgnitionLockScript::lockItemType, itemType));
}

// Small lists of items
// Pets that the player has so many of; absent when there are no pets.
List<Ref<ItemInfoScript>> GetFilteredPetItemList(std::int32_t count);
using ItemCounts = std::vector<std::pair<Ref<ItemInfoScript>, std::int32_t>>;
List<Ref<ItemInfoScript>> GetItemInfoListFromDicByRarity(const ItemCounts& counts, Defines::ItemRarity rarity);
inline bool IsBanHammerItem(std::int64_t itemType) {
  return bool(Tables().GodInventoryBanHammerItems.Find(&GodInventoryBanHammerItemsScript::itemType, itemType));
}

}  // namespace DataManager
