/*
 * Answers questions about the player's pets and jewels by joining the records in `my` with the pet
 * tables. Socket questions start from a pet's PetEquipJewelData, which holds one jewel UID per
 * socket; limits on who a jewel serves come from its PetJewelData. The list functions walk the pet
 * index and ask GetResourceValue how many of each the player has. Nothing here changes the player
 * state.
 */
#include "state/pets/pets.hpp"

#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/tables/indexes.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace ZKUserInfo {

Ref<PetEquipJewelData> GetPetEquipJewelData(int petID) {
  return Find(my.petEquipJewelData, &PetEquipJewelData::petID, petID);
}

static bool Holds(const PetEquipJewelData& pet, std::int64_t jewelUID) {
  return pet.heroSlot == jewelUID || pet.legendSlot == jewelUID;
}
// Only Legend and Hero have sockets; another rarity gives 0, just like an empty socket.
static std::int64_t Socket(const PetEquipJewelData& pet, ItemRarity rarity) {
  return rarity == ItemRarity::Legend ? pet.legendSlot : rarity == ItemRarity::Hero ? pet.heroSlot : 0;
}
std::int64_t GetEquipedJewelSocket(int petID, ItemRarity rarity) {
  auto pet = GetPetEquipJewelData(petID);
  return pet ? Socket(*pet, rarity) : 0;
}
List<Ref<ItemData>> GetPetEquipItemData(const Ref<PetEquipJewelData>& pet) {
  // A null pet matches no item, so the result is an empty list.
  return FindAll(my.Items, [&](auto& item) { return pet && Holds(*pet, item.ItemUID); });
}

bool IsSocketOpen(const ItemInfoScript& pet, ItemRarity socket) {
  auto row = Tables().PetInfo.Find(&PetInfoScript::petID, ExtendedHelper::GetItemType3ID(pet.ItemType));
  // The pet's rarity may be above the socket's, but the stat must name the socket's rarity
  // exactly: a Legend pet whose stats open only Hero has no open legend socket.
  return row && pet.rarity >= socket &&
         std::ranges::any_of(DataManager::GetPetStatList(row->statGroup), [=](auto& stat) {
           return stat->statType == EStatType::OPEN_PET_EQUIP_GEM && stat->rarity == socket;
         });
}

bool CheakEquipedJewel(std::int64_t jewelUID) {
  return Has(my.petEquipJewelData, [=](auto& pet) { return Holds(pet, jewelUID); });
}
bool CheakEquipedJewel(std::int64_t jewelUID, int petID) {
  auto pet = GetPetEquipJewelData(petID);
  return pet && Holds(*pet, jewelUID);
}
bool CheakEquipedJewel(std::int64_t jewelUID, int petID, ItemRarity rarity) {
  auto pet = GetPetEquipJewelData(petID);
  // The rarity is tested first because Socket gives 0 for the others, and a jewelUID of 0 would
  // then match.
  return pet && (rarity == ItemRarity::Legend || rarity == ItemRarity::Hero) && Socket(*pet, rarity) == jewelUID;
}

Ref<PetJewelData> GetPetJewelData(std::int64_t jewelUID) {
  return Find(my.petJewelData, &PetJewelData::jewelUid, jewelUID);
}
EUNIT_CLASS_TYPE GetJewelClassType(std::int64_t jewelUID) {
  auto jewel = GetPetJewelData(jewelUID);
  return jewel ? jewel->limitUnitClass : EUNIT_CLASS_TYPE::None;
}
UnitRegionType GetJewelRegionType(std::int64_t jewelUID) {
  auto jewel = GetPetJewelData(jewelUID);
  return jewel ? jewel->limitRegion : UnitRegionType::None;
}
int GetJewelLimitedUnitType(std::int64_t jewelUID) {
  auto jewel = GetPetJewelData(jewelUID);
  return jewel ? jewel->limitUnitID : 0;
}

List<Ref<ItemData>> GetRarityPetItem(ItemRarity rarity) {
  return FindAll(my.Items, [=](auto& item) {
    return ExtendedHelper::GetItemType(item) == ItemType::Pet &&
           DataManager::GetItemRarityEnum(item.ItemType) == rarity;
  });
}
// With 37 held, maxValue 20 gives 20 and the denominator is ignored; maxValue 0 with denominator
// 10 gives 37 / 10 * 10 = 30. If both are 0 the count is 0, without a division. Pets with a count
// of 0 stay in the list.
std::vector<std::pair<Ref<ItemInfoScript>, int>> GetPetItemInfoDic(int denominator, int maxValue) {
  std::vector<std::pair<Ref<ItemInfoScript>, int>> pets;
  for (auto& pet : DataManager::GetpetItemList()) {
    int held = int(GetResourceValue(pet->ItemType));
    pets.emplace_back(pet, maxValue >= 1 ? std::min(held, maxValue)
                           : denominator ? held / denominator * denominator
                                         : 0);
  }
  return pets;
}

}  // namespace ZKUserInfo

namespace DataManager {

List<Ref<ItemInfoScript>> GetFilteredPetItemList(std::int32_t count) {
  // Without pets the list is absent; with pets of which none reaches the count it is present but
  // empty.
  if (GetpetItemList().empty()) return {};
  auto pets = List<Ref<ItemInfoScript>>::Empty();
  for (auto& pet : GetpetItemList())
    if (ZKUserInfo::GetResourceValue(pet->ItemType) >= count) pets.push_back(pet);
  return pets;
}
List<Ref<ItemInfoScript>> GetItemInfoListFromDicByRarity(const ItemCounts& counts, ItemRarity rarity) {
  auto items = List<Ref<ItemInfoScript>>::Empty();
  for (auto& [item, count] : counts)
    if (item->rarity == rarity && count > 0) items.push_back(item);
  return items;
}

const std::vector<Ref<ItemInfoScript>>& GetpetItemList() { return indexes.petScriptList; }
Ref<ItemInfoScript> GetpetItemScript(std::int64_t itemType) {
  for (auto& pet : indexes.petScriptList)
    if (pet->ItemType == itemType) return pet;
  return {};
}

}  // namespace DataManager
