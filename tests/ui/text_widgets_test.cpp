/*
 * Runs three text widgets through simulated time and reads what their labels show. Loop::Frames
 * takes a number of frames and the seconds of each, so 40 frames of 0.1 are 4 s. The checks depend
 * on these sums, not on the real time a test takes.
 */
#include <gtest/gtest.h>

#include "engine/ui/canvas.hpp"
#include "ui/text/marquee_tmp_text.hpp"
#include "ui/text/text_dot_notice.hpp"
#include "ui/widgets/score_animation.hpp"

TEST(TextWidgets, ALongLineRunsThroughItsFrame) {
  auto& frame = Scene::Active().AddRoot("canvas").Add<Canvas>().node().AddChild("frame");
  frame.Add<RectTransform>().SetSizeDelta({200, 40});
  auto& text = frame.AddChild("text").Add<Label>();
  text.wrap = false;
  text.node().Add<ContentFitter>().width = FitMode::Preferred;
  auto& marquee = frame.Add<MarqueeTMPText>();
  marquee.marqueeText.Set(&text);
  marquee.timer = 1;
  marquee.Init("short");
  Loop::Frames(40, 0.1);
  float rest = text.node().position.x;
  EXPECT_FALSE(marquee.copy);
  // The same widget takes a new text. After 1.5 s the line still rests, and 1 s later it has moved
  // more than 100 to the left.
  marquee.Init("a line that is a great deal longer than the frame in which it stands");
  Loop::Frames(15, 0.1);
  EXPECT_EQ(text.node().position.x, rest);
  Loop::Frames(10, 0.1);
  EXPECT_LT(text.node().position.x, rest - 100);
  EXPECT_EQ(marquee.copy->text, text.text);
  // From the end of the text to the start of its copy there is a gap of 200, as wide as the frame.
  EXPECT_NEAR(marquee.copy->rect().Corners()[0].x - text.rect().Corners()[3].x, 200, 0.5);
  marquee.Init("short");
  EXPECT_EQ(text.node().position.x, rest);
  Loop::Frames(40, 0.1);
  EXPECT_EQ(text.node().position.x, rest);
}

TEST(TextWidgets, ADotNoticeShowsItsKindAndGoesBack) {
  using enum Define::EDOT_DAMAGE_TYPE;
  auto& notice = Scene::Active().AddRoot("notice").Add<TextDotNotice>();
  // Kinds and texts belong together by index, so FREEZE shows the second label.
  notice.kinds = {BURN, FREEZE};
  for (auto* name : {"burn", "freeze"}) notice.texts.Add(&notice.node().AddChild(name).Add<Label>());
  int back = 0;
  notice.giveBack = [&] { ++back; };
  notice.Init(FREEZE);
  EXPECT_FALSE(notice.texts[0]->node().ActiveSelf());
  EXPECT_TRUE(notice.texts[1]->node().ActiveSelf());
  Loop::Frames(7, 0.1);
  EXPECT_EQ(back, 0);
  Loop::Frames(2, 0.1);
  EXPECT_EQ(back, 1);
  notice.Init(POISON);  // nobody drew that one
  EXPECT_EQ(back, 2);
}

TEST(TextWidgets, AScoreCountsUpEverSlowerAndDownAtOnce) {
  auto& text = Scene::Active().AddRoot("score").Add<Label>();
  auto& score = text.node().Add<ScoreAnimationUI>();
  EXPECT_EQ(text.text, "0");
  score.SetTargetScore(1000);
  std::vector<std::string> shown;
  // The bound of 400 frames ends the loop even if the goal is never reached.
  for (int i = 0; i < 400 && text.text != "1,000"; ++i) {
    Loop::Frame(0.05);
    if (shown.empty() || shown.back() != text.text) shown.push_back(text.text);
  }
  // Steps of a whole tenth of the rest, but at least 1, give 100, 90, 81 and so on; the last 18
  // points go one by one, which makes 59 texts.
  ASSERT_EQ(shown.size(), 59u);
  EXPECT_EQ(std::vector(shown.begin(), shown.begin() + 3), (std::vector<std::string>{"100", "190", "271"}));
  score.SetTargetScore(70);
  Loop::Frames(3, 0.05);
  EXPECT_EQ(text.text, "70");
  score.isVariableMinValue = true;
  // Such a target does not fit into 32 bits, so minValue has to stop at the largest value.
  score.SetTargetScore(900'000'000'000);
  EXPECT_EQ(score.minValue, INT32_MAX);
}
