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

}  // namespace sample
