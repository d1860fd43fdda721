#pragma once
// The server's numbered seasons: days, weeks, and those of the modes.
#include "client.hpp"

namespace ZKUserInfo {

Ref<SeasonData> GetSeasonData(Defines::SeasonType type);
int SeasonCount(Defines::SeasonType type);          // -1 while the season isn't known
int SeasonState(Defines::SeasonType type);          // the same
TimeSpan TimeUntil(DateTime moment, DateTime now);  // TimeSpan::Min() when it has passed

// The present season is over: asks the server until it has begun the next one, which it may do a little late, and also
// after a refusal or a lost connection.
Task<> NextSeason(Defines::SeasonType type, double pause = 1);

// Ask the server for the seasons when the one that is known has ended.
void CheckArenaSeason();
void CheckRankerWarSeason();
void CheckTotalRankerWarSeason();

}  // namespace ZKUserInfo
