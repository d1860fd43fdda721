#pragma once
// The timed events of the player: attendance, event shops, passes, minigames, hot times. An event that
// ended is passed over; one that has not begun yet is found, and only CheckOpenUserTimeEvent minds.
#include "client.hpp"

namespace ZKUserInfo {

// The first one, or none
Ref<UserTimeEvent> GetUserTimeEvent(Defines::TimeEventType type);
Ref<UserTimeEvent> GetUserTimeEvent(Defines::TimeEventType type, int eventSubID);
// The first that matches. With checkTimerOver there is none when that one is over.
Ref<UserTimeEvent> GetUserTimeEvent(Defines::TimeEventType type, int eventSubID, int eventSubID2, bool checkTimerOver);
Ref<UserTimeEvent> GetUserSystemTimeEvent(Defines::SystemEvent event);
Ref<UserTimeEvent> GetUserTimeEventSeasonPassByGoodsID(std::int64_t goodsID);
Ref<UserTimeEvent> GetAncientEvent();
Ref<UserTimeEvent> GetAncientSeasonPassEvent();

List<Ref<UserTimeEvent>> GetListUserTimeEvent(Defines::TimeEventType type);
inline auto GetActiveUserTimeEvents(Defines::TimeEventType type) { return GetListUserTimeEvent(type); }
// With those that are over, by eventSubID.
List<Ref<UserTimeEvent>> GetUserTimeEventList(Defines::TimeEventType type);

bool CheckOpenUserTimeEvent(const Ref<UserTimeEvent>& event);  // has begun and has not ended
bool IsLevelEvent(const UserTimeEvent& event);                 // missions that open with the player's level

}  // namespace ZKUserInfo
