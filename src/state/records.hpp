#pragma once
// Finding the player's record of one event, mode, preset or purchase. The record is the stored one
// itself; none when there is none.
#include "client.hpp"

struct AfkData;

namespace ZKUserInfo {

// Events
Ref<EventDungeonData> GetEventDungeonData(int eventSubID);
Ref<EventWaveDungeonData> GetEventWaveDungeonData(int eventSubID);
Ref<EventWaveDungeonData> GetEventWaveDungeonDataByDungeon(std::int64_t dungeonID);
Ref<EventQuizPuzzle> GetEventQuizPuzzle(int subEventID);
Ref<EventBingoData> GetEventBingo(int eventSubID);
Ref<EventMarbleData> GetEventMarble(int eventSubID);
Ref<SeasonPassData> GetSeasonPassData(std::int64_t subEventID);
Ref<EventVendingMachinePlayData> GetVendingMachinePlayData(int eventSubID);
Ref<EventClawMachinePlayData> GetClawMachinePlayData(int eventSubID);
Ref<EventCookiePresentData> GetEventCookiePresent(int eventSubID);
const List<Ref<EventAutoAttendanceMissionData>>& GetEventAutoAttendanceMissionDataList();
List<Ref<EventAutoAttendanceMissionData>> GetEventAutoAttendanceMissionDataList(int eventSubID2);
Ref<EventAutoAttendanceMissionData> GetEventAutoAttendanceMissionData(int eventSubID, int eventSubID2);

// Story and roads
Ref<StoryCaptureReward> GetCaptureReward(std::int64_t captureID);
Ref<StoryHardChapterPlayData> GetStoryHardChapterPlayData(int chapter);
Ref<StoryHardChapterPlayData>
GetStoryHardLastCompletePlayData();  // the highest chapter whose first stage is cleared
void SetStoryHardChapterPlayData(const Ref<StoryHardChapterPlayData>& data);
int GetRevolutionRoadClearPage(int revolutionRoadType);

// Constellations
void SetConstellationData(const Ref<ConstellationData>& data);
Ref<ConstellationData> GetConstellationDataByID(std::int64_t constellationID);

// Idle training
AfkData& GetAFKData();
void SetAFKTraningData(Ref<AFKTraningData> data);
void SetAFKReward(List<Ref<AFKTraningBaseRewardData>> timeBaseRewards, List<Ref<AFKTraningRewardData>> timeRewards);

// Presets, packages, blocked players
Ref<EquipPresetData> GetEquipPreset(int presetID);
bool IsSavedEquipPreset(int presetID);
bool CheckBuyMissionPackage(int packageID);
int GetOpenMissionPackageIndex();  // the last one bought, or 0
bool IsAlreadyBlockChatAccount(std::int64_t accountID);
void RemoveBlockList(std::int64_t accountID);

}  // namespace ZKUserInfo
