/*
 * Turns the stats a unit holds into the values that battle code uses, through const getters that
 * can be called in any order. The object only refers to its four sources, so a change in one shows
 * in the next call. Rates mostly come back as fractions, where 0.25 is 25%, while ratings such as
 * critical, hit rate and evasion are whole numbers.
 */
#pragma once
// What a unit's sheet, its running buffs and its settings come to now. Nothing is kept: everybody asks anew.
// "Original" is without buffs.
#include "battle/unit/stat_sheet.hpp"

class UnitNumbers {
 public:
  // The floor of GetMoveSpeed, and also the fixed speed at which MoveUnitFear drives a unit.
  static constexpr float MinMoveSpeed = 0.5f;

  // All four arguments are bound by reference, so they must outlive this object; a temporary would
  // leave it dangling. Even the flag is a reference, so that switching it later still reaches
  // GetAtkSpeedPer.
  UnitNumbers(const UnitLogicStat& stat, const UnitLogicBuffStat& buff, const UnitStatSO& so, const bool& speedorigin)
      : stat(stat), buff(buff), statSo(so), speedorigin(speedorigin) {}

  // Attack, defence and life
  std::int64_t GetOriginalAtk() const;
  // Never negative, and a float, unlike the whole number it starts from.
  float GetAtk() const;
  std::int64_t GetOriginalDef() const;
  float GetDef() const;
  std::int64_t GetFullHp() const;
  float GetPenetration() const;

  // More and less damage
  float GetOriginalDamageUp() const;
  // The debuff is already taken off here; subtracting GeDebuffDamageDown again would count it
  // twice.
  float GetDamageUp() const;
  float GetOriginalPhysicalDamageUp() const;
  float GetPhysicalDamageUp() const;
  float GetOriginalMagicalDamageUp() const;
  float GetMagicalDamageUp() const;
  // Debuffs are stored as positive percentages and subtracted by the getter that uses them: 25
  // gives 0.25 less.
  float GeDebuffDamageDown() const { return buff.debuff_damage_down * 0.01f; }
  float GetDebuffSkillPhysicalDamageDown() const { return buff.debuff_physical_damage_down * 0.01f; }
  float GeDebuffMagicalDamageDown() const { return buff.debuff_magical_damage_down * 0.01f; }
  float GetOriginalDamageReduce() const;
  float GetDamageReduce() const;
  float GetOriginalPhysicalDamageReduce() const;
  float GetPhysicalDamageReduce() const;
  float GetOriginalMagicalDamageReduce() const;
  float GetMagicalDamageReduce() const;
  float GetAwakeDamangeReduce() const;
  float GetSpecialNormalAttackDamageUp() const { return buff.special_normal_attack_skill_damage_up * 0.01f; }
  float GetSystemDamageUpDown() const { return buff.systemdamageUpdown * 0.01f; }
  // The ignore rates are plain conversions from percentages without limits, so 120 comes back as
  // 1.2.
  float GetPhysicalDamageIgnore() const { return buff.physical_Damage_rate_ignore * 0.01f; }
  float GetMagicalDamageIgnore() const { return buff.magical_Damage_rate_ignore * 0.01f; }
  float GetFamilyDamageIgnore() const { return buff.family_Damage_rate_ignore * 0.01f; }
  float GetVornDamageIgnore() const { return buff.vorn_Damage_rate_ignore * 0.01f; }
  float GetFreedomDamageIgnore() const { return buff.freedom_Damage_rate_ignore * 0.01f; }
  float GetRegularDamageIgnore() const { return buff.regular_Damage_rate_ignore * 0.01f; }
  float GetDamageIgnoreAndHeal() const { return buff.damageIgnoreAndHeal * 0.01f; }
  std::int64_t GetDotDamageRateUp() const;
  float GetDotDamageReduce() const;
  float GetDotDamageUp() const;

  // Ratings, and what stands against them
  std::int64_t GetCritical() const;
  std::int64_t GetCriticalResistance() const;
  float GetOriginalCriticalDamageUp() const;
  float GetCriticalDamageUp() const;
  float GetOriginalDefensiveCriticalDamageDown() const;
  std::int64_t GetHitRate() const;
  float GetOriginalHitRateUp() const;
  std::int64_t GetHitRateUp() const;
  std::int64_t GetOriginalEvasion() const;  // with its buffs, but it may be negative
  // The same value with a floor of 0.
  std::int64_t GetEvasion() const;
  float GetAvoidPer() const;
  std::int64_t GetStatusEffectDebuffRegist() const;
  std::int64_t GetStatusEffectDotRegist() const;
  std::int64_t GetStatusEffectCCRegist() const;

  // Healing, speed, and how long effects last
  float GetHealingBonus() const;
  float GetHealValue() const;
  float GetMoveSpeed() const;
  float GetAtkSpeedPer() const;
  float GetCoolDownAcc() const;
  float GetSkillCooltimeSpeed() const;
  float GetSystemHealdown() const { return buff.systemHealdown * 0.01f; }
  // A fraction to shorten by, not the factor that remains: 30 gives 0.3.
  float GetSystemCCDurationdown() const { return buff.systemCCDurationdown * 0.01f; }
  float GetSystemDebuffDurationdown() const { return buff.systemDebuffDurationdown * 0.01f; }
  float GetDebuffDurationDown() const { return buff.debuffDurationdown * 0.01f; }

 private:
  // References also mean that the object can be copied but not assigned, and that a copy reads the
  // same sources.
  const UnitLogicStat& stat;
  const UnitLogicBuffStat& buff;
  const UnitStatSO& statSo;
  const bool& speedorigin;  // keeps its own speed
};
