#pragma once
// Dungeons that are fought floor by floor or wave by wave: idle training, region floors, the hard
// rice-pot tower, the summer event and the areas of the data world.
#include "client.hpp"
#include "state/chosen.hpp"
#include "state/tables/indexes.hpp"

struct ChallengeFight {
  int floor = 1;
};
struct SummerEventFight {
  int dungeonID = 0;
};
struct WavesFought {
  int reached = 0, today = 0, record = 0;
};  // the last two before the fight
struct RegionWaves : WavesFought {};
struct SeasonWaves : WavesFought {};
struct SummerWaves : WavesFought {};

namespace DataManager {

// Floors and waves of a dungeon; none when there is no such dungeon. Idle training and regions give
// their rows by wave.
Ref<AFKTraningDungeonInfo> TryGetAFKTrainingInfo(std::int32_t floor);
List<Ref<AFKTraningDungeonInfo>> GetAFKTrainingInfoList();
inline auto* TryGetSeasonAfkTrainingInfo(std::int32_t dungeonID) {
  return indexes.dicSeasonAfkTraining.Find(dungeonID);
}
inline auto* TryGetRegionFloorInfo(std::int32_t dungeonID) { return indexes.dicReigonFloor.Find(dungeonID); }
inline auto* TryGetRicePotHardMonsterInfo(std::int32_t dungeonID) { return indexes.dicRicPotHard.Find(dungeonID); }
inline auto* TryGetSummerEventDungeonInfo(std::int32_t dungeonID) { return indexes.dicSummerEvent.Find(dungeonID); }

std::int32_t GetSeasonMacWave();  // the last wave of seasonal training that has a reward

// Rice-pot tower
inline auto GetRicepotHardDungeonInfoByDungeonID(std::int32_t dungeonID) {
  return Tables().RicepotHardDungeon.Find(&RicepotHardDungeonScript::DungeonID, dungeonID);
}
inline auto GetRicepotHardDungeonListByGroupID(std::int32_t groupID) {
  return Tables().RicepotHardDungeon.All(&RicepotHardDungeonScript::Group, groupID);
}
inline auto GetRicepotHardDungeonMonsterList(std::int32_t dungeonID) {
  return Tables().RicepotHardMonster.All(&RicepotHardMonsterScript::DungeonID, dungeonID);
}
inline bool RicepotExistFloor(std::int32_t floor) {
  return bool(Tables().RicepotFloorInfo.Find(&RicepotFloorInfoScript::floor, floor));
}
Ref<RicepotHardGroupScript> GetRicepotHardGroupInfoByDungeonID(std::int32_t dungeonID);
Ref<RicepotHardMonsterScript> GetRicepotHardDungeonMonsterInfo(std::int32_t dungeonID, std::int32_t monsterID,
                                                               std::int32_t monsterLevel);

// Summer event
List<Ref<SummerEventRewardScript>> GetSummerEventRewardList(std::int32_t dungeonID, std::int32_t wave);
Ref<SummerDungeonWaveScript> GetSummerEventDungeonListByWave(std::int32_t dungeonID, std::int32_t wave);

// Data world
inline auto GetDataWorldAreaInfoListByDungeonID(std::int32_t dungeonID) {
  return Tables().DataWorldAreaInfo.Find(&DataWorldAreaInfoScript::index, dungeonID);
}
// One more while the area has a random buff.
List<Ref<ItemData>> GetDataWorldAreaReward(std::int32_t dungeonID);

}  // namespace DataManager
