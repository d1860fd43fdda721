/*
 * Applies one effect to a whole list of units. The functions for lists hand their arguments to the
 * matching method of each unit through Each, which skips units that are gone, so an empty list
 * does nothing and sums to 0. The effects themselves are worked out by the units. Cool-downs are
 * the exception: there the functions change the fields of the unit directly, and the overloads for
 * lists call those for a single unit.
 */
#include "battle/unit/operations.hpp"

namespace UnitLogicExtension {

namespace {

// The copy is taken before the first call, so act may add to or remove from the list the caller
// passed in. A unit that goes while the loop runs is skipped when its turn comes.
template <class F>
void Each(const UnitList& targets, F&& act) {
  // A copy: some are lists of the very unit that is hit.
  for (auto& target : UnitList(targets)) if (target) act(*target);
}

}  // namespace

void AddCcObject(const UnitList& targets, UnitLogic* caster, CcType type, float duration, const CrowdControlAim& aim) {
  Each(targets, [&](auto& target) { target.effects.SetCcType(caster, type, duration, aim); });
}
// Every target gets the full amount; it is not split among them.
void AddShieldObject(const UnitList& targets, std::int32_t amount, float reduceRate, float duration) {
  Each(targets, [&](auto& target) { target.effects.AddElementalShield(amount, reduceRate, duration); });
}
// Takes a share of hit points where AddShieldObject takes a fixed amount.
void AddDotShieldObject(const UnitList& targets, float shareOfHp, float reduceRate, float duration) {
  Each(targets, [&](auto& target) { target.effects.AddDotShield(shareOfHp, reduceRate, duration); });
}
void TakeBuff(const UnitList& targets, EBUFF_TYPE type, float value, float duration, UnitLogic* giver,
              EUNIT_STATE giverState) {
  Each(targets, [&](auto& target) { target.effects.TakeBuff(type, value, duration, giver, giverState); });
}
// Mind the order of arguments: the applier stands before the type here, while TakeBuff takes the
// giver after the duration.
void TakeDeBuff(const UnitList& targets, UnitLogic* applier, EDEBUFF_TYPE type, float value, float duration,
                EUNIT_STATE applierState) {
  Each(targets, [&](auto& target) { target.effects.TakeDeBuff(applier, type, value, duration, applierState); });
}
// The count holds for each target, not for the list as a whole.
void RemoveBuff(const UnitList& targets, int count) {
  Each(targets, [&](auto& target) { target.effects.RemoveBuff(count); });
}
void RemoveDebuff(const UnitList& targets, int count) {
  Each(targets, [&](auto& target) { target.effects.RemoveDeBuff(count); });
}
void AddHpShield(const UnitList& targets, float shareOfHp, float seconds) {
  Each(targets, [&](auto& target) { target.effects.AddHpShield(shareOfHp, seconds); });
}
void RemoveHpShield(const UnitList& targets, float share) {
  Each(targets, [&](auto& target) { target.effects.RemoveHpShield(share); });
}
// Returns the sum of what Heal reports for each target, not the rate asked for.
float AddHeal(const UnitList& targets, UnitLogic* healer, HealEffectType type, float rate) {
  float sum = 0;
  Each(targets, [&](auto& target) { sum += target.Heal(healer, type, rate); });
  return sum;
}
void AddDotDamage(const UnitList& targets, UnitLogic* applier, EDOT_DAMAGE_TYPE type, float rate, float duration,
                  float step) {
  Each(targets, [&](auto& target) { target.effects.AddDotDamage(applier, type, rate, duration, step); });
}
void AddDotHeal(const UnitList& targets, UnitLogic* healer, HealEffectType type, float rate, float duration,
                float step) {
  Each(targets, [&](auto& target) { target.effects.AddDotHeal(healer, type, rate, duration, step); });
}

// Returns the summed changes of all targets, including those that avoided the hit. The list hit
// may be null; otherwise it is added to and not cleared first, so a caller that reuses one keeps
// its earlier entries.
float TakeDamage(const UnitList& targets, EDAMAGE_TYPE type, EDAMAGE_BASE_TYPE base, UnitLogic& attacker, float rate,
                 UnitList* hit) {
  float sum = 0;
  Each(targets, [&](auto& target) {
    auto result = target.TakeDamage(type, base, attacker, rate);
    sum += result.change;
    if (hit && !result.isAvoid) hit->push_back(&target);
  });
  return sum;
}
void ShieldDamage(const UnitList& targets, UnitLogic& attacker, std::int64_t damage, UnitList* hit) {
  Each(targets, [&](auto& target) {
    target.effects.ShieldDamage(attacker, damage);
    // There is no avoiding here: each target that still exists is listed as hit.
    if (hit) hit->push_back(&target);
  });
}

// Cool-downs ----------------------------------------------------------------------------------------

void AddSkillCoolTime(UnitLogic* target, int seconds) {
  if (!target) return;
  // The cool time counts up from 0 after a use, so positive seconds bring the skill nearer and
  // negative ones push it back. Nothing is clamped here.
  for (auto& skill : target->skills.active) skill.currentCoolTime += float(seconds);
  for (auto& skill : target->skills.friendship) skill.currentCoolTime += float(seconds);
  target->skills.ultimate.currentCoolTime += float(seconds);
}
void AddSkillCoolTime(const UnitList& targets, int seconds) {
  // Passing the address selects the overload for a single unit.
  Each(targets, [&](auto& target) { AddSkillCoolTime(&target, seconds); });
}
void AddSkillCoolTime(UnitLogic* target, int seconds, EUNIT_EFFECT_TYPE skill) {
  if (!target) return;
  // Touches just the one active skill that the effect names. Any other effect type changes
  // nothing, and friendship skills and the ultimate are out of its reach.
  if (skill == EUNIT_EFFECT_TYPE::DECREASE_ACTIVE_SKILL_1_COOL_DOWN)
    target->skills.active[0].currentCoolTime += float(seconds);
  if (skill == EUNIT_EFFECT_TYPE::DECREASE_ACTIVE_SKILL_2_COOL_DOWN)
    target->skills.active[1].currentCoolTime += float(seconds);
}
void AddSkillCoolTime(const UnitList& targets, int seconds, EUNIT_EFFECT_TYPE skill) {
  Each(targets, [&](auto& target) { AddSkillCoolTime(&target, seconds, skill); });
}
// The change counts when the skill cools down the next time: only then its charge is read.
void AddUltimateSkillCoolTime(UnitLogic* target, int seconds) {
  // This alters the charge in the unit's stat, whereas the general AddSkillCoolTime moves the
  // running time of the ultimate at once.
  if (target) target->stat.battle_start_ultimateSkillCharge += seconds;
}
void AddUltimateSkillCoolTime(const UnitList& targets, int seconds) {
  Each(targets, [&](auto& target) { AddUltimateSkillCoolTime(&target, seconds); });
}

}  // namespace UnitLogicExtension
