/*
 * Declares the read access to the player's event records, for code that should not search the user
 * state itself. Callers pass a sub id or a dungeon id and test the reference they get. The auto
 * attendance list comes either whole, by reference, or filtered, as a list of the caller's own.
 */
#pragma once
// The player's own record of an event; none when there is none.
#include "client.hpp"

namespace ZKUserInfo {

Ref<EventDungeonData> GetEventDungeonData(int eventSubID);
Ref<EventWaveDungeonData> GetEventWaveDungeonData(int eventSubID);
Ref<EventWaveDungeonData> GetEventWaveDungeonDataByDungeon(std::int64_t dungeonID);
Ref<EventQuizPuzzle> GetEventQuizPuzzle(int subEventID);
Ref<EventBingoData> GetEventBingo(int eventSubID);
Ref<EventMarbleData> GetEventMarble(int eventSubID);
Ref<EventVendingMachinePlayData> GetVendingMachinePlayData(int eventSubID);
Ref<EventClawMachinePlayData> GetClawMachinePlayData(int eventSubID);
Ref<EventCookiePresentData> GetEventCookiePresent(int eventSubID);
const List<Ref<EventAutoAttendanceMissionData>>& GetEventAutoAttendanceMissionDataList();
List<Ref<EventAutoAttendanceMissionData>> GetEventAutoAttendanceMissionDataList(int eventSubID2);
Ref<EventAutoAttendanceMissionData> GetEventAutoAttendanceMissionData(int eventSubID, int eventSubID2);

}  // namespace ZKUserInfo
