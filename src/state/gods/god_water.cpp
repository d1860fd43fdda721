/*
 * Reads the level of each god water class from the player's data and works out from the cost table
 * which steps it can take, their price and the material a reset returns. A cost row belongs to the
 * level a step starts from, so plan and refund both walk the rows by level. The stat lookups below
 * turn a class, slot and level into a value.
 */
#include "state/gods/god_water.hpp"

#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/units/stats.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace ZKUserInfo {

static constexpr auto Water = Extension::ToID(ItemMaterialType::GodWaterEnhanceMaterial);

int GetGodWaterLevel(GodWarterEnhanceType type) {
  auto water = GetGodWaterData(type);
  return water ? water->godWaterlevel : 0;
}
static Ref<GodWaterCostInfoScript> RowOf(int level) {
  return Tables().GodWaterCostInfo.Find(&GodWaterCostInfoScript::godWaterlevel, level);
}
// The top row has no successor and so gives null: with rows 0 to 50, level 49 returns row 49 and
// level 50 returns nothing.
Ref<GodWaterCostInfoScript> GetGodWaterStep(int level) { return RowOf(level + 1) ? RowOf(level) : nullptr; }

// Common never holds the others back, as the comparison starts above it. The class being raised is
// left out through except.
bool AnyClassBelow(int level, GodWarterEnhanceType except) {
  return Has(my.godWaterData, [=](auto& water) {
    return water.enhanceType != except && water.enhanceType > GodWarterEnhanceType::Common &&
           water.godWaterlevel < level;
  });
}
// Stops at the cap, at the highest level, or at the first step whose limitLevel another class has
// not reached. From level 10, if row 12 is the first to be blocked, the plan holds two steps,
// those of rows 10 and 11.
LevelPlan GetGodWaterPlan(GodWarterEnhanceType type) {
  LevelPlan plan;
  for (int level = GetGodWaterLevel(type); plan.Steps() < MostGodWaterSteps; ++level) {
    auto step = GetGodWaterStep(level);
    if (!step || AnyClassBelow(step->limitLevel, type)) break;
    plan.Add({{{Water, step->materialCount}}, step->gold});
  }
  return plan;
}
// Adds up the steps already taken: at level 3 these are the rows below 3. Gold is not part of the
// sum.
std::int64_t GetGodWaterRefund(GodWarterEnhanceType type) {
  return SumOf(&GodWaterCostInfoScript::materialCount, Tables().GodWaterCostInfo,
               [level = GetGodWaterLevel(type)](auto& row) { return row.godWaterlevel < level; });
}

}  // namespace ZKUserInfo

namespace DataManager {

std::int64_t GetGodWaterStat(EStatType stat, std::int32_t level) {
  auto row = Tables().GodWaterLevelStat.Find(&GodWaterLevelStatScript::statType, stat,
                                             [=](auto& row) { return row.level == level; });
  return row ? row->statVal : 0;
}
std::pair<EStatType, std::int64_t> GetGodWaterStat(GodWarterEnhanceType type, std::int32_t slot, std::int32_t level) {
  auto stat = GetGodWaterStatType(type, slot);
  return {stat, GetGodWaterStat(stat, level)};
}

}  // namespace DataManager
