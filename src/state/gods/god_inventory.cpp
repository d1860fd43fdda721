/*
 * Keeps the player's god inventory state: the filters of the screen's tabs and the records of what
 * is registered, each held in a list and found by a key. Registered slots are bits in those
 * records, and CheckClearedCollectionItem turns a group and position into the right bit, while
 * CheckClearedCollectionGroup applies it to the slots that the tables name for a group. The static
 * item functions are separate from that state; they pick and order the player's items that could
 * be given away.
 */
#include "state/gods/god_inventory.hpp"

#include "model/lists.hpp"
#include "model/rules/flags.hpp"
#include "model/rules/numbered.hpp"
#include "state/equipment/forge.hpp"
#include "state/gods/god_groups.hpp"
#include "state/items/items.hpp"
#include "state/user_info.hpp"

using namespace Defines;
using Tab = Define::EGOD_INVENTORY_TAB;

// Filters ---------------------------------------------------------------------------------------

void GodInventoryFilterData::InitFilterData(Tab tab) {
  type = tab;
  // STAT_ALL is the last filter and is included, so the numbers from 0 up to it must have no gaps.
  // The loop appends without clearing, so this expects a fresh object.
  for (int filter = 0; filter <= int(Define::EGOD_INVENTORY_FILTER::STAT_ALL); ++filter)
    filterList.push_back(Define::EGOD_INVENTORY_FILTER(filter));
}

void GodInventoryInfo::InitFilterData() {
  // Starts over with one filter for each tab from Pocket to Event; choices saved before are lost.
  GodInventoryFilterList.clear();
  for (int tab = int(Tab::Pocket); tab <= int(Tab::Event); ++tab) InitFilterData(Tab(tab));
}
void GodInventoryInfo::InitFilterData(Tab tab) {
  auto filter = New<GodInventoryFilterData>();
  filter->InitFilterData(tab);
  SetFilterData(filter);
}
Ref<GodInventoryFilterData> GodInventoryInfo::GetFilterData(Tab tab) const {
  return Find(GodInventoryFilterList, &GodInventoryFilterData::type, tab);
}
void GodInventoryInfo::SetFilterData(const Ref<GodInventoryFilterData>& data) {
  // Removing the old filter first keeps at most one per tab, which is what lets GetFilterData stop
  // at the first match. The data must not be null.
  RemoveAll(GodInventoryFilterList, &GodInventoryFilterData::type, data->type);
  GodInventoryFilterList.push_back(data);
}
bool GodInventoryInfo::CheckStatFilter(Tab tab, EStatType stat) const {
  auto filter = GetFilterData(tab);
  // Once a stat filter has been saved, only listed stats pass, so an empty list then lets none
  // through.
  return !filter || !filter->bFirstStatFilterSave ||
         std::ranges::find(filter->statFilterList, stat) != filter->statFilterList.end();
}

// Records ---------------------------------------------------------------------------------------

void GodInventoryInfo::SetGodInventoryData(const Ref<GodInventoryData>& data) {
  // The index names a block of ten groups, not a single group; see CheckClearedCollectionItem.
  Replace(GodInventoryList, data, &GodInventoryData::index);
}
void GodInventoryInfo::SetGodInventoryEventData(const Ref<GodInventoryEventData>& data) {
  Replace(GodInventoryEventList, data, &GodInventoryEventData::godInventoryEventID);
}
void GodInventoryInfo::SetGodInventoryEnhanceData(const Ref<GodInventoryEnhanceData>& data) {
  Replace(GodInventoryEnhanceDataList, data, &GodInventoryEnhanceData::category);
}
void GodInventoryInfo::SetGodInventoryEnhanceItemData(const Ref<GodInventoryEnhanceItemData>& data) {
  Replace(GodInventoryEnhanceItemDataList, data, &GodInventoryEnhanceItemData::category);
}
void GodInventoryInfo::SetGodInventoryData(const List<Ref<GodInventoryData>>& datas) {
  // The list is not cleared first, so a batch may hold just the records that changed.
  for (auto& data : datas) SetGodInventoryData(data);
}
void GodInventoryInfo::SetGodInventoryEventData(const List<Ref<GodInventoryEventData>>& datas) {
  for (auto& data : datas) SetGodInventoryEventData(data);
}
void GodInventoryInfo::SetGodInventoryEnhanceData(const List<Ref<GodInventoryEnhanceData>>& datas) {
  for (auto& data : datas) SetGodInventoryEnhanceData(data);
}
void GodInventoryInfo::SetGodInventoryEnhanceItemData(const List<Ref<GodInventoryEnhanceItemData>>& datas) {
  for (auto& data : datas) SetGodInventoryEnhanceItemData(data);
}
void GodInventoryInfo::RemoveGodIventoryEventData(int id) {
  RemoveAll(GodInventoryEventList, &GodInventoryEventData::godInventoryEventID, id);
}

