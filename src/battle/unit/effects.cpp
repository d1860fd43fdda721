/*
 * Puts effects on one unit, advances them step by step and takes them off again. The Take and Add
 * methods first let the unit refuse, then build an entry, Init it against the unit and store it in
 * a list or a single slot. End only marks an entry; the next FrameMove or FrameMoveSlots sees
 * IsEnd, calls Remove to undo it and lets it go. Since a Remove may bring new effects, the loops
 * here go by index and hold their own Ref while they call out.
 */
#include "battle/unit/effects.hpp"

#include "battle/rules.hpp"
#include "state/units/regions.hpp"

namespace {

constexpr std::size_t MostDots = 10;

// The name id comes from the skill table, by the skill that the applier has for this state.
// Without an applier or a table row it is 0.
std::int32_t SkillName(const UnitLogic* applier, EUNIT_STATE state) {
  auto skill =
      applier ? Tables().Skillinfo.Find(&SkillinfoScript::skillID, applier->skills.GetSkillID(state)) : nullptr;
  return skill ? skill->nameID : 0;
}

// Ends so many limited ones from the front. They leave in the unit's next step.
template <class Effect>
void EndLimited(std::vector<Ref<Effect>>& effects, float Effect::*duration, int count) {
  // The count goes down only for limited effects, because && stops before it at unlimited ones.
  // With a count of 2 and the list limited, unlimited, limited, limited, the first and third end.
  for (auto& effect : effects)
    if ((*effect).*duration != Unlimited && count-- > 0) effect->End();
}

}  // namespace

// Each step -----------------------------------------------------------------------------------------

namespace {

// What ends stays in its list until all have moved.
template <class Effect>
void Tick(std::vector<Ref<Effect>>& effects, UnitLogic& unit, float delta) {
  std::vector<Ref<Effect>> ended;
  // The size is read anew each round, so an effect added by a FrameMove or Remove is still moved
  // in this pass. Iterators would not survive such a push.
  for (std::size_t i = 0; i < effects.size(); ++i) {
    // A copy, not a reference: the vector may move its storage while the effect runs.
    auto effect = effects[i];
    effect->FrameMove(delta);
    if (!effect->IsEnd()) continue;
    effect->Remove(unit);
    ended.push_back(effect);
  }
  for (auto& gone : ended) std::erase(effects, gone);
}
template <class Effect>
void Advance(Ref<Effect>& slot, UnitLogic& unit, float delta) {
  auto effect = slot;
  if (!effect) return;
  effect->FrameMove(delta);
  if (!effect->IsEnd()) return;
  effect->Remove(unit);
  if (slot == effect) slot = {};  // else its end brought the next one
}
template <class Effects>
void RemoveAll(Effects& effects, UnitLogic& unit) {
  // The temporary Ref holds the effect during its Remove, and entries added meanwhile are reached
  // too, because the size is checked each round.
  for (std::size_t i = 0; i < effects.size(); ++i) Ref(effects[i])->Remove(unit);  // the end of one may bring another
  effects.clear();
}

}  // namespace

// The order decides when a newcomer first moves: a debuff brought by an ending buff moves in this
// same step, a buff brought by an ending debuff waits for the next.
void UnitEffects::FrameMove(float delta) {
  Tick(listBuff, unit_, delta);
  Tick(listDebuff, unit_, delta);
  Tick(listDot, unit_, delta);
  Tick(listHeal, unit_, delta);
}
void UnitEffects::FrameMoveSlots(float delta) {
  Advance(elementalShield, unit_, delta);
  Advance(dotShield, unit_, delta);
  Advance(crowdControlInfo, unit_, delta);
  Advance(hpShield, unit_, delta);
}
// The slots are just emptied, without a Remove, while the list entries get theirs. The ignored
// debuffs are cleared afterwards, so what a Remove adds there goes as well.
void UnitEffects::Drop() {
  elementalShield = dotShield = {};
  crowdControlInfo = {};
  RemoveAll(listBuff, unit_);
  RemoveAll(listDebuff, unit_);
  RemoveAll(listDot, unit_);
  RemoveAll(listHeal, unit_);
  listIgnoreDebuff.clear();
  listPassiveEffect.clear();
}

