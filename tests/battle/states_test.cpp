/*
 * Drives units through their states and checks what each change brings with it: skill points,
 * cooldowns, buffs, targets, removal from the side and levels. The tests set fields by hand, call
 * SetState, FrameMove or one method of the unit, and read the result straight from the unit or its
 * side. One unit stands on each side, five apart, and no battle loop runs in between, so time
 * passes only where a test calls FrameMove.
 */
#include <nlohmann/json.hpp>

#include "arena.hpp"
#include "battle/graph/shapes.hpp"
#include "state/tables/indexes.hpp"

namespace {

struct GoneNode final : ActNode {  // a death that is over at once
  void Act(UnitLogic& unit) override { unit.SetState(EUNIT_STATE::DESTORY); }
};
// The name is what the graph below gives as "type"; without this registration the reader would not
// know the node.
const RegisteredNode<GoneNode> goneNode("GoneNode");

// MaxSP lies well above the 7 and 30 points expected below, so no cap can hide a wrong sum.
// DataManager::damage is static and keeps the value after the test.
struct States : Arena {
  UnitLogic &unit = Unit(us), &enemy = Unit(them, {5, 0, 0});
  States() { DataManager::damage.MaxSP = 1000; }
};

}  // namespace

TEST_F(States, ASkillPaysOnItsStartAndCoolsDownFromItsEnd) {
  unit.statSo.value.activeSkill[0].addSp = 7;
  unit.skills.skillReserv = ESKILL_RESERVE_TYPE::ACTIVE_SKILL1;
  // Each skill gets the same 9, so that the reset of the one that was used stands out from the
  // rest.
  for (auto& skill : unit.skills.active) skill.currentCoolTime = 9;
  unit.SetState(EUNIT_STATE::ACTIVE_SKILL);
  EXPECT_EQ(us.autoData.sp, 7);
  EXPECT_EQ(unit.skills.active[0].useCount, 1u);
  EXPECT_EQ(unit.skills.skillReserv, ESKILL_RESERVE_TYPE::NORMAL_ATTACK);
  EXPECT_EQ(unit.skills.active[0].currentCoolTime, 9);
  // Leaving the skill state is what starts the cooldown: the used skill falls from 9 to 0, its
  // neighbour keeps 9.
  unit.SetState(EUNIT_STATE::IDLE);
  EXPECT_EQ(unit.skills.active[0].currentCoolTime, 0);
  EXPECT_EQ(unit.skills.active[1].currentCoolTime, 9);
  EXPECT_TRUE(unit.place.sphere->Enabled());
}

TEST_F(States, NothingLeadsOutOfDeath) {
  unit.SetState(EUNIT_STATE::DIE);
  unit.SetState(EUNIT_STATE::IDLE);
  // The direct way is refused as well; from DIE the step to DESTORY is still open.
  unit.SetChangeStateDirect(EUNIT_STATE::IDLE);
  EXPECT_EQ(unit.state, EUNIT_STATE::DIE);
  unit.SetState(EUNIT_STATE::DESTORY);
  EXPECT_EQ(unit.state, EUNIT_STATE::DESTORY);

  // The death graph leads from its entry to GoneNode, which calls SetState while SetState(DIE) is
  // still at work. The inner change must win, so the unit is in DESTORY when the outer call
  // returns.
  enemy.deathGraph = StateGraph::Read(
      ReadJson(R"({"nodes": [{"type": "EntryNode", "output": "gone"}, {"name": "gone", "type": "GoneNode"}]})"),
      "death");
  enemy.SetState(EUNIT_STATE::DIE);
  EXPECT_EQ(enemy.state, EUNIT_STATE::DESTORY);
}

TEST_F(States, EveryThirdSkillStrengthens) {
  unit.stat.after_skill_3_damage_up_5_sec = 250'000;
  unit.stat.after_skill_6_increase_weapon_skill = 30;
  for (int use = 1; use <= 6; ++use) {
    // The two skills take turns, so the uses are counted over both, and each call is a real change
    // of state. The third use gives the buff and the sixth refreshes it.
    unit.SetState(use % 2 ? EUNIT_STATE::ACTIVE_SKILL : EUNIT_STATE::ACTIVE_SKILL2);
    EXPECT_EQ(unit.effects.listBuff.size(), use < 3 ? 0u : 1u) << use;  // refreshed, not doubled
  }
  // The stat is in ten-thousandths of a percent: 250'000 becomes 25. The 30 points of the next
  // line are the sixth-use stat, paid once.
  EXPECT_EQ(unit.effects.listBuff[0]->buffValue, 25);
  EXPECT_EQ(us.autoData.sp, 30);
}

TEST_F(States, ADeathOnTheFieldStrengthensItsWitnesses) {
  // The witness must hold this buff before the death. It stays at index 0, and the death of a unit
  // of the other side adds the stack behind it.
  enemy.effects.SetDirectBuff({EBUFF_TYPE::Death_Conditon_ATK_UP}, 3, 10, &enemy, EUNIT_STATE::PASSIVE,
                              EBUFF_CONDITION::NORMAL);
  unit.SetState(EUNIT_STATE::DIE);
  ASSERT_EQ(enemy.effects.listBuff.size(), 2u);
  EXPECT_EQ(enemy.effects.listBuff[1]->buffType, EBUFF_TYPE::STACK_PHYSICAL_DAMAGE_UP);
}

