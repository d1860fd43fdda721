/*
 * Builds what the god inventory screen lists: the groups of a tab, filtered and sorted, and the
 * slots that suit a given item. It joins the group tables, the player's registered slots, the
 * saved filters and the owned items. Two notions of fitting run side by side: Takes accepts an
 * item whose awakening is at or below what a slot asks, while CanFillGodSlot wants an owned item
 * at exactly that awakening.
 */
#include "state/gods/god_lists.hpp"

#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/bookmarks.hpp"
#include "state/gods/god_groups.hpp"
#include "state/gods/god_inventory.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/user_info.hpp"

using namespace Defines;
using Filter = Define::EGOD_INVENTORY_FILTER;
using Tab = Define::EGOD_INVENTORY_TAB;

namespace ZKUserInfo {

// my.godInventoryInfo must be set before anything here that reads filters or registered slots.
static GodInventoryInfo& Gods() { return *my.godInventoryInfo; }

GodInventoryCategory CategoryOf(Tab tab) {
  // Tabs from Pocket to Event share their numbers with the categories, so the cast holds only
  // while both enums stay in step. A tab outside that range is treated as Event.
  return tab >= Tab::Pocket && tab <= Tab::Event ? GodInventoryCategory(int(tab)) : GodInventoryCategory::Event;
}

List<Ref<GodSlot>> GetGodSlots(const GodGroup& group) {
  return group.godInventoryCategory == GodInventoryCategory::Event
             ? DataManager::GetGodInventoryEventItemInfoConvertInfo(group.godInventoryID)
             : DataManager::GetGodInventoryItemInfoByID(group.godInventoryID);
}
// The type has to be passed in, since a slot converted from an event looks like any other.
bool IsGodSlotFilled(const GodSlot& slot, GodInventoryType type) {
  return Gods().CheckClearedCollectionItem(type, slot.godInventoryID, slot.index);
}
bool IsGodGroupFull(const GodGroup& group) {
  int filled = 0;
  return Gods().CheckClearedCollectionGroup(GodInventoryInfo::GetGodInventoryType(group.godInventoryCategory),
                                            group.godInventoryID, filled);
}
int CountFilledGodSlots(const GodGroup& group) {
  int filled = 0;
  // Only the count is wanted here, so the answer whether the group is full is dropped.
  Gods().CheckClearedCollectionGroup(GodInventoryInfo::GetGodInventoryType(group.godInventoryCategory),
                                     group.godInventoryID, filled);
  return filled;
}

bool CanFillGodSlot(const GodSlot& slot) {
  return !GodInventoryInfo::GetEquipItemList(my.Items, slot.itemType, slot.awake).empty();
}
bool CanFillGodGroup(const GodGroup& group) {
  auto type = GodInventoryInfo::GetGodInventoryType(group.godInventoryCategory);
  // One empty slot with a matching item is enough. Filled slots are ruled out first, which spares
  // the search through the items.
  return Has(GetGodSlots(group), [=](auto& slot) { return !IsGodSlotFilled(slot, type) && CanFillGodSlot(slot); });
}

// A filter keeps what it has switched on; "all" of a kind keeps everything.
static bool Passes(const GodInventoryFilterData& filter, const GodGroup& group) {
  auto on = [&](Filter flag) { return std::ranges::find(filter.filterList, flag) != filter.filterList.end(); };
  // Without CONDITION_ALL, a full group needs CONDITION_CLEARED and one with empty slots needs
  // CONDITION_NONE.
  if (!on(Filter::CONDITION_ALL) && !on(IsGodGroupFull(group) ? Filter::CONDITION_CLEARED : Filter::CONDITION_NONE))
    return false;
  constexpr Filter grades[] = {Filter::GRADE_NORMAL, Filter::GRADE_HIGHER, Filter::GRADE_RARE, Filter::GRADE_HERO,
                               Filter::GRADE_LEGEND};
  // With all five grades on, the rarity is not looked at, so groups of a rarity outside the five
  // pass as well. With one grade off, they are rejected.
  if (!on(Filter::GRADE_ALL) && !std::ranges::all_of(grades, on)) {
    // The distance from Normal is the index into grades, so a rarity two above Normal needs
    // GRADE_RARE. The range is checked before the array is read.
    int grade = int(group.rarity) - int(ItemRarity::Normal);
    if (grade < 0 || grade >= int(std::size(grades)) || !on(grades[grade])) return false;
  }
  auto& stats = filter.statFilterList;
  // One of the two rewards matching is enough. Without STAT_ALL, an empty stat list rejects every
  // group.
  return on(Filter::STAT_ALL) || std::ranges::find(stats, group.reward1statType) != stats.end() ||
         std::ranges::find(stats, group.reward2statType) != stats.end();
}
static bool Takes(const GodGroup& group, const ItemData& item) {
  return Has(GetGodSlots(group),
             [&](auto& slot) { return slot.itemType == item.ItemType && slot.awake >= item.awake; });
}

std::vector<Ref<GodGroup>> GetGodGroups(Tab tab, const Ref<ItemData>& item) {
  std::vector<Ref<GodGroup>> groups;
  // A tab without a filter shows its groups unfiltered and in table order, since the sort is
  // skipped too.
  auto filter = Gods().GetFilterData(tab);
  for (auto& group : DataManager::GetGodInventoryInfoByCategory(CategoryOf(tab)))
    if ((!item || Takes(*group, *item)) && (!filter || Passes(*filter, *group))) groups.push_back(group);
  if (!filter) return groups;
  auto sorted = SortedByKey(groups, [](auto& group) {
    // False sorts before true, hence the negations: bookmarked groups come first, then those not
    // yet full, then those the player can add to now, then the lower rarities.
    return std::tuple(!IsGodInventoryBookMark(group.godInventoryID), IsGodGroupFull(group), !CanFillGodGroup(group),
                      group.rarity);
  });
  return {sorted.begin(), sorted.end()};
}
// The tab's slots for things of its kind, in groups that would take it
static std::vector<Ref<GodSlot>> SlotsFor(Tab tab, const ItemData& item) {
  std::vector<Ref<GodSlot>> slots;
  for (auto& group : DataManager::GetGodInventoryInfoByCategory(CategoryOf(tab))) {
    if (!Takes(*group, item)) continue;
    // Once a group takes the item, its slots of that item type all count, even those asking a
    // lower awakening. For an item at awakening 3, a group with slots for 1 and 5 gives both.
    for (auto& slot : GetGodSlots(*group)) if (slot->itemType == item.ItemType) slots.push_back(slot);
  }
  return slots;
}
int CountSlotsFor(Tab tab, const ItemData& item) {
  auto type = GodInventoryInfo::GetGodInventoryType(CategoryOf(tab));
  // Only empty slots are counted, unlike in OwnsItemFor, which looks at filled ones too.
  return int(std::ranges::count_if(SlotsFor(tab, item), [=](auto& slot) { return !IsGodSlotFilled(*slot, type); }));
}
bool OwnsItemFor(Tab tab, const ItemData& item) {
  return std::ranges::any_of(SlotsFor(tab, item), [](auto& slot) {
    // Any free item up to the slot's awakening will do, not just one at exactly that awakening as
    // in CanFillGodSlot.
    return !GodInventoryInfo::GetFindItemList(slot->itemType, slot->awake).empty();
  });
}

std::int64_t GetGodsInventoryPoint() {
  return GetResourceValue(ExtendedHelper::GetItemTypeNum(ItemType::GodsInventoryPoint, 1));
}
bool CheckGodInventoryUseHammert(const Ref<GodInventoryItemScript>& item, GodInventoryType type) {
  // The null test must come first, as the later ones read the item. Event slots and items on the
  // ban list cannot use a hammer.
  if (!item || type == GodInventoryType::Event || DataManager::IsBanHammerItem(item->itemType)) return false;
  auto rarity = DataManager::GetItemRarityEnum(item->itemType);
  // The row has to match both rarity and awakening exactly; a combination without a row means no
  // hammer can be used.
  auto hammer = Tables().GodInventoryUseHammer.Find(
      [&](auto& row) { return row.equipRarity == rarity && row.equipAwaken == item->awake; });
  return hammer && CompareResourceValue(hammer->costItemType, hammer->costItemValue);
}

}  // namespace ZKUserInfo
