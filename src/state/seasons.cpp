#include "state/seasons.hpp"

#include "core/game_connection.hpp"
#include "model/lists.hpp"
#include "model/rules/times.hpp"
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
  for (int last = SeasonCount(type); SeasonCount(type) <= last; co_await Seconds(pause)) {
    co_await Managers::Server().Send(GetSeasonDataReq());
    if (SeasonCount(type) > last) co_return;
  }
}

static void AskWhenOver(Defines::SeasonType type, DateTime SeasonData::*end) {
  auto season = GetSeasonData(type);
  if (season && Extension::IsTimeOver((*season).*end)) Managers::Server().Send(GetSeasonDataReq());
}
void CheckArenaSeason() { AskWhenOver(Defines::SeasonType::Arena, &SeasonData::endTime); }
void CheckRankerWarSeason() { AskWhenOver(Defines::SeasonType::RankSwapArena, &SeasonData::stateTime); }
void CheckTotalRankerWarSeason() { AskWhenOver(Defines::SeasonType::WorldRankerArena, &SeasonData::stateTime); }

}  // namespace ZKUserInfo
