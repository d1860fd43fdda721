#include "arena.hpp"

namespace {

struct Fence : Component, IBlockData {
  Vec3 BlockPosition() const override { return {0, 0, 0}; }
  Vec2 BlockSize() const override { return {4, 2}; }
};

struct Moves : Arena {
  UnitLogic& unit = Unit(us);
  Moves() { unit.statSo.value.speed = 100; }
};

}  // namespace

TEST_F(Moves, CrowdControlTakesTheLegs) {
  for (auto [type, moves] :
       {std::pair(CcType::STUN, false), {CcType::BIND, false}, {CcType::SILENCE, true}, {CcType::TAUNT, true}}) {
    unit.effects.crowdControlInfo = new CrowdControl(type, nullptr, 1);
    EXPECT_EQ(unit.place.MoveDistance({1, 0}), moves) << int(type);
  }
  unit.effects.crowdControlInfo = {};
  EXPECT_FALSE(unit.place.MoveDistance({0, 0}));
}

TEST_F(Moves, InBattleOnlyTheWayAlongXCounts) {
  auto& level = Unit(them, {0, 0, 5});
  EXPECT_TRUE(unit.place.MoveUnit(&level));
  us.autoData.battle = true;
  EXPECT_FALSE(unit.place.MoveUnit(&level));
  EXPECT_FALSE(unit.place.MoveUnit(nullptr));
}

TEST_F(Moves, TheFenceStopsWhoIsOutside) {
  unit.place.blockData = &root.Add<Fence>();
  unit.place.AddUnitPosition(Vec3{-3, 0, 0});  // from inside it lets everybody through
  EXPECT_NEAR(unit.X(), -3, 1e-4);
  unit.place.AddUnitPosition(Vec3{-1, 0, 0.5f});
  EXPECT_NEAR(unit.X(), -3, 1e-4);
  EXPECT_NEAR(unit.Position().z, 0.5f, 1e-4);
  unit.place.AddUnitPosition(Vec3{1, 0, 0});
  EXPECT_NEAR(unit.X(), -2, 1e-4);
  unit.hp = 0;
  unit.place.AddUnitPosition(Vec3{1, 0, 0});
  EXPECT_NEAR(unit.X(), -2, 1e-4);
  unit.place.SetUnitPosition({1, 0, 0});
  EXPECT_NEAR(unit.X(), 1, 1e-4);
}

TEST_F(Moves, AStunStopsAllButTheCoolDowns) {
  UnitLogicMovement legs;
  legs.Init(unit);
  unit.nodeGraph = New<StateManagerGraph>();
  unit.skills.active[1].currentCoolTime = 0;
  unit.effects.crowdControlInfo = new CrowdControl(CcType::STUN, nullptr, 0.05f);
  auto walk = [&](int steps) { for (int i = 0; i < steps; ++i) legs.FrameMove(0.02f, {1, 0}, true); };
  walk(2);
  EXPECT_EQ(unit.X(), 0);
  EXPECT_FLOAT_EQ(unit.skills.active[1].currentCoolTime, 0.04f);
  walk(1);                                   // it is over
  EXPECT_FALSE(unit.effects.crowdControlInfo);
  EXPECT_NEAR(unit.X(), 2, 1e-4);
  unit.state = EUNIT_STATE::NORMAL_ATTACK;   // the player's hand waits for the end of the blow
  unit.buff.skillCoolPer = -300;
  walk(1);
  EXPECT_NEAR(unit.X(), 2, 1e-4);
  EXPECT_FLOAT_EQ(unit.skills.active[1].currentCoolTime, 0.06f);
}
