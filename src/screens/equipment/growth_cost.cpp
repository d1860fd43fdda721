/*
 * Turns the script rows of enhancing and awakening into prices that can be summed and held against
 * what the player owns. Both CostOf functions build through Add, which keeps each material once.
 * AwakenStepsOf lists the steps ahead, and Affordable adds them up in order until one is closed or
 * the sum is too high.
 */
#include "screens/equipment/growth_cost.hpp"

#include "model/rules/items.hpp"
#include "state/equipment/enhancing.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"

using Defines::ItemTier;

void GrowthCost::Add(const GrowthCost& more) {
  gold += more.gold;
  for (auto& price : more.materials) {
    // Unused places in a row, such as the {0, 0} of an item without a tier material, are dropped
    // here.
    if (price.itemType < 1 || price.count < 1) continue;
    // Payable tests each entry alone, so equal kinds must be merged: two entries of 5 would both
    // pass with 7 owned, one of 10 doesn't.
    auto known = std::ranges::find(materials, price.itemType, &CostView::Price::itemType);
    if (known == materials.end()) materials.push_back(price);
    else known->count += price.count;
  }
}
bool GrowthCost::Payable() const {
  return ZKUserInfo::GetResourceValue(CostView::Gold) >= gold &&
         std::ranges::all_of(materials, [](auto& price) { return ZKUserInfo::GetResourceValue(price.itemType) >= price.count; });
}

GrowthCost CostOf(const EquipEnhanceInfoScript& step) {
  GrowthCost cost;
  cost.Add({{{ExtendedHelper::GetItemEnhanceMaterialType(step.equipGroup, step.materialGrade), step.materialCount},
             {step.material2Type, step.material2Count}, {CostView::Tarnvel, step.tarnvelCount}}, step.gold});
  return cost;
}
GrowthCost CostOf(const EquipAwakeInfoScript& step, ItemTier tier) {
  CostView::Price forTier{0, 0};
  if (tier == ItemTier::Tier2) forTier = {step.tier2MaterialType, step.tier2MateriaCount};
  if (tier == ItemTier::Tier3) forTier = {step.tier3MaterialType, step.tier3MateriaCount};
  GrowthCost cost;
  cost.Add({{{ExtendedHelper::GetItemAwakeMaterialType(step.equipGroup, step.materialGrade), step.materialCount}, forTier,
             {CostView::Tarnvel, step.tarnvelCount}}, step.gold});
  return cost;
}

std::vector<GrowthStep> AwakenStepsOf(const ItemData& item) {
  std::vector<GrowthStep> steps;
  auto row = DataManager::GetItemInfoScriptData(item.ItemType);
  if (!row) return steps;
  auto group = ExtendedHelper::GetItemEquipGroupType(item.ItemType);
  for (auto& step : Tables().EquipAwakeInfo.All(&EquipAwakeInfoScript::equipGroup, group, [&](auto& step) { return step.rarity == row->rarity; }))
    if (step->awake >= item.awake && step->awake < DataManager::GetEquipMaxAwake(*row))
      steps.push_back({CostOf(*step, row->itemTier), item.enhance >= step->enhanceCondition});
  return steps;
}
int Affordable(const std::vector<GrowthStep>& steps) {
  GrowthCost all;
  int count = 0;
  for (auto& step : steps) {
    all.Add(step.cost);
    // The sum so far counts, not the single step: at 100 gold each, 250 gold gives 2.
    if (!step.open || !all.Payable()) break;
    ++count;
  }
  return count;
}
