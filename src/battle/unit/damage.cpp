// Hits, heals, and hit points. The order of the random draws is part of how a battle goes.
#include <bitset>

#include "battle/mode.hpp"
#include "battle/mode_faces.hpp"
#include "battle/rules.hpp"
#include "battle/unit/boss.hpp"
#include "core/sound_manager.hpp"
#include "model/results.hpp"
#include "model/rules/one_of.hpp"
#include "state/tables/indexes.hpp"
#include "state/units/regions.hpp"

namespace {

using DataManager::damage;

// The upper limit holds for evasion and critical hits alike, the lower one for critical hits only:
// a unit may have no chance to evade, but always has 10 per cent to strike critically.
constexpr double MostChance = 75, LeastCritical = 10;  // per cent

float Rate(std::int64_t ppm) { return Extension::PPMToFloat(ppm); }
// What a reduction leaves of the damage
float Left(float reduction, float most = Infinity) { return std::max(0.f, 1 - std::min(most, reduction)); }
// A missing or ended shield gives the factor 1, so callers can multiply without asking first.
float Left(const Ref<ShieldInfo>& shield) { return shield && !shield->IsEnd() ? Left(shield->reduce) : 1; }

bool IsMonster(const UnitLogic& unit) { return unit.unitInfoScript && !unit.unitInfoScript->onList; }
// Grade 2 is neither boss class nor ordinary, so the bonuses and reductions for those two pass it
// by.
bool IsBossClass(const UnitLogic& unit) { return IsMonster(unit) && unit.MonsterGrade() >= 3; }
bool IsOrdinary(const UnitLogic& unit) { return IsMonster(unit) && unit.MonsterGrade() == 1; }
bool IsSceneBoss(const UnitLogic& unit) { return unit.MonsterGrade() == 4; }

// Levels --------------------------------------------------------------------------------------------

double LevelAdjust(double gap) {
  // The gap is held between 0 and its maximum, so only one side of a level difference counts. A
  // gap of -5 gives the power 0 and thus the factor 1; a gap of 8 with a maximum of 5 counts as 5.
  return std::pow(double(damage.LevelAdjust), std::min(double(damage.DamageCalcLevelAdjustGapMax), std::max(0., gap)));
}
// Works on damage and critical chance once the defender's level is above the attacker's.
// GetDefenseLevelAdjust is its mirror and works on evasion.
double GetAttackLevelAdjust(const UnitLogic& unit, const UnitLogic& attacker) {
  return LevelAdjust(double(unit.defLevel) - double(attacker.attackLevel));
}
double GetDefenseLevelAdjust(const UnitLogic& unit, const UnitLogic& attacker) {
  return LevelAdjust(double(attacker.attackLevel) - double(unit.defLevel));
}

// Chances -------------------------------------------------------------------------------------------

// Of evading and of critical hits, in per cent: a rating against what stands against it. Without a
// rating there is none; without resistance it is certain, up to the limits.
double ChanceOf(std::int64_t rating, std::int64_t against, std::int32_t rateMax, float variable, std::int32_t gapMax) {
  // The rating is tested first, so with both at zero the chance is 0 and not certain. The two
  // tests also keep the division and the logarithm below to positive numbers.
  if (rating <= 0) return 0;
  if (against <= 0) return double(Infinity);
  float ratio = float(rating) / float(against);
  // With 50 against 50 the ratio is 1 and the logarithm of 100 is 2, which leaves 2 / rateMax *
  // ((1 - variable) * gapMax + 1) * 100.
  return std::log10(double(rating + against)) *
         double(ratio / float(rateMax) * ((ratio - variable) * float(gapMax) + 1)) * 100;
}
double EvasionChance(const UnitLogic& unit, const UnitLogic& attacker) {
  double chance = GetDefenseLevelAdjust(unit, attacker) *
                  ChanceOf(unit.numbers.GetEvasion(), attacker.numbers.GetHitRate(), damage.EvasionRateMax,
                           damage.DamageCalcAvoidVariable, damage.EvasionGapMax);
  // The part from the ratings is capped before the flat per cents come in, so the attacker's hit
  // rate always bites. A rating chance of 120 counts as 75; with 10 more evasion and 20 more hit
  // rate it ends at 65.
  chance = std::min(MostChance, chance) +
           double(unit.numbers.GetAvoidPer() + unit.buff.avoid_per - unit.buff.debuff_avoid_down_per) -
           double(attacker.numbers.GetHitRateUp());
  return std::clamp(chance, 0., MostChance);
}
double CriticalChance(const UnitLogic& unit, const UnitLogic& attacker) {
  double chance = GetAttackLevelAdjust(unit, attacker) *
                  ChanceOf(attacker.numbers.GetCritical(), unit.numbers.GetCriticalResistance(), damage.CriticalRateMax,
                           damage.DamageCalcCriticalVariable, damage.CriticalGapMax);
  return std::clamp(chance, LeastCritical, MostChance);
}

// Factors -------------------------------------------------------------------------------------------

std::int64_t BaseValue(EDAMAGE_BASE_TYPE base, const UnitLogic& attacker) {
  // Bases other than these two give 0. The percentage bases never get here from a hit, as
  // TakeDamage works them out from the hit points itself.
  if (base == EDAMAGE_BASE_TYPE::LOSE_HP) return attacker.numbers.GetFullHp() - attacker.hp;
  return base == EDAMAGE_BASE_TYPE::ATK ? ToInt64(attacker.numbers.GetAtk()) : 0;
}
float DamageUp(const UnitLogic& unit, const UnitLogic& attacker) {
  float up = attacker.numbers.GetDamageUp();
  // Buff sums are in per cent and equipment stats in parts per million, hence the two conversions:
  // a buff of 20 and a stat of 50'000 add 0.25 together.
  if (IsBossClass(unit)) up += attacker.buff.bossTargetDamageUp * 0.01f + Rate(attacker.stat.always_boss_damage_up);
  else if (IsOrdinary(unit))
    up += attacker.buff.normalTargetDamageUp * 0.01f + Rate(attacker.stat.always_normal_damage_up);
  return std::max(0.f, up + 1);
}
float Armor(const UnitLogic& unit, const UnitLogic& attacker, std::int64_t attack) {  // what the defence lets through
  // Penetration removes a share of the defence, and more than all of it counts as none.
  float defence = std::max(0.f, unit.numbers.GetDef() - unit.numbers.GetDef() * attacker.numbers.GetPenetration());
  float strength = damage.DefRate * float(attack), whole = strength + defence * damage.DamageCalcDefArmorRate;
  // A strength of 300 against a weighted defence of 100 lets 0.75 through, times the multiplier.
  // With neither attack nor defence the division would give no number, so the result is 0.
  return whole == 0 ? 0 : damage.DamageCalcDefRateMultiply * (strength / whole);
}
float DamageReduce(const UnitLogic& unit, const UnitLogic& attacker) {
  std::int64_t conditional = 0;
  // Matching entries add up and, unlike the crowd control charges, aren't used up. An entry in
  // force reads the attacker's unitInfoScript, which must then exist.
  for (auto& one : unit.stat.condition_enemy_reduce_damage)
    if (one->val >= 1 && CheckUnit(*one, *attacker.unitInfoScript, attacker.GetUnitRegion())) conditional += one->val;
  float reduce = unit.numbers.GetDamageReduce();
  if (IsBossClass(attacker)) reduce += Rate(unit.stat.always_boss_damage_down);
  else if (IsOrdinary(attacker)) reduce += Rate(unit.stat.always_normal_damage_down);
  return reduce + Rate(conditional);
}
float RegionIgnore(const UnitLogic& unit, UnitRegionType attacker) {
  switch (attacker) {
    case UnitRegionType::None: return 0;
    case UnitRegionType::Regular: return unit.numbers.GetRegularDamageIgnore();
    case UnitRegionType::Family: return unit.numbers.GetFamilyDamageIgnore();
    case UnitRegionType::VORN: return unit.numbers.GetVornDamageIgnore();
    case UnitRegionType::Freedom: return unit.numbers.GetFreedomDamageIgnore();
  }
  return 0;
}

// What the attacker's equipment adds, as a factor
float Bonus(const UnitLogic& unit, const UnitLogic& attacker) {
  auto& stat = attacker.stat;
  // The count is capped, not the product: 30'000 for each of 7 with a limit of 5 gives 0.15.
  auto each = [](std::int64_t ppm, std::int64_t count, std::int64_t most) {
    return ppm >= 1 ? Rate(ppm * std::min(count, most)) : 0;
  };
  float bonus = 1;
  if (auto& shield = attacker.effects.hpShield; stat.get_hp_shield_increase_damage_up >= 1 && shield &&
                                                attacker.effects.GetHpShieldRatio() > 0 && !shield->IsEnd())
    bonus += Rate(stat.get_hp_shield_increase_damage_up);
  if (stat.damage_increase_to_target_with_dot_damage >= 1) {
    // Counts the kinds of damage over time, not the single effects: two burns and a bleed make 2.
    // The set throws for a type of 32 or more.
    std::bitset<32> kinds;
    for (auto& dot : unit.effects.listDot) kinds.set(std::size_t(dot->type));
    bonus += each(stat.damage_increase_to_target_with_dot_damage, std::int64_t(kinds.count()), 2);
  }
  // Unlimited buffs don't count, so permanent ones can't fill the five places.
  if (stat.damage_increase_active_buff >= 1)
    bonus += each(stat.damage_increase_active_buff,
                  std::ranges::count_if(attacker.effects.listBuff,
                                        [](auto& buff) { return !buff->IsInfiniteBuff() && !buff->IsEnd(); }),
                  5);
  if (stat.damage_increase_ally_character >= 1) {
    auto region = attacker.GetUnitRegion();
    // The list may have empty places, and the dead don't count. An attacker that stands in its
    // owner's list counts itself.
    auto count = std::ranges::count_if(attacker.owner->listUnit, [&](auto& ally) {
      return ally && !ally->IsDie() && ally->GetUnitRegion() == region;
    });
    bonus += each(stat.damage_increase_ally_character, count, 5);
  }
  return bonus;
}

}  // namespace

