/*
 * Works out each value from the unit's sheet, its buffs and its settings at the moment of the
 * call. Sheet rates come in parts per million and go through Rate, while most buffs are
 * percentages scaled by 0.01, so both can be added as fractions. Getters build on one another:
 * GetAtk starts from GetOriginalAtk, and GetDamageUp takes off what GeDebuffDamageDown gives.
 * Limits apply only where a getter sets them, so several sums can turn negative.
 */
#include "battle/unit/numbers.hpp"

#include "state/tables/indexes.hpp"

namespace {

float Rate(std::int64_t ppm) { return Extension::PPMToFloat(ppm); }
// The type of the second argument picks the unit: 250000 as an integer and 25 as a float both give
// 50 of 200. Changing the type of a stat field therefore changes its scale without any error.
std::int64_t ShareOf(std::int64_t whole, std::int64_t ppm) { return ToInt64(Rate(ppm) * float(whole)); }
std::int64_t ShareOf(std::int64_t whole, float percent) { return ToInt64(percent * float(whole) * 0.01f); }

}  // namespace

// Attack, defence and life --------------------------------------------------------------------------

std::int64_t UnitNumbers::GetOriginalAtk() const {
  // Both shares are taken of the bare stat, so they add up and don't compound: 1000 with 10% and
  // 20% gives 1300, not 1320. The origin buff counts here although the value is called original.
  return stat.atk + ShareOf(stat.atk, stat.Increase_stat_atk_value) + ShareOf(stat.atk, buff.origin_atk_up);
}
float UnitNumbers::GetAtk() const {
  // originalAtkPer is a fraction, not a percentage, and the fixed part isn't scaled by it: 1000
  // with 0.2 and 50 fixed gives 1250.
  return std::max(0.f, buff.atkValueFixed + (buff.originalAtkPer + 1) * float(GetOriginalAtk()));
}
std::int64_t UnitNumbers::GetOriginalDef() const {
  return stat.def + ShareOf(stat.def, stat.Increase_stat_def_value) + ShareOf(stat.def, buff.origin_def_up);
}
float UnitNumbers::GetDef() const {
  // The flat buff is added first, so the rate scales it too. The rate is held between -50% and
  // +100%: 300 + 100 at -80% is halved to 200, never less.
  return std::max(0.f, buff.defValue + float(GetOriginalDef())) * (std::clamp(buff.defRatePer * 0.01f, -0.5f, 1.f) + 1);
}
std::int64_t UnitNumbers::GetFullHp() const {
  return stat.life + ShareOf(stat.life, stat.lifeRate) + ShareOf(stat.life, stat.Increase_stat_hp_value) +
         ShareOf(stat.life, buff.origin_hp_up);
}
float UnitNumbers::GetPenetration() const {
  // Capped from above by the damage table, with no floor.
  return std::min(Rate(stat.penetration), DataManager::damage.StatusMaxmumPen);
}

// More and less damage ------------------------------------------------------------------------------

float UnitNumbers::GetOriginalDamageUp() const { return Rate(stat.damage_up); }
float UnitNumbers::GetDamageUp() const {
  // Everything is summed as fractions: 0.1 from the sheet, buffs of 20 and 5, a debuff of 10 and
  // 0.05 taken off leave 0.2. Strong debuffs can bring it below 0.
  return GetOriginalDamageUp() + buff.damageUp * 0.01f + buff.regiondamageUp * 0.01f - GeDebuffDamageDown() -
         Rate(stat.take_reduce_damage);
}
float UnitNumbers::GetOriginalPhysicalDamageUp() const { return Rate(stat.physical_damage_up); }
float UnitNumbers::GetPhysicalDamageUp() const {
  return GetOriginalPhysicalDamageUp() + buff.physicalDamageUp * 0.01f - GetDebuffSkillPhysicalDamageDown();
}
float UnitNumbers::GetOriginalMagicalDamageUp() const { return Rate(stat.magical_damage_up); }
float UnitNumbers::GetMagicalDamageUp() const {
  return GetOriginalMagicalDamageUp() + buff.magicalDamageUp * 0.01f - GeDebuffMagicalDamageDown();
}
float UnitNumbers::GetOriginalDamageReduce() const { return Rate(stat.reduce_damage); }
float UnitNumbers::GetDamageReduce() const { return GetOriginalDamageReduce() + buff.damageDown * 0.01f; }
float UnitNumbers::GetOriginalPhysicalDamageReduce() const { return Rate(stat.physical_damage_reduce); }
float UnitNumbers::GetPhysicalDamageReduce() const {
  return GetOriginalPhysicalDamageReduce() + buff.physicalDamageReduce * 0.01f;
}
float UnitNumbers::GetOriginalMagicalDamageReduce() const { return Rate(stat.magical_damage_reduce); }
float UnitNumbers::GetMagicalDamageReduce() const {
  return GetOriginalMagicalDamageReduce() + buff.magicalDamageReduce * 0.01f;
}
float UnitNumbers::GetAwakeDamangeReduce() const { return Rate(stat.awake_reduce_damage); }
std::int64_t UnitNumbers::GetDotDamageRateUp() const {
  return ToInt64(Rate(stat.dot_damage_rate_up) * 100 + buff.dot_damage_rate_up * 0.01f);
}
float UnitNumbers::GetDotDamageReduce() const { return Rate(stat.dot_damage_reduce); }
float UnitNumbers::GetDotDamageUp() const { return Rate(stat.dot_damage_up); }

