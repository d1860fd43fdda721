#pragma once
// The jewels of pets: one socket for a hero jewel, one for a legend jewel. A jewel may serve only some units.
#include "client.hpp"

namespace ZKUserInfo {

Ref<PetEquipJewelData> GetPetEquipJewelData(int petID);
inline Ref<PetEquipJewelData> GetPetEquipData(int petID) { return GetPetEquipJewelData(petID); }
std::int64_t GetEquipedJewelSocket(int petID, Defines::ItemRarity rarity);  // what it holds, 0 for nothing
List<Ref<ItemData>> GetPetEquipItemData(const Ref<PetEquipJewelData>& pet);

// Open from the rarity of its jewels on, if the pet's stats hold one.
bool IsSocketOpen(const ItemInfoScript& pet, Defines::ItemRarity socket);

// Whether it sits in a socket: of any pet, of that pet, of that pet and rarity. 0 sits in every empty one.
bool CheakEquipedJewel(std::int64_t jewelUID);
bool CheakEquipedJewel(std::int64_t jewelUID, int petID);
bool CheakEquipedJewel(std::int64_t jewelUID, int petID, Defines::ItemRarity rarity);

// Whom it serves
Ref<PetJewelData> GetPetJewelData(std::int64_t jewelUID);
Defines::EUNIT_CLASS_TYPE GetJewelClassType(std::int64_t jewelUID);
Defines::UnitRegionType GetJewelRegionType(std::int64_t jewelUID);
int GetJewelLimitedUnitType(std::int64_t jewelUID);

}  // namespace ZKUserInfo