// Buffs and debuffs ---------------------------------------------------------------------------------

void UnitEffects::AddBuffValue(EBUFF_TYPE type, float value, int times) {
  unit_.buff.AddBuffValue(type, value, times, unit_.GetUnitRegion(), unit_.owner->GameData->Mode());
}
void UnitEffects::TakeBuff(EBUFF_TYPE type, float value, float duration, UnitLogic* giver, EUNIT_STATE giverState) {
  TakeBuff(BuffKey{type}, value, duration, giver, giverState, EBUFF_CONDITION::NORMAL);
}
void UnitEffects::TakeBuff(BuffKey key, float value, float duration, UnitLogic* giver, EUNIT_STATE giverState,
                           EBUFF_CONDITION condition) {
  // A second LINK is refused as long as a linker is held, so the first one stays.
  if (key.type == EBUFF_TYPE::NONE || (key.type == EBUFF_TYPE::LINK && linker)) return;
  auto refuses = [](auto& debuff) { return debuff->debuffType == EDEBUFF_TYPE::IMMUNE_BUFF_AND_REMOVE; };
  // Unlimited buffs pass even under a debuff that refuses buffs.
  if (duration != Unlimited && std::ranges::any_of(listDebuff, refuses)) return;
  SetDirectBuff(key, value, duration, giver, giverState, condition);
}

// The same buff of the same skill is refreshed, not doubled; one without a giver stands for itself.
void UnitEffects::SetDirectBuff(BuffKey key, float value, float duration, UnitLogic* giver, EUNIT_STATE giverState,
                                EBUFF_CONDITION condition) {
  // For this type the value names a debuff type, so entries with different values must stand side
  // by side. For other types a new value goes into the entry already held.
  bool ignoresDebuff = key.type == EBUFF_TYPE::IGNORE_SELECTED_DEBUFF;
  Ref<BuffInfo> entry;
  for (auto& held : listBuff)
    if (held->buffType == key.type && held->buffType2 == key.subKey && giver && held->buffOwner.get() == giver &&
        held->buffState == giverState && held->condition == condition && (!ignoresDebuff || held->buffValue == value)) {
      entry = held;
      break;
    }
  if (entry) {
    if (key.type == EBUFF_TYPE::STACK_PHYSICAL_DAMAGE_UP) entry->AddStackBuff(unit_, value, duration);
    else entry->Reset(unit_, value, duration);
  } else {
    entry = Ref<BuffInfo>(new BuffInfo(key.type, key.subKey, value, duration, giver, giverState, condition));
    entry->Init(unit_);
    if (ignoresDebuff) {
      // The float carries the number of an enumerator: 3.0 stands for the debuff type numbered 3.
      auto ignored = EDEBUFF_TYPE(ToInt32(value));
      auto at = std::ranges::find_if(
          listDebuff, [&](auto& debuff) { return debuff->debuffType == ignored && debuff->debuffTime != Unlimited; });
      if (at != listDebuff.end()) {
        // The Ref outlives the iterator, which Remove could invalidate by changing the list. The
        // erase then searches by value.
        Ref<DeBuffInfo> gone = *at;
        gone->Remove(unit_);
        std::erase(listDebuff, gone);
      }
      listIgnoreDebuff.push_back(ignored);
    }
    entry->buffEffectorName = SkillName(giver, giverState);
    listBuff.push_back(entry);
  }
  // Listeners hear of a refreshed buff as well as of a new one.
  if (unit_.battleInfo) unit_.battleInfo->OnBuff.Fire(unit_, entry);
}

