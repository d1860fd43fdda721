// What a skill does to units: buffs, debuffs, shields, healing, crowd control, skill points.
#include "battle/graph/short.hpp"
#include "battle/unit/operations.hpp"
#include "model/rules/stats.hpp"

namespace {

using namespace UnitLogicExtension;
using Kind = ESKILL_EFFECT_TYPE;

// Buffs and debuffs ---------------------------------------------------------------------------------

class AddBuffNode final : public TargetsNode {
 public:
  void Act(UnitLogic& unit) override {
    // The buff type decides whether its strength is looked up in the skill. Where it isn't, the
    // base is 1 and effectArg goes unread.
    bool useArg = ExtendedHelper::IsUseArg(buffType);
    auto value = useArg ? SkillArg(effectArg, Kind::BUFF_FIXED) : 1;
    // For this type the number says which debuff to ignore, so it replaces whatever was found
    // above. accountArg has to be 0 with it, as the growth by level would be added to the enum's
    // number.
    if (buffType == EBUFF_TYPE::IGNORE_SELECTED_DEBUFF) value = int(IgnoreDebuffType);
    // Growth by level; an accountArg of 0 means none. With a base of 50, a skill number of 2500000
    // (a rate of 2.5) and level 10, the buff gets 50 + 25 = 75. A type without skill numbers grows
    // by 1 a level instead: 1 + 10 = 11.
    if (accountArg) value += ToInt64((useArg ? SkillRate(accountArg, Kind::ACCOUNT_RATE) : 1) * float(unit.GetLevel()));
    TakeBuff(Targets(), buffType, float(value), unlimitTime ? Unlimited : time, &unit, GetStateType());
  }
  template <class V>
  void Fields(V& v) {
    // The base class has settings of its own, so each Fields passes the visitor up first. Without
    // this call they would be neither read from the graph's text nor written to it.
    TargetsNode::Fields(v);
    v("buffType", buffType);
    v("IgnoreDebuffType", IgnoreDebuffType);
    v("effectArg", effectArg);
    v("accountArg", accountArg);
    v("unlimitTime", unlimitTime); v("time", time);
  }

 private:
  EBUFF_TYPE buffType{};
  EDEBUFF_TYPE IgnoreDebuffType{};
  // Keys for looking up the skill's numbers, not amounts themselves.
  int effectArg = 0, accountArg = 0;
  // Wins over time: a graph that sets a time must also turn this off, or the buff stays unlimited.
  bool unlimitTime = true;
  float time = 0;
};
const RegisteredNode<AddBuffNode> buff("AddBuffNode");

class AddDebuffNode final : public TargetsNode {
 public:
  void Act(UnitLogic& unit) override {
    // Unlike a buff, a debuff asks the skill whatever its type is. A number that the skill doesn't
    // have counts as 0, and the debuff is still handed out.
    auto value = SkillArg(effectArg, Kind::DEBUFF_FIXED);
    if (accountArg) value += ToInt64(SkillRate(accountArg, Kind::ACCOUNT_RATE) * float(unit.GetLevel()));
    TakeDeBuff(Targets(), &unit, debuffType, float(value), unlimitTime ? Unlimited : duration, GetStateType());
  }
  template <class V>
  void Fields(V& v) {
    TargetsNode::Fields(v);
    v("debuffType", debuffType);
    v("effectArg", effectArg);
    v("accountArg", accountArg);
    v("unlimitTime", unlimitTime);
    v("duration", duration);
  }

 private:
  EDEBUFF_TYPE debuffType{};
  int effectArg = 0, accountArg = 0;
  bool unlimitTime = true;
  float duration = 0;
};
const RegisteredNode<AddDebuffNode> debuff("AddDebuffNode");

class AddCrowdControlNode final : public TargetsNode {
 public:
  void Act(UnitLogic& unit) override {
    // Except for BOTH, x is written for a unit that faces right and turned over for one that faces
    // left: 3 becomes -3. With BOTH it goes on as written, whichever way the unit faces.
    float push = knockbackDirection == CC_KNOCKBACK_DIRECTION::BOTH ? direction.x : Mirrored(direction.x);
    AddCcObject(Targets(), &unit, ccType, duration, {unit.Position(), push, knockbackDirection});
  }
  template <class V>
  void Fields(V& v) {
    TargetsNode::Fields(v);
    v("ccType", ccType);
    v("duration", duration);
    v("knockbackDirection", knockbackDirection);
    v("direction", direction);
  }

