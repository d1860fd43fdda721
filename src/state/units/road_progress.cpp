/*
 * Turns the raw road records into what the player can still do, and decides whether a road
 * deserves a mark. RoadPage and RoadStep are snapshots: their constructors join one record with
 * the mission tables and count what is done, so they must be built anew after the records change.
 * The functions in ZKUserInfo combine these snapshots with unit ownership, locks and mission
 * progress. They read the road data through `my`, which must be filled before they are called.
 */
#include "state/units/road_progress.hpp"

#include "core/missions.hpp"
#include "model/lists.hpp"
#include "state/server_events.hpp"
#include "state/units/revolution_road.hpp"
#include "state/units/unit_lists.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"

using namespace Defines;

bool IsCleared(const RevolutionRoadMissionInfoScript& mission) {
  return ZKUserInfo::my.revolutionRoadData->CheckClearRevolutionMission(
             mission.revolutionRoadType, mission.clearIndex) == RevolutionRoadClearType::Clear;
}

RoadPage::RoadPage(const RevolutionRoadData& road) {
  auto info = Tables().RevolutionRoadInfo.Find(&RevolutionRoadInfoScript::revolutionRoadType, road.revolutionRoadType);
  // Reaching the end page is enough to be finished; its missions aren't looked at.
  finished = info && road.revolutionRoadPage >= info->endRevolutionRoadPage;
  missions = Tables().RevolutionRoadMissionInfo.All(
      &RevolutionRoadMissionInfoScript::revolutionRoadType, road.revolutionRoadType,
      [&](auto& row) { return row.revolutionRoadPage == road.revolutionRoadPage; });
  // False sorts before true, so open missions come first, by clearIndex within both parts. With
  // mission 1 cleared and 2 and 3 open the order is 2, 3, 1.
  std::ranges::stable_sort(missions.Make(), {}, [](auto& row) { return std::pair(IsCleared(*row), row->clearIndex); });
  cleared = int(std::ranges::count_if(missions, [](auto& row) { return IsCleared(*row); }));
}
Progress ProgressOf(const RevolutionRoadMissionInfoScript& mission) {
  return ProgressOf(MissionGoal{mission.clearType, mission.checkVal, mission.clearVal}, 0);
}

RoadStep::RoadStep(const MemberRevolutionRoadUnitData& unit)
    : claimed(unit.dungeonClear == MemberRevolutionClearState::StepClear) {
  for (auto& row : Tables().MemberRevolutionMissioInfo.All(&MemberRevolutionMissioInfoScript::unitID, unit.unitID)) {
    if (row->revolutionRoadStep != unit.revolutionRoadStep) continue;
    if (IsStepReward(*row)) reward = row;
    // Rows with neither a mission nor a talk, the step's reward among them, stay out of the list,
    // because Claimable compares its size with the number done.
    if (!row->missionID && !IsTalk(*row)) continue;
    missions.push_back(row);
    // A talk has no mission to ask about: it is done once the step's dungeonClear has left None.
    // The bool adds 0 or 1.
    done += IsTalk(*row) ? unit.dungeonClear != MemberRevolutionClearState::None
                         : Managers::Mission().IsClearMission(row->missionID);
  }
}

