#pragma once
// The god inventory: groups of slots, each asking for one item at some awakening. A full group gives
// stats to the whole account. Event groups exist while their event is open; here they look like others.
#include "client.hpp"
#include "tables/queries/units.hpp"

namespace DataManager {

// Groups
Defines::GodInventoryType GetGodInventoryTypeByCategory(const Ref<GodInventoryInfoScript>& group);
List<Ref<GodInventoryInfoScript>> GetGodInventoryInfoByCategory(Defines::GodInventoryCategory category);
List<Ref<GodInventoryInfoScript>> GetGodInventoryEventInfoConvertInfo();       // of the events that are open now
List<Ref<GodInventoryEventInfoScript>> GetGodInventoryEventInfoByID(std::int32_t eventID);
const List<Ref<GodInventoryInfoScript>>& GetGodInventoryInfoAll();
const List<Ref<GodInventoryEventInfoScript>>& GetGodInventoryEvnetInfoAll();

// The stats that a category can give
List<Defines::EStatType> GetGodInventoryCategoryStatList(Defines::GodInventoryCategory category);
List<Defines::EStatType> TryGetGodInventoryCategoryStat(Define::EGOD_INVENTORY_TAB tab);  // empty when there are none

// Slots
List<Ref<GodInventoryItemScript>> GetGodInventoryItemInfoByID(std::int32_t groupID);
List<Ref<GodInventoryEventItemScript>> GetGodInventoryEventItemInfoByID(std::int32_t eventID);
List<Ref<GodInventoryItemScript>> GetGodInventoryEventItemInfoConvertInfo(std::int32_t eventID);
inline auto GetGodInventoryItemInfoAll(std::int32_t groupID) { return GetGodInventoryItemInfoByID(groupID); }
inline auto GetGodInventoryEventItemInfoAll(std::int32_t eventID) { return GetGodInventoryEventItemInfoByID(eventID); }
bool IsGodInventoryCollectionItem(std::int64_t itemType);
std::int32_t GetRemainCollectionGroupCountByItem(const ItemData& item);        // slots it could still fill; -1: none ask for it

// The player's account stats of one source
std::vector<StatValue> GetAccountStatData(Defines::AccountStatType source);
std::vector<StatValue> GetAccountStatData(Defines::AccountStatType source, Defines::EStatType stat);
std::vector<StatValue> GetAccountUnitStatData(Defines::AccountStatType source, Defines::EStatType stat);

}  // namespace DataManager
