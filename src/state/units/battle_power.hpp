#pragma once
// Battle power sums up a unit's strength in one number: every entry of its stat sheet has a price.
#include "client.hpp"
#include "state/units/unit_stats.hpp"

namespace DataManager {

std::int64_t CalcStatBattlePoint(Defines::EStatType stat, Defines::EUNIT_CLASS_TYPE unitClass,
                                 Defines::UnitRegionType region, std::int32_t value);

// Adds what the build's pet and its jewels give to that unit. Stats that hold only under a condition
// go to `conditions`, with the units that they are limited to.
void CalcPetBattlePoint(StatSheet& stats, const UnitBuild& build, Defines::EUNIT_CLASS_TYPE unitClass,
                        Defines::UnitRegionType region, List<Ref<ConditionStatData>>& conditions);

// Of a unit in someone else's party.
std::int64_t CalcUnitBattlePoint(const PartyUnitData& unit, const UnitBuild& build);

}  // namespace DataManager
