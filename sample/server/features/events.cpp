// Events: attendance, quizzes, and the records that a player has of each that runs.
#include "../answer.hpp"
#include "model/rules/one_of.hpp"

namespace sample {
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

std::optional<DateTime> WeekendEnds() {          // the one that is on
  constexpr int Saturday = 6;
  auto today = Clock::Utc().Date();
  int day = (today.DayOfWeek() + 7 - Saturday) % 7;
  if (day > 1) return {};
  return today + TimeSpan::Days(2 - day);
}

// Every player takes part in the other events of the world, from his first day on and for two weeks at a time.
DateTime EndOfPeriod(Visit& my) {
  constexpr int Length = 14;
  auto first = my->accountInfo->RegTime.Date();
  return first + TimeSpan::Days(((Clock::Utc().Date() - first).Days() / Length + 1) * Length);
}
Ref<UserTimeEvent> Join(Visit& my, const UserTimeEvent& event, DateTime end) {
  auto own = my.Record(&UserTimeEvent::UUID, event.UUID);
  auto account = own->AccountID;
  CopySame(event, *own);
  own->AccountID = account;
  own->startTime = my->accountInfo->RegTime.Date();
  // A chapter each day.
  if (event.eventType == TimeEventType::EventDungeon && event.eventSubID2)
    own->startTime = own->startTime + TimeSpan::Days(event.eventSubID2 - 1);
  // Its first day.
  if (event.eventType == TimeEventType::PuzzleEvent)
    own->eventSubID2 = my.Today() - (Clock::Utc().Date() - own->startTime).Days();
  own->endTime = end;
  return own;
}
AT(SignIn) {
  auto welcome = Welcome(my);
  auto weekendEnds = WeekendEnds();
  for (auto& event : my.hub.events) {
    bool returned = IsForReturned(*event), weekend = IsForWeekends(*event);
    if ((returned && !welcome) || (weekend && !weekendEnds)) continue;
    if (event->eventType == TimeEventType::AncientEvent && my.IsNewcomer()) continue;
    Join(my, *event, weekend ? *weekendEnds : returned ? welcome->closeTime : EndOfPeriod(my));
  }
}
AT(AfterAnswer) {                                // the season's ancient shows himself after the first floor
  if (my.IsNewcomer() || !my.Events(TimeEventType::AncientEvent).empty()) return;
  for (auto& event : my.hub.events)
    if (event->eventType == TimeEventType::AncientEvent) my.Tell(Join(my, *event, EndOfPeriod(my)));
}

AT(AfterAnswer) {                                // from the first one on that knows the event
  for (auto& event : my.Events(TimeEventType::Attendence))
    my.Record(&EventAttendanceData::eventSubID, event->eventSubID);
  for (auto& event : my.Events(TimeEventType::PuzzleEvent))
    my.Record(&EventQuizPuzzle::subEventID, event->eventSubID)->eventUID = event->UUID;
  for (auto& event : my.Events(TimeEventType::AutoAttendanceMission)) {
    auto own =
        my.Record(&EventAutoAttendanceMissionData::eventUID, event->UUID, &EventAutoAttendanceMissionData::eventSubID,
                  event->eventSubID, &EventAutoAttendanceMissionData::eventSubID2, event->eventSubID2);
    if (!own->startDaySeasonCount) own->startDaySeasonCount = my.Today();
  }
}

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
  auto event = Need(my.Event(TimeEventType::PuzzleEvent, ask.eventSubID));
  auto own = my.Record(&EventQuizPuzzle::subEventID, ask.eventSubID);
  auto quiz = Need(Tables().EventQuizPuzzle.Find(
      &EventQuizPuzzleScript::eventSubID, ask.eventSubID, [&](auto& row) { return row.quizNumber == ask.quizNum; }));
  Need(ask.quizNum == own->answerCount + 1 && my.Today() - event->eventSubID2 + 1 >= ask.quizNum);
  Need(ask.answerStr == quiz->quizAnswerString, E_AnswerEventQuizPuzzle_WrongAnswer);
  ++own->answerCount;
  for (auto [item, count] :
       {std::pair(quiz->rewardItemType1, quiz->rewardItemCount1), {quiz->rewardItemType2, quiz->rewardItemCount2}})
    if (item > 0) say.rewards.push_back(my.Gain(item, count));
  my.Tell(own);
  say.eventData = own;
}

}  // namespace
}  // namespace sample
