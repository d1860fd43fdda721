/*
 * Keeps the lists of running missions, cleared ids and achievements, and answers questions about
 * them. A mission's id ties the first two together: a mission can stand in the running list while
 * its id is already among the cleared ones, and collecting depends on both.
 */
#include "core/missions.hpp"

#include "model/lists.hpp"
#include "model/rules/one_of.hpp"

void MissionManager::AddMissionData(const Ref<MissionData>& mission) {
  Replace(missionList, mission, &MissionData::missionID);
}
void MissionManager::AddClearMissionID(std::int32_t missionID) {
  // Each id is added once at most, so that taking out a single match is enough to make a mission
  // uncleared again.
  if (!IsClearMission(missionID)) clearMissionIDs.push_back(missionID);
}
void MissionManager::RemoveClearMissionID(std::int32_t missionID) {
  auto& ids = clearMissionIDs.Make();
  if (auto at = std::ranges::find(ids, missionID); at != ids.end()) ids.erase(at);
}
void MissionManager::RemoveMission(std::int32_t missionID) {
  RemoveAll(missionList, &MissionData::missionID, missionID);
  // The cleared id goes too, or the mission would still count as cleared if it came back.
  std::erase(clearMissionIDs.Make(), missionID);
}
void MissionManager::AddClearAchievementData(const Ref<AchievementData>& achievement) {
  // The kind is the key here, where missions go by their id.
  Replace(achievementList, achievement, &AchievementData::achievementType);
}

Ref<MissionData> MissionManager::GetMission(std::int32_t missionID) const {
  return Find(missionList, &MissionData::missionID, missionID);
}
bool MissionManager::IsClearMission(std::int32_t missionID) const {
  return std::ranges::find(clearMissionIDs, missionID) != clearMissionIDs.end();
}
bool MissionManager::IsAllClearMission(const std::vector<std::int32_t>& missionIDs) const {
  // The first id that isn't cleared ends the search; an empty list has none and gives true.
  return std::ranges::all_of(missionIDs, [&](auto id) { return IsClearMission(id); });
}
Ref<AchievementData> MissionManager::GetAchievement(std::int64_t achievementType) const {
  return Find(achievementList, &AchievementData::achievementType, achievementType);
}
bool MissionManager::CheckMissionEvent(const List<Ref<UserTimeEvent>>& events) {
  using enum Defines::TimeEventType;
  return Has(events, [](auto& event) {
    return IsOneOf(event.eventType, mission, SeasonPass, AncientSeasonPass, SeasonalEvent);
  });
}
bool MissionManager::IsCollectable(std::int32_t missionID) const {
  auto mission = GetMission(missionID);
  // The null check has to come first, as the mission is dereferenced last. Where
  // ConfirmClearMission isn't overridden it says false, and nothing can be collected.
  return mission && !IsClearMission(missionID) && ConfirmClearMission(*mission);
}
bool MissionManager::CheckActivateShortcutBtn(Defines::MissionClearType type) {
  using enum Defines::MissionClearType;
  return !IsOneOf(type, AccountLevel, RevolutionDungeonClear, RevolutionStepClear);
}
