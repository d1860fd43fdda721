#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/unit/unit.hpp"

HitResult UnitLogic::TakeDamage(EDAMAGE_TYPE type, EDAMAGE_BASE_TYPE base, UnitLogic& attacker, float rate, int linkCount, int reflectCount) { NotBuiltYet(); }
HitResult UnitLogic::CalcDamage(EDAMAGE_TYPE type, EDAMAGE_BASE_TYPE base, UnitLogic& attacker, float rate) { NotBuiltYet(); }
double UnitLogic::GetAttackLevelAdjust(const UnitLogic* attacker) const { NotBuiltYet(); }
double UnitLogic::GetDefenseLevelAdjust(const UnitLogic* attacker) const { NotBuiltYet(); }
std::int64_t UnitLogic::AddHp(UnitLogic* effector, std::int64_t change) { NotBuiltYet(); }
void UnitLogic::TakeDotDamage(UnitLogic* attacker, EDOT_DAMAGE_TYPE type, float damage) { NotBuiltYet(); }
float UnitLogic::Heal(UnitLogic* healer, std::int32_t amount) { NotBuiltYet(); }
float UnitLogic::Heal(UnitLogic* healer, HealEffectType type, float rate) { NotBuiltYet(); }
float UnitLogic::CalcHealEffectValue(HealEffectType type, const UnitLogic* healer, float rate, float add) const { NotBuiltYet(); }
void UnitLogic::AddElementalShield(std::int32_t amount, float reduceRate, float duration) { NotBuiltYet(); }
void UnitLogic::AddDotShield(float shareOfHp, float reduceRate, float duration) { NotBuiltYet(); }
float UnitLogic::GetPassiveEffectValue(EPASSIVE_EFFECT effect) const { NotBuiltYet(); }
void UnitLogic::RemovePassiveEffect(EPASSIVE_EFFECT effect) { NotBuiltYet(); }
