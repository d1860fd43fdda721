/*
 * Answers questions about the groups and slots of the god inventory from the static tables, and
 * turns the player's account stats into StatValue lists. Event groups and their slots live in
 * tables of their own; the ConvertInfo functions rebuild them as ordinary group and slot rows, so
 * callers can handle both kinds alike. Which event groups exist depends on the clock and on the
 * player's timed events, so those results can change between calls.
 */
#include "state/gods/god_groups.hpp"

#include "state/events/time_events.hpp"
#include "state/gods/god_inventory.hpp"
#include "state/tables/indexes.hpp"
#include "state/units/stats.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace DataManager {

// Groups ----------------------------------------------------------------------------------------

GodInventoryType GetGodInventoryTypeByCategory(const Ref<GodInventoryInfoScript>& group) {
  // Without a group the answer is Normal.
  return group ? GodInventoryInfo::GetGodInventoryType(group->godInventoryCategory) : GodInventoryType::Normal;
}
List<Ref<GodInventoryInfoScript>> GetGodInventoryInfoByCategory(GodInventoryCategory category) {
  if (category == GodInventoryCategory::Event) return GetGodInventoryEventInfoConvertInfo();
  return Tables().GodInventoryInfo.All(&GodInventoryInfoScript::godInventoryCategory, category);
}
List<Ref<GodInventoryInfoScript>> GetGodInventoryEventInfoConvertInfo() {
  auto groups = List<Ref<GodInventoryInfoScript>>::Empty();
  for (auto& row : Tables().GodInventoryEventInfo) {
    // GetUserTimeEvent already drops events that are over; the check around it also drops those
    // that have not begun and rows for which the player has no event.
    if (!ZKUserInfo::CheckOpenUserTimeEvent(
            ZKUserInfo::GetUserTimeEvent(TimeEventType::GodsInventory, row->godInventoryEventID)))
      continue;
    // Each call makes new rows, so compare them by ID and not by reference. Fields that are not
    // copied here keep their defaults.
    auto group = New<GodInventoryInfoScript>();
    // The event ID takes the place of the group ID. It has to be paired with
    // GodInventoryType::Event when looking up what is registered, or it would be read as an
    // ordinary group.
    group->godInventoryID = row->godInventoryEventID;
    group->godInventoryCategory = GodInventoryCategory::Event;
    group->nameID = row->nameID;
    group->rarity = row->rarity;
    group->reward1statType = row->reward1statType;
    group->reward1statVal = row->reward1statVal;
    group->reward2statType = row->reward2statType;
    group->reward2statVal = row->reward2statVal;
    groups.push_back(group);
  }
  return groups;
}
List<Ref<GodInventoryEventInfoScript>> GetGodInventoryEventInfoByID(std::int32_t eventID) {
  return Tables().GodInventoryEventInfo.All(&GodInventoryEventInfoScript::godInventoryEventID, eventID);
}

// Stats -----------------------------------------------------------------------------------------

List<EStatType> GetGodInventoryCategoryStatList(GodInventoryCategory category) {
  auto stats = List<EStatType>::Empty();
  // Each stat is listed once, in the order it is first met. For the Event category only groups of
  // open events contribute.
  for (auto& group : GetGodInventoryInfoByCategory(category))
    for (auto stat : {group->reward1statType, group->reward2statType})
      if (stat != EStatType::NONE && std::find(stats.begin(), stats.end(), stat) == stats.end()) stats.push_back(stat);
  return stats;
}
List<EStatType> TryGetGodInventoryCategoryStat(Define::EGOD_INVENTORY_TAB tab) {
  // Event stats are worked out on each call because the open events change with time; the other
  // tabs are looked up in an index.
  if (tab == Define::EGOD_INVENTORY_TAB::Event) return GetGodInventoryCategoryStatList(GodInventoryCategory::Event);
  auto* stats = indexes.dicGodInventoryStat.Find(tab);
  return stats ? List(*stats) : List<EStatType>();
}

// Slots -----------------------------------------------------------------------------------------