// One hit -------------------------------------------------------------------------------------------

HitResult UnitLogic::CalcDamage(EDAMAGE_TYPE type, EDAMAGE_BASE_TYPE base, UnitLogic& attacker, float rate) {
  // Works out the damage without touching hit points; TakeDamage applies it. The factors multiply,
  // so each reduction works on what the others left.
  bool magical = type == EDAMAGE_TYPE::MAGICAL;
  // An evaded hit returns here, before the critical draw, so it takes one random number and a
  // landed one takes two.
  if (EvasionChance(*this, attacker) > owner->GetRandom100()) return {.isAvoid = true};

  auto attack = BaseValue(base, attacker);
  // The number is drawn even if criticalFixed already decides the matter. Skipping it would shift
  // each later draw of the battle.
  int drawn = owner->GetRandom100();
  bool critical = CriticalChance(*this, attacker) > drawn || attacker.buff.criticalFixed >= 1;
  double hit = GetAttackLevelAdjust(*this, attacker) * double(attack);
  // A critical hit multiplies by 1.7 plus the attacker's bonus minus the defender's reduction, but
  // never by less than 1.3: 0.2 against 0.8 would be 1.1 and becomes 1.3.
  if (critical)
    hit *= double(std::max(
        1.3f, attacker.numbers.GetCriticalDamageUp() + 1.7f - numbers.GetOriginalDefensiveCriticalDamageDown()));

  hit *= double(Armor(*this, attacker, attack));
  hit *= double(DamageUp(*this, attacker));
  hit *= double((magical ? attacker.numbers.GetMagicalDamageUp() : attacker.numbers.GetPhysicalDamageUp()) + 1);
  // Each of the reductions limited to 0.5 can at most halve the damage: a sum of 0.7 still leaves
  // 0.5.
  hit *= double(Left(DamageReduce(*this, attacker), 0.5f));
  hit *= double(Left(magical ? numbers.GetMagicalDamageReduce() : numbers.GetPhysicalDamageReduce(), 0.5f));
  hit *= double(rate);
  hit *= double(Left(Rate(stat.skillDamageReduce), 0.5f));
  hit *= double(Left(effects.elementalShield));
  hit *= double(Left(effects.dotShield));
  hit *= double(Left(numbers.GetAwakeDamangeReduce(), 0.8f));
  // The attacker's own debuffs are meant, not those on the unit it hits.
  if (attacker.stat.get_debuff_increase_damage_up >= 1 && !attacker.effects.listDebuff.empty())
    hit *= double(Rate(attacker.stat.get_debuff_increase_damage_up) + 1);

  float bonus = Bonus(*this, attacker);
  auto region = GetUnitRegion(), attackerRegion = attacker.GetUnitRegion();
  // These have no limit below the whole, so an ignore rate of 1 brings the damage to nothing.
  hit *= double(Left(magical ? numbers.GetMagicalDamageIgnore() : numbers.GetPhysicalDamageIgnore()));
  hit *= double(Left(RegionIgnore(*this, attackerRegion)));
  hit *= double(numbers.GetSystemDamageUpDown() + 1);
  if (auto* boss = dynamic_cast<BossUnitLogic*>(&attacker); boss && boss->IsBerserk())
    hit *= double(boss->berserkDaamageRate.value);
  if (DataManager::CheckRegionTypeWinner(attackerRegion, region)) {
    hit *= double(std::max(1.f, damage.RegionTypeDamageUpRate + 1));
    // This share joins the equipment bonus and is added to it rather than multiplied, which is why
    // the bonus is applied only at the end.
    bonus += std::max(0.f, Rate(attacker.stat.damage_increase_when_region_advantage));
  }
  if (DataManager::CheckRegionTypeWinner(region, attackerRegion))
    hit *= double(Left(damage.RegionTypeDamageReduceRate));
  return {float(hit * double(std::max(1.f, bonus))), critical, false};
}

