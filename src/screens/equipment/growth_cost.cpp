#include "screens/equipment/growth_cost.hpp"

#include "model/rules/items.hpp"
#include "state/items/items.hpp"

using Defines::ItemTier;

void GrowthCost::Add(const GrowthCost& more) {
  gold += more.gold;
  for (auto& price : more.materials) {
    if (price.itemType < 1 || price.count < 1) continue;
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