TEST_F(States, TheSameBuffOfTheSameSkillIsRefreshed) {
  auto give = [&](UnitLogic* giver, int subKey) {
    unit.effects.TakeBuff({EBUFF_TYPE::DAMAGE_UP, subKey}, 5, 2, giver, EUNIT_STATE::ACTIVE_SKILL,
                          EBUFF_CONDITION::NORMAL);
  };
  give(&enemy, 1);
  give(&enemy, 1);
  EXPECT_EQ(unit.effects.listBuff.size(), 1u);
  // Another sub key or another giver makes a buff of its own: one entry from the first two calls,
  // one for key 2 and two without a giver make 4.
  give(&enemy, 2);
  give(nullptr, 1);
  give(nullptr, 1);  // nobody's buffs stand for themselves
  EXPECT_EQ(unit.effects.listBuff.size(), 4u);
  unit.effects.SetDirectDebuff(&enemy, EDEBUFF_TYPE::IMMUNE_BUFF_AND_REMOVE, 1, 9, EUNIT_STATE::ACTIVE_SKILL);
  // Counted after the debuff lands, since that may itself take buffs away; what is tested is that
  // a new one finds no room.
  auto before = unit.effects.listBuff.size();
  give(&enemy, 3);
  EXPECT_EQ(unit.effects.listBuff.size(), before);
}

TEST_F(States, ATargetIsHeldUntilItDiesOrHides) {
  unit.initial = true;
  unit.movement = std::make_unique<UnitLogicDecoy>();
  unit.statSo.value.explorationReleaseRange = 10;
  enemy.statSo.value.aggroRate = 3;
  unit.aggro.SearchAggroTarget();
  EXPECT_EQ(unit.aggro.target.get(), &enemy);
  EXPECT_EQ(unit.aggro.amount, 12);
  // Nearer than the held target, 1 against 5, and yet a new search does not switch to it.
  auto& nearer = Unit(them, {1, 0, 0});
  unit.aggro.SearchAggroTarget();
  EXPECT_EQ(unit.aggro.target.get(), &enemy);
  enemy.isHide = true;
  // The frame lets go of the hidden target; the search that follows may then choose the nearer
  // one.
  unit.FrameMove(0.02f, {}, false);
  EXPECT_FALSE(unit.aggro.target);
  unit.aggro.SearchAggroTarget();
  EXPECT_EQ(unit.aggro.target.get(), &nearer);

  // While the taunt holds, asking for another target ends at the taunter, even though it is still
  // hidden.
  unit.effects.crowdControlInfo = new CrowdControl(CcType::TAUNT, &enemy, 5);
  unit.aggro.SetAggroTarget(&nearer);
  EXPECT_EQ(unit.aggro.target.get(), &enemy);
}

TEST_F(States, AUnitWithoutHitPointsOrTimeLeavesTheBattle) {
  unit.movement = std::make_unique<UnitLogicDecoy>();
  unit.initial = true;
  unit.lifeTime = 0.03f;
  // Of 0.03 seconds the first step leaves 0.01 and the second uses up the rest. The unit then
  // counts as dead at once, but leaves listUnit one frame later, and its log entry outlives it.
  us.FrameMove(0.02f, false);
  EXPECT_EQ(unit.state, EUNIT_STATE::IDLE);
  us.FrameMove(0.02f, false);
  EXPECT_EQ(unit.state, EUNIT_STATE::DESTORY);
  EXPECT_EQ(us.dieCount, 1);
  us.FrameMove(0.02f, false);
  EXPECT_TRUE(us.listUnit.empty());
  EXPECT_EQ(us.GetLog().size(), 1u);
}

TEST_F(States, LevelsLieBetweenTheRowsOfTheTable) {
  auto row = [](int level, int atk, int def) {
    auto made = New<DamageCalcLevelScript>();
    made->Lv = level;
    made->Atk = atk;
    made->Def = def;
    return made;
  };
  Tables().DamageCalcLevel.Replace(List<Ref<DamageCalcLevelScript>>{row(1, 100, 10), row(2, 200, 20), row(3, 400, 20)});
  // Between two rows the level goes up evenly: 150 lies halfway from 100 to 200 and gives 1.5, 300
  // halfway from 200 to 400 and gives 2.5. Below the first row it stays 1, above the last 3.
  for (auto [atk, level] : {std::pair(0, 1.f), {100, 1.f}, {150, 1.5f}, {300, 2.5f}, {400, 3.f}, {9999, 3.f}}) {
    unit.stat.atk = atk;
    unit.stat.def = 20;
    unit.LevelUp(5);
    EXPECT_FLOAT_EQ(unit.attackLevel, level) << atk;
    // Rows 2 and 3 both have a defence of 20; the higher level counts.
    EXPECT_FLOAT_EQ(unit.defLevel, 3);
  }
}
