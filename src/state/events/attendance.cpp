#include "state/events/attendance.hpp"

#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "model/lists.hpp"
#include "state/events/time_events.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

constexpr int DayIsOver = 30559;

namespace ZKUserInfo {

// A popup that shows yesterday's state is closed, and the player is told why.
static void CloseForNewDay(EPOPUP_TYPE type) {
  if (!Managers::Popup().IsPopupActive(type)) return;
  Managers::Popup().ClosePopupBox(type);
  ShowPush(DayIsOver);
}
template <class Packet>
static Task<bool> Answered(Request<Packet> request) {
  bool good = co_await Managers::Server().Send(request) == Errors::S_OK;
  if (!good) Managers::Popup().ShowClientError(Errors::E_Client_Unknown, true);
  co_return good;
}

Task<> CheckAttendance() {
  auto day = GetSeasonData(SeasonType::Day);
  if (!day || (my.AttendanceData && my.AttendanceData->seasonCount >= day->seasonCount)) co_return;
  // In a newcomer's first fights no day is counted, so that he comes here at each sign-in: has one ended at all?
  static SeenSeason seen(SeasonType::Day);
  bool dayHasEnded = seen.IsOver() || (my.AttendanceData && my.AttendanceData->seasonCount);
  if (dayHasEnded) CloseForNewDay(EPOPUP_TYPE::PopupYsolaEventMission);
  if (!co_await Answered(CheckAttendanceReq())) co_return;
  if (dayHasEnded) CloseForNewDay(EPOPUP_TYPE::PopupEvent);
  if (co_await Answered(CheckAutoAttendanceMissionDataReq())) CheckEventAttendance();
}

void CheckEventAttendance() {
  auto event = GetUserSystemTimeEvent(SystemEvent::Attendance_1001Gacha);
  auto attended = event ? GetListEventAttendanceData(event->eventSubID) : nullptr;
  auto day = GetSeasonData(SeasonType::Day);
  if (attended && day && day->seasonCount != attended->daySeasonCount)
    Managers::Server().Send(CheckEventAttendanceReq());
}
Ref<EventAttendanceData> GetListEventAttendanceData(int eventSubID) {
  return Find(my.eventAttendanceDatas, &EventAttendanceData::eventSubID, eventSubID);
}

}  // namespace ZKUserInfo
