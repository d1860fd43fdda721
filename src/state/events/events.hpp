#pragma once
// Which events the main screen shows, the popup that each opens, and its banner.
#include "client.hpp"

namespace engine {
class Image;
}

namespace ZKUserInfo {

List<Ref<UserTimeEvent>> GetShowEventDataList(Defines::ShowEventUIType where);
void ShowEventPopup(const Ref<UserTimeEvent>& event);  // or says that it is not open
Task<> GetShowEventUIImage(Handle<Image> image, Defines::ShowEventUIType where, Defines::TimeEventType event,
                           int eventSubID);
List<Ref<EventInfoScript>> GetGroupEventList(const UserTimeEvent& event);  // the events that belong to it

// Home from a story of an event, whose screen opens there again. That of a season shows the cleared one.
void ReturnToEvent(const EventDungeonInfoScript& story, std::int64_t cleared = -1, bool gotReward = false);

}  // namespace ZKUserInfo

namespace DataManager {

List<Ref<ShowMainEventScript>> GetShowMainEventInfoList(Defines::ShowEventUIType where);

}  // namespace DataManager
