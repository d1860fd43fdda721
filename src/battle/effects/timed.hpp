#pragma once
// Buffs, debuffs, shields, and damage and healing over time.
#include "battle/effects/effect.hpp"

class BuffInfo final : public LogicNodeBase {
 public:
  BuffInfo(EBUFF_TYPE type, std::int32_t subKey, float value, float time, UnitLogic* owner, EUNIT_STATE state,
           EBUFF_CONDITION condition);

  EBUFF_TYPE buffType;
  std::int32_t buffType2;                    // buffs of one type with different sub-keys stand side by side
  float buffValue, buffTime;
  UnitRef buffOwner;                         // whose skill gave it
  float timer = 0;
  EUNIT_STATE buffState;                     // which skill
  std::int32_t buffEffectorName = 0;         // its name, a string id
  EBUFF_CONDITION condition;
  bool use = false;                          // a rebirth that was spent
  std::int32_t maxStackBuff = 1;

  void Init(UnitLogic& unit) override;
  void FrameMove(float delta) override;
  bool IsEnd() const override;
  void Remove(UnitLogic& unit) override;
  void End() override;
  void ForcedEnd();                          // even an unlimited one
  void Use() { use = true; }
  void Reset(UnitLogic& unit, float value, float duration);         // anew, with other values
  void AddStackBuff(UnitLogic& unit, float value, float duration);  // 20 times at most
  float Progress() const;                    // 0 to 1; 0 when unlimited
  float RemainTime() const;
  bool IsInfiniteBuff() const { return buffTime == Unlimited; }
};

class DeBuffInfo final : public LogicNodeBase {
 public:
  DeBuffInfo(EDEBUFF_TYPE type, float value, float time) : debuffType(type), debuffValue(value), debuffTime(time) {}

  EDEBUFF_TYPE debuffType;
  float debuffValue, debuffTime, timer = 0;
  std::int32_t debuffEffectorName = 0;

  void Init(UnitLogic& unit) override;
  void FrameMove(float delta) override;
  bool IsEnd() const override;
  void Remove(UnitLogic& unit) override;
  void End() override;
  float Progress() const;
  float RemainTime() const;
};

class ShieldInfo final : public LogicNodeBase {
 public:
  ShieldInfo(std::int64_t shield, float reduce, float duration) : duration(duration), shield(shield), reduce(reduce) {}

  float duration, currentTimer = 0;
  std::int64_t shield, currentShield = 0;    // given and left
  float reduce;                              // share of damage that it takes off

  void Init(UnitLogic& unit) override;
  void FrameMove(float delta) override;
  bool IsEnd() const override;
  void Remove(UnitLogic&) override {}
  void End() override { currentTimer = duration; }
  std::int64_t TakeDamage(std::int64_t damage, UnitLogic& unit);  // what was left minus the damage
};

class DotDamage final : public LogicNodeBase {
 public:
  DotDamage(UnitLogic* attacker, EDOT_DAMAGE_TYPE type, float damage, float duration, float step);

  UnitRef attacker;
  EDOT_DAMAGE_TYPE type;
  float damage, step, duration;              // damage of one tick
  UnitRef logic;                             // who suffers it
  std::int32_t count = 0;                    // ticks dealt
  float CurrentTimer = 0;

  void Init(UnitLogic& unit) override;
  void FrameMove(float delta) override;
  bool IsEnd() const override { return CurrentTimer >= duration; }
  void Remove(UnitLogic&) override {}
  void End() override { CurrentTimer = duration; }
  float RemainCooltime() const { return duration - CurrentTimer; }
};

class DotHeal final : public LogicNodeBase {
 public:
  DotHeal(UnitLogic* healer, HealEffectType type, float damage, float duration, float step);

  UnitRef attacker;
  HealEffectType type;
  float damage, step, duration;
  UnitRef logic;
  std::int32_t count = -1;                   // so that the first one comes at once
  float currentTimer = 0;

  void Init(UnitLogic& unit) override;
  void FrameMove(float delta) override;
  bool IsEnd() const override { return duration <= currentTimer; }
  void Remove(UnitLogic&) override {}
  void End() override { currentTimer = duration; }
};
