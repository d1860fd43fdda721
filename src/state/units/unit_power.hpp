#pragma once
// The player's units in numbers: what one wears, its attack, life and defence as screens show them, its
// whole stat sheet and its battle power.
#include "client.hpp"
#include "state/units/unit_stats.hpp"
#include "tables/ordered_map.hpp"

namespace DataManagerExtension {

// Equipment: the ids of the worn items, and how many of each set they are
template <class Unit>  // UnitData, or what a battle knows of a unit
std::vector<std::int64_t> GetUnitEquipItemList(const Unit& unit) {
  std::vector<std::int64_t> worn;
  for (auto item : {unit.weapon, unit.armor, unit.helmet, unit.gloves, unit.boots, unit.necklace, unit.ring,
                    unit.earring, unit.ignitionWeapon, unit.artifact})
    if (item) worn.push_back(item);
  return worn;
}
OrderedMap<std::int32_t, std::int32_t> GetUnitSetItemList(const UnitData& unit);

// Protagonists
std::int32_t GetPartyZubUnitID(const Ref<Party>& party);  // -1: there is none in it
std::int32_t GetZubEquipSkill(const Ref<ZubEquipSkill>& skills, Defines::ZubEquipSkillSlot slot);  // 0: none

// The stat that strengthens only one class or region; NONE when there is no such stat.
Defines::EStatType GetAccountStatByClassType(Defines::EUNIT_CLASS_TYPE unitClass, Defines::EStatType stat);
Defines::EStatType GetAccountStatByRegionType(Defines::UnitRegionType region, Defines::EStatType stat);
Defines::EstatCategory GetStatCategory(Defines::EStatType stat);

// What the player's state says of a unit, with a pet or without one (0).
UnitBuild PlayerBuild(const UnitData& unit, const UnitInfoScript& row, std::int32_t petID = 0);

struct UnitPower {
  OrderedMap<Defines::EStatType, std::int64_t> stats;
  std::vector<std::int64_t> passives;           // ids of passive skills
  List<Ref<ConditionStatData>> conditionStats;  // of pet jewels: they hold for some units only
  DataManager::StatSheet skillLevels;           // the stats that raise skills
  std::int64_t battlePoint = 0;                 // without the skills
};
UnitPower GetUnitAllStatInfo(const UnitBuild& build, const UnitInfoScript& row);

std::int64_t GetTotalStat(const UnitData& unit, Define::ETOTAL_STATE stat);
std::int64_t GetBattlePoint(const UnitData& unit, std::int32_t petID = 0);
std::int64_t GetSkillBattlePoint(std::int32_t unitID, const List<Ref<SkillData>>& learned,
                                 const DataManager::StatSheet& raised);
DataManager::StatSheet GetSkillLevelStat(const UnitData& unit);  // from its overcome steps and its artifact

}  // namespace DataManagerExtension
