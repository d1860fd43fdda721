// What a unit's skills do: their rows in the tables, their numbers, and what the ultimate one brings with a weapon.
#include "battle/side.hpp"
#include "model/rules/stats.hpp"
#include "state/tables/indexes.hpp"

namespace {
// States missing here are either worked out by number in GetSkillID or have no skill row.
constexpr std::pair<EUNIT_STATE, Defines::SkillType> SkillOfState[] = {
    {EUNIT_STATE::PASSIVE, Defines::SkillType::Passive},
    {EUNIT_STATE::NORMAL_ATTACK, Defines::SkillType::NormalAttack},
    {EUNIT_STATE::ACTIVE_SKILL, Defines::SkillType::GodsWarter1},
    {EUNIT_STATE::ACTIVE_SKILL2, Defines::SkillType::GodsWarter2},
    {EUNIT_STATE::METAMORPHOSIS_SKILL, Defines::SkillType::Metamorphosis},
    {EUNIT_STATE::ULTIMATE_SKILL, Defines::SkillType::UltimateSkill},
    {EUNIT_STATE::SPECIAL_NORMAL_ATTACK, Defines::SkillType::SpecialNormalAttack},
};
}  // namespace

// Friendship skills take their id from the unit's own slots, the others from the first row in
// listSkillList with the matching type. The answer is 0 when the list is absent, the slot is empty
// or no row fits.
std::int32_t UnitSkills::GetSkillID(EUNIT_STATE skillState) const {
  if (!listSkillList.Present()) return 0;
  int state = int(skillState);
  // Gives the position of the state within a run of count states, or -1 outside it: the state
  // right after FRIENDSHIP_PASSIVE1 gives 1. This needs the states of a run to stay consecutive in
  // the enum.
  auto from = [&](EUNIT_STATE first, int count) {
    int place = state - int(first);
    return place >= 0 && place < count ? place : -1;
  };
  if (int skill = from(EUNIT_STATE::FRIENDSHIP_ACTIVE1, Friendship); skill >= 0)
    return friendship[std::size_t(skill)].so ? friendship[std::size_t(skill)].so->id : 0;
  if (int passive = from(EUNIT_STATE::FRIENDSHIP_PASSIVE1, 2); passive >= 0)
    return friendshipPassive[std::size_t(passive)].id;
  auto type = Defines::SkillType::None;
  for (auto& [ofState, skill] : SkillOfState)
    if (ofState == skillState) type = skill;
  // These states have the numbers of their skills.
  if (from(EUNIT_STATE::BOSS_ATTACK1, 5) >= 0 || from(EUNIT_STATE::BOSS_SPECIAL_ATTACK1, 5) >= 0)
    type = Defines::SkillType(state);
  if (type != Defines::SkillType::None)
    for (auto& row : listSkillList)
      if (row && row->skillType == type) return row->skillID;
  return 0;
}

// Covers just the states listed; another one, such as METAMORPHOSIS_SKILL, throws. PASSIVE clears
// the count of each passive at once.
void UnitSkills::ClearUseCount(EUNIT_STATE skillState) {
  switch (skillState) {
    case EUNIT_STATE::PASSIVE:
      for (auto& passive : passiveList) passive->passiveSkillUseCount = 0;
      return;
    case EUNIT_STATE::NORMAL_ATTACK: normalAttackUseCount = 0; return;
    case EUNIT_STATE::ACTIVE_SKILL: active[0].useCount = 0; return;
    case EUNIT_STATE::ACTIVE_SKILL2: active[1].useCount = 0; return;
    case EUNIT_STATE::ULTIMATE_SKILL: ultimate.useCount = 0; return;
    case EUNIT_STATE::SPECIAL_NORMAL_ATTACK: specialNormalAttackUseCount = 0; return;
    default: throw std::out_of_range("state");
  }
}

