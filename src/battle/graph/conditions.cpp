// Where a graph branches: questions about the unit, its side, its target and the battle.
#include "battle/graph/short.hpp"
#include "battle/mode.hpp"
#include "battle/unit/boss.hpp"
#include "battle/unit/operations.hpp"
#include "state/units/unit_catalogue.hpp"

namespace {

// What to do next -----------------------------------------------------------------------------------

// The skill that the player reserved, else the one that the unit prefers while it has somebody to fight.
class CheckUnitAttackNode final : public BaseNode {
 public:
  // Works in two steps: settle which skill is meant, then leave through that skill's port. Without
  // a unit, or with a skill that has no port, no move is made and the graph stays at this node.
  void OnEnter() override {
    BaseNode::OnEnter();
    auto* unit = GetUnitLogicInfo();
    if (!unit) return;
    auto skill = unit->skills.skillReserv;
    // A reserved normal attack leaves the choice to the unit: GetUseAbleSkillType replaces it. If
    // there is no target, the target is dead or no skill can be used, the way is outputFalse.
    // Other reservations skip this block, so they go ahead without a look at the target.
    if (skill == ESKILL_RESERVE_TYPE::NORMAL_ATTACK) {
      skill = unit->skills.GetUseAbleSkillType().skill;
      if (!unit->aggro.target || unit->aggro.target->IsDie() || skill == ESKILL_RESERVE_TYPE::NONE)
        return MoveNextNode(outputFalse);
    }
    // Has no port of its own: UseMetamorphosis takes over and this node makes no move.
    if (skill == ESKILL_RESERVE_TYPE::METAMORPHOSIS_SKILL) return unit->skills.UseMetamorphosis();
    if (auto* output = OutputOf(skill)) MoveNextNode(*output);
  }
  template <class V>
  void Fields(V& v) {
    v("outputTrue", outputTrue);
    v("outputActiveSkill1", outputActiveSkill1);
    v("outputActiveSkill2", outputActiveSkill2);
    v("outputUltimateSkill", outputUltimateSkill);
    v("outputFriendShipActiveSkill1", friendship[0]);
    v("outputFriendShipActiveSkill2", friendship[1]);
    v("outputFriendShipActiveSkill3", friendship[2]); v("outputFriendShipActiveSkill4", friendship[3]);
    v("outputFriendShipActiveSkill5", friendship[4]); v("outputFalse", outputFalse);
  }

 private:
  const OutPort* OutputOf(ESKILL_RESERVE_TYPE skill) const {
    switch (skill) {
      case ESKILL_RESERVE_TYPE::NORMAL_ATTACK: return &outputTrue;
      case ESKILL_RESERVE_TYPE::ACTIVE_SKILL1: return &outputActiveSkill1;
      case ESKILL_RESERVE_TYPE::ACTIVE_SKILL2: return &outputActiveSkill2;
      case ESKILL_RESERVE_TYPE::ULTIMATE_SKILL: return &outputUltimateSkill;
      default: break;
    }
    // A skill below FRIENDSHIP_ACTIVE_1 gives a negative difference, which turns into a huge
    // size_t, so the one comparison below rejects both ends. FRIENDSHIP_ACTIVE_1 itself gives 0
    // and friendship[0]. The enum has to keep the friendship skills in a row.
    auto place = std::size_t(int(skill) - int(ESKILL_RESERVE_TYPE::FRIENDSHIP_ACTIVE_1));
    return place < friendship.size() ? &friendship[place] : nullptr;  // NONE: it stays here until its state changes
  }
  OutPort outputTrue, outputActiveSkill1, outputActiveSkill2, outputUltimateSkill, outputFalse;
  // Fields names entries 0 to 4 one by one, so the size can't drop below five, and a longer array
  // needs more names there.
  std::array<OutPort, UnitSkills::Friendship> friendship;
};
const RegisteredNode<CheckUnitAttackNode> unitAttack("CheckUnitAttackNode");

class SeaFishAttackStateNode final : public BaseNode {
 public:
  // Turns the boss's next skill into a port by its distance from the first state of each group.
  // BOSS_ATTACK1 gives 0 and leaves through normalAttack[0]; BOSS_SPECIAL_ATTACK1 does the same in
  // specialAttack. What fits neither group goes to fail.
  void OnEnter() override {
    BaseNode::OnEnter();
    auto* boss = dynamic_cast<BossUnitLogic*>(GetUnitLogicInfo());
    // IDLE stands for "no boss" and reaches fail because it is expected to lie outside both groups
    // of five.
    auto skill = boss ? boss->GetUseableSkill() : EUNIT_STATE::IDLE;
    // Unsigned on purpose: a state before the first one wraps to a huge number and fails the size
    // test, with no separate test for negatives.
    auto place = [&](EUNIT_STATE first) { return std::size_t(int(skill) - int(first)); };
    if (auto normal = place(EUNIT_STATE::BOSS_ATTACK1); normal < normalAttack.size())
      MoveNextNode(normalAttack[normal]);
    else if (auto special = place(EUNIT_STATE::BOSS_SPECIAL_ATTACK1); special < specialAttack.size())
      MoveNextNode(specialAttack[special]);
    else MoveNextNode(fail);
  }
  template <class V>
  void Fields(V& v) {
    v("normalAttack", normalAttack[0]); v("normalAttack2", normalAttack[1]); v("normalAttack3", normalAttack[2]);
    v("normalAttack4", normalAttack[3]); v("normalAttack5", normalAttack[4]);
    v("specialAttack", specialAttack[0]); v("specialAttack2", specialAttack[1]); v("specialAttack3", specialAttack[2]);
    v("specialAttack4", specialAttack[3]); v("specialAttack5", specialAttack[4]); v("fail", fail);
  }

