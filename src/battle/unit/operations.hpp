#pragma once
// What graphs and hit areas do with units: find them, judge them, and bring effects upon them.
//
// Lists come back in the order of what was searched. An effect on several asks each of them in turn;
// whether it lands is up to the unit.
#include "battle/graph/info_nodes.hpp"
#include "battle/rules.hpp"

namespace UnitLogicExtension {

using Sides = std::vector<SideRef>;

// search.cpp ----------------------------------------------------------------------------------------
UnitList GetMyTeam(const UnitLogic& unit, const UnitList& candidates);
UnitList GetOtherTeam(const UnitLogic& unit, const UnitList& candidates);  // those who can be seen
UnitList GetCheckAliveStateUnits(const Sides& sides);    // no decoys in either
UnitList GetCheckDieStateUnits(const Sides& sides);
FoundUnits SearchUnitAround(const UnitLogic& unit, float distance);
FoundUnits SearchUnitRectRange(const UnitLogic& unit, float length, Vec3 position);

UnitList CheckTargetCompareHpState(const UnitLogic& unit, const UnitList& all, Define::TargetCompareHPState state);
UnitLogic* CompareUnitPosition(const UnitLogic& unit, const UnitList& all, Define::TargetPositionState state);
UnitLogic* CompareUnitClassType(const UnitLogic& unit, const UnitList& all, EUNIT_CLASS_TYPE type);  // the nearest one
UnitLogic* CompareUnitElementType(const UnitLogic& unit, const UnitList& all, EUNIT_ELEMENT_TYPE type);
UnitLogic* CompareUnitRegionType(const UnitLogic& unit, const UnitList& all, UnitRegionType type);
UnitList CompareUnitsClassType(const UnitList& all, EUNIT_CLASS_TYPE type);
UnitList CompareUnitsElementType(const UnitList& all, EUNIT_ELEMENT_TYPE type);
UnitList CompareUnitsRegionType(const UnitList& all, UnitRegionType type);
UnitLogic* CompareUnitStatType(const UnitList& all, Define::EUNIT_COMPARE_STAT stat, bool highest);
UnitLogic* CompareUnitRateConditionType(const UnitList& all, Define::EUNIT_COMPARE_STAT_PER rate, bool highest);
UnitList CompareUnitsFriendShip(const UnitList& all, std::int32_t zubUnitID, bool isAll);

struct UnitCondition {                       // what somebody is under; only the member that belongs to the kind counts
  Define::ESEARCH_CONDITION_BUFF_TYPE conditionBuffType{};
  EBUFF_TYPE buff{};
  EDEBUFF_TYPE debuff{};
  CcType cc{};
  EDOT_DAMAGE_TYPE dot{};
  template <class V>
  void Fields(V& v) {
    v("conditionBuffType", conditionBuffType);
    v("buff", buff);
    v("debuff", debuff);
    v("cc", cc);
    v("dot", dot);
  }
};
bool MeetsCondition(const UnitLogic& unit, const UnitCondition& condition);
// Of all units, also the dead and the hidden ones
UnitList GetCheckUnits(const UnitLogic& unit, const Sides& sides, const UnitCondition& condition, bool isTeam);

bool CompareSkillTargetType(const UnitLogic& unit, ESKILL_TARGET_TYPE type, std::int32_t value);
// The target stands within reach of the skill that the unit would use now.
bool CheckTargetInboundPosition(const UnitLogic& unit, const UnitLogic* target);

// apply.cpp -----------------------------------------------------------------------------------------
void AddCcObject(const UnitList& targets, UnitLogic* caster, CcType type, float duration, const CrowdControlAim& aim);
void AddShieldObject(const UnitList& targets, std::int32_t amount, float reduceRate, float duration);
void AddDotShieldObject(const UnitList& targets, float shareOfHp, float reduceRate, float duration);
void TakeBuff(const UnitList& targets, EBUFF_TYPE type, float value, float duration, UnitLogic* giver,
              EUNIT_STATE giverState);
void TakeDeBuff(const UnitList& targets, UnitLogic* applier, EDEBUFF_TYPE type, float value, float duration,
                EUNIT_STATE applierState);
void RemoveBuff(const UnitList& targets, int count);
void RemoveDebuff(const UnitList& targets, int count);
void AddHpShield(const UnitList& targets, float shareOfHp, float seconds);
void RemoveHpShield(const UnitList& targets, float share);
float AddHeal(const UnitList& targets, UnitLogic* healer, HealEffectType type, float rate);
void AddDotDamage(const UnitList& targets, UnitLogic* applier, EDOT_DAMAGE_TYPE type, float rate, float duration,
                  float step);
void AddDotHeal(const UnitList& targets, UnitLogic* healer, HealEffectType type, float rate, float duration,
                float step);
// Those who didn't evade are added to `hit`.
float TakeDamage(const UnitList& targets, EDAMAGE_TYPE type, EDAMAGE_BASE_TYPE base, UnitLogic& attacker, float rate,
                 UnitList* hit = nullptr);
void ShieldDamage(const UnitList& targets, UnitLogic& attacker, std::int64_t damage, UnitList* hit = nullptr);
void AddSkillCoolTime(UnitLogic* target, int seconds);   // nearer to being ready
void AddSkillCoolTime(const UnitList& targets, int seconds);
void AddSkillCoolTime(UnitLogic* target, int seconds, EUNIT_EFFECT_TYPE skill);
void AddSkillCoolTime(const UnitList& targets, int seconds, EUNIT_EFFECT_TYPE skill);
void AddUltimateSkillCoolTime(UnitLogic* target, int seconds);
void AddUltimateSkillCoolTime(const UnitList& targets, int seconds);

// battle/presentation/effects.cpp: what is seen in the scene, now or when it is loaded ---------------
struct ParticleLook {
  std::string path, assetName;               // bundle and asset
  bool isLeft = false;
  bool overlay = false;
  Vec3 offset;                               // its x turns over with isLeft
  bool isAutoRelease = true;
  float delay = 0;
  std::optional<float> duration;             // 5 s
  bool lookAtCamera = false;
  Define::RelativeLayerType relativeLayer{};
  Define::FlipParamType flipType = Define::FlipParamType::RotationFlip;
  std::optional<float> speed;                // 1
};
ParticleLook LookOf(const GetParticleInfoNode& info, bool isLeft);
void AddParticleTarget(UnitLogic& unit, ParticleLook look);  // on the unit
void AddParticleObject(UnitLogic& unit, ParticleLook look);  // where it stands
void AddParticleScene(UnitLogic& unit, ParticleLook look);
void AddParticleAt(Vec3 position, ParticleLook look);        // anywhere, and nobody's
void AddParticleFixPos(ParticleLook look);                   // on the screen
void AddAttackAreaEffect(UnitLogic& unit, Vec3 position, ECOLLIDER_TYPE shape, Vec3 size, float duration);
void AddAttackAreaEffect(UnitLogic& unit, Vec3 position, float coneDistance, float coneAngle, float duration);

// spawn.cpp -----------------------------------------------------------------------------------------
struct AttackArea {
  std::int32_t skillID = 0;
  EUNIT_STATE unitState{};
  Vec3 position;
  float moveTime = Unlimited;                // its effect flies there from the unit
  ECOLLIDER_TYPE colliderType{};
  Vec3 size;
  float tick = 1, delayTime = 0, duration = 0.1f;
  NodeRef<GetDamageInfoNode> damage;
  NodeRef<GetHealInfoNode> heal;
  NodeRef<GetParticleInfoNode> areaParticle;
  NodeRef<GetUtilityInfoNode> utility;
};
void AddAreaEffect(UnitLogic& unit, ProjectileLogic& collider, const AttackArea& area);  // as long as it hits
void AddMoveAreaDamage(UnitLogic& unit, AttackArea area);
void SummonUnit(UnitLogic& owner, Vec3 position, UnitPlayType playType, std::string prefabName, std::int32_t lifeTime);
inline void SummonUnit2(UnitLogic&, Vec3, std::int32_t) {}

inline void SetGameSpeed(float speed) { Clock::SetScale(speed); }

}  // namespace UnitLogicExtension