void UnitEffects::TakeDeBuff(UnitLogic* applier, EDEBUFF_TYPE type, float value, float duration,
                             EUNIT_STATE applierState) {
  constexpr int MostBlinded = 3;  // by grade of monster
  if (type == EDEBUFF_TYPE::NONE || unit_.speedoriginImmortal || unit_.buff.ignoreDebuff >= 1 ||
      unit_.buff.ignoreAll >= 1)
    return;
  if (type == EDEBUFF_TYPE::BLIND && unit_.MonsterGrade() > MostBlinded) return;
  // The roll comes last, after the fixed immunities, so a debuff that is ignored anyway neither
  // rolls nor shows a notice of resistance.
  if (std::ranges::count(listIgnoreDebuff, type) || Resists(applier, unit_.numbers.GetStatusEffectDebuffRegist()))
    return;
  // Unlimited is a marker and must not be scaled. Otherwise both factors multiply: 10 with -0.2
  // and 0.5 becomes 10 * 0.8 * 0.5 = 4. The second factor stops at 0, so a reduction above 1 can't
  // make the duration negative.
  if (duration != Unlimited)
    duration *=
        (1 + unit_.numbers.GetSystemDebuffDurationdown()) * std::max(0.f, 1 - unit_.numbers.GetDebuffDurationDown());
  SetDirectDebuff(applier, type, value, duration, applierState);
}
void UnitEffects::SetDirectDebuff(UnitLogic* applier, EDEBUFF_TYPE type, float value, float duration,
                                  EUNIT_STATE applierState) {
  // The applier's bonus is a percentage on top of what the target's reductions left: a value of 20
  // turns 5 into 6. Only the first such buff in its list counts.
  if (applier && duration != Unlimited) {
    auto longer = std::ranges::find(applier->effects.listBuff, EBUFF_TYPE::TARGET_DEBUFF_DURATION_UP,
                                    [](auto& held) { return held->buffType; });
    if (longer != applier->effects.listBuff.end()) duration += (*longer)->buffValue * duration * 0.01f;
  }
  // Unlike buffs, debuffs are not merged; the same one taken twice stands twice in the list.
  auto entry = New<DeBuffInfo>(type, value, duration);
  entry->Init(unit_);
  entry->debuffEffectorName = SkillName(applier, applierState);
  listDebuff.push_back(entry);
  unit_.battleInfo->OnDeBuff.Fire(unit_, entry);
}

void UnitEffects::RemoveBuff(int count) { EndLimited(listBuff, &BuffInfo::buffTime, count); }
void UnitEffects::RemoveDeBuff(int count) { EndLimited(listDebuff, &DeBuffInfo::debuffTime, count); }
void UnitEffects::RemoveAllBuff(EBUFF_TYPE type) {
  for (auto& buff : listBuff) {
    if (buff->buffTime == Unlimited) continue;
    if (buff->buffType != type) return;
    buff->End();
  }
}

// Over time -----------------------------------------------------------------------------------------

void UnitEffects::AddDotDamage(UnitLogic* applier, EDOT_DAMAGE_TYPE type, float rate, float duration, float step) {
  if (!applier || unit_.speedoriginImmortal || unit_.buff.ignoreDotDamage >= 1 || unit_.buff.ignoreAll >= 1) return;
  if (Resists(applier, unit_.numbers.GetStatusEffectDotRegist())) return;
  if (listDot.size() >= MostDots) {  // those with little time left give way, but for the very last
    // Longest remaining time first. The list keeps this new order afterwards.
    std::ranges::stable_sort(listDot, std::greater(), [](auto& dot) { return dot->RemainCooltime(); });
    // With 13 held, places 10 and 11 end and place 12 stays. The ended ones remain in the list
    // until the next Tick.
    for (std::size_t i = MostDots; i + 1 < listDot.size(); ++i) listDot[i]->End();
  }
  // The damage is worked out once, from the numbers at this moment: attack 1000, rate 0.5, bonus
  // 0.3 and reduction 0.1 give 1000 * 0.5 * 1.2 = 600.
  float damage =
      applier->numbers.GetAtk() * rate * (applier->numbers.GetDotDamageUp() - unit_.numbers.GetDotDamageReduce() + 1);
  auto entry = New<DotDamage>(applier, type, damage, duration, step);
  entry->Init(unit_);
  listDot.push_back(entry);
  unit_.battleInfo->notices.AddTextDotNotice(unit_.NoticePosition(), type);
}
// Healing is not resisted, and the rate is handed on as it is instead of being turned into an
// amount here.
void UnitEffects::AddDotHeal(UnitLogic* healer, HealEffectType type, float rate, float duration, float step) {
  auto entry = New<DotHeal>(healer, type, rate, duration, step);
  entry->Init(unit_);
  listHeal.push_back(entry);
}

