/*
 * Keeps the clocks of the timed effects and carries what they do over to the unit. Buffs and
 * debuffs add their value to the unit's sums in Init and take it back in Remove, so a change
 * between the two has to reach both the effect's own field and the unit. Shields soak up damage
 * until they are empty or their time is over. Damage and healing over time turn elapsed time into
 * ticks through TakeDueTicks.
 */
#include "battle/effects/timed.hpp"

#include "battle/unit/unit.hpp"

namespace {

constexpr int MostStacks = 20;

float ProgressOf(float timer, float duration) { return duration == Unlimited ? 0 : timer / duration; }
float RemainOf(float timer, float duration) { return duration == Unlimited ? 0 : duration - timer; }
// Unlimited is -1, so without the first test an unlimited effect would be over at once, as -1 <=
// 0.
bool IsOver(float timer, float duration) { return duration != Unlimited && duration <= timer; }

// How many more ticks came due before this step; an effect without an interval has none.
int TakeDueTicks(std::int32_t& count, float timer, float step) {
  if (step <= 0) return 0;
  // With step 1, count 1 and timer 3.2, due is 3, so 2 ticks are returned and count becomes 3; a
  // long step loses none.
  int due = ToInt32(std::floor(timer / step));
  return due - std::exchange(count, due);
}

}  // namespace

// Buffs ---------------------------------------------------------------------------------------------

BuffInfo::BuffInfo(EBUFF_TYPE type, std::int32_t subKey, float value, float time, UnitLogic* owner, EUNIT_STATE state,
                   EBUFF_CONDITION condition)
    : buffType(type),
      buffType2(subKey),
      buffValue(value),
      buffTime(time),
      buffOwner(owner),
      buffState(state),
      condition(condition) {}

void BuffInfo::Init(UnitLogic& unit) {
  unit.effects.AddBuffValue(buffType, buffValue, 1);
  if (buffType == EBUFF_TYPE::LINK) unit.effects.SetLinker(buffOwner.get(), buffValue);
}
void BuffInfo::Remove(UnitLogic& unit) {
  unit.effects.AddBuffValue(buffType, buffValue, -1);
  if (buffType == EBUFF_TYPE::LINK) unit.effects.SetLinker(nullptr, 0);
  // Only a rebirth marked by Use changes the state; one that runs out unspent just goes.
  if (buffType == EBUFF_TYPE::REBIRTH && use) unit.SetState(EUNIT_STATE::REBIRTH);
  if (buffType == EBUFF_TYPE::IGNORE_SELECTED_DEBUFF) {
    auto& ignored = unit.effects.listIgnoreDebuff;
    auto one = std::ranges::find(ignored, EDEBUFF_TYPE(ToInt32(buffValue)));
    if (one != ignored.end()) ignored.erase(one);
  }
}
void BuffInfo::FrameMove(float delta) { if (buffTime != Unlimited) timer += delta; }
bool BuffInfo::IsEnd() const { return IsOver(timer, buffTime); }
void BuffInfo::End() { timer = buffTime; }
// A duration of 0 also replaces Unlimited, and 0 <= 0 then reports the end.
void BuffInfo::ForcedEnd() { buffTime = timer = 0; }
// Takes the old value off before overwriting it: from 10 to 15 the unit gets -10 and +15, and
// Remove later takes 15.
void BuffInfo::Reset(UnitLogic& unit, float value, float duration) {
  unit.effects.AddBuffValue(buffType, buffValue, -1);
  buffValue = value;
  buffTime = duration;
  unit.effects.AddBuffValue(buffType, buffValue, 1);
  timer = 0;
}
void BuffInfo::AddStackBuff(UnitLogic& unit, float value, float duration) {
  // The count starts at 1 for the buff itself, so 19 additions fit. buffValue holds the sum, which
  // Remove takes back in one go.
  if (maxStackBuff >= MostStacks) return;
  ++maxStackBuff;
  buffValue += value;
  buffTime = duration;
  unit.effects.AddBuffValue(buffType, value, 1);
}
float BuffInfo::Progress() const { return ProgressOf(timer, buffTime); }
float BuffInfo::RemainTime() const { return RemainOf(timer, buffTime); }

// Debuffs -------------------------------------------------------------------------------------------

void DeBuffInfo::Init(UnitLogic& unit) { unit.buff.AddDebuffValue(debuffType, debuffValue, 1); }
void DeBuffInfo::Remove(UnitLogic& unit) {
  unit.buff.AddDebuffValue(debuffType, debuffValue, -1);
  if (debuffType == EDEBUFF_TYPE::IMMUNE_BUFF_AND_REMOVE)
    for (auto& buff : unit.effects.listBuff) buff->End();
}
void DeBuffInfo::FrameMove(float delta) { if (debuffTime != Unlimited) timer += delta; }
bool DeBuffInfo::IsEnd() const { return IsOver(timer, debuffTime); }
void DeBuffInfo::End() { timer = debuffTime; }
float DeBuffInfo::Progress() const { return ProgressOf(timer, debuffTime); }
float DeBuffInfo::RemainTime() const { return RemainOf(timer, debuffTime); }

// Shields -------------------------------------------------------------------------------------------

void ShieldInfo::Init(UnitLogic&) { currentShield = shield; }
void ShieldInfo::FrameMove(float delta) { currentTimer += delta; }
bool ShieldInfo::IsEnd() const { return currentShield == 0 || IsOver(currentTimer, duration); }
std::int64_t ShieldInfo::TakeDamage(std::int64_t damage, UnitLogic&) {
  // May be negative: 130 damage on 100 left gives -30, the part that the shield didn't hold; 40
  // damage gives 60.
  auto left = currentShield - damage;
  currentShield = std::max<std::int64_t>(0, left);
  return left;
}

// Over time -----------------------------------------------------------------------------------------

DotDamage::DotDamage(UnitLogic* attacker, EDOT_DAMAGE_TYPE type, float damage, float duration, float step)
    : attacker(attacker), type(type), damage(damage), step(step), duration(duration) {}
void DotDamage::Init(UnitLogic& unit) { logic = &unit; }
void DotDamage::FrameMove(float delta) {
  // Looks at the clock before moving it, so a tick that this step reaches is dealt in the next
  // one, if the effect still lasts.
  for (int ticks = TakeDueTicks(count, CurrentTimer, step); ticks > 0; --ticks)
    logic->TakeDotDamage(attacker.get(), type, damage);
  CurrentTimer += delta;
}

DotHeal::DotHeal(UnitLogic* healer, HealEffectType type, float damage, float duration, float step)
    : attacker(healer), type(type), damage(damage), step(step), duration(duration) {}
void DotHeal::Init(UnitLogic& unit) { logic = &unit; }
void DotHeal::FrameMove(float delta) {
  // count starts at -1, so at timer 0 the result is 0 - (-1) = 1 heal.
  for (int ticks = TakeDueTicks(count, currentTimer, step); ticks > 0; --ticks)
    logic->Heal(attacker.get(), type, damage);
  currentTimer += delta;
}
