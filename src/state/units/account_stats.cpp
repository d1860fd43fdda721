/*
 * Works out account stats by matching the player's records with rows of the static tables and
 * handing each stat found to AddAccountStatData under its source. The functions share no state and
 * need no order among themselves; they only add to the list that the caller passes. The god
 * inventory has two levels, since the number of complete groups in a category decides a further
 * reward. Records without a matching row add nothing.
 */
#include "state/units/account_stats.hpp"

#include "model/lists.hpp"
#include "model/rules/flags.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbered.hpp"
#include "model/rules/stats.hpp"
#include "state/arena/rankings.hpp"
#include "state/equipment/ignition.hpp"
#include "state/gods/god_groups.hpp"
#include "state/gods/god_levels.hpp"
#include "state/gods/god_water.hpp"
#include "state/guild/guild_levels.hpp"
#include "state/house/house_catalogue.hpp"
#include "state/items/item_catalogue.hpp"
#include "tables/constants.hpp"

using namespace Defines;
using ExtendedHelper::AddAccountStatData;

namespace AccountStats {

// Rows with two rewards; an empty one is left out.
template <class Row>
static void AddRewards(Stats& stats, AccountStatType source, const Row& row) {
  // The two rewards are tested apart, so a row that has only the second one still counts.
  if (row.reward1statType != EStatType::NONE)
    AddAccountStatData(stats, source, row.reward1statType, row.reward1statVal);
  if (row.reward2statType != EStatType::NONE)
    AddAccountStatData(stats, source, row.reward2statType, row.reward2statVal);
}

// God inventory ---------------------------------------------------------------------------------

std::int64_t GetCollectedGodInventory(const List<Ref<GodInventoryData>>& progress, std::int32_t groupID) {
  // Group 37 is in the record with index 3, as number 8 of its ten values (37 % 10 + 1); group 40
  // is number 1 in the record with index 4. A group without a record counts as having nothing
  // collected.
  auto record = Find(progress, &GodInventoryData::index, groupID / 10);  // one for ten groups
  return record ? NUMBERED(GodInventoryData, collectionVal, 10).Get(*record, groupID % 10 + 1) : 0;
}
template <class Slots>
static bool AllCollected(const Slots& slots, std::int64_t collected) {
  // The index of a slot is the number of its bit in the collected value. An empty list of slots
  // passes as complete, which is why the stat functions below first make sure that the collected
  // value isn't zero.
  return std::ranges::all_of(slots, [&](auto& slot) { return ExtendedHelper::CheckBitFlag(collected, slot->index); });
}
bool CheckCompleteCollectionGodInventoryData(std::int32_t groupID, std::int64_t collected) {
  return AllCollected(DataManager::GetGodInventoryItemInfoByID(groupID), collected);
}
bool CheckCompleteCollectionGodInventoryEventData(std::int32_t eventID, std::int64_t collected) {
  return AllCollected(DataManager::GetGodInventoryEventItemInfoByID(eventID), collected);
}

// Goes category by category, because complete groups are counted within their own category. Groups
// from GodInventoryEventInfo are not part of this, not even through the Event category;
// GetGodInventoryEventStat adds them.
void GetGodInventoryStat(const List<Ref<GodInventoryData>>& progress, Stats& stats) {
  for (auto category : {GodInventoryCategory::Featherbough, GodInventoryCategory::Zeviv, GodInventoryCategory::Pocket,
                        GodInventoryCategory::Morwith, GodInventoryCategory::Event})
    GetGodInventoryStat(category, progress, stats);
}
void GetGodInventoryStat(GodInventoryCategory category, const List<Ref<GodInventoryData>>& progress, Stats& stats) {
  std::int32_t complete = 0;
  for (auto& group : Tables().GodInventoryInfo.All(&GodInventoryInfoScript::godInventoryCategory, category)) {
    auto collected = GetCollectedGodInventory(progress, group->godInventoryID);
    // The zero test comes first: it spares the slot lookup for untouched groups and keeps a group
    // without slots from counting as complete.
    if (!collected || !CheckCompleteCollectionGodInventoryData(group->godInventoryID, collected)) continue;
    AddRewards(stats, AccountStatType::GodInventory, *group);
    // Counts each complete group, even one whose rewards are both empty, since the category reward
    // depends on the number of groups.
    ++complete;
  }
  GetGodInventoryGroupStat(category, complete, stats);
}
// Only the one row found for this count is added, so rewards of lower counts don't pile up here.
// It can also be called with a count worked out elsewhere.
void GetGodInventoryGroupStat(GodInventoryCategory category, std::int32_t complete, Stats& stats) {
  if (auto row = DataManager::GetGodInventoryCategoryInfo(category, complete))
    AddRewards(stats, AccountStatType::GodInventoryGroup, *row);
}
// Walks the event rows and looks up the player's record for each. The rewards go under the same
// source as those of the ordinary groups, but no category reward follows from them.
void GetGodInventoryEventStat(const List<Ref<GodInventoryEventData>>& progress, Stats& stats) {
  for (auto& group : Tables().GodInventoryEventInfo) {
    auto record = Find(progress, &GodInventoryEventData::godInventoryEventID, group->godInventoryEventID);
    if (record && record->collectionVal &&
        CheckCompleteCollectionGodInventoryEventData(group->godInventoryEventID, record->collectionVal))
      AddRewards(stats, AccountStatType::GodInventory, *group);
  }
}
std::int32_t GetEnhancedGodInventoryItemCountData(const List<Ref<GodInventoryEnhanceItemData>>& items,
                                                  GodInventoryCategory category, std::int32_t item) {
  using Items = GodInventoryEnhanceItemData;
  // The item number picks the field, so item 3 reads item3Index. A category without a record gives
  // 0.
  static constexpr Numbered indexes{&Items::item1Index, &Items::item2Index, &Items::item3Index, &Items::item4Index,
                                    &Items::item5Index, &Items::item6Index, &Items::item7Index, &Items::item8Index};
  auto record = Find(items, &Items::category, category);
  return record ? indexes.Get(*record, item) : 0;
}

// House -----------------------------------------------------------------------------------------

template <class Collection>
static void AddCollections(const List<Ref<Collection>>& collections, Stats& stats) {
  // A template because the ordinary and the event records are different types; all it needs from
  // either is agitCollectionID.
  for (auto& collection : collections)
    if (auto row = DataManager::GetAgitCollectionStatScript(collection->agitCollectionID))
      AddRewards(stats, AccountStatType::AgitCollection, *row);
}
void GetAgitCollectionStat(const List<Ref<AgitCollectionData>>& collections, Stats& stats) {
  AddCollections(collections, stats);
}
void GetAgitEventCollectionStat(const List<Ref<AgitCollectionEventData>>& collections, Stats& stats) {
  AddCollections(collections, stats);
}

// Calls the other overload once for each kind of slot, from 1 up to the constant, with just the
// relics placed in slots of that kind. Two relics of one set in slots of different kinds therefore
// never meet in one count. Relics that lie in no slot give nothing.
void GetAgitRelicStat(const List<Ref<AgitRelic>>& slots, const List<Ref<ItemData>>& relics, Stats& stats) {
  for (std::int32_t kind = 1, kinds = std::int32_t(DataManager::GetConstValue(ConstDefType::AgitRelicSlotCount));
       kind <= kinds; ++kind)
    GetAgitRelicStat(FindAll(relics,
                             [&](auto& relic) {
                               // Without the test for zero, a relic with no UID would match a slot
                               // whose itemUID is 0.
                               return relic.ItemUID && Has(slots, &AgitRelic::slotType, kind,
                                                           &AgitRelic::itemUID, relic.ItemUID);
                             }),
                     stats);
}
// Set bonuses come on top of the stats of the single relics: the first loop adds one stat for each
// set found, the second one for each relic. The list must already be narrowed to relics that count
// together, since slots aren't looked at here.
void GetAgitRelicStat(const List<Ref<ItemData>>& relics, Stats& stats) {
  for (auto& set : DataManager::GetRericSetCount(relics))
    if (auto row = DataManager::GetAgitRelicSetStat(*set))
      AddAccountStatData(stats, AccountStatType::AgitRelic, row->statType, row->value);
  for (auto& relic : relics)
    if (auto row = DataManager::GetAgitRelicStat(relic->ItemType); row && row->statType != EStatType::NONE)
      AddAccountStatData(stats, AccountStatType::AgitRelic, row->statType, row->statVal);
}
void GetAgitCitizenCollectionStat(const List<Ref<AgitCitizenCollectionData>>& collections, Stats& stats) {
  for (auto& collection : collections)
    if (auto row = DataManager::GetCitizenCollectionInfoScript(collection->citizenCollectionID);
        row && row->statType != EStatType::NONE)
      AddAccountStatData(stats, AccountStatType::AgitCitizenCollection, row->statType, row->statVal);
}
// The level chooses the row, and its value is added as it stands, without adding up the levels
// below.
void GetAgitSeafishStat(const List<Ref<AgitSeafishData>>& seafish, Stats& stats) {
  for (auto& one : seafish)
    if (auto row = DataManager::GetSeafishLevelInfo(one->seafishID, one->seafishLevel);
        row && row->statType != EStatType::NONE)
      AddAccountStatData(stats, AccountStatType::AgitSeafish, row->statType, row->statVal);
}

// The rest --------------------------------------------------------------------------------------

void GetGodWaterStat(const List<Ref<GodWaterData>>& godWater, Stats& stats) {
  // Slots are numbered from 1, and the slot number is needed twice: to read the level from the
  // record and, with the enhance type, to find the stat. A stat of NONE means that this slot gives
  // nothing.
  static constexpr auto levels = NUMBERED(GodWaterData, slotLevel, 9);
  for (auto& water : godWater)
    for (int slot = 1; slot <= levels.size(); ++slot)
      if (auto [stat, value] = DataManager::GetGodWaterStat(water->enhanceType, slot, levels.Get(*water, slot));
          stat != EStatType::NONE)
        AddAccountStatData(stats, AccountStatType::GodWater, stat, value);
}
void GetIgnitionWeaponAccountStat(const List<Ref<ItemData>>& weapons, Stats& stats) {
  for (auto& row : DataManager::GetIgnitionWeaponCollectionInfos()) {
    // The awakening is a minimum but the rarity must match exactly. For a row with awaken 5 and
    // collectionCount 3, weapons of its rarity at 5, 6 and 8 are enough. Each row counts afresh,
    // so one weapon can help to fulfil several rows.
    auto fit = CountOf(weapons, [&](auto& weapon) {
      return weapon.awake >= row->awaken && DataManager::GetItemRarityEnum(weapon.ItemType) == row->rarity;
    });
    if (fit >= row->collectionCount)
      AddAccountStatData(stats, AccountStatType::IgnitionWeaponCollection, row->rewardStatType, row->rewardStatVal);
  }
}
void GetGuildLevelAccountStats(std::int64_t guildExp, Stats& stats) {
  // The experience is first turned into a level, then every effect listed for that level is added.
  // Experience without a level row adds nothing.
  if (auto level = DataManager::GetGuildLevelInfo(guildExp))
    for (auto& effect : DataManager::GetGuildLevelStat(level->guildLevel))
      AddAccountStatData(stats, AccountStatType::GuildLevel, effect->statType, effect->value);
}
void GetRankingAccountStats(const AccountSimpleData& account, Stats& stats) {
  for (auto [ranking, rank] : {std::pair{RankPageType::Level, account.unitLevelExpRanking},
                               std::pair{RankPageType::PowerPoint, account.mainBattlePointRanking},
                               std::pair{RankPageType::RicePot, account.ricepotRanking}}) {
    // Each ranking is looked up by itself, so a rank that earns no row in one leaves the other two
    // untouched.
    auto row = DataManager::GetRankingStat(ranking, rank);
    if (!row) continue;
    for (auto [stat, value] : {std::pair{row->statType1, row->statVal1}, std::pair{row->statType2, row->statVal2}})
      // The stats count whichever ranking they come from.
      if (stat != EStatType::NONE) AddAccountStatData(stats, AccountStatType::RankLevel, stat, value);
  }
}
void GetPetAccountStat(const List<Ref<ItemData>>& pets, Stats& stats) {
  // Goes by items and not by kinds of pet: each item in the list adds the stat of its pet row.
  for (auto& pet : pets)
    if (auto row = Tables().PetInfo.Find(&PetInfoScript::petID, ExtendedHelper::GetItemType3ID(*pet));
        row && row->AccountStatType != EStatType::NONE)
      AddAccountStatData(stats, AccountStatType::Pet, row->AccountStatType, row->AccountStatVal);
}

}  // namespace AccountStats
