/*
 * Holds bundles of settings that another node takes through a single input. An info node does
 * nothing when entered; asked for its value, it answers with a reference to itself, and the asker
 * reads the members directly. Those with a particle port pull it first, so the particle is in
 * place by the time the reference arrives. The small structs are entries of the utility node and
 * have Fields of their own, so they are read and written like nodes.
 */
#pragma once
// Settings that strikes and hit areas take as a whole: a graph names one of these nodes as their
// damage, heal, particle or utility.
#include "battle/graph/state_graph.hpp"
#include "engine/audio/clip.hpp"

class InfoNode : public BaseNode {
 public:
  // A reference, not a copy: it also holds the graph, so the settings stay valid for a holder that
  // outlives the unit's current state.
  GraphValue GetValue() override { return NodeRef<BaseNode>(this); }
  // This kind is the same for every info node, so it can't tell a heal from a damage. That comes
  // out in Pull, whose cast leaves the port empty when the class is wrong.
  std::size_t Gives() const override { return ValueKind<NodeRef<BaseNode>>; }
};

class GetParticleInfoNode final : public InfoNode {
 public:
  Define::EPARTICLE_TYPE particleType{};
  Define::FlipParamType _flipParamType = Define::FlipParamType::RotationFlip;
  Define::RelativeLayerType relativeLayer{};
  Vec2 offset;
  bool overlayParticle = false, lookAtCamera = true;
  bool isDelay = false;
  float delay = 0;
  bool isControlDuration = false;
  float duration = 1;
  std::string assetBundle, objectName;
  // The strings are the keys in the graph's text. Renaming one leaves existing graphs with the
  // default for that setting.
  template <class V>
  void Fields(V& v) {
    v("particleType", particleType);
    v("_flipParamType", _flipParamType);
    v("relativeLayer", relativeLayer);
    v("offset", offset);
    v("overlayParticle", overlayParticle); v("lookAtCamera", lookAtCamera); v("isDelay", isDelay); v("delay", delay);
    v("isControlDuration", isControlDuration);
    v("duration", duration);
    v("assetBundle", assetBundle);
    v("objectName", objectName);
  }
};
using ParticleInput = InPort<NodeRef<GetParticleInfoNode>>;

class GetDamageInfoNode final : public InfoNode {
 public:
  EDAMAGE_BASE_TYPE damageInfo{};
  Define::ETARGET_TYPE targetType{};
  EDAMAGE_TYPE damageType{};
  std::int32_t shieldDamage = 0;
  // Chooses between the next two: damageRate as it stands, or the skill's number under effectArg.
  // A damageRate of 1.5 equals 1500000 in the skill.
  bool isFixedValue = false;
  float damageRate = 0;
  std::int32_t effectArg = 0;
  bool AttackerReaction = true, DefenseReaction = true;
  float cameraShakeTime = 0.2f;
  // Empty when nothing is connected or when the connected node isn't a GetParticleInfoNode, so
  // test it before use.
  ParticleInput damageParticle;
  Ref<AudioClip> damageSound;
  float GetDamage() const;
  GraphValue GetValue() override;            // asks for its particle first
  template <class V>
  void Fields(V& v) {
    v("damageInfo", damageInfo);
    v("targetType", targetType);
    v("damageType", damageType);
    v("shieldDamage", shieldDamage);
    v("isFixedValue", isFixedValue);
    v("damageRate", damageRate);
    v("effectArg", effectArg);
    v("AttackerReaction", AttackerReaction);
    v("DefenseReaction", DefenseReaction);
    v("cameraShakeTime", cameraShakeTime);
    v("damageParticle", damageParticle);
    v("damageSound", damageSound);
  }
};

class GetHealInfoNode final : public InfoNode {
 public:
  HealEffectType healType{};
  bool isFixedValue = false;
  // Counts only with isFixedValue, and is in the same unit as the rate that GetHealValue otherwise
  // gets from the skill.
  float buffValue = 0;
  std::int32_t effectArg = 0;
  ParticleInput healParticle;
  float GetHealValue() const;
  GraphValue GetValue() override;
  template <class V>
  void Fields(V& v) {
    v("healType", healType);
    v("isFixedValue", isFixedValue);
    v("buffValue", buffValue);
    v("effectArg", effectArg);
    v("healParticle", healParticle);
  }
};

