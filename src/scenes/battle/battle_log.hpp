#pragma once
// How the units of a side have fought, as the result of the fight shows it.
#include "battle/side.hpp"
#include "state/damage_log.hpp"

UnitBattleLogs BattleLogOf(const DungeonPlayerInfo& side);  // each with its share of what the side has done
