// Whatever players pay for step by step: skills, units, what they wear, formations, god water, pets and the house. A
// step that changes neither a stat nor a text is a mistake of the tables.
#include "growth.hpp"

#include "model/rules/flags.hpp"
#include "model/rules/items.hpp"
#include "model/rules/stats.hpp"
#include "state/equipment/enhancing.hpp"
#include "state/equipment/growth_costs.hpp"
#include "state/equipment/ignition.hpp"
#include "state/gods/god_water.hpp"
#include "state/house/house_catalogue.hpp"
#include "state/party/formations.hpp"
#include "state/units/level_curves.hpp"
#include "state/units/skill_growth.hpp"
#include "state/units/skills.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_growth.hpp"
#include "state/units/unit_stats.hpp"
#include "tables/constants.hpp"
#include "tables/sorted.hpp"

using namespace Defines;

namespace {

using Steps = std::vector<GrowthStep>;
using DataManager::GetConstValue;

// A text without an entry gives its number instead, so a message can still name the row to look
// for.
std::string NameOf(const World& world, int stringID) {
  auto text = world.texts.find(stringID);
  return text == world.texts.end() ? std::to_string(stringID) : text->second[1];
}

// Skills: the values of their texts ---------------------------------------------------------------

std::string ValuesOf(const SkillinfoScript& skill, int level) {
  std::string values;
  for (auto& arg : Tables().UnitSkillArg.All(&UnitSkillArgScript::skillID, skill.skillID))
    values += fmt::format("{} ", ExtendedHelper::GetSkillValue(*arg, level));
  return values;
}
// Pairs the values of each level with those of the next, for skills whose owner is listed. Normal
// attacks are left out before a level is read.
void AddSkills(const World& world, Steps& steps) {
  for (auto& skill : Tables().Skillinfo) {
    auto unit = DataManager::GetUnitInfo(DataManager::GetSkillOwner(*skill));
    if (!unit || unit->onList != 1 || skill->skillType == SkillType::NormalAttack ||
        skill->skillType == SkillType::SpecialNormalAttack)
      continue;
    // A step leads from level to level + 1, so the loop stops one short of the highest: with a
    // maximum of 5 it asks for rows 1 to 4 and names levels 2 to 5. A level without a row adds no
    // step.
    for (int level = 1; level < DataManager::GetSkillMaxLevel(skill->skillType); ++level)
      if (auto row = DataManager::GetLearnSkillScript(skill->skillID, level))
        steps.push_back({"UnitSkillArg", fmt::format("{}, level {}", NameOf(world, skill->nameID), level + 1),
                         DataManager::GetSkillCost(*skill, *row), ValuesOf(*skill, level),
                         ValuesOf(*skill, level + 1)});
  }
}

// Units: their stats, and the level that they can reach ---------------------------------------------

std::string Told(const DataManager::StatSheet& stats) {
  // FindStandstill compares these texts as they are, so the order of the sheet counts as well as
  // its numbers.
  std::string told;
  for (auto& stat : stats) told += fmt::format("{} {} ", int(stat->stat), stat->val);
  return told;
}
// The level is worked out anew from awake and overcome, so a step that raises either of them also
// shows what it does through the level.
std::string StatsOf(const UnitData& unit) {
  DataManager::StatSheet stats;
  auto level = DataManagerExtension::GetUnitLevel(0, unit.awake, unit.overcome);
  DataManager::GetUnitStatData(stats, unit.UnitID, unit.awake, level, unit.revolution, unit.overcome);
  return Told(stats);
}
// One unit goes through awakening, limit and revolution in turn. Each step is therefore measured
// on top of all those before it, and GetRevolutionCost is asked about a unit that has finished the
// first two.
void AddUnits(const World& world, Steps& steps) {
  for (auto& info : Tables().UnitInfo) {
    auto item = DataManager::GetItemInfoScriptData(ExtendedHelper::GetUnitItemTypeNum(*info));
    if (!item || info->onList != 1) continue;
    UnitData unit;
    unit.UnitID = info->unitID;
    // The label is built after the raise, so the first step is called "awakening 1". The caller
    // works out the cost, while the field still has its old value.
    auto add = [&](const char* table, const char* what, const StepCost& cost, int UnitData::*grown) {
      auto before = StatsOf(unit);
      ++(unit.*grown);
      steps.push_back({table, fmt::format("{}, {} {}", NameOf(world, item->nameID), what, unit.*grown), cost, before,
                       StatsOf(unit)});
    };
    // Tells GetAwakeStep that 2^40 of whatever it asks about is at hand, so that no shortage
    // shapes the step. The 1 is widened to 64 bits first, since an int cannot be shifted that far.
    auto enough = [](auto) { return std::int64_t(1) << 40; };
    while (unit.awake < GetConstValue(ConstDefType::UnitMaxAwaken2)) {
      auto step = DataManager::GetAwakeStep(unit.UnitID, unit.awake + 1, enough);
      if (!step.needed) break;
      add("AwakeStat", "awakening", step.charge, &UnitData::awake);
    }
    // The plan from limit 0 gives the number of steps; each price comes from a new plan that
    // starts at the limit reached so far.
    auto overcoming = DataManager::GetOvercomePlan(item->rarity, 0);
    while (unit.overcome < overcoming.Steps())
      add("UnitOvercomeInfo", "limit", DataManager::GetOvercomePlan(item->rarity, unit.overcome).Cost(1),
          &UnitData::overcome);
    while (auto cost = DataManager::GetRevolutionCost(unit))
      add("RevolutionStat", "revolution", *cost, &UnitData::revolution);
  }
}

// What units wear ---------------------------------------------------------------------------------

std::string StatsOf(const ItemData& item) {
  // Passives are written after the stats, so a step that brings just a new passive still counts as
  // a change.
  DataManager::StatSheet stats;
  std::vector<std::int64_t> passives;
  DataManager::GetEquipStat(stats, item, 0, 0, &passives);
  auto told = Told(stats);
  for (auto passive : passives) told += std::to_string(passive) + " ";
  return told;
}
// Prices the next awakening, so item.awake must still hold the old value. Ignition weapons pay
// pieces and gold from the row for their rarity and awake; other equipment pays what its plan asks
// for one step.
StepCost AwakenCost(const ItemData& item, const ItemInfoScript& row) {
  if (ExtendedHelper::GetItemEquipType(item) != ItemEquipType::IgnitionWeapon)
    return DataManager::GetAwakenPlan(item).Cost(1);
  auto step = DataManager::GetIgnitionAwakeInfo(row.rarity, item.awake);
  return {{{DataManager::PieceOfIgnitionWeapon(item.ItemType), step->ingnitionMaterialCount}}, step->gold};
}
void AddEquipment(const World& world, Steps& steps) {
  for (auto& row : Tables().ItemInfo) {
    // An artifact's options are drawn while it grows.
    if (!ExtendedHelper::IsEquipItem(row) || ExtendedHelper::GetItemEquipType(row) == ItemEquipType::Artifact) continue;
    // The same item goes through both calls of grow, so awakening is measured on equipment that is
    // already enhanced to its maximum, unless enhancement is locked.
    ItemData item;
    item.ItemType = row->ItemType;
    bool ignition = ExtendedHelper::GetItemEquipType(item) == ItemEquipType::IgnitionWeapon;
    // A lock on the row closes this road, and no steps are added. Otherwise a most of 3 gives
    // steps 1, 2 and 3. The price is taken before the field rises, because cost looks it up from
    // the present state of item.
    auto grow = [&](const char* table, const char* what, int ItemData::*grown, std::int64_t most, ItemFunLock lock,
                    auto cost) {
      if (ExtendedHelper::CheckBitFlag(row->itemFunLock, int(lock))) return;
      while (item.*grown < most) {
        auto price = cost();
        auto before = StatsOf(item);
        ++(item.*grown);
        steps.push_back({table, fmt::format("{}, {} {}", NameOf(world, row->nameID), what, item.*grown), price, before,
                         StatsOf(item)});
      }
    };
    grow(ignition ? "IgnitionWeaponLevelStat" : "EquipMainAddStat", "enhancement", &ItemData::enhance,
         DataManager::GetEquipMaxEnhance(item), ItemFunLock::Enhance, [&] {
           auto step = DataManager::GetEnhanceScriptInfo(item);
           return step ? DataManager::GetEnhanceCost(*step) : StepCost();
         });
    grow(ignition ? "EquipIgnitionSubStat" : "EquipSubAddStat", "awakening", &ItemData::awake,
         DataManager::GetEquipMaxAwake(*row), ItemFunLock::Awake, [&] { return AwakenCost(item, *row); });
  }
}

// Formations, god water, pets and the house ---------------------------------------------------------

void AddFormations(const World& world, Steps& steps) {
  for (auto& row : Tables().FormationLvCost) {
    auto values = [&](int level) {
      // Levels above the highest are read as the highest. With a maximum of 20, a cost row for
      // level 20 compares 20 with 20, and FindStandstill reports it.
      level = std::min(level, DataManager::GetFormationMaxLevel(row->formationType));
      std::string values;
      for (auto& stat : Tables().FormationLevelStat.All(&FormationLevelStatScript::FormationID, row->formationType))
        if (stat->Level == level) values += fmt::format("{} {} ", stat->BaseStat1PPM, stat->BaseStat2PPM);
      return values;
    };
    auto name = Tables().FormationName.Find(&FormationNameScript::formationType, row->formationType);
    steps.push_back({"FormationLevelStat",
                     fmt::format("{}, level {}", NameOf(world, name ? name->nameStr : 0), row->Level + 1),
                     {{{row->ItemType, row->Count}}, row->Gold}, values(row->Level), values(row->Level + 1)});
  }
}
void AddGodWater(Steps& steps) {                 // a level raises one of its slots
  constexpr auto Water = Extension::ToID(ItemMaterialType::GodWaterEnhanceMaterial);
  // Each row is the step that reaches its level, so the row of level 1 is compared with level 0.
  for (auto& row : Tables().GodWaterLevelStat) {
    auto value = [&](int level) { return std::to_string(DataManager::GetGodWaterStat(row->statType, level)); };
    steps.push_back({"GodWaterLevelStat", fmt::format("god water, stat {}, level {}", int(row->statType), row->level),
                     {{{Water, 1}}}, value(row->level - 1), value(row->level)});
  }
}
void AddPets(const World& world, Steps& steps) {
  for (auto& pet : Tables().PetInfo) {
    auto item = DataManager::GetItemInfoScriptData(ExtendedHelper::GetItemTypeNum(ItemType::Pet, 0, pet->petID));
    auto levels = Tables().PetaffectionStat.All(&PetaffectionStatScript::petID, pet->petID);
    if (!item) continue;
    std::string before;
    // Each row is compared with the one before it, so they must come in order of affection. The
    // first is compared with an empty text and thus counts as a change.
    for (auto& row : DataManager::SortedBy(&PetaffectionStatScript::affectionLevel, levels)) {
      auto after = fmt::format("{} {}", int(row->statType), row->statVal);
      steps.push_back({"PetaffectionStat",
                       fmt::format("{}, affection {}", NameOf(world, item->nameID), row->affectionLevel),
                       {{{row->LevelUpMaterialType, row->LevelUpMaterialValue}}}, before, after});
      before = after;
    }
  }
}
void AddHouse(Steps& steps) {
  auto gains = [](const AgitLevelInfoScript& row) {
    return fmt::format("{} {} {} {} {} {}", row.floor1Space, row.floor2Space, row.floor3Space,
                       row.expeditionProgressMaxCount, row.expeditionCompleteMaxCount, row.bonusUnitFriendShipPoint);
  };
  // The row of a level holds the price of leaving it, while the gain stands in the next row. The
  // highest level has no next one and adds no step.
  for (auto& row : Tables().AgitLevelInfo)
    if (auto next = DataManager::GetAgitLevelUpScript(row->agitLevel + 1))
      steps.push_back({"AgitLevelInfo", fmt::format("the house, level {}", next->agitLevel),
                       {{{row->costType, row->costVal}}, row->costGold}, gains(*row), gains(*next)});
}

}  // namespace

// Needs the tables and world.texts to be filled, and builds the whole list anew at each call.
Steps GrowthSteps(const World& world) {
  Steps steps;
  AddSkills(world, steps);
  AddUnits(world, steps);
  AddEquipment(world, steps);
  AddFormations(world, steps);
  AddGodWater(steps);
  AddPets(world, steps);
  AddHouse(steps);
  return steps;
}

// The mistake is laid to the table that should have brought the change: an "AwakeStat" step with
// "1 100 " on both sides is reported against tables/AwakeStat.json. After a mistake, main writes
// no world.
void FindStandstill(World& world) {
  for (auto& step : GrowthSteps(world))
    if (step.before == step.after)
      world.Mistake(world.source / "tables" / (step.table + ".json"),
                    step.what + " is paid for, and changes neither a stat nor a text");
}
