/*
 * Reads the season records in my.seasonData and has the server renew them. All requests go through
 * AskForSeasons, which shares the one still running. The automatic callers first check Rests,
 * which holds them back after a refusal. FollowSeason waits for an end and then leaves the asking
 * to NextSeason.
 */
#include "state/seasons.hpp"

#include "core/game_connection.hpp"
#include "core/tutorial.hpp"
#include "model/lists.hpp"
#include "model/rules/times.hpp"
#include "state/clock.hpp"
#include "state/user_info.hpp"

namespace ZKUserInfo {

Ref<SeasonData> GetSeasonData(Defines::SeasonType type) { return Find(my.seasonData, &SeasonData::seasonType, type); }
int SeasonCount(Defines::SeasonType type) {
  auto season = GetSeasonData(type);
  return season ? season->seasonCount : -1;
}
int SeasonState(Defines::SeasonType type) {
  auto season = GetSeasonData(type);
  return season ? season->seasonState : -1;
}
TimeSpan TimeUntil(DateTime moment, DateTime now) { return moment < now ? TimeSpan::Min() : moment - now; }

static Awaited asked;
static double askedAt = 0;
SentRequest<PGetSeasonDataAck> AskForSeasons() {
  if (asked.Over()) {
    asked = Managers::Server().Ask(GetSeasonDataReq());
    // The rest counts from the sending, not the answer: refused after being sent at 100, it lasts
    // until 160.
    askedAt = Clock::Real();
  }
  return SentRequest<PGetSeasonDataAck>(asked);
}
// The player reads each refusal, so after one only he himself makes it ask.
static bool Rests() {
  constexpr double AfterRefusal = 60;
  auto last = asked.Result();
  return asked.Over() && last.came && last.error != Errors::S_OK && Clock::Real() < askedAt + AfterRefusal;
}
void DoubtSeasons() { if (!Rests()) AskForSeasons(); }
void CheckSeasonEndTime() {
  if (!Managers::TutorialPlays() && !Rests() && ExtendedHelper::CheckSeasonEndTime(my.seasonData)) AskForSeasons();
}

Task<> NextSeason(Defines::SeasonType type, double pause) {
  // Compares the times too, so a moved end counts as a change; so does the first arrival of an
  // unknown season.
  auto now = [type] {
    auto season = GetSeasonData(type);
    return season ? std::tuple(season->seasonCount, season->seasonState, season->stateTime, season->endTime)
                  : std::tuple(-1, -1, DateTime(), DateTime());
  };
  for (auto last = now(); now() == last; co_await Seconds(pause)) {
    if (!Rests()) co_await AskForSeasons();
    // Leaves right after the answer, without another pause.
    if (now() != last) co_return;
  }
}
Task<> FollowSeason(Defines::SeasonType type, DateTime (*end)(const SeasonData&), double pause) {
  for (;; co_await Seconds(pause)) {
    auto season = GetSeasonData(type);
    // The same pause goes on to NextSeason, so by default it retries each minute, not each second.
    if (season && end(*season) <= GetTime(Define::TimeType::ServerUTC)) co_await NextSeason(type, pause);
  }
}

}  // namespace ZKUserInfo
