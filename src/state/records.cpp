/*
 * Keeps and finds single records inside my, the one object that holds the player's state. Most
 * functions match a key field in one of its lists and hand back the matching record; the setters
 * put new records into the same lists, where the next lookup finds them. Nothing here asks the
 * server, so an answer is only as fresh as the last data stored. The idle training functions work
 * on my.traningData without a check, so it has to exist before they are called.
 */
#include "state/records.hpp"

#include "model/lists.hpp"
#include "state/holders.hpp"
#include "state/units/revolution_road.hpp"
#include "state/units/road_progress.hpp"
#include "state/user_info.hpp"

namespace ZKUserInfo {

// Events ----------------------------------------------------------------------------------------

Ref<EventDungeonData> GetEventDungeonData(int eventSubID) {
  return Find(my.eventDungeonDatas, &EventDungeonData::eventSubID, eventSubID);
}
Ref<EventWaveDungeonData> GetEventWaveDungeonData(int eventSubID) {
  return Find(my.eventWaveDungeonData, &EventWaveDungeonData::eventSubID, eventSubID);
}
// Searches the same list as GetEventWaveDungeonData, but by the dungeon's 64-bit id instead of the
// event's.
Ref<EventWaveDungeonData> GetEventWaveDungeonDataByDungeon(std::int64_t dungeonID) {
  return Find(my.eventWaveDungeonData, &EventWaveDungeonData::dungeonID, dungeonID);
}
Ref<EventQuizPuzzle> GetEventQuizPuzzle(int subEventID) {
  return Find(my.eventQuizPuzzles, &EventQuizPuzzle::subEventID, subEventID);
}
Ref<EventBingoData> GetEventBingo(int eventSubID) {
  return Find(my.eventBingoDatas, &EventBingoData::eventSubID, eventSubID);
}
// The record calls its key subEventID here, while bingo and the dungeons call it eventSubID; the
// parameter is compared with whichever the type has.
Ref<EventMarbleData> GetEventMarble(int eventSubID) {
  return Find(my.eventMarbleDatas, &EventMarbleData::subEventID, eventSubID);
}
Ref<SeasonPassData> GetSeasonPassData(std::int64_t subEventID) {
  return Find(my.seasonPassDataList, &SeasonPassData::subEventID, subEventID);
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
// Gives the stored list itself, so later changes show through the reference; the overload below
// builds a new list.
const List<Ref<AutoAttendance>>& GetEventAutoAttendanceMissionDataList() {
  return my.eventAutoAttendanceMissionDataList;
}
// Only the second id has to match, so records with different eventSubID values can come back
// together.
List<Ref<AutoAttendance>> GetEventAutoAttendanceMissionDataList(int eventSubID2) {
  return FindAll(my.eventAutoAttendanceMissionDataList, &AutoAttendance::eventSubID2, eventSubID2);
}
Ref<AutoAttendance> GetEventAutoAttendanceMissionData(int eventSubID, int eventSubID2) {
  return Find(my.eventAutoAttendanceMissionDataList, &AutoAttendance::eventSubID, eventSubID,
              &AutoAttendance::eventSubID2, eventSubID2);
}

// Story, roads, constellations ------------------------------------------------------------------

Ref<StoryCaptureReward> GetCaptureReward(std::int64_t captureID) {
  // Uses find and not the index operator, which would insert an empty entry for an unknown
  // capture.
  auto at = my.storyCaptureReward.find(captureID);
  return at == my.storyCaptureReward.end() ? nullptr : at->second;
}
Ref<StoryHardChapterPlayData> GetStoryHardChapterPlayData(int chapter) {
  return Find(my.storyHardPlayDatas, &StoryHardChapterPlayData::chapter, chapter);
}
// The negated chapter puts the highest one first, so the first hit is the answer. With stage1 of
// 3, 1 and 0 in chapters 1, 2 and 3, chapter 3 is passed over and chapter 2 returned.
Ref<StoryHardChapterPlayData> GetStoryHardLastCompletePlayData() {
  return Find(SortedByKey(my.storyHardPlayDatas, [](auto& data) { return -data.chapter; }),
              [](auto& data) { return data.stage1 > 0; });
}
void SetStoryHardChapterPlayData(const Ref<StoryHardChapterPlayData>& data) {
  Replace(my.storyHardPlayDatas, data, &StoryHardChapterPlayData::chapter);
}
// 0 stands both for a missing road and for a road still on page 0.
int GetRevolutionRoadClearPage(int revolutionRoadType) {
  auto road = GetRoad(revolutionRoadType);
  return road ? road->revolutionRoadPage : 0;
}
void SetConstellationData(const Ref<ConstellationData>& data) {
  Replace(my.constellationDatas, data, &ConstellationData::constellationID);
}
Ref<ConstellationData> GetConstellationDataByID(std::int64_t constellationID) {
  return Find(my.constellationDatas, &ConstellationData::constellationID, constellationID);
}

// Others ----------------------------------------------------------------------------------------

AfkData& GetAFKData() { return *my.traningData; }
void SetAFKTraningData(Ref<AFKTraningData> data) { my.traningData->data = std::move(data); }
// Both reward lists change together, while the training data set by SetAFKTraningData stays as it
// is.
void SetAFKReward(List<Ref<AFKTraningBaseRewardData>> timeBaseRewards, List<Ref<AFKTraningRewardData>> timeRewards) {
  my.traningData->baseReward = std::move(timeBaseRewards);
  my.traningData->reward = std::move(timeRewards);
}

Ref<EquipPresetData> GetEquipPreset(int presetID) {
  return Find(my.equipPresetData, &EquipPresetData::presetID, presetID);
}
bool IsSavedEquipPreset(int presetID) { return bool(GetEquipPreset(presetID)); }
bool CheckBuyMissionPackage(int packageID) {
  return Has(my.missionPackageDatas, &MissionPackageData::buyPackageID, packageID);
}
// Takes the highest id, whatever the order of the list: 3, 7, 5 gives 7.
int GetOpenMissionPackageIndex() {
  int last = 0;
  for (auto& package : my.missionPackageDatas) last = std::max(last, int(package->buyPackageID));
  return last;
}
bool IsAlreadyBlockChatAccount(std::int64_t accountID) { return my.chatBlockAccountIDs.contains(accountID); }
// Changes only the local set; an account that isn't in it is no error.
void RemoveBlockList(std::int64_t accountID) { my.chatBlockAccountIDs.erase(accountID); }

}  // namespace ZKUserInfo
