/*
 * Prices a unit by building its stat sheet, adding what forges and the pet give, and summing the
 * battle points of the entries. CalcUnitBattlePoint runs these steps in order, as only stats
 * already on the sheet are priced at the end.
 */
#include "state/units/battle_power.hpp"

#include "model/rules/records.hpp"
#include "model/rules/stats.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/units/regions.hpp"
#include "state/units/unit_catalogue.hpp"

using namespace Defines;

namespace DataManager {

std::int64_t CalcStatBattlePoint(EStatType stat, EUNIT_CLASS_TYPE unitClass, UnitRegionType region,
                                 std::int32_t value) {
  auto row = GetStatBattlePointType(stat);
  // A divisor of 0 makes the stat worth nothing and must be ruled out before the division below.
  // With battlePoint 3, value 50 and devideVal 100, 150 / 100 gives 1, as the fraction is dropped.
  if (!row || !AppliesTo(*row, unitClass, region) || !row->devideVal) return 0;
  auto product = row->battlePoint * value;
  // The smallest number can't be divided by -1.
  return row->devideVal == -1 ? -product : product / row->devideVal;
}

static void AddJewel(StatSheet& stats, const PetJewelData& jewel, const UnitBuild& build, EUNIT_CLASS_TYPE unitClass,
                     UnitRegionType region, List<Ref<ConditionStatData>>& conditions) {
  auto item = ExtendedHelper::GetItemDataUID(build.petJewelItems, jewel.jewelUid);
  auto row = item ? Tables().PetJewel.Find(&PetJewelScript::jewelItemType, item->ItemType) : nullptr;
  if (!row) return;
  // Region and unit limits below 1 mean no limit, but for the class only negative values do, so
  // class 0 is a real limit.
  bool meant = (int(jewel.limitRegion) < 1 || jewel.limitRegion == region) &&
               (int(jewel.limitUnitClass) < 0 || jewel.limitUnitClass == unitClass) &&
               (jewel.limitUnitID < 1 || jewel.limitUnitID == build.unitID);
  // Condition stats are passed on even if this unit doesn't fit, because their limits go along
  // with them.
  if (ExtendedHelper::IsConditionStat(row->AccountStatType))
    ExtendedHelper::AddConditionStatData(conditions, row->AccountStatType, row->AccountStatVal,
                                         jewel.limitRegion, jewel.limitUnitClass, jewel.limitUnitID);
  else if (meant) ExtendedHelper::AddStatData(stats, row->AccountStatType, std::int32_t(row->AccountStatVal));
}

void CalcPetBattlePoint(StatSheet& stats, const UnitBuild& build, EUNIT_CLASS_TYPE unitClass,
                        UnitRegionType region, List<Ref<ConditionStatData>>& conditions) {
  // Without a pet the jewels don't count either.
  if (build.petID <= 0) return;
  for (auto& jewel : build.petJewels) AddJewel(stats, *jewel, build, unitClass, region, conditions);

  auto pet = Tables().PetInfo.Find(&PetInfoScript::petID, build.petID);
  auto item = GetItemInfoScriptData(ExtendedHelper::GetItemTypeNum(ItemType::Pet, 0, build.petID));
  if (!pet || !item) return;
  // Rarities add up: an item of rarity 3 gets the rows of rarity 1, 2 and 3 in its group.
  for (auto& row : Tables().PetStat.All(&PetStatScript::statGroup, pet->statGroup))
    if (row->rarity <= item->rarity)
      ExtendedHelper::AddStatData(stats, row->statType,
                                  std::int32_t(build.petBoost ? row->enhancestatVal : row->statVal));
}

std::int64_t CalcUnitBattlePoint(const PartyUnitData& unit, const UnitBuild& build) {
  auto row = GetUnitInfo(unit.UnitID);
  if (!row) return 0;
  auto stats = GetUnitStatData(unit, build);
  ExtendedHelper::GetForgeStats(build.forges, stats);
  auto region = DataManagerExtension::GetUnitRegion(*row);
  // The build is copied because AddJewel compares limitUnitID with the build's unitID, which has
  // to be this unit's.
  auto own = build;
  own.unitID = unit.UnitID;
  // Collected only because the call needs a list; the conditional stats of jewels don't enter the
  // power.
  List<Ref<ConditionStatData>> conditions;
  CalcPetBattlePoint(stats, own, row->classType, region, conditions);
  std::int64_t power = 0;
  for (auto& entry : stats) power += CalcStatBattlePoint(entry->stat, row->classType, region, entry->val);
  return power;
}

}  // namespace DataManager
