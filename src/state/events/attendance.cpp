#include "state/events/attendance.hpp"

#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "core/tutorial.hpp"
#include "model/lists.hpp"
#include "model/rules/times.hpp"
#include "state/events/time_events.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

namespace ZKUserInfo {

void CheckSeasonEndTime() {
  if (!Managers::TutorialPlays() && ExtendedHelper::CheckSeasonEndTime(my.seasonData))
    GameServerHubClient::GetSeasonDataReq(Managers::Server().Connection());
}

// A popup that shows yesterday's state is closed, and the player is told why.
static void CloseForNewDay(EPOPUP_TYPE type) {
  if (!Managers::Popup().IsPopupActive(type)) return;
  Managers::Popup().ClosePopupBox(type);
  ShowPush(30559);
}
static Task<bool> Answered(EPGameServer reply) {
  bool good = co_await Managers::Server().AwaitDelay(reply);
  if (!good) Managers::Popup().ShowClientError(Errors::E_Client_Unknown, true);
  co_return good;
}

Task<> CheckAttendance() {
  auto day = GetSeasonData(SeasonType::Day);
  if (!day || (my.AttendanceData && my.AttendanceData->seasonCount >= day->seasonCount)) co_return;
  CloseForNewDay(EPOPUP_TYPE::PopupYsolaEventMission);
  GameServerHubClient::CheckAttendanceReq(Managers::Server().Connection());
  if (!co_await Answered(EPGameServer::CheckAttendanceAck)) co_return;
  CloseForNewDay(EPOPUP_TYPE::PopupEvent);
  GameServerHubClient::CheckAutoAttendanceMissionDataReq(Managers::Server().Connection());
  if (co_await Answered(EPGameServer::CheckAutoAttendanceMissionDataAck)) CheckEventAttendance();
}

void CheckEventAttendance() {
  auto event = GetUserSystemTimeEvent(SystemEvent::Attendance_1001Gacha);
  auto attended = event ? GetListEventAttendanceData(event->eventSubID) : nullptr;
  auto day = GetSeasonData(SeasonType::Day);
  if (attended && day && day->seasonCount != attended->daySeasonCount)
    GameServerHubClient::CheckEventAttendanceReq(Managers::Server().Connection());
}
Ref<EventAttendanceData> GetListEventAttendanceData(int eventSubID) {
  return Find(my.eventAttendanceDatas, &EventAttendanceData::eventSubID, eventSubID);
}

}  // namespace ZKUserInfo
