#pragma once
// What works on a unit: buffs and debuffs, damage and healing over time, shields, crowd control, and a link to
// somebody who shares its damage.
//
// Who brings an effect upon it asks with Take... and Add...; it may resist. SetDirect... asks nobody.
#include "battle/effects/crowd_control.hpp"
#include "battle/effects/timed.hpp"

struct BuffKey {
  EBUFF_TYPE type{};
  std::int32_t subKey = -1;  // buffs of one type with different ones stand side by side
};

class UnitEffects {
 public:
  explicit UnitEffects(UnitLogic& unit) : unit_(unit) {}
  void Drop();                       // ends all but the shield over its hit points
  void FrameMove(float delta);       // the lists,
  void FrameMoveSlots(float delta);  // then what there is one of: shields and crowd control

  // Buffs and debuffs, in the order in which they came
  std::vector<Ref<BuffInfo>> listBuff;
  std::vector<Ref<DeBuffInfo>> listDebuff;
  std::vector<EDEBUFF_TYPE> listIgnoreDebuff;
  void TakeBuff(EBUFF_TYPE type, float value, float duration, UnitLogic* giver, EUNIT_STATE giverState);
  void TakeBuff(BuffKey key, float value, float duration, UnitLogic* giver, EUNIT_STATE giverState,
                EBUFF_CONDITION condition);
  void SetDirectBuff(BuffKey key, float value, float duration, UnitLogic* giver, EUNIT_STATE giverState,
                     EBUFF_CONDITION condition);
  void TakeDeBuff(UnitLogic* applier, EDEBUFF_TYPE type, float value, float duration, EUNIT_STATE applierState);
  void SetDirectDebuff(UnitLogic* applier, EDEBUFF_TYPE type, float value, float duration, EUNIT_STATE applierState);
  void RemoveBuff(int count);  // so many limited ones, the oldest first
  void RemoveDeBuff(int count);
  void RemoveAllBuff(EBUFF_TYPE type);  // limited ones, up to the first of another type
  void AddBuffValue(EBUFF_TYPE type, float value, int times);  // to the sums

  // Over time
  std::vector<Ref<DotDamage>> listDot;
  std::vector<Ref<DotHeal>> listHeal;
  void AddDotDamage(UnitLogic* applier, EDOT_DAMAGE_TYPE type, float rate, float duration, float step);
  void AddDotHeal(UnitLogic* healer, HealEffectType type, float rate, float duration, float step);

  // Shields; ratios in whole per cent
  Ref<ShieldInfo> elementalShield, hpShield, dotShield;
  void AddElementalShield(std::int32_t amount, float reduceRate, float duration);
  void AddDotShield(float shareOfHp, float reduceRate, float duration);
  void AddHpShield(float shareOfHp, float seconds);
  void RemoveHpShield(float share);
  void ShieldDamage(UnitLogic& attacker, std::int64_t damage);  // to the elemental shield
  float GetElementalShieldRatio() const;
  float GetDotShieldRatio() const;
  float GetHpShieldRatio() const;

  // Crowd control
  Ref<CrowdControl> crowdControlInfo;
  bool onlyGroggy = false;  // a boss: nothing else takes hold of it
  void SetCcType(UnitLogic* caster, CcType type, float duration, const CrowdControlAim& aim);
  void SetDirectCCType(UnitLogic* caster, CcType type, float duration, const CrowdControlAim& aim);
  CcType CurrentCc() const;
  bool Resists(const UnitLogic* applier, std::int64_t resistance);  // by chance, and says so above its head

  // Whoever shares its damage
  UnitRef linker;
  float linkRate = 0;
  void SetLinker(UnitLogic* buffOwner, float rate);

  // What its passive skills add to the hits of this step
  std::vector<std::pair<EPASSIVE_EFFECT, float>> listPassiveEffect;
  void AddPassiveEffect(EPASSIVE_EFFECT effect, float value);
  float GetPassiveEffectValue(EPASSIVE_EFFECT effect) const;
  void RemovePassiveEffect(EPASSIVE_EFFECT effect);

 private:
  UnitLogic& unit_;
};
