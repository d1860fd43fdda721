#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/unit/operations.hpp"

namespace UnitLogicExtension {

void AddCcObject(const UnitList& targets, UnitLogic* caster, CcType type, float duration, const CrowdControlAim& aim) { NotBuiltYet(); }
void AddShieldObject(const UnitList& targets, std::int32_t amount, float reduceRate, float duration) { NotBuiltYet(); }
void AddDotShieldObject(const UnitList& targets, float shareOfHp, float reduceRate, float duration) { NotBuiltYet(); }
void TakeBuff(const UnitList& targets, EBUFF_TYPE type, float value, float duration, UnitLogic* giver, EUNIT_STATE giverState) { NotBuiltYet(); }
void TakeDeBuff(const UnitList& targets, UnitLogic* applier, EDEBUFF_TYPE type, float value, float duration, EUNIT_STATE applierState) { NotBuiltYet(); }
void RemoveBuff(const UnitList& targets, int count) { NotBuiltYet(); }
void RemoveDebuff(const UnitList& targets, int count) { NotBuiltYet(); }
void AddHpShield(const UnitList& targets, float shareOfHp, float seconds) { NotBuiltYet(); }
void RemoveHpShield(const UnitList& targets, float share) { NotBuiltYet(); }
float AddHeal(const UnitList& targets, UnitLogic* healer, HealEffectType type, float rate) { NotBuiltYet(); }
void AddDotDamage(const UnitList& targets, UnitLogic* applier, EDOT_DAMAGE_TYPE type, float rate, float duration, float step) { NotBuiltYet(); }
void AddDotHeal(const UnitList& targets, UnitLogic* healer, HealEffectType type, float rate, float duration, float step) { NotBuiltYet(); }
float TakeDamage(const UnitList& targets, EDAMAGE_TYPE type, EDAMAGE_BASE_TYPE base, UnitLogic& attacker, float rate, UnitList* hit) { NotBuiltYet(); }
void ShieldDamage(const UnitList& targets, UnitLogic& attacker, std::int64_t damage, UnitList* hit) { NotBuiltYet(); }
void AddSkillCoolTime(UnitLogic* target, int seconds) { NotBuiltYet(); }
void AddSkillCoolTime(const UnitList& targets, int seconds) { NotBuiltYet(); }
void AddSkillCoolTime(UnitLogic* target, int seconds, EUNIT_EFFECT_TYPE skill) { NotBuiltYet(); }
void AddSkillCoolTime(const UnitList& targets, int seconds, EUNIT_EFFECT_TYPE skill) { NotBuiltYet(); }
void AddUltimateSkillCoolTime(UnitLogic* target, int seconds) { NotBuiltYet(); }
void AddUltimateSkillCoolTime(const UnitList& targets, int seconds) { NotBuiltYet(); }

}  // namespace UnitLogicExtension
