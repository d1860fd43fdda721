// The phases of a boss.
#include "battle/graph/short.hpp"
#include "battle/rules.hpp"
#include "battle/unit/boss.hpp"

namespace {

// Steers a battle graph by its boss, or acts on that boss and goes on. One node reads the boss's
// phase and picks one of five ports by it. The others share a base that, on entering, runs one
// action on the boss, may then send a push message, and leaves through a single end port. A failed
// cast to BossUnitLogic means that the boss part is skipped.
class BossPhaseNode final : public BaseNode {
 public:
  void OnEnter() override {
    BaseNode::OnEnter();
    auto* boss = dynamic_cast<BossUnitLogic*>(GetUnitLogicInfo());
    // The phase is the index itself: phase 3 leaves through phases[3]. Zero, a negative phase, or
    // 5 and more fall back to phases[0], which keeps the index inside the array. A unit that is no
    // boss moves nowhere from here.
    if (boss) MoveNextNode(phases[boss->phase > 0 && boss->phase < 5 ? std::size_t(boss->phase) : 0]);
  }
  template <class V>
  void Fields(V& v) {
    v("phase0", phases[0]);
    v("phase1", phases[1]);
    v("phase2", phases[2]);
    v("phase3", phases[3]);
    v("phase4", phases[4]);
  }

 private:
  OutPort phases[5];
};
const RegisteredNode<BossPhaseNode> phase("BossPhaseNode");

// Subclasses put their work in Act and the base does the rest. Fields is a template and so can't
// be virtual: each subclass has to call BossNode::Fields itself, or its end port is not listed.
class BossNode : public BaseNode {
 public:
  void OnEnter() override {
    BaseNode::OnEnter();
    auto* unit = GetUnitLogicInfo();
    if (auto* boss = dynamic_cast<BossUnitLogic*>(unit)) Act(*boss);
    // Comes after Act, so the message follows the change it tells of. It doesn't need a boss, just
    // a unit whose owner leads to a BattleInfo.
    if (pushText != -1 && unit && unit->owner && unit->owner->GameData && unit->owner->GameData->BattleInfo)
      unit->owner->GameData->BattleInfo->notices.SendPushMessage(pushText);
    MoveNextNode(end);
  }
  template <class V> void Fields(V& v) { v("end", end); }

 protected:
  // Empty rather than pure, because BossPushMessageNode has nothing to do beyond the message.
  virtual void Act(BossUnitLogic&) {}
  int pushText = -1;                         // none

 private:
  OutPort end;
};

class BossPhaseUpNode final : public BossNode {
 public:
  template <class V> void Fields(V& v) { BossNode::Fields(v); v("phase", next); v("pushText", pushText); }

 private:
  void Act(BossUnitLogic& boss) override { boss.BossPhaseUp(next); }
  int next = 0;
};
const RegisteredNode<BossPhaseUpNode> phaseUp("BossPhaseUpNode");

class BossPushMessageNode final : public BossNode {
 public:
  template <class V> void Fields(V& v) { BossNode::Fields(v); v("pushText", pushText); }
};
const RegisteredNode<BossPushMessageNode> pushMessage("BossPushMessageNode");

class BossSkillLevelUpNode final : public BossNode {
 public:
  // Leaves pushText out, so it stays -1 and this node sends no message.
  template <class V> void Fields(V& v) { BossNode::Fields(v); v("skillLevel", skillLevel); }

 private:
  void Act(BossUnitLogic& boss) override { boss.BossSkillLevel(skillLevel); }
  int skillLevel = 0;
};
const RegisteredNode<BossSkillLevelUpNode> skillLevel("BossSkillLevelUpNode");

}  // namespace
