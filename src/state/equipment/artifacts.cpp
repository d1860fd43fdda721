/*
 * Answers what options an artifact can have, which ones it has, and which of the player's
 * artifacts may have theirs changed. The DataManager half goes mostly by the tables and the sorted
 * index of random stats, the ZKUserInfo half by the player's records. Options are numbered columns
 * from 1 to 8, and GetArtifactOptionStat is the one place where the stat and value of an option
 * are paired for the lists and comparisons.
 */
#include "state/equipment/artifacts.hpp"

#include "model/lists.hpp"
#include "model/rules/items.hpp"
#include "model/rules/numbered.hpp"
#include "state/equipment/enhancing.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/tables/indexes.hpp"
#include "state/units/unit_stats.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace DataManager {

// Without checkEnhance the rarity alone decides, which tells whether an artifact could ever
// qualify.
bool IsOptionChangeableArtifact(const Ref<ItemData>& item, bool checkEnhance) {
  return GetRarity(item) >= ItemRarity::Legend && (!checkEnhance || IsMaxEquipEnhance(item));
}
List<Ref<ItemData>> GetOptionChangeableArtifactList(const Ref<ItemData>& except) {
  auto artifacts = List<Ref<ItemData>>::Empty();
  // The exception is compared by ItemUID and not by reference, so a copy of the same item is left
  // out too.
  for (auto& item : ZKUserInfo::my.Items)
    if (ExtendedHelper::GetItemEquipType(item) == ItemEquipType::Artifact &&
        !IsItemFunLock(item, ItemFunLock::Enhance) &&
        IsOptionChangeableArtifact(item, true) && !(except && except->ItemUID == item->ItemUID))
      artifacts.push_back(item);
  return artifacts;
}

bool CheckPossibleArtifactItem(std::int64_t itemType) {
  auto row = GetItemInfoScriptData(itemType);
  return row && ExtendedHelper::GetItemEquipGroupType(row) == ItemEquipGroupType::Artifact;
}
std::int32_t GetEquipArtifactSlotCount(ItemRarity rarity) {
  // The highest statIndex of the rarity is its number of slots: rows with 1, 2, 2 and 3 give 3,
  // and a rarity without rows gives 0.
  std::int32_t last = 0;
  for (auto& row : Tables().EquipArtifactSubStatInfo)
    if (row->rarity == rarity) last = std::max(last, row->statIndex);
  return last;
}
std::int32_t GetEquipArtifactCurrentSlotCount(const Ref<ArtifactData>& artifact) {
  std::int32_t filled = 0;
  if (artifact)
    for (auto stat : NUMBERED(ArtifactData, statType, 8)) {
      // Stops at the first empty option: stats in 1, 2 and 4 count as 2.
      if ((*artifact).*stat == EStatType::NONE) break;
      ++filled;
    }
  return filled;
}
std::int32_t GetEquipArtifactStatGrade(EStatType stat, std::int64_t value) {
  // The value must match a row exactly; one that lies between two rows has no grade.
  auto row = Tables().EquipArtifactRandStat.Find(&EquipArtifactRandStatScript::statType, stat,
                                                 [&](auto& row) { return row.statValue == value; });
  return row ? row->statValueGrade : -1;
}
const std::vector<Ref<EquipArtifactRandStatScript>>& GetArtifactRandStatOrderList() {
  return indexes.artifactRandStatOrderList;
}
List<Ref<EquipArtifactRandStatScript>> GetArtifdactRandStatTypeOrderList() {
  auto types = List<Ref<EquipArtifactRandStatScript>>::Empty();
  // One stat under two values of statIndex gets two rows. Of each pair the first in the index is
  // kept, so the order stays the same.
  std::set<std::pair<std::int32_t, EStatType>> seen;
  for (auto& entry : indexes.artifactRandStatOrderList)
    if (seen.emplace(entry->statIndex, entry->statType).second) types.push_back(entry);
  return types;
}

}  // namespace DataManager

namespace ZKUserInfo {

ArtifactStat GetArtifactOptionStat(const ArtifactData& artifact, int option) {
  return {NUMBERED(ArtifactData, statType, 8).Get(artifact, option),
          NUMBERED(ArtifactData, statValue, 8).Get(artifact, option)};
}
std::vector<ArtifactStat> GetArtifactStats(const ArtifactData& artifact) {
  std::vector<ArtifactStat> stats;
  // Empty options are kept, so that option n is found at position n - 1.
  for (int option = 1; option <= 8; ++option) stats.push_back(GetArtifactOptionStat(artifact, option));
  return stats;
}
int GetDifferentArtifactOptionIndex(const ArtifactData& before, const ArtifactData& after) {
  // Stat and value are compared together. If options 3 and 5 differ, the answer is 3, and the
  // later change goes unreported.
  for (int option = 1; option <= 8; ++option)
    if (GetArtifactOptionStat(before, option) != GetArtifactOptionStat(after, option)) return option;
  return 0;
}
int GetArtifactEnhanceCurCount(int grade) {
  return grade == 1 ? my.artifactEnhanceData->higherCount : grade == 2 ? my.artifactEnhanceData->rareCount : -1;
}

Ref<ArtifactData> GetArtifactDataByItemUID(std::int64_t itemUID) {
  return Find(my.artifactData, &ArtifactData::itemUID, itemUID);
}
Ref<ArtifactData> GetArtifactDatByUnitID(int unitID) {
  return Find(my.artifactData, &ArtifactData::equipUnitID, unitID);
}

bool CheckArtifactUnlock(const UnitData& unit) {
  // A unit of exactly Legend rarity still needs a revolution; only rarities above it do without.
  return unit.revolution > 0 || DataManager::GetUnitRarity(unit.UnitID) > ItemRarity::Legend;
}

}  // namespace ZKUserInfo
