// Whether an effect lands on a unit, and the crowd control that does.
#include "battle/rules.hpp"
#include "model/results.hpp"
#include "state/tables/indexes.hpp"
#include "state/units/regions.hpp"

// The chance falls as the applier's hit grows against the resistance.
bool UnitEffects::Resists(const UnitLogic* applier, std::int64_t resistance) {
  // Chances here are in millionths: at most 750'000, or 75 per cent, of the draws can resist.
  constexpr double Million = 1'000'000, Most = 750'000;
  auto& rules = DataManager::damage;
  float hit = applier ? float(applier->stat.status_effect_hit) : 0, resist = float(resistance);
  double ofRegion =
      applier ? double(DataManager::GetRegionTypeWinnerRegisterRate(unit_.GetUnitRegion(), applier->GetUnitRegion()))
              : 0;
  // Without an applier the hit is 0, the exponent is 0 and this factor stays at its full 1.
  double fall = std::exp(double(hit / resist * -float(rules.DamageCalcStatusEffectRateMax)));
  double chance = fall * rules.DamageCalcStatusEffectGapMax * std::log10(double(hit + resist)) *
                  double(rules.DamageCalcStatusEffectVariable) * Million;
  // Without hit and resistance the quotient is no number, and the effect lands.
  chance = std::isnan(chance) ? 0 : std::min(Most, ofRegion + std::clamp(chance, 0., Most));
  // A chance of 0 never resists, since the lowest draw, 0, already lets the effect land.
  if (chance <= unit_.owner->GetRandom(0, int(Million))) return false;
  unit_.battleInfo->notices.AddTextDotNotice(unit_.NoticePosition(), EDOT_DAMAGE_TYPE::NONE);
  return true;
}

// The free refusals come first, so an immune unit spends neither an ignore charge nor a random
// draw.
void UnitEffects::SetCcType(UnitLogic* caster, CcType type, float duration, const CrowdControlAim& aim) {
  if (onlyGroggy && type != CcType::GROGGY) return;
  if (unit_.speedoriginImmortal || unit_.buff.ignoreCC >= 1 || unit_.buff.ignoreAll >= 1) return;
  if (caster)
    for (auto& free : unit_.stat.condition_enemy_ignore_cc)  // so many come to nothing
      if (free->val >= 1 && CheckUnit(*free, *caster->unitInfoScript, caster->GetUnitRegion())) {
        // One charge pays for one attempt, and the return keeps further matching entries from
        // being spent on it.
        --free->val;
        return;
      }
  if (Resists(caster, unit_.numbers.GetStatusEffectCCRegist())) return;
  // The sum is a signed share of the duration: -0.2 turns 5 seconds into 4.
  SetDirectCCType(caster, type, (unit_.numbers.GetSystemCCDurationdown() + 1) * duration, aim);
}

CcType UnitEffects::CurrentCc() const {
  return crowdControlInfo && !crowdControlInfo->IsEnd() ? crowdControlInfo->ccType : CcType::NONE;
}

void UnitEffects::SetDirectCCType(UnitLogic* caster, CcType type, float duration, const CrowdControlAim& aim) {
  auto next = MakeCrowdControl(type, caster, duration, aim);
  // The old control is undone before the new one starts, so that its Remove can't undo what Init
  // sets. A Frozen one is replaced without that step.
  if (auto old = crowdControlInfo; old && old->ccType != CcType::Frozen) old->Remove(unit_);
  if (next) crowdControlInfo = next;
  if (!crowdControlInfo) return;
  unit_.aggro.target = {};
  crowdControlInfo->Init(unit_);
  if (type != CcType::GROGGY) unit_.battleInfo->notices.AddTextCCNotice(unit_.NoticePosition(), type);
  if (type == CcType::STUN && unit_.owner->isLocaPlayer && unit_.owner->GetLeader() == &unit_) unit_.looks.Dazed();
}