namespace {

// Rows from 100 on open with the stories of a friendship, the others with the awakening.
constexpr std::int32_t StoryRows = 100;
// A row with 2 needs awakening 2. A row with exactly 100 is open to everybody, and one with 102
// needs two cleared stories, since 102 - 100 = 2.
bool IsUnlocked(const UnitSkillArgScript& row, const UnitBaseData& unit) {
  if (row.additional < StoryRows) return unit.awake >= row.additional;
  return row.additional == StoryRows || unit.friendshipStoryClear >= row.additional - StoryRows;
}

// States without a bonus give 0, and the clamp keeps the extra levels from 0 to 10 however much
// the stats add up to.
std::int32_t BonusLevels(const UnitLogicStat& stat, EUNIT_STATE state) {
  auto levels = [&] {
    switch (state) {
      case EUNIT_STATE::ACTIVE_SKILL: return stat.skill_1_LevelUp;
      case EUNIT_STATE::ACTIVE_SKILL2: return stat.skill_2_LevelUp;
      case EUNIT_STATE::PASSIVE: return stat.passive_LevelUp;
      case EUNIT_STATE::ULTIMATE_SKILL: return stat.ultimate_skill_LevelUp;
      case EUNIT_STATE::METAMORPHOSIS_SKILL:
      case EUNIT_STATE::SPECIAL_NORMAL_ATTACK: return stat.tr_skill_LevelUp;
      default: return 0;
    }
  }();
  return std::clamp(levels, 0, 10);
}

}  // namespace

// An empty result means that no value applies, which differs from a value of 0; an effectArg of -1
// asks for nothing and gets 0.
std::optional<std::int64_t> UnitSkills::TryGetSkillArg(EUNIT_STATE skillState, std::int32_t skillID,
                                                       std::int32_t effectArg, ESKILL_EFFECT_TYPE kind) const {
  if (effectArg == -1) return 0;
  auto skill = std::ranges::find(listSkillArgScript, skillID, &UnitSkillInfo::skillID);
  if (skill == listSkillArgScript.end()) return {};
  const UnitSkillArgScript* best = nullptr;
  // Of the open rows the one with the highest additional wins. With rows 0, 2 and 101, awakening 2
  // and one cleared story, 101 is chosen; without the story it is 2.
  for (auto& row : skill->args)
    if (row && row->effectArg == effectArg && IsUnlocked(*row, unit_.unitBaseData) &&
        (!best || row->additional > best->additional))
      best = row.get();
  // The kind is tested after the choice, so a best row of another kind gives an empty result and
  // no lower row steps in.
  if (!best || int(best->effectType) != int(kind)) return {};
  return ExtendedHelper::GetSkillValue(
      *best, unit_.owner->GetSkillLevel(skillID, unit_.unitBaseData.skillLevel) + BonusLevels(unit_.stat, skillState));
}

// After the ultimate skill --------------------------------------------------------------------------

