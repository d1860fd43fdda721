/*
 * Works out what awakening, overcoming and revolutionising a unit cost, and whether the player can
 * pay. In the tables for these, the row of a level prices the step that leaves it, so reaching
 * awakening n reads row n - 1. The DataManager part derives costs from the rows, asking for held
 * amounts through a callback; the ZKUserInfo part compares prices with the player's resources.
 * Nothing is spent here.
 */
#include "state/units/unit_growth.hpp"

#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/items/items.hpp"
#include "state/units/revolution_road.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_stats.hpp"
#include "tables/constants.hpp"

using namespace Defines;
using Extension::ToID;

namespace DataManager {

static constexpr std::int64_t Gold = Extension::ToID(ItemCoinType::Gold);

// Awakening -------------------------------------------------------------------------------------

std::int64_t GetAwakePieces(int unitID, int step) {
  // Here step is the awakening to be reached. If UnitMaxAwaken were 5, step 5 would take Unit
  // pieces and step 6 Awake2 pieces.
  return Extension::ToID(
      step > GetConstValue(ConstDefType::UnitMaxAwaken) ? ItemPieceType::Awake2 : ItemPieceType::Unit, unitID);
}

// Legends and ancients have prices of their own, all others those of heroes.
static std::int64_t PiecesFor(const UnitAwakeInfoScript& step, ItemRarity rarity) {
  return rarity == ItemRarity::Legend    ? step.legendMaterialCount
         : rarity == ItemRarity::Ancient ? step.AncientMaterialCount
                                         : step.heroMaterialCount;
}

AwakeStep GetAwakeStep(int unitID, int step, const LevelPlan::Held& held) {
  AwakeStep cost;
  auto row = Tables().UnitAwakeInfo.Find(&UnitAwakeInfoScript::awaken, step - 1);
  if (!row) return cost;
  auto rarity = GetUnitRarity(unitID);
  bool legend = rarity == ItemRarity::Legend, ancient = rarity == ItemRarity::Ancient;
  cost.needed = PiecesFor(*row, rarity);
  cost.gold = legend ? row->legendGold : ancient ? row->AncientGold : row->heroGold;

  auto pieces = GetAwakePieces(unitID, step), standIn = Extension::ToID(ItemMaterialType::LegendUnitPiece);
  auto own = held(pieces), others = held(standIn);
  bool standsIn = legend && own < cost.needed && CheckLegendPieceUseUnit(unitID) && own + others >= cost.needed;
  if (standsIn) {
    bool second = step > GetConstValue(ConstDefType::UnitMaxAwaken);
    cost.standIns = cost.needed - own;
    // In the same example a step of the second kind counts 8 + 4 = 12 of 10, a usual one 8 of 10.
    cost.counted = others + (second ? own : 0);  // the usual steps want all of them
    cost.shown = {{standIn, cost.needed}};
    if (second) cost.shown.push_back({pieces, cost.needed});
  } else {
    cost.counted = own;
    cost.shown = {{pieces, cost.needed}};
  }
  // The two counts add up to needed: 4 + 6 in the example, or own pieces alone when standIns is 0.
  cost.charge.Add({.materials = {{pieces, cost.needed - cost.standIns}, {standIn, cost.standIns}}, .gold = cost.gold});

  bool enough = cost.counted >= cost.needed && held(Gold) >= cost.gold;
  // Ancients pay this material from the hero columns too. It is shown after the pieces, because
  // the first counter is the deciding one.
  if (!legend && row->heroItemType1 > 0 && row->heroItemVal1 > 0) {
    ItemPrice second{row->heroItemType1, row->heroItemVal1};
    enough &= held(second.itemType) >= second.count;
    cost.shown.push_back(second);
    cost.charge.Add({.materials = {second}});
  }
  cost.payable = enough;
  return cost;
}

// Overcoming ------------------------------------------------------------------------------------

std::vector<Ref<UnitOvercomeInfoScript>> GetOvercomeRows(ItemRarity rarity) {
  std::vector<Ref<UnitOvercomeInfoScript>> rows;
  for (auto& row : Tables().UnitOvercomeInfo.All(&UnitOvercomeInfoScript::unitRarity, rarity)) rows.push_back(row);
  std::ranges::sort(rows, {}, [](auto& row) { return row->overcome; });
  // GetOvercomePlan uses the level as an index, so levels must run 0, 1, 2 without gaps or
  // duplicates. Levels 0, 1, 3 fail at index 2 and give no rows at all.
  for (std::size_t level = 0; level < rows.size(); ++level)
    if (rows[level]->overcome != int(level)) return {};
  return rows;
}
static StepCost CostOf(const UnitOvercomeInfoScript& row) {
  return {.materials = {{GetUnitOverComeItemType(row.unitRarity), row.materialCount}}, .gold = row.gold};
}
LevelPlan GetOvercomePlan(ItemRarity rarity, int from) {
  LevelPlan plan;
  auto rows = GetOvercomeRows(rarity);
  // The last row is the top level and has no step to pay for: four rows with from = 1 add rows 1
  // and 2. Comparing level + 1 avoids size() - 1, which would wrap around when there are no rows.
  for (std::size_t level = std::size_t(std::max(from, 0)); level + 1 < rows.size(); ++level)
    plan.Add(CostOf(*rows[level]));
  return plan;
}
StepCost GetOvercomeRefund(ItemRarity rarity, int level) {
  auto paid = GetOvercomePlan(rarity, 0).Cost(level);
  // Only the materials are refunded.
  paid.gold = 0;
  return paid;
}

std::optional<StepCost> GetRevolutionCost(const UnitData& unit) {
  auto row = Tables().UnitRevolutionInfo.Find(&UnitRevolutionInfoScript::revolution, unit.revolution);
  if (!row) return {};
  // Ancients fall under the hero columns here, unlike in PiecesFor.
  if (GetUnitRarity(unit.UnitID) == ItemRarity::Legend)
    return StepCost{{{row->legendItemType1, row->legendItemVal1}, {row->legendItemType2, row->legendItemVal2}},
                    row->legendGold};
  return StepCost{{{row->heroItemType1, row->heroItemVal1}, {row->heroItemType2, row->heroItemVal2}}, row->heroGold};
}

Ref<UnitLevelScript> GetNextGetLevelUpRewardScript(std::int32_t level) {
  // Matches aren't compared with each other, so this relies on the table listing levels in
  // ascending order.
  return Tables().UnitLevel.Find([=](auto& row) { return row.unitlevel > level && row.rewardType > 0; });
}

std::int64_t GetUnitOverComeItemType(ItemRarity rarity) {
  // The range test relies on the enum order, with Hero as the lowest and Ancient as the highest
  // rarity that can overcome.
  return rarity >= ItemRarity::Hero && rarity <= ItemRarity::Ancient
             ? Extension::ToID(ItemMaterialType::UnitOvercome, int(rarity))
             : -1;
}

// What awakening takes besides pieces
struct AwakeMaterial {
  std::int64_t type = 0, count = 0;
};
static AwakeMaterial MaterialOf(const Ref<UnitAwakeInfoScript>& step, ItemRarity rarity) {
  // A null step gives type 0 and count 0, which VaildUnitAwake2Info reports as no material.
  if (!step) return {};
  if (rarity == ItemRarity::Legend) return {step->legendItemType1, step->legendItemVal1};
  return {step->heroItemType1, step->heroItemVal1};
}
std::int32_t GetUnitAwakeInfoItemType(const Ref<UnitAwakeInfoScript>& step, ItemRarity rarity) {
  return std::int32_t(MaterialOf(step, rarity).type);
}
bool VaildUnitAwake2Info(const Ref<UnitAwakeInfoScript>& step, ItemRarity rarity) {
  return MaterialOf(step, rarity).count > 0;
}
Ref<UnitAwakeNameScript> GetUnitAwakeName(EUNIT_CLASS_TYPE unitClass, std::int32_t awake) {
  return Tables().UnitAwakeName.Find([=](auto& row) { return row.classType == unitClass && row.awake == awake; });
}

}  // namespace DataManager

