#pragma once
// The missions of the character Ysola: daily, weekly, and those of two events.
#include "client.hpp"

// One of them can be collected, or the special ones wait to be chosen. None: of any kind.
bool CheckYsolaMissionAlarm(Defines::MissionType type = Defines::MissionType::None);
bool CheckYsolaDailyMissionNoticeAlaram();  // one of today's isn't cleared yet
int YsolaSpecialMissionRemainCount();       // how often the special ones can be renewed today
bool YsolaSpecialMissionInitCheck();        // none of the special ones was begun
