/*
 * Lets a UIOpenAni play on a lone panel and checks where its place, size and visibility end up.
 * Time moves only by the calls to Loop, so 60 frames of 0.02 stand for 1.2 seconds.
 */
#include "ui/widgets/animations.hpp"

#include <gtest/gtest.h>

#include "engine/loop.hpp"
#include "engine/scene.hpp"

namespace {

struct Panel : testing::Test {
  // The members are made in this order, and the last two need node.
  Node& node = Scene::Active().AddRoot("panel");
  RectTransform& rect = node.Add<RectTransform>();
  UIOpenAni& ani = node.Add<UIOpenAni>();
  ~Panel() { node.DestroyNow(); }
};

TEST_F(Panel, OpenedAgainWithinItsDelayItStillComesToItsPlace) {
  rect.SetAnchoredPosition({5, 7});
  Loop::Frame(0.02);
  for (double pause : {0.02, 0.06, 0.3}) {
    Loop::Frame(pause);
    ani.StartPlay();
  }
  Loop::Frames(60, 0.02);
  EXPECT_EQ(rect.AnchoredPosition(), (Vec2{5, 7}));
}

TEST_F(Panel, ANoticeStaysItsTimeAlsoWhenItComesAgain) {
  node.SetActive(false);
  auto shown = [&] { return node.Active() && node.Get<CanvasGroup>()->alpha > 0.9f; };
  for (int time = 0; time < 2; ++time) {
    // The second call comes after 0.8 seconds and starts the time anew: 1.6 seconds after the
    // first the notice still stands, and 2 seconds after the second it is gone.
    ani.ShowFor(1);
    Loop::Frames(40, 0.02);
    EXPECT_TRUE(shown());
    ani.ShowFor(1);
    Loop::Frames(40, 0.02);
    EXPECT_TRUE(shown());
    Loop::Frames(60, 0.02);
    EXPECT_FALSE(node.Active());
  }
}

TEST_F(Panel, GrowsFromAPartOfItsSize) {
  ani.scaleOn = true;
  ani.scaleOffset = 0.5f;
  ani.Init();
  EXPECT_EQ(node.scale, (Vec3{0.5f, 0.5f, 0.5f}));
  Loop::Frames(60, 0.02);
  EXPECT_EQ(node.scale, (Vec3{1, 1, 1}));
}

TEST_F(Panel, TheLatestWishWins) {
  Loop::Frames(60, 0.02);
  ani.SetActive(false);
  Loop::Frames(10, 0.02);
  ani.SetActive(true);
  Loop::Frames(60, 0.02);
  EXPECT_TRUE(node.Active());
  // No frame runs between these two calls, so the later one has to win before the first has begun.
  ani.SetActive(true);
  ani.SetActive(false);
  Loop::Frames(60, 0.02);
  EXPECT_FALSE(node.Active());
}

}  // namespace
