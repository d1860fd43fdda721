#pragma once
// What a step costs: its materials, each with what the player has of it, and gold.
//
//   CostView cost{this};
//   growBtn->interactable =
//       cost.Show({{stone, row->materialCount}, {row->material2Type, row->material2Count}}, row->gold);
#include "state/items/level_plan.hpp"
#include "ui/items/material_counts.hpp"
#include "ui/lists/copies.hpp"

class CostView {
 public:
  explicit CostView(Component* owner) : owner_(owner) {}

 private:
  Component* owner_;

 public:
  using Price = ItemPrice;                                   // of nothing or none of it is no price
  Link<EquipAdvanceMaterialCountUI> requireMaterial{owner_, "requireMaterial"};  // copied for each
  Link<ResourceRewardUI> requireGold{owner_, "requireGold"};
  Link<ZWTMPro> ownGold{owner_, "ownGold", Optional};        // what the player has
  Link<Node> notEnoughNotice{owner_, "notEnoughNotice", Optional};  // materials are lacking

  bool Show(std::vector<Price> materials, std::int64_t gold);  // whether the player can pay all of it
  bool Show(const StepCost& cost) { return Show(cost.materials, cost.gold); }

  static constexpr std::int64_t Gold = 1'001'000;

 private:
  Copies<EquipAdvanceMaterialCountUI> materials_{requireMaterial};
};