namespace {

constexpr auto Self = EUNIT_STATE::TEMP1;  // buffs that no skill gave

// The hit is capped at 2 to the power of 31 before the conversion. The sign turns in 64 bits,
// where the opposite of any 32-bit number fits.
std::int64_t Loss(float damage) { return -std::int64_t(ToInt32(std::min(damage, 2147483648.f))); }
// For 1000 hit points and a rate of 0.3 this is 700, so the caller's hit is 300. A rate above 1
// leaves 0, and the hit is never more than the whole.
std::int64_t RestOf(std::int64_t whole, float rate) { return ToInt64(Left(rate) * float(whole)); }
bool Draw(const UnitLogic& unit, int percent) { return unit.owner->GetRandom100() < percent; }

void TakeOwnBuff(UnitLogic& unit, BuffKey key, std::int64_t ppm, float seconds,
                 EBUFF_CONDITION condition = EBUFF_CONDITION::NORMAL) {
  // Buff sums are kept in per cent, so 50'000 parts per million are passed on as 5.
  unit.effects.TakeBuff(key, Rate(ppm) * 100, seconds, &unit, Self, condition);
}

// A passive that doubles, and one that does so for every burn
float UsePassiveEffects(UnitLogic& unit, float hit) {
  if (unit.effects.listPassiveEffect.empty()) return hit;
  if (float up = unit.effects.GetPassiveEffectValue(EPASSIVE_EFFECT::DAMAGE_UP); up > 0) {
    hit *= up;
    unit.effects.RemovePassiveEffect(EPASSIVE_EFFECT::DAMAGE_UP);
  }
  if (float perBurn = unit.effects.GetPassiveEffectValue(EPASSIVE_EFFECT::DAMAGE_UP_PER_BURN); perBurn > 0) {
    auto burns = std::ranges::count(unit.effects.listDot, EDOT_DAMAGE_TYPE::BURN, [](auto& dot) { return dot->type; });
    if (burns >= 1) hit *= perBurn * float(burns);
    // The effect is spent even if nothing burned and the hit stayed as it was.
    unit.effects.RemovePassiveEffect(EPASSIVE_EFFECT::DAMAGE_UP_PER_BURN);
  }
  return hit;
}

void CountHit(UnitLogic& unit) {
  auto& stat = unit.stat;
  // Hits that were evaded count too. Every tenth hit is also a fifth one and can give both buffs;
  // their keys differ in the second part.
  auto count = ++unit.damagedCount;
  if (count % 10 == 0 && stat.after_hit_10_damage_down_3_sec >= 1)
    TakeOwnBuff(unit, {EBUFF_TYPE::DAMAGE_DOWN, 1}, stat.after_hit_10_damage_down_3_sec, 5, EBUFF_CONDITION::IGNITION);
  if (count % 5 == 0 && stat.after_hit_5_damage_down_3_sec >= 1)
    TakeOwnBuff(unit, {EBUFF_TYPE::DAMAGE_DOWN, 209}, stat.after_hit_5_damage_down_3_sec, 3, EBUFF_CONDITION::STAT);
}

// Once in a battle, when little life is left
void UseLowLife(UnitLogic& unit, EStatType type, std::int64_t ppm, auto&& use) {
  // The life is read anew on each call. If the first heal in AfterHit lifts the unit from 25 to 45
  // per cent, the next one isn't used and stays available.
  if (ppm < 1 || !unit.stat.CheckUseAbleStat(type) || unit.GetHpRatio() >= 0.3f) return;
  use(ppm);
  unit.stat.UseStat(type);
}

// What a hit sets off, landed or not
void AfterHit(UnitLogic& unit, UnitLogic& attacker, bool critical) {
  auto& stat = unit.stat;
  auto heal = [&](std::int64_t ppm) {
    unit.Heal(&unit, ToInt32(Rate(ppm) * float(unit.numbers.GetFullHp()) * unit.numbers.GetHealValue()));
  };
  UseLowLife(unit, EStatType::LESS_LIFE30PER_TO_HEAL, stat.less_life30per_to_heal, heal);
  UseLowLife(unit, EStatType::PVP_LESS_LIFE30PER_TO_HEAL, stat.pvp_less_life30per_to_heal, heal);
  UseLowLife(unit, EStatType::LESS_LIFE30PER_TO_DAMAEGE_DOWN_5SEC, stat.less_life30per_to_damaege_down_5sec,
             [&](std::int64_t ppm) { TakeOwnBuff(unit, {EBUFF_TYPE::DAMAGE_DOWN, 211}, ppm, 5); });
  // The stat is tested before the draw, so a unit without it takes no random number.
  if (stat.rate_5_hit_def_up_per_5_sec >= 1 && Draw(unit, 5))
    TakeOwnBuff(unit, {EBUFF_TYPE::DEF_UP_PER, 1}, stat.rate_5_hit_def_up_per_5_sec, 5);
  if (!critical) return;
  // The draw comes from the owner of the unit that was hit, though the buff goes to the attacker.
  if (auto ppm = attacker.stat.rate_10_critical_damage_up_5_sec; ppm >= 1 && Draw(unit, 10))
    attacker.effects.TakeBuff({EBUFF_TYPE::DAMAGE_UP, 1}, Rate(ppm) * 100, 5, &unit, Self, EBUFF_CONDITION::NORMAL);
  if (auto value = stat.hit_critical_resist_up_2_sec; value >= 1)
    unit.effects.TakeBuff({EBUFF_TYPE::CRITICAL_RESIST_UP_FIXED, 1}, float(value), 2, &unit, Self,
                          EBUFF_CONDITION::NORMAL);
}

void ShowHit(UnitLogic& unit, EDAMAGE_TYPE type, float hit, bool critical, bool avoided) {
  float stack = critical ? unit.looks.criticalNumbers.Add() : 0;
  unit.battleInfo->notices.AddDamageParticle(
      {type, ToInt64(hit), critical, avoided, unit.NoticePosition() + Vec3{0, stack, 0}});
  // Above 30 per cent of full life the louder set of clips is used.
  bool big = float(unit.numbers.GetFullHp()) * 0.3f < hit;
  auto sound = PickClip(big ? unit.statSo->bigDamageSfx : unit.statSo->damageSfx, *unit.owner);
  if (sound && Managers::Has<SoundManager>()) Managers::Sound().Play(sound, Define::Sound::Effect);
}

}  // namespace

