// Effects that somebody puts on a unit, and takes off again. Buffs are in set_up.cpp.
#include "battle/rules.hpp"
#include "state/units/regions.hpp"

namespace {

constexpr std::size_t MostDots = 10;

std::int32_t SkillName(const UnitLogic* applier, EUNIT_STATE state) {
  auto skill = applier ? Tables().Skillinfo.Find(&SkillinfoScript::skillID, applier->GetSkillID(state)) : nullptr;
  return skill ? skill->nameID : 0;
}

// Ends the limited ones from the front, as long as `more` says so. They leave in the unit's next step.
template <class Effect>
void EndLimited(std::vector<Ref<Effect>>& effects, float Effect::*duration, auto&& more) {
  for (auto& effect : effects) {
    if ((*effect).*duration == Unlimited) continue;
    if (!more(*effect)) return;
    effect->End();
  }
}
auto AtMost(int count) { return [count](auto&) mutable { return count-- > 0; }; }

}  // namespace

void UnitLogic::AddBuffValue(EBUFF_TYPE type, float value, int times) {
  buff.AddBuffValue(type, value, times, GetUnitRegion(), owner->GameData->Mode());
}
void UnitLogic::AddDebuffValue(EDEBUFF_TYPE type, float value, int times) { buff.AddDebuffValue(type, value, times); }
void UnitLogic::AddPassiveEffect(EPASSIVE_EFFECT effect, float value) { listPassiveEffect.emplace_back(effect, value); }
void UnitLogic::SetLinker(UnitLogic* buffOwner, float rate) {
  linker = buffOwner;
  linkRate = rate;
}

// Buffs and debuffs ---------------------------------------------------------------------------------

void UnitLogic::TakeBuff(EBUFF_TYPE type, float value, float duration, UnitLogic* giver, EUNIT_STATE giverState) {
  TakeBuff(BuffKey{type}, value, duration, giver, giverState, EBUFF_CONDITION::NORMAL);
}
void UnitLogic::TakeDeBuff(UnitLogic* applier, EDEBUFF_TYPE type, float value, float duration,
                           EUNIT_STATE applierState) {
  constexpr int MostBlinded = 3;  // by grade of monster
  if (type == EDEBUFF_TYPE::NONE || speedoriginImmortal || buff.ignoreDebuff >= 1 || buff.ignoreAll >= 1) return;
  if (type == EDEBUFF_TYPE::BLIND && MonsterGrade() > MostBlinded) return;
  if (std::ranges::count(listIgnoreDebuff, type) || Resists(applier, numbers.GetStatusEffectDebuffRegist())) return;
  if (duration != Unlimited)
    duration *= (1 + numbers.GetSystemDebuffDurationdown()) * std::max(0.f, 1 - numbers.GetDebuffDurationDown());
  SetDirectDebuff(applier, type, value, duration, applierState);
}
void UnitLogic::SetDirectDebuff(UnitLogic* applier, EDEBUFF_TYPE type, float value, float duration,
                                EUNIT_STATE applierState) {
  if (applier && duration != Unlimited) {
    auto longer = std::ranges::find(applier->listBuff, EBUFF_TYPE::TARGET_DEBUFF_DURATION_UP,
                                    [](auto& held) { return held->buffType; });
    if (longer != applier->listBuff.end()) duration += (*longer)->buffValue * duration * 0.01f;
  }
  auto entry = New<DeBuffInfo>(type, value, duration);
  entry->Init(*this);
  entry->debuffEffectorName = SkillName(applier, applierState);
  listDebuff.push_back(entry);
  battleInfo->OnDeBuff.Fire(*this, entry);
}

void UnitLogic::RemoveBuff(int count) { EndLimited(listBuff, &BuffInfo::buffTime, AtMost(count)); }
void UnitLogic::RemoveDeBuff(int count) { EndLimited(listDebuff, &DeBuffInfo::debuffTime, AtMost(count)); }
void UnitLogic::RemoveAllBuff(EBUFF_TYPE type) {
  EndLimited(listBuff, &BuffInfo::buffTime, [type](auto& held) { return held.buffType == type; });
}

// Over time -----------------------------------------------------------------------------------------

void UnitLogic::AddDotDamage(UnitLogic* applier, EDOT_DAMAGE_TYPE type, float rate, float duration, float step) {
  if (!applier || speedoriginImmortal || buff.ignoreDotDamage >= 1 || buff.ignoreAll >= 1) return;
  if (Resists(applier, numbers.GetStatusEffectDotRegist())) return;
  if (listDot.size() >= MostDots) {  // those with little time left give way, but for the very last
    std::ranges::stable_sort(listDot, std::greater(), [](auto& dot) { return dot->RemainCooltime(); });
    for (std::size_t i = MostDots; i + 1 < listDot.size(); ++i) listDot[i]->End();
  }
  float damage =
      applier->numbers.GetAtk() * rate * (applier->numbers.GetDotDamageUp() - numbers.GetDotDamageReduce() + 1);
  auto entry = New<DotDamage>(applier, type, damage, duration, step);
  entry->Init(*this);
  listDot.push_back(entry);
  battleInfo->AddTextDotNotice(NoticePosition(), type);
}
void UnitLogic::AddDotHeal(UnitLogic* healer, HealEffectType type, float rate, float duration, float step) {
  auto entry = New<DotHeal>(healer, type, rate, duration, step);
  entry->Init(*this);
  listHeal.push_back(entry);
}

// Shields -------------------------------------------------------------------------------------------

namespace {

Ref<ShieldInfo> StartShield(UnitLogic& unit, std::int64_t amount, float reduceRate, float duration) {
  auto shield = New<ShieldInfo>(amount, reduceRate, duration);
  shield->Init(unit);
  return shield;
}

}  // namespace

void UnitLogic::AddElementalShield(std::int32_t amount, float reduceRate, float duration) {
  elementalShield = StartShield(*this, ToInt64(float(amount)), reduceRate, duration);
}
void UnitLogic::AddDotShield(float shareOfHp, float reduceRate, float duration) {
  dotShield = StartShield(*this, ToInt64(float(numbers.GetFullHp()) * shareOfHp), reduceRate, duration);
}
void UnitLogic::AddHpShield(float shareOfHp, float seconds) {
  hpShield = StartShield(*this, ToInt64(float(numbers.GetFullHp()) * shareOfHp), 0, seconds);
}
void UnitLogic::RemoveHpShield(float share) {
  if (hpShield && hpShield->currentShield > 0) hpShield->TakeDamage(ToInt64(float(hpShield->shield) * share), *this);
}
void UnitLogic::ShieldDamage(UnitLogic& attacker, std::int64_t damage) {
  constexpr int RegionFactor = 5;
  if (!elementalShield) return;
  if (DataManager::CheckRegionTypeWinner(attacker.GetUnitRegion(), GetUnitRegion())) damage *= RegionFactor;
  auto left = elementalShield->TakeDamage(damage, *this);
  if (left >= 1) battleInfo->AddDamageParticle({EDAMAGE_TYPE::PHYSICAL, left, false, false, NoticePosition()});
}