 private:
  CcType ccType{};
  float duration = 0;
  CC_KNOCKBACK_DIRECTION knockbackDirection{};
  // Only x goes into the knockback; y is read from the text but has no part in Act.
  Vec2 direction;
};
const RegisteredNode<AddCrowdControlNode> crowdControl("AddCrowdControlNode");

// Over time: the number is a percentage ---------------------------------------------------------------

class AddDotDamageNode final : public TargetsNode {
 public:
  void Act(UnitLogic& unit) override {
    // SkillRate won't do here, since it divides by a million: this number is 150 for a rate of
    // 1.5.
    float rate = float(SkillArg(arg, Kind::FIXED)) * 0.01f;
    // The last argument is fixed at 1, where AddDotHealNode passes a step from the graph.
    AddDotDamage(Targets(), &unit, dotType, rate, duration, 1);
  }
  template <class V>
  void Fields(V& v) {
    TargetsNode::Fields(v);
    v("dotType", dotType);
    v("arg", arg);
    v("duration", duration);
  }

 private:
  EDOT_DAMAGE_TYPE dotType{};
  int arg = 0;
  float duration = 0;
};
const RegisteredNode<AddDotDamageNode> dotDamage("AddDotDamageNode");

class AddDotHealNode final : public TargetsNode {
 public:
  void Act(UnitLogic& unit) override {
    float rate = float(SkillArg(arg, Kind::FIXED)) * 0.01f;
    AddDotHeal(Targets(), &unit, healType, rate, duration, step);
  }
  template <class V>
  void Fields(V& v) {
    TargetsNode::Fields(v);
    v("healType", healType);
    v("arg", arg);
    v("step", step);
    v("duration", duration);
  }

 private:
  HealEffectType healType{};
  int arg = 0;
  float step = 0, duration = 0;
};
const RegisteredNode<AddDotHealNode> dotHeal("AddDotHealNode");

// Healing and shields -------------------------------------------------------------------------------

class AddHealNode final : public TargetsNode {
 public:
  void Act(UnitLogic& unit) override {
    // Both ways end in the same parameter, so buffValue is written as the finished rate: 0.25 in
    // the graph equals 250000 in the skill.
    AddHeal(Targets(), &unit, shieldType, isFixedValue ? buffValue : SkillRate(effectArg, Kind::HEAL));
  }
  template <class V>
  void Fields(V& v) {
    TargetsNode::Fields(v);
    v("shieldType", shieldType); v("isFixedValue", isFixedValue); v("buffValue", buffValue); v("effectArg", effectArg);
  }

 private:
  HealEffectType shieldType{};
  bool isFixedValue = false;
  float buffValue = 0;
  int effectArg = 0;
};
const RegisteredNode<AddHealNode> heal("AddHealNode");

class AddHpShieldNode final : public TargetsNode {
 public:
  // The size comes from the skill's HEAL numbers, in parts per million, so a shield's effectArg
  // must name an entry of that kind; otherwise the rate is 0.
  void Act(UnitLogic&) override { AddHpShield(Targets(), SkillRate(effectArg, Kind::HEAL), time); }
  template <class V> void Fields(V& v) { TargetsNode::Fields(v); v("time", time); v("effectArg", effectArg); }

 private:
  float time = 0;
  int effectArg = 0;
};
const RegisteredNode<AddHpShieldNode> hpShield("AddHpShieldNode");

class DeleteHpShieldNode final : public TargetsNode {
 public:
  // Looks its rate up just as AddHpShieldNode does, so the same effectArg in the same skill takes
  // away the rate that was given.
  void Act(UnitLogic&) override { RemoveHpShield(Targets(), SkillRate(effectArg, Kind::HEAL)); }
  template <class V> void Fields(V& v) { TargetsNode::Fields(v); v("effectArg", effectArg); }

 private:
  int effectArg = 0;
};
const RegisteredNode<DeleteHpShieldNode> deleteHpShield("DeleteHpShieldNode");

// What the two shields below share: a reduce rate and a time. It isn't registered, so graphs can't
// name it, and a subclass has to pass its visitor through this Fields to get these settings.
class ReducingShieldNode : public TargetsNode {
 public:
  template <class V>
  void Fields(V& v) {
    TargetsNode::Fields(v);
    v("reduceRate", reduceRate);
    v("unlimitTime", unlimitTime);
    v("duration", duration);
  }

 protected:
  // duration counts only once unlimitTime is off, so subclasses should take the time from here and
  // not from the members.
  float Seconds() const { return unlimitTime ? Unlimited : duration; }
  float reduceRate = 0;

 private:
  bool unlimitTime = true;
  float duration = 1;
};
class AddDotShieldNode final : public ReducingShieldNode {
 public:
  void Act(UnitLogic&) override {
    // The size is a rate from the skill here, while AddShilldNode takes a plain number from the
    // graph.
    AddDotShieldObject(Targets(), SkillRate(effectArg, Kind::HEAL), reduceRate, Seconds());
  }
  template <class V> void Fields(V& v) { ReducingShieldNode::Fields(v); v("effectArg", effectArg); }

 private:
  int effectArg = 0;
};
const RegisteredNode<AddDotShieldNode> dotShield("AddDotShieldNode");

class AddShilldNode final : public ReducingShieldNode {
 public:
  void Act(UnitLogic&) override { AddShieldObject(Targets(), shieldValue, reduceRate, Seconds()); }
  template <class V> void Fields(V& v) { ReducingShieldNode::Fields(v); v("shieldValue", shieldValue); }