 private:
  std::array<OutPort, 5> normalAttack, specialAttack;
  OutPort fail;
};
const RegisteredNode<SeaFishAttackStateNode> bossAttack("SeaFishAttackStateNode");

class CheckUnitMoveNode final : public BaseNode {
 public:
  void OnEnter() override {
    BaseNode::OnEnter();
    auto* unit = GetUnitLogicInfo();
    // Searches first, so that the branch below judges the target chosen now and not one left from
    // an earlier visit.
    if (unit) unit->aggro.SearchAggroTarget();
    auto* target = unit ? unit->aggro.target.get() : nullptr;
    // Three ways out: outputEnd without a target, outputFalse when the target passes the position
    // check, outputTrue when it doesn't. The null test has to come first, since the check is given
    // the target.
    MoveNextNode(!target                                                         ? outputEnd
                 : UnitLogicExtension::CheckTargetInboundPosition(*unit, target) ? outputFalse
                                                                                 : outputTrue);
  }
  template <class V>
  void Fields(V& v) {
    v("outputTrue", outputTrue);
    v("outputFalse", outputFalse);
    v("outputEnd", outputEnd);
  }

 private:
  OutPort outputTrue, outputFalse, outputEnd;
};
const RegisteredNode<CheckUnitMoveNode> unitMove("CheckUnitMoveNode");

class CheckCustomMoveEvent final : public BaseNode {
 public:
  // Goes on when the unit's last move direction is practically zero, or when there is no unit.
  // Otherwise it sets the unit to IDLE and makes no move in the graph itself. The small limit
  // stands in for a test against exact zero, which rounding could spoil.
  void OnEnter() override {
    BaseNode::OnEnter();
    auto* unit = GetUnitLogicInfo();
    if (!unit || unit->place.prevMoveDirection.Length() < 1e-5f) MoveNextNode(outputTrue);
    else unit->SetState(EUNIT_STATE::IDLE);
  }
  template <class V> void Fields(V& v) { v("outputTrue", outputTrue); }

