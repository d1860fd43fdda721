// The way through a graph: waits, changes of state and target, counters.
#include "battle/graph/short.hpp"
#include "battle/rules.hpp"
#include "battle/unit/boss.hpp"

namespace {

class WaitNode final : public WaitingNode {
 public:
  // Adds up the steps and leaves on the first one that reaches the limit: with a limit of 1 and
  // steps of 0.4 that is the third, at 1.2. What goes over isn't passed on to the next node. A
  // limit of 0 is reached even by a step of 0.
  void Tick(float delta) override { if ((currentTime += delta) >= limitTime) Leave(); }
  template <class V> void Fields(V& v) { WaitingNode::Fields(v); v("limitTime", limitTime); }

 private:
  float limitTime = 1;
};
const RegisteredNode<WaitNode> wait("WaitNode");

// A boss stays here until its state changes.
class WaitSpecialSkillNode final : public WaitingNode {
 public:
  // The cast gives null for any other unit and also when there is no unit, so both go on at the
  // first tick.
  void Tick(float) override { if (!dynamic_cast<BossUnitLogic*>(GetUnitLogicInfo())) Leave(); }
};
const RegisteredNode<WaitSpecialSkillNode> waitSpecialSkill("WaitSpecialSkillNode");

// Leads nowhere: another graph takes over with the next step.
class SetUnitStateNode final : public BaseNode {
 public:
  void OnEnter() override {
    BaseNode::OnEnter();
    // No MoveNextNode follows, so nothing placed after this node in a graph would be entered.
    if (auto* unit = GetUnitLogicInfo()) unit->SetState(state);
  }
  template <class V> void Fields(V& v) { v("state", state); }

 private:
  EUNIT_STATE state{};
};
const RegisteredNode<SetUnitStateNode> unitState("SetUnitStateNode");

class SetAggroTargetNode final : public CheckNode {
 public:
  bool Check(UnitLogic& unit) override {
    // A living target is kept, and the aggroTarget port isn't asked at all.
    if (prevAggroTargetAliveCheck && unit.aggro.target && !unit.aggro.target->IsDie()) return true;
    // The answer may be empty, and then null is passed on. The result is read back from the unit,
    // so the branch follows the target it really has afterwards.
    unit.aggro.SetAggroTarget(Pull(aggroTarget).get());
    return bool(unit.aggro.target);
  }
  template <class V>
  void Fields(V& v) {
    CheckNode::Fields(v);
    v("aggroTarget", aggroTarget);
    v("prevAggroTargetAliveCheck", prevAggroTargetAliveCheck);
  }

 private:
  InPort<UnitRef> aggroTarget;
  bool prevAggroTargetAliveCheck = false;
};
const RegisteredNode<SetAggroTargetNode> aggroTarget("SetAggroTargetNode");

class SkillStackNode final : public BaseNode {
 public:
  void OnEnter() override {
    BaseNode::OnEnter();
    if (auto* unit = GetUnitLogicInfo()) {
      // Init and Add take their numbers from different settings, value1 and value, and the last
      // argument tells SetSkillStack which of the two it is.
      if (stack == Define::StackNodeType::Init) unit->stat.SetSkillStack(initSkillStack, value1, true);
      if (stack == Define::StackNodeType::Add) unit->stat.SetSkillStack(initSkillStack, value, false);
      if (stack == Define::StackNodeType::Get) {
        int count = unit->stat.GetSkillStack(initSkillStack);
        // Compares the unit's count with stackCount: a count of 3 against 2 takes outputGrater, 2
        // against 2 outputEquals. The general output is entered after it, as with the other two
        // types.
        MoveNextNode(count == stackCount ? outputEquals : count > stackCount ? outputGrater : outputLower);
      }
    }
    MoveNextNode(output);
  }
  template <class V>
  void Fields(V& v) {
    v("stack", stack);
    v("initSkillStack", initSkillStack);
    v("value", value);
    v("value1", value1);
    v("stackCount", stackCount);
    v("output", output);
    v("outputGrater", outputGrater);
    v("outputEquals", outputEquals);
    v("outputLower", outputLower);
  }

 private:
  Define::StackNodeType stack{};
  Define::SkillStack initSkillStack{};
  int value = 0, value1 = 0, stackCount = 0;
  OutPort output, outputGrater, outputEquals, outputLower;
};
const RegisteredNode<SkillStackNode> skillStack("SkillStackNode");

const RegisteredNode<
    Does<[](auto& unit, EUNIT_STATE state) { unit.skills.ClearUseCount(state); }, With<"state", EUNIT_STATE>>>
    clearUses("ClearSkillUseCount");
const RegisteredNode<Does<[](auto& unit) { ++unit.skills.ancientSkillUseCount; }>> ancientSkill(
    "SetAncientSkillUseCountPlus");

class ChangeSkillCooldownNode final : public BaseNode {
 public:
  void OnEnter() override {
    BaseNode::OnEnter();
    // Only a boss has cooldowns to change here; for other units the node just passes on to its
    // end.
    if (auto* boss = dynamic_cast<BossUnitLogic*>(GetUnitLogicInfo())) boss->ChangeCooldown(state, time);
    MoveNextNode(end);
  }
  template <class V> void Fields(V& v) { v("state", state); v("time", time); v("end", end); }

 private:
  EUNIT_STATE state = EUNIT_STATE::DESTORY;
  float time = 10;
  OutPort end;
};
const RegisteredNode<ChangeSkillCooldownNode> skillCooldown("ChangeSkillCooldownNode");

const RegisteredNode<PassiveNode> passive("PassiveNode");

// Does nothing when the graph runs. Its Fields still matter: they keep the reader from reporting
// the texts as unknown and let the writer save them again.
class CommentNode final : public BaseNode {  // for those who write graphs
 public:
  template <class V> void Fields(V& v) { v("comment", comment); v("comment1", comment1); }

 private:
  std::string comment, comment1;
};
const RegisteredNode<CommentNode> comment("CommentNode");

}  // namespace
