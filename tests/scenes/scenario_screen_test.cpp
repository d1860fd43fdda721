/*
 * Checks that the bars of cutscenes stay off the screen while none plays.
 */
#include "../screens/guest.hpp"

TEST_F(Guest, SeesTheFieldBetweenTheBarsOfCutscenes) {
  ASSERT_TRUE(Happens([] { return Scene::FindNode("ScenarioUI"); }));
  auto& screen = *Scene::FindNode("ScenarioUI");
  Pass();
  // Height of one corner of a bar: 0 lies at the bottom, 2 at the top.
  auto edge = [&](const char* bar, int corner) {
    return screen.Find(bar)->Get<RectTransform>()->Corners()[std::size_t(corner)].y;
  };
  auto whole = screen.Get<RectTransform>()->Corners();
  EXPECT_GE(edge("latterBoxTop", 0), whole[2].y - 1);        // they wait outside, above and below
  EXPECT_LE(edge("latterBoxBottom", 2), whole[0].y + 1);
}
