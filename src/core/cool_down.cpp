#include "core/cool_down.hpp"

#include "core/notices.hpp"

bool CoolDown::Ready() const {
  constexpr int SecondsLeft = 17152;
  auto left = end_ - Clock::Utc();
  if (left <= TimeSpan()) return true;
  ShowPush(fmt::format("{}{}", std::int64_t(left.TotalSeconds()), Managers::String().GetString(SecondsLeft)));
  return false;
}
