#pragma once
// How long something still lasts, in the player's language.
#include "client.hpp"

namespace ZKUserInfo {

std::string GetTimeOverString(TimeSpan span);  // whole days, or hours, or minutes
std::string GetTimeOverStringVer2(TimeSpan span);
std::string GetHoursMinutesString(TimeSpan span);  // 26 h 5 min
std::string GetLeftTimeString(TimeSpan span);      // days and hours, or hours and minutes, or minutes
std::string GetLeftTimeStringVer2(TimeSpan span);  // down to the second
std::string GetLeftMinuteSecondString(float seconds);
std::string GetLevelOverString(std::int64_t exp);  // the level that the experience reaches
DateTime GetCorrectTimeFromUTC0(DateTime time);    // in the time zone of the domestic build

}  // namespace ZKUserInfo