// Percentage hits take their size from the hit points and skip evasion, critical hits, reductions,
// links, reflection and aggro. Other hits go through CalcDamage. Both then meet in AddHp and the
// effects that follow. The two counts mark a hit as already linked or reflected.
HitResult UnitLogic::TakeDamage(EDAMAGE_TYPE type, EDAMAGE_BASE_TYPE base, UnitLogic& attacker, float rate,
                                int linkCount, int reflectCount) {
  auto full = numbers.GetFullHp();
  HitResult result;
  float hit = 0, back = 0;  // `back` turns into healing
  if (base == EDAMAGE_BASE_TYPE::ATK_MAX_HP_PERCENT) {
    if (IsSceneBoss(*this)) return {};
    hit = float(full - RestOf(full, rate));
  } else if (base == EDAMAGE_BASE_TYPE::ATK_CURRENT_HP_PERCENT) {
    hit = float(hp - RestOf(hp, rate));
  } else {
    // An immune unit returns before any draw, and the hit is neither counted nor shown.
    if ((type == EDAMAGE_TYPE::MAGICAL ? buff.ignoreMagicalDamage : buff.ignorePhysicalDamage) > 0) return {};
    if (linkCount == 0 && effects.linker && !effects.linker->IsDie()) {
      attacker.TakeDamage(type, base, *this, std::min(1.f, effects.linkRate * rate), 1, reflectCount);
      // With a link rate of 0.4 the unit itself goes on with 0.6 of the rate.
      rate *= Left(effects.linkRate);
    }
    // A blinded attacker misses without CalcDamage, so neither of its two draws is made.
    if (std::ranges::count(attacker.effects.listDebuff, EDEBUFF_TYPE::BLIND,
                           [](auto& debuff) { return debuff->debuffType; }))
      result.isAvoid = true;
    else result = CalcDamage(type, base, attacker, rate);
    // The computed damage moves out of the result. From here on `change` means what AddHp really
    // did, and stays 0 if the unit was already dead.
    hit = std::exchange(result.change, 0.f);

    // Hits from the present target strengthen the hold on it; hits from others wear it down twice
    // as fast.
    if (aggro.target.get() == &attacker) {
      aggro.amount += attacker.statSo->aggroRate;
      attacker.aggro.attackTimer = 0;
    } else {
      aggro.amount -= 2 * attacker.statSo->aggroRate;
    }
    // Only a hit that isn't itself a reflection is reflected. Otherwise two units with this buff
    // would strike each other without end.
    if (reflectCount == 0 && buff.reflect > 0)
      attacker.TakeDamage(type, base, *this, rate * float(BaseValue(base, attacker)) * buff.reflect, linkCount, 1);
    hit = UsePassiveEffects(*this, hit);
    if (float healed = numbers.GetDamageIgnoreAndHeal() * float(full); healed > 0) {
      // With 200 to heal, a hit of 500 becomes 300 and 200 come back; a hit of 100 becomes 0 and
      // 100 come back.
      back = std::min(healed, hit);
      hit = std::max(0.f, hit - healed);
    }
  }

  bool died = false;
  if (!IsDie()) {
    if (hit >= 0) {
      result.change = float(AddHp(&attacker, Loss(hit)));
      // Set only when this very hit killed the unit, so the death message below isn't sent again
      // for one that was dead before.
      died = IsDie();
    }
    CountHit(*this);
    if (result.change < 0) skills.UsePassive(EPASSIVE_START_CONDITION::ATTACKED);
  }
  // The healing comes after the loss, so it can't save a unit that the rest of the hit killed.
  if (!IsDie() && back > 0) Heal(this, ToInt32(back * numbers.GetHealValue()));
  if (!IsDie() && stat.rate_3_heal_targetattackpoint_3 >= 1 && Draw(*this, 3))
    Heal(this,
         ToInt32(attacker.numbers.GetAtk() * Rate(stat.rate_3_heal_targetattackpoint_3) * numbers.GetHealValue()));
  AfterHit(*this, attacker, result.isCritical);
  if (died && !isSummoned) battleInfo->SendDieMessage(attacker.Team(), attacker.UnitID(), Team(), UnitID());
  ShowHit(*this, type, hit, result.isCritical, result.isAvoid);
  return result;
}

