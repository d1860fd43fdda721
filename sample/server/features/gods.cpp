// God water, and the collections of the gods.
#include "account_stats.hpp"
#include "model/rules/flags.hpp"
#include "model/rules/items.hpp"
#include "model/rules/stats.hpp"
#include "periods.hpp"
#include "state/gods/god_levels.hpp"
#include "state/gods/god_lists.hpp"
#include "state/gods/god_water.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/units/account_stats.hpp"

namespace sample {
namespace {

// God water: one level for each class of units, and nine slots that grow by chance ----------------

constexpr auto slots = NUMBERED(GodWaterData, slotLevel, 9);
// Raise takes this item as payment, and InitGodWater hands the same item back.
constexpr auto Water = Extension::ToID(ItemMaterialType::GodWaterEnhanceMaterial);

// WaterOf only looks a record up and refuses when there is none, so each of these five types needs
// its record before the first level-up. Common isn't among them, and Raise leaves it out of its
// comparison too.
AT(SignIn) {
  for (auto type :
       {GodWarterEnhanceType::Revavovez, GodWarterEnhanceType::SpearBearer, GodWarterEnhanceType::LightBearer,
        GodWarterEnhanceType::Scout, GodWarterEnhanceType::WaveController})
    my.Record(&GodWaterData::enhanceType, type);
  for (auto category : {GodInventoryCategory::Pocket, GodInventoryCategory::Morwith, GodInventoryCategory::Zeviv,
                        GodInventoryCategory::Featherbough})
    my.Record(&GodInventoryEnhanceData::category, category);
}

Ref<GodWaterData> WaterOf(Visit& my, GodWarterEnhanceType type) {
  return Need(Find(my->godWaterDatas, &GodWaterData::enhanceType, type), E_GodWaterLevelUp_GodWaterData);
}
// The sum is worked out afresh from all the records, not adjusted by the difference, so it has to
// run after levels or slots have changed.
void SetWaterStats(Visit& my) {
  auto stats = List<Ref<AccountStatData>>::Empty();
  AccountStats::GetGodWaterStat(my->godWaterDatas, stats);
  SetAccountStats(my, AccountStatType::GodWater, stats);
}
// Raises by all the levels asked for or by none: every check and the payment come before the first
// change. From level 3 by 2 it needs a row for level 5, and pays what rows 3 and 4 ask.
Ref<GodWaterData> Raise(Visit& my, GodWarterEnhanceType type, int levels) {
  auto water = WaterOf(my, type);
  auto row = [](int level) { return Tables().GodWaterCostInfo.Find(&GodWaterCostInfoScript::godWaterlevel, level); };
  // A count of zero or less is refused here, before the loops below could quietly do nothing. A
  // target without a row lies beyond the last level.
  Need(levels > 0 && row(water->godWaterlevel + levels), E_GodWaterLevelUp_MaxLevel);
  std::vector<Price> prices;
  for (int level = water->godWaterlevel; level < water->godWaterlevel + levels; ++level) {
    auto step = Need(row(level), E_GodWaterLevelUp_NoneGodWaterLevelInfo);
    // The types have to grow together. If a step's limitLevel is 5 and another type is still at 4,
    // the whole request is refused, even when only its last step asks for that much. The type
    // being raised and Common don't count.
    for (auto& other : my->godWaterDatas)
      Need(other == water || other->enhanceType == GodWarterEnhanceType::Common ||
               other->godWaterlevel >= step->limitLevel,
           E_GodWaterLevelUp_CheckGodWaterLimitLevel);
    prices.insert(prices.end(), {{Water, step->materialCount}, {Gold, step->gold}});
  }
  // The prices of all steps go into one payment, so a player who could afford only the first of
  // them doesn't end up halfway.
  my.Pay(prices, E_GodWaterLevelUp_CheckMaterialCount);
  // Each level adds one to a slot drawn from the nine, and the same slot may come up again. The
  // slots together therefore gain as much as godWaterlevel does.
  for (int i = 0; i < levels; ++i) ++*slots.Find(*water, my.Draw(1, slots.size()));
  water->godWaterlevel += levels;
  SetWaterStats(my);
  return water;
}
ANSWER(GodWaterLevelUp) { say.godWater = Raise(my, ask.enhanceType, 1); }
ANSWER(GodWaterCountLevelUp) {
  say.godWater = Raise(my, ask.enhanceType, ask.levelupCount);
  // Raise refuses rather than doing a part, so the number asked for is also the number done.
  say.sucessLevelupCount = ask.levelupCount;
}
// Undoes Raise for one type. Level and slots go back to zero together, since the slots hold what
// the levels brought.
ANSWER(InitGodWater) {
  auto water = WaterOf(my, ask.enhanceType);
  std::int64_t paid = 0;
  // These are the rows that climbing from 0 has paid: at level 3 they are 0, 1 and 2. Only the
  // material is counted, the gold stays spent. The sum has to be taken before the level is cleared
  // below.
  for (auto& row : Tables().GodWaterCostInfo) if (row->godWaterlevel < water->godWaterlevel) paid += row->materialCount;
  water->godWaterlevel = 0;
  for (auto slot : slots) (*water).*slot = 0;
  if (paid) say.rewards = my.Gain({ItemOf(Water, paid)});
  SetWaterStats(my);
  say.godWater = water;
}

// Collections: a group takes one item for each of its places ------------------------------------

constexpr auto collected = NUMBERED(GodInventoryData, collectionVal, 10);

// Group 37 is found in the record with index 3, in its eighth value: 37 / 10 is 3, and 37 % 10 + 1
// is 8. The reference leads into the record itself, so assigning to it stores the collection.
std::int64_t& Mask(Visit& my, int groupID) {     // a record holds ten groups
  return *collected.Find(*my.Record(&GodInventoryData::index, groupID / 10), groupID % 10 + 1);
}
// Counts the whole category again after one of its places was filled. SetEventStats uses the type
// GodInventory as well, and the category's number passed along keeps the two apart.
void SetCollectionStats(Visit& my, GodInventoryCategory category) {
  auto stats = List<Ref<AccountStatData>>::Empty();
  AccountStats::GetGodInventoryStat(category, my->godInventoryData, stats);
  SetAccountStats(my, AccountStatType::GodInventory, stats, int(category));
  SetAccountStats(my, AccountStatType::GodInventoryGroup, stats, int(category));
}
// An item given to a collection is used up, so it has to be the player's, unlocked and worn by
// none of his units. Ordinary and event collections share these checks and their errors.
Ref<ItemData> Offered(Visit& my, std::int64_t uid) {
  auto item = Need(my.Item(uid), E_CollectionGodInventory_NoneCollectionItem);
  Need(!item->lockItem, E_CollectionGodInventory_LockItem);
  for (auto& unit : my->units)
    Need(!ExtendedHelper::CheckUnitEquipItem(*unit, *item), E_CollectionGodInventory_Equipped);
  return item;
}

ANSWER(CollectionGodInventory) {
  auto group = Need(Tables().GodInventoryInfo.Find(&GodInventoryInfoScript::godInventoryID, ask.godInventoryID),
                    E_CollectionGodInventory_GetGodInventoryInfo);
  auto item = Offered(my, ask.itemUID);
  auto& mask = Mask(my, ask.godInventoryID);
  // Picks a free place that wants just this item with just this awake value; a higher one doesn't
  // fit. If a group asks for the same item twice, the second one offered goes to the second place,
  // because the first is already marked.
  auto place = Need(Tables().GodInventoryItem.Find(&GodInventoryItemScript::godInventoryID, ask.godInventoryID,
                                                   [&](auto& row) {
                                                     return row.itemType == item->ItemType &&
                                                            row.awake == item->awake &&
                                                            !ExtendedHelper::CheckBitFlag(mask, row.index);
                                                   }),
                    E_CollectionGodInventory_GetGodInventoryItemInfo);
  // From here on nothing is refused any more, so the item isn't lost without its place being
  // marked.
  mask = ExtendedHelper::SetBitFlag(mask, place->index, true);
  my.UseUp(item);
  SetCollectionStats(my, group->godInventoryCategory);
  say.godInventoryData = my.Record(&GodInventoryData::index, ask.godInventoryID / 10);
}
// Fills a place for a price instead of an item. The player names the place himself, as there is no
// item to find it by.
ANSWER(CollectionHammerGodInventory) {
  auto group = Need(Tables().GodInventoryInfo.Find(&GodInventoryInfoScript::godInventoryID, ask.godInventoryID),
                    E_CollectionGodInventory_GetGodInventoryInfo);
  auto& mask = Mask(my, ask.godInventoryID);
  // A place already filled isn't found, so nobody pays for it twice.
  auto place = Need(Tables().GodInventoryItem.Find(&GodInventoryItemScript::godInventoryID, ask.godInventoryID,
                                                   [&](auto& row) {
                                                     return row.index == ask.godInventoryIndex &&
                                                            !ExtendedHelper::CheckBitFlag(mask, row.index);
                                                   }),
                    E_CollectionGodInventory_GetGodInventoryItemInfo);
  Need(!DataManager::IsBanHammerItem(place->itemType), E_CollectionHammerGodInventory_checkBanItemTypes);
  // The price depends on the rarity of the item the place wants and on its awake value. Without a
  // row for this pair the place can't be bought.
  auto price = Need(Tables().GodInventoryUseHammer.Find(&GodInventoryUseHammerScript::equipRarity,
                                                        DataManager::GetItemRarityEnum(place->itemType),
                                                        [&](auto& row) { return row.equipAwaken == place->awake; }),
                    E_CollectionHammerGodInventory_GetGodInventoryUseHammerScript);
  // Paying comes before marking, so that a player who can't pay gets no place.
  my.Pay(price->costItemType, price->costItemValue);
  mask = ExtendedHelper::SetBitFlag(mask, place->index, true);
  SetCollectionStats(my, group->godInventoryCategory);
  say.godInventoryData = my.Record(&GodInventoryData::index, ask.godInventoryID / 10);
}
void SetEventStats(Visit& my) {
  auto stats = List<Ref<AccountStatData>>::Empty();
  AccountStats::GetGodInventoryEventStat(my->godInventoryEventData, stats);
  SetAccountStats(my, AccountStatType::GodInventory, stats, int(GodInventoryCategory::Event));
}
const WhenOver collections(TimeEventType::GodsInventory, [](Visit& my, auto& over) {
  // The record has to go before the stats are counted again, or the finished event would still add
  // to them. The id is also noted among the changes, so that the removal is passed on.
  RemoveAll(my->godInventoryEventData, &GodInventoryEventData::godInventoryEventID, over.eventSubID);
  my.changes->removeGodInventoryEventData.push_back(over.eventSubID);
  SetEventStats(my);
});
ANSWER(CollectionGodInventoryEvent) {
  my.Running(TimeEventType::GodsInventory, ask.godInventoryEventID);
  auto item = Offered(my, ask.itemUID);
  auto record = my.Record(&GodInventoryEventData::godInventoryEventID, ask.godInventoryEventID);
  // Works as in CollectionGodInventory, but an event keeps its places in a single value of its own
  // record, so Mask isn't needed.
  auto place = Need(
      Tables().GodInventoryEventItem.Find(&GodInventoryEventItemScript::godInventoryEventID, ask.godInventoryEventID,
                                          [&](auto& row) {
                                            return row.itemType == item->ItemType && row.awake == item->awake &&
                                                   !ExtendedHelper::CheckBitFlag(record->collectionVal, row.index);
                                          }),
      E_CollectionGodInventoryEvent_GetGodInventoryEventItemInfo);
  record->collectionVal = ExtendedHelper::SetBitFlag(record->collectionVal, place->index, true);
  my.UseUp(item);
  SetEventStats(my);
  say.godInventoryEventData = record;
}
ANSWER(BookMarkGodInventory) {
  auto& marks = my->bookmarkData;
  // The limit holds only for adding: with a limit of 5, a player who has 5 can still take one
  // away.
  Need(!ask.bookMark || CountOf(marks, &BookmarkData::bookmarkType, BookmarkType::GodInventory) <
                            GetConstValue(ConstDefType::BookMarkGodInventory),
       E_BookMarkGodInventory_MaxCount);
  // The record is also fetched when a bookmark is taken away, so that the answer can name the one
  // removed below.
  say.bookMarkData =
      my.Record(&BookmarkData::bookmarkType, BookmarkType::GodInventory, &BookmarkData::bookmarkID, ask.godInventoryID);
  if (!ask.bookMark)
    RemoveFirst(marks, &BookmarkData::bookmarkType, BookmarkType::GodInventory, &BookmarkData::bookmarkID,
                ask.godInventoryID);
}

// Points strengthen a whole category.
ANSWER(AddGodInventoryEnhanceData) {
  auto record = my.Record(&GodInventoryEnhanceData::category, ask.category);
  // From level 2 with 3 added, the goal is 5: rows 2, 3 and 4 are paid, and row 5 only has to
  // exist.
  auto goal = record->enhanceLevel + ask.addLevel;
  Need(ask.addLevel > 0 && DataManager::GetGodInventoryEnhanceInfo(ask.category, goal),
       E_AddGodInventoryEnhanceData_addLevelZero);
  std::vector<Price> prices;
  for (int level = record->enhanceLevel; level < goal; ++level) {
    auto row = Need(DataManager::GetGodInventoryEnhanceInfo(ask.category, level),
                    E_AddGodInventoryEnhanceData_GetGodInventoryEnhanceInfos);
    prices.insert(prices.end(), {{ExtendedHelper::GetItemTypeNum(ItemType::GodsInventoryPoint, 1), row->enhanceExp},
                                 {row->enhanceCostType, row->enhanceCostVal},
                                 {Gold, row->enhanceCostGold}});
  }
  my.Pay(prices, E_AddGodInventoryEnhanceData_Cost);
  record->enhanceLevel = goal;
  // The list is built from nothing with every row up to the new level, not just the rows added
  // now, since it stands for the category's whole enhancement.
  auto stats = List<Ref<AccountStatData>>::Empty();
  for (auto& row : DataManager::GetGodInventoryEnhanceInfo(ask.category)) {
    if (row->level > goal) continue;
    // A row grants up to three stats; the unused ones are marked NONE and skipped.
    for (auto [type, value] : {std::pair(row->reward1statType, row->reward1statVal),
                               {row->reward2statType, row->reward2statVal},
                               {row->reward3statType, row->reward3statVal}})
      if (type != EStatType::NONE)
        ExtendedHelper::AddAccountStatData(stats, AccountStatType::GodInventoryEnhance, type, value);
  }
  SetAccountStats(my, AccountStatType::GodInventoryEnhance, stats, int(ask.category));
  say.enhanceDataList = record;
}

}  // namespace
}  // namespace sample
