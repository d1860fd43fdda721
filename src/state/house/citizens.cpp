/*
 * Answers questions about the player's citizens from the item list, the registered sets kept in
 * the house data and the script tables, and changes none of them. Whether a set can be registered
 * runs through CitizensOf, which unpacks a table row, and CheckHaveAgitCitizenItem, which compares
 * each citizen in it with the items. The reward functions join an item's rarity and awakening to a
 * table row, and the total goes over the citizens placed in the house. Nothing is cached, so each
 * call reflects the data as it is then.
 */
#include "state/house/citizens.hpp"

#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/records.hpp"
#include "state/house/agit.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/server_events.hpp"
#include "state/user_info.hpp"

using namespace Defines;
using Row = CitizenCollectionInfoScript;

namespace ZKUserInfo {

Ref<AgitCitizenCollectionData> GetAgitCitizenCollectionData(int collectionID) {
  return Find(my.agitData->agitCitizenCollection, &AgitCitizenCollectionData::citizenCollectionID, collectionID);
}
Ref<AgitSeafishData> GetAgitSeafishData(int seafishID) {
  return Find(my.agitData->agitSeafishs, &AgitSeafishData::seafishID, seafishID);
}

static bool IsCitizen(const ItemData& item) { return ExtendedHelper::GetItemType(item) == ItemType::Citizen; }
List<Ref<ItemData>> GetAgitCitizenItem() { return FindAll(my.Items, IsCitizen); }
List<Ref<ItemData>> GetAgitCitizenItemByRarity(ItemRarity rarity) {
  if (rarity == ItemRarity::None) return GetAgitCitizenItem();
  return FindAll(
      my.Items, [=](auto& item) { return IsCitizen(item) && DataManager::GetItemRarityEnum(item.ItemType) == rarity; });
}
// A piece with no available count left is dropped, even when its record is still among the items.
List<Ref<ItemData>> GetAgitCitizenPieceItem() {
  return FindAll(my.Items, [](auto& item) {
    return ExtendedHelper::GetItemType(item) == ItemType::CitizenPiece && ExtendedHelper::GetAvailableCount(item) > 0;
  });
}
// The awakening is a minimum: a citizen at 3 satisfies a set that asks for 2, but not one that
// asks for 4.
bool CheckHaveAgitCitizenItem(std::int64_t itemType, int awake) {
  return Has(my.Items, &ItemData::ItemType, itemType, [=](auto& item) { return item.awake >= awake; });
}

std::vector<CollectedCitizen> CitizensOf(const Row& set) {
  std::vector<CollectedCitizen> citizens{{set.citizen1ItemType, set.citizen1Awake},
                                         {set.citizen2ItemType, set.citizen2Awake},
                                         {set.citizen3ItemType, set.citizen3Awake},
                                         {set.citizen4ItemType, set.citizen4Awake}};
  // Unused slots hold no positive item type. If they stayed, Registrable would demand them of the
  // player like real citizens, and a set of two could not pass.
  std::erase_if(citizens, [](auto& citizen) { return citizen.itemType <= 0; });
  return citizens;
}
// A set qualifies when it is not registered yet, is not locked, and each of its citizens is owned
// and awakened far enough.
static bool Registrable(const Row& row) {
  return !GetAgitCitizenCollectionData(row.citizenCollectionID) && !IsCitizenCollectionLock(row.citizenCollectionID) &&
         std::ranges::all_of(CitizensOf(row),
                             [](auto& citizen) { return CheckHaveAgitCitizenItem(citizen.itemType, citizen.awake); });
}
// Rows of category None are passed over here, so they raise no alarm. The overload below compares
// the category exactly, so None is no wildcard there.
bool CheckForActiveCitizenCollection() {
  return bool(Tables().CitizenCollectionInfo.Find(
      [](auto& row) { return row.citizenCollectionCategory != Category::None && Registrable(row); }));
}
bool CheckForActiveCitizenCollection(Category category) {
  return bool(Tables().CitizenCollectionInfo.Find(
      [=](auto& row) { return row.citizenCollectionCategory == category && Registrable(row); }));
}
// The registered record is matched by its ID to a table row to learn its category. A registered
// set whose row is gone counts only under None.
int GetCountOfCitizenColletionWitchAllOwn(Category category) {
  return CountOf(my.agitData->agitCitizenCollection, [=](auto& own) {
    return category == Category::None || Tables().CitizenCollectionInfo.Find([&](auto& row) {
      return row.citizenCollectionID == own.citizenCollectionID && row.citizenCollectionCategory == category;
    });
  });
}

// The reward depends on both the awakening and the rarity. Without an item row or a matching
// awakening row it is 0, so sums can go on.
std::int64_t GetAgitCitizenRewardValue(const ItemData& citizen) {
  auto item = DataManager::GetItemInfoScriptData(citizen.ItemType);
  if (!item) return 0;
  auto step = Tables().CitizenAwakeInfo.Find(
      [&](auto& row) { return row.citizenAwaken == citizen.awake && row.citizenRarity == item->rarity; });
  return step ? step->seafishRewardCount : 0;
}
std::int64_t GetAllAgitCitizenRewardValue() {
  std::int64_t sum = 0;
  // For a placed citizen objectUID holds the item type, not the ID of a single item. One that is
  // no longer among the items adds nothing.
  for (auto& placed : House().Placed(AgitObjectType::Citizen))
    if (auto citizen = GetItemInfoByItemType(placed->objectUID)) sum += GetAgitCitizenRewardValue(*citizen);
  return sum;
}

}  // namespace ZKUserInfo
