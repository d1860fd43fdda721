#pragma once
// The server's numbered seasons: days, weeks, and those of the modes.
#include "core/game_connection.hpp"

namespace ZKUserInfo {

Ref<SeasonData> GetSeasonData(Defines::SeasonType type);
int SeasonCount(Defines::SeasonType type);          // -1 while the season isn't known
int SeasonState(Defines::SeasonType type);          // the same
TimeSpan TimeUntil(DateTime moment, DateTime now);  // TimeSpan::Min() when it has passed

// Fresh ones from the server, for who presses something. Who asks at the same time shares the answer.
SentRequest<PGetSeasonDataAck> AskForSeasons();
void DoubtSeasons();                                // a refusal may only mean that another one has begun
void CheckSeasonEndTime();                          // asks when one has ended, unless a tutorial plays

// The present season is over, or a state of it: asks the server until it has begun the next one, which it may do a
// little late, and also after a refusal or a lost connection. Who asks at the same time shares the answer.
Task<> NextSeason(Defines::SeasonType type, double pause = 1);

// Tells a screen once of each new season, or state of it: it asks the server anew before it shows anything of it.
class SeenSeason {
 public:
  explicit SeenSeason(Defines::SeasonType type) : type_(type), seen_(Now()) {}
  bool IsOver() {
    auto now = Now();
    return std::exchange(seen_, now) != now;
  }

 private:
  std::pair<int, int> Now() const { return {SeasonCount(type_), SeasonState(type_)}; }
  Defines::SeasonType type_;
  std::pair<int, int> seen_;
};

// Does so each time, while a screen that shows the season runs it.
inline DateTime EndOfSeason(const SeasonData& season) { return season.endTime; }
inline DateTime EndOfState(const SeasonData& season) { return season.stateTime; }
Task<> FollowSeason(Defines::SeasonType type, DateTime (*end)(const SeasonData&), double pause = 60);

}  // namespace ZKUserInfo
