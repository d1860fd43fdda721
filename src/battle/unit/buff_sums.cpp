// What each buff and debuff adds to the sums of its unit.
#include "battle/mode.hpp"
#include "battle/unit/stat_sheet.hpp"

namespace {

using B = UnitLogicBuffStat;

// By the number of the type. A float takes the value, an int counts the effects.
template <class Type>
struct Sum {
  // A search stops at the first row with this type, so a type may stand once in a table. Several
  // types may still feed one field.
  Type type;
  // The order of the alternatives matters: AddTo asks for index 0 to learn whether the field is a
  // float, and takes index 1 for an int.
  std::variant<float B::*, std::int32_t B::*> field;
};

using Up = EBUFF_TYPE;
// The kind of the field decides what a row means. With value 20 and times 2, a float field grows
// by 40 and an int field by 2. Both physical damage types, plain and stacked, end in the same sum,
// so a reader of physicalDamageUp can't tell them apart.
constexpr Sum<Up> buffs[] = {{Up::IGNORE_CC, &B::ignoreCC},
                             {Up::IGNORE_DEBUFF, &B::ignoreDebuff},
                             {Up::IGNORE_DOT_DAMAGE, &B::ignoreDotDamage},
                             {Up::IGNORE_ALL, &B::ignoreAll},
                             {Up::IGNORE_DAMAGE, &B::ignoreDamage},
                             {Up::IMMOTAL, &B::immotal},
                             {Up::HIDE, &B::hide},
                             {Up::IGNORE_PHYSICAL_DAMAGE, &B::ignorePhysicalDamage},
                             {Up::IGNORE_MAGICAL_DAMAGE, &B::ignoreMagicalDamage},
                             {Up::CRITICAL_100PER, &B::criticalFixed},
                             {Up::PHYSICAL_DAMAGE_UP, &B::physicalDamageUp},
                             {Up::STACK_PHYSICAL_DAMAGE_UP, &B::physicalDamageUp},
                             {Up::DAMAGE_DOWN, &B::damageDown},
                             {Up::REFELECT, &B::reflect},
                             {Up::ATK_UP_FIXED, &B::atkValueFixed},
                             {Up::DEF_UP_FIXED, &B::defValue},
                             {Up::ATK_SPEED_UP, &B::atkSpeedPer},
                             {Up::MOVE_SPEED_UP, &B::moveSpeedPer},
                             {Up::HEAL_RATE_UP, &B::healPer},
                             {Up::CRITICAL_RATE_UP, &B::criticalRate},
                             {Up::CRITICAL_DAMAGE_UP, &B::criticalDamageRate},
                             {Up::CC_RESIST_UP, &B::ccResist},
                             {Up::DEBUFF_RESIST_UP, &B::debuffResist},
                             {Up::DOT_DAMAGE_RESIST_UP, &B::dotDamageResist},
                             {Up::SKILL_COOL_DOWN_UP, &B::skillCoolPer},
                             {Up::HIT_RATE_UP, &B::hitRate},
                             {Up::MAGICAL_DAMAGE_UP, &B::magicalDamageUp},
                             {Up::PHYSICAL_DAMAGE_REDUCE, &B::physicalDamageReduce},
                             {Up::MAGICAL_DAMAGE_REDUCE, &B::magicalDamageReduce},
                             {Up::BOSS_TARGET_DAMAGE_UP, &B::bossTargetDamageUp},
                             {Up::FIX_DOT_DAMAGE_AND_DOT_DAMAGE_UP, &B::fix_dot_damage_and_dot_damage_up_per},
                             {Up::DAMAGE_UP, &B::damageUp},
                             {Up::DEF_UP_PER, &B::defRatePer},
                             {Up::CRITICAL_RESIST_UP_PER, &B::criticalResistPer},
                             {Up::DAMAGE_INGNORE_AND_HEAL, &B::damageIgnoreAndHeal},
                             {Up::DOT_DAMAGE_UP, &B::dot_damage_up_per},
                             {Up::DOT_DAMAGE_REDUCE, &B::dot_damage_reduce_per},
                             {Up::DOT_DAMAGE_RATE_UP, &B::dot_damage_rate_up},
                             {Up::SYSTEM_DAMAGE_UP_DOWN, &B::systemdamageUpdown},
                             {Up::PHYSICAL_DAMAGE_PER_IGNORE, &B::physical_Damage_rate_ignore},
                             {Up::MAGICAL_DAMAGE_PER_IGNORE, &B::magical_Damage_rate_ignore},
                             {Up::FAMILY_DAMAGE_PER_IGNORE, &B::family_Damage_rate_ignore},
                             {Up::VORN_DAMAGE_PER_IGNORE, &B::vorn_Damage_rate_ignore},
                             {Up::FREEDOM_DAMAGE_PER_IGNORE, &B::freedom_Damage_rate_ignore},
                             {Up::REGULAR_DAMAGE_PER_IGNORE, &B::regular_Damage_rate_ignore},
                             {Up::SYSTEM_CC_DURATION_DOWN, &B::systemCCDurationdown},
                             {Up::SYSTEM_HEAL_DOWN, &B::systemHealdown},
                             {Up::SYSTEM_DEBUFF_DURATION_DOWN, &B::systemDebuffDurationdown},
                             {Up::DEBUFF_DURATION_DOWN, &B::debuffDurationdown},
                             {Up::AVOID_UP_PER, &B::avoid_per},
                             {Up::SPECIAL_NORMAL_ATTACK_SKILL_DAMAGE_UP, &B::special_normal_attack_skill_damage_up},
                             {Up::ORIGIN_ATK_UP, &B::origin_atk_up},
                             {Up::ORIGIN_DEF_UP, &B::origin_def_up},
                             {Up::ORIGIN_HP_UP, &B::origin_hp_up},
                             {Up::BUFF_HIT_RATE_UP_PER, &B::hitRateUpPer},
                             {Up::ACTIVE_SKILL_1_COOL_DOWN_REDUCE, &B::cooldown_reduce_active_skill_1},
                             {Up::ACTIVE_SKILL_2_COOL_DOWN_REDUCE, &B::cooldown_reduce_active_skill_2}};

using Down = EDEBUFF_TYPE;
// Apart from originalAtkPer, these are fields that the buffs raise too, so a buff of 30 and a
// debuff of 10 leave 20 in one sum. The amount comes in already negated. That sign reaches float
// fields only, because AddTo adds the plain count to an int.
constexpr Sum<Down> takesAway[] = {{Down::ATK_DOWN_FIXED, &B::atkValueFixed},
                                   {Down::DEF_DOWN_FIXED, &B::defValue},
                                   {Down::ATK_SPEED_DOWN_PER, &B::atkSpeedPer},
                                   {Down::MOVE_SPEED_DOWN_PER, &B::moveSpeedPer},
                                   {Down::HEAL_RATE_DOWN_PER, &B::healPer},
                                   {Down::CRITICAL_RATE_DOWN, &B::criticalRate},
                                   {Down::CRITICAL_DAMAGE_DOWN_PER, &B::criticalDamageRate},
                                   {Down::CC_RESIST_DOWN, &B::ccResist},
                                   {Down::DEBUFF_RESIST_DOWN, &B::debuffResist},
                                   {Down::DOT_DAMAGE_RESIST_DOWN, &B::dotDamageResist},
                                   {Down::SKILL_COOL_DOWN_PER, &B::skillCoolPer},
                                   {Down::HIT_RATE_DOWN, &B::hitRate},
                                   {Down::DEF_DOWN_PER, &B::defRatePer},
                                   {Down::ORIGINAL_ATK_DOWN_PER, &B::originalAtkPer},
                                   {Down::DOT_DAMAGE_RATE_DOWN, &B::dot_damage_rate_up}};
// These debuffs have sums of their own, which grow with a positive value. Whoever reads them picks
// the sign: EvasionChance, for one, subtracts debuff_avoid_down_per.
constexpr Sum<Down> adds[] = {{Down::DOT_DAMAGE_TAKE_DAMAGE_UP, &B::dot_take_damage_up},
                              {Down::DEBUFF_DAMAGE_DOWN, &B::debuff_damage_down},
                              {Down::DEBUFF_MAGICAL_DAMAGE_DOWN, &B::debuff_magical_damage_down},
                              {Down::DEBUFF_PHYCAL_DAMAGE_DOWN, &B::debuff_physical_damage_down},
                              {Down::DEBUFF_AVOID_DOWN_PER, &B::debuff_avoid_down_per}};

// The table is taken by reference to an array, so its length N is deduced and a new row needs no
// other change.
template <class Type, std::size_t N>
void AddTo(B& sums, const Sum<Type> (&table)[N], Type type, float amount, int times) {
  auto* found = std::ranges::find(table, type, &Sum<Type>::type);
  // A type without a row leaves the sums as they are. AddDebuffValue depends on this, since it
  // asks both of its tables about every type.
  if (found == std::end(table)) return;
  // get_if gives null when the row holds an int field, which sends the count to the other branch.
  if (auto* sum = std::get_if<0>(&found->field)) sums.*(*sum) += amount;
  else sums.*std::get<1>(found->field) += times;
}

}  // namespace

