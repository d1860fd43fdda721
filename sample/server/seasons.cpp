/*
 * Works out which season of a type runs now and which state it is in. Calendar types are computed
 * from a fixed first day and store nothing; the other types keep one SeasonData each in the
 * world's records, which Now moves forward when it is asked. The other methods call Now first, so
 * that they count from a season that is up to date.
 */
#include "seasons.hpp"

#include "model/lists.hpp"

namespace sample {
namespace {

using Defines::SeasonType;

struct State { int state; double days; };
struct Kind { SeasonType type; std::vector<State> states; };
// States follow each other in the order of this list, not of their numbers: WorldRankerArena goes
// 1, 2, 3 and then 0. The days of a kind add up to the length of its season, here 14, and have to
// be more than zero for Now to catch up.
const std::vector<Kind> kinds = {
    {SeasonType::Arena, {{1, 7}}},
    {SeasonType::RankSwapArena, {{1, 6.5}, {2, .5}}},
    {SeasonType::RandomShop, {{0, 1}}},
    {SeasonType::WorldRankerArena, {{1, 5}, {2, 6}, {3, 2}, {0, 1}}},
    {SeasonType::GuildDungeon, {{0, 6}, {1, 1}}},
    {SeasonType::WorldBossDungeon, {{0, 3}, {1, 2}, {2, 1}, {3, 1}}},
    {SeasonType::DataWorld, {{0, 1}, {1, 1}, {2, 1}, {3, 1}, {4, 1}, {5, 1}, {6, 1}, {7, 1}}}};
constexpr struct { SeasonType type; double days; } calendar[] = {
    {SeasonType::Day, 1}, {SeasonType::Week, 7}, {SeasonType::Month, 30}, {SeasonType::Hour, 1. / 24}};

// Sets number, start and end only; state and stateTime are stale until FindState runs.
void Begin(SeasonData& season, const Kind& kind, DateTime at) {
  ++season.seasonCount;
  season.startTime = season.endTime = at;
  for (auto& state : kind.states) season.endTime = season.endTime + TimeSpan::Days(state.days);
}
// stateTime becomes the end of the current state. A state ends just when the next begins: 6.5 days
// into RankSwapArena the first comparison fails and state 2 is chosen.
void FindState(SeasonData& season, const Kind& kind, DateTime now) {
  season.stateTime = season.startTime;
  for (auto& state : kind.states) {
    season.seasonState = state.state;
    season.stateTime = season.stateTime + TimeSpan::Days(state.days);
    if (now < season.stateTime) return;
  }
}

// Seasons are counted from 0 at the first day. For a week on 10 January 2024, 9 days have passed:
// the count is 1, the start is 8 January, the state is 2 and it ends on 11 January. A month is a
// fixed 30 days here.
Ref<SeasonData> OfCalendar(SeasonType type, double days) {
  auto first = DateTime::Of(2024, 1, 1);         // a Monday
  auto now = Clock::Utc();
  auto length = TimeSpan::Days(days).ticks;
  auto season = New<SeasonData>();
  season->seasonType = type;
  season->seasonCount = int((now - first).ticks / length);
  season->startTime = first + TimeSpan{length * season->seasonCount};
  season->endTime = season->stateTime = season->startTime + TimeSpan{length};
  if (type == SeasonType::Week) {                // its state is the day
    season->seasonState = int((now - season->startTime).ticks / TimeSpan::Days(1).ticks);
    season->stateTime = season->startTime + TimeSpan::Days(season->seasonState + 1);
  }
  return season;
}

}  // namespace

Ref<SeasonData> Seasons::Now(SeasonType type) {
  for (auto& one : calendar) if (one.type == type) return OfCalendar(type, one.days);
  auto kind = std::ranges::find(kinds, type, &Kind::type);
  // An unknown type gives null, which Open checks for.
  if (kind == kinds.end()) return {};
  auto& known = world_.All<SeasonData>();
  auto season = Find(known, &SeasonData::seasonType, type);
  auto now = Clock::Utc();
  if (!season) {
    season = New<SeasonData>();
    season->seasonType = type;
    // The very first season starts at the beginning of the day, not at the moment of asking.
    Begin(*season, *kind, now.Date());
    known.push_back(season);
  }
  while (season->endTime <= now) Begin(*season, *kind, season->endTime);
  // By now each missed season has been begun at the end of the one before, so the numbers stay
  // right after a long pause.
  FindState(*season, *kind, now);
  // A copy, so that callers can't change the remembered season through it.
  return New<SeasonData>(*season);
}

// The type has to be one of kinds. State 2 of WorldRankerArena ends 5 + 6 = 11 days after the
// start; a state that isn't listed gives the end of the season.
DateTime Seasons::EndOf(SeasonType type, int state) {
  auto at = Now(type)->startTime;
  for (auto& one : std::ranges::find(kinds, type, &Kind::type)->states) {
    at = at + TimeSpan::Days(one.days);
    if (one.state == state) break;
  }
  return at;
}

// With seasons of 7 days and number 5 running, number 3 began 14 days before the current start,
// and number 6 begins 7 days after it.
DateTime Seasons::StartOf(SeasonType type, int season) {
  auto now = Now(type);
  return now->startTime - TimeSpan{(now->endTime - now->startTime).ticks * (now->seasonCount - season)};
}

List<Ref<SeasonData>> Seasons::All() {
  auto all = List<Ref<SeasonData>>::Empty();
  for (auto& one : calendar) all.push_back(Now(one.type));
  for (auto& kind : kinds) all.push_back(Now(kind.type));
  return all;
}

void Seasons::Open(SeasonType type, int state) {
  auto now = Clock::Utc();
  // Also makes sure that a remembered season exists, which is looked up and changed below.
  auto old = Now(type);
  auto kind = std::ranges::find(kinds, type, &Kind::type);
  if (!old || kind == kinds.end()) return LogWarning("season {} can't be opened", int(type));
  // The start is moved back by the states that come before the wanted one: for state 2 of
  // WorldBossDungeon by 3 + 2 = 5 days, so that FindState arrives at it right now.
  auto start = now;
  for (auto& one : kind->states) {
    if (one.state == state) break;
    start = start - TimeSpan::Days(one.days);
  }
  auto season = Find(world_.All<SeasonData>(), &SeasonData::seasonType, type);
  auto order = [&](int wanted) { return std::ranges::find(kind->states, wanted, &State::state); };
  // Begin counts up. Taking one off first keeps the number when the wanted state still lies ahead;
  // the running state or an earlier one gets the next number.
  if (order(state) > order(old->seasonState)) --season->seasonCount;
  Begin(*season, *kind, start);
}

}  // namespace sample
