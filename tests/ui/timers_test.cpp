/*
 * Checks the countdowns and a count slider against a clock that the tests set themselves. Frames
 * move this clock on, and SetUtc makes it jump. Clock, scale and player state are shared by the
 * whole program, so a test sets what it relies on and puts the scale back. The callbacks collect
 * the values told, which shows both their order and how often an end was reported.
 */
#include <gtest/gtest.h>

#include "bare.hpp"
#include "core/service_info.hpp"
#include "state/clock.hpp"
#include "state/options.hpp"
#include "state/user_info.hpp"
#include "ui/widgets/adv_slider.hpp"
#include "ui/widgets/countdown.hpp"
#include "ui/widgets/timers.hpp"

namespace {

// Gives the same pattern for each id, so a label shows the bare values it was given. The
// constructor registers the object and its members by address, so it must live as long as the
// widgets that use it.
struct Strings final : StringManager {
  std::string GetString(int) const override { return "{0}:{1}"; }
  std::string GetErrorString(int) const override { return ""; }
  void SetExchangeString(const List<Ref<StringInfo>>&) override {}

  ServiceInfoManager service;
  StoredOptions options;
  Strings() {
    Managers::Set<StringManager>(this);
    Managers::Set<ServiceInfoManager>(&service);
    Managers::Set<ZKOption>(&options);
  }
};

}  // namespace

TEST(Timers, CountDownInRealTimeAndEndOnce) {
  Clock::SetUtc(DateTime::Of(2030, 1, 1));
  auto& node = Scene::Active().AddRoot("timer");
  auto& timer = node.Add<DownScaleTimer>();
  std::vector<int> left;
  int ended = 0;
  timer.OnTimerCount.Subscribe(&timer, [&](TimeSpan span) { left.push_back(int(std::lround(span.TotalSeconds()))); });
  timer.Init(Clock::Utc() + TimeSpan::Seconds(10), [&] { ++ended; });
  timer.ImmediatelyUpdate();
  // With the scale at 0 game time stands still, but the timer must go on: 2.5 s later it has told
  // 10, 9 and 8.
  Clock::SetScale(0);
  Loop::Frames(25, 0.1);
  EXPECT_EQ(left, (std::vector{10, 9, 8}));
  timer.OnPause();
  Loop::Frames(20, 0.1);
  timer.OnResume();
  node.SetActive(false);
  Loop::Frames(20, 0.1);
  node.SetActive(true);  // the clock is read again: the pause counts now, too
  timer.ImmediatelyUpdate();
  Loop::Frame(0.1);
  // 2.5 s, 2 s of pause, 2 s switched off and one frame make 6.6 s, so 3.4 s are left, which
  // rounds to 3.
  EXPECT_EQ(left.back(), 3);
  Loop::Frames(60, 0.1);
  EXPECT_EQ(ended, 1);
  // The scale would otherwise stay at 0 for the tests that follow.
  Clock::SetScale(1);
}

TEST(Timers, CountWhatPassesWhileTheMachineSleeps) {
  Clock::SetUtc(DateTime::Of(2030, 1, 1));
  auto& timer = Scene::Active().AddRoot("timer").Add<DownScaleTimer>();
  int ended = 0;
  timer.Init(Clock::Utc() + TimeSpan::Minutes(10), [&] { ++ended; });
  Loop::Frame(0.1);
  // The clock jumps by ten minutes while only two frames are run, so a timer that added up frame
  // times would not end here.
  Clock::SetUtc(DateTime::Of(2030, 1, 1, 0, 10));
  Loop::Frame(0.1);
  EXPECT_EQ(ended, 1);
}

