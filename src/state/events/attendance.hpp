#pragma once
// What a new day of the server brings: fresh season data, and the player's attendance.
#include "client.hpp"

namespace ZKUserInfo {

void CheckSeasonEndTime();  // asks for new seasons when one has ended, unless a tutorial plays
Task<> CheckAttendance();   // attends today, if that is still to be done
void CheckEventAttendance();
Ref<EventAttendanceData> GetListEventAttendanceData(int eventSubID);

}  // namespace ZKUserInfo