// One buff of the utility node's list. It has no time of its own, since buffTime and
// isUnlimitBuffTime stand beside the list.
struct UtilityBuffInfo {
  EBUFF_TYPE buffType{};
  std::int32_t ratio = 0, buffArg = 0, accountArg = 0;
  template <class V>
  void Fields(V& v) {
    v("buffType", buffType);
    v("ratio", ratio);
    v("buffArg", buffArg);
    v("accountArg", accountArg);
  }
};
struct UtilityDebuffInfo {
  EDEBUFF_TYPE debuffType{};
  std::int32_t ratio = 0, debuffArg = 0, accountArg = 0;
  template <class V>
  void Fields(V& v) {
    v("debuffType", debuffType);
    v("ratio", ratio);
    v("debuffArg", debuffArg);
    v("accountArg", accountArg);
  }
};
struct UtilityCrowdControl {
  CcType ccType{};
  std::int32_t ratio = 0;
  Vec2 movement;
  CC_KNOCKBACK_DIRECTION knockDirection{};
  float duration = 0;
  template <class V> void Fields(V& v) {
    v("ccType", ccType);
    v("ratio", ratio);
    v("movement", movement);
    v("knockDirection", knockDirection);
    v("duration", duration);
  }
};
// Carries its own duration, as crowd control does, unlike the entries for buffs and debuffs.
struct UtilityDotDamage {
  EDOT_DAMAGE_TYPE dotType{};
  std::int32_t ratio = 0, arg = 0;
  float duration = 0;
  template <class V>
  void Fields(V& v) {
    v("dotType", dotType);
    v("ratio", ratio);
    v("arg", arg);
    v("duration", duration);
  }
};
// Serves twice: as an entry in the utility node's list and as the whole setting of
// AddUtilityInfoNode, so a change to its Fields affects the text of both.
struct UtilityUnitEffect {
  EUNIT_EFFECT_TYPE effectType{};
  std::int32_t ratio = 0, value1 = 0;
  float value2 = 0;
  template <class V>
  void Fields(V& v) {
    v("effectType", effectType);
    v("ratio", ratio);
    v("value1", value1);
    v("value2", value2);
  }
};

class GetUtilityInfoNode final : public InfoNode {
 public:
  bool isOnce = false;
  bool isUseBuff = false, isUnlimitBuffTime = false;
  float buffTime = 0.1f;
  // The double braces make a list with one default entry, whose ratio is 0; a single pair would
  // make it empty.
  std::vector<UtilityBuffInfo> listBuff = {{}};
  bool isUseDebuff = false, isUnlimitDebuffTime = false;
  float debuffTime = 0.1f;
  std::vector<UtilityDebuffInfo> listDebuff = {{}};
  bool isUseCC = false;
  UtilityCrowdControl ccType;
  bool isUseDot = false;
  UtilityDotDamage dot;
  bool isUseUnitEffect = false;
  std::vector<UtilityUnitEffect> listUnitEffect = {{}};
  ParticleInput damageParticle;
  GraphValue GetValue() override;
  template <class V>
  void Fields(V& v) {
    v("isOnce", isOnce);
    v("isUseBuff", isUseBuff);
    v("isUnlimitBuffTime", isUnlimitBuffTime);
    v("buffTime", buffTime);
    v("listBuff", listBuff);
    v("isUseDebuff", isUseDebuff);
    v("isUnlimitDebuffTime", isUnlimitDebuffTime);
    v("debuffTime", debuffTime);
    v("listDebuff", listDebuff);
    v("isUseCC", isUseCC); v("ccType", ccType); v("isUseDot", isUseDot); v("dot", dot);
    v("isUseUnitEffect", isUseUnitEffect); v("listUnitEffect", listUnitEffect); v("damageParticle", damageParticle);
  }
};
