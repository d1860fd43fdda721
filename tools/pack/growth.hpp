#pragma once
// The long roads: every step of growth that players pay for.
#include "state/items/level_plan.hpp"
#include "world.hpp"

struct GrowthStep {
  std::string table;          // that says what the step brings
  std::string what;           // "Pathfinder, level 3"
  StepCost cost;
  std::string before, after;  // the stats and the values of texts that it may change
};
std::vector<GrowthStep> GrowthSteps(const World& world);
