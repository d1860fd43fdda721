#pragma once
// What units wear, as the requests name it.
#include "../answer.hpp"
#include "model/rules/items.hpp"
#include "state/equipment/enhancing.hpp"
#include "state/items/item_catalogue.hpp"

namespace sample {

using ExtendedHelper::GetItemEquipGroupType, ExtendedHelper::GetItemEquipType;
using DataManager::GetItemRarityEnum;

inline Ref<ItemData> Gear(Visit& my, std::int64_t uid, Errors otherwise, ItemFunLock use = ItemFunLock::None) {
  auto item = Need(my.Item(uid), otherwise);
  Need(ExtendedHelper::IsEquipItem(item), otherwise);
  if (use != ItemFunLock::None) Need(!DataManager::IsItemFunLock(item, use), otherwise);
  return item;
}
inline bool IsWorn(Visit& my, std::int64_t uid) {
  for (auto& unit : my->units)
    for (auto worn : ExtendedHelper::equipFields<UnitData>)
      if ((*unit).*worn == uid) return true;
  return false;
}
// To the protagonist it was made for, who wears it; gives what is new of them.
List<Ref<ItemData>> GiveOwnWeapon(Visit& my);

// The table's row for what is of this kind and rarity
inline auto IsFor(const ItemData& item) {
  return [&item](auto& row) {
    return row.equipGroup == GetItemEquipGroupType(item) && row.rarity == GetItemRarityEnum(item.ItemType);
  };
}

}  // namespace sample
