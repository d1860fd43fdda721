/*
 * Turns time spans into text by choosing a string ID from the largest unit that is reached and
 * filling in the numbers. The helpers Text and WholeUnits carry the shared work.
 */
#include "state/time_texts.hpp"

#include "core/device_manager.hpp"
#include "state/units/level_curves.hpp"

namespace ZKUserInfo {

static std::string Text(int id, auto... values) { return Format(Managers::String().GetString(id), values...); }
// A span that has already run out shows 0 and not a negative number.
static int WholeMinutes(TimeSpan span) { return std::max(0, int(span.TotalMinutes())); }

// The three texts stand behind one another: days, hours, minutes.
static std::string WholeUnits(TimeSpan span, int days) {
  // With days = 12199, 50 hours give text 12199 with 2, 5 hours give 12200 with 5, and 30 minutes
  // give 12201 with 30.
  if (span.TotalDays() >= 1) return Text(days, int(span.TotalDays()));
  if (span.TotalHours() >= 1) return Text(days + 1, int(span.TotalHours()));
  return Text(days + 2, WholeMinutes(span));
}
std::string GetTimeOverString(TimeSpan span) { return WholeUnits(span, 12199); }
std::string GetTimeOverStringVer2(TimeSpan span) { return WholeUnits(span, 25730); }

std::string GetHoursMinutesString(TimeSpan span) { return Text(29181, int(span.TotalHours()), span.Minutes()); }

std::string GetLeftTimeString(TimeSpan span) {
  if (span.TotalDays() >= 1) return Text(13843, span.Days(), span.Hours());
  if (span.TotalHours() >= 1) return Text(13844, span.Hours(), span.Minutes());
  return Text(13845, WholeMinutes(span));
}
std::string GetLeftTimeStringVer2(TimeSpan span) {
  if (span.TotalDays() >= 1) return Text(61427, span.Days(), span.Hours(), span.Minutes());
  // The last second and negative spans all show as zero.
  if (span.TotalSeconds() <= 1) span = {};
  return Text(16468, span.Hours(), span.Minutes(), span.Seconds());
}
std::string GetLeftMinuteSecondString(float seconds) {
  int whole = int(seconds);
  // Exactly 60 stays in the seconds form, while 61 becomes 1 and 1.
  return seconds > 60 ? Text(25965, whole / 60, whole % 60) : Text(25966, whole);
}

std::string GetLevelOverString(std::int64_t exp) { return Text(41401, DataManager::GetUserLevel(exp)); }
DateTime GetCorrectTimeFromUTC0(DateTime time) {
  return Managers::Device().CheckKoreanBuild() ? time + TimeSpan::Hours(9) : time;
}

}  // namespace ZKUserInfo
