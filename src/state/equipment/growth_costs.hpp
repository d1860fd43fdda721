#pragma once
// What it costs to enhance and to awaken a piece of equipment. The plans hold every step that is left; one that it
// can't take yet isn't open.
#include "state/items/level_plan.hpp"

namespace DataManager {

StepCost GetEnhanceCost(const EquipEnhanceInfoScript& step);
StepCost GetAwakenCost(const EquipAwakeInfoScript& step, Defines::ItemTier tier);

LevelPlan GetEnhancePlan(const ItemData& item);              // as far as nothing can fail
LevelPlan GetAwakenPlan(const ItemData& item);

}  // namespace DataManager
