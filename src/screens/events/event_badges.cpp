/*
 * Answers one question about an event: is there something in it to collect or do now. A switch on
 * the event type hands the event to one check, which compares the player's records with the script
 * tables or the current day and gives back a bool. Nothing is kept between calls, so the answer is
 * as fresh as the records. A type without a check gets no badge.
 */
#include "screens/events/event_badges.hpp"

#include "model/lists.hpp"
#include "state/events/attendance.hpp"
#include "state/events/event_red_dots.hpp"
#include "state/events/season_pass.hpp"
#include "state/items/items.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/missions/mission_progress.hpp"
#include "state/records.hpp"
#include "state/seasons.hpp"

using namespace Defines;

namespace {

// Days are counted as seasons, so this is a running number and not a date; it is 0 while there is
// no day data.
int Today() {
  auto day = ZKUserInfo::GetSeasonData(SeasonType::Day);
  return day ? day->seasonCount : 0;
}

bool CheckEventAttendance(const UserTimeEvent& event) {
  auto record = ZKUserInfo::GetListEventAttendanceData(event.eventSubID);
  // Two things must hold: today isn't recorded yet, and the table still has a day after the last
  // rewarded one. With 7 days rewarded and rows 1 to 7, a new day gives no badge.
  return record && record->daySeasonCount != Today() &&
         Tables().EventAttendance.Find(&EventAttendanceScript::eventSubID, event.eventSubID,
                                       [&](auto& row) { return row.day > record->rewardAttendance; });
}
bool CheckMissionEvent(const UserTimeEvent& event) {
  auto missions = DataManager::GetEventMission(event.eventSubID);
  // The season pass missions are a fallback, read only when the event has no missions of its own.
  if (missions.empty()) missions = DataManager::GetSeasonPassMission(event.eventSubID);
  return Has(missions, [](auto& row) {
    auto live = Managers::Mission().GetMission(row.missionID);
    // A mission that isn't live, or that was already cleared, can't give the badge; what is left
    // is judged by its condition.
    if (!live || Managers::Mission().IsClearMission(row.missionID)) return false;
    return row.missionType == MissionType::AllRepeatMission ? Managers::Mission().ConfirmClearSummonMission(*live)
                                                            : Managers::Mission().ConfirmClearMission(*live);
  });
}
bool CheckSeasonPass(const UserTimeEvent& event) {
  auto pass = ZKUserInfo::GetSeasonPassData(event.eventSubID);
  // A bought pass is judged by the cash counter alone, a free one by the base counter. At level 5
  // with 3 rewards taken, 3 < 5 gives a badge; at 5 taken it goes.
  return pass && (pass->buySeasonPass ? pass->cashRewardCount : pass->baseRewardCount) <
                     ZKUserInfo::GetSeasonPassLevel(event.eventSubID);
}
bool CheckPuzzle(const UserTimeEvent& event) {     // the next quiz is open
  constexpr int Quizzes = 7;
  auto record = ZKUserInfo::GetEventQuizPuzzle(event.eventSubID);
  int answered = record ? record->answerCount : 0;
  // eventSubID2 is the day number of the first quiz. If it is 100 and 2 quizzes are answered, the
  // third opens on day 102; a missing record counts as 0 answers.
  return answered < Quizzes && Today() >= event.eventSubID2 + answered;
}
bool CheckMarble(const UserTimeEvent& event) {     // a roll is possible, or a round has its reward
  auto record = ZKUserInfo::GetEventMarble(event.eventSubID);
  auto board = Tables().EventMarbleInfo.Find(&EventMarbleInfoScript::subEventType, event.eventSubID);
  if (!record || !board || ZKUserInfo::GetResourceValue(board->diceItemType) < board->diceCostCount) return false;
  // The record holds the stamina that was used, so the difference is what is left: 10 at most with
  // 7 used leaves 3, enough for a roll that takes 2.
  return board->staminaMax - record->stamina >= board->staminaReduceCount ||
         ZKUserInfo::GetResourceValue(board->staminaChargeItemType) > 0 ||
         Tables().EventMarbleCompleteInfo.Find(
             &EventMarbleCompleteInfoScript::subEventType, event.eventSubID, [&](auto& row) {
               // Matches rounds that were completed but not rewarded. With 5 completed and 3
               // rewarded, a row for round 4 or 5 counts, a row for 3 or 6 doesn't.
               return row.completeCount <= record->completeCycle && row.completeCount > record->rewardCycle;
             });
}

}  // namespace

bool HasEventBadge(const UserTimeEvent& event) {
  switch (event.eventType) {
    case TimeEventType::Attendence: return CheckEventAttendance(event);
    case TimeEventType::mission:
    case TimeEventType::AllRepeatMission: return CheckMissionEvent(event);
    case TimeEventType::SeasonPass: return CheckSeasonPass(event);
    case TimeEventType::PuzzleEvent: return CheckPuzzle(event);
    case TimeEventType::MarbleEvent: return CheckMarble(event);
    case TimeEventType::AutoAttendanceMission:
      // For this type eventSubID2 holds a kind, not a day, and kinds other than LevelEvent get no
      // badge.
      return event.eventSubID2 == int(AutoAttendanceMissionType::LevelEvent) && ZKUserInfo::IsAlarm(event);
    default: return false;
  }
}
