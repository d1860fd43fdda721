#include "state/seasons.hpp"

#include "model/lists.hpp"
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

}  // namespace ZKUserInfo
