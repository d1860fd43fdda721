/*
 * Turns rows of the enhancing and awakening tables into costs, and the rows still ahead of an item
 * into plans. A row is numbered by the value that its step starts from, so an item at 3 with a
 * limit of 5 has rows 3 and 4 left.
 */
#include "state/equipment/growth_costs.hpp"

#include "model/rules/items.hpp"
#include "state/equipment/enhancing.hpp"

using namespace Defines;

namespace DataManager {

static constexpr auto Tarnvel = Extension::ToID(ItemMaterialType::Tarnvel);

StepCost GetEnhanceCost(const EquipEnhanceInfoScript& step) {
  StepCost cost;
  cost.Add({{{ExtendedHelper::GetItemEnhanceMaterialType(step.equipGroup, step.materialGrade), step.materialCount},
             {step.material2Type, step.material2Count}, {Tarnvel, step.tarnvelCount}}, step.gold});
  return cost;
}
StepCost GetAwakenCost(const EquipAwakeInfoScript& step, ItemTier tier) {
  StepCost cost;
  cost.Add({{{ExtendedHelper::GetItemAwakeMaterialType(step.equipGroup, step.materialGrade), step.materialCount}}});
  // Tiers 2 and 3 take one more material, each from its own columns; other tiers add none.
  if (tier == ItemTier::Tier2) cost.Add({{{step.tier2MaterialType, step.tier2MateriaCount}}});
  if (tier == ItemTier::Tier3) cost.Add({{{step.tier3MaterialType, step.tier3MateriaCount}}});
  cost.Add({{{Tarnvel, step.tarnvelCount}}, step.gold});
  return cost;
}

LevelPlan GetEnhancePlan(const ItemData& item) {
  LevelPlan plan;
  bool artifact = ExtendedHelper::GetItemEquipGroupType(item) == ItemEquipGroupType::Artifact;  // these never fail
  auto most = GetEquipMaxEnhance(item);
  // The flag is true where success is certain, at the full million or for an artifact. What the
  // player holds isn't looked at.
  for (auto& step : GetAllEnhanceScriptInfo(item))
    if (step->enhance >= item.enhance && step->enhance < most)
      plan.Add(GetEnhanceCost(*step), artifact || step->successRatio1000000 >= 1'000'000);
  return plan;
}
LevelPlan GetAwakenPlan(const ItemData& item) {
  LevelPlan plan;
  auto row = GetItemInfoScriptData(item.ItemType);
  if (!row) return plan;
  auto most = GetEquipMaxAwake(*row);
  // The condition is tested against the present enhance value, so a plan can hold open steps
  // followed by closed ones.
  for (auto& step :
       Tables().EquipAwakeInfo.All(&EquipAwakeInfoScript::equipGroup, ExtendedHelper::GetItemEquipGroupType(item)))
    if (step->rarity == row->rarity && step->awake >= item.awake && step->awake < most)
      plan.Add(GetAwakenCost(*step, row->itemTier), item.enhance >= step->enhanceCondition);
  return plan;
}

}  // namespace DataManager
