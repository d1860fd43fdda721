/*
 * Looks up the player's saved event records in the shared user state `my`. A look-up walks one of
 * its lists and compares one key, mostly the event's sub id, or two for auto attendance. Nothing
 * is created or changed here, and a key that matches no record gives a null reference, so callers
 * test the result before they read it.
 */
#include "state/events/event_records.hpp"

#include "model/lists.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace ZKUserInfo {

Ref<EventDungeonData> GetEventDungeonData(int eventSubID) {
  return Find(my.eventDungeonDatas, &EventDungeonData::eventSubID, eventSubID);
}
Ref<EventWaveDungeonData> GetEventWaveDungeonData(int eventSubID) {
  return Find(my.eventWaveDungeonData, &EventWaveDungeonData::eventSubID, eventSubID);
}
// Same list as the look-up by sub id, but keyed by the 64-bit dungeon id, for callers that know
// only the dungeon.
Ref<EventWaveDungeonData> GetEventWaveDungeonDataByDungeon(std::int64_t dungeonID) {
  return Find(my.eventWaveDungeonData, &EventWaveDungeonData::dungeonID, dungeonID);
}
Ref<EventQuizPuzzle> GetEventQuizPuzzle(int subEventID) {
  return Find(my.eventQuizPuzzles, &EventQuizPuzzle::subEventID, subEventID);
}
Ref<EventBingoData> GetEventBingo(int eventSubID) {
  return Find(my.eventBingoDatas, &EventBingoData::eventSubID, eventSubID);
}
Ref<EventMarbleData> GetEventMarble(int eventSubID) {
  return Find(my.eventMarbleDatas, &EventMarbleData::subEventID, eventSubID);
}
Ref<EventVendingMachinePlayData> GetVendingMachinePlayData(int eventSubID) {
  return Find(my.eventVendingMachineDatas, &EventVendingMachinePlayData::subEventID, eventSubID);
}
Ref<EventClawMachinePlayData> GetClawMachinePlayData(int eventSubID) {
  return Find(my.eventClawMachines, &EventClawMachinePlayData::subEventID, eventSubID);
}
Ref<EventCookiePresentData> GetEventCookiePresent(int eventSubID) {
  return Find(my.cookiePresentData, &EventCookiePresentData::subEventID, eventSubID);
}
using AutoAttendance = EventAutoAttendanceMissionData;
// Hands out the stored list itself, not a copy, so later changes to the user state show through
// it.
const List<Ref<AutoAttendance>>& GetEventAutoAttendanceMissionDataList() {
  return my.eventAutoAttendanceMissionDataList;
}
List<Ref<AutoAttendance>> GetEventAutoAttendanceMissionDataList(int eventSubID2) {
  return FindAll(my.eventAutoAttendanceMissionDataList, &AutoAttendance::eventSubID2, eventSubID2);
}
// Both ids must match the same record; one alone does not identify it.
Ref<AutoAttendance> GetEventAutoAttendanceMissionData(int eventSubID, int eventSubID2) {
  return Find(my.eventAutoAttendanceMissionDataList, &AutoAttendance::eventSubID, eventSubID,
              &AutoAttendance::eventSubID2, eventSubID2);
}

}  // namespace ZKUserInfo
