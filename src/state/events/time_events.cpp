/*
 * Looks up the player's timed events in my.userTimeEventList by type, sub ids or UUID and returns
 * the entries themselves. Searches that pass Runs skip an ended entry and go on to later ones.
 * CheckOpenUserTimeEvent is the stricter test, for callers that also need the event to have begun.
 */
#include "state/events/time_events.hpp"

#include "model/lists.hpp"
#include "model/rules/times.hpp"
#include "state/user_info.hpp"

using Defines::TimeEventType;

namespace ZKUserInfo {

static bool Runs(const UserTimeEvent& event) { return !Extension::IsTimeOver(event.endTime); }

Ref<UserTimeEvent> GetUserTimeEvent(TimeEventType type) {
  return Find(my.userTimeEventList, &UserTimeEvent::eventType, type, Runs);
}
Ref<UserTimeEvent> GetUserTimeEvent(TimeEventType type, int eventSubID) {
  return Find(my.userTimeEventList, &UserTimeEvent::eventType, type, &UserTimeEvent::eventSubID, eventSubID, Runs);
}
Ref<UserTimeEvent> GetUserTimeEvent(TimeEventType type, int eventSubID, int eventSubID2, bool checkTimerOver) {
  auto event = Find(my.userTimeEventList, &UserTimeEvent::eventType, type, &UserTimeEvent::eventSubID, eventSubID,
                    &UserTimeEvent::eventSubID2, eventSubID2);
  // The end is tested after the search, so an ended first match gives null even if a later entry
  // has the same ids.
  return event && checkTimerOver && !Runs(*event) ? nullptr : event;
}
Ref<UserTimeEvent> GetUserSystemTimeEvent(Defines::SystemEvent event) {
  return Find(my.userTimeEventList, &UserTimeEvent::UUID, std::int64_t(event), Runs);
}
Ref<UserTimeEvent> GetUserTimeEventSeasonPassByGoodsID(std::int64_t goodsID) {
  // A season pass carries its goods ID in eventSubID2.
  return Find(my.userTimeEventList, &UserTimeEvent::eventType, TimeEventType::SeasonPass,
              &UserTimeEvent::eventSubID2, goodsID, Runs);
}
Ref<UserTimeEvent> GetAncientEvent() { return GetUserTimeEvent(TimeEventType::AncientEvent); }
Ref<UserTimeEvent> GetAncientSeasonPassEvent() { return GetUserTimeEvent(TimeEventType::AncientSeasonPass); }

List<Ref<UserTimeEvent>> GetListUserTimeEvent(TimeEventType type) {
  return FindAll(my.userTimeEventList, &UserTimeEvent::eventType, type, Runs);
}
List<Ref<UserTimeEvent>> GetUserTimeEventList(TimeEventType type) {
  return SortedByKey(FindAll(my.userTimeEventList, &UserTimeEvent::eventType, type),
                     [](auto& event) { return event.eventSubID; });
}

bool CheckOpenUserTimeEvent(const Ref<UserTimeEvent>& event) {
  auto now = Clock::Utc();
  // The start is included and the end is not: for an event from 100 to 200, 100 is open and 200 is
  // closed. Null counts as closed.
  return event && event->startTime <= now && now < event->endTime;
}
bool IsLevelEvent(const UserTimeEvent& event) {
  // Both tests are needed, since eventSubID2 has other meanings for other types, such as the goods
  // ID of a season pass.
  return event.eventType == TimeEventType::AutoAttendanceMission &&
         event.eventSubID2 == int(Defines::AutoAttendanceMissionType::LevelEvent);
}

}  // namespace ZKUserInfo