 private:
  OutPort outputTrue;
};
const RegisteredNode<CheckCustomMoveEvent> customMove("CheckCustomMoveEvent");

// The unit ------------------------------------------------------------------------------------------

const RegisteredNode<Asks<[](auto& unit) { return unit.skills.CheckSpMax(); }>> maxSP("CheckMaxSPNode");
// Asks whether metamorphosis is in use at the moment, not what is equipped; the next node looks at
// equipment.
const RegisteredNode<Asks<[](auto& unit) { return unit.skills.isUsingMetamorphosis; }>> ignitionWeapon(
    "CheckEquipIgnitionWeapon");
const RegisteredNode<Asks<[](auto& unit) { return unit.skills.isEquipUniqueIgnitionWeapon; }>> uniqueWeapon(
    "CheckEquipUniqueIgnitionWeapon");
const RegisteredNode<Asks<[](auto& unit) { return unit.skills.CheckUsingMetamorphosisSkill(); }>> specialSkill(
    "CheckUnitSpecialSkillNode");
// A unit whose owner is not a monster side gets a no, whatever its playEntryAnimation says. For a
// monster the answer is yes while that flag is unset.
const RegisteredNode<Asks<[](auto& unit) { return unit.owner->IsMonster && !unit.playEntryAnimation; }>> entryAnimation(
    "CheckUseEntryAnimationNode");

// From here on the questions carry settings. The lambda takes the unit first and then one
// parameter for each With, in the same order, so the two lists must be changed together.
const RegisteredNode<
    Asks<[](auto& unit, CcType type) { return unit.effects.CurrentCc() == type; }, With<"ccType", CcType>>>
    ccType("CheckCCTypeNode");
const RegisteredNode<
    Asks<[](auto& unit, EUNIT_STATE state) { return unit.state == state; }, With<"state", EUNIT_STATE>>>
    unitState("CheckUnitStateNode");
const RegisteredNode<Asks<[](auto& unit, UnitRegionType region) { return unit.GetUnitRegion() == region; },
                          With<"regionType", UnitRegionType>>>
    unitRegion("CheckUnitRegionNode");
// A minimum, not an exact match: a setting of 2 is met by awake 2 and by awake 3.
const RegisteredNode<
    Asks<[](auto& unit, int awake) { return unit.unitBaseData.awake >= awake; }, With<"awake", int, 1>>>
    awaken("CheckSkillAddEffectNode");
const RegisteredNode<Asks<[](auto& unit, int story) { return unit.unitBaseData.friendshipStoryClear >= story; },
                          With<"friendShipStoryClear", int, 1>>>
    friendshipStory("CheckSkillFriendShipAddEffectNode");
const RegisteredNode<
    Asks<[](auto& unit, int count) { return std::int64_t(unit.skills.ancientSkillUseCount) >= count; }, With<"count">>>
    ancientSkill("CheckAncientSkillUseCount");
// Strictly greater, unlike the minimum tests above: a shield ratio equal to the setting is a no,
// and a setting of 0 asks for some shield at all.
const RegisteredNode<
    Asks<[](auto& unit, int ratio) { return unit.effects.GetHpShieldRatio() > float(ratio); }, With<"ratio">>>
    hpShield("CheckHpShieldNode");

// GetHpRatio is a fraction, so 0.5 becomes 50 before it meets the setting. Both directions include
// equality: at exactly 50 percent a ratio of 50 is met either way. Any condition other than
// GREATER is read as "at most".
const RegisteredNode<Asks<[](auto& unit, Define::HP_CONDITION condition, int ratio) {
  float percent = unit.GetHpRatio() * 100;
  return condition == Define::HP_CONDITION::GREATER ? percent >= float(ratio) : percent <= float(ratio);
}, With<"condition", Define::HP_CONDITION>, With<"ratio">>> hp("CheckHpNode");

// Looks for a buff that serves as a mark: its type is SKILL_CONDITION_CHECK and its value holds a
// skill's ID. One match is enough, and an empty list is a no.
const RegisteredNode<Asks<[](auto& unit, int skillID) {
  return std::ranges::any_of(unit.effects.listBuff, [&](auto& buff) {
    return buff->buffType == EBUFF_TYPE::SKILL_CONDITION_CHECK && ToInt32(buff->buffValue) == skillID;
  });
},
                          With<"skillID">>>
    buffCondition("CheckBuffConditionNode");

// The setting stands on the left: "3 LOWER level" asks for level 3 or more.
const RegisteredNode<
    Asks<[](auto& unit, Define::ECOMPARE_TYPE compare, int wanted) {
      auto level = unit.unitBaseData.skillLevel;
      // With 3 wanted and a level of 5, LESS and LOWER say yes while EQUAL, GRATER and OVER say
      // no. GRATER thus sets an upper limit on the level.
      switch (compare) {
        case Define::ECOMPARE_TYPE::LESS: return wanted < level;
        case Define::ECOMPARE_TYPE::LOWER: return wanted <= level;
        case Define::ECOMPARE_TYPE::EQUAL: return wanted == level;
        case Define::ECOMPARE_TYPE::GRATER: return wanted >= level;
        case Define::ECOMPARE_TYPE::OVER: return wanted > level;
      }
      // Reached when the setting holds a value outside the five cases.
      return false;
    },
         With<"compareType", Define::ECOMPARE_TYPE, int(Define::ECOMPARE_TYPE::GRATER)>, With<"skillLevel">>>
    skillLevel("CheckSkillLevelCompareNode");

// Picks the counter that belongs to a state. Passives have one counter each, so theirs are added
// up, and an empty list gives 0. A state without a counter also gives 0, so a wanted count of 1 or
// more is not met for it.
std::uint64_t Uses(const UnitLogic& unit, EUNIT_STATE state) {
  switch (state) {
    case EUNIT_STATE::PASSIVE: {
      std::uint64_t sum = 0;
      for (auto& passive : unit.skills.passiveList) sum += passive->passiveSkillUseCount;
      return sum;
    }
    case EUNIT_STATE::NORMAL_ATTACK: return unit.skills.normalAttackUseCount;
    case EUNIT_STATE::ACTIVE_SKILL: return unit.skills.active[0].useCount;
    case EUNIT_STATE::ACTIVE_SKILL2: return unit.skills.active[1].useCount;
    case EUNIT_STATE::ULTIMATE_SKILL: return unit.skills.ultimate.useCount;
    case EUNIT_STATE::SPECIAL_NORMAL_ATTACK: return unit.skills.specialNormalAttackUseCount;
    default: return 0;
  }
}
// The cast keeps the comparison signed. Uses is unsigned, and without the cast a count of -1 would
// become the largest 64-bit number and fail, where now 0 >= -1 holds.
const RegisteredNode<
    Asks<[](auto& unit, EUNIT_STATE state, int count) { return std::int64_t(Uses(unit, state)) >= count; },
         With<"state", EUNIT_STATE>, With<"count">>>
    skillUses("CheckSkillUseCount");

class CheckLossHpNode final : public CheckNode {
 public:
  bool Check(UnitLogic& unit) override { return unit.GetHpLossRatio(lastCheckHP) <= ratio; }
  GraphValue GetValue() override { return ret; }
  // Has to name the same type that GetValue returns, so a change to the type of ret must be made
  // here too.
  std::size_t Gives() const override { return ValueKind<int>; }
  template <class V>
  void Fields(V& v) {
    CheckNode::Fields(v);
    v("ratio", ratio);
    v("lastCheckHP", lastCheckHP);
    v("ret", ret);
  }

