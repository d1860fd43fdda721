#pragma once
// The hard tower: dungeons in groups, each fought wave by wave.
#include "client.hpp"
#include "state/chosen.hpp"
#include "state/tables/indexes.hpp"

// One or more runs through a dungeon of the hard tower
struct HardTowerRun {
  int dungeonId = 0, wave = 0;
  int repeatDungeonTargetCount = 0, repeatDungeonCurrentCount = 0;
  List<Ref<AFKTraningRewardData>> listItem = List<Ref<AFKTraningRewardData>>::Empty();
};

namespace DataManager {

inline auto GetRicepotHardDungeonInfoByDungeonID(std::int32_t dungeonID) {
  return Tables().RicepotHardDungeon.Find(&RicepotHardDungeonScript::DungeonID, dungeonID);
}
inline auto GetRicepotHardDungeonListByGroupID(std::int32_t groupID) {
  return Tables().RicepotHardDungeon.All(&RicepotHardDungeonScript::Group, groupID);
}
inline auto GetRicepotHardDungeonMonsterList(std::int32_t dungeonID) {
  return Tables().RicepotHardMonster.All(&RicepotHardMonsterScript::DungeonID, dungeonID);
}
Ref<RicepotHardGroupScript> GetRicepotHardGroupInfoByDungeonID(std::int32_t dungeonID);
Ref<RicepotHardMonsterScript> GetRicepotHardDungeonMonsterInfo(std::int32_t dungeonID, std::int32_t monsterID,
                                                               std::int32_t monsterLevel);
inline auto* TryGetRicePotHardMonsterInfo(std::int32_t dungeonID) { return indexes.dicRicPotHard.Find(dungeonID); }

}  // namespace DataManager

namespace ZKUserInfo {

bool CheckRicePotHardOpenCondition(int floor);
Ref<RicePotHardImmediatelyData> GetRicepotHardImmediatelyData(int areaGroup);
Task<Errors> StartHardTower(int dungeonID);  // pays once, also when the line is cut meanwhile

}  // namespace ZKUserInfo
