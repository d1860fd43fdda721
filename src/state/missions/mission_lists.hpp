#pragma once
// Missions by their kind, event and id, and what they pay. The lists themselves are made by the load.
#include "client.hpp"
#include "state/tables/indexes.hpp"

namespace DataManager {

using Missions = List<Ref<MissionInfoScript>>;

template <class Rows>
Ref<MissionInfoScript> MissionOf(const Rows& missions, std::int32_t missionID) {
  for (auto& mission : missions)
    if (mission->missionID == missionID) return mission;
  return {};
}
template <class Rows, class Match>
Missions MissionsOf(const Rows& missions, Match&& match) {
  auto matching = Missions::Empty();
  for (auto& mission : missions)
    if (match(*mission)) matching.push_back(mission);
  return matching;
}
template <class Rows>
Missions MissionsOfEvent(const Rows& missions, std::int32_t eventSubID) {
  return MissionsOf(missions, [=](auto& mission) { return mission.eventsubID == eventSubID; });
}

Ref<MissionInfoScript> GetMissionInfoScript(std::int32_t missionID);  // of any kind
Missions GetMissionInfoScripts(Defines::MissionOpenType type);        // absent while there are no missions at all

// Whole lists, in the order of their table
inline const auto& GetEventMission() { return indexes.eventMissionList; }
inline const auto& GetYsolaMission() { return indexes.ysolaMissionList; }
inline const auto& GetMemebrRevolutionMission() { return indexes.memberRevolutionMissionList; }
inline const auto& GetPocketTalkMission() { return indexes.pocketTalkMissionList; }
inline const auto& GetPocketTalkReadMission() { return indexes.pocketTalkReadMissionList; }
inline const auto& GetLevelEventMission() { return indexes.levelEventMissionList; }
inline const auto& GetGuideMission() { return indexes.guideMissionList; }
inline const auto& GetNewbieMissionList() { return indexes.newbieMissionList; }
inline const auto& GetgiftCountMissionList() { return indexes.giftCountMissionList; }
inline const auto& GetguildDungeonCountMissionList() { return indexes.guildDungeonCountMissionList; }
inline const auto& GetAchievementGroupList() { return indexes.achievementGroupList; }
inline const auto& GetContentGuideMissionDict() { return indexes.contentMissionList; }
inline const auto& GetDailyOpenMissionDict() { return indexes.dailyOpenMissionDict; }

// One mission of a kind
inline auto GetEventMission(std::int32_t missionID, std::int32_t eventSubID) {
  return MissionOf(MissionsOfEvent(GetEventMission(), eventSubID), missionID);
}
inline auto GetYsolaMission(std::int32_t missionID) { return MissionOf(GetYsolaMission(), missionID); }
inline auto GetDailyMission(std::int32_t missionID) { return MissionOf(indexes.dailyMissionList, missionID); }
inline auto GetPackageMission(std::int32_t missionID) { return MissionOf(indexes.packageMissionList, missionID); }
inline auto GetMemberRevolutionMission(std::int32_t missionID) {
  return MissionOf(GetMemebrRevolutionMission(), missionID);
}
inline auto GetPocketTalkMission(std::int32_t missionID) { return MissionOf(GetPocketTalkMission(), missionID); }
inline auto GetPocketTalkReadMission(std::int32_t missionID) {
  return MissionOf(GetPocketTalkReadMission(), missionID);
}
inline auto GetLevelEventMission(std::int32_t missionID) { return MissionOf(GetLevelEventMission(), missionID); }
inline auto GetBackImgMission(std::int32_t missionID) { return MissionOf(indexes.BackImgMissionList, missionID); }
inline auto GetAwakenEventMission(std::int32_t missionID) {
  return MissionOf(indexes.awakenEventMissionList, missionID);
}
inline auto GetIgnitionAwakenEventMission(std::int32_t missionID) {
  return MissionOf(indexes.IgnitionAwakenEventMissionList, missionID);
}
inline auto GetGuideMission(std::int32_t missionID) { return MissionOf(GetGuideMission(), missionID); }
inline auto GetAlwaysMission(std::int32_t missionID) { return MissionOf(indexes.alwaysMissionList, missionID); }
inline auto GetNewbieMissionList(std::int32_t missionID) { return MissionOf(GetNewbieMissionList(), missionID); }
Ref<MissionInfoScript> GetContentGuideMissionDict(std::int32_t missionID);
Ref<MissionInfoScript> GetDailyOpenMissionDict(std::int32_t missionID);

// Those of one event
inline auto GetEventMission(std::int32_t eventSubID) { return MissionsOfEvent(GetEventMission(), eventSubID); }
inline auto GetAncientPassDailyMission(std::int32_t eventSubID) {
  return MissionsOfEvent(indexes.ancientPassDailyMissionList, eventSubID);
}
inline auto GetAncientPassSeasonMission(std::int32_t eventSubID) {
  return MissionsOfEvent(indexes.ancientPassSeasonMissionList, eventSubID);
}
inline auto GetSeasonPassMission(std::int32_t eventSubID) {
  return MissionsOfEvent(indexes.seasonPassMissionList, eventSubID);
}

// Those of one type
Missions GetMissionInfoListByAchieveType(Defines::MissionAchieveType type);  // of all missions
Missions GetPocketTalkMission(Defines::MissionType type);
Missions GetYsolaMission(Defines::MissionType type, std::int32_t eventSubID);
Missions GetYsolaMission(Defines::MissionType type);  // of the event that runs now; empty when there is none

// The special mission that the player works on or has done
Missions FindYsolaSpecialMission();
struct SpecialMission {
  Defines::MissionClearStateType state = Defines::MissionClearStateType::Ready;
  Ref<MissionInfoScript> info = New<MissionInfoScript>();  // empty while there is none
};
SpecialMission YsolaSpecialMissionState();

// Awakening events: the steps of a unit or weapon, and the missions beside them
Missions GetAwakenEventPartMissionList();
Missions GetAwakenEventMissionList();
Ref<MissionInfoScript> GetAwakenEventPartMission(std::int32_t unitID, std::int32_t partID);
Missions GetIgnitionAwakenEventPartMissionList();
Missions GetIgnitionAwakenEventMissionList();
Ref<MissionInfoScript> GetIgnitionAwakenEventPartMission(std::int64_t itemType, std::int32_t partID);

// Level events
std::vector<std::int32_t> GetLevelEventMissionIDList(std::int32_t eventSubID);
Missions GetLevelEventMissionList(std::int32_t eventSubID);
std::int32_t GetLevelEventLevelLimitBySubID(std::int32_t eventSubID);

// What the player has done of them
std::vector<std::int32_t> GetClearedPocketTalkMission();      // in the order in which they were cleared
std::vector<std::int32_t> GetClearedPocketTalkReadMission();
Ref<PocketTalkInfoScript> ReadLineOf(const PocketTalkScript& talk);  // whoever gets there has read it; none: nobody can
std::vector<std::int64_t> CheckProfileBackImageMission();     // backgrounds of the profile that can be collected

// Rewards
// Without items that the server keeps back.
List<Ref<MissionRewardScript>> GetMissionRewards(std::int32_t missionID);
inline auto GetMissionReward(std::int32_t missionID) {
  return Tables().MissionReward.Find(&MissionRewardScript::missionID, missionID);
}
inline auto GetMissionReward_rewardType(std::int32_t rewardType) {
  return Tables().MissionReward.Find(&MissionRewardScript::rewardType, rewardType);
}

}  // namespace DataManager
