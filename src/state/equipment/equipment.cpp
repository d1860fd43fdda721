/*
 * Tells whether gear is bound to a unit or worn by one, from the player's own lists.
 * IsSelectUnitEquipItem joins item data with the binding records: the options say that a unit is
 * needed, and a missing record that none is chosen yet.
 */
#include "state/equipment/equipment.hpp"

#include "model/lists.hpp"
#include "model/rules/items.hpp"
#include "state/equipment/item_stats.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace ZKUserInfo {

Ref<EquipmentUnitStat> GetEquipUnitStatByItemUID(std::int64_t itemUID) {
  return Find(my.equipmentUnitStats, &EquipmentUnitStat::equipItemUID, itemUID);
}

bool IsCheckEquipedItem(ItemEquipType slot, std::int64_t itemUID) {
  return Has(my.Units, [&](auto& unit) { return ExtendedHelper::CheckUnitEquipItem(unit, slot, itemUID); });
}

}  // namespace ZKUserInfo

namespace DataManager {

bool IsSelectUnitEquipItem(const Ref<ItemData>& item) {
  auto group = item ? ExtendedHelper::GetItemEquipGroupType(item) : ItemEquipGroupType::None;
  if (group != ItemEquipGroupType::EquipArmor && group != ItemEquipGroupType::EquipWeapon) return false;
  auto [rarity, tier] = GetRarityTier(item);
  // A binding record ends the choice, so an item that has one is refused before its options are
  // read.
  if (rarity < ItemRarity::Legend || tier < ItemTier::Tier2 || ZKUserInfo::GetEquipUnitStatByItemUID(item->ItemUID))
    return false;
  return std::ranges::any_of(GetItemOptionStat(item->ItemType, item->awake),
                             [](auto& option) { return option.unitOnly >= 1; });
}

}  // namespace DataManager
