/*
 * Works out numbers for growth screens by matching the player's artifacts, counters, materials and
 * pets with the rules tables. The player's data is only read; costs are tried out on a local copy.
 * Artifact options are numbered from 1, so the list of them holds option n at index n - 1.
 */
#include "state/equipment/growth.hpp"

#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbered.hpp"
#include "state/equipment/growth_needs.hpp"
#include "state/equipment/ignition.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/tables/indexes.hpp"
#include "state/units/unit_stats.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using namespace Defines;
using Extension::ToID;

namespace ZKUserInfo {

// Artifacts -------------------------------------------------------------------------------------

ArtifactStat GetArtifactOptionStat(const ArtifactData& artifact, int option) {
  return {NUMBERED(ArtifactData, statType, 8).Get(artifact, option),
          NUMBERED(ArtifactData, statValue, 8).Get(artifact, option)};
}
std::vector<ArtifactStat> GetArtifactStats(const ArtifactData& artifact) {
  std::vector<ArtifactStat> stats;
  for (int option = 1; option <= 8; ++option) stats.push_back(GetArtifactOptionStat(artifact, option));
  return stats;
}
int GetDifferentArtifactOptionIndex(const ArtifactData& before, const ArtifactData& after) {
  // Type and value are compared together, so the same stat with a new value counts as different.
  // Only the lowest such option is reported.
  for (int option = 1; option <= 8; ++option)
    if (GetArtifactOptionStat(before, option) != GetArtifactOptionStat(after, option)) return option;
  return 0;
}
// Other grades have no counter and give -1. For grades 1 and 2 the artifactEnhanceData record must
// already be there.
int GetArtifactEnhanceCurCount(int grade) {
  return grade == 1 ? my.artifactEnhanceData->higherCount : grade == 2 ? my.artifactEnhanceData->rareCount : -1;
}

// Equipment and units ---------------------------------------------------------------------------

int GetEquipCellingEnhanceFailCount(std::int64_t itemUID) {
  auto record = Find(my.equipCellingEnhanceFailCountList, &EquipCellingEnhanceFailCount::itemUID, itemUID);
  return record ? record->failCount : 0;
}

// A rarity not listed costs 0 pieces, so such a unit is held back only by missing rows and the
// awakening limit.
static int PiecesFor(const UnitAwakeInfoScript& step, ItemRarity rarity) {
  switch (rarity) {
    case ItemRarity::Hero: return step.heroMaterialCount;
    case ItemRarity::Legend: return step.legendMaterialCount;
    case ItemRarity::Ancient: return step.AncientMaterialCount;
    default: return 0;
  }
}
// Pays for the steps in turn until the pieces run out. With 100 pieces and steps of 30, 50 and 70,
// there remain 70, then 20, and the third step would leave -50, so the answer is 2.
std::int64_t GetAwake2MaterialVaildTotalCount(int unitID, int startAwake) {
  auto rarity = DataManager::GetUnitRarity(unitID);
  auto pieces = GetResourceValue(ToID(ItemPieceType::Awake2, unitID));
  auto last = DataManager::GetConstValue(ConstDefType::UnitMaxAwaken2);
  std::int64_t steps = 0;
  for (auto awake = startAwake; awake < last; ++awake, ++steps) {
    auto step = Tables().UnitAwakeInfo.Find(&UnitAwakeInfoScript::awaken, awake);
    // The break skips the loop's increment, so the step that couldn't be paid isn't counted.
    if (!step || (pieces -= PiecesFor(*step, rarity)) < 0) break;
  }
  return steps;
}

// God inventory ---------------------------------------------------------------------------------

std::int64_t GetGodsInventoryPoint() {
  return GetResourceValue(ExtendedHelper::GetItemTypeNum(ItemType::GodsInventoryPoint, 1));
}
bool CheckGodInventoryUseHammert(const Ref<GodInventoryItemScript>& item, GodInventoryType type) {
  if (!item || type == GodInventoryType::Event || DataManager::IsBanHammerItem(item->itemType)) return false;
  auto rarity = DataManager::GetItemRarityEnum(item->itemType);
  // Rarity and awake must both match a row exactly; without one no hammer applies, whatever the
  // player holds.
  auto hammer = Tables().GodInventoryUseHammer.Find(
      [&](auto& row) { return row.equipRarity == rarity && row.equipAwaken == item->awake; });
  return hammer && CompareResourceValue(hammer->costItemType, hammer->costItemValue);
}

// Pets ------------------------------------------------------------------------------------------

List<Ref<ItemData>> GetRarityPetItem(ItemRarity rarity) {
  return FindAll(my.Items, [=](auto& item) {
    return ExtendedHelper::GetItemType(item) == ItemType::Pet &&
           DataManager::GetItemRarityEnum(item.ItemType) == rarity;
  });
}
std::vector<std::pair<Ref<ItemInfoScript>, int>> GetPetItemInfoDic(int denominator, int maxValue) {
  std::vector<std::pair<Ref<ItemInfoScript>, int>> pets;
  for (auto& pet : DataManager::GetpetItemList()) {
    int held = int(GetResourceValue(pet->ItemType));
    // Each pet is listed, even with 0 to use. Of 37 held, a maxValue of 20 gives 20; with maxValue
    // 0 and a denominator of 10, integer division makes 3 bundles, so 30. Testing the denominator
    // first avoids a division by zero.
    pets.emplace_back(pet, maxValue >= 1 ? std::min(held, maxValue)
                           : denominator ? held / denominator * denominator
                                         : 0);
  }
  return pets;
}

}  // namespace ZKUserInfo
