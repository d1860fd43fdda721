#include "state/equipment/random_stats.hpp"

#include <set>

#include "model/rules/items.hpp"
#include "model/rules/numbered.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/tables/indexes.hpp"
#include "tables/constants.hpp"

using namespace Defines;

namespace DataManager {

template <class Rows>
static std::int32_t SlotCount(const Rows& rows) {
  std::set<std::int32_t> slots;
  for (auto& row : rows) slots.insert(row->statIndex);
  return std::int32_t(slots.size());
}

// Forge -----------------------------------------------------------------------------------------

bool CheckPossibleForgeItem(std::int64_t itemType) {
  auto row = GetItemInfoScriptData(itemType);
  if (!row) return false;
  switch (ExtendedHelper::GetItemEquipGroupType(row)) {
    case ItemEquipGroupType::None:
    case ItemEquipGroupType::IngnitionWeapon:
    case ItemEquipGroupType::Artifact: return false;
    case ItemEquipGroupType::Accessory: return int(row->rarity) >= GetConstValue(ConstDefType::MinimumRarityForgeAcc);
    default: return int(row->rarity) >= GetConstValue(ConstDefType::MinimumRarityForgeEquipment);
  }
}
std::int32_t GetEquipForgeSlotCount(ItemEquipGroupType group, ItemRarity rarity, ItemTier tier) {
  std::int32_t most = 0;
  for (auto& row : Tables().EquipForgeFixAddStatCount)
    if (row->equipGroup == group && row->rarity == rarity && row->itemTier == tier)
      most = std::max(most, row->addStatCount);
  return most;
}
std::int32_t GetEquipForgeStatGrade(ItemEquipGroupType group, EStatType stat, std::int64_t value) {
  auto band = Tables().EquipForgeRandStat.Find(&EquipForgeRandStatScript::equipGroup, group, [&](auto& row) {
    auto low = row.multiflyStatValue * row.statValueMin, high = row.multiflyStatValue * row.statValueMax;
    return row.statType == stat && ((low <= value && value < high) || (low == value && high == value));
  });
  return band ? band->statValueGrade : -1;
}
List<Ref<EquipForgeRandStatScript>> GetEquipForgeRandStatListByGroup(ItemEquipGroupType group) {
  return Tables().EquipForgeRandStat.All(&EquipForgeRandStatScript::equipGroup, group);
}
List<Ref<EquipForgeRandStatScript>> GetForgeRandStatOrderListByGroup(ItemEquipGroupType group) {
  auto found = List<Ref<EquipForgeRandStatScript>>::Empty();
  for (auto& entry : indexes.forgeRandStatOrderList)
    if (entry->equipGroup == group) found.push_back(entry);
  return found;
}

void SetForgeRandStatOrderList() {
  indexes.forgeRandStatOrderList.clear();
  for (auto group = ItemEquipGroupType::None; group <= ItemEquipGroupType::Artifact;
       group = ItemEquipGroupType(int(group) + 1)) {
    auto rows = GetEquipForgeRandStatListByGroup(group);
    for (std::int32_t slot = 1, slots = SlotCount(rows); slot <= slots; ++slot) {
      OrderedMap<EStatType, Ref<EquipForgeRandStatScript>> entries;
      for (auto& row : rows) {
        if (row->statIndex != slot) continue;
        auto low = row->statValueMin * row->multiflyStatValue, high = row->statValueMax * row->multiflyStatValue;
        auto& entry = entries[row->statType];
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

bool CheckPossibleArtifactItem(std::int64_t itemType) {
  auto row = GetItemInfoScriptData(itemType);
  return row && ExtendedHelper::GetItemEquipGroupType(row) == ItemEquipGroupType::Artifact;
}
std::int32_t GetEquipArtifactSlotCount(ItemRarity rarity) {
  std::int32_t last = 0;
  for (auto& row : Tables().EquipArtifactSubStatInfo)
    if (row->rarity == rarity) last = std::max(last, row->statIndex);
  return last;
}
std::int32_t GetEquipArtifactCurrentSlotCount(const Ref<ArtifactData>& artifact) {
  std::int32_t filled = 0;
  if (artifact)
    for (auto stat : NUMBERED(ArtifactData, statType, 8)) {
      if ((*artifact).*stat == EStatType::NONE) break;
      ++filled;
    }
  return filled;
}
std::int32_t GetEquipArtifactStatGrade(EStatType stat, std::int64_t value) {
  auto row = Tables().EquipArtifactRandStat.Find(&EquipArtifactRandStatScript::statType, stat,
                                                 [&](auto& row) { return row.statValue == value; });
  return row ? row->statValueGrade : -1;
}
const std::vector<Ref<EquipArtifactRandStatScript>>& GetArtifactRandStatOrderList() {
  return indexes.artifactRandStatOrderList;
}
List<Ref<EquipArtifactRandStatScript>> GetArtifdactRandStatTypeOrderList() {
  auto types = List<Ref<EquipArtifactRandStatScript>>::Empty();
  std::set<std::pair<std::int32_t, EStatType>> seen;
  for (auto& entry : indexes.artifactRandStatOrderList)
    if (seen.emplace(entry->statIndex, entry->statType).second) types.push_back(entry);
  return types;
}

void SetArtifactRandStatOrderList() {
  indexes.artifactRandStatOrderList.clear();
  for (std::int32_t slot = 1, slots = SlotCount(Tables().EquipArtifactRandStat); slot <= slots; ++slot) {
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

void SetGuildDungeonLastStage() {
  for (auto& boss : Tables().GuildDungeonBossInfo)
    indexes.guildDungeonLastStage = std::max(indexes.guildDungeonLastStage, boss->dungeonLevel);
}

}  // namespace DataManager
