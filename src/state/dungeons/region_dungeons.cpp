/*
 * Joins the player's region records with the season data and the floor tables, to tell which
 * region dungeons are open and how far the player may go in them. Whether one is open follows from
 * the week season alone. Open gathers the records of those dungeons, and the red dot and the
 * weekly maximum are read from its list. WayThrough measures one floor's waves against the tower
 * record and the reward rows.
 */
#include "state/dungeons/region_dungeons.hpp"

#include "model/lists.hpp"
#include "state/clock.hpp"
#include "state/dungeons/tower.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"
#include "tables/thresholds.hpp"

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
// The turns alternate with the week's count: a seasonCount of 7 gives 7 % 2 + 1 = 2, and 8 gives
// 1. Without week data nothing is open.
bool CheckRegionOpen(int regionSeason) {
  auto week = GetSeasonData(SeasonType::Week);
  return week && GetCurrentRegionTypeSeason(*week) == regionSeason;
}

RegionWay WayThrough(const RegionFloorInfoScript& floor) {
  RegionWay way;
  int won = RicePotRecord()->completeFloorID, savePoint = RegionRecord(floor)->savePoint;
  bool open = true;
  if (auto* waves = DataManager::TryGetRegionFloorInfo(floor.dungeonID))
    for (auto& [wave, rows] : *waves) {
      // Once a wave asks for more than was won, all after it stay shut, so the waves have to come
      // in ascending order. With conditions 0, 10 and 20 and floor 10 won, the second wave is the
      // farthest.
      open = open && rows[0]->openTowerCondition <= won;
      if (open) way.farthest = wave;
      if (rows[0]->savepoint <= 0) continue;
      // Save points at 10, 20 and 30 with 10 reached give 20 as the next and 30 as the last,
      // whether those waves are open or not.
      if (!way.nextSavePoint && wave > savePoint) way.nextSavePoint = wave;
      way.lastSavePoint = std::max(way.lastSavePoint, wave);
    }
  int paid = 0;                            // nobody goes farther than there are rewards
  for (auto& row : Tables().RegionFloorWaveReward.All(&RegionFloorWaveRewardScript::DungoenID, floor.dungeonID))
    paid = std::max(paid, row->Wave);
  way.farthest = std::min(way.farthest, paid);
  // Past the last save point, the next one is the one already reached.
  if (!way.nextSavePoint) way.nextSavePoint = savePoint;
  return way;
}
bool IsDayOver() {
  auto day = GetSeasonData(SeasonType::Day);
  return !day || day->endTime < GetTime(Define::TimeType::ServerUTC);
}

// The player's records of the dungeons that are open this week.
static List<Ref<RegionTypeDungeonData>> Open(DUNGEON_DIFFICULT difficulty) {
  auto records = List<Ref<RegionTypeDungeonData>>::Empty();
  for (auto& floor : Tables().RegionFloorInfo)
    if (floor->difficult == difficulty && CheckRegionOpen(floor->season))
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
  auto record = floor ? GetRegionTypeDungeonData(floor->region, floor->difficult) : nullptr;
  return record ? record->bestWave : 0;
}

}  // namespace ZKUserInfo

namespace DataManager {

Ref<RegionFloorWaveRewardScript> GetRegionFloorWaveReward(std::int32_t wave) {
  // Needs the rows in ascending order of Wave: with 10, 20 and 30, wave 25 gets the row of 20.
  return LastBeforeOrFirst(Tables().RegionFloorWaveReward, [=](auto& row) { return row.Wave > wave; });
}

}  // namespace DataManager
