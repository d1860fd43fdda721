#pragma once
// Pets, and the jewels in their sockets: one for a hero jewel, one for a legend jewel.
#include "client.hpp"

namespace DataManager {

const std::vector<Ref<ItemInfoScript>>& GetpetItemList();  // all pets that there are
Ref<ItemInfoScript> GetpetItemScript(std::int64_t itemType);
inline auto GetPetStatList(std::int32_t statGroup) {
  return Tables().PetStat.All(&PetStatScript::statGroup, statGroup);
}
// Those that the player has so many of; absent when there are no pets.
List<Ref<ItemInfoScript>> GetFilteredPetItemList(std::int32_t count);

using ItemCounts = std::vector<std::pair<Ref<ItemInfoScript>, std::int32_t>>;
List<Ref<ItemInfoScript>> GetItemInfoListFromDicByRarity(const ItemCounts& counts, Defines::ItemRarity rarity);

}  // namespace DataManager

namespace ZKUserInfo {

List<Ref<ItemData>> GetRarityPetItem(Defines::ItemRarity rarity);  // the player's
// How many of each pet a screen may use: up to maxValue, or where that is 0 whole bundles of `denominator`.
std::vector<std::pair<Ref<ItemInfoScript>, int>> GetPetItemInfoDic(int denominator, int maxValue);

// Sockets
Ref<PetEquipJewelData> GetPetEquipJewelData(int petID);
inline Ref<PetEquipJewelData> GetPetEquipData(int petID) { return GetPetEquipJewelData(petID); }
std::int64_t GetEquipedJewelSocket(int petID, Defines::ItemRarity rarity);  // what it holds, 0 for nothing
List<Ref<ItemData>> GetPetEquipItemData(const Ref<PetEquipJewelData>& pet);
// Open from the rarity of its jewels on, if the pet's stats hold one.
bool IsSocketOpen(const ItemInfoScript& pet, Defines::ItemRarity socket);

// Whether a jewel sits in a socket: of any pet, of that pet, of that pet and rarity. 0 sits in every empty one.
bool CheakEquipedJewel(std::int64_t jewelUID);
bool CheakEquipedJewel(std::int64_t jewelUID, int petID);
bool CheakEquipedJewel(std::int64_t jewelUID, int petID, Defines::ItemRarity rarity);

// A jewel may serve only some units.
Ref<PetJewelData> GetPetJewelData(std::int64_t jewelUID);
Defines::EUNIT_CLASS_TYPE GetJewelClassType(std::int64_t jewelUID);
Defines::UnitRegionType GetJewelRegionType(std::int64_t jewelUID);
int GetJewelLimitedUnitType(std::int64_t jewelUID);

}  // namespace ZKUserInfo
