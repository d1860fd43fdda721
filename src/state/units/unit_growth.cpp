#include "state/units/unit_growth.hpp"

#include "model/rules/item_numbers.hpp"
#include "state/content_state.hpp"
#include "state/equipment/growth.hpp"
#include "state/equipment/growth_needs.hpp"
#include "state/items/items.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_stats.hpp"
#include "tables/constants.hpp"

using namespace Defines;

namespace DataManager {

static constexpr std::int64_t Gold = Extension::ToID(ItemCoinType::Gold);

// Awakening -------------------------------------------------------------------------------------

std::int64_t GetAwakePieces(int unitID, int step) {
  return Extension::ToID(
      step > GetConstValue(ConstDefType::UnitMaxAwaken) ? ItemPieceType::Awake2 : ItemPieceType::Unit, unitID);
}

AwakeStep GetAwakeStep(int unitID, int step, const LevelPlan::Held& held) {
  AwakeStep cost;
  auto row = Tables().UnitAwakeInfo.Find(&UnitAwakeInfoScript::awaken, step - 1);
  if (!row) return cost;
  auto rarity = GetUnitRarity(unitID);
  bool legend = rarity == ItemRarity::Legend, ancient = rarity == ItemRarity::Ancient;
  cost.needed = legend ? row->legendMaterialCount : ancient ? row->AncientMaterialCount : row->heroMaterialCount;
  cost.gold = legend ? row->legendGold : ancient ? row->AncientGold : row->heroGold;

  auto pieces = GetAwakePieces(unitID, step), standIn = Extension::ToID(ItemMaterialType::LegendUnitPiece);
  auto own = held(pieces), others = held(standIn);
  bool standsIn = legend && own < cost.needed && CheckLegendPieceUseUnit(unitID) && own + others >= cost.needed;
  if (standsIn) {
    bool second = step > GetConstValue(ConstDefType::UnitMaxAwaken);
    cost.standIns = cost.needed - own;
    cost.counted = others + (second ? own : 0);  // the usual steps want all of them
    cost.shown = {{standIn, cost.needed}};
    if (second) cost.shown.push_back({pieces, cost.needed});
  } else {
    cost.counted = own;
    cost.shown = {{pieces, cost.needed}};
  }
  cost.charge.Add({.materials = {{pieces, cost.needed - cost.standIns}, {standIn, cost.standIns}}, .gold = cost.gold});

  bool enough = cost.counted >= cost.needed && held(Gold) >= cost.gold;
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
  for (std::size_t level = std::size_t(std::max(from, 0)); level + 1 < rows.size(); ++level)
    plan.Add(CostOf(*rows[level]));
  return plan;
}
StepCost GetOvercomeRefund(ItemRarity rarity, int level) {
  auto paid = GetOvercomePlan(rarity, 0).Cost(level);
  paid.gold = 0;
  return paid;
}

std::optional<StepCost> GetRevolutionCost(const UnitData& unit) {
  auto row = Tables().UnitRevolutionInfo.Find(&UnitRevolutionInfoScript::revolution, unit.revolution);
  if (!row) return {};
  if (GetUnitRarity(unit.UnitID) == ItemRarity::Legend)
    return StepCost{{{row->legendItemType1, row->legendItemVal1}, {row->legendItemType2, row->legendItemVal2}},
                    row->legendGold};
  return StepCost{{{row->heroItemType1, row->heroItemVal1}, {row->heroItemType2, row->heroItemVal2}}, row->heroGold};
}

}  // namespace DataManager

namespace ZKUserInfo {

int GetPayableAwakenings(const UnitData& unit) {
  auto steps = GetAwake2MaterialVaildTotalCount(unit.UnitID, unit.awake);
  auto row = Tables().UnitAwakeInfo.Find(&UnitAwakeInfoScript::awaken, unit.awake);
  auto rarity = DataManager::GetUnitRarity(unit.UnitID);
  if (DataManager::VaildUnitAwake2Info(row, rarity))
    steps = std::min(steps, GetResourceValue(DataManager::GetUnitAwakeInfoItemType(row, rarity)));
  return int(steps);
}
bool HasAwakenMaterial(const UnitData& unit) {
  return GetPayableAwakenings(unit) > 0 || (unit.awake < DataManager::GetConstValue(ConstDefType::UnitMaxAwaken) &&
                                            GetResourceValue(Extension::ToID(ItemPieceType::Unit, unit.UnitID)) > 0);
}
bool CanRevolutionise(const Ref<UnitData>& unit) {
  if (DataManagerExtension::GetUnitRevolutionState(unit) != Define::RevolutionState::Able) return false;
  auto cost = DataManager::GetRevolutionCost(*unit);
  return cost && std::ranges::all_of(cost->All(),
                                     [](auto& price) { return CompareResourceValue(price.itemType, price.count); });
}

}  // namespace ZKUserInfo