namespace {

// Links a stat to the buff it turns into. The stat is a pointer to a member, so one loop can read
// them all from the unit's stats.
struct IgnitionBuff {
  std::int64_t StatNumbers::*stat;
  BuffKey buff;
  float seconds;
  bool region = false;  // for everybody of its region
};
// No two rows share a BuffKey: the number beside the type tells apart the buffs of one type, so a
// new row needs a number of its own. The stat supplies the strength and the row the duration.
constexpr IgnitionBuff ignitionBuffs[] = {
    {&StatNumbers::use_ignition_damage_up_3, {EBUFF_TYPE::DAMAGE_UP, 1}, 3},
    {&StatNumbers::use_ignition_damage_up_5, {EBUFF_TYPE::DAMAGE_UP, 2}, 5},
    {&StatNumbers::use_ignition_damage_up_8, {EBUFF_TYPE::DAMAGE_UP, 3}, 8},
    {&StatNumbers::use_ignition_damage_up_10, {EBUFF_TYPE::DAMAGE_UP, 4}, 10},
    {&StatNumbers::ultimate_skill_region_damage_up_7_sec, {EBUFF_TYPE::DAMAGE_UP, 5}, 7, true},
    {&StatNumbers::use_ignition_reduce_damage_5, {EBUFF_TYPE::DAMAGE_DOWN, 1}, 5},
    {&StatNumbers::use_ignition_reduce_damage_7, {EBUFF_TYPE::DAMAGE_DOWN, 2}, 7},
    {&StatNumbers::use_ignition_reduce_damage_10, {EBUFF_TYPE::DAMAGE_DOWN, 3}, 10},
    {&StatNumbers::use_ignition_reduce_damage_12, {EBUFF_TYPE::DAMAGE_DOWN, 4}, 12},
    {&StatNumbers::use_ignition_critical_up_5, {EBUFF_TYPE::CRITICAL_RATE_UP, 1}, 5},
    {&StatNumbers::use_ignition_critical_up_7, {EBUFF_TYPE::CRITICAL_RATE_UP, 2}, 7},
    {&StatNumbers::use_ignition_critical_up_10, {EBUFF_TYPE::CRITICAL_RATE_UP, 3}, 10},
    {&StatNumbers::use_ignition_critical_up_12, {EBUFF_TYPE::CRITICAL_RATE_UP, 4}, 12},
    {&StatNumbers::use_ignition_critical_damage_up_5, {EBUFF_TYPE::CRITICAL_DAMAGE_UP, 1}, 5},
    {&StatNumbers::use_ignition_critical_damage_up_7, {EBUFF_TYPE::CRITICAL_DAMAGE_UP, 2}, 7},
    {&StatNumbers::use_ignition_attack_speed_up_6, {EBUFF_TYPE::ATK_SPEED_UP, 1}, 6},
    {&StatNumbers::use_ignition_attack_speed_up_8, {EBUFF_TYPE::ATK_SPEED_UP, 2}, 8},
    {&StatNumbers::use_ignition_attack_speed_up_12, {EBUFF_TYPE::ATK_SPEED_UP, 3}, 12},
    {&StatNumbers::use_ignition_attack_speed_up_15, {EBUFF_TYPE::ATK_SPEED_UP, 4}, 15},
    {&StatNumbers::use_ignition_boss_damage_up_5, {EBUFF_TYPE::BOSS_TARGET_DAMAGE_UP, 1}, 5},
    {&StatNumbers::use_ignition_boss_damage_up_7, {EBUFF_TYPE::BOSS_TARGET_DAMAGE_UP, 2}, 7},
    {&StatNumbers::use_ignition_boss_damage_up_10, {EBUFF_TYPE::BOSS_TARGET_DAMAGE_UP, 3}, 10},
    {&StatNumbers::use_ignition_boss_damage_up_12, {EBUFF_TYPE::BOSS_TARGET_DAMAGE_UP, 4}, 12},
    {&StatNumbers::use_ignition_dot_damage_up_10_sec, {EBUFF_TYPE::FIX_DOT_DAMAGE_AND_DOT_DAMAGE_UP, 4}, 12},
};

}  // namespace

// Turns each positive stat of the table into a buff with this unit as its source. If
// use_ignition_damage_up_5 is 20, the unit takes {DAMAGE_UP, 2} with strength 20 for 5 seconds.
void UnitSkills::UseIgnitionWeaponStat() {
  for (auto& bonus : ignitionBuffs) {
    auto value = unit_.stat.*bonus.stat;
    if (value <= 0) continue;
    auto give = [&](UnitLogic& to) {
      to.effects.TakeBuff(bonus.buff, float(value), bonus.seconds, &unit_, EUNIT_STATE::ULTIMATE_SKILL,
                          EBUFF_CONDITION::IGNITION);
    };
    // A region row goes to each living unit of the side with the same region, this one included if
    // it is listed and alive. The loop runs over a copy of listUnit, so changes to the side while
    // buffs are given don't disturb it.
    if (!bonus.region) give(unit_);
    else
      for (auto& ally : UnitList(unit_.owner->listUnit))
        if (ally && !ally->IsDie() && ally->GetUnitRegion() == unit_.GetUnitRegion()) give(*ally);
  }
}
