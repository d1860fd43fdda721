#pragma once
// What a new day of the server brings: the player's attendance.
#include "client.hpp"

namespace ZKUserInfo {

Task<> CheckAttendance();   // attends today, if that is still to be done
void CheckEventAttendance();
Ref<EventAttendanceData> GetListEventAttendanceData(int eventSubID);

}  // namespace ZKUserInfo

namespace DataManager {

inline auto GetEventAttendanceByEventSubID(std::int32_t eventSubID) {
  return Tables().EventAttendance.Find(&EventAttendanceScript::eventSubID, eventSubID);
}
inline auto GetEventAttendanceListByEventSubID(std::int32_t eventSubID) {
  return Tables().EventAttendance.All(&EventAttendanceScript::eventSubID, eventSubID);
}

}  // namespace DataManager
