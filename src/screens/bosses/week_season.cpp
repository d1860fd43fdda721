/*
 * Ties a screen to the week in which it was opened. Watch notes the season's number, and from then
 * on two server events, fresh season data and a score update, hand theirs to Follow. Follow ends
 * the screen when the number has grown. The clock beside it only shows the time left and runs
 * NextSeason at zero.
 */
#include "screens/bosses/week_season.hpp"

#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "state/seasons.hpp"
#include "ui/popup/popup_stack.hpp"

using Defines::SeasonType;

// Without data for the week this is 0, so any real season number counts as later.
static int Count() {
  auto week = ZKUserInfo::GetSeasonData(SeasonType::Week);
  return week ? week->seasonCount : 0;
}

void WeekSeason::Watch() {
  seasonCount_ = Count();
  auto& events = Managers::Server().Events();
  events.OnGetSeasonDataAck.Subscribe(&screen_, [this](Errors) { Follow(Count()); });
  events.OnChangeUpdateOtherBossScoreDataNotAck.Subscribe(&screen_, [this](auto& score, auto&) {
    if (score) Follow(score->weekSeasonCount);
  });
}
void WeekSeason::Watch(const Link<ZWTMPro>& text) {
  Watch();
  Show(text);
}
void WeekSeason::Show(const Link<ZWTMPro>& text) {
  constexpr int Days = 13843, Hours = 13844;
  auto week = ZKUserInfo::GetSeasonData(SeasonType::Week);
  if (!week) return;
  // The text is captured by reference and used until the countdown ends, so it has to be a member
  // of the screen, not a local.
  countdown_.To(week->endTime, [&text](TimeSpan left) {
    // Two units at a time: 1 day and 5 hours show as 1 and 5, and 5 hours 20 minutes as 5 and 20.
    // The string is set first because the numbers go into it.
    bool days = left.Days() > 0;
    text->SetStringID(days ? Days : Hours);
    days ? text->SetText(left.Days(), left.Hours()) : text->SetText(left.Hours(), left.Minutes());
  }, [this] { screen_.Run(ZKUserInfo::NextSeason(SeasonType::Week)); });
}

void WeekSeason::Follow(int seasonCount) {
  constexpr int ClosedNow = 77494;
  // From week 12, another 12 does nothing and 13 ends the screen. The exchange runs only for a
  // later week, so changed_ isn't used up by an ordinary update, and two events for the same
  // change end the screen once.
  if (seasonCount <= seasonCount_ || std::exchange(changed_, true)) return;
  screen_.Run(Managers::Get<PopupStack>().End(&screen_, ClosedNow));
}
