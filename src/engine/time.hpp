#pragma once
// Moments and spans in ticks of 100 ns, and the four clocks of the client.
//
// Game time stands still or runs faster with the time scale; real time is for click windows and
// movies; device time is the calendar. The frame loop drives all of them, so tests can too.
#include <compare>
#include <cstdint>
#include <string>

namespace engine {

struct TimeSpan {
  std::int64_t ticks = 0;
  static constexpr std::int64_t PerSecond = 10'000'000, PerDay = PerSecond * 86'400;
  static constexpr TimeSpan Days(double d) { return {std::int64_t(d * PerDay)}; }
  static constexpr TimeSpan Hours(double h) { return {std::int64_t(h * 3600 * PerSecond)}; }
  static constexpr TimeSpan Minutes(double m) { return {std::int64_t(m * 60 * PerSecond)}; }
  static constexpr TimeSpan Seconds(double s) { return {std::int64_t(s * PerSecond)}; }
  static constexpr TimeSpan Min() { return {INT64_MIN}; }
  static constexpr TimeSpan Max() { return {INT64_MAX}; }
  int Days() const { return int(ticks / PerDay); }                    // the parts of d.hh:mm:ss.fff
  int Hours() const { return int(ticks / (3600 * PerSecond) % 24); }
  int Minutes() const { return int(ticks / (60 * PerSecond) % 60); }
  int Seconds() const { return int(ticks / PerSecond % 60); }
  int Milliseconds() const { return int(ticks / 10'000 % 1000); }
  double TotalDays() const { return double(ticks) / PerDay; }
  double TotalHours() const { return double(ticks) / (3600.0 * PerSecond); }
  double TotalMinutes() const { return double(ticks) / (60.0 * PerSecond); }
  double TotalSeconds() const { return double(ticks) / PerSecond; }
  friend TimeSpan operator+(TimeSpan a, TimeSpan b) { return {a.ticks + b.ticks}; }
  friend TimeSpan operator-(TimeSpan a, TimeSpan b) { return {a.ticks - b.ticks}; }
  auto operator<=>(const TimeSpan&) const = default;
};

struct DateTime {
  std::int64_t ticks = 0;  // since the first day of the year 1
  static constexpr std::int64_t Last = 3'155'378'975'999'999'999;  // the end of the year 9999
  static DateTime Of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, int ms = 0);
  static DateTime FromUnix(std::int64_t seconds, std::int64_t nanoseconds = 0);
  static constexpr DateTime Max() { return {Last}; }

  int Year() const;
  int Month() const;
  int Day() const;
  int Hour() const { return int(ticks / (3600 * TimeSpan::PerSecond) % 24); }
  int Minute() const { return int(ticks / (60 * TimeSpan::PerSecond) % 60); }
  int Second() const { return int(ticks / TimeSpan::PerSecond % 60); }
  int Millisecond() const { return int(ticks / 10'000 % 1000); }
  int DayOfWeek() const { return int((ticks / TimeSpan::PerDay + 1) % 7); }  // Sunday is 0
  DateTime Date() const { return {ticks - ticks % TimeSpan::PerDay}; }
  std::int64_t Unix() const;

  // yyyy yy MM M dd d HH H hh h mm m ss s fff tt; 'text' and any other character as they stand
  std::string Format(const char* pattern) const;

  friend DateTime operator+(DateTime t, TimeSpan s) { return {t.ticks + s.ticks}; }
  friend DateTime operator-(DateTime t, TimeSpan s) { return {t.ticks - s.ticks}; }
  friend TimeSpan operator-(DateTime a, DateTime b) { return {a.ticks - b.ticks}; }
  auto operator<=>(const DateTime&) const = default;
};

namespace Clock {

double Game();        // seconds of scaled time since the start
double Real();        // seconds since the start, whatever the time scale
float Delta();        // of this frame in game time; inside a fixed step, the fixed step
float RealDelta();
float FixedDelta();   // 0.02 s
std::int64_t Frame(); // counted from 1

float Scale();
void SetScale(float scale);  // 0 to 20

DateTime Utc();                            // the device's calendar
DateTime Local();
DateTime Local(DateTime utc);              // a moment as the clocks show it here
void SetUtc(DateTime now);                 // for tests: goes on from there with real time
void SetZone(TimeSpan offset);             // for tests: local time minus UTC

}  // namespace Clock

}  // namespace engine
