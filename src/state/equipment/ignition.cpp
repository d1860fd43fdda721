/*
 * Answers questions about ignition weapons from two sources: the game's tables, under DataManager,
 * and the player's own items, under ZKUserInfo. The lists taken from the tables leave out what the
 * server's lock lists hide, while lookups of a single row and of the player's items don't consult
 * those lists. In the list functions rarity None means no filter, so the full lists just pass it
 * on. Nothing is kept here between calls, so a result reflects the tables, locks and items of that
 * moment.
 */
#include "state/equipment/ignition.hpp"

#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/items.hpp"
#include "state/equipment/item_stats.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/server_events.hpp"
#include "state/tables/indexes.hpp"
#include "state/units/regions.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace DataManager {

template <class List>
static bool Holds(const List& list, std::int64_t value) {
  return std::find(list.begin(), list.end(), value) != list.end();
}

// Weapons ---------------------------------------------------------------------------------------

List<Ref<ItemInfoScript>> GetIgnitionItemListByRarity(ItemRarity rarity) {
  // Fetched once, since the loop searches it again for weapon after weapon. The lock list holds
  // item types, unlike the one for collections.
  auto hidden = ZKUserInfo::GetIgnitionLockList();
  auto weapons = List<Ref<ItemInfoScript>>::Empty();
  for (auto& weapon : indexes.ignitionScriptList)
    if ((rarity == ItemRarity::None || weapon->rarity == rarity) && !Holds(hidden, weapon->ItemType))
      weapons.push_back(weapon);
  return weapons;
}
List<Ref<ItemInfoScript>> GetIgnitionItemList() { return GetIgnitionItemListByRarity(ItemRarity::None); }

// Works for table rows and owned items alike, because it needs nothing but an ItemType. Ownership
// and rarity are looked up once per item and kept beside it, so that the comparisons don't repeat
// the lookups.
template <class Item>
static List<Ref<Item>> OwnedFirst(const List<Ref<Item>>& items) {
  std::vector<std::tuple<bool, ItemRarity, Ref<Item>>> keyed;
  for (auto& item : items)
    keyed.emplace_back(bool(ZKUserInfo::GetItemInfoByItemType(item->ItemType)),
                       GetItemRarityEnum(item->ItemType), item);
  // Greater-than puts true before false and high rarities before low ones: (owned, 2), (not owned,
  // 5), (owned, 4) become (owned, 4), (owned, 2), (not owned, 5). The item itself isn't compared,
  // and the stable sort leaves ties in the order they came in.
  std::stable_sort(keyed.begin(), keyed.end(), [](auto& a, auto& b) {
    return std::tie(std::get<0>(a), std::get<1>(a)) > std::tie(std::get<0>(b), std::get<1>(b));
  });
  auto sorted = List<Ref<Item>>::Empty();
  for (auto& [owned, rarity, item] : keyed) sorted.push_back(item);
  return sorted;
}
List<Ref<ItemInfoScript>> IgnitionItemListSort(const List<Ref<ItemInfoScript>>& weapons) { return OwnedFirst(weapons); }
List<Ref<ItemData>> IgnitionIPeaceListSort(const List<Ref<ItemData>>& weapons) { return OwnedFirst(weapons); }

// Joins the piece type with the same part of the weapon's number that GetIgnitionItemByID matches
// on.
std::int64_t PieceOfIgnitionWeapon(std::int64_t itemType) {
  return Extension::ToID(ItemPieceType::IgnitionWeapon, ExtendedHelper::GetItemType3ID(itemType));
}
// A weapon without a row is free for anybody. This has to be asked first, because
// IsEquipUniqueIgnitionWeapon answers false for such a weapon too.
bool MayWearIgnitionWeapon(const UnitInfoScript& unit, std::int64_t weapon) {
  return !Tables().IgnitionWeaponInfo.Find(&IgnitionWeaponInfoScript::itemType, weapon) ||
         IsEquipUniqueIgnitionWeapon(unit, weapon);
}

// Growth ----------------------------------------------------------------------------------------

