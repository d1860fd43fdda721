#pragma once
// What the screen of the god inventory lists: the groups of a tab, by its filter, and what the player can do for them.
#include "client.hpp"

namespace ZKUserInfo {

using GodGroup = GodInventoryInfoScript;
using GodSlot = GodInventoryItemScript;

Defines::GodInventoryCategory CategoryOf(Define::EGOD_INVENTORY_TAB tab);
List<Ref<GodSlot>> GetGodSlots(const GodGroup& group);
bool IsGodSlotFilled(const GodSlot& slot, Defines::GodInventoryType type);
bool IsGodGroupFull(const GodGroup& group);
int CountFilledGodSlots(const GodGroup& group);

// An item that the player can give for it now: as far awakened as the slot asks
bool CanFillGodSlot(const GodSlot& slot);
bool CanFillGodGroup(const GodGroup& group);

// The tab's groups as its filter wants them: bookmarked ones first, then those that are not full, then those that the
// player can do something for, then by rarity. With an item only groups that take it.
std::vector<Ref<GodGroup>> GetGodGroups(Define::EGOD_INVENTORY_TAB tab, const Ref<ItemData>& item = nullptr);
int CountSlotsFor(Define::EGOD_INVENTORY_TAB tab, const ItemData& item);  // that are still open
// One of its kind that is free, awakened as far as a slot allows.
bool OwnsItemFor(Define::EGOD_INVENTORY_TAB tab, const ItemData& item);

std::int64_t GetGodsInventoryPoint();  // the player's
// A hammer can fill the slot in place of the item, and the player can pay for it.
bool CheckGodInventoryUseHammert(const Ref<GodInventoryItemScript>& item, Defines::GodInventoryType type);

}  // namespace ZKUserInfo

namespace DataManager {

inline bool IsBanHammerItem(std::int64_t itemType) {
  return bool(Tables().GodInventoryBanHammerItems.Find(&GodInventoryBanHammerItemsScript::itemType, itemType));
}

}  // namespace DataManager
