/*
 * Keeps a unit's numbers in two sets of sums. UnitLogicStat is the lasting one: Set fills it from
 * the unit's data, its catalogue row, its side and the mode, and it also remembers which stats are
 * spent and how high the skill stacks are. UnitLogicBuffStat is the passing one, to which effects
 * add during a fight. A UnitLogic owns one of each and hands both to its UnitNumbers, which brings
 * them together.
 */
#pragma once
// The numbers of one unit in one battle: what it brings, and what its effects add for the moment.
#include "battle/unit/settings.hpp"

// Sums of the tables' values. Rates stay parts per million; whoever reads one converts it.
struct StatNumbers {
  // Zero means that the unit brings nothing of the kind: GiveBonuses in states.cpp passes over a
  // number of 0 or less. The reader decides what a number means. There 30000 in
  // after_skill_3_damage_up_5_sec becomes 0.03 and then a buff of 3, while a 5 in
  // after_normal_6_critical_rate_up_5_sec stays 5.
  std::int64_t atk = 0, penetration = 0, hit_rate = 0, life = 0, def = 0, avoid = 0, critical = 0, critical_regist = 0,
               atk_enhance = 0, penetration_enhance = 0, hit_rate_enhance = 0, life_enhance = 0, def_enhance = 0,
               avoid_enhance = 0, critical_enhance = 0, critical_regist_enhance = 0, damage_up = 0, reduce_damage = 0,
               take_reduce_damage = 0, critical_damage_up = 0, redeuce_critical_damage = 0, atk_speed = 0,
               move_speed = 0, status_effect_hit = 0, status_effect_resist = 0, physical_damage_up = 0,
               physical_damage_reduce = 0, magical_damage_up = 0, magical_damage_reduce = 0,
               Increase_stat_atk_value = 0, Increase_stat_def_value = 0, Increase_stat_hp_value = 0,
               use_ignition_metamorphosis_add_time = 0, use_ignition_damage_up_3 = 0, use_ignition_damage_up_5 = 0,
               use_ignition_damage_up_8 = 0, use_ignition_damage_up_10 = 0, use_ignition_reduce_damage_5 = 0,
               use_ignition_reduce_damage_7 = 0, use_ignition_reduce_damage_10 = 0, use_ignition_reduce_damage_12 = 0,
               use_ignition_critical_up_5 = 0, use_ignition_critical_up_7 = 0, use_ignition_critical_up_10 = 0,
               use_ignition_critical_up_12 = 0, use_ignition_critical_damage_up_5 = 0,
               use_ignition_critical_damage_up_7 = 0, use_ignition_attack_speed_up_6 = 0,
               use_ignition_attack_speed_up_8 = 0, use_ignition_attack_speed_up_12 = 0,
               use_ignition_attack_speed_up_15 = 0, use_ignition_boss_damage_up_5 = 0,
               use_ignition_boss_damage_up_7 = 0, use_ignition_boss_damage_up_10 = 0,
               use_ignition_boss_damage_up_12 = 0, use_ignition_dot_damage_up_10_sec = 0, burnDamageDown = 0,
               electricDamageDown = 0, bleedDamageDown = 0, godWaterSkillCooldownPPM = 0, ultimateSkillCooldownPPM = 0,
               battle_start_ultimateSkillCharge = 0, battle_start_region_regular_ultimateSkillCharge = 0,
               battle_start_region_family_ultimateSkillCharge = 0, battle_start_region_vorn_ultimateSkillCharge = 0,
               battle_start_region_freedum_ultimateSkillCharge = 0, ricepot_start_fixed_critial = 0,
               damage_increase_ally_character = 0, damage_increase_when_region_advantage = 0,
               damage_increase_to_target_with_dot_damage = 0, damage_increase_active_buff = 0,
               after_skill_3_damage_up_5_sec = 0, after_normal_3_damage_up_5_sec = 0,
               after_normal_6_critical_rate_up_5_sec = 0, after_skill_6_increase_weapon_skill = 0,
               after_hit_10_damage_down_3_sec = 0, always_normal_damage_up = 0, always_boss_damage_up = 0,
               always_normal_damage_down = 0, always_boss_damage_down = 0, hit_critical_resist_up_2_sec = 0,
               rate_3_normal_atk_speed_up_5_sec = 0, rate_10_critical_damage_up_5_sec = 0,
               rate_3_skill_shield_5_sec = 0, rate_5_hit_def_up_per_5_sec = 0, rate_3_heal_targetattackpoint_3 = 0,
               skillDamageUp = 0, metamorphosisNormalAttackDamageUp = 0, skillDamageReduce = 0, lifeRate = 0,
               less_life30per_to_heal = 0, pvp_less_life30per_to_heal = 0, after_ultiskill_damege_up_10sec = 0,
               after_ultiskill_damege_up_5sec = 0, after_hit_5_damage_down_3_sec = 0,
               after_metamorphosis_damage_up_7sec = 0, less_life30per_to_damaege_down_5sec = 0,
               after_ultiskill_normal_monster_damage_up_5sec = 0, after_ultiskill_normal_monster_damage_up_7sec = 0,
               after_ultiskill_normal_monster_damage_up_10sec = 0, after_ultiskill_normal_monster_damage_up_12sec = 0,
               dot_damage_rate_up = 0, dot_damage_reduce = 0, dot_damage_up = 0, skill_1_DamageUp = 0,
               skill_2_DamageUp = 0, ultimate_skill_DamageUp = 0, special_normal_attack_DamageUp = 0,
               normal_attack_damage_up = 0, get_debuff_increase_damage_up = 0, get_hp_shield_increase_damage_up = 0,
               ultimate_skill_region_damage_up_7_sec = 0, awake_reduce_damage = 0, hit_rate_up_per = 0,
               stat_avoid_per = 0, cool_down_acceleration = 0, healing_bonus = 0;
  // Levels are 32 bits wide, so the bonus table in states.cpp, whose rows point to 64-bit members,
  // can't name them.
  std::int32_t skill_1_LevelUp = 0, skill_2_LevelUp = 0, ultimate_skill_LevelUp = 0, tr_skill_LevelUp = 0,
               passive_LevelUp = 0;
};

