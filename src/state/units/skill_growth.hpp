#pragma once
// How skills grow: what the next level costs, what it needs, and how far a skill can go.
#include "state/items/level_plan.hpp"

namespace DataManager {

// The row of a level leads to the next one. Its rarity is that of the skill's book.
Ref<UnitLearnSkillScript> GetLearnSkillScript(int skillID, int level);
std::int64_t GetSkillBook(int skillID);         // the item that teaches a friendship skill
int GetSkillMaxLevel(Defines::SkillType kind);  // that can be learnt
int GetSkillTopLevel(Defines::SkillType kind);  // that growth of other kinds can raise it to
int GetSkillCondition(const UnitLearnSkillScript& row,
                      Defines::SkillType kind);  // level of the unit, or grade of the friend
StepCost GetSkillCost(const SkillinfoScript& skill, const UnitLearnSkillScript& row);
StepCost GetSkillRefund(const SkillinfoScript& skill,
                        int level);  // the materials of all levels up to this one

}  // namespace DataManager

namespace ZKUserInfo {

int GetSkillLevel(int skillID);  // as it was learnt; 0: not at all
int GetSkillBonus(const SkillinfoScript& skill, int level,
                  const Ref<UnitData>& unit);  // levels that growth and awakening add
int GetSkillConditionValue(const SkillinfoScript& skill,
                           const UnitData& unit);  // what the player has of the condition

// Why the next level can't be learnt, or S_OK. Level 0 is learnt from a book.
enum class SkillStep { One, Several };  // they look at the conditions in different orders
Errors CheckSkillGrowth(const SkillinfoScript& skill, const UnitData& unit, int level, SkillStep step);
LevelPlan GetSkillPlan(const SkillinfoScript& skill,
                       const UnitData& unit);  // the steps that are open from the present level on

}  // namespace ZKUserInfo