Ref<GodInventoryEnhanceData> GodInventoryInfo::GetGodInventoryEnhanceData(GodInventoryCategory category) const {
  return Find(GodInventoryEnhanceDataList, &GodInventoryEnhanceData::category, category);
}
Ref<GodInventoryEnhanceItemData> GodInventoryInfo::GetGodInventoryEnhanceItemData(GodInventoryCategory category) const {
  return Find(GodInventoryEnhanceItemDataList, &GodInventoryEnhanceItemData::category, category);
}
Ref<GodInventoryData> GodInventoryInfo::GetCollectionData(int index) const {
  return Find(GodInventoryList, &GodInventoryData::index, index);
}
Ref<GodInventoryEventData> GodInventoryInfo::GetCollectionEventData(int id) const {
  return Find(GodInventoryEventList, &GodInventoryEventData::godInventoryEventID, id);
}

// What is registered ----------------------------------------------------------------------------

GodInventoryType GodInventoryInfo::GetGodInventoryType(GodInventoryCategory category) {
  return category == GodInventoryCategory::Event ? GodInventoryType::Event : GodInventoryType::Normal;
}

// An event group has a record of its own; ten others share one, with a set of bits for each.
static constexpr auto registered = NUMBERED(GodInventoryData, collectionVal, 10);

bool GodInventoryInfo::CheckClearedCollectionItem(GodInventoryType type, int id, int position) const {
  // Stays 0 when there is no record yet, which reads as nothing registered.
  std::int64_t bits = 0;
  if (type == GodInventoryType::Event) {
    if (auto event = GetCollectionEventData(id)) bits = event->collectionVal;
  } else if (auto groups = GetCollectionData(id / 10)) {
    bits = registered.Get(*groups, id % 10 + 1);
  }
  return ExtendedHelper::CheckBitFlag(bits, position);
}
bool GodInventoryInfo::CheckClearedCollectionGroup(GodInventoryType type, int id, int& clearCount) const {
  // An event ID and an ordinary group ID may be the same number, so the type decides which table
  // is read.
  auto rows = type == GodInventoryType::Event ? DataManager::GetGodInventoryEventItemInfoConvertInfo(id)
                                              : DataManager::GetGodInventoryItemInfoByID(id);
  // The old value of clearCount is overwritten, not added to. A group without rows gives 0 and
  // counts as complete.
  clearCount = CountOf(rows, [&](auto& row) { return CheckClearedCollectionItem(type, id, row.index); });
  return clearCount == int(rows.size());
}

// Items -----------------------------------------------------------------------------------------

static auto Free(std::int64_t itemType) {
  // The item type is captured by value, because the predicate outlives this call. The search for
  // worn equipment comes last, so it runs only for unlocked items of the right type.
  return [=](const ItemData& item) {
    return item.ItemType == itemType && !item.lockItem && !ZKUserInfo::IsEquipmentWearingItem(item.ItemUID);
  };
}
GodInventoryInfo::Items GodInventoryInfo::GetFindItemList(std::int64_t itemType) {
  return FindAll(ZKUserInfo::my.Items, Free(itemType));
}
GodInventoryInfo::Items GodInventoryInfo::GetFindItemList(std::int64_t itemType, int awake, bool isSameAwake) {
  // With awakening 3 the limit is 3, or 2 without isSameAwake. With awakening 0 and no isSameAwake
  // it is -1, so unawakened items drop out too.
  int limit = isSameAwake ? awake : awake - 1;
  return FindAll(GetFindItemList(itemType), [=](auto& item) { return item.awake <= limit; });
}
GodInventoryInfo::Items GodInventoryInfo::GetEquipItemList(const Items& items, std::int64_t itemType, int awake) {
  // Free is applied again here, so callers may pass the whole inventory and still get no locked or
  // worn items.
  return FindAll(items, &ItemData::awake, awake, Free(itemType));
}
GodInventoryInfo::Items GodInventoryInfo::FindBindItem(const Items& items, ItemBindType type) {
  return FindAll(items, &ItemData::bindType, type);
}

// 0 without forged stats, else the number of the first one; 4 when all three are empty.
static int ForgePriority(const ItemData& item) {
  auto forge = ZKUserInfo::GetForgeDataByItemUID(item.ItemUID);
  int line = forge ? 1 : 0;
  while (forge && line < 4 && DataManager::GetEquipmentForgeStat(*forge, line) == EStatType::NONE) ++line;
  return line;
}
GodInventoryInfo::Items GodInventoryInfo::SortItemPriority(const Items& items) {
  // The tuple compares from left to right: enhancement decides first, and the forge number matters
  // only between equal enhancements. The bind type is negated, so on a full tie the higher enum
  // value comes first.
  return SortedByKey(
      items, [](auto& item) { return std::tuple(item.enhance, ForgePriority(item), -int(item.bindType)); });
}
GodInventoryInfo::Items GodInventoryInfo::ItemEnhanceOrderByDesc(const Items& items) {
  // Sorting is ascending, so negating the enhancement puts the highest first.
  return SortedByKey(items, [](auto& item) { return -item.enhance; });
}