// Shields -------------------------------------------------------------------------------------------

namespace {

Ref<ShieldInfo> StartShield(UnitLogic& unit, std::int64_t amount, float reduceRate, float duration) {
  auto shield = New<ShieldInfo>(amount, reduceRate, duration);
  shield->Init(unit);
  return shield;
}
float ShieldRatio(const Ref<ShieldInfo>& shield) {
  // Multiplying by 100 before the whole-number division keeps the per cent: 2 of 3 gives 66, so
  // 0.66. A missing shield or one of size 0 gives 0 and avoids dividing by zero.
  return shield && shield->shield ? float(shield->currentShield * 100 / shield->shield) * 0.01f : 0;
}

}  // namespace

// A new shield replaces the one in the slot, whatever that had left; the two don't add up.
void UnitEffects::AddElementalShield(std::int32_t amount, float reduceRate, float duration) {
  elementalShield = StartShield(unit_, ToInt64(float(amount)), reduceRate, duration);
}
void UnitEffects::AddDotShield(float shareOfHp, float reduceRate, float duration) {
  // The size is fixed here from the present full hit points: 2000 with a share of 0.25 gives 500.
  dotShield = StartShield(unit_, ToInt64(float(unit_.numbers.GetFullHp()) * shareOfHp), reduceRate, duration);
}
void UnitEffects::AddHpShield(float shareOfHp, float seconds) {
  hpShield = StartShield(unit_, ToInt64(float(unit_.numbers.GetFullHp()) * shareOfHp), 0, seconds);
}
void UnitEffects::RemoveHpShield(float share) {
  // The share is of the shield's full size, not of what remains: with 300 left of 1000, a share of
  // 0.5 asks for 500.
  if (hpShield && hpShield->currentShield > 0) hpShield->TakeDamage(ToInt64(float(hpShield->shield) * share), unit_);
}
void UnitEffects::ShieldDamage(UnitLogic& attacker, std::int64_t damage) {
  constexpr int RegionFactor = 5;
  if (!elementalShield) return;
  // An attacker whose region wins over this unit's counts fivefold against the shield: 100 becomes
  // 500.
  if (DataManager::CheckRegionTypeWinner(attacker.GetUnitRegion(), unit_.GetUnitRegion())) damage *= RegionFactor;
  auto left = elementalShield->TakeDamage(damage, unit_);
  if (left >= 1)
    unit_.battleInfo->notices.AddDamageParticle({EDAMAGE_TYPE::PHYSICAL, left, false, false, unit_.NoticePosition()});
}
float UnitEffects::GetElementalShieldRatio() const { return ShieldRatio(elementalShield); }
float UnitEffects::GetDotShieldRatio() const { return ShieldRatio(dotShield); }
float UnitEffects::GetHpShieldRatio() const { return ShieldRatio(hpShield); }

// Its link, and its passive skills -------------------------------------------------------------------

void UnitEffects::SetLinker(UnitLogic* buffOwner, float rate) {
  linker = buffOwner;
  linkRate = rate;
}

void UnitEffects::AddPassiveEffect(EPASSIVE_EFFECT effect, float value) {
  // Entries of one kind are kept apart and summed on reading: 0.1 and 0.2 read as 0.3.
  listPassiveEffect.emplace_back(effect, value);
}
float UnitEffects::GetPassiveEffectValue(EPASSIVE_EFFECT effect) const {
  float sum = 0;
  for (auto& [kind, value] : listPassiveEffect)
    if (kind == effect) sum += value;
  return sum;
}
// Takes out every entry of this kind, whoever added it.
void UnitEffects::RemovePassiveEffect(EPASSIVE_EFFECT effect) {
  std::erase_if(listPassiveEffect, [&](auto& entry) { return entry.first == effect; });
}