List<Ref<GodInventoryItemScript>> GetGodInventoryItemInfoByID(std::int32_t groupID) {
  return Tables().GodInventoryItem.All(&GodInventoryItemScript::godInventoryID, groupID);
}
List<Ref<GodInventoryEventItemScript>> GetGodInventoryEventItemInfoByID(std::int32_t eventID) {
  return Tables().GodInventoryEventItem.All(&GodInventoryEventItemScript::godInventoryEventID, eventID);
}
List<Ref<GodInventoryItemScript>> GetGodInventoryEventItemInfoConvertInfo(std::int32_t eventID) {
  auto slots = List<Ref<GodInventoryItemScript>>::Empty();
  for (auto& row : GetGodInventoryEventItemInfoByID(eventID)) {
    // The converted slot does not tell that it belongs to an event, so callers must carry the type
    // along. Whether the event is open is not checked here.
    auto slot = New<GodInventoryItemScript>();
    slot->godInventoryID = row->godInventoryEventID;
    slot->index = row->index;
    slot->itemType = row->itemType;
    slot->awake = row->awake;
    slots.push_back(slot);
  }
  return slots;
}
bool IsGodInventoryCollectionItem(std::int64_t itemType) {
  // Awakening plays no part, and event slots count even while their event is closed.
  return Tables().GodInventoryItem.Find(&GodInventoryItemScript::itemType, itemType) ||
         Tables().GodInventoryEventItem.Find(&GodInventoryEventItemScript::itemType, itemType);
}
std::int32_t GetRemainCollectionGroupCountByItem(const ItemData& item) {
  std::int32_t open = 0;
  // Tells "all matching slots are filled", which gives 0, from "no slot matches", which gives -1.
  bool asked = false;
  auto count = [&](GodInventoryType type, std::int32_t group, std::int32_t index) {
    asked = true;
    open += !ZKUserInfo::my.godInventoryInfo->CheckClearedCollectionItem(type, group, index);
  };
  // An item fits slots that ask for its own awakening or a higher one: at awakening 2 it counts
  // for slots asking 2 or 5, but not 1. If both of those exist and one is registered, the result
  // is 1.
  for (auto& slot : Tables().GodInventoryItem.All(&GodInventoryItemScript::itemType, item.ItemType))
    if (slot->awake >= item.awake) count(GodInventoryType::Normal, slot->godInventoryID, slot->index);
  // Fetched once, before the loop, so that every slot is judged against the same set of open
  // events.
  auto events = GetGodInventoryEventInfoConvertInfo();
  for (auto& slot : Tables().GodInventoryEventItem.All(&GodInventoryEventItemScript::itemType, item.ItemType))
    if (slot->awake >= item.awake && std::any_of(events.begin(), events.end(), [&](auto& event) {
          return event->godInventoryID == slot->godInventoryEventID;
        }))
      count(GodInventoryType::Event, slot->godInventoryEventID, slot->index);
  return asked ? open : -1;
}

// Account stats ---------------------------------------------------------------------------------

template <class Records>
static std::vector<StatValue> Values(const Records& records, std::optional<EStatType> only = {}) {
  // Without a wanted stat each record is taken over. Several records of one stat stay separate
  // entries; nothing is added up.
  std::vector<StatValue> values;
  for (auto& record : records)
    if (!only || record->statType == *only) values.emplace_back(std::int32_t(record->statType), record->totalVal);
  return values;
}
std::vector<StatValue> GetAccountStatData(AccountStatType source) {
  // The namespace is needed: unqualified, the name would mean the functions of this file.
  return Values(ZKUserInfo::GetAccountStatData(source));
}
std::vector<StatValue> GetAccountStatData(AccountStatType source, EStatType stat) {
  return Values(ZKUserInfo::GetAccountStatData(source), stat);
}
std::vector<StatValue> GetAccountUnitStatData(AccountStatType source, EStatType stat) {
  return Values(ZKUserInfo::GetAccountUnitStatData(source), stat);
}

}  // namespace DataManager
