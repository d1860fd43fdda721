#pragma once
// What steps of growth cost, alone or together:
//
//   GrowthCost all;
//   for (auto& step : steps) all.Add(CostOf(*step));
//   growBtn->interactable = cost.Show(all.materials, all.gold);
#include "ui/items/cost_view.hpp"

struct GrowthCost {
  std::vector<CostView::Price> materials;                    // each kind once
  std::int64_t gold = 0;
  void Add(const GrowthCost& more);
  bool Payable() const;
};
GrowthCost CostOf(const EquipEnhanceInfoScript& step);
GrowthCost CostOf(const EquipAwakeInfoScript& step, Defines::ItemTier tier);

// Several steps one after the other
struct GrowthStep {
  GrowthCost cost;
  bool open = true;                                          // no goal lies beyond one that isn't
};
std::vector<GrowthStep> AwakenStepsOf(const ItemData& item);  // from its present awakening on
int Affordable(const std::vector<GrowthStep>& steps);        // how many the player can take now
