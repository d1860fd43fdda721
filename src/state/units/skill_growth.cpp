/*
 * Works out what a step in a skill costs, what it demands and how far the player can take it now.
 * Costs and conditions come from one row of UnitLearnSkill, chosen by the rarity of the skill's
 * book and the level the step starts from. CheckSkillGrowth tests one step against the player's
 * resources and names the first obstacle, while GetSkillPlan adds up steps by condition alone.
 * Skills taught by friendship run through the same code with their own materials, limits and
 * measure of progress.
 */
#include "state/units/skill_growth.hpp"

#include "model/rules/item_numbers.hpp"
#include "model/rules/stats.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/units/friendship_skills.hpp"
#include "state/units/level_curves.hpp"
#include "state/units/levels.hpp"
#include "state/units/skills.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_power.hpp"
#include "state/units/units.hpp"
#include "tables/constants.hpp"

using namespace Defines;
using DataManagerExtension::IsFriendShipSkill;

namespace DataManager {

std::int64_t GetSkillBook(int skillID) { return ExtendedHelper::GetItemTypeNum(ItemType::SkillBook, 0, skillID); }
Ref<UnitLearnSkillScript> GetLearnSkillScript(int skillID, int level) {
  // The key is the book's rarity, so skills whose books share a rarity share their costs and
  // conditions.
  return Tables().UnitLearnSkill.Find(&UnitLearnSkillScript::unitRarity, GetItemRarityEnum(GetSkillBook(skillID)),
                                      [=](auto& row) { return row.skillLevel == level; });
}

int GetSkillMaxLevel(SkillType kind) {
  return int(GetConstValue(IsFriendShipSkill(kind)            ? ConstDefType::FriendshipSkillMaxLevel
                           : kind == SkillType::Metamorphosis ? ConstDefType::IgnitionSkillMax
                                                              : ConstDefType::SkillMaxLevel));
}
int GetSkillTopLevel(SkillType kind) {
  return int(GetConstValue(IsFriendShipSkill(kind)            ? ConstDefType::FriendshipSkillMaxLevel
                           : kind == SkillType::Metamorphosis ? ConstDefType::IgnitionSkillPlusMaxLevel
                                                              : ConstDefType::SkillPlusMaxLevel));
}
int GetSkillCondition(const UnitLearnSkillScript& row, SkillType kind) {
  switch (kind) {
    case SkillType::GodsWarter1: return row.UnitLevelConditionGodsWarterSkill1;
    case SkillType::GodsWarter2: return row.UnitLevelConditionGodsWarterSkill2;
    case SkillType::Passive: return row.UnitLevelConditionPassive;
    case SkillType::UltimateSkill: return row.UnitLevelConditionUltimateSkill;
    case SkillType::FriendShip: return row.friendShipActiveSkill;
    case SkillType::FriendShipPassive: return row.friendShipPassiveSkill;
    // Kinds without a column ask for nothing, as 0 is met by a level or grade of 0 or more.
    default: return 0;
  }
}

// Each region has its own materials; they are those of the friend for what friendship teaches.
StepCost GetSkillCost(const SkillinfoScript& skill, const UnitLearnSkillScript& row) {
  using M = ItemMaterialType;
  // The region's number is the index into both lists, so their order must follow UnitRegionType.
  // Place 0 holds the Ancient materials.
  static constexpr M own[] = {M::SkillAncient, M::SkillRegular, M::SkillFamily, M::SkillVorn, M::SkillOkrund};
  static constexpr M friends[] = {M::ZubSkillAncient, M::ZubSkillRegular, M::ZubSkillFamily, M::ZubSkillVorn,
                                  M::ZubSkillOkrund};
  auto unit = GetUnitInfo(GetSkillOwner(skill));
  auto region = unit ? std::size_t(unit->regionType) : 0;
  StepCost cost{.materials = {}, .gold = row.costGold};
  // The bound check covers a region added to the enum without a material here; the step then costs
  // no regional material.
  if (unit && region < std::size(own))
    cost.materials.push_back(
        {Extension::ToID((IsFriendShipSkill(skill.skillType) ? friends : own)[region], row.materialRarity),
         row.materialCount});
  // This has to come after the regional material: CheckSkillGrowth reads place 0 as the common
  // material and place 1 as the ignition one.
  if (skill.skillType == SkillType::Metamorphosis && row.ignitionSkillMaterialCount > 0)
    cost.materials.push_back({Extension::ToID(region ? M::SkillIgnition : M::AncinetSkillIgnition),
                              row.ignitionSkillMaterialCount});
  return cost;
}
StepCost GetSkillRefund(const SkillinfoScript& skill, int level) {
  StepCost paid;
  // A row belongs to the level a step starts from, so a skill at level 4 gives back rows 1, 2 and
  // 3, and one at level 1 gives back nothing.
  for (int i = 1; i < level; ++i)
    if (auto row = GetLearnSkillScript(skill.skillID, i)) paid.Add(GetSkillCost(skill, *row));
  // Materials are returned, gold is not.
  paid.gold = 0;
  return paid;
}

}  // namespace DataManager

