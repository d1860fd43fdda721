#pragma once
// The ten-day attendance, whose premium track is sold in the shop.
#include "client.hpp"

namespace ZKUserInfo {

bool CheckAttendance10DayFreeBuy();               // the premium track can be had for nothing now
bool UseAttendance10DayPremium();                 // the player has it
Task<> ShowPopupAttendance_10day(Ref<PBAttendance> arg = nullptr);  // opens it anew; ends when what is due was claimed
Task<> CheckAttenanceBuyProgress();               // claims what was bought and not yet used, once the player agrees

}  // namespace ZKUserInfo
