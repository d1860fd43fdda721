/*
 * Keeps the server's time as an offset from the device's UTC, set by SetCurrentTime and added back
 * by GetTime, so it runs on between the server's messages.
 */
#include "state/clock.hpp"

#include "state/user_info.hpp"

namespace ZKUserInfo {

DateTime GetTime(Define::TimeType type) {
  switch (type) {
    case Define::TimeType::UTC: return Clock::Utc();
    case Define::TimeType::Local: return Clock::Local();
    default: return Clock::Utc() + TimeSpan{my.syncTicks};
  }
}

void SetCurrentTime(DateTime server) { my.syncTicks = (server - Clock::Utc()).ticks; }

std::string GetTimeToString() { return GetTime(Define::TimeType::UTC).Format("MM/dd/yyyy HH:mm:ss"); }

}  // namespace ZKUserInfo
