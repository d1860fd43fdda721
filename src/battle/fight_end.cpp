/*
 * Holds the player at the end of a fight until the server has answered, and leads him home when it
 * refuses or stays silent too long. HoldOut watches the report and, if there is something to tell,
 * leaves it to TellAtHome, which goes on waiting after he has left. LeaveRefused lets him read the
 * error before the scene sends him home.
 */
#include "battle/fight_end.hpp"

#include "battle/arrival.hpp"
#include "core/screen_covers.hpp"

using Define::EPOPUP_TYPE;

// The answer's handler has shown it; one that makes no sense has none.
Task<> ReadRefusal(bool answerCame) {
  if (!answerCame) Managers::Popup().ShowClientError(Errors::E_Client_Unknown);
  auto shown = [](EPOPUP_TYPE notice) {
    return Managers::Popup().IsWaitPopup(notice) || Managers::Popup().IsPopupActive(notice);
  };
  co_await Until([=] { return !shown(EPOPUP_TYPE::PopupConfirm) && !shown(EPOPUP_TYPE::PopupDungeonFail); });
}
Task<> LeaveRefused(Errors why, bool answerCame) {
  co_await ReadRefusal(answerCame);
  if (auto fight = CurrentScene<IFightEnd>()) fight->GoHomeRefused(why);
}

static Task<> TellAtHome(Awaited report, ToldLater later) {
  // Taken before the waits, so that a visit cancelled meanwhile keeps the late answer from being
  // told.
  auto visit = Managers::Server().Visit();
  co_await Until([=] { return report.Over(); });
  auto answer = report.Result();
  if (answer.error != Errors::S_OK) co_return;
  co_await Until([=] { return visit.Cancelled() || MayGreet(); });
  if (!visit.Cancelled()) later(answer.packet);
}
Task<> HoldOut(Awaited report, ToldLater later) {
  auto sign = ShowWaitSoon();
  for (auto since = Clock::Real(); !report.Over(); co_await NextFrame()) {
    if (!Managers::Server().IsConnected()) since = Clock::Real();  // he reads about that, and may have to choose
    if (Clock::Real() - since < PatienceAtEnd) continue;
    if (later) Start(TellAtHome(report, std::move(later)));
    co_return Managers::Scene().ReturnAfkScene();
  }
}
