#pragma once
// What is left to do on the roads of revolution: a protagonist walks his page by page, a companion step by
// step.
#include "state/missions/mission_progress.hpp"

struct RoadPage {
  explicit RoadPage(const RevolutionRoadData& road);  // one of the player's
  List<Ref<RevolutionRoadMissionInfoScript>> missions;  // what is left to do comes first
  int cleared = 0;
  bool finished = false;  // there is no further page
  bool Claimable() const { return !finished && cleared == int(missions.size()); }
};
Progress ProgressOf(const RevolutionRoadMissionInfoScript& mission);
bool IsCleared(const RevolutionRoadMissionInfoScript& mission);

struct RoadStep {
  explicit RoadStep(const MemberRevolutionRoadUnitData& unit);
  List<Ref<MemberRevolutionMissioInfoScript>> missions;  // or talks, which lead to a fight
  Ref<MemberRevolutionMissioInfoScript> reward;          // of the step
  int done = 0;
  bool claimed = false;
  bool Claimable() const { return !claimed && done == int(missions.size()); }
};
inline bool IsTalk(const MemberRevolutionMissioInfoScript& row) { return row.pocketTalkMissionID > 0; }
inline bool IsStepReward(const MemberRevolutionMissioInfoScript& row) {  // not one for a mission, talk or fight
  return !row.missionID && !IsTalk(row) && !row.pocketTalkDungeonID;
}

namespace ZKUserInfo {

Ref<RevolutionRoadData> GetRoad(int roadType);  // as the player has walked it, or none
Ref<RevolutionRoadInfoScript> GetRoadBefore(const RevolutionRoadInfoScript& road);
bool IsRoadLocked(const RevolutionRoadInfoScript& road);  // until the unit of the road before is there
int GetFirstRoad();                                       // that the player should look at
bool RoadWaits(const RevolutionRoadData& road);           // something can be completed or claimed
bool ZubRoadsWait();
bool MemberRoadsWait();

int GetRevolutionRoadClearPage(int revolutionRoadType);

// Who may take the members' road
List<Ref<UnitData>> GetMemberRevolutionUnitList();
bool CheckRevolutionUnitSelectable();  // one of them is neither on the road nor at its end

}  // namespace ZKUserInfo
