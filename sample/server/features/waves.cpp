// Floors of the regions and the seasonal training: rewards for each wave, once a day.
#include "boosts.hpp"
#include "periods.hpp"

namespace sample {
namespace {

// All that a table's rows pay for waves after `from`, up to `to`
template <class Row>
Items RewardsFor(const Table<Row>& table, int dungeon, int from, int to) {
  // The lower bound is left out and the upper one counts: from 3 to 5 pays the waves 4 and 5. When
  // `to` isn't above `from`, nothing comes out, and callers rely on that for repeated requests.
  Items items;
  for (auto& row : table)
    if (row->DungoenID == dungeon && row->Wave > from && row->Wave <= to)
      for (auto& item : RewardsOf(*row)) ExtendedHelper::AddItem(items, *item);
  return items;
}

// Adds the rows up first, then multiplies each kind of item by the general boost and by the week's
// factor for its type. First rewards don't pass through here and so stay unboosted.
Items DailyRewards(Visit& my, int dungeon, int from, int to) {
  auto items = RewardsFor(Tables().RegionFloorWaveReward, dungeon, from, to);
  for (auto& item : items)
    item->ItemCount *=
        BoostOf(my, ContentsType::RegionFloor) * WeeklyTimes(my, ContentsType::RegionFloor, item->ItemType);
  return items;
}

// Regions ----------------------------------------------------------------------------------------------

Ref<RegionFloorInfoScript> FloorRow(int dungeon) {
  return Find(Tables().RegionFloorInfo.Rows(), &RegionFloorInfoScript::dungeonID, dungeon);
}

// One record for a region and difficulty, brought up to date whenever it is fetched. Read its
// waves only through this, or those of an old week or day are taken for current ones.
Ref<RegionTypeDungeonData> RecordOf(Visit& my, const RegionFloorInfoScript& floor) {
  auto record = my.Record(&RegionTypeDungeonData::unitRegionType, floor.region, &RegionTypeDungeonData::difficulty,
                          floor.difficult);
  // The exchange stores this week and hands back the week noted before, so the move to the
  // previous season happens once a week. bestWave stays, as first rewards are measured by it.
  if (std::exchange(record->seasonCount, my.Week()) != my.Week())
    record->prevSeasonBestWave = std::exchange(record->curSeasonBestWave, 0);
  if (std::exchange(record->daySeasonCount, my.Today()) != my.Today()) record->dayRewardWave = 0;
  return record;
}
AT(SignIn) { for (auto& floor : Tables().RegionFloorInfo) RecordOf(my, *floor); }
AT(NewDay) { for (auto& floor : Tables().RegionFloorInfo) my.Tell(RecordOf(my, *floor)); }

// The floors take turns by week: in week 10 those with season 1 are open, in week 11 those with
// season 2.
bool IsOpen(Visit& my, const RegionFloorInfoScript& floor) { return floor.season == my.Week() % 2 + 1; }
Ref<RegionFloorInfoScript> Open(Visit& my, int dungeon) {
  auto floor = Need(FloorRow(dungeon));
  Need(IsOpen(my, *floor));
  return floor;
}
// Up to where the player can have come with what he has won of the tower
int Farthest(Visit& my, int dungeon) {
  // Stays 0 when no wave's tower condition is met, which leaves the caller an empty but valid
  // range to clamp to.
  int wave = 0;
  for (auto& row : Tables().RegionFloorWaveInfo.All(&RegionFloorWaveInfoScript::DungoenID, dungeon))
    if (row->openTowerCondition <= my.One<RicePotPlayData>()->completeFloorID) wave = std::max(wave, row->Wave);
  return wave;
}

// Whether the fight was begun. Its end can be told again when the answer got lost; what has closed meanwhile ends once.
bool WasBegun(std::int64_t& fight, int dungeon, bool open) {
  // While open, the number stays, so an end told twice is accepted twice; the second finds its
  // waves already recorded and pays nothing. Once closed, the exchange clears the number even if
  // it names another dungeon.
  return open ? fight == dungeon : std::exchange(fight, 0) == dungeon;
}
constexpr auto RegionFight = "regionFight", SeasonFight = "seasonFight";

ANSWER(StartRegionTypeDungeon) { my.Number(RegionFight) = Open(my, ask._dungeonID)->dungeonID; }

ANSWER(EndRegionTypeDungeon) {
  auto floor = Need(FloorRow(ask._dungeonID));
  auto record = say._dungeonData = RecordOf(my, *floor);
  bool fought = WasBegun(my.Number(RegionFight), floor->dungeonID, IsOpen(my, *floor));
  // The wave told is cut to what the tower allows. Without a begun fight it is 0, which pays
  // nothing and raises no record.
  int wave = fought ? std::clamp(ask._dayRewardWave, 0, Farthest(my, floor->dungeonID)) : 0;
  say._dayRewardWave = wave;
  // Both rewards must be worked out before the records rise below. With 4 paid today, a best of 7
  // and wave 9 now, the daily rows are 5 to 9 and the first rewards 8 and 9.
  say.dailyRewardList = my.Gain(DailyRewards(my, floor->dungeonID, record->dayRewardWave, wave));
  say.firstRewardList =
      my.Gain(RewardsFor(Tables().RegionFloorWaveFirstReward, floor->dungeonID, record->bestWave, wave));
  for (auto* best : {&record->dayRewardWave, &record->bestWave, &record->curSeasonBestWave})
    *best = std::max(*best, wave);
  for (auto& row : Tables().RegionFloorWaveInfo.All(&RegionFloorWaveInfoScript::DungoenID, floor->dungeonID))
    if (row->savepoint > 0 && row->Wave <= wave) record->savePoint = std::max(record->savePoint, row->Wave);
}

ANSWER(ImmediatelyClearRegionTypeDungeon) {
  auto floor = Open(my, ask._dungeonID);
  auto record = say._dungeonData = RecordOf(my, *floor);
  // Strictly greater, so a second request on the same day is refused. First rewards aren't due
  // here: the season's best never exceeds bestWave.
  Need(record->curSeasonBestWave > record->dayRewardWave);
  say.dailyRewardList = my.Gain(DailyRewards(my, floor->dungeonID, record->dayRewardWave, record->curSeasonBestWave));
  say._dayRewardWave = record->dayRewardWave = record->curSeasonBestWave;
}

// The season -------------------------------------------------------------------------------------------

const WhenOver training(TimeEventType::EventWaveDungeonData, [](Visit& my, auto& over) {
  for (auto& own : FindAll(my.All<EventWaveDungeonData>(), &EventWaveDungeonData::eventSubID, over.eventSubID)) {
    own->rewardWaveCount = own->bestWaveCount = 0;
    my.Tell(own);
  }
});

// A new day only reopens the rewards; the best wave stays until the event is over.
Ref<EventWaveDungeonData> OfToday(Visit& my, const Ref<EventWaveDungeonData>& record) {
  if (std::exchange(record->daySeasonCount, my.Today()) != my.Today()) record->rewardWaveCount = 0;
  return record;
}
AT(NewDay) { for (auto& own : my.All<EventWaveDungeonData>()) my.Tell(OfToday(my, own)); }

ANSWER(EventWaveDungeonStart) {
  auto dungeon = Need(Find(Tables().WaveDungeonInfo.Rows(), &WaveDungeonInfoScript::dungeonID, int(ask.dungeonID)));
  my.Running(TimeEventType::EventWaveDungeonData, dungeon->eventSubID);
  my.Number(SeasonFight) = dungeon->dungeonID;
}

ANSWER(EventWaveDungeonEnd) {
  auto dungeon = Need(Find(Tables().WaveDungeonInfo.Rows(), &WaveDungeonInfoScript::dungeonID, int(ask.dungeonID)));
  // Remains 0 unless the fight was begun, and then no wave counts. Otherwise the limit is the
  // highest wave in the dungeon's table, with no condition from the tower.
  int most = 0;
  bool open = bool(my.Event(TimeEventType::EventWaveDungeonData, dungeon->eventSubID));
  if (WasBegun(my.Number(SeasonFight), dungeon->dungeonID, open))
    for (auto& row : Tables().SeasonWaveInfo.All(&SeasonWaveInfoScript::DungoenID, dungeon->dungeonID))
      most = std::max(most, row->Wave);
  auto record = OfToday(my, my.Record(&EventWaveDungeonData::eventSubID, dungeon->eventSubID,
                                      &EventWaveDungeonData::dungeonID, ask.dungeonID));
  say.wave = std::clamp(ask.wave, 0, most);
  say.rewards = my.Gain(RewardsFor(Tables().SeasonWaveReward, dungeon->dungeonID, record->rewardWaveCount, say.wave));
  record->rewardWaveCount = std::max(record->rewardWaveCount, say.wave);
  record->bestWaveCount = std::max(record->bestWaveCount, say.wave);
  my.Tell(record);
}

}  // namespace
}  // namespace sample