 private:
  float ratio = 0, lastCheckHP = 0;
  int ret = 0;
};
const RegisteredNode<CheckLossHpNode> lossHp("CheckLossHpNode");

// Its target: without one the answer is no ----------------------------------------------------------

class TargetCheckNode : public CheckNode {
 public:
  // Pulls the target anew for each question and hands it to the two-argument Check, which
  // subclasses fill in. It is final so that the null test can't be bypassed: the subclasses get a
  // reference and needn't test it.
  bool Check(UnitLogic& unit) final {
    auto* other = Pull(target).get();
    return other && Check(unit, *other);
  }
  virtual bool Check(UnitLogic& unit, UnitLogic& other) = 0;
  template <class V> void Fields(V& v) { CheckNode::Fields(v); v("target", target); }

 private:
  InPort<UnitRef> target;
};

class CheckDistanceNode final : public TargetCheckNode {
 public:
  bool Check(UnitLogic& unit, UnitLogic& other) override {
    // Yes from the set distance outwards, measured over all axes: units at (0, 0, 0) and (3, 4, 0)
    // are 5 apart, so a setting of 5 is met. With the default of 0 any target will do.
    return (unit.Position() - other.Position()).Length() >= distance;
  }
  template <class V> void Fields(V& v) { TargetCheckNode::Fields(v); v("distance", distance); }

 private:
  float distance = 0;
};
const RegisteredNode<CheckDistanceNode> distance("CheckDistanceNode");

class CheckTargetHpNode final : public TargetCheckNode {
 public:
  // Yes when the target's health is at or below the setting in percent: at 0.25 it has 25, which
  // meets a ratio of 30.
  bool Check(UnitLogic&, UnitLogic& other) override { return ratio >= other.GetHpRatio() * 100; }
  template <class V> void Fields(V& v) { TargetCheckNode::Fields(v); v("ratio", ratio); }

 private:
  float ratio = 0;
};
const RegisteredNode<CheckTargetHpNode> targetHp("CheckTargetHpNode");

class CheckTargetBuffDebuffCCDotNode final : public TargetCheckNode {
 public:
  bool Check(UnitLogic&, UnitLogic& other) override {
    // The guard comes first, so a condition that names no effect is a no and MeetsCondition isn't
    // asked.
    return !AsksForNothing() && UnitLogicExtension::MeetsCondition(other, condition);
  }
  template <class V> void Fields(V& v) { TargetCheckNode::Fields(v); condition.Fields(v); }

