#include <nlohmann/json.hpp>

#include "arena.hpp"
#include "battle/effects/hit_area.hpp"
#include "battle/unit/operations.hpp"

namespace {

// Notes what hits it.
struct Dummy final : UnitLogic {
  std::vector<float> hits;
  bool evades = false, breaks = false;
  HitResult TakeDamage(EDAMAGE_TYPE, EDAMAGE_BASE_TYPE, UnitLogic&, float rate, int, int) override {
    hits.push_back(rate);
    if (breaks) hp = 0;
    return {.change = evades ? 0 : -rate, .isAvoid = evades};
  }
};
using Hits = std::vector<float>;

// Hands out one hit area.
struct Pools final : TestPools {
  Node* root = nullptr;
  Handle<ProjectileLogic> area;
  Task<ProjectileLogic*> CreateCollider(ECOLLIDER_TYPE) override {
    area = &root->AddChild("area").Add<ProjectileLogic>();
    co_return area.get();
  }
  void PushCollider(ProjectileLogic& done) override { done.node().Destroy(); }
};

struct Nodes : Arena {
  Dummy& unit = Unit<Dummy>(us);
  Dummy& enemy = Unit<Dummy>(them, {3, 0, 0});
  Pools pools;
  Ref<StateGraph> graph;

  Nodes() {
    pools.root = &root;
    unit.statSo.value.normalAttackRange = 1;
    unit.aggroTarget = &enemy;
  }
  ~Nodes() override { Managers::Set<BattlePools>(nullptr); }

  void Run(const std::string& nodes, EUNIT_STATE state = EUNIT_STATE::IDLE) {
    graph = StateGraph::Read(ReadJson(R"({"nodes": [{"type": "EntryNode", "output": "start"}, )" + nodes + "]}"), "test")->Copy();
    graph->Init(unit, state);
    graph->ReStart();
    graph->FrameMove(0);                     // what it started ticks from here on
  }
};

}  // namespace

TEST_F(Nodes, EveryKindReadsBackWhatItWrites) {
  int kinds = 0;
  for (auto* type = NodeType::First(); type; type = type->next, ++kinds) {
    auto graph = StateGraph::Read(ReadJson(std::string(R"({"nodes": [{"type": ")") + type->name + "\"}]}"), type->name);
    auto text = graph->Write();
    EXPECT_EQ(StateGraph::Read(text, type->name)->Write(), text) << type->name;
  }
  EXPECT_GT(kinds, 90);
}

TEST_F(Nodes, AUnitStrikesWhomItReachesAndWalksToOthers) {
  auto attack = [&] {
    Run(R"({"name": "start", "type": "ExecuteMoveUnitNode", "outputFalse": "strike"},
           {"name": "strike", "type": "ExecuteAttackEnemyNode", "isFixedValue": true, "damage": 2, "target": "enemy", "output": "again"},
           {"name": "again", "type": "ExecuteAttackEnemyNode", "isFixedValue": true, "damage": 5, "targets": "strike"},
           {"name": "enemy", "type": "GetAttackTargetNode"})");
  };
  attack();
  EXPECT_EQ(enemy.hits, Hits{});
  enemy.SetUnitPosition({0.9f, 0, 0});
  attack();
  EXPECT_EQ(enemy.hits, (Hits{2, 5}));       // the second strikes whom the first hit
  enemy.evades = true;
  attack();
  EXPECT_EQ(enemy.hits, (Hits{2, 5, 2}));
}

TEST_F(Nodes, ASlideEndsAtItsGoal) {
  Run(R"({"name": "start", "type": "ExecuteMoveUnitDistanceNode", "distance": [2, 1], "limitTime": 0.5, "output": "back"},
         {"name": "back", "type": "ExecuteMoveReturnUnitNode", "limitTime": 0})");
  unit.turnBackPosition = {-1, 0, 0};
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
    EXPECT_EQ(unit.ancientSkillUseCount, step > 4) << step;
    graph->FrameMove(0.25f);
  }
}

// The area appears in one step and strikes in a later one, when it knows who is inside.
TEST_F(Nodes, AHitAreaStrikesWhoStandsInside) {
  auto& hidden = Unit<Dummy>(them, {2, 0, 0});
  auto& outside = Unit<Dummy>(them, {6, 0, 0});
  auto& second = Unit<Dummy>(them, {2, 0, 0.5f});
  hidden.isHide = true;
  for (auto* one : {&unit, &enemy, &hidden, &outside, &second}) one->sphere->SetEnabled(true);
  Run(R"({"name": "start", "type": "ExecuteAttackAreaNode", "offset": [2, 0, 0], "size": [3, 3, 3], "tick": 0.1, "duration": 0.15, "damage": "damage"},
         {"name": "damage", "type": "GetDamageInfoNode", "isFixedValue": true, "damageRate": 6, "targetType": "N_OF_1"})");
  graph = {};                                // the area keeps what it needs
  ASSERT_TRUE(pools.area);
  EXPECT_EQ(us.addLogicObject.size(), 1u);
  Loop::Frames(2, 0.02);
  for (int step = 0; step < 4; ++step) pools.area->FrameMove(0.05f);
  EXPECT_EQ(enemy.hits, (Hits{3, 3}));
  EXPECT_EQ(second.hits, (Hits{3, 3}));
  EXPECT_EQ(hidden.hits.size() + outside.hits.size() + unit.hits.size(), 0u);
  EXPECT_EQ(us.removeLogicObject.size(), 1u);
}

TEST_F(Nodes, WhatComesWithAHitGoesToThoseWhoSurviveIt) {
  auto& second = Unit<Dummy>(them, {2, 0, 0});
  auto& ally = Unit<Dummy>(us, {1, 0, 0});
  enemy.breaks = true;
  for (auto* one : {&enemy, &second, &ally}) one->sphere->SetEnabled(true);
  Run(R"({"name": "start", "type": "ExecuteAttackAreaNode", "offset": [2, 0, 0], "size": [3, 3, 3], "tick": 0.1, "duration": 0.15,
          "damage": "damage", "utility": "utility"},
         {"name": "damage", "type": "GetDamageInfoNode", "isFixedValue": true, "damageRate": 6},
         {"name": "utility", "type": "GetUtilityInfoNode", "isOnce": true,
          "isUseBuff": true, "listBuff": [{"buffType": "IMMOTAL", "ratio": 99}, {"buffType": "HIDE", "ratio": -1}, {"buffType": "IGNORE_CC", "ratio": 99}],
          "isUseDebuff": true, "listDebuff": [{"debuffType": "BLIND", "ratio": 99, "debuffArg": -1}]})");
  ASSERT_TRUE(pools.area);
  Loop::Frames(2, 0.02);
  for (int step = 0; step < 4; ++step) pools.area->FrameMove(0.05f);
  EXPECT_EQ(second.hits, (Hits{6, 6}));
  EXPECT_EQ(second.listDebuff.size(), 1u);   // once, though it was hit twice
  EXPECT_EQ(enemy.listDebuff.size(), 0u);
  EXPECT_EQ(ally.listBuff.size(), 1u);       // a chance that fails ends the list
}
