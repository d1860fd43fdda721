/*
 * Tests the tokens that stand for parties and monsters on a dungeon map: their movement, their
 * life bar and the monsters' pursuit. A bare map serves as the current scene, and its state
 * decides whether tokens may move. Time runs through the main loop in frames of 0.05 seconds.
 */
#include "arena.hpp"
#include "battle/map/test_ai.hpp"
#include "battle/mode_faces.hpp"

namespace {

struct Map final : TestScene, IChallenge {
  std::vector<std::pair<UnitCommander*, UnitCommander*>> fights;
  void Collision(UnitCommander& one, UnitCommander& other) override { fights.emplace_back(&one, &other); }
  float GetWorldBuffValue(Define::ECHALLENGE_WORLD_BUFF) const override { return 0; }
  Task<UnitList> SpawnParty(DungeonPlayerInfo&, const UnitCommander&) override { co_return UnitList(); }
};

// The map becomes the current scene in the constructor, before a test makes its first token.
struct Commanders : Arena {
  Map& map = root.AddChild("map").Add<Map>();

  Commanders() { scenes.current = &map; }
  UnitCommander& Token(Vec3 at) {
    auto& node = root.AddChild("token");
    node.layer = Define::LAYER_NUM_UNIT;
    node.SetWorldPosition(at);
    auto& token = node.Add<UnitCommander>();
    // Each token gets a goal node of its own, so orders to one don't move another's.
    token.navigationPos.Set(&root.AddChild("goal"));
    return token;
  }
};

}  // namespace

TEST_F(Commanders, WhileTheyAreManagedOrdersWait) {
  auto& token = Token({});
  token.InitPlayerUnit(Defines::PartyType::Story);
  map.state.Set(EDUNGEON_STATE::MANAGE);
  token.Move({5, 0, 0});
  Loop::Frames(20, 0.05);
  EXPECT_NEAR(token.node().WorldPosition().x, 0, 0.01);
  // The order isn't given again: the one from the managed second was kept and is carried out now.
  map.state.Set(EDUNGEON_STATE::COMMANDER);
  Loop::Frames(20, 0.05);
  EXPECT_GT(token.node().WorldPosition().x, 2);
  // 50 takes half of the speed away for 5 seconds, and the FrameMove(5) below uses that time up.
  token.AddCommanderBuff({}, 50, 5);         // a fight has just slowed it down
  EXPECT_NEAR(token.navMesh->speed, token.speed / 2, 1e-4);
  token.FrameMove(5);
  EXPECT_NEAR(token.navMesh->speed, token.speed, 1e-4);
}

TEST_F(Commanders, AManOfStrawAddsNothingToTheLifeOfItsParty) {
  auto& token = Token({});
  token.dungeonPlayer = &us;
  auto &straw = Unit(us), &hero = Unit(us);
  straw.isSummoned = true;
  for (auto* one : {&straw, &hero}) one->hp = one->stat.life = 1000;
  hero.hp = 500;
  // With the summoned unit counted it would be 1500 of 2000, or 0.75; the hero alone has 500 of
  // 1000.
  EXPECT_NEAR(token.GetHpProgress(0), 0.5f, 1e-5);
}

TEST_F(Commanders, AMonsterChasesWhomItSeesAndGivesUpFarFromHome) {
  auto& monster = Token({});
  AIData ai;
  ai.thinkDelay = 0.1f;
  ai.mySightSize = 6;
  ai.moveDistance = 8;
  // The delay outlasts the 6.5 seconds of this test, so the monster's only step doesn't run out.
  ai.sequence = {{.aiState = Define::ESTATE_AI::STAY, .nextDelay = 1000}};
  monster.Init({{.unitID = 1}}, &ai);
  map.state.Set(EDUNGEON_STATE::COMMANDER);
  // Four away, inside the sight of 6.
  auto& party = Token({0, 0, 4});
  party.InitPlayerUnit(Defines::PartyType::Story);
  auto& mind = *monster.node().Get<TestAI>();
  Loop::Frames(10, 0.05);
  EXPECT_EQ(mind.state.Get(), Define::ESTATE_AI::LOOK_ENEMY);
  // Far beyond both the sight of 6 and the 8 the monster may move from home, so it has to turn
  // back.
  party.SetNavMeshPosition({0, 0, 40});
  Loop::Frames(60, 0.05);                    // on its way back by now, or home
  EXPECT_LT(monster.node().WorldPosition().z, 10);
  Loop::Frames(60, 0.05);
  EXPECT_EQ(mind.state.Get(), Define::ESTATE_AI::STAY);
}