 private:
  // Looks at the one field that goes with the chosen kind: for CC with cc at NONE the result is
  // true even if a buff is filled in. Kinds not listed have no such field here and are left to
  // MeetsCondition.
  bool AsksForNothing() const {
    switch (condition.conditionBuffType) {
      case Define::ESEARCH_CONDITION_BUFF_TYPE::BUFF: return condition.buff == EBUFF_TYPE::NONE;
      case Define::ESEARCH_CONDITION_BUFF_TYPE::DEBUFF: return condition.debuff == EDEBUFF_TYPE::NONE;
      case Define::ESEARCH_CONDITION_BUFF_TYPE::CC: return condition.cc == CcType::NONE;
      case Define::ESEARCH_CONDITION_BUFF_TYPE::DOT: return condition.dot == EDOT_DAMAGE_TYPE::NONE;
      default: return false;
    }
  }
  UnitLogicExtension::UnitCondition condition;
};
const RegisteredNode<CheckTargetBuffDebuffCCDotNode> targetCondition("CheckTargetBuffDebuffCCDotNode");

// The sides and the scene ---------------------------------------------------------------------------

template <class Match>
int CountIf(const DungeonPlayerInfo& side, Match&& match) {
  // Skips empty places in the list before calling match, so the callers' lambdas can take a
  // reference.
  return int(std::ranges::count_if(side.listUnit, [&](auto& unit) { return unit && match(*unit); }));
}

// One listed ID found on the unit's own side is enough. The test is whether GetUnitFromID finds
// something; IsDie isn't asked here, nor in the next node.
const RegisteredNode<Asks<[](auto& unit) {
  return std::ranges::any_of(DataManager::GetZubList(),
                             [&](auto id) { return unit.owner->GetUnitFromID(id) != nullptr; });
}>>
    aliveZub("CheckAliveZub");
const RegisteredNode<Asks<[](auto& unit, int id) { return unit.owner->GetUnitFromID(id) != nullptr; }, With<"unitId">>>
    partyUnit("CheckAlivePartyUnit");
const RegisteredNode<
    Asks<[](auto& unit, ECONTENT_TYPE content) { return unit.owner->GameData->Mode().content == content; },
         With<"contentType", ECONTENT_TYPE>>>
    contents("CheckContentsConditionNode");
// Counts the living units that stand outside the region and wants none. Of three living units with
// one elsewhere the count is 1, a no. The dead don't matter, so a side without living units gets a
// yes.
const RegisteredNode<Asks<[](auto& unit, UnitRegionType region) {
  return CountIf(*unit.owner, [&](auto& one) { return !one.IsDie() && one.GetUnitRegion() != region; }) == 0;
}, With<"regionType", UnitRegionType>>> partyRegion("CheckPartyRegionCondition");
// The asking unit must stand in the region itself. A count of -1 asks for no more than that and
// skips the counting. Otherwise the living units there are counted, the asking one included: a
// count of 2 means one companion if the unit is alive.
const RegisteredNode<Asks<[](auto& unit, UnitRegionType region, int count) {
  return unit.GetUnitRegion() == region && (count == -1 || CountIf(*unit.owner, [&](auto& one) {
                                                             return !one.IsDie() && one.GetUnitRegion() == region;
                                                           }) >= count);
},
                          With<"regionType", UnitRegionType>, With<"count">>>
    samePartyRegion("CheckSamePartyRegionCount");

class CheckEnemyCount final : public CountNode {
 public:
  // A missing other team counts as 0, the same as one without units. Count gives the number found
  // and Wanted the setting, both for CountNode to use.
  int Count(UnitLogic& unit) override {
    auto* enemy = unit.battleInfo->GetAnotherTeamPlayer();
    return enemy ? enemy->GetlistUnitCount() : 0;
  }
  int Wanted() const override { return enemyCount; }
  template <class V> void Fields(V& v) { CountNode::Fields(v); v("enemyCount", enemyCount); }

 private:
  int enemyCount = 0;
};
const RegisteredNode<CheckEnemyCount> enemyCount("CheckEnemyCount");

class CheckPartyRegionCount final : public CountNode {
 public:
  // A unit has to pass every filter to be counted. None as region or class leaves that filter
  // open, and dieCheck set to true drops the dead, who otherwise count.
  int Count(UnitLogic& unit) override {
    return CountIf(*unit.owner, [&](auto& one) {
      if (dieCheck && one.IsDie()) return false;
      auto row = DataManager::GetUnitInfo(one.UnitID());
      // A unit without a row in the data is left out even when classType is None. The test also
      // has to stand before row->classType is read.
      return row && (regionType == UnitRegionType::None || one.GetUnitRegion() == regionType) &&
             (classType == EUNIT_CLASS_TYPE::None || row->classType == classType);
    });
  }
  int Wanted() const override { return count; }
  template <class V>
  void Fields(V& v) {
    CountNode::Fields(v);
    v("regionType", regionType); v("classType", classType); v("count", count); v("dieCheck", dieCheck);
  }

 private:
  UnitRegionType regionType{};
  EUNIT_CLASS_TYPE classType{};
  int count = 0;
  bool dieCheck = false;
};
const RegisteredNode<CheckPartyRegionCount> partyRegionCount("CheckPartyRegionCount");

}  // namespace