// Public inheritance lets a pointer to a member of StatNumbers work directly on a unit's stat,
// which is how GiveBonuses reads its table.
class UnitLogicStat : public StatNumbers {
 public:
  std::vector<Ref<StateGraph>> listPassive;             // that come with equipment and account
  bool isCustomLife = false;                            // life was given by the mode and stays
  List<Ref<ConditionStatData>> condition_enemy_reduce_damage, condition_enemy_ignore_cc;

  // Builds the whole sheet anew from what the unit and its side bring.
  void Set(const UnitBaseData& data, const UnitInfoScript& unit, const DungeonPlayerInfo& side, const BattleMode& mode);
  void Clear();
  void SetCustomStat(EStatType type, std::int64_t maxHp);  // LIFE only

  // Asking is const and spends nothing; the caller has to mark the stat with UseStat itself.
  bool CheckUseAbleStat(EStatType type) const;          // for effects that come once in a battle
  void UseStat(EStatType type);
  // Stats that are applied when the unit enters its state
  const std::vector<EStatType>& GetListStartUseStatType() const { return listStartUseStatType_; }
  // The getter above hands out the list itself and no copy, so a loop over it must not let the
  // list grow meanwhile: that can invalidate its iterators.
  void AddStartUsableStat(EStatType type);
  bool IsStartUsableStat(EStatType type) const;
  void UseStartUsableStat(EStatType type);

  void SetSkillStack(Define::SkillStack kind, int count, bool force);  // else it adds
  // Being const, it can't create an entry for a kind that has none, as operator[] on the map
  // would.
  int GetSkillStack(Define::SkillStack kind) const;

