/*
 * Decides which region beats which, and finds a unit's region from its table row or, failing that,
 * from the player's copy.
 */
#include "state/units/regions.hpp"

#include "model/rules/records.hpp"
#include "state/tables/indexes.hpp"
#include "state/units/unit_stats.hpp"
#include "state/user_info.hpp"

using namespace Defines;

bool DataManager::CheckRegionTypeWinner(UnitRegionType attacker, UnitRegionType target) {
  switch (attacker) {
    case UnitRegionType::Regular: return target == UnitRegionType::Freedom;
    case UnitRegionType::Freedom: return target == UnitRegionType::VORN;
    case UnitRegionType::VORN: return target == UnitRegionType::Family;
    case UnitRegionType::Family: return target == UnitRegionType::Regular;
    // None has no opponent to beat, so it ends here.
    default: return false;
  }
}
float DataManager::GetRegionTypeWinnerRegisterRate(UnitRegionType attacker, UnitRegionType target) {
  // The clamp keeps a negative rate from turning a win into a penalty.
  return CheckRegionTypeWinner(attacker, target) ? std::max(0.0f, damage.RegionTypeRegisterRate) : 0;
}

UnitRegionType DataManagerExtension::GetUnitRegion(const UnitInfoScript& unit) {
  if (unit.regionType != UnitRegionType::None) return unit.regionType;
  // The player's copy is consulted for Ancient units alone; without a copy the region remains
  // None.
  if (DataManager::GetUnitRarity(unit.unitID) != ItemRarity::Ancient) return UnitRegionType::None;
  auto own = ExtendedHelper::GetUnitData(ZKUserInfo::my.Units, unit.unitID);
  return own ? own->regionType : UnitRegionType::None;
}