 private:
  int shieldValue = 0;
};
const RegisteredNode<AddShilldNode> shield("AddShilldNode");

// Others --------------------------------------------------------------------------------------------

class AddUtilityInfoNode final : public TargetsNode {
 public:
  // One roll decides for all targets together, and they aren't even looked up when it fails. The
  // comparison is strict: with a ratio of 30, a roll of 29 passes and 30 doesn't.
  void Act(UnitLogic& unit) override { if (unit.owner->GetRandom100() < utill.ratio) Affect(Targets()); }
  template <class V> void Fields(V& v) { TargetsNode::Fields(v); v("utill", utill); }

 private:
  // Uses value1 alone; value2 has no effect in this node.
  void Affect(const UnitList& all) {
    using enum EUNIT_EFFECT_TYPE;
    int value = utill.value1;
    switch (utill.effectType) {
      case REMOVE_BUFF: return RemoveBuff(all, value);
      case REMOVE_NEGETIVE_EFFECT: return RemoveDebuff(all, value);
      // The two types differ only in sign: a value1 of 5 is handed on as -5 here and as 5 for
      // DECREASE_SKILL_COOL_TIME. Graphs therefore write positive amounts for both.
      case INCREASE_SKILL_COOL_TIME: return AddSkillCoolTime(all, -value);
      case DECREASE_SKILL_COOL_TIME: return AddSkillCoolTime(all, value);
      case DECREASE_ULTIMATE_SKILL_COOL_TIME: return AddUltimateSkillCoolTime(all, value);
      // Types without a case of their own go along as an argument, so that AddSkillCoolTime can
      // tell them apart.
      default: return AddSkillCoolTime(all, value, utill.effectType);
    }
  }
  UtilityUnitEffect utill;
};
const RegisteredNode<AddUtilityInfoNode> utility("AddUtilityInfoNode");

// The string in With is the setting's name in the graph's text, and 100 is what counts when the
// text leaves it out.
const RegisteredNode<Does<[](auto& unit, int sp) { unit.owner->AddSP(sp); }, With<"addSP", int, 100>>> addSP(
    "AddSPNode");
const RegisteredNode<Does<[](auto& unit) { unit.owner->ClearSP(); }>> clearSP("ClearSPNode");
const RegisteredNode<Does<[](auto& unit, int sp) {
  // The list can have empty places, hence the check before TeamIndex. Each player of another team
  // loses the full amount, and graphs write it as a positive number: 100 becomes AddSP(-100).
  for (auto& side : unit.battleInfo->listPlayer) if (side && side->TeamIndex() != unit.Team()) side->AddSP(-sp);
}, With<"removeSP", int, 100>>> removeEnemySP("RemoveEnemySPNode");

// A price, not a hit: nobody notices it, and nothing stops it at 0.
class SetDeleteMyHpNode final : public ActNode {
 public:
  // The price is a share of the chosen stat, in parts per million: with 20000 full HP and a skill
  // number of 50000, the unit pays 20000 * 0.05 = 1000.
  void Act(UnitLogic& unit) override { unit.hp -= ToInt64(Base(unit) * SkillRate(effectArg, Kind::DAMAGE)); }
  template <class V> void Fields(V& v) { ActNode::Fields(v); v("hpCondition", hpCondition); v("effectArg", effectArg); }

 private:
  float Base(const UnitLogic& unit) const {
    switch (hpCondition) {
      case Define::EUNIT_COMPARE_STAT::ATK: return unit.numbers.GetAtk();
      case Define::EUNIT_COMPARE_STAT::CURRENT_HP: return float(unit.hp);
      case Define::EUNIT_COMPARE_STAT::MAX_HP: return float(unit.numbers.GetFullHp());
    }
    // A stat that isn't listed makes the price 0.
    return 0;
  }
  Define::EUNIT_COMPARE_STAT hpCondition = Define::EUNIT_COMPARE_STAT::MAX_HP;
  int effectArg = 0;
};
const RegisteredNode<SetDeleteMyHpNode> deleteMyHp("SetDeleteMyHpNode");

class PassiveEffectNode final : public WaitingNode {
 public:
  void Tick(float) override {
    // Leave follows in the same tick, so a later tick can't add the effect a second time. It is
    // called without a unit too, so the graph doesn't get stuck here.
    if (auto* unit = GetUnitLogicInfo()) unit->effects.AddPassiveEffect(effectType, value);
    Leave();
  }
  template <class V> void Fields(V& v) { WaitingNode::Fields(v); v("effectType", effectType); v("value", value); }

 private:
  EPASSIVE_EFFECT effectType{};
  float value = 0;
};
const RegisteredNode<PassiveEffectNode> passiveEffect("PassiveEffectNode");

}  // namespace
