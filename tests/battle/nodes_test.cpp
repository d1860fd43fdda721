/*
 * Runs single nodes and short chains of them on two dummies that write down each hit, so the
 * numbers in the hits tell which node ran and with what. Run wraps the nodes in a graph whose
 * entry leads to the one named "start", binds it to the unit and starts it; tests of things that
 * take time then step the graph or the hit area themselves. Effects stay on the units from one Run
 * to the next, and several tests build on that.
 */
#include <nlohmann/json.hpp>

#include "arena.hpp"
#include "battle/effects/hit_area.hpp"
#include "battle/unit/operations.hpp"
#include "state/tables/indexes.hpp"

namespace {

// Notes what hits it.
struct Dummy final : UnitLogic {
  std::vector<float> hits;
  bool evades = false, breaks = false;
  HitResult TakeDamage(EDAMAGE_TYPE, EDAMAGE_BASE_TYPE, UnitLogic&, float rate, int, int) override {
    // Noted before anything else, so a blow that is evaded counts as an attempt, too.
    hits.push_back(rate);
    if (breaks) hp = 0;
    // Damage is a negative change. An evaded blow reports none, and a node behind it then doesn't
    // find this unit among those hit.
    return {.change = evades ? 0 : -rate, .isAvoid = evades};
  }
};
using Hits = std::vector<float>;

// Hands out one hit area.
struct Pools final : TestPools {
  Node* root = nullptr;
  // Kept so that the tests can step the area by hand.
  Handle<ProjectileLogic> area;
  Task<ProjectileLogic*> CreateCollider(ECOLLIDER_TYPE) override {
    area = &root->AddChild("area").Add<ProjectileLogic>();
    co_return area.get();
  }
  // A finished area is destroyed, not kept for another use.
  void PushCollider(ProjectileLogic& done) override { done.node().Destroy(); }
};

struct Nodes : Arena {
  Dummy& unit = Unit<Dummy>(us);
  Dummy& enemy = Unit<Dummy>(them, {3, 0, 0});
  Pools pools;
  // Belongs to the fixture, because tests go on stepping it after Run has returned.
  Ref<StateGraph> graph;

  Nodes() {
    pools.root = &root;
    // The enemy stands at 3, so at the start he is out of reach.
    unit.statSo.value.normalAttackRange = 1;
    unit.aggro.target = &enemy;
  }
  // The pools end with the fixture, so the managers must not go on pointing to them.
  ~Nodes() override { Managers::Set<BattlePools>(nullptr); }

  void Run(const std::string& nodes, EUNIT_STATE state = EUNIT_STATE::IDLE) {
    graph =
        StateGraph::Read(ReadJson(R"({"nodes": [{"type": "EntryNode", "output": "start"}, )" + nodes + "]}"), "test")
            ->Copy();
    graph->Init(unit, state);
    graph->ReStart();
    graph->FrameMove(0);                     // what it started ticks from here on
  }
};

}  // namespace

TEST_F(Nodes, EveryKindReadsBackWhatItWrites) {
  int kinds = 0;
  // Goes through the chain of registered types and makes a node of each with nothing set. The
  // first writing adds the defaults; read again, that text must come out the same.
  for (auto* type = NodeType::First(); type; type = type->next, ++kinds) {
    auto graph = StateGraph::Read(ReadJson(std::string(R"({"nodes": [{"type": ")") + type->name + "\"}]}"), type->name);
    auto text = graph->Write();
    EXPECT_EQ(StateGraph::Read(text, type->name)->Write(), text) << type->name;
  }
  // An empty chain would pass the loop without a single check.
  EXPECT_GT(kinds, 90);
}

