// What somebody else's skill may do to a unit: whether it lands, and the crowd control that does.
#include "battle/rules.hpp"
#include "model/results.hpp"
#include "state/tables/indexes.hpp"
#include "state/units/regions.hpp"

// The chance falls as the applier's hit grows against the resistance.
bool UnitLogic::Resists(const UnitLogic* applier, std::int64_t resistance) {
  constexpr double Million = 1'000'000, Most = 750'000;
  auto& rules = DataManager::damage;
  float hit = applier ? float(applier->stat.status_effect_hit) : 0, resist = float(resistance);
  double ofRegion =
      applier ? double(DataManager::GetRegionTypeWinnerRegisterRate(GetUnitRegion(), applier->GetUnitRegion())) : 0;
  double fall = std::exp(double(hit / resist * -float(rules.DamageCalcStatusEffectRateMax)));
  double chance = fall * rules.DamageCalcStatusEffectGapMax * std::log10(double(hit + resist)) *
                  double(rules.DamageCalcStatusEffectVariable) * Million;
  // Neither hit nor resistance: it lands.
  chance = std::isnan(chance) ? 0 : std::min(Most, ofRegion + std::clamp(chance, 0., Most));
  if (chance <= owner->GetRandom(0, int(Million))) return false;
  battleInfo->AddTextDotNotice(NoticePosition(), EDOT_DAMAGE_TYPE::NONE);
  return true;
}

void UnitLogic::SetCcType(UnitLogic* caster, CcType type, float duration, const CrowdControlAim& aim) {
  if (speedoriginImmortal || buff.ignoreCC >= 1 || buff.ignoreAll >= 1) return;
  if (caster)
    for (auto& free : stat.condition_enemy_ignore_cc)  // so many come to nothing
      if (free->val >= 1 && CheckUnit(*free, *caster->unitInfoScript, caster->GetUnitRegion())) {
        --free->val;
        return;
      }
  if (Resists(caster, numbers.GetStatusEffectCCRegist())) return;
  SetDirectCCType(caster, type, (numbers.GetSystemCCDurationdown() + 1) * duration, aim);
}

void UnitLogic::SetDirectCCType(UnitLogic* caster, CcType type, float duration, const CrowdControlAim& aim) {
  auto next = MakeCrowdControl(type, caster, duration, aim);
  if (auto old = crowdControlInfo; old && old->ccType != CcType::Frozen) old->Remove(*this);
  if (next) crowdControlInfo = next;
  if (!crowdControlInfo) return;
  aggroTarget = {};
  crowdControlInfo->Init(*this);
  if (type != CcType::GROGGY) battleInfo->AddTextCCNotice(NoticePosition(), type);
  if (type == CcType::STUN && owner->isLocaPlayer && owner->GetLeader() == this) looks.Dazed();
}
