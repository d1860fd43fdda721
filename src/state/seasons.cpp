#include "state/seasons.hpp"

#include "core/game_connection.hpp"
#include "model/lists.hpp"
#include "state/clock.hpp"
#include "state/user_info.hpp"

namespace ZKUserInfo {

Ref<SeasonData> GetSeasonData(Defines::SeasonType type) {
  return Find(my.seasonData, &SeasonData::seasonType, type);
}
int SeasonCount(Defines::SeasonType type) {
  auto season = GetSeasonData(type);
  return season ? season->seasonCount : -1;
}
int SeasonState(Defines::SeasonType type) {
  auto season = GetSeasonData(type);
  return season ? season->seasonState : -1;
}
TimeSpan TimeUntil(DateTime moment, DateTime now) { return moment < now ? TimeSpan::Min() : moment - now; }

Task<> NextSeason(Defines::SeasonType type, double pause) {
  constexpr double AfterRefusal = 60;      // which the player reads each time
  static Awaited asked;
  auto now = [type] {
    auto season = GetSeasonData(type);
    return season ? std::tuple(season->seasonCount, season->seasonState, season->stateTime, season->endTime)
                  : std::tuple(-1, -1, DateTime(), DateTime());
  };
  for (auto last = now(); now() == last;) {
    if (asked.Over()) asked = Managers::Server().Ask(GetSeasonDataReq());
    auto answer = co_await SentRequest<PGetSeasonDataAck>(asked);
    if (now() != last) co_return;
    co_await Seconds(answer.came && answer != Errors::S_OK ? std::max(pause, AfterRefusal) : pause);
  }
}
Task<> FollowSeason(Defines::SeasonType type, DateTime (*end)(const SeasonData&), double pause) {
  for (;; co_await Seconds(pause)) {
    auto season = GetSeasonData(type);
    if (season && end(*season) <= GetTime(Define::TimeType::ServerUTC)) co_await NextSeason(type, pause);
  }
}

}  // namespace ZKUserInfo