TEST(Timers, ACountdownFollowsTheServersClockAndEndsOnce) {
  ZKUserInfo::my = {};
  Clock::SetUtc(DateTime::Of(2030, 1, 1));
  // The server is 30 s ahead of the local clock, so the end at 33.5 s is 3.5 s away.
  ZKUserInfo::SetCurrentTime(DateTime::Of(2030, 1, 1, 0, 0, 30));
  auto& owner = Scene::Active().AddRoot("countdown").Add<DownScaleTimer>();
  Countdown countdown{&owner};
  std::vector<int> left;
  int over = 0;
  auto show = [&](TimeSpan span) { left.push_back(int(span.TotalSeconds())); };
  // If this first goal were not replaced, its end would set over to 100 and spoil the count below.
  countdown.To(DateTime::Of(2030, 1, 1, 0, 0, 32), [](TimeSpan) {}, [&] { over = 100; });  // soon forgotten
  countdown.To(DateTime::Of(2030, 1, 1, 0, 0, 33, 500), show, [&] { ++over; });
  Loop::Frames(300, 0.02);
  // The seconds are cut, not rounded: 3.5, 2.5, 1.5 and 0.5 give 3, 2, 1 and 0, and the end itself
  // tells the second 0.
  EXPECT_EQ(left, (std::vector{3, 2, 1, 0, 0}));
  EXPECT_EQ(over, 1);
  owner.node().Destroy();
  Loop::Frame(0.1);
}

TEST(Timers, OneThatStartsAnewAtItsEndTellsTheNewTime) {
  auto& timer = Scene::Active().AddRoot("timer").Add<DownScaleTimer>();
  double left = 0;
  timer.OnTimerCount.Subscribe(&timer, [&](TimeSpan span) { left = span.TotalSeconds(); });
  // The end callback starts the same timer again. The last time told must be that of the new run,
  // not the zero of the old one.
  timer.Init(Clock::Utc(), [&] { timer.Init(Clock::Utc() + TimeSpan::Seconds(60)); });
  timer.ImmediatelyUpdate();
  Loop::Frame(0.1);
  EXPECT_NEAR(left, 60, 1);
}

TEST(Timers, ARefillCountsMinutesInTwoStylesAndThenIsFull) {
  Strings strings;
  Clock::SetUtc(DateTime::Of(2030, 1, 1));
  auto* refill = &Bare<ResetTimeUI>("ResetTimeUI");
  int ranOut = 0;
  refill->OnResetTimerUI().Subscribe(refill, [&] { ++ranOut; });
  for (auto* label : {&refill->textTimer, &refill->timerEffect}) (*label)->stringID = 1;
  Loop::Frame(0.01);
  // One second of 3930 has passed; 3929 s are 65 minutes and 29 seconds, as minutes are not
  // carried over into hours.
  refill->SetResetTime(3930, Clock::Utc() - TimeSpan::Seconds(1), false);
  EXPECT_EQ(refill->textTimer->text()->text, "65:29");
  Loop::Frames(11, 0.1);
  // The two labels take turns: just one of them is active, and 1.1 s later it is the other.
  bool effect = refill->timerEffect->node().Active();
  EXPECT_NE(refill->textTimer->node().Active(), effect);
  Loop::Frames(11, 0.1);
  EXPECT_NE(refill->timerEffect->node().Active(), effect);
  // A span of 10 s that began 20 s ago is already over, so the full text replaces the timer.
  refill->SetResetTime(10, Clock::Utc() - TimeSpan::Seconds(20), true);
  Loop::Frames(25, 0.1);
  EXPECT_TRUE(refill->textFull->node().Active());
  EXPECT_FALSE(refill->textTimer->node().Active());
  EXPECT_GE(ranOut, 2);
  EXPECT_LE(ranOut, 4);
}

TEST(Timers, ASliderPicksACount) {
  Strings strings;
  auto& widget = Bare<AdvSlider>("AdvSlider");
  widget.countDifferValue = true;
  widget.countText->stringID = 1;
  int chosen = -1;
  widget.getValue = [&](int count) { chosen = count; };
  widget.Init([] { return 10; }, 1);
  EXPECT_EQ(chosen, 1);
  // From 1 it takes nine clicks to reach 10; the other three must change nothing.
  for (int i = 0; i < 12; ++i) widget.picker.plus->Click();
  EXPECT_EQ(chosen, 10);
  widget.SetAppointedValue(4);
  widget.picker.minus->Click();
  widget.picker.minus->Click();
  // Two steps down from 4 give 2, which is shown as 1 because of countDifferValue. The second
  // placeholder stays, as the text is given one value only.
  EXPECT_EQ(widget.countText->text()->text, "1:{1}");
  Loop::Frame(0.01);
  widget.maxValue->Click();
  EXPECT_EQ(chosen, 10);
  // Now the slider starts at its maximum of 7 instead of the 2 that is asked for.
  widget.setMaxValue = true;
  widget.Init([] { return 7; }, 2);
  EXPECT_EQ(chosen, 7);
}
