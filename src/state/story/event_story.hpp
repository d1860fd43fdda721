#pragma once
// A story beside the story: of an event, of a friend, or on a road that units walk to grow.
#include "core/define.hpp"
#include "state/chosen.hpp"

struct EventStoryFight {
  Define::ECONTENT_TYPE content{};
  std::int64_t dungeonID = 0;
  int road = 0;  // which one, or how far the member is on his
  bool won = false;
};

namespace ZKUserInfo {

// Some dungeons of an event are fought again and again, for a ticket each time.
std::int64_t GetFreeEventRuns(std::int64_t ticketType);  // that the ancients give
std::int64_t GetEventRuns(std::int64_t ticketType);      // with those for tickets
void StartEventRun(std::int64_t story);

}  // namespace ZKUserInfo

namespace DataManager {

inline auto GetEventDungeonInfoByStoryUID(std::int64_t storyUID) {
  return Tables().EventDungeonInfo.Find(&EventDungeonInfoScript::eventStoryUID, storyUID);
}
inline auto GetEventDungeonInfoBySubUID(std::int64_t subUID) {
  return Tables().EventDungeonInfo.Find(&EventDungeonInfoScript::eventSubID, subUID);
}

}  // namespace DataManager
