#pragma once
// The god inventory: groups of slots, each asking for one item at some awakening. A full group gives
// stats to the whole account. Event groups exist while their event is open; here they look like others.
#include "client.hpp"
#include "state/units/unit_catalogue.hpp"

namespace DataManager {

// Groups
Defines::GodInventoryType GetGodInventoryTypeByCategory(const Ref<GodInventoryInfoScript>& group);
List<Ref<GodInventoryInfoScript>> GetGodInventoryInfoByCategory(Defines::GodInventoryCategory category);
// Of the events that are open now.
List<Ref<GodInventoryInfoScript>> GetGodInventoryEventInfoConvertInfo();
List<Ref<GodInventoryEventInfoScript>> GetGodInventoryEventInfoByID(std::int32_t eventID);

// The stats that a category can give
List<Defines::EStatType> GetGodInventoryCategoryStatList(Defines::GodInventoryCategory category);
// The same for a tab of the screen; empty when it gives no stats
List<Defines::EStatType> TryGetGodInventoryCategoryStat(Define::EGOD_INVENTORY_TAB tab);

// Slots
List<Ref<GodInventoryItemScript>> GetGodInventoryItemInfoByID(std::int32_t groupID);
List<Ref<GodInventoryEventItemScript>> GetGodInventoryEventItemInfoByID(std::int32_t eventID);
List<Ref<GodInventoryItemScript>> GetGodInventoryEventItemInfoConvertInfo(std::int32_t eventID);
bool IsGodInventoryCollectionItem(std::int64_t itemType);
// Slots it could still fill; -1: none ask for it.
std::int32_t GetRemainCollectionGroupCountByItem(const ItemData& item);

// The player's account stats of one source
std::vector<StatValue> GetAccountStatData(Defines::AccountStatType source);
std::vector<StatValue> GetAccountStatData(Defines::AccountStatType source, Defines::EStatType stat);
std::vector<StatValue> GetAccountUnitStatData(Defines::AccountStatType source, Defines::EStatType stat);

}  // namespace DataManager
