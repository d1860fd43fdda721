/*
 * Answers questions about event and season contents straight from the loaded tables, without
 * reading or changing any state of the player. Most of the work is filtering by an id and a second
 * condition, with sorting where the order matters. Score rewards are the exception: a score is
 * placed on a ladder of rising thresholds. When nothing matches, callers get an absent row or a
 * stated default.
 */
#include "state/events/event_contents.hpp"

#include "tables/sorted.hpp"
#include "tables/thresholds.hpp"

using namespace Defines;

namespace DataManager {

// Rows that lack either field are no choice, and the lookups by index and by lowest index leave
// them out too.
List<Ref<AncientSelectInfoScript>> GetAncientSelectInfoList() {
  return Tables().AncientSelectInfo.All([](auto& row) { return row.ancientInteType && row.ignitionItemType; });
}
Ref<AncientSelectInfoScript> GetAncientInfo(std::int32_t index) {
  for (auto& row : GetAncientSelectInfoList())
    if (row->index == index) return row;
  return {};
}
Ref<AncientSelectInfoScript> GetLastestAncientInfo() {
  return Lowest(&AncientSelectInfoScript::index, GetAncientSelectInfoList());
}

using ScoreRow = EventScoreDungeonRewardScript;

// Without a dungeon both parts are value-initialised: a buff type of 0 and an amount of 0.
std::pair<Define::EBUFF_TYPE, float> GetEventScoreDungeonBuff(const Ref<EventScoreDungeonInfoScript>& dungeon) {
  if (!dungeon) return {};
  return {Define::EBUFF_TYPE(dungeon->buffType), float(dungeon->buffVal)};
}
// Mixes all reward types of the dungeon and sorts them, whereas `Ladder` keeps to one type and
// leaves the table's order.
ScoreRewards GetEventScoreRewardListByDugeonID(std::int64_t dungeonID) {
  return SortedBy(&ScoreRow::score, Tables().EventScoreDungeonReward.All(&ScoreRow::dungeonID, dungeonID));
}
// The rows stay unsorted, so the threshold searches below depend on the table listing each type by
// rising score.
static ScoreRewards Ladder(std::int32_t dungeonID, EventScoreRewardType type) {
  return Tables().EventScoreDungeonReward.All(&ScoreRow::dungeonID, dungeonID,
                                              [=](auto& row) { return row.rewardType == type; });
}
// The comparison is strict, so a score equal to a threshold has reached it. With thresholds 100,
// 200 and 300, a score of 250 or 200 gives the 200 row, and 50 falls back to the 100 row.
Ref<ScoreRow> GetEventScoreReward(std::int32_t dungeonID, EventScoreRewardType type, std::int64_t score) {
  return LastBeforeOrFirst(Ladder(dungeonID, type), [=](auto& row) { return row.score > score; });
}
// Same search without the fallback: a score of 50 below a first threshold of 100 gives nothing, so
// the result means a reward really reached.
Ref<ScoreRow> GetEventScoreRewardProgressReceived(std::int32_t dungeonID, EventScoreRewardType type,
                                                  std::int64_t score) {
  return LastBefore(Ladder(dungeonID, type), [=](auto& row) { return row.score > score; });
}

// Takes the highest `clearCount` in the reward table, not a record of the player.
std::int32_t GetMinigameBestClearCount() {
  auto best = Highest(&NewbieMiniGameRewardInfoScript::clearCount, Tables().NewbieMiniGameRewardInfo);
  return best ? best->clearCount : -1;
}

List<Ref<DialogueEventScript>> GetDialogueEventScripts(std::int32_t bundle, TimeEventType type) {
  return Tables().DialogueEvent.All(&DialogueEventScript::bundle, bundle,
                                    [=](auto& row) { return row.eventType == type; });
}
// An unknown id gives `None`, so callers needn't test for a missing row.
SeasonPassFormType GetSeasonpassFormType(std::int32_t eventSubID) {
  auto row = Tables().SeasonpassInfo.Find(&SeasonpassInfoScript::subEventID, eventSubID);
  return row ? row->formType : SeasonPassFormType::None;
}
// The type is checked as well, so that an event of another type with the same sub id isn't
// returned.
Ref<EventInfoScript> GetSeasonpassEventInfo(std::int32_t eventSubID) {
  return Tables().EventInfo.Find(&EventInfoScript::eventSubID, eventSubID,
                                 [](auto& row) { return row.eventType == TimeEventType::SeasonPass; });
}

List<Ref<SummerEventDialogueScript>> GetSummerEventDialoguesByDay(std::int32_t summerEventID, std::int32_t day) {
  return Tables().SummerEventDialogue.All(&SummerEventDialogueScript::summerEventID, summerEventID,
                                          [=](auto& row) { return row.day == day; });
}
// An empty table returns an absent list at once. In a filled table, a stamp without rows goes
// through the normal filter and sort instead.
List<Ref<EventStampRewardScript>> GetEventStampRewardsByStampID(std::int32_t stampID) {
  if (!Tables().EventStampReward.Count()) return {};
  return SortedBy(&EventStampRewardScript::day,
                  Tables().EventStampReward.All(&EventStampRewardScript::stampID, stampID));
}

}  // namespace DataManager
