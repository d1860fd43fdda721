// What a unit does: it strikes, walks, comes back, revives and summons.
#include "battle/graph/short.hpp"
#include "battle/unit/operations.hpp"

namespace {

using namespace UnitLogicExtension;

// Strikes -------------------------------------------------------------------------------------------

class ExecuteAttackEnemyNode final : public TargetsNode {
 public:
  void Act(UnitLogic& unit) override {
    damageTarget.clear();
    // A fixed value is used as it is, otherwise the rate comes from the skill's argument. The
    // bonus is a share on top: 100 with a bonus of 0.3 becomes 130.
    float rate = isFixedValue ? damage : SkillRate(effectArg, ESKILL_EFFECT_TYPE::DAMAGE);
    rate += rate * Bonus(unit);
    TakeDamage(Targets(), damageType, damageInfo, unit, rate, &damageTarget);
    // Loops over a copy, so that it stays valid if a reaction to the hit changes damageTarget.
    for (auto& hit : UnitList(damageTarget)) {
      if (!hit) continue;
      hit->looks.Blood();
      if (shieldDamage > 0) hit->effects.ShieldDamage(unit, shieldDamage);
    }
  }
  GraphValue GetValue() override { return damageTarget; }  // whom it hit
  std::size_t Gives() const override { return ValueKind<UnitList>; }
  template <class V>
  void Fields(V& v) {
    TargetsNode::Fields(v);
    v("damageInfo", damageInfo);
    v("damageType", damageType);
    v("shieldDamage", shieldDamage);
    v("isFixedValue", isFixedValue);
    v("damage", damage);
    v("effectArg", effectArg);
    v("DefenseReaction", DefenseReaction);
    v("cameraShakeTime", cameraShakeTime);
  }

 private:
  // Returns a share, 0 for normal attacks. It sums fewer bonuses than Hit::DamageUp does for
  // areas, and the two are separate, so a change in one doesn't reach the other.
  float Bonus(const UnitLogic& unit) const {
    switch (GetStateType()) {
      case EUNIT_STATE::ACTIVE_SKILL: case EUNIT_STATE::ACTIVE_SKILL2: case EUNIT_STATE::ULTIMATE_SKILL:
        return Extension::PPMToFloat(unit.stat.skillDamageUp);
      case EUNIT_STATE::SPECIAL_NORMAL_ATTACK:
        return Extension::PPMToFloat(unit.stat.metamorphosisNormalAttackDamageUp) +
               unit.numbers.GetSpecialNormalAttackDamageUp();
      default: return 0;
    }
  }
  EDAMAGE_BASE_TYPE damageInfo{};
  EDAMAGE_TYPE damageType{};
  int shieldDamage = 0;
  bool isFixedValue = false;
  float damage = 0;
  int effectArg = 0;
  bool DefenseReaction = true;               // these two have no effect here
  float cameraShakeTime = 0.2f;
  UnitList damageTarget;
};
const RegisteredNode<ExecuteAttackEnemyNode> attackEnemy("ExecuteAttackEnemyNode");

// Base of the nodes that open a hit area: it holds the area's settings and ports, while a subclass
// picks the place and the move time in Act and calls Open.
class AttackAreaNode : public ActNode {
 public:
  template <class V>
  void Fields(V& v) {
    ActNode::Fields(v);
    v("colliderType", colliderType);
    v("size", size);
    v("delayTime", delayTime);
    v("tick", tick);
    v("duration", duration);
    v("areaParticle", areaParticle); v("damage", damage); v("heal", heal); v("utility", utility);
  }

 protected:
  void Open(UnitLogic& unit, Vec3 position, float moveTime) {
    AddMoveAreaDamage(unit, {.skillID = GetSkillID(),
                             .unitState = GetStateType(),
                             .position = position,
                             .moveTime = moveTime,
                             .colliderType = colliderType,
                             .size = size,
                             .tick = tick,
                             .delayTime = delayTime,
                             .duration = duration,
                             .damage = Pull(damage),
                             .heal = Pull(heal),
                             .areaParticle = Pull(areaParticle),
                             .utility = Pull(utility)});
  }

 private:
  ECOLLIDER_TYPE colliderType{};
  Vec3 size;
  // For a ProjectileLogic these defaults mean a single hit: the first step strikes, and the
  // activity ends at 0.1, long before the next tick at 1.
  float delayTime = 0, tick = 1, duration = 0.1f;
  InPort<NodeRef<GetParticleInfoNode>> areaParticle;
  InPort<NodeRef<GetDamageInfoNode>> damage;
  InPort<NodeRef<GetHealInfoNode>> heal;
  InPort<NodeRef<GetUtilityInfoNode>> utility;
};

class ExecuteAttackAreaNode final : public AttackAreaNode {
 public:
  void Act(UnitLogic& unit) override {
    // A custom position is taken as given, without offset or mirroring; otherwise the offset
    // starts at the unit, and only its x is mirrored.
    Open(unit, isCustomPosition ? Pull(customPosition) : unit.Position() + Vec3{Mirrored(offset.x), offset.y, offset.z},
         moveTime);
  }
  template <class V>
  void Fields(V& v) {
    AttackAreaNode::Fields(v);
    v("isCustomPosition", isCustomPosition);
    v("offset", offset);
    v("customPosition", customPosition);
    v("moveTime", moveTime);
  }

