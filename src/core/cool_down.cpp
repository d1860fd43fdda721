/*
 * Answers whether the rest is over, and shows a message while it isn't.
 */
#include "core/cool_down.hpp"

#include "core/notices.hpp"

bool CoolDown::Ready() const {
  constexpr int SecondsLeft = 17152;
  if (!Resting()) return true;
  // The fraction is cut off: 2.9 seconds left are shown as 2.
  auto left = std::int64_t((end_ - Clock::Utc()).TotalSeconds());
  ShowPush(fmt::format("{}{}", left, Managers::String().GetString(SecondsLeft)));
  return false;
}
