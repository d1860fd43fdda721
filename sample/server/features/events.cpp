// Events: attendance, quizzes, and the records that a player has of each that runs.
#include "model/rules/one_of.hpp"
#include "periods.hpp"

namespace sample {

std::vector<std::pair<TimeEventType, WhenOver::Ending>>& WhenOver::All() {
  static std::vector<std::pair<TimeEventType, Ending>> all;
  return all;
}

namespace {

// Who was away for long is welcomed with events of his own for a while, though not again too soon.
Ref<CombackUserData> Welcome(Visit& my) {
  auto most = [](ConstDefType days) { return int(GetConstValue(days)); };
  auto lastDay = my->gameProgressInfo->dailySeasonCount;
  auto& welcomes = my->combackUserData;
  bool longAway = lastDay && my.Today() - lastDay >= most(ConstDefType::ComebackUserReturnPeriod);
  if (longAway && !Has(welcomes, [&](auto& one) {
        return my.Today() - one.updateDaySeason < most(ConstDefType::ComebackUserStateCycle);
      })) {
    auto welcome = my.Record(&CombackUserData::eventSubID, 1);
    welcome->updateDaySeason = my.Today();
    welcome->closeTime = welcome->endTime =
        Clock::Utc() + TimeSpan::Days(most(ConstDefType::ComebackUserstateduration));
  }
  return Find(welcomes, [](auto& one) { return one.closeTime > Clock::Utc(); });
}
bool IsForReturned(const UserTimeEvent& event) {
  return bool(Tables().EventInfo.Find(&EventInfoScript::eventType, event.eventType, [&](auto& row) {
    return row.eventSubID == event.eventSubID && row.groupType == TimeEventType::CombackUser;
  }));
}

// On weekends training and the tower have other landscapes.
bool IsForWeekends(const UserTimeEvent& event) {
  return IsOneOf(event.eventType, TimeEventType::AFKBattleChangeBackground, TimeEventType::RicePotEventBackground);
}

// The season's ancient, and the summons from which one visits him
bool IsOfAncients(const UserTimeEvent& event) {
  if (event.eventType == TimeEventType::AncientEvent) return true;
  auto banner = event.eventType == TimeEventType::GachaEvent
                    ? Tables().GachaInfo.Find(&GachaInfoScript::gachaType, event.eventSubID)
                    : nullptr;
  return banner && banner->gachaEventType == GachaEventType::Fixed;
}

// Periods -------------------------------------------------------------------------------------------

struct Period { DateTime begins, ends; };

std::optional<Period> Weekend() {                // the one that is on
  constexpr int Saturday = 6;
  auto today = Clock::Utc().Date();
  int day = (today.DayOfWeek() + 7 - Saturday) % 7;
  if (day > 1) return {};
  return Period{today - TimeSpan::Days(day), today + TimeSpan::Days(2 - day)};
}
Period PeriodOf(const CombackUserData& welcome) {
  auto days = GetConstValue(ConstDefType::ComebackUserstateduration);
  return {(welcome.closeTime - TimeSpan::Days(double(days))).Date(), welcome.closeTime};
}
// Every player takes part in the other events of the world, from his first day on and for two weeks at a time.
Period Fortnight(Visit& my) {
  constexpr int Length = 14;
  auto first = my->accountInfo->RegTime.Date();
  auto begins = first + TimeSpan::Days((Clock::Utc().Date() - first).Days() / Length * Length);
  return {begins, begins + TimeSpan::Days(Length)};
}

void Join(Visit& my, const UserTimeEvent& event, Period period) {
  constexpr std::int64_t Periods = 100'000, System = 1'000'000;  // the client knows some by their number
  auto last = Find(my->userTimeEvent, [&](auto& one) { return (one.UUID - event.UUID) % Periods == 0; });
  if (last && last->endTime == period.ends) return;
  auto own = New<UserTimeEvent>(event);
  own->AccountID = my.Id();
  if (event.UUID < System) own->UUID += Periods * (period.begins - my->accountInfo->RegTime.Date()).Days();
  own->startTime = period.begins;
  own->endTime = period.ends;
  // A chapter each day.
  if (event.eventType == TimeEventType::EventDungeon && event.eventSubID2)
    own->startTime = own->startTime + TimeSpan::Days(event.eventSubID2 - 1);
  // Its first day.
  if (event.eventType == TimeEventType::PuzzleEvent)
    own->eventSubID2 = my.Today() - (Clock::Utc().Date() - own->startTime).Days();
  if (last) {
    my.player->ForgetEvent(last->UUID);
    for (auto& [type, end] : WhenOver::All()) if (type == last->eventType) end(my, *last);
    RemoveFirst(my->userTimeEvent, &UserTimeEvent::UUID, last->UUID);
    if (last->UUID != own->UUID) my.changes->removeUserTimeEvent.push_back(last->UUID);
  }
  my->userTimeEvent.push_back(own);
  my.Tell(own);
}
void JoinAll(Visit& my) {
  auto welcome = Welcome(my);
  auto weekend = Weekend();
  for (auto& event : my.hub.events) {
    bool returned = IsForReturned(*event), onWeekends = IsForWeekends(*event);
    if ((returned && !welcome) || (onWeekends && !weekend)) continue;
    if (my.IsNewcomer() && IsOfAncients(*event)) continue;
    Join(my, *event, onWeekends ? *weekend : returned ? PeriodOf(*welcome) : Fortnight(my));
  }
}
AT(Dawn) { JoinAll(my); }
AT(AfterAnswer) {                                // the season's ancient shows himself after the first floor
  if (!my.IsNewcomer() && my.Events(TimeEventType::AncientEvent).empty()) JoinAll(my);
}

// Attendance and quizzes ------------------------------------------------------------------------------

AT(AfterAnswer) {                                // from the first one on that knows the event
  for (auto& event : my.Events(TimeEventType::Attendence))
    my.Record(&EventAttendanceData::eventSubID, event->eventSubID);
  for (auto& event : my.Events(TimeEventType::PuzzleEvent))
    my.Open(&EventQuizPuzzle::eventUID, event->UUID, &EventQuizPuzzle::subEventID, event->eventSubID);
  for (auto& event : my.Events(TimeEventType::AutoAttendanceMission)) {
    auto own =
        my.Open(&EventAutoAttendanceMissionData::eventUID, event->UUID, &EventAutoAttendanceMissionData::eventSubID,
                event->eventSubID, &EventAutoAttendanceMissionData::eventSubID2, event->eventSubID2);
    if (!own->startDaySeasonCount) own->startDaySeasonCount = my.Today();
  }
}

const WhenOver attendance(TimeEventType::Attendence, [](Visit& my, auto& over) {
  auto own = my.Record(&EventAttendanceData::eventSubID, over.eventSubID);
  own->rewardAttendance = 0;
  own->daySeasonCount = 0;
  my.Tell(own);
});

// Each running event pays once a day, until its days are over.
ANSWER(CheckEventAttendance) {
  for (auto& event : my.Events(TimeEventType::Attendence)) {
    auto own = my.Record(&EventAttendanceData::eventSubID, event->eventSubID);
    auto next = Tables().EventAttendance.Find(&EventAttendanceScript::eventSubID, event->eventSubID,
                                              [&](auto& row) { return row.day == own->rewardAttendance + 1; });
    if (own->daySeasonCount == my.Today()) continue;
    own->daySeasonCount = my.Today();
    if (next) {
      ++own->rewardAttendance;
      my.Gain(next->resultType, next->resultCount);
    }
    my.Tell(own);
  }
  say.attendance = my.All<EventAttendanceData>();
}
ANSWER(CheckAutoAttendanceMissionData) { say.autoAttendanceMissionDataList = my.All<EventAutoAttendanceMissionData>(); }

// A quiz opens each day, and they are answered in their order.
ANSWER(AnswerEventQuizPuzzle) {
  auto event = my.Running(TimeEventType::PuzzleEvent, ask.eventSubID);
  auto own = my.Record(&EventQuizPuzzle::eventUID, event->UUID, &EventQuizPuzzle::subEventID, ask.eventSubID);
  auto quiz = Need(Tables().EventQuizPuzzle.Find(
      &EventQuizPuzzleScript::eventSubID, ask.eventSubID, [&](auto& row) { return row.quizNumber == ask.quizNum; }));
  Need(ask.quizNum == own->answerCount + 1 && my.Today() - event->eventSubID2 + 1 >= ask.quizNum);
  Need(ask.answerStr == quiz->quizAnswerString, E_AnswerEventQuizPuzzle_WrongAnswer);
  ++own->answerCount;
  for (auto& item : RewardsOf(*quiz)) say.rewards.push_back(my.Gain(*item));
  my.Tell(own);
  say.eventData = own;
}

}  // namespace
}  // namespace sample