namespace ZKUserInfo {

Ref<RevolutionRoadData> GetRoad(int roadType) {
  return Find(my.revolutionRoadData->RevolutionRoadClientDatas, &RevolutionRoadData::revolutionRoadType, roadType);
}
Ref<RevolutionRoadInfoScript> GetRoadBefore(const RevolutionRoadInfoScript& road) {
  // Roads follow each other by type number, so a gap in the numbers leaves the next road without
  // one before it.
  return Tables().RevolutionRoadInfo.Find(&RevolutionRoadInfoScript::revolutionRoadType, road.revolutionRoadType - 1);
}
bool IsRoadLocked(const RevolutionRoadInfoScript& road) {
  auto before = GetRoadBefore(road);
  // Owning the earlier road's unit opens this one, however many pages were walked there. A road
  // with none before it is open.
  return before && !CheckOwnUnit(before->unitID);
}
// The first one that isn't finished, or whose unit is missing.
int GetFirstRoad() {
  std::vector<Ref<RevolutionRoadInfoScript>> roads;
  for (auto& row : Tables().RevolutionRoadInfo) roads.push_back(row);
  std::ranges::sort(roads, {}, [](auto& row) { return row->revolutionRoadType; });
  if (roads.empty()) return -1;
  auto& first = roads[0];
  auto walked = GetRoad(first->revolutionRoadType);
  // Page progress is asked of the first road alone; past it, the search is for a unit the player
  // lacks. With the first road finished and the units of roads 1 and 2 owned but not that of 3,
  // the answer is 3.
  if (!CheckOwnUnit(first->unitID) || !walked || !RoadPage(*walked).finished) return first->revolutionRoadType;
  for (auto& road : roads)
    if (!CheckOwnUnit(road->unitID)) return road->revolutionRoadType;
  // With every unit owned it falls back to the first road.
  return first->revolutionRoadType;
}

bool RoadWaits(const RevolutionRoadData& road) {
  auto info = Tables().RevolutionRoadInfo.Find(&RevolutionRoadInfoScript::revolutionRoadType, road.revolutionRoadType);
  RoadPage page(road);
  if (!info || IsRoadLocked(*info) || page.finished) return false;
  // Two things wait: a page whose missions are all cleared, or a mission whose goal is met but
  // which isn't cleared yet.
  return my.revolutionRoadData->CheckAllClearRevolution(road.revolutionRoadType, road.revolutionRoadPage) ||
         std::ranges::any_of(page.missions, [](auto& mission) {
           return !IsCleared(*mission) && ProgressOf(*mission).IsComplete();
         });
}
bool ZubRoadsWait() {
  return std::ranges::any_of(my.revolutionRoadData->RevolutionRoadClientDatas,
                             [](auto& road) { return RoadWaits(*road); });
}

bool MemberRoadsWait() {
  auto& roads = *my.memberRevolutionRoadData;
  return std::ranges::any_of(roads.MemberRevolutionRoadSlotDatas, [&](auto& slot) {
    auto unit = slot->unitID > 0 ? roads.GetUnitData(slot->unitID) : nullptr;
    if (!unit) return false;
    // The unseen mark counts only for a slot with a changeCount above 0.
    if (slot->changeCount > 0 && MemberRevolutionRoadClientData::IsMemberRevolutionUnitAlarm(slot->unitID)) return true;
    RoadStep step(*unit);
    return step.Claimable() || std::ranges::any_of(step.missions, [](auto& row) {
             // Talks are left out because they may carry no missionID to collect.
             return !IsTalk(*row) && Managers::Mission().IsCollectable(row->missionID);
           });
  });
}

int GetRevolutionRoadClearPage(int revolutionRoadType) {
  auto road = GetRoad(revolutionRoadType);
  return road ? road->revolutionRoadPage : 0;
}

List<Ref<UnitData>> GetMemberRevolutionUnitList() {
  auto locks = GetClientLockEvent(ServerEventType::MemberRevolutionLock);
  return FindAll(GetUnitRarityOrderByDescending(), [&](auto& unit) {
    // A lock event names its unit in eventSubID2; a unit named there is dropped even if it has a
    // road.
    return Tables().MemberRevolutionUnitInfo.Find(&MemberRevolutionUnitInfoScript::unitID, unit.UnitID) &&
           !Has(locks, &TimeEvent::eventSubID2, unit.UnitID);
  });
}
bool CheckRevolutionUnitSelectable() {
  auto& road = *my.memberRevolutionRoadData;
  return Has(GetMemberRevolutionUnitList(),
             [&](auto& unit) { return !road.CheckSelectedUnit(unit.UnitID) && !road.CheckCompleteUnit(unit.UnitID); });
}

}  // namespace ZKUserInfo
