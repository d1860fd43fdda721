/*
 * Turns ticks into calendar parts and text and back, and gives the calendar clocks. Calendar does
 * the date arithmetic for Year, Month and Day. Utc reads the system clock unless SetUtc has stored
 * an offset to real time, and Local adds the zone, either the system's or the one from SetZone.
 */
#include "engine/time.hpp"

#include <chrono>
#include <cstring>
#include <ctime>
#include <optional>

namespace engine {

namespace {

constexpr std::int64_t UnixStart = 621'355'968'000'000'000;  // 1970-01-01

std::chrono::year_month_day Calendar(DateTime t) {
  // Rounds down to the day, also before 1970: one tick before it leaves the remainder PerDay - 1
  // and so gives day -1, where plain division would give day 0.
  auto days = std::chrono::days(
      (t.ticks - UnixStart - ((t.ticks - UnixStart) % TimeSpan::PerDay + TimeSpan::PerDay) % TimeSpan::PerDay) /
      TimeSpan::PerDay);
  return std::chrono::sys_days(days);
}

std::optional<std::int64_t> testUtc;  // the calendar minus real time
std::optional<TimeSpan> testZone;

}  // namespace

DateTime DateTime::Of(int year, int month, int day, int hour, int minute, int second, int ms) {
  auto days = std::chrono::sys_days(std::chrono::year(year) / month / day).time_since_epoch().count();
  // The time parts are simply added, so hour 25 is one o'clock on the next day; month must be 1 to
  // 12.
  return {UnixStart + days * TimeSpan::PerDay + (hour * 3600LL + minute * 60LL + second) * TimeSpan::PerSecond +
          ms * 10'000LL};
}
DateTime DateTime::FromUnix(std::int64_t seconds, std::int64_t nanoseconds) {
  return {UnixStart + seconds * TimeSpan::PerSecond + nanoseconds / 100};
}
int DateTime::Year() const { return int(Calendar(*this).year()); }
int DateTime::Month() const { return int(unsigned(Calendar(*this).month())); }
int DateTime::Day() const { return int(unsigned(Calendar(*this).day())); }
std::int64_t DateTime::Unix() const { return (ticks - UnixStart) / TimeSpan::PerSecond; }

std::string DateTime::Format(const char* p) const {
  std::string out;
  auto number = [&](int value, int width) {
    auto digits = std::to_string(value);
    if (int(digits.size()) < width) out.append(width - digits.size(), '0');
    out += digits;
  };
  while (*p) {
    if (*p == '\'') {
      auto end = std::strchr(p + 1, '\'');
      // An unclosed quote runs to the end of the pattern.
      if (!end) end = p + std::strlen(p);
      out.append(p + 1, end);
      p = *end ? end + 1 : end;
      continue;
    }
    int run = 1;
    while (p[run] == *p) ++run;
    int hour12 = Hour() % 12 ? Hour() % 12 : 12;
    switch (*p) {
      case 'y': number(run > 2 ? Year() : Year() % 100, run > 2 ? run : 2); break;
      case 'M': number(Month(), run); break;
      case 'd': number(Day(), run); break;
      case 'H': number(Hour(), run); break;
      case 'h': number(hour12, run); break;
      case 'm': number(Minute(), run); break;
      case 's': number(Second(), run); break;
      // 45 ms gives 0, 04 and 045 for f, ff and fff.
      case 'f': number(Millisecond() / (run == 1 ? 100 : run == 2 ? 10 : 1), run); break;
      case 't': out += Hour() < 12 ? "AM" : "PM"; break;
      default: out.append(p, run);
    }
    p += run;
  }
  return out;
}

DateTime Clock::Utc() {
  if (testUtc) return {*testUtc + std::int64_t(Real() * TimeSpan::PerSecond)};
  timespec now;
  clock_gettime(CLOCK_REALTIME, &now);
  return DateTime::FromUnix(now.tv_sec, now.tv_nsec);
}
DateTime Clock::Local() { return Local(Utc()); }
DateTime Clock::Local(DateTime utc) {
  if (testZone) return utc + *testZone;
  std::time_t seconds = utc.Unix();
  std::tm local;
  localtime_r(&seconds, &local);
  // tm_gmtoff is in seconds east of UTC and includes daylight saving time at that moment.
  return utc + TimeSpan::Seconds(double(local.tm_gmtoff));
}
// Set at real time 5 s, the clock reads 3 s later at 8 s.
void Clock::SetUtc(DateTime now) { testUtc = now.ticks - std::int64_t(Real() * TimeSpan::PerSecond); }
void Clock::SetZone(TimeSpan offset) { testZone = offset; }

}  // namespace engine
