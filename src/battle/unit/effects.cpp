#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/unit/unit.hpp"

void UnitLogic::TakeBuff(EBUFF_TYPE type, float value, float duration, UnitLogic* giver, EUNIT_STATE giverState) { NotBuiltYet(); }
void UnitLogic::TakeDeBuff(UnitLogic* applier, EDEBUFF_TYPE type, float value, float duration, EUNIT_STATE applierState) { NotBuiltYet(); }
void UnitLogic::SetDirectDebuff(UnitLogic* applier, EDEBUFF_TYPE type, float value, float duration, EUNIT_STATE applierState) { NotBuiltYet(); }
void UnitLogic::AddDotDamage(UnitLogic* applier, EDOT_DAMAGE_TYPE type, float rate, float duration, float step) { NotBuiltYet(); }
void UnitLogic::AddDotHeal(UnitLogic* healer, HealEffectType type, float rate, float duration, float step) { NotBuiltYet(); }
void UnitLogic::AddHpShield(float shareOfHp, float seconds) { NotBuiltYet(); }
void UnitLogic::RemoveHpShield(float share) { NotBuiltYet(); }
void UnitLogic::ShieldDamage(UnitLogic& attacker, std::int64_t damage) { NotBuiltYet(); }
void UnitLogic::RemoveBuff(int count) { NotBuiltYet(); }
void UnitLogic::RemoveDeBuff(int count) { NotBuiltYet(); }
void UnitLogic::RemoveAllBuff(EBUFF_TYPE type) { NotBuiltYet(); }
void UnitLogic::SetLinker(UnitLogic* buffOwner, float rate) { NotBuiltYet(); }
void UnitLogic::AddBuffValue(EBUFF_TYPE type, float value, int times) { NotBuiltYet(); }
void UnitLogic::AddDebuffValue(EDEBUFF_TYPE type, float value, int times) { NotBuiltYet(); }
void UnitLogic::AddPassiveEffect(EPASSIVE_EFFECT effect, float value) { NotBuiltYet(); }
