// Artifacts and their options.
#include "../answer.hpp"
#include "model/rules/items.hpp"
#include "state/equipment/artifacts.hpp"
#include "state/equipment/enhancing.hpp"
#include "state/equipment/growth_costs.hpp"
#include "state/items/item_catalogue.hpp"

namespace sample {
namespace {

using DataManager::GetItemRarityEnum;

constexpr auto types = NUMBERED(ArtifactData, statType, 8);
constexpr auto values = NUMBERED(ArtifactData, statValue, 8);
constexpr auto Stone = Extension::ToID(ItemMaterialType::ArtifactEnhanceStone, 1);

struct Artifact {
  Ref<ItemData> item;
  Ref<ArtifactData> options;
  ItemRarity Rarity() const { return GetItemRarityEnum(item->ItemType); }
};
Artifact Owned(Visit& my, std::int64_t uid, Errors otherwise) {
  auto item = Need(my.Item(uid), otherwise);
  Need(ExtendedHelper::GetItemEquipType(item) == ItemEquipType::Artifact, otherwise);
  return {item, my.Record(&ArtifactData::itemUID, uid)};
}

void Roll(Visit& my, ArtifactData& options, int index) {
  auto row = Need(my.Draw(Tables().EquipArtifactRandStat.All(&EquipArtifactRandStatScript::statIndex, index),
                          &EquipArtifactRandStatScript::frequency));
  *types.Find(options, index) = row->statType;
  *values.Find(options, index) = row->statValue;
}
// Each level that an artifact reaches may open one of its options.
void OpenOptions(Visit& my, const Artifact& artifact) {
  for (auto& row : Tables().EquipArtifactSubStatInfo.All(&EquipArtifactSubStatInfoScript::rarity, artifact.Rarity()))
    if (row->enhanceLevel <= artifact.item->enhance && !int(types.Get(*artifact.options, row->statIndex)))
      Roll(my, *artifact.options, row->statIndex);
}

AT(AfterAnswer) {                                // for those that came with it
  for (auto& options : my.changes->changeArtifactDatas)
    if (auto item = my.Item(options->itemUID)) OpenOptions(my, {item, options});
}

ANSWER(ArtifactEnhance) {
  auto artifact = Owned(my, ask.targetItemUID, S_OK);
  auto& item = artifact.item;
  Need(ask.enhanceGoalLevel > item->enhance && ask.enhanceGoalLevel <= DataManager::GetEquipMaxEnhance(*item));
  auto plan = DataManager::GetEnhancePlan(*item);
  int steps = ask.enhanceGoalLevel - item->enhance;
  Need(plan.Steps() >= steps);
  my.Pay(plan.Cost(steps).All());
  item->enhance = ask.enhanceGoalLevel;
  OpenOptions(my, artifact);
  say.resultArtifact = item;
  my.Tell(item);
  my.Tell(artifact.options);
}

ANSWER(ChangeArtifactAttributes) {
  auto artifact = Owned(my, ask.itemUID, E_ChangeArtifactAttributes_NoneEquipData);
  Need(artifact.Rarity() == ItemRarity::Legend, E_ChangeArtifactAttributes_NoneLegend);
  Need(ask.optionIndex.size() == 1 && int(types.Get(*artifact.options, ask.optionIndex[0])),
       E_ChangeArtifactAttributes_ChangeArtifactSubStatData);
  auto cost = Need(Tables().EquipArtifactStatCost.Find(&EquipArtifactStatCostScript::optionIndex, ask.optionIndex[0]),
                   E_ChangeArtifactAttributes_CostScripts);
  my.Pay({{cost->materialItemType, cost->costMaterialVal}, {Gold, cost->gold}},
         E_ChangeArtifactAttributes_NoneCostMeterial);
  Roll(my, *artifact.options, ask.optionIndex[0]);
  my.Tell(artifact.options);
}

// To the next rarity. The options that were ticked stay, all others are found anew.
ANSWER(UpgradeArtifactGrade) {
  auto artifact = Owned(my, ask.itemUID, E_UpgradeArtifactGrade_NoneEquipData);
  auto& [item, options] = artifact;
  Need(!item->lockItem, E_UpgradeArtifactGrade_equipItemLock);
  Need(!options->equipUnitID, E_UpgradeArtifactGrade_ArtifactOriginData_EquipUnitID);
  auto better = Tables().ItemInfo.Find([&](auto& row) {
    return ExtendedHelper::GetItemEquipType(row) == ItemEquipType::Artifact &&
           int(row.rarity) == int(artifact.Rarity()) + 1;
  });
  Need(better && artifact.Rarity() < ItemRarity::Legend, E_UpgradeArtifactGrade_GradeUpArtifactInfo);
  std::vector<Price> prices;
  std::int64_t odds = 0;
  for (auto index : ask.optionIndex) {
    auto row = Need(Tables().EquipArtifactRatingCost.Find(&EquipArtifactRatingCostScript::optionIndex, index,
                                                          [&](auto& row) { return row.rarity == artifact.Rarity(); }),
                    E_UpgradeArtifactGrade_ArtifactRatingCostScript);
    prices.insert(prices.end(), {{row->materialItemType, row->costMaterialVal}, {Gold, row->gold}});
    if (!index) odds = row->baseFrequency + options->gradeUpFailCount * row->addFrequency;
  }
  my.Pay(prices, E_UpgradeArtifactGrade_NoneCostMeterial);
  if (my.Chance(odds)) {
    item->ItemType = better->ItemType;
    options->gradeUpFailCount = 0;
    for (int index = 1; index <= types.size(); ++index)
      if (!std::ranges::count(ask.optionIndex, index))
        *types.Find(*options, index) = {}, *values.Find(*options, index) = 0;
    OpenOptions(my, artifact);
  } else ++options->gradeUpFailCount;
  say.itemData = item;
  my.Tell(item);
  my.Tell(options);
}

ANSWER(TransmissionArtifactSubOptions) {
  auto main = Owned(my, ask.mainItemUID, E_TransmissionArtifactSubOptions_MainEquip_ItemData);
  auto material = Owned(my, ask.meterialItemUID, E_TransmissionArtifactSubOptions_MeterialEquip_ItemData);
  Need(main.item != material.item, E_TransmissionArtifactSubOptions_MeterialEquip_ItemData);
  for (auto& one : {main, material})
    Need(one.Rarity() == ItemRarity::Legend && DataManager::IsMaxEquipEnhance(one.item),
         E_TransmissionArtifactSubOptions_NoneLegend);
  Need(!material.item->lockItem, E_TransmissionArtifactSubOptions_meterialItemLock);
  Need(!material.options->equipUnitID, E_TransmissionArtifactSubOptions_ArtifactData_EquipUnitID);
  my.Pay(Gold, GetConstValue(ConstDefType::TransmissionArtifactCost), E_TransmissionArtifactSubOptions_NoneCostGold);
  for (int index = 1; index <= types.size(); ++index) {
    *types.Find(*main.options, index) = types.Get(*material.options, index);
    *values.Find(*main.options, index) = values.Get(*material.options, index);
  }
  my.UseUp(material.item);
  say.craftResult = main.item;
  my.Tell(main.item);
  my.Tell(main.options);
}

// One option to its next grade; so many tries and it is certain.
ANSWER(EnhanceArtifactAttributes) {
  auto artifact = Owned(my, ask.itemUID, E_EnhanceArtifactAttributesReq_NoneArtifactData);
  auto* value = values.Find(*artifact.options, ask.optionIndex);
  auto type = types.Get(*artifact.options, ask.optionIndex);
  Need(value && int(type), E_EnhanceArtifactAttributesReq_GetArtifactRandStatValue);
  auto grade = DataManager::GetEquipArtifactStatGrade(type, *value);
  auto better = Need(Tables().EquipArtifactRandStat.Find([&](auto& row) {
    return row.statIndex == ask.optionIndex && row.statType == type && row.statValueGrade == grade + 1;
  }), E_EnhanceArtifactAttributesReq_GetArtifactRandStatGrade);
  auto row = Need(Tables().EnhanceArtifactOption.Find(&EnhanceArtifactOptionScript::statValueGrade, grade),
                  E_EnhanceArtifactAttributesReq_GetEnhanceArtifactOptionScript);
  my.Pay({{Stone, row->costMaterialVal}, {Gold, row->costGold}}, E_EnhanceArtifactAttributesReq_CostMaterial);
  auto& tries = my->artifactEnhanceData;
  int none = 0, &count = grade == 1 ? tries->higherCount : grade == 2 ? tries->rareCount : none;
  say.success = my.Chance(row->sucessRatio1000000) || (row->sucessCount && count + 1 >= row->sucessCount);
  count = say.success ? 0 : count + 1;
  if (say.success) *value = better->statValue;
  say.enhanceData = tries;
  say.resultData = artifact.options;
  my.Tell(artifact.options);
}

}  // namespace
}  // namespace sample
