#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/rules.hpp"

void DungeonBattleInfo::SetMissionTrigger(const std::vector<Handle<MissionTrigger>>& triggers) { NotBuiltYet(); }
MissionTrigger* DungeonBattleInfo::GetNextEventGroup() const { NotBuiltYet(); }
BaseTrigger* DungeonBattleInfo::GetNextTrigger() const { NotBuiltYet(); }
Vec3 DungeonBattleInfo::GetNextPosition() const { NotBuiltYet(); }
void DungeonBattleInfo::ClearInstanceMission(MissionTrigger* mission) { NotBuiltYet(); }
void DungeonBattleInfo::WatchMissions() { NotBuiltYet(); }