Ref<EquipEnhanceInfoScript> GetIgnitionEnhanceInfo(std::int32_t enhance) {
  return Tables().EquipEnhanceInfo.Find(&EquipEnhanceInfoScript::equipGroup, ItemEquipGroupType::IngnitionWeapon,
                                        [&](auto& row) { return row.enhance == enhance; });
}
Ref<IgnitionWeaponAwakeInfoScript> GetIgnitionAwakeInfo(ItemRarity rarity, std::int32_t awake) {
  return Tables().IgnitionWeaponAwakeInfo.Find([&](auto& row) { return row.rarity == rarity && row.awake == awake; });
}
List<Ref<EquipIgnitionSubStatScript>> GetIgnitionAwakeStatList(std::int64_t itemType) {
  return GetIgnitionWeaponItemOptionStat(itemType);
}
// The counterpart of GetIgnitionAwakeStatList, which returns the rows of the same weapon that
// aren't the base passive.
Ref<EquipIgnitionSubStatScript> GetIgnitionBasePassive(std::int64_t itemType) {
  return Tables().EquipIgnitionSubStat.Find(&EquipIgnitionSubStatScript::equipID, itemType,
                                            [](auto& row) { return row.basePassive; });
}

// Collection ------------------------------------------------------------------------------------

List<Ref<IgnitionCollectionScript>> GetIgnitionCollectionInfoListByRarity(ItemRarity rarity) {
  // These locks are matched against collectionCount, not against an item type.
  auto hidden = ZKUserInfo::GetIgnitionCollectionLockList();
  return Tables().IgnitionCollection.All([&](auto& row) {
    return (rarity == ItemRarity::None || row.rarity == rarity) && !Holds(hidden, row.collectionCount);
  });
}
List<Ref<IgnitionCollectionScript>> GetIgnitionWeaponCollectionInfos() {
  return GetIgnitionCollectionInfoListByRarity(ItemRarity::None);
}

bool IsEquipUniqueIgnitionWeapon(const UnitInfoScript& unit, std::int64_t weapon) {
  auto row = Tables().IgnitionWeaponInfo.Find(&IgnitionWeaponInfoScript::itemType, weapon);
  if (!row) return false;
  if (row->targetType == EquipLimitTargetType::UnitID) return row->targetID == unit.unitID;
  // targetID has two meanings, a unit's ID or the number of a region, so targetType must be
  // checked before comparing. With any other target type the weapon suits no unit.
  if (row->targetType == EquipLimitTargetType::UnitRegion)
    return row->targetID == int(DataManagerExtension::GetUnitRegion(unit));
  return false;
}

}  // namespace DataManager

namespace ZKUserInfo {

List<Ref<ItemData>> GetIgnitionItem() {
  return FindAll(my.Items, [](auto& item) {
    return ExtendedHelper::GetItemEquipGroupType(item) == ItemEquipGroupType::IngnitionWeapon;
  });
}
// Rarity is captured by value because the returned lambda outlives this call. An item without a
// table row matches no rarity.
static auto HasRarity(ItemRarity rarity) {
  return [=](const ItemData& item) {
    auto row = DataManager::GetItemInfoScriptData(item.ItemType);
    return row && row->rarity == rarity;
  };
}
// None is handled before HasRarity, which would take it literally and look for rows whose rarity
// is None.
List<Ref<ItemData>> GetIgnitionItemByRarity(ItemRarity rarity) {
  return rarity == ItemRarity::None ? GetIgnitionItem() : FindAll(GetIgnitionItem(), HasRarity(rarity));
}
Ref<ItemData> GetIgnitionItemByID(int ignitionID) {
  return Find(GetIgnitionItem(), [&](auto& item) { return ExtendedHelper::GetItemType3ID(item) == ignitionID; });
}
// Counts within the list it is given, not in all of the player's items. The awakening is a
// minimum: asked for 2, items at 1, 2 and 3 count as two. None is no wildcard here.
int GetIgnitionCollectionProgressCount(const List<Ref<ItemData>>& items, ItemRarity rarity, int awake) {
  return CountOf(items, [&](auto& item) { return item.awake >= awake && HasRarity(rarity)(item); });
}

}  // namespace ZKUserInfo