// Chances -------------------------------------------------------------------------------------------

std::int64_t UnitNumbers::GetCritical() const { return ToInt64(buff.criticalRate + float(stat.critical)); }
std::int64_t UnitNumbers::GetCriticalResistance() const {
  // Only the sheet's part is scaled, and its factor stops at 0: 200 at -25% plus 30 fixed gives
  // 180, and at -150% just the 30 remain.
  return ToInt64(std::max(0.f, buff.criticalResistPer * 0.01f + 1) * float(stat.critical_regist) +
                 float(buff.criticalResistFixed));
}
float UnitNumbers::GetOriginalCriticalDamageUp() const { return Rate(stat.critical_damage_up); }
float UnitNumbers::GetCriticalDamageUp() const {
  return GetOriginalCriticalDamageUp() + buff.criticalDamageRate * 0.01f;
}
float UnitNumbers::GetOriginalDefensiveCriticalDamageDown() const { return Rate(stat.redeuce_critical_damage); }
std::int64_t UnitNumbers::GetStatusEffectDebuffRegist() const {
  // This and the next two share one sheet value and differ only in the buff added to it.
  return ToInt64(buff.debuffResist + float(stat.status_effect_resist));
}
std::int64_t UnitNumbers::GetStatusEffectDotRegist() const {
  return ToInt64(buff.dotDamageResist + float(stat.status_effect_resist));
}
std::int64_t UnitNumbers::GetStatusEffectCCRegist() const {
  return ToInt64(buff.ccResist + float(stat.status_effect_resist));
}
std::int64_t UnitNumbers::GetHitRate() const { return ToInt64(buff.hitRate + float(stat.hit_rate)); }
float UnitNumbers::GetOriginalHitRateUp() const { return Rate(stat.hit_rate_up_per); }
std::int64_t UnitNumbers::GetHitRateUp() const {
  // Gives a whole percentage, rounded to the nearest; in the default mode ties go to the even
  // number, so a sum of 0.125 gives 12.
  return ToInt64(std::nearbyint((double(GetOriginalHitRateUp()) + double(buff.hitRateUpPer)) * 100));
}
std::int64_t UnitNumbers::GetOriginalEvasion() const { return stat.avoid + buff.avoid - buff.debuff_avoid_down; }
std::int64_t UnitNumbers::GetEvasion() const { return std::max<std::int64_t>(0, GetOriginalEvasion()); }
float UnitNumbers::GetAvoidPer() const { return std::max(0.f, Rate(stat.stat_avoid_per)); }

// Healing and speed ---------------------------------------------------------------------------------

float UnitNumbers::GetHealingBonus() const { return std::max(0.f, Rate(stat.healing_bonus)); }
// A factor around 1, not a bonus: -100% or worse gives 0.
float UnitNumbers::GetHealValue() const { return std::max(0.f, buff.healPer * 0.01f + 1); }
float UnitNumbers::GetMoveSpeed() const {
  // Slowing never stops a unit: speed 2 at -90% would be 0.2 but comes back as 0.5.
  return std::max(MinMoveSpeed, statSo.speed + statSo.speed * buff.moveSpeedPer * 0.01f);
}
float UnitNumbers::GetAtkSpeedPer() const {  // half of the bonus counts
  // A sheet bonus of 0.2 and a buff of 40 make 0.6, which gives 1.3. The floor keeps the time of
  // the graph that FrameMove scales with it running forward.
  return speedorigin ? 1 : std::max(0.1f, (Rate(stat.atk_speed) + buff.atkSpeedPer * 0.01f) * 0.5f + 1);
}
float UnitNumbers::GetCoolDownAcc() const { return Rate(stat.cool_down_acceleration); }
float UnitNumbers::GetSkillCooltimeSpeed() const { return GetCoolDownAcc() + buff.skillCoolPer * 0.01f; }
