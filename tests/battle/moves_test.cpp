/*
 * Checks what lets a unit move and what stops it: crowd control, battle, a fence, an unfinished
 * blow and the distance to the leader. Some tests call the unit's place directly, others step a
 * UnitLogicMovement by hand with a fixed delta, so that distances and times can be worked out from
 * the speed.
 */
#include "arena.hpp"
#include "scenes/battle/map_setting.hpp"

namespace {

struct Fence : Component, IBlockData {
  Vec3 BlockPosition() const override { return {0, 0, 0}; }
  // The size is the whole width, so the edges lie at x -2 and 2.
  Vec2 BlockSize() const override { return {4, 2}; }
};

struct Moves : Arena {
  UnitLogic& unit = Unit(us);
  // With 100, a step of 0.02 covers 2.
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
  // It stands at the same x and 5 away in z, so in battle there is no way left to go.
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
  // Out here the way farther off is closed along x, while the part along z is still walked.
  unit.place.AddUnitPosition(Vec3{-1, 0, 0.5f});
  EXPECT_NEAR(unit.X(), -3, 1e-4);
  EXPECT_NEAR(unit.Position().z, 0.5f, 1e-4);
  unit.place.AddUnitPosition(Vec3{1, 0, 0});
  EXPECT_NEAR(unit.X(), -2, 1e-4);
  // Without hit points the same push does nothing, but SetUnitPosition still puts the unit where
  // it is told.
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
  // Two steps make 0.04 and the stun is still on; the third makes 0.06, ends it and already walks.
  unit.effects.crowdControlInfo = new CrowdControl(CcType::STUN, nullptr, 0.05f);
  auto walk = [&](int steps) { for (int i = 0; i < steps; ++i) legs.FrameMove(0.02f, {1, 0}, true); };
  walk(2);
  EXPECT_EQ(unit.X(), 0);
  EXPECT_FLOAT_EQ(unit.skills.active[1].currentCoolTime, 0.04f);
  walk(1);                                   // it is over
  EXPECT_FALSE(unit.effects.crowdControlInfo);
  EXPECT_NEAR(unit.X(), 2, 1e-4);
  unit.state = EUNIT_STATE::NORMAL_ATTACK;   // the player's hand waits for the end of the blow
  // So strong a slowing brings the cooling to a stop but doesn't turn it back: the third step had
  // made it 0.06, and it stays there.
  unit.buff.skillCoolPer = -300;
  walk(1);
  EXPECT_NEAR(unit.X(), 2, 1e-4);
  EXPECT_FLOAT_EQ(unit.skills.active[1].currentCoolTime, 0.06f);
}

TEST_F(Moves, AFollowerRunsAfterHisLeaderUntilHeIsNear) {
  // The fixture's unit came first and leads, so the next one follows.
  ASSERT_EQ(us.GetLeader(), &unit);
  auto& follower = Unit(us, {-5, 0, 0});
  follower.nodeGraph = New<StateManagerGraph>();
  UnitLogicMovement legs;
  legs.Init(follower);
  legs.SetFollowLeader(true);
  auto walk = [&](int steps) {
    for (int i = 0; i < steps; ++i) {
      Loop::Frame(0.1);                        // the clock goes on
      legs.FrameMove(0.1f, {}, false);
    }
  };
  follower.state = EUNIT_STATE::NORMAL_ATTACK;  // first he ends his blow
  walk(5);
  EXPECT_EQ(follower.X(), -5);
  follower.state = EUNIT_STATE::IDLE;
  walk(50);
  // He stops about 1 short of the leader at 0, and doesn't run into him.
  EXPECT_NEAR(follower.X(), -1, 0.2);
  legs.SetFollowLeader(false);
  unit.place.SetUnitPosition({9, 0, 0});
  walk(5);
  EXPECT_NEAR(follower.X(), -1, 0.2);
}

TEST_F(Moves, TheHandOfWhoMakesAMapPicksTheNearestEnemy) {
  // A comrade closer than any enemy, who must not be picked.
  Unit(us, {0.5f, 0, 0});
  Unit(them, {3, 0, 0});
  DevJoystick::SetAttackTarget(unit, 2);
  EXPECT_FALSE(unit.aggro.target);             // nobody is so near
  // Within 8 there are now enemies at 3 and at -2; the one behind is nearer, and the side he
  // stands on doesn't matter.
  auto& near = Unit(them, {-2, 0, 0});
  DevJoystick::SetAttackTarget(unit, 8);
  EXPECT_EQ(unit.aggro.target.get(), &near);
}
