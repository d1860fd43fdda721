/*
 * Runs two countdowns. One keeps a time of its own, which Update advances by the real time since
 * the last frame, so a pause can hold it still; at the end it stops itself and calls back. The
 * other compares the server's time with the moment of the next refill, once a second, and swaps
 * its two label styles as it goes.
 */
#include "ui/widgets/timers.hpp"

#include "state/clock.hpp"

// DownScaleTimer ----------------------------------------------------------------------------------

void DownScaleTimer::Init(DateTime end, std::function<void()> onComplete, bool countHidden) {
  end_ = end;
  // Without a new function the one from an earlier Init stays.
  if (onComplete) onComplete_ = std::move(onComplete);
  countHidden_ = countHidden;
  now_ = read_ = Clock::Utc();
  stopped_ = false;
  started_ = true;
}
void DownScaleTimer::OnEnable() {
  read_ = Clock::Utc();
  if (countHidden_) now_ = read_;
}

void DownScaleTimer::Update() {
  auto now = Clock::Utc();
  auto passed = now - std::exchange(read_, now);  // also while frames stalled or the machine slept
  // read_ has already moved on, so time spent paused or stopped is dropped and not made up for on
  // resuming.
  if (!started_ || paused_ || stopped_) return;
  sinceTold_ += float(passed.TotalSeconds());
  now_ = now_ + passed;
  if (now_ >= end_) {
    // Set before the call, so that an Init inside it can clear it again; the copy outlives the
    // onComplete_ that such an Init replaces.
    stopped_ = true;
    if (auto complete = onComplete_) complete();  // which may start it anew
  }
  if (std::exchange(atOnce_, false) || sinceTold_ > notificationCycleTime) {
    sinceTold_ = 0;
    OnTimerCount.Fire(end_ - now_);
  }
}

// ResetTimeUI -------------------------------------------------------------------------------------

void ResetTimeUI::Start() {
  Hide();
  Every(
      1, this,
      [this] {
        UpdateText();
        VisibleObject();
      },
      FirstTick::AtOnce);
}
void ResetTimeUI::SetResetTime(int resetSecond, DateTime lastReset, bool full) {
  next_ = lastReset + TimeSpan::Seconds(resetSecond);
  isTicketFull = full;
  VisibleObject();
  UpdateText();
}
void ResetTimeUI::VisibleObject() {
  if (isTicketFull || isFullTime_) {
    Hide();
    return textFull->node().SetActive(true);
  }
  // The node's own state remembers whose turn it is; after Hide, timerEffect comes first.
  bool effect = !timerEffect->node().Active();
  timerEffect->node().SetActive(effect);
  textTimer->node().SetActive(!effect);
}
void ResetTimeUI::UpdateText() {
  auto left = next_ - ZKUserInfo::GetTime(Define::TimeType::ServerUTC);  // which refills it
  isFullTime_ = left.ticks <= 0;
  if (isFullTime_) {
    if (told_ < 0 || Clock::Real() - told_ >= 1) {
      // Set before the event, so a listener that calls SetResetTime and lands here again doesn't
      // fire it a second time.
      told_ = Clock::Real();
      ranOut_.Fire();
    }
    Hide();
  } else {
    for (auto* label : {&textTimer, &timerEffect}) (*label)->SetText(int(left.TotalMinutes()), left.Seconds());
  }
  textFull->node().SetActive(isTicketFull && isFullTime_);
}
void ResetTimeUI::Hide() const {
  textTimer->node().SetActive(false);
  timerEffect->node().SetActive(false);
}

static const Registered<DownScaleTimer> timer("DownScaleTimer");
static const Registered<ResetTimeUI> resetTime("ResetTimeUI");
