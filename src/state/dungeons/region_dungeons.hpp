#pragma once
// The dungeons of the four regions. They open in turns, every other week.
#include "client.hpp"
#include "state/chosen.hpp"
#include "state/tables/indexes.hpp"

struct RegionFloorFight {
  int dungeonID = 0;
  // Where a hard floor goes on with a new map, and the boxes that were taken until then
  int restartWave = 0;
  List<Ref<RegionFloorRandomBoxScript>> randomBoxes;
};

namespace ZKUserInfo {

Ref<RegionTypeDungeonData> GetRegionTypeDungeonData(Defines::UnitRegionType region,
                                                    Defines::DUNGEON_DIFFICULT difficulty);
inline int GetCurrentRegionTypeSeason(const SeasonData& week) { return week.seasonCount % 2 + 1; }
bool CheckRegionOpen(int regionSeason);
Ref<RegionTypeDungeonData> RegionRecord(const RegionFloorInfoScript& floor);  // an empty one for who was never there
// How far its waves go for the player: as far as he has won the tower, and from one save point to the next
struct RegionWay { int farthest = 0, nextSavePoint = 0, lastSavePoint = 0; };
RegionWay WayThrough(const RegionFloorInfoScript& floor);
bool IsDayOver();
bool CheckRegionTypeDungeonRedDot();  // a reward of a hard one waits
std::int64_t GetMaxWaveFromCurrentWeeklyRegion(Defines::DUNGEON_DIFFICULT difficulty);  // rewarded today
std::int64_t GetMaxRegionDungeonWave(int dungeonID);                                    // ever

}  // namespace ZKUserInfo

namespace DataManager {

// Its waves; none when there is no such dungeon.
inline auto* TryGetRegionFloorInfo(std::int32_t dungeonID) { return indexes.dicReigonFloor.Find(dungeonID); }

// What the waves until this one earn, of all dungeons; the first row for who reaches none.
Ref<RegionFloorWaveRewardScript> GetRegionFloorWaveReward(std::int32_t wave);

}  // namespace DataManager
