#include "arena.hpp"
#include "battle/pool_manager.hpp"
#include "battle/presentation/particle.hpp"

struct Presentation : Arena {
  UnitLogic& Drawn(DungeonPlayerInfo& side) {
    auto& unit = Unit(side);
    unit.node().AddChild("figure").Add<Figure>();
    unit.unitRenderer = &unit.node().Add<UnitRenderSpine>();
    return unit;
  }
  static void Show(UnitLogic& unit, int steps) { for (int i = 0; i < steps; ++i) unit.unitRenderer->FrameMove(0.05f); }
};

TEST_F(Presentation, UnitRunsWhileItMovesAndStandsAgain) {
  auto& unit = Drawn(us);
  auto& figure = *unit.unitRenderer->GetSpine();
  Show(unit, 1);
  for (int i = 0; i < 10; ++i) {
    unit.SetUnitPosition({-0.1f * float(i), 0, 0});
    Show(unit, 1);
  }
  EXPECT_EQ(figure.Playing(), "run");
  EXPECT_TRUE(unit.IsLeft());
  Show(unit, 5);
  EXPECT_EQ(figure.Playing(), "idle");
}

// A graph waits for the end: it must come also when there is nothing to see.
TEST_F(Presentation, EveryAnimationEnds) {
  auto& unit = Drawn(us);
  int ends = 0;
  auto count = [&] { ++ends; };
  for (auto* name : {"no such animation", "run", "run"}) unit.SetAnimation(name, true, 1, count);
  EXPECT_EQ(ends, 0);
  Show(unit, 1);
  EXPECT_EQ(ends, 2);
  Show(unit, 100);
  EXPECT_EQ(ends, 3);
}

struct Number final : IDamageParticle { void Init(EDAMAGE_TYPE, std::int64_t, bool, bool) override {} };

TEST_F(Presentation, PoolHandsOutTheOldestAndGoesWithItsOriginal) {
  PoolManager all;
  EXPECT_FALSE(all.PopDamageParticle());
  auto& original = root.AddChild("number").Add<Number>();
  all.CreateDamageParticle(original.node());
  auto* first = all.PopDamageParticle();
  ASSERT_TRUE(first);
  EXPECT_TRUE(first->node().Active());
  all.PushDamageParticle(*first);
  all.PushDamageParticle(*first);
  EXPECT_FALSE(first->node().Active());
  for (int i = 0; i < 99; ++i) EXPECT_NE(all.PopDamageParticle(), first);
  EXPECT_EQ(all.PopDamageParticle(), first);
  EXPECT_NE(all.PopDamageParticle(), first);  // beyond those made in advance
  original.node().DestroyNow();
  EXPECT_FALSE(all.PopDamageParticle());
}
