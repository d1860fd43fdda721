/*
 * Shows the unit chosen for an item, and looks up what ties items and units to a region.
 */
#include "ui/items/craft_unit.hpp"

#include "model/rules/item_numbers.hpp"
#include "state/equipment/item_stats.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/units.hpp"

using namespace Defines;

void CraftUnitStatSelectUI::Init(int unit) {
  unitID = unit;
  none->SetActive(unit < 0);
  profile->node().SetActive(unit >= 0);
  if (auto row = DataManager::GetUnitInfo(unit)) profile->Init(ExtendedHelper::GetUnitItemTypeNum(*row));
}

RegionStat RegionStatOf(const ItemData& item) {
  // The last matching option wins. A match has a value above 0, so a result of 0 means there is no
  // such stat.
  RegionStat last;
  for (auto& option : DataManager::GetItemOptionStat(item.ItemType, item.awake))
    if (option.value > 0 && option.region != UnitRegionType::None) last = {option.region, option.stat, option.value};
  return last;
}
UnitRegionType RegionOfUnit(int unitID) {
  auto row = DataManager::GetUnitInfo(unitID);
  // The catalogue comes first; the player's own unit is asked only when the row is missing or
  // names no region.
  if (row && row->regionType != UnitRegionType::None) return row->regionType;
  auto own = ZKUserInfo::GetUnitInfo(unitID);
  return own ? UnitRegionType(own->regionType) : UnitRegionType::None;
}

static const Registered<CraftUnitStatSelectUI> registered("CraftUnitStatSelectUI");
