#pragma once
// The missions of the character Ysola: daily, weekly, and those of two events.
#include "client.hpp"

// One of them can be collected, or the special ones wait to be chosen. None: of any kind.
bool CheckYsolaMissionAlarm(Defines::MissionType type = Defines::MissionType::None);
// Challenges stand in groups. Each shows the first that is still to be done, or its last one.
int YsolaGroupOf(int missionID);            // one without a group is a group of its own
List<Ref<MissionInfoScript>> OneOfEachYsolaGroup(const List<Ref<MissionInfoScript>>& missions);

bool CheckYsolaDailyMissionNoticeAlaram();  // one of today's isn't cleared yet
int YsolaSpecialMissionRemainCount();       // how often the special ones can be renewed today
bool YsolaSpecialMissionInitCheck();        // none of the special ones was begun

namespace ZKUserInfo {

bool IsOpenYsolaMissionEvent();
bool CheckYsolaEvent();

}  // namespace ZKUserInfo
