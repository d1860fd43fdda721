#pragma once
// Equipment, pet jewels and relics lie in bags that take only so many.
#include "../answer.hpp"
#include "model/rules/items.hpp"

namespace sample {

enum class Bag { None, Equipment, Jewels, Relics };
inline Bag BagOf(const ItemData& item) {
  if (ExtendedHelper::GetEquipCountItemType(item.ItemType)) return Bag::Equipment;
  auto kind = ExtendedHelper::GetItemType(item);
  return kind == ItemType::PetJewel ? Bag::Jewels : kind == ItemType::AgitRelic ? Bag::Relics : Bag::None;
}
inline std::int64_t RoomIn(Visit& my, Bag bag) {
  auto most = GetConstValue(bag == Bag::Equipment ? ConstDefType::MaxInventory
                            : bag == Bag::Jewels  ? ConstDefType::MaxJewelInventory
                                                  : ConstDefType::MaxAgitRelicInventory);
  if (bag == Bag::Equipment)
    for (auto& stat : my->accountStatData) if (stat->statType == EStatType::AddMaxInventory) most += stat->totalVal;
  return most - CountOf(my->items, [=](auto& item) { return BagOf(item) == bag; });
}

// Refuses what wouldn't fit: so many times these things.
struct BagIsFull { Errors equipment, jewels, relics; };
inline void NeedRoom(Visit& my, const Items& things, int times, BagIsFull otherwise) {
  for (auto [bag, error] : {std::pair(Bag::Equipment, otherwise.equipment),
                            {Bag::Jewels, otherwise.jewels},
                            {Bag::Relics, otherwise.relics}})
    Need(!std::ranges::any_of(things, [bag = bag](auto& thing) { return BagOf(*thing) == bag; }) ||
             RoomIn(my, bag) >= times,
         error);
}

}  // namespace sample