namespace ZKUserInfo {

int GetPayableAwakenings(const UnitData& unit) {
  auto steps = GetAwake2MaterialVaildTotalCount(unit.UnitID, unit.awake);
  auto row = Tables().UnitAwakeInfo.Find(&UnitAwakeInfoScript::awaken, unit.awake);
  auto rarity = DataManager::GetUnitRarity(unit.UnitID);
  // The row of the present awakening names the material, and the amount held caps the count: 3
  // steps by pieces with 2 held give 2.
  if (DataManager::VaildUnitAwake2Info(row, rarity))
    steps = std::min(steps, GetResourceValue(DataManager::GetUnitAwakeInfoItemType(row, rarity)));
  return int(steps);
}
bool HasAwakenMaterial(const UnitData& unit) {
  // Below the usual limit a single piece is enough, whatever the step costs.
  return GetPayableAwakenings(unit) > 0 || (unit.awake < DataManager::GetConstValue(ConstDefType::UnitMaxAwaken) &&
                                            GetResourceValue(Extension::ToID(ItemPieceType::Unit, unit.UnitID)) > 0);
}
bool CanRevolutionise(const Ref<UnitData>& unit) {
  if (DataManagerExtension::GetUnitRevolutionState(unit) != Define::RevolutionState::Able) return false;
  auto cost = DataManager::GetRevolutionCost(*unit);
  return cost && std::ranges::all_of(cost->All(),
                                     [](auto& price) { return CompareResourceValue(price.itemType, price.count); });
}

std::int64_t GetAwake2MaterialVaildTotalCount(int unitID, int startAwake) {
  auto rarity = DataManager::GetUnitRarity(unitID);
  auto pieces = GetResourceValue(ToID(ItemPieceType::Awake2, unitID));
  auto last = DataManager::GetConstValue(ConstDefType::UnitMaxAwaken2);
  std::int64_t steps = 0;
  for (auto awake = startAwake; awake < last; ++awake, ++steps) {
    auto step = Tables().UnitAwakeInfo.Find(&UnitAwakeInfoScript::awaken, awake);
    // The price comes off before the step is counted: 25 pieces at 10 a step leave 15, 5 and then
    // -5, so the result is 2. A missing row ends the count as well.
    if (!step || (pieces -= DataManager::PiecesFor(*step, rarity)) < 0) break;
  }
  return steps;
}

}  // namespace ZKUserInfo
