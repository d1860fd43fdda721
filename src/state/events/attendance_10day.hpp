#pragma once
// The ten-day attendance, whose better rewards are sold, the first time perhaps for nothing.
#include "client.hpp"

struct PBAttendance;

namespace ZKUserInfo {

bool CheckAttendance10DayFreeBuy();                       // they can be had for nothing now
bool UseAttendance10DayPremium();                         // the player has them
Task<> ShowPopupAttendance_10day(Ref<PBAttendance> arg);  // opens the popup afresh and claims what is due
Task<> CheckAttenanceBuyProgress();  // claims what was bought and not used yet, after telling the player

}  // namespace ZKUserInfo
