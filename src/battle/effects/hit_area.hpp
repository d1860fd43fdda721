#pragma once
// The hit area of a skill: a box or an oval on the ground that strikes whoever stands inside it, on
// its tick, until its time is over.
#include "battle/graph/info_nodes.hpp"
#include "engine/world/collider.hpp"

class ProjectileLogic final : public Component {
 public:
  Setting<ECOLLIDER_TYPE> colliderType{this, "colliderType"};
  UnitRef parentUnit;                        // who cast it
  SideRef owner;
  float duration = 0, currentTime = 0;       // of activity, after the delay
  float tick = 0;
  float currentDelayTime = 0, delayTime = 0;
  NodeRef<GetDamageInfoNode> damage;
  NodeRef<GetHealInfoNode> heal;
  NodeRef<GetUtilityInfoNode> utility;
  std::int32_t cur = 0;                      // hits made
  bool isUseBuff = false, isUseDebuff = false, isUseCC = false, isUseEffect = false, isUseDot = false;
  std::int32_t skillID = 0;
  EUNIT_STATE unitState{};                   // of the caster when it cast
  UnitList listTarget;                       // inside, by entry
  UnitList listEffectTarget;                 // hurt by the last hit

  void Init(UnitLogic& unit, std::int32_t skill, EUNIT_STATE state, float tickTime, float delay, float activeTime,
            NodeRef<GetDamageInfoNode> damageInfo, NodeRef<GetHealInfoNode> healInfo,
            NodeRef<GetUtilityInfoNode> utilityInfo);
  void FrameMove(float delta);
  float DelayRatio() const { return delayTime ? currentDelayTime / delayTime : 1; }

 private:
  void Awake() override;                     // listens to its collider
};
