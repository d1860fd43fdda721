#pragma once
// What the boxes among the items may give when they are opened, and what opening them takes.
#include "client.hpp"

namespace DataManager {

List<Ref<ItemData>> GetBoxItemRewardList(std::int64_t itemType);  // empty for an item that is no box
// The experience that the player needs; 0: none.
std::int64_t GetBoxItemOpenExpValue(std::int64_t itemType);

// The inventories that its rewards land in, a bit for each Define::InventoryType; none for an item that is no
// box.
std::optional<std::int32_t> TryGetBoxItemAffectedInventoryType(std::int64_t itemType);

// By the kind of box and its id
List<Ref<ItemData>> GetRandomPackageBoxItem(std::int32_t boxID);
List<Ref<ItemData>> GetPackageBoxItemReward(std::int32_t boxID);
List<Ref<ItemData>> GetSelectBoxItemReward(std::int32_t boxID);
List<Ref<ItemData>> GetRandomGachaBoxItem(std::int32_t boxID);
std::int64_t GetRandomPackageBoxItemOpenExpValue(std::int32_t boxID);
std::int64_t GetPackageBoxItemRewardOpenExpValue(std::int32_t boxID);
std::int64_t GetSelectBoxItemRewardOpenExpValue(std::int32_t boxID);
std::int64_t GetRandomGachaBoxItemOpenExpValue(std::int32_t boxID);

inline auto GetBoxItemMaxValueScript(std::int64_t itemType) {  // how many can be opened at once
  return Tables().BoxItemMaxValue.Find(&BoxItemMaxValueScript::itemType, itemType);
}

}  // namespace DataManager

namespace DataManagerExtension {

bool CheckAffectedInventoryTypeBoxItem(std::int64_t itemType, Define::InventoryType inventory);

}  // namespace DataManagerExtension