void UnitLogic::TakeDotDamage(UnitLogic* attacker, EDOT_DAMAGE_TYPE type, float amount) {
  if (amount < 0) return;
  float more = (attacker ? attacker->buff.dot_damage_up_per + attacker->buff.fix_dot_damage_and_dot_damage_up_per : 0) -
               buff.dot_damage_reduce_per + buff.dot_take_damage_up;
  // The sums are in per cent: 30 more from the attacker and 10 less from the unit give a factor of
  // 1.2. A total of 0 or below leaves the amount as it is.
  if (more > 0) amount *= more * 0.01f + 1;
  if (type == EDOT_DAMAGE_TYPE::BURN) amount *= Left(Rate(stat.burnDamageDown));
  if (type == EDOT_DAMAGE_TYPE::ELECTRIC_SHOCK) amount *= Left(Rate(stat.electricDamageDown));
  if (type == EDOT_DAMAGE_TYPE::BLEED) amount *= Left(Rate(stat.bleedDamageDown));
  if (effects.dotShield && !effects.dotShield->IsEnd()) effects.dotShield->TakeDamage(-Loss(amount), *this);
  AddHp(attacker, Loss(amount));
  battleInfo->notices.AddDamageParticle({EDAMAGE_TYPE::PHYSICAL, ToInt64(amount), false, false, NoticePosition()});
}

