#pragma once
// Tells each second how long something still lasts, never less than nothing, and once that it is over. A new end takes
// the place of the one before. It goes on while its component is hidden.
//
//   Countdown countdown_{this};
//   countdown_.To(event->endTime, [this](TimeSpan left) { leftText->SetText(left.Days(), left.Hours()); },
//                 [this] { Close(); });
#include "client.hpp"

class Countdown {
 public:
  explicit Countdown(Component* owner, Define::TimeType clock = Define::TimeType::ServerUTC)
      : owner_(owner), clock_(clock) {}

  void To(DateTime end, std::function<void(TimeSpan left)> show, std::function<void()> over = {});
  void Stop() { ++turn_; }

 private:
  Task<> Count(int turn, DateTime end, std::function<void(TimeSpan)> show, std::function<void()> over);
  Component* owner_;
  Define::TimeType clock_;
  int turn_ = 0;
};
