#pragma once
// God water: a level for each class of units, which all of them need before some steps.
#include "state/items/level_plan.hpp"

namespace ZKUserInfo {

constexpr int MostGodWaterSteps = 100;                       // at once

int GetGodWaterLevel(Defines::GodWarterEnhanceType type);
Ref<GodWaterCostInfoScript> GetGodWaterStep(int level);      // from that level to the next; none from the highest
bool LagsBehind(Defines::GodWarterEnhanceType type, int level);  // one of the other classes is below it
// The steps that the other classes allow
LevelPlan GetGodWaterPlan(Defines::GodWarterEnhanceType type);
std::int64_t GetGodWaterRefund(Defines::GodWarterEnhanceType type);  // of its material, when it begins anew

}  // namespace ZKUserInfo