 private:
  // Two separate lists: what is spent for the battle, and what waits for the unit to enter its
  // state.
  std::vector<EStatType> listUseStatType_, listStartUseStatType_;
  std::map<Define::SkillStack, int> dicSkillStack_;     // lasts until the unit is set up again
};

// Sums of the buffs and debuffs that work now: each adds its value when it starts and takes it back
// when it ends. Names that begin with ignore, hide, immotal and criticalFixed count effects.
struct UnitLogicBuffStat {
  // A sum holds no trace of the effects behind it; which ones are running is known only to whoever
  // added them.
  float atkValueFixed = 0, defValue = 0, defRatePer = 0, criticalRate = 0, criticalDamageRate = 0, hitRate = 0,
        hitRateUpPer = 0, moveSpeedPer = 0, healPer = 0;
  // Counts rather than flags, because effects of one kind can overlap: with two running, the end
  // of the first leaves 1 and the unit still ignores the damage.
  std::int32_t ignoreDamage = 0, ignorePhysicalDamage = 0, ignoreMagicalDamage = 0, criticalFixed = 0;
  float atkSpeedPer = 0, ccResist = 0, dotDamageResist = 0, debuffResist = 0, skillCoolPer = 0;
  // UnitLogic::IsHide takes hide >= 1 as hidden, beside the unit's own isHide flag.
  std::int32_t ignoreCC = 0, ignoreDotDamage = 0, ignoreDebuff = 0, ignoreAll = 0, hide = 0;
  float damageDown = 0;
  std::int32_t immotal = 0;
  float reflect = 0, physicalDamageReduce = 0, magicalDamageReduce = 0, physicalDamageUp = 0, magicalDamageUp = 0,
      fix_dot_damage_and_dot_damage_up_per = 0, damageUp = 0, bossTargetDamageUp = 0, normalTargetDamageUp = 0;
  std::int32_t avoid = 0, rebirth = 0;
  float avoid_per = 0;
  std::int64_t criticalResistFixed = 0;
  float criticalResistPer = 0, originalAtkPer = 0, damageIgnoreAndHeal = 0, dot_damage_up_per = 0,
        dot_damage_reduce_per = 0, dot_damage_rate_up = 0, dot_take_damage_up = 0, regiondamageUp = 0,
        systemdamageUpdown = 0, systemCCDurationdown = 0, systemHealdown = 0, systemDebuffDurationdown = 0,
        debuffDurationdown = 0, physical_Damage_rate_ignore = 0, magical_Damage_rate_ignore = 0,
        family_Damage_rate_ignore = 0, vorn_Damage_rate_ignore = 0, freedom_Damage_rate_ignore = 0,
        regular_Damage_rate_ignore = 0, debuff_damage_down = 0, debuff_magical_damage_down = 0,
        debuff_physical_damage_down = 0;
  std::int32_t debuff_avoid_down = 0;
  float debuff_avoid_down_per = 0, special_normal_attack_skill_damage_up = 0, origin_atk_up = 0, origin_def_up = 0,
      origin_hp_up = 0, cooldown_reduce_active_skill_1 = 0, cooldown_reduce_active_skill_2 = 0;

  // The call that takes a value back has to match the one that added it, in type and value as well
  // as in region and mode, or a remainder stays in the sum until Clear.
  void AddBuffValue(EBUFF_TYPE type, float value, int times, UnitRegionType region, const BattleMode& mode);
  void AddDebuffValue(EDEBUFF_TYPE type, float value, int times);  // throws for an unknown type
  // Puts every member back to its initial value, new ones included. Effects that still run must
  // not take their values back afterwards: 0.2 added, cleared and then taken back would leave
  // -0.2.
  void Clear() { *this = {}; }
  // Compares every member exactly, floats without a tolerance, so sums that differ by a rounding
  // remainder are unequal.
  bool operator==(const UnitLogicBuffStat&) const = default;
};
