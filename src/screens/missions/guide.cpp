/*
 * Pairs the guide's table rows with their missions once, while each GuideMission query asks the
 * mission manager anew, so that pages built earlier still give current answers.
 */
#include "screens/missions/guide.hpp"

#include "state/missions/mission_lists.hpp"

using namespace Defines;

Ref<MissionData> CurrentGuideMission() {
  for (auto& row : DataManager::GetGuideMission())
    if (auto mission = Managers::Mission().GetMission(row->missionID);
        mission && mission->clearState == MissionClearStateType::Going)
      return mission;
  return {};
}

bool GuideMission::IsClear() const { return Managers::Mission().IsClearMission(mission->missionID); }
// A cleared mission is never locked, even if the manager has no entry for it.
bool GuideMission::IsLocked() const { return !IsClear() && !Managers::Mission().GetMission(mission->missionID); }
bool GuideMission::IsReady() const { return Managers::Mission().IsCollectable(mission->missionID); }

GuidePages GuidePagesOf(MissionType type) {
  GuidePages pages;
  for (auto& place : Tables().GuideMissionNew) {
    // Places whose mission isn't in the chosen board's list are skipped. A page comes into being
    // with its first mission, so none is empty.
    auto mission = type == MissionType::ContentsGuide ? DataManager::GetContentGuideMissionDict(place->missionID)
                                                      : DataManager::GetDailyOpenMissionDict(place->missionID);
    if (mission) pages[place->Page].push_back({place, mission});
  }
  for (auto& [number, missions] : pages)
    std::ranges::stable_sort(missions, {}, [](auto& one) { return one.place->index; });
  return pages;
}
bool AnyReady(const GuidePages& pages) {
  return std::ranges::any_of(pages,
                             [](auto& page) { return std::ranges::any_of(page.second, &GuideMission::IsReady); });
}
