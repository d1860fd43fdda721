#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/unit/unit.hpp"

std::int64_t UnitLogic::GetOriginalAtk() const { NotBuiltYet(); }
float UnitLogic::GetAtk() const { NotBuiltYet(); }
std::int64_t UnitLogic::GetOriginalDef() const { NotBuiltYet(); }
float UnitLogic::GetDef() const { NotBuiltYet(); }
std::int64_t UnitLogic::GetFullHp() const { NotBuiltYet(); }
float UnitLogic::GetPenetration() const { NotBuiltYet(); }
float UnitLogic::GetOriginalDamageUp() const { NotBuiltYet(); }
float UnitLogic::GetDamageUp() const { NotBuiltYet(); }
float UnitLogic::GetOriginalPhysicalDamageUp() const { NotBuiltYet(); }
float UnitLogic::GetPhysicalDamageUp() const { NotBuiltYet(); }
float UnitLogic::GetOriginalMagicalDamageUp() const { NotBuiltYet(); }
float UnitLogic::GetMagicalDamageUp() const { NotBuiltYet(); }
float UnitLogic::GetOriginalDamageReduce() const { NotBuiltYet(); }
float UnitLogic::GetDamageReduce() const { NotBuiltYet(); }
float UnitLogic::GetOriginalPhysicalDamageReduce() const { NotBuiltYet(); }
float UnitLogic::GetPhysicalDamageReduce() const { NotBuiltYet(); }
float UnitLogic::GetOriginalMagicalDamageReduce() const { NotBuiltYet(); }
float UnitLogic::GetMagicalDamageReduce() const { NotBuiltYet(); }
float UnitLogic::GetAwakeDamangeReduce() const { NotBuiltYet(); }
std::int64_t UnitLogic::GetDotDamageRateUp() const { NotBuiltYet(); }
float UnitLogic::GetDotDamageReduce() const { NotBuiltYet(); }
float UnitLogic::GetDotDamageUp() const { NotBuiltYet(); }
std::int64_t UnitLogic::GetOriginalCritical() const { NotBuiltYet(); }
std::int64_t UnitLogic::GetCritical() const { NotBuiltYet(); }
std::int64_t UnitLogic::GetOriginalCriticalResistance() const { NotBuiltYet(); }
std::int64_t UnitLogic::GetCriticalResistance() const { NotBuiltYet(); }
float UnitLogic::GetOriginalCriticalDamageUp() const { NotBuiltYet(); }
float UnitLogic::GetCriticalDamageUp() const { NotBuiltYet(); }
float UnitLogic::GetOriginalDefensiveCriticalDamageDown() const { NotBuiltYet(); }
std::int64_t UnitLogic::GetOriginalStatusEffectRegist() const { NotBuiltYet(); }
std::int64_t UnitLogic::GetStatusEffectDebuffRegist() const { NotBuiltYet(); }
std::int64_t UnitLogic::GetStatusEffectDotRegist() const { NotBuiltYet(); }
std::int64_t UnitLogic::GetStatusEffectCCRegist() const { NotBuiltYet(); }
std::int64_t UnitLogic::GetStatusEffectHit() const { NotBuiltYet(); }
std::int64_t UnitLogic::GetOriginalHitRate() const { NotBuiltYet(); }
std::int64_t UnitLogic::GetHitRate() const { NotBuiltYet(); }
float UnitLogic::GetOriginalHitRateUp() const { NotBuiltYet(); }
std::int64_t UnitLogic::GetHitRateUp() const { NotBuiltYet(); }
std::int64_t UnitLogic::GetOriginalEvasion() const { NotBuiltYet(); }
std::int64_t UnitLogic::GetEvasion() const { NotBuiltYet(); }
float UnitLogic::GetAvoidPer() const { NotBuiltYet(); }
float UnitLogic::GetHealingBonus() const { NotBuiltYet(); }
float UnitLogic::GetHealValue() const { NotBuiltYet(); }
float UnitLogic::GetMoveSpeed() const {
  return std::max(MinMoveSpeed, statSo->speed + statSo->speed * buff.moveSpeedPer * 0.01f);
}
float UnitLogic::GetAtkSpeedPer() const { NotBuiltYet(); }
float UnitLogic::GetCoolDownAcc() const { NotBuiltYet(); }
float UnitLogic::GetSkillCooltimeSpeed() const { NotBuiltYet(); }
