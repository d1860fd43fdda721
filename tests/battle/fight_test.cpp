#include "fight.hpp"

TEST(Fights, TheSameSeedGivesTheSameFightToTheLastHitPoint) {
  auto fight = [](std::uint64_t seed) {
    Fight fight(seed);
    fight.Run(50 * 300);
    EXPECT_TRUE(fight.Over()) << fight.Result();
    return fight.Result();
  };
  auto first = fight(7);
  EXPECT_EQ(fight(7), first);
  EXPECT_NE(fight(8), first);
}
