#pragma once
// Whether something can be collected in an event, or in what the shop sells.
#include "client.hpp"

namespace ZKUserInfo {

bool GetEventRedDot(const Ref<UserTimeEvent>& event);  // events with a button of their own
bool IsAlarm(const UserTimeEvent& event);              // events in the event popup
bool IsAlarm(const List<Ref<MissionInfoScript>>& missions);
bool IsAlarm(const ShopInfo& goods);

bool CheckWuskEventRedDot(const UserTimeEvent& event);
bool CheckSeasonalEventRedDot(const UserTimeEvent& event);
std::vector<int> GetSeasonalEventRewaredData();  // the eight rewards of the running event; empty without one

}  // namespace ZKUserInfo
