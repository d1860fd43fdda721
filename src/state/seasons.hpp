#pragma once
// The server's numbered seasons: days, weeks, and those of the modes.
#include "client.hpp"

namespace ZKUserInfo {

Ref<SeasonData> GetSeasonData(Defines::SeasonType type);
int SeasonCount(Defines::SeasonType type);          // -1 while the season isn't known
int SeasonState(Defines::SeasonType type);          // the same
TimeSpan TimeUntil(DateTime moment, DateTime now);  // TimeSpan::Min() when it has passed

}  // namespace ZKUserInfo
