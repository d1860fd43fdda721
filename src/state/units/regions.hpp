#pragma once
// The four regions that units belong to. They beat each other in a circle.
#include "client.hpp"

namespace DataManager {

bool CheckRegionTypeWinner(Defines::UnitRegionType attacker, Defines::UnitRegionType target);
// 0 unless it wins.
float GetRegionTypeWinnerRegisterRate(Defines::UnitRegionType attacker, Defines::UnitRegionType target);

}  // namespace DataManager

namespace DataManagerExtension {

// A unit of Ancient rarity without a region takes the one that the player chose for his copy.
Defines::UnitRegionType GetUnitRegion(const UnitInfoScript& unit);

}  // namespace DataManagerExtension
