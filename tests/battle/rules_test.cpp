/*
 * Checks the rules that stand above both sides: when a battle ends, who has won, whom a search
 * finds, in what order units move and how damage numbers get their particles. The fixture puts one
 * unit on each side, 5 apart along x. The tests set states by hand, step the rules and look at the
 * outcome; a unit in the state DESTORY counts as gone.
 */
#include "arena.hpp"
#include "battle/unit/movement.hpp"

namespace {

struct Rules : Arena {
  UnitLogic &mine = Unit(us), &theirs = Unit(them, {5, 0, 0});
  static void Destroy(UnitLogic& unit) { unit.state = EUNIT_STATE::DESTORY; }
};

struct Conditions : Component, IDungeonClearCondition {
  bool over = false;
  bool IsDungeonEndCondition() override { return over; }
};

}  // namespace

TEST_F(Rules, ABattleEndsWhenThePlayersAreGone) {
  using enum EBATTLE_STATE;
  Destroy(mine);
  us.gameSpeed = 0.5f;
  // The three states that must not end the battle come first, since the same rules go through all
  // five.
  for (auto [state, ends] : {std::pair(SORT, false), {PAUSE, false}, {STOP, false}, {IDLE, true}, {BATTLE, true}}) {
    rules.battleStat.Set(state);
    rules.FrameMove(0.02f);
    EXPECT_EQ(rules.IsBattleEnd(), ends) << int(state);
  }
  // The end also lifts the slow motion set above.
  EXPECT_EQ(us.gameSpeed, 1);
  rules.battleStat.Set(BATTLE);
  rules.IsCheckDungeonClearCondition = false;
  rules.FrameMove(0.02f);
  EXPECT_FALSE(rules.IsBattleEnd());
}

TEST_F(Rules, AModeMayEndItForItsOwnReasons) {
  auto& condition = root.Add<Conditions>();
  // Both sides still have their unit, so only this condition can end the battle.
  rules.condition = &condition;
  rules.FrameMove(0.02f);
  EXPECT_FALSE(rules.IsBattleEnd());
  condition.over = true;
  rules.FrameMove(0.02f);
  EXPECT_TRUE(rules.IsBattleEnd());
}

TEST_F(Rules, TheFirstSideThatIsGoneLost) {
  EXPECT_FALSE(rules.CheckWinner(us.playerData.accountID));
  them.playerData.accountID = 77;
  Destroy(theirs);
  EXPECT_TRUE(rules.CheckWinner(us.playerData.accountID));
  EXPECT_FALSE(rules.CheckWinner(77));
  Destroy(mine);
  // With both sides gone ours is not the winner, although it fell last.
  EXPECT_FALSE(rules.CheckWinner(us.playerData.accountID));
  EXPECT_EQ(rules.GetLocalPlayer(), &us);
  EXPECT_EQ(rules.GetAnotherTeamPlayer(), &them);
}

TEST_F(Rules, ASearchLooksAlongXOnly) {
  // At exactly the range of 2 along x it is still found, and its depth of 90 does not matter. The
  // others drop out: one is too far, one is dead and one is being moved by force.
  theirs.place.SetUnitPosition({2, 0, 90});
  Unit(them, {3, 0, 0});
  Unit(them, {1, 0, 0}).hp = 0;
  Unit(them, {1, 0, 0}).place.forcedMove = true;
  auto found = rules.SearchUnit(&mine, {}, 2);
  ASSERT_EQ(found.count, 1u);
  EXPECT_EQ(found.units[0], &theirs);
  // The result has a fixed number of places. With 30 more units in reach the count stops at that
  // number instead of running past it.
  for (int i = 0; i < 30; ++i) Unit(us);
  EXPECT_EQ(rules.SearchUnit(&mine, {}, 2).count, found.units.size());
}

TEST_F(Rules, WhoRisesAsHeLeavesStillMovesInHisTurn) {
  struct Healer final : IUnitLogicMovement {
    UnitLogic& fallen;
    explicit Healer(UnitLogic& fallen) : fallen(fallen) {}
    void Init(UnitLogic&) override {}
    void FrameMove(float, Vec2, bool) override { fallen.Alive(); }
  };
  mine.movement = std::make_unique<Healer>(theirs);
  mine.initial = theirs.initial = true;
  Destroy(theirs);
  rules.UnitOrderByAtkSpeed();
  // The fallen unit has its turn first, so it is already passed over as destroyed when the healer
  // raises it. It must stay in both lists all the same.
  ASSERT_EQ(rules.listUnitOrderSpeed[0], &theirs);
  rules.FrameMove(0.02f);
  EXPECT_EQ(them.listUnit.size(), 1u);
  EXPECT_EQ(rules.listUnitOrderSpeed.size(), 2u);
}

// What appears over the units -------------------------------------------------------------------

namespace {

struct Number final : IDamageParticle {
  std::int64_t shown = 0;
  void Init(EDAMAGE_TYPE, std::int64_t damage, bool, bool) override { shown = damage; }
};
struct Notices : Rules {};

}  // namespace

TEST_F(Notices, AnEmptyPoolLosesOneAFrame) {
  auto& number = root.AddChild("number").Add<Number>();
  // Four notices wait, but the pool gets only one particle a frame. The first frame shows 10 and
  // loses 20 on the empty pool, the second shows 30 and loses 40, and the third has nothing left
  // to show.
  for (std::int64_t damage : {10, 20, 30, 40})
    rules.notices.AddDamageParticle({EDAMAGE_TYPE{}, damage, true, true, {1, 2, 3}});
  pools.damageNumbers = {&number};
  Loop::Frame(0.02f);
  EXPECT_EQ(number.shown, 10);
  EXPECT_EQ(number.node().Parent(), &rules.notices.GetParticleParentObject());
  EXPECT_NEAR(number.node().WorldPosition().y, 2.1f, 1e-5);  // an evaded hit stands still
  pools.damageNumbers = {&number};
  Loop::Frame(0.02f);
  EXPECT_EQ(number.shown, 30);  // the second one was lost,
  pools.damageNumbers = {&number};
  Loop::Frame(0.02f);
  EXPECT_EQ(number.shown, 30);  // and so was the last
}
