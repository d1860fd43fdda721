/*
 * Shows the time left each second until the end; a new To raises turn_, which makes the running
 * count stop.
 */
#include "ui/widgets/countdown.hpp"

#include "state/clock.hpp"

void Countdown::To(DateTime end, std::function<void(TimeSpan)> show, std::function<void()> over) {
  owner_->Run(Count(++turn_, end, std::move(show), std::move(over)));
}

Task<> Countdown::Count(int turn, DateTime end, std::function<void(TimeSpan)> show, std::function<void()> over) {
  while (true) {
    auto left = std::max(end - ZKUserInfo::GetTime(clock_), TimeSpan());
    show(left);
    // show may itself have started another countdown.
    if (turn != turn_) co_return;
    if (left == TimeSpan()) break;
    // With 2.3 seconds left it waits 0.301, just past the change to 1.
    auto toNextSecond = left.ticks % TimeSpan::PerSecond;  // so that no second is skipped
    co_await RealSeconds(double(toNextSecond) / TimeSpan::PerSecond + 0.001);
    if (turn != turn_) co_return;
  }
  if (over) over();
}