 private:
  bool isCustomPosition = false;
  Vec3 offset;
  InPort<Vec3> customPosition;
  float moveTime = Unlimited;
};
const RegisteredNode<ExecuteAttackAreaNode> attackArea("ExecuteAttackAreaNode");

class ExecuteAttackTargetNode final : public AttackAreaNode {
 public:
  // Passes on where the target stands now, not the target itself; without a target no area opens.
  void Act(UnitLogic& unit) override { if (auto& target = Pull(targetUnit)) Open(unit, target->Position(), Unlimited); }
  template <class V> void Fields(V& v) { AttackAreaNode::Fields(v); v("targetUnit", targetUnit); }

 private:
  InPort<UnitRef> targetUnit;
};
const RegisteredNode<ExecuteAttackTargetNode> attackTarget("ExecuteAttackTargetNode");

// Moves ---------------------------------------------------------------------------------------------

const RegisteredNode<Asks<[](auto& unit) {
  auto* target = unit.aggro.target.get();
  // False when there is no living target as well as when it is already in reach, so the answer
  // alone doesn't tell which; a move is ordered only with true.
  bool far = target && !target->IsDie() && !CheckTargetInboundPosition(unit, target);
  if (far) unit.place.MoveUnit(target);
  return far;
}>>
    moveUnit("ExecuteMoveUnitNode");

class ExecuteModeFollowTargetMoveNode final : public WaitingNode {
 public:
  void Tick(float delta) override {
    auto* unit = GetUnitLogicInfo();
    auto* to = Pull(target).get();
    // When the unit or the target is gone, way is zero, left comes out as -stopDistance and the
    // node leaves in this step.
    Vec3 way = unit && to ? to->Position() - unit->Position() : Vec3();
    float left = way.Length() - stopDistance;
    if (left <= 0 || currentTime >= limitTime) return Leave();
    // Width and depth have their own speeds, and height is left out: direction (0.6, 0, 0.8),
    // distance (5, 2) and delta 0.1 give a step of (0.3, 0, 0.16).
    Vec3 direction = way.Normalized(), step = Vec3{direction.x * distance.x, 0, direction.z * distance.y} * delta;
    // Cuts a step that would carry the unit too close: 1.5 away along x with stopDistance 0.1,
    // left is 1.4, and a step of 2 becomes 1.4.
    if (step.Length() > left || (way - step).Length() < stopDistance) step = step.Normalized() * left;
    unit->place.MoveDistance({step.x, step.z});
    currentTime += delta;
  }
  template <class V>
  void Fields(V& v) {
    WaitingNode::Fields(v);
    v("target", target); v("distance", distance); v("limitTime", limitTime); v("stopDistance", stopDistance);
  }

 private:
  InPort<UnitRef> target;
  Vec2 distance;                             // a second
  float limitTime = 1, stopDistance = 0.1f;
};
const RegisteredNode<ExecuteModeFollowTargetMoveNode> followTarget("ExecuteModeFollowTargetMoveNode");

// Slides to a place along a curve.
class CurveMoveNode : public WaitingNode {
 public:
  void OnEnter() override {
    if (auto* unit = GetUnitLogicInfo()) {
      // Start and goal are fixed on entry, so the slide doesn't follow anything that moves
      // afterwards.
      src = unit->Position();
      desc = Goal(*unit);
    }
    WaitingNode::OnEnter();
  }
  void Tick(float delta) override {
    auto* unit = GetUnitLogicInfo();
    // Looks at the time before this step, so the node leaves one step after the clock has reached
    // the limit. A limitTime of 0 or less lands at once, whatever LandsOnGoal says, which also
    // avoids dividing by it below.
    bool arrives = currentTime >= limitTime, lands = arrives && (LandsOnGoal() || limitTime <= 0);
    currentTime += delta;
    // The curve's value is the share of the way, 0.5 being halfway. Clamp01 keeps the unit between
    // src and desc even where a curve overshoots.
    if (unit)
      unit->place.TeleportUnit(nullptr, lands ? desc : Lerp(src, desc, Clamp01(curve.At(currentTime / limitTime))),
                               unit->looks.IsLeft());
    if (arrives) Leave();
  }
  virtual Vec3 Goal(const UnitLogic& unit) const = 0;
  virtual bool LandsOnGoal() const { return true; }  // else it ends where the curve does, which may lead back
  template <class V> void Fields(V& v) { WaitingNode::Fields(v); v("curve", curve); v("limitTime", limitTime); }

