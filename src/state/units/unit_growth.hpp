#pragma once
// What it costs to awaken a unit, to let it overcome its level limit, and to revolutionise it.
#include "state/items/level_plan.hpp"

namespace DataManager {

// Up to the last usual awakening a unit takes its own pieces, and pieces of a second kind from then on. For
// some legends other pieces stand in for what is lacking.
struct AwakeStep {
  std::vector<ItemPrice> shown;          // the counters, the deciding one first
  std::int64_t needed = 0, counted = 0;  // pieces, and how many of them the player has
  std::int64_t standIns = 0;             // that would be used
  std::int64_t gold = 0;
  bool payable = false;
  StepCost charge;  // what is really taken
};
AwakeStep GetAwakeStep(int unitID, int step,
                       const LevelPlan::Held& held);  // payable is false for an unknown step
std::int64_t GetAwakePieces(int unitID, int step);

// Overcoming counts on from the last awakening. Its rows by level; none where some are missing.
std::vector<Ref<UnitOvercomeInfoScript>> GetOvercomeRows(Defines::ItemRarity rarity);
LevelPlan GetOvercomePlan(Defines::ItemRarity rarity, int from);  // to the highest level
StepCost GetOvercomeRefund(Defines::ItemRarity rarity, int level);

std::optional<StepCost> GetRevolutionCost(const UnitData& unit);

Ref<UnitLevelScript> GetNextGetLevelUpRewardScript(std::int32_t level);  // the next level that pays something

// The material that a step takes from units of that rarity
std::int64_t GetUnitOverComeItemType(Defines::ItemRarity rarity);  // -1: such units can't overcome
std::int32_t GetUnitAwakeInfoItemType(const Ref<UnitAwakeInfoScript>& step, Defines::ItemRarity rarity);
bool VaildUnitAwake2Info(const Ref<UnitAwakeInfoScript>& step, Defines::ItemRarity rarity);  // it takes some
Ref<UnitAwakeNameScript> GetUnitAwakeName(Defines::EUNIT_CLASS_TYPE unitClass, std::int32_t awake);

}  // namespace DataManager

namespace ZKUserInfo {

// Steps past the last usual awakening that the player can pay for, as lists and marks announce them.
int GetPayableAwakenings(const UnitData& unit);
bool HasAwakenMaterial(const UnitData& unit);      // for some awakening
bool CanRevolutionise(const Ref<UnitData>& unit);  // and pay for it

std::int64_t GetAwake2MaterialVaildTotalCount(int unitID, int startAwake);  // the same, from a step on

}  // namespace ZKUserInfo
