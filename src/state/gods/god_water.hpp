#pragma once
// God water: a level for each class of units. Some steps wait until all of them have come far enough.
#include "state/items/level_plan.hpp"

namespace ZKUserInfo {

constexpr int MostGodWaterSteps = 100;                       // at once

int GetGodWaterLevel(Defines::GodWarterEnhanceType type);
Ref<GodWaterCostInfoScript> GetGodWaterStep(int level);      // from that level to the next; none from the highest
bool AnyClassBelow(int level, Defines::GodWarterEnhanceType except = Defines::GodWarterEnhanceType::None);
// The steps that the other classes allow
LevelPlan GetGodWaterPlan(Defines::GodWarterEnhanceType type);
std::int64_t GetGodWaterRefund(Defines::GodWarterEnhanceType type);  // of its material, when it begins anew

}  // namespace ZKUserInfo

namespace DataManager {

// What a level gives: of one stat, or of a class's slot
std::int64_t GetGodWaterStat(Defines::EStatType stat, std::int32_t level);
std::pair<Defines::EStatType, std::int64_t> GetGodWaterStat(Defines::GodWarterEnhanceType type,
                                                            std::int32_t slot, std::int32_t level);

}  // namespace DataManager