// This only accumulates: nothing here clears a sum first, so an effect passed in twice counts
// twice. The region matters to the four regional damage types alone, and the mode to
// START_CRITICAL_100PER.
void UnitLogicBuffStat::AddBuffValue(EBUFF_TYPE type, float value, int times, UnitRegionType region,
                                     const BattleMode& mode) {
  // The value is that of a single effect: 3 times a value of 5 make 15.
  float amount = float(times) * value;
  // The four regional types share one sum. A type whose region isn't the one passed in adds
  // nothing.
  auto ofRegion = [&](UnitRegionType wanted) { if (region == wanted) regiondamageUp += amount; };
  // Here stand the types a table row can't express: whole numbers that take the value instead of
  // the count, and sums that depend on region or mode.
  switch (type) {
    // DamageUp reads this sum as per cent, so two such effects give 0.02 more damage.
    case Up::NORMAL_TARGET_DAMAGE_UP: normalTargetDamageUp += float(times); return;  // whatever its value
    // The product is converted, not the single value, so two effects of 1.5 give 3.
    case Up::AVOID_UP: avoid += ToInt32(amount); return;
    // AddHp multiplies the full hit points by this sum when the unit is reborn, so a sum of 1
    // means full life.
    case Up::REBIRTH: rebirth += ToInt32(amount); return;
    case Up::CRITICAL_RESIST_UP_FIXED: criticalResistFixed += ToInt32(amount); return;
    case Up::REGULAR_DAMAGE_UP: return ofRegion(UnitRegionType::Regular);
    case Up::FAMILY_DAMAGE_UP: return ofRegion(UnitRegionType::Family);
    case Up::VORN_DAMAGE_UP: return ofRegion(UnitRegionType::VORN);
    case Up::FREEDOM_DAMAGE_UP: return ofRegion(UnitRegionType::Freedom);
    // It shares its counter with CRITICAL_100PER; CalcDamage makes the hit critical from a count
    // of 1 on.
    case Up::START_CRITICAL_100PER:
      if (mode.startsCritical) criticalFixed += times;
      return;
    default: AddTo(*this, buffs, type, amount, times);
  }
}

void UnitLogicBuffStat::AddDebuffValue(EDEBUFF_TYPE type, float value, int times) {
  // The check relies on NONE being the lowest and DEBUFF_AVOID_DOWN_PER the highest value of the
  // enum. A type added behind it would throw until this bound moves.
  if (type < Down::NONE || type > Down::DEBUFF_AVOID_DOWN_PER) throw std::out_of_range("_debuffType");
  float amount = float(times) * value;
  // No return is needed, as neither table has a row for this type and both calls below pass it by.
  if (type == Down::DEBUFF_AVOID_DOWN) debuff_avoid_down += ToInt32(amount);
  AddTo(*this, takesAway, type, -amount, times);
  AddTo(*this, adds, type, amount, times);
}