namespace ZKUserInfo {

int GetSkillLevel(int skillID) {
  auto learnt = GetSkillDataInfo(skillID);
  // 0 means not learnt, which CheckSkillGrowth and GetSkillPlan take as a level like the others.
  return learnt ? learnt->skillLevel : 0;
}
int GetSkillBonus(const SkillinfoScript& skill, int level, const Ref<UnitData>& unit) {
  if (!unit) return 0;
  // A Metamorphosis skill standing exactly at IgnitionSkillMax gets no levels from the unit's
  // stats, but the awakening bonus below still counts.
  bool full = skill.skillType == SkillType::Metamorphosis &&
              level == DataManager::GetConstValue(ConstDefType::IgnitionSkillMax);
  int grown =
      full ? 0 : ExtendedHelper::SkillLevelUPCount(DataManagerExtension::GetSkillLevelStat(*unit), skill.skillType);
  auto item = DataManager::GetItemInfoScriptData(ExtendedHelper::GetUnitItemTypeNum(*unit));
  return grown + (item ? DataManager::GetAwakeStatSkillUp(skill.skillType, unit->awake, item->rarity) : 0);
}
// Must measure the same thing as GetSkillCondition, since callers compare the two: a friendship
// grade for friendship skills, a unit level for the others.
int GetSkillConditionValue(const SkillinfoScript& skill, const UnitData& unit) {
  return IsFriendShipSkill(skill.skillType) ? DataManager::GetFriendShipUnitGradeBySkillID(skill.skillID)
                                            : GetUnitLevel(unit);
}

// The order of the tests decides which error the player sees: material, gold, then level or grade,
// with ignition material placed by the kind of step.
Errors CheckSkillGrowth(const SkillinfoScript& skill, const UnitData& unit, int level, SkillStep step) {
  using enum Errors;
  // A skill not learnt yet needs its book and nothing else; materials, gold and conditions aren't
  // looked at.
  if (level < 1)
    return GetResourceValue(DataManager::GetSkillBook(skill.skillID)) > 0 ? S_OK
                                                                          : E_Client_UnitLearnNormalSkill_NoneSkillBook;
  auto row = DataManager::GetLearnSkillScript(skill.skillID, level);
  if (!row) return S_OK;  // the server knows better
  auto cost = DataManager::GetSkillCost(skill, *row);
  auto holds = [&](std::size_t place) {
    // A place beyond the list counts as held, so a step without ignition material passes holds(1).
    return place >= cost.materials.size() ||
           GetResourceValue(cost.materials[place].itemType) >= cost.materials[place].count;
  };
  if (!holds(0)) return E_Client_UnitLearnNormalSkill_CostMaterial;
  if (GetResourceValue(Extension::ToID(ItemCoinType::Gold)) < cost.gold) return E_Client_UnitLearnNormalSkill_CostGold;
  auto ignition = holds(1) ? S_OK : E_Client_UnitLearnIgnitionSkill_NoneIgnitionMaterial;
  // For Several a lack of ignition material is reported before the level or grade; for other steps
  // it waits until the condition has passed.
  if (step == SkillStep::Several && ignition != S_OK) return ignition;
  if (GetSkillConditionValue(skill, unit) < DataManager::GetSkillCondition(*row, skill.skillType))
    return IsFriendShipSkill(skill.skillType) ? E_Client_UnitLearnNormalSkill_FriendshipGrade
                                              : E_Client_UnitLearnNormalSkill_UnitLevel;
  return ignition;
}

// Resources aren't checked here, so the plan may cost more than the player owns.
LevelPlan GetSkillPlan(const SkillinfoScript& skill, const UnitData& unit) {
  LevelPlan plan;
  int reached = GetSkillConditionValue(skill, unit);
  for (int level = GetSkillLevel(skill.skillID); level < DataManager::GetSkillMaxLevel(skill.skillType); ++level) {
    auto row = DataManager::GetLearnSkillScript(skill.skillID, level);
    // With the skill at level 3 and rows 3, 4 and 5 asking for 20, 30 and 40, a unit at 35 gets
    // the costs of rows 3 and 4. The loop stops at the first unmet row, since later steps can't be
    // taken without it.
    if (!row || reached < DataManager::GetSkillCondition(*row, skill.skillType)) break;
    plan.Add(DataManager::GetSkillCost(skill, *row));
  }
  return plan;
}

}  // namespace ZKUserInfo