TEST_F(Nodes, AUnitStrikesWhomItReachesAndWalksToOthers) {
  // The first node walks as long as the target is out of reach, and only its false output leads to
  // the blows.
  auto attack = [&] {
    Run(R"({"name": "start", "type": "ExecuteMoveUnitNode", "outputFalse": "strike"},
           {"name": "strike", "type": "ExecuteAttackEnemyNode", "isFixedValue": true, "damage": 2, "target": "enemy", "output": "again"},
           {"name": "again", "type": "ExecuteAttackEnemyNode", "isFixedValue": true, "damage": 5, "targets": "strike"},
           {"name": "enemy", "type": "GetAttackTargetNode"})");
  };
  attack();
  EXPECT_EQ(enemy.hits, Hits{});
  // At 0.9 he is within the reach of 1, and there is nothing left to walk.
  enemy.place.SetUnitPosition({0.9f, 0, 0});
  attack();
  EXPECT_EQ(enemy.hits, (Hits{2, 5}));       // the second strikes whom the first hit
  enemy.evades = true;
  attack();
  // The first blow is evaded, so it has hit nobody, and the second finds no targets.
  EXPECT_EQ(enemy.hits, (Hits{2, 5, 2}));
}

// Each output strikes with a number of its own.
TEST_F(Nodes, QuestionsLeadToTheirAnswers) {
  // Each answer is the damage of the node its output leads to, so these numbers must fit the
  // outputs built below.
  enum Answer { Yes = 1, No, More, Same, Less, Always };
  // Builds the node in question with six blows around it, of which only those it leads to are
  // struck. The kinds differ in their outputs: yes or no, a comparison in three ways, or for the
  // stack a comparison and a plain output as well.
  auto answers = [&](const std::string& type, const std::string& settings) {
    bool counts = type == "CheckEnemyCount";
    std::string outputs = counts ? R"("outputGrater": "3", "outputEquals": "4", "outputLower": "5")"
                                 : R"("outputTrue": "1", "outputFalse": "2")";
    if (type == "SkillStackNode")
      outputs = R"("outputGrater": "3", "outputEquals": "4", "outputLower": "5", "output": "6")";
    std::string nodes = R"({"name": "start", "type": ")" + type + "\", " + outputs + ", " + settings + "}";
    for (char place = '1'; place <= '6'; ++place)
      nodes += fmt::format(
          R"(, {{"name": "{0}", "type": "ExecuteAttackEnemyNode", "isFixedValue": true, "damage": {0}, "target": "enemy"}})",
          place);
    // The dummy keeps its hits from one question to the next, so they are thrown away first.
    enemy.hits.clear();
    Run(nodes + R"(, {"name": "enemy", "type": "GetAttackTargetNode"})");
    return enemy.hits;
  };
  auto is = [](auto... answer) { return Hits{float(answer)...}; };

  // Full life counts as GREATER than 100, so the border belongs to it.
  EXPECT_EQ(answers("CheckHpNode", R"("condition": "GREATER", "ratio": 100)"), is(Yes));
  // Now 500 of 1000. Half meets a ratio of 50 but not one of 51, and without a condition a full
  // enemy doesn't meet 99, so the default isn't GREATER.
  unit.hp = 500;
  EXPECT_EQ(answers("CheckHpNode", R"("condition": "GREATER", "ratio": 51)"), is(No));
  EXPECT_EQ(answers("CheckHpNode", R"("ratio": 50)"), is(Yes));
  EXPECT_EQ(answers("CheckTargetHpNode", R"("ratio": 99, "target": "enemy")"), is(No));
  // The enemy is exactly 3 away, and the border still counts.
  EXPECT_EQ(answers("CheckDistanceNode", R"("distance": 3, "target": "enemy")"), is(Yes));
  EXPECT_EQ(answers("CheckDistanceNode", R"("distance": 0)"), is(No));  // from nobody

  EXPECT_EQ(answers("CheckEnemyCount", R"("enemyCount": 1)"), is(Same));
  // One enemy is there and the setting says two: the answer tells how the real count stands to the
  // setting.
  EXPECT_EQ(answers("CheckEnemyCount", R"("enemyCount": 2)"), is(Less));
  unit.unitBaseData.regionType = UnitRegionType::Family;
  // One unit of the region is in the party, which is more than -1 and less than 2.
  EXPECT_EQ(answers("CheckSamePartyRegionCount", R"("regionType": "Family", "count": -1)"), is(Yes));
  EXPECT_EQ(answers("CheckSamePartyRegionCount", R"("regionType": "Family", "count": 2)"), is(No));
  EXPECT_EQ(answers("CheckPartyRegionCondition", R"("regionType": "VORN")"), is(No));

  unit.unitBaseData.skillLevel = 5;          // the setting stands on the left
  EXPECT_EQ(answers("CheckSkillLevelCompareNode", R"("skillLevel": 3)"), is(No));
  EXPECT_EQ(answers("CheckSkillLevelCompareNode", R"("skillLevel": 3, "compareType": "LESS")"), is(Yes));
  // The second active skill has been used twice and the first not at all.
  unit.skills.active[1].useCount = 2;
  EXPECT_EQ(answers("CheckSkillUseCount", R"("state": "ACTIVE_SKILL2", "count": 2)"), is(Yes));
  EXPECT_EQ(answers("CheckSkillUseCount", R"("state": "ACTIVE_SKILL", "count": 1)"), is(No));

  // The text begins with the value of conditionBuffType and may carry further fields after it.
  auto suffers = [&](const char* what) {
    return answers("CheckTargetBuffDebuffCCDotNode", R"("target": "enemy", "conditionBuffType": )" + std::string(what));
  };
  enemy.effects.SetDirectBuff({EBUFF_TYPE::DAMAGE_UP}, 1, Unlimited, nullptr, {}, {});
  EXPECT_EQ(suffers(R"("BUFF", "buff": "DAMAGE_UP")"), is(Yes));
  EXPECT_EQ(suffers(R"("BUFF")"), is(No));
  EXPECT_EQ(suffers(R"("BUFF_ANY")"), is(No));  // it never ends
  EXPECT_EQ(suffers(R"("CC_ANY")"), is(No));

  // The stack lives on the unit, since each question makes a new graph: 3 at first, 2 more, and 5
  // when asked. Only asking compares; the plain output is taken in all three.
  EXPECT_EQ(answers("SkillStackNode", R"("stack": "Init", "initSkillStack": "Frozen", "value1": 3)"), is(Always));
  EXPECT_EQ(answers("SkillStackNode", R"("stack": "Add", "initSkillStack": "Frozen", "value": 2)"), is(Always));
  EXPECT_EQ(answers("SkillStackNode", R"("stack": "Get", "initSkillStack": "Frozen", "stackCount": 5)"),
            is(Same, Always));

  unit.place.prevMoveDirection = {1, 0};
  unit.state = EUNIT_STATE::MOVE;
  // This node needs no output, as it works on the unit's own state.
  Run(R"({"name": "start", "type": "CheckCustomMoveEvent"})");
  EXPECT_EQ(unit.state, EUNIT_STATE::IDLE);
}

