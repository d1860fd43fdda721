/*
 * Reads the system's memory report every five seconds as part of the frame and fires an event when
 * memory turns short.
 */
#include "engine/memory.hpp"

#include <charconv>

#include "engine/files.hpp"
#include "engine/loop.hpp"

namespace engine {

namespace {
constexpr double Pause = 5;  // seconds

// Answers -1 when the name or a number is missing; IsShort then says no.
double Kilobytes(std::string_view report, std::string_view name) {
  auto at = report.find(name);
  if (at == report.npos) return -1;
  at = report.find_first_of("0123456789", at);
  double value = -1;
  if (at != report.npos) std::from_chars(report.data() + at, report.data() + report.size(), value);
  return value;
}
}  // namespace

bool Memory::IsShort(std::string_view report, bool before) {
  double all = Kilobytes(report, "MemTotal:"), left = Kilobytes(report, "MemAvailable:");
  // Of 1000, short begins below 50 and ends only at 100, so values in between don't flicker.
  return all > 0 && left >= 0 && left < all / (before ? 10 : 20);
}

void Memory::Watch() {
  // A static's initialiser runs once, so further calls add no second watcher.
  static bool once = (Loop::Add(Loop::Phase::Messages, [next = 0.0, isShort = false]() mutable {
    if (Clock::Real() < next) return;
    next = Clock::Real() + Pause;
    bool before = std::exchange(isShort, IsShort(ReadFile("/proc/meminfo").value_or(""), isShort));
    if (isShort && !before) low.Fire();
  }), true);
  (void)once;
}

}  // namespace engine