 private:
  Curve curve{{{0, 0}, {1, 1}}};
  float limitTime = 1;
  Vec3 src, desc;
};

class ExecuteMoveReturnUnitNode final : public CurveMoveNode {
  // Leads to the place that the SaveTurnbackPosition node below stores, so a graph that wants its
  // own place runs that node first.
  Vec3 Goal(const UnitLogic& unit) const override { return unit.place.turnBackPosition; }
};
const RegisteredNode<ExecuteMoveReturnUnitNode> moveReturn("ExecuteMoveReturnUnitNode");

template <bool landsOnGoal>
class MoveDistanceNode final : public CurveMoveNode {
 public:
  Vec3 Goal(const UnitLogic& unit) const override {
    return unit.Position() + Vec3{Mirrored(distance.x), 0, distance.y};
  }
  bool LandsOnGoal() const override { return landsOnGoal; }
  template <class V> void Fields(V& v) { CurveMoveNode::Fields(v); v("distance", distance); }

 private:
  Vec2 distance;
};
const RegisteredNode<MoveDistanceNode<false>> moveDistance("ExecuteMoveUnitDistanceNode");
const RegisteredNode<MoveDistanceNode<true>> moveDistanceNew("ExecuteMoveUnitDistanceNode_New");

class SetUnitTeleportNode final : public ActNode {
 public:
  void Act(UnitLogic& unit) override {
    auto* to = Pull(target).get();
    if (!to) return;
    float x = to->looks.IsLeft() ? -pos.x : pos.x;
    // The last argument is the facing, true for left. With lookAtTarget, x = 2 gives true, towards
    // a target on the left, and x = -2 gives false; without it both turn round. The target's own
    // facing has already decided the sign of x.
    unit.place.TeleportUnit(to, {x, pos.y, pos.z}, lookAtTarget == (x >= 0));
  }
  template <class V>
  void Fields(V& v) {
    ActNode::Fields(v);
    v("target", target);
    v("pos", pos);
    v("lookAtTarget", lookAtTarget);
  }

 private:
  InPort<UnitRef> target;
  Vec3 pos;
  bool lookAtTarget = false;
};
const RegisteredNode<SetUnitTeleportNode> teleport("SetUnitTeleportNode");

const RegisteredNode<Does<[](auto& unit) { unit.place.turnBackPosition = unit.Position(); }>> saveTurnback(
    "SaveTurnbackPosition");

// Life and death ------------------------------------------------------------------------------------

class ExecuteReviveUnitNode final : public ActNode {
 public:
  void Act(UnitLogic&) override {
    // A copy, because Entry runs inside the loop and might change the list behind the port.
    for (auto& one : UnitList(Pull(targets))) {
      if (!one) continue;
      one->node().SetActive(true);
      // The tuple holds copies, taken before Entry and written back after it, so the logs of the
      // fight outlast the revival.
      std::tuple done(one->damageLog, one->defenseLog, one->healLog);
      one->Entry({});                        // with full hit points
      std::tie(one->damageLog, one->defenseLog, one->healLog) = done;
      // Has to follow Entry, which would overwrite it. life is a percentage: 30 with 2000 full hit
      // points gives 600.
      one->hp = one->numbers.GetFullHp() * life / 100;
    }
  }
  template <class V> void Fields(V& v) { ActNode::Fields(v); v("life", life); v("targets", targets); }

 private:
  int life = 0;
  InPort<UnitList> targets;
};
const RegisteredNode<ExecuteReviveUnitNode> revive("ExecuteReviveUnitNode");

class ExecuteDeadUnitNode final : public ActNode {
 public:
  void Act(UnitLogic&) override {
    // Sets the hit points directly, without TakeDamage, so no damage type, bonus or attacker comes
    // into it.
    for (auto& one : Pull(targets))
      if (one) one->hp = 0;
  }
  template <class V> void Fields(V& v) { ActNode::Fields(v); v("targets", targets); }

 private:
  InPort<UnitList> targets;
};
const RegisteredNode<ExecuteDeadUnitNode> dead("ExecuteDeadUnitNode");

class ExecuteSummonObject final : public ActNode {
 public:
  void Act(UnitLogic& unit) override {
    // The offset is not mirrored here, unlike that of ExecuteAttackAreaNode, and its y is a depth
    // on the ground.
    SummonUnit(unit, unit.Position() + Vec3{offset.x, 0, offset.y}, playType, prefabName, lifeTime);
  }
  template <class V>
  void Fields(V& v) {
    ActNode::Fields(v);
    v("offset", offset);
    v("playType", playType);
    v("lifeTime", lifeTime);
    v("prefabName", prefabName);
  }

 private:
  Vec2 offset;
  UnitPlayType playType{};
  int lifeTime = 1;
  std::string prefabName;
};
const RegisteredNode<ExecuteSummonObject> summon("ExecuteSummonObject");

class ExecuteSummonObject2 final : public ActNode {
 public:
  // Finds the place as ExecuteSummonObject does, but names the unit by its ID and passes neither a
  // play type nor a lifetime.
  void Act(UnitLogic& unit) override { SummonUnit2(unit, unit.Position() + Vec3{offset.x, 0, offset.y}, unitID); }
  template <class V> void Fields(V& v) { ActNode::Fields(v); v("offset", offset); v("unitID", unitID); }

 private:
  Vec2 offset;
  int unitID = 0;
};
const RegisteredNode<ExecuteSummonObject2> summon2("ExecuteSummonObject2");

}  // namespace