TEST_F(Nodes, EffectsTakeTheirNumbersFromTheSkill) {
  // The nodes find a row by its arg, and Lv1 is the number for skill level 1, which the unit is
  // given below.
  auto row = [](int arg, ESKILL_EFFECT_TYPE kind, std::int64_t number) {
    auto made = New<UnitSkillArgScript>();
    made->effectArg = arg;
    made->effectType = int(kind);
    made->Lv1 = number;
    return made;
  };
  using enum ESKILL_EFFECT_TYPE;
  // Rates are written in millionths: 250'000 is a quarter, 500'000 a half and 100'000 a tenth. The
  // fixed buffs count as they stand.
  unit.skills.listSkillArgScript = {
      UnitSkillInfo{.args = {row(1, DAMAGE, 250'000), row(2, HEAL, 500'000), row(3, FIXED, 30), row(4, BUFF_FIXED, 4),
                             row(5, DEBUFF_FIXED, 6), row(6, ACCOUNT_RATE, 100'000)}}};
  unit.unitBaseData.skillLevel = 1;
  unit.unitBaseData.level = 25;
  auto act = [&](const std::string& type, const std::string& settings) {
    Run(R"({"name": "start", "type": ")" + type + "\", " + settings +
        R"(}, {"name": "me", "type": "GetMyUnitLogicNode"}, {"name": "enemy", "type": "GetAttackTargetNode"})");
  };

  // Level 25 adds 2.5 to the 4, and of the 6.5 a 6 is left.
  act("AddBuffNode", R"("target": "me", "buffType": "ATK_UP_FIXED", "effectArg": 4, "accountArg": 6)");
  EXPECT_EQ(unit.buff.atkValueFixed, 6);     // 4 and a tenth of the level
  EXPECT_TRUE(unit.effects.listBuff[0]->IsInfiniteBuff());
  act("AddBuffNode",
      R"("target": "me", "buffType": "IGNORE_SELECTED_DEBUFF", "IgnoreDebuffType": "BLIND", "effectArg": 1, "unlimitTime": false, "time": 3)");
  EXPECT_EQ(unit.effects.listIgnoreDebuff, std::vector{EDEBUFF_TYPE::BLIND});
  EXPECT_EQ(unit.effects.listBuff[1]->buffTime, 3);
  act("AddDebuffNode",
      R"("target": "enemy", "debuffType": "DEF_DOWN_FIXED", "effectArg": 5, "unlimitTime": false, "duration": 2)");
  // The row holds a positive 6; a debuff enters it with the sign turned.
  EXPECT_EQ(enemy.buff.defValue, -6);

  // Half of the full 1000 becomes the shield. Deleting with the same row takes half of what the
  // shield has, not of the full life.
  act("AddHpShieldNode", R"("target": "me", "effectArg": 2, "time": 5)");
  EXPECT_EQ(unit.effects.hpShield->currentShield, 500);
  act("DeleteHpShieldNode", R"("target": "me", "effectArg": 2)");
  EXPECT_EQ(unit.effects.hpShield->currentShield, 250);
  act("AddDotHealNode", R"("target": "me", "healType": "Fixing", "arg": 3, "step": 1, "duration": 5)");
  // The row gives 30, and the heal holds a hundredth of it.
  EXPECT_FLOAT_EQ(unit.effects.listHeal.at(0)->damage, 0.3f);
  act("SetDeleteMyHpNode", R"("effectArg": 1)");
  EXPECT_EQ(unit.hp, 750);                   // its shield doesn't help
  // The first loss was a quarter of the full 1000. This one is a quarter of the 750 left, 187.5,
  // and 563 remain.
  act("SetDeleteMyHpNode", R"("effectArg": 1, "hpCondition": "CURRENT_HP")");
  EXPECT_EQ(unit.hp, 563);

  // With a ratio of 0 the removal doesn't come about. With 100 it does, but it ends only the buff
  // with a time limit and spares the endless one.
  act("AddUtilityInfoNode", R"("target": "me", "utill": {"effectType": "REMOVE_BUFF", "ratio": 0, "value1": 9})");
  EXPECT_FALSE(unit.effects.listBuff[1]->IsEnd());
  act("AddUtilityInfoNode", R"("target": "me", "utill": {"effectType": "REMOVE_BUFF", "ratio": 100, "value1": 9})");
  EXPECT_TRUE(unit.effects.listBuff[1]->IsEnd());
  EXPECT_FALSE(unit.effects.listBuff[0]->IsEnd());
}

TEST_F(Nodes, ASlideEndsAtItsGoal) {
  // The way of 2 takes 0.5 seconds, so the first quarter of a second brings the unit to 1. The way
  // back has a limit of 0 and is done in one step.
  Run(R"({"name": "start", "type": "ExecuteMoveUnitDistanceNode", "distance": [2, 1], "limitTime": 0.5, "output": "back"},
         {"name": "back", "type": "ExecuteMoveReturnUnitNode", "limitTime": 0})");
  // Set after the start, so the return goes to the place that holds when its turn comes.
  unit.place.turnBackPosition = {-1, 0, 0};
  graph->FrameMove(0.25f);
  EXPECT_NEAR(unit.X(), 1, 1e-4);
  graph->FrameMove(0.25f);
  EXPECT_NEAR(unit.X(), 2, 1e-4);
  graph->FrameMove(0.25f);
  EXPECT_NEAR(unit.X(), -1, 1e-4);
}

TEST_F(Nodes, AWaitCountsItsOwnStep) {
  Run(R"({"name": "start", "type": "WaitNode", "limitTime": 1, "output": "sp"}, {"name": "sp", "type": "SetAncientSkillUseCountPlus"})");
  for (int step = 1; step <= 5; ++step) {
    // This is asked before the step is made, so at 5 four steps of 0.25 have passed. That fills
    // the limit of 1, and the node goes on within that same step.
    EXPECT_EQ(unit.skills.ancientSkillUseCount, step > 4) << step;
    graph->FrameMove(0.25f);
  }
}

// The area appears in one step and strikes in a later one, when it knows who is inside.
TEST_F(Nodes, AHitAreaStrikesWhoStandsInside) {
  // Stands in the middle of the area, so only being hidden can spare him.
  auto& hidden = Unit<Dummy>(them, {2, 0, 0});
  auto& outside = Unit<Dummy>(them, {6, 0, 0});
  auto& second = Unit<Dummy>(them, {2, 0, 0.5f});
  hidden.isHide = true;
  // The area finds units by their spheres, so these have to be on.
  for (auto* one : {&unit, &enemy, &hidden, &outside, &second}) one->place.sphere->SetEnabled(true);
  Run(R"({"name": "start", "type": "ExecuteAttackAreaNode", "offset": [2, 0, 0], "size": [3, 3, 3], "tick": 0.1, "duration": 0.15, "damage": "damage"},
         {"name": "damage", "type": "GetDamageInfoNode", "isFixedValue": true, "damageRate": 6, "targetType": "N_OF_1"})");
  graph = {};                                // the area keeps what it needs
  ASSERT_TRUE(pools.area);
  EXPECT_EQ(us.addLogicObject.size(), 1u);
  // These frames let the area learn who is inside; after that it is stepped by hand.
  Loop::Frames(2, 0.02);
  for (int step = 0; step < 4; ++step) pools.area->FrameMove(0.05f);
  // The damage of 6 is shared by the two who are hit, 3 each. In 0.15 seconds with a tick of 0.1
  // the area strikes twice.
  EXPECT_EQ(enemy.hits, (Hits{3, 3}));
  EXPECT_EQ(second.hits, (Hits{3, 3}));
  EXPECT_EQ(hidden.hits.size() + outside.hits.size() + unit.hits.size(), 0u);
  // Its time is over, so it has asked the side to take it out.
  EXPECT_EQ(us.removeLogicObject.size(), 1u);
}

TEST_F(Nodes, WhatComesWithAHitGoesToThoseWhoSurviveIt) {
  auto& second = Unit<Dummy>(them, {2, 0, 0});
  auto& ally = Unit<Dummy>(us, {1, 0, 0});
  // Falls at the first hit, so the debuff that comes after it must pass him by.
  enemy.breaks = true;
  for (auto* one : {&enemy, &second, &ally}) one->place.sphere->SetEnabled(true);
  Run(R"({"name": "start", "type": "ExecuteAttackAreaNode", "offset": [2, 0, 0], "size": [3, 3, 3], "tick": 0.1, "duration": 0.15,
          "damage": "damage", "utility": "utility"},
         {"name": "damage", "type": "GetDamageInfoNode", "isFixedValue": true, "damageRate": 6},
         {"name": "utility", "type": "GetUtilityInfoNode", "isOnce": true,
          "isUseBuff": true, "listBuff": [{"buffType": "IMMOTAL", "ratio": 99}, {"buffType": "HIDE", "ratio": -1}, {"buffType": "IGNORE_CC", "ratio": 99}],
          "isUseDebuff": true, "listDebuff": [{"debuffType": "BLIND", "ratio": 99, "debuffArg": -1}]})");
  ASSERT_TRUE(pools.area);
  Loop::Frames(2, 0.02);
  for (int step = 0; step < 4; ++step) pools.area->FrameMove(0.05f);
  // Without a targetType nothing is shared, and each hit is the full 6.
  EXPECT_EQ(second.hits, (Hits{6, 6}));
  EXPECT_EQ(second.effects.listDebuff.size(), 1u);  // once, though it was hit twice
  EXPECT_EQ(enemy.effects.listDebuff.size(), 0u);
  // HIDE has a ratio of -1 and can't come about, so IGNORE_CC behind it isn't tried, and only
  // IMMOTAL is there.
  EXPECT_EQ(ally.effects.listBuff.size(), 1u);  // a chance that fails ends the list
}