// Hit points ----------------------------------------------------------------------------------------

namespace {

// The rebirth that runs out first is the one that is spent; unlimited ones come last.
void SpendRebirth(UnitLogic& unit) {
  Ref<BuffInfo> chosen;
  for (auto& held : unit.effects.listBuff) {
    if (held->buffType != EBUFF_TYPE::REBIRTH) continue;
    // A timed rebirth replaces an unlimited one or one with more time left. An unlimited one is
    // taken only as the first found.
    if (!chosen || (held->buffTime > 0 && (chosen->IsInfiniteBuff() || chosen->RemainTime() > held->RemainTime())))
      chosen = held;
  }
  if (!chosen) return;
  chosen->Use();
  chosen->ForcedEnd();
}

}  // namespace

// A negative change is a loss. The result is what really happened after shield, death and full
// life, with the shield's part included, so callers can tell a hit that was absorbed from one that
// did nothing.
std::int64_t UnitLogic::AddHp(UnitLogic* effector, std::int64_t change) {
  std::int64_t held = 0;  // by the shield
  if (change < 0 && buff.ignoreDamage > 0) return 0;
  if (change < 0 && rule && rule->IsImmortal(*this)) change = 1;
  if (change < 0) {
    if (effects.hpShield && effects.hpShield->currentShield >= 1) {
      auto left = effects.hpShield->TakeDamage(-change, *this);
      // Zero or more means the shield took it all. For a loss of 500, a rest of -200 means it held
      // 300; the 200 go on, and the return adds both up to -500 again.
      if (left >= 0) return change;
      held = change - left;
      change = left;
    }
    OnDamageEvent.Fire(change);
    if (effector) {
      // Where the mode has an invincible boss, damage to monsters is logged for the scene boss
      // alone.
      if (!owner->IsMonster || IsSceneBoss(*this) || !owner->GameData->Mode().invincibleBoss)
        effector->damageLog += change;
      lastAttacker = effector;
    }
  }

  auto before = hp, full = numbers.GetFullHp();
  hp += change;
  if (hp <= 0) {
    if (speedoriginImmortal || buff.immotal >= 1) hp = 1;
    else if (buff.rebirth >= 1) {
      hp = full * buff.rebirth;
      SpendRebirth(*this);
    } else hp = 0;
    // Counts from the hit points before, so a blow beyond death isn't credited: a loss of 300 at
    // 100 hit points becomes -100.
    change = hp - before;
  }
  if (hp > full) {
    // Healing beyond full life is taken off as well: 950 plus 100 with a full 1000 counts as 50.
    change += full - hp;
    hp = full;
  }
  hpLoss -= float(change);

  if (battleInfo && battleInfo->IsGodMode(owner->IsMonster)) {
    // God mode gives the loss back but still reports it, so numbers and effects of the hit go on
    // as usual.
    if (change < 0) hp -= change;
    return change;
  }
  if (change >= 1 && effector) effector->healLog += change;
  if (change < 0) defenseLog += change;
  // Refilled only after the logs are written, so the damage is measured while the boss stays at
  // full life.
  if (owner->IsMonster && IsSceneBoss(*this) && owner->GameData->Mode().invincibleBoss) hp = full;
  return change + held;
}

