/*
 * Looks up the tables behind the house: levels and floors, collections, and relics with their
 * sets. A level row names a space for each floor, and that space's row gives the size and how many
 * may live there, so capacities are sums over the open floors. Relic sets take two steps:
 * GetRericSetCount groups relics, and GetAgitRelicSetStat turns one group into its stat row.
 * Lookups that find nothing give a null row, a 0 or, for a floor's opening level, -1.
 */
#include "state/house/house_catalogue.hpp"

#include "core/collection_counts.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbered.hpp"
#include "state/gods/god_groups.hpp"
#include "state/items/item_catalogue.hpp"
#include "tables/ordered_map.hpp"
#include "tables/thresholds.hpp"

using namespace Defines;

namespace DataManager {

// Levels and rooms ------------------------------------------------------------------------------

using Level = AgitLevelInfoScript;
// The space of each floor; 0 when it is closed
static constexpr Numbered spaces{&Level::floor1Space, &Level::floor2Space, &Level::floor3Space};

// Gives the row with its numbers forced into range, so read spaces through here and not from the
// table directly. A width of 1500 becomes 1000 and one of -20 becomes 0, while leftX may stay
// negative. Repeating it changes nothing.
static Ref<AgitSpaceExpandScript> Space(std::int32_t id) {
  constexpr int Most = 1000;                     // whatever the table says
  auto row = Tables().AgitSpaceExpand.Find(&AgitSpaceExpandScript::spaceExpand, id);
  if (!row) return row;
  row->leftX = std::clamp<std::int32_t>(row->leftX, -Most, Most);
  row->width = std::clamp<std::int32_t>(row->width, 0, Most);
  row->height = std::clamp<std::int32_t>(row->height, 0, Most);
  row->unitMaxCount = std::clamp<std::int32_t>(row->unitMaxCount, 0, Most);
  row->citizenMaxCount = std::clamp<std::int32_t>(row->citizenMaxCount, 0, Most);
  return row;
}

Ref<AgitLevelInfoScript> GetAgitLevelUpScript(std::int32_t level) {
  return Tables().AgitLevelInfo.Find(&Level::agitLevel, level);
}
// Floors count from 1: floor 2 reads floor2Space, and the value found there is the ID of the
// space, not its size.
Ref<AgitSpaceExpandScript> GetAgitSpaceExpandScript(std::int32_t level, std::int32_t floor) {
  auto row = GetAgitLevelUpScript(level);
  return row ? Space(spaces.Get(*row, floor, -1)) : nullptr;
}
// Only a space of exactly 1 marks the opening. If a floor's values over levels 1 to 4 are 0, 0, 1
// and 2, it opens at level 3.
std::int32_t GetAgitFloorOpenLevel(std::int32_t floor) {
  auto row = Tables().AgitLevelInfo.Find([&](auto& row) { return spaces.Get(row, floor) == 1; });
  return row ? row->agitLevel : -1;
}
// Adds up one field over the open floors; the member pointer picks units or citizens. If the
// floors have spaces 2, 1 and 0, and those spaces hold 6 and 4, the sum is 10. An unknown level
// holds nobody.
static std::int32_t Capacity(std::int32_t level, std::int32_t AgitSpaceExpandScript::* most) {
  std::int32_t sum = 0;
  if (auto row = GetAgitLevelUpScript(level))
    for (auto field : spaces)
      if (auto space = (*row).*field >= 1 ? Space((*row).*field) : nullptr) sum += (*space).*most;
  return sum;
}
std::int32_t GetAgitUnitCount(std::int32_t level) { return Capacity(level, &AgitSpaceExpandScript::unitMaxCount); }
std::int32_t GetAgitCitizenCount(std::int32_t level) {
  return Capacity(level, &AgitSpaceExpandScript::citizenMaxCount);
}

// Collections -----------------------------------------------------------------------------------

Define::EAGIT_COLLECTION_TAB GetAgitCollectionTabType(std::int64_t itemType) {
  switch (ExtendedHelper::GetItemDecoType(itemType)) {
    case AgitDecoType::AgitDecoWall: return Define::EAGIT_COLLECTION_TAB::FRAME;
    case AgitDecoType::AgitDecoFloor: return Define::EAGIT_COLLECTION_TAB::TROPHY;
    default: return Define::EAGIT_COLLECTION_TAB::NONE;
  }
}
// The tab is derived from each row's item and not stored. Asking for NONE gives the rows whose
// item is neither a wall nor a floor decoration.
List<Ref<AgitCollectionStatScript>> GetAgitCollectionInfoByCategory(Define::EAGIT_COLLECTION_TAB tab) {
  return Tables().AgitCollectionStat.All(
      [&](auto& row) { return GetAgitCollectionTabType(row.collectionItemID) == tab; });
}
Ref<AgitCollectionStatScript> GetAgitCollectionStatScript(std::int32_t collectionID) {
  return Tables().AgitCollectionStat.Find(&AgitCollectionStatScript::agitCollectionID, collectionID);
}
Ref<CitizenCollectionInfoScript> GetCitizenCollectionInfoScript(std::int32_t collectionID) {
  return Tables().CitizenCollectionInfo.Find(&CitizenCollectionInfoScript::citizenCollectionID, collectionID);
}
// Level and guardian together pick the row. Callers take a null row for the next level to mean
// that the guardian is at its highest.
Ref<SeafishLevelInfoScript> GetSeafishLevelInfo(std::int32_t seafishID, std::int32_t level) {
  return Tables().SeafishLevelInfo.Find(&SeafishLevelInfoScript::seafishID, seafishID,
                                        [&](auto& row) { return row.seafishLevel == level; });
}
std::int64_t CheckAgitCompleteExpeditionCount(CheckCompleteExpeditionGradeType grade) {
  if (grade == CheckCompleteExpeditionGradeType::All)
    return Managers::Collection().GetCollectionExpeditionAllCompleteCount();
  if (grade < CheckCompleteExpeditionGradeType::GradeNormal || grade > CheckCompleteExpeditionGradeType::GradeLegend)
    return 0;
  // The two enums are shifted by one because the first has All besides the grades: value 3 is
  // asked for as 2. The range test above must come first, or the cast could yield a grade that
  // does not exist.
  return Managers::Collection().GetCollectionExpeditionCompleteCount(ExpeditionGradeType(int(grade) - 1));
}

// Relics ----------------------------------------------------------------------------------------

Ref<AgitRelicSlotInfoScript> GetAgitSlotInfo(std::int32_t level) {
  // This relies on rows ordered by opening level. With slots that open at 1, 5 and 10, level 7
  // gives the slot of 5.
  return LastBeforeOrFirst(Tables().AgitRelicSlotInfo, [&](auto& row) { return row.openAgitLevel > level; });
}
std::int32_t GetRelicSlotType(std::int64_t itemType) { return ExtendedHelper::GetAgitSlotIndex(itemType); }
std::vector<StatValue> GetRelicStatData() { return GetAccountStatData(AccountStatType::AgitRelic); }

List<Ref<RericSetCount>> GetRericSetCount(const List<Ref<ItemData>>& relics) {
  OrderedMap<std::int32_t, Ref<RericSetCount>> sets;
  for (auto& relic : relics) {
    auto row = GetItemInfoScriptData(relic->ItemType);
    if (!row) continue;
    // This is a reference into the map, so the record made below is stored there and the next
    // relic of the set finds it.
    auto& set = sets[row->setID];
    if (!set) {
      set = New<RericSetCount>();
      set->setID = row->setID;
      set->rarity = row->rarity;
    }
    // Three relics of one set with rarities 4, 2 and 3 end as count 3 and rarity 2. The record
    // starts with the first relic's rarity, since a fresh default could otherwise win the
    // comparison.
    set->rarity = std::min(set->rarity, row->rarity);
    ++set->count;
  }
  auto counts = List<Ref<RericSetCount>>::Empty();
  for (auto& [id, set] : sets) counts.push_back(set);
  return counts;
}
// The rarity must equal the set's lowest, so one weaker relic changes the stat of the whole set.
// The row's count is a minimum: 3 relics satisfy a row for 2, but not one for 4.
Ref<RelicSetStatScript> GetAgitRelicSetStat(const RericSetCount& set) {
  return Tables().RelicSetStat.Find(&RelicSetStatScript::setID, set.setID,
                                    [&](auto& row) { return row.rarity == set.rarity && row.count <= set.count; });
}
Ref<AgitRelicStatScript> GetAgitRelicStat(std::int64_t itemType) {
  return Tables().AgitRelicStat.Find(&AgitRelicStatScript::relicID, itemType);
}

}  // namespace DataManager
