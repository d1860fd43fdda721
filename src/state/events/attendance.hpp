#pragma once
// What a new day of the server brings: the player's attendance.
#include "client.hpp"

namespace ZKUserInfo {

Task<> CheckAttendance();   // attends today, if that is still to be done
void CheckEventAttendance();
Ref<EventAttendanceData> GetListEventAttendanceData(int eventSubID);

}  // namespace ZKUserInfo
