/*
 * Holds the player's score records for event dungeons and compares them with the reward tables.
 * Records differ by reward type, and the checks about today use the Basic record whose seasonCount
 * matches the current day season. Best scores feed the reward lookups, whose percentages add up to
 * the progress. The red dot combines the tables, the running events and today's record.
 */
#include "state/bosses/event_score.hpp"

#include "model/lists.hpp"
#include "state/events/newbie_event.hpp"
#include "state/events/time_events.hpp"
#include "state/seasons.hpp"
#include "tables/sorted.hpp"
#include "tables/thresholds.hpp"

using namespace Defines;
using Data = EventScoreDungeonData;

void EventScoreDungeonInfo::SetEventScoreDungeonData(const List<Ref<Data>>& datas) {
  // Event and reward type together identify a record, so the Basic and Special records of one
  // event are kept apart.
  for (auto& data : datas) MoveToEnd(eventScoreDungeonDatas, data, &Data::eventUUID, &Data::rewardType);
}
Ref<Data> EventScoreDungeonInfo::GetEventScoreDungeonData(std::int64_t dungeonID, EventScoreRewardType reward) const {
  return Find(eventScoreDungeonDatas, &Data::dungeonID, dungeonID, &Data::rewardType, reward);
}
Ref<Data> EventScoreDungeonInfo::GetEventScoreDungeonData(std::int64_t dungeonID) const {
  auto day = ZKUserInfo::GetSeasonData(SeasonType::Day);
  // Without a day season there is no today, and a record from another day does not match either;
  // both cases give null, which GetTodayBestScore turns into 0.
  if (!day) return {};
  return Find(eventScoreDungeonDatas, &Data::dungeonID, dungeonID, &Data::seasonCount, day->seasonCount,
              &Data::rewardType, EventScoreRewardType::Basic);
}
std::int64_t EventScoreDungeonInfo::GetTodayBestScore(std::int64_t dungeonID) const {
  auto today = GetEventScoreDungeonData(dungeonID);
  return today ? today->dayBestScore : 0;
}
std::int64_t EventScoreDungeonInfo::GetBestScore(std::int64_t dungeonID, EventScoreRewardType reward) const {
  auto data = GetEventScoreDungeonData(dungeonID, reward);
  return data ? data->bestScore : 0;
}
float EventScoreDungeonInfo::GetRewardProgressPercent(std::int64_t dungeonID) const {
  float percent = 0;
  // A kind whose first reward isn't reached yet adds nothing. If Basic has reached a row of 30 and
  // Special one of 10, the result is 40.
  for (auto reward : {EventScoreRewardType::Basic, EventScoreRewardType::Special})
    if (auto row = DataManager::GetEventScoreRewardProgressReceived(int(dungeonID), reward,
                                                                    GetBestScore(dungeonID, reward)))
      percent += row->percentage;
  return percent;
}
bool EventScoreDungeonInfo::CheckImmediatelyClearCondition(std::int64_t dungeonID) const {
  auto today = GetEventScoreDungeonData(dungeonID);
  // A best of 900 with 400 today qualifies; 900 today does not, as nothing is left to raise.
  return today && today->bestScore != 0 && today->dayBestScore < today->bestScore;
}
bool EventScoreDungeonInfo::CheckTodayClearDungeon(std::int64_t dungeonID) const {
  auto today = GetEventScoreDungeonData(dungeonID);
  // Needs a record for today with a score of 0. Without a record the answer is false, so the red
  // dot stays off too.
  return today && today->dayBestScore == 0;
}
bool EventScoreDungeonInfo::CheckScoreDungeonRedDot(EventScoreDungeon type) const {
  if (type != EventScoreDungeon::MaxLevelNewbie) return false;
  return Has(DataManager::GetEventScoreDungeonInfoList(type), [&](auto& dungeon) {
    auto event = ZKUserInfo::GetUserTimeEvent(TimeEventType::EventScoreDungeon, 1, dungeon.dungeonID, false);
    // One dungeon is enough for the dot, but it must have started, be unlocked and have no score
    // today.
    return event && event->startTime <= Clock::Utc() && !ZKUserInfo::IsLocked(dungeon) &&
           CheckTodayClearDungeon(dungeon.dungeonID);
  });
}

namespace DataManager {

using ScoreRow = EventScoreDungeonRewardScript;
// Keeps the table's order, so the two lookups below need the rows of a dungeon and type to stand
// by rising score.
static ScoreRewards Ladder(std::int32_t dungeonID, EventScoreRewardType type) {
  return Tables().EventScoreDungeonReward.All(&ScoreRow::dungeonID, dungeonID,
                                              [=](auto& row) { return row.rewardType == type; });
}
std::pair<Define::EBUFF_TYPE, float> GetEventScoreDungeonBuff(const Ref<EventScoreDungeonInfoScript>& dungeon) {
  if (!dungeon) return {};
  return {Define::EBUFF_TYPE(dungeon->buffType), float(dungeon->buffVal)};
}
ScoreRewards GetEventScoreRewardListByDugeonID(std::int64_t dungeonID) {
  return SortedBy(&ScoreRow::score, Tables().EventScoreDungeonReward.All(&ScoreRow::dungeonID, dungeonID));
}
Ref<ScoreRow> GetEventScoreReward(std::int32_t dungeonID, EventScoreRewardType type, std::int64_t score) {
  // A score equal to the row's counts as reached. With rows at 100, 200 and 300, a score of 250
  // gives the row of 200, and 50 still gives the row of 100.
  return LastBeforeOrFirst(Ladder(dungeonID, type), [=](auto& row) { return row.score > score; });
}
Ref<ScoreRow> GetEventScoreRewardProgressReceived(std::int32_t dungeonID, EventScoreRewardType type,
                                                  std::int64_t score) {
  // Unlike GetEventScoreReward, this gives null below the first row, so progress doesn't count a
  // reward not yet earned.
  return LastBefore(Ladder(dungeonID, type), [=](auto& row) { return row.score > score; });
}

}  // namespace DataManager