namespace {

float CalcHealEffectValue(const UnitLogic& unit, HealEffectType type, const UnitLogic* healer, float rate, float add) {
  // The types with Target in their name, and the fixed one, read the healed unit and work without
  // a healer. The other three give 0 then.
  auto* from =
      IsOneOf(type, HealEffectType::AttackPoint, HealEffectType::FullHP, HealEffectType::CurrentHP) ? healer : &unit;
  if (!from) return 0;
  switch (type) {
    case HealEffectType::AttackPoint:
    case HealEffectType::TargetAttackPoint: return from->numbers.GetAtk() * rate * add;
    case HealEffectType::FullHP:
    case HealEffectType::TargetFullHP: return float(from->numbers.GetFullHp()) * rate * add;
    case HealEffectType::CurrentHP: case HealEffectType::TargetCurrentHP: return float(from->hp) * rate * add;
    case HealEffectType::Fixing: return rate * add;
  }
  return 0;
}

}  // namespace

float UnitLogic::Heal(UnitLogic* healer, std::int32_t amount) {
  // The unit's bonus and the system's sum are both signed shares: 0.5 and -0.2 turn 100 into 120.
  auto value = ToInt32((numbers.GetHealingBonus() + 1) * ((numbers.GetSystemHealdown() + 1) * float(amount)));
  auto result = AddHp(healer, value);
  if (healer)
    battleInfo->notices.AddHealParticle({value, NoticePosition(), healer->X() < X(), owner->playerData.accountID});
  return float(result);
}
float UnitLogic::Heal(UnitLogic* healer, HealEffectType type, float rate) {
  return Heal(healer, ToInt32(CalcHealEffectValue(*this, type, healer, rate, numbers.GetHealValue())));
}
