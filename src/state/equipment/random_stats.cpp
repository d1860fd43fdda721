/*
 * Condenses the raw random-stat rows of forging and of artifacts into two flat lists kept in the
 * shared `indexes`. Both builders walk the slots from 1 upwards, gather the rows of one slot, work
 * out the range of each stat and append the result, so the lists come out grouped by slot. Each
 * clears its list first, so a second run replaces the content instead of doubling it. The tables
 * must be loaded before either runs.
 */
#include "state/equipment/random_stats.hpp"

#include <set>

#include "state/equipment/forge.hpp"
#include "state/tables/indexes.hpp"

using namespace Defines;

namespace DataManager {

// Counts the different slot numbers, not the highest one. Callers then loop from 1 to this count,
// which relies on slots being numbered from 1 without gaps: 1, 1, 2, 3 gives 3.
template <class Rows>
static std::int32_t SlotCount(const Rows& rows) {
  std::set<std::int32_t> slots;
  for (auto& row : rows) slots.insert(row->statIndex);
  return std::int32_t(slots.size());
}

// Forge -----------------------------------------------------------------------------------------

void SetForgeRandStatOrderList() {
  indexes.forgeRandStatOrderList.clear();
  for (auto group = ItemEquipGroupType::None; group <= ItemEquipGroupType::Artifact;
       group = ItemEquipGroupType(int(group) + 1)) {
    auto rows = GetEquipForgeRandStatListByGroup(group);
    for (std::int32_t slot = 1, slots = SlotCount(rows); slot <= slots; ++slot) {
      OrderedMap<EStatType, Ref<EquipForgeRandStatScript>> entries;
      for (auto& row : rows) {
        if (row->statIndex != slot) continue;
        // Bounds are multiplied before they are compared, because rows of one stat may differ in
        // their multiplier: 2 to 5 times 10 and 1 to 3 times 20 merge into 20 to 60.
        auto low = row->statValueMin * row->multiflyStatValue, high = row->statValueMax * row->multiflyStatValue;
        auto& entry = entries[row->statType];
        // The first row of a stat supplies the starting range. Without that, the default values of
        // a new entry would take part in the minimum and maximum below.
        if (!entry) {
          entry = New<EquipForgeRandStatScript>();
          entry->equipGroup = group;
          entry->statIndex = slot;
          entry->statType = row->statType;
          entry->statValueMin = low;
          entry->statValueMax = high;
        }
        entry->statValueMin = std::min(entry->statValueMin, low);
        entry->statValueMax = std::max(entry->statValueMax, high);
      }
      for (auto& [stat, entry] : entries) indexes.forgeRandStatOrderList.push_back(entry);
    }
  }
}

// Artifacts -------------------------------------------------------------------------------------

void SetArtifactRandStatOrderList() {
  indexes.artifactRandStatOrderList.clear();
  for (std::int32_t slot = 1, slots = SlotCount(Tables().EquipArtifactRandStat); slot <= slots; ++slot) {
    // Artifacts keep one entry for each different value of a stat, and each entry carries the
    // whole range. Values 3, 5 and 3 of one stat give two entries, 3 and 5, both with the range 3
    // to 5. The range is known only after the last row, hence the second loop.
    std::map<EStatType, std::pair<std::int64_t, std::int64_t>> ranges;
    std::vector<std::pair<EStatType, std::int64_t>> values;
    for (auto& row : Tables().EquipArtifactRandStat.All(&EquipArtifactRandStatScript::statIndex, slot)) {
      auto& [low, high] = ranges.try_emplace(row->statType, row->statValue, row->statValue).first->second;
      low = std::min(low, row->statValue);
      high = std::max(high, row->statValue);
      std::pair value{row->statType, row->statValue};
      if (std::find(values.begin(), values.end(), value) == values.end()) values.push_back(value);
    }
    for (auto& [stat, value] : values) {
      auto entry = New<EquipArtifactRandStatScript>();
      entry->statIndex = slot;
      entry->statType = stat;
      entry->statValue = value;
      std::tie(entry->statValueMin, entry->statValueMax) = ranges[stat];
      indexes.artifactRandStatOrderList.push_back(entry);
    }
  }
}

}  // namespace DataManager
