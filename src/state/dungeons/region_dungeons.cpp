#include "state/dungeons/region_dungeons.hpp"

#include "model/lists.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace ZKUserInfo {

Ref<RegionTypeDungeonData> GetRegionTypeDungeonData(UnitRegionType region, DUNGEON_DIFFICULT difficulty) {
  return Find(my.regionTypeDungeonDatas, &RegionTypeDungeonData::unitRegionType, region,
              &RegionTypeDungeonData::difficulty, difficulty);
}
Ref<RegionTypeDungeonData> RegionRecord(const RegionFloorInfoScript& floor) {
  auto record = GetRegionTypeDungeonData(floor.region, floor.difficult);
  return record ? record : New<RegionTypeDungeonData>();
}
bool CheckRegionOpen(int regionSeason) {
  auto week = GetSeasonData(SeasonType::Week);
  return week && GetCurrentRegionTypeSeason(*week) == regionSeason;
}

// The player's records of the dungeons that are open this week.
static List<Ref<RegionTypeDungeonData>> Open(DUNGEON_DIFFICULT difficulty) {
  auto records = List<Ref<RegionTypeDungeonData>>::Empty();
  for (auto& floor : Tables().RegionFloorInfo)
    if (DUNGEON_DIFFICULT(floor->difficult) == difficulty && CheckRegionOpen(floor->season))
      if (auto record = GetRegionTypeDungeonData(floor->region, difficulty)) records.push_back(record);
  return records;
}
bool CheckRegionTypeDungeonRedDot() {
  return Has(Open(DUNGEON_DIFFICULT::HARD), &RegionTypeDungeonData::dayRewardWave, 0);
}
std::int64_t GetMaxWaveFromCurrentWeeklyRegion(DUNGEON_DIFFICULT difficulty) {
  int highest = 0;
  for (auto& record : Open(difficulty)) highest = std::max(highest, record->dayRewardWave);
  return highest;
}
std::int64_t GetMaxRegionDungeonWave(int dungeonID) {
  auto floor = Tables().RegionFloorInfo.Find(&RegionFloorInfoScript::dungeonID, dungeonID);
  auto record =
      floor ? GetRegionTypeDungeonData(floor->region, DUNGEON_DIFFICULT(floor->difficult)) : nullptr;
  return record ? record->bestWave : 0;
}

}  // namespace ZKUserInfo
