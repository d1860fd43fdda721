/*
 * Works out the state of the event for new players: which missions can be completed, which story
 * chapters are there and which dungeons are locked, and the rewards of the weekly mini-game. The
 * red dot checks build on these answers, and CheckNewbieRedDot joins missions, score dungeon and
 * story. The story is found through the event table: the running event's second sub id names the
 * group, and each chapter's sub id leads to the player's dungeon record. That record's last
 * cleared dungeon then decides what is reached.
 */
#include "state/events/newbie_event.hpp"

#include "core/missions.hpp"
#include "model/lists.hpp"
#include "state/bosses/event_score.hpp"
#include "state/events/event_records.hpp"
#include "state/events/time_events.hpp"
#include "state/local_data.hpp"
#include "state/missions/level_missions.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/seasons.hpp"
#include "state/story/event_story.hpp"
#include "state/user_info.hpp"
#include "tables/sorted.hpp"

using namespace Defines;

namespace ZKUserInfo {

// Missions --------------------------------------------------------------------------------------

static bool Completes(const MissionInfoScript& row, const MissionData& mission) {
  // Level missions are measured against the clear value of their current level, so they need a
  // look-up first; without a current level they do not count as completable.
  if (row.achieveType != MissionAchieveType::BoostingLevel) return Managers::Mission().ConfirmClearMission(mission);
  auto level = DataManager::GetCurrentLevelMissionInfo(mission);
  return level && Managers::Mission().ConfirmClearLevelMission(mission, level->clearVal);
}
std::vector<int> GetClearMission(const List<Ref<MissionInfoScript>>& missions) {
  std::vector<int> completed;
  for (auto& row : missions) {
    auto mission = Managers::Mission().GetMission(row->missionID);
    // Missions without a player record and those already cleared are skipped, so the result holds
    // just the ones still to be completed.
    if (mission && !Managers::Mission().IsClearMission(row->missionID) && Completes(*row, *mission))
      completed.push_back(row->missionID);
  }
  return completed;
}
bool CheckNewbieMissionRedDot(const Ref<UserTimeEvent>& event) {
  return event && !GetClearMission(DataManager::GetNewbieMissionList()).empty();
}

// Story -----------------------------------------------------------------------------------------

// The event dungeons of the story; their second sub id is the chapter.
static auto OfStory(const UserTimeEvent& event) {
  // Copies the group id instead of holding the event, so the returned test does not depend on the
  // event staying alive.
  return [groupSubID = event.eventSubID2](const EventInfoScript& row) {
    return row.eventType == TimeEventType::EventDungeon && row.groupSubID == groupSubID;
  };
}

List<Ref<EventInfoScript>> GetNewbieStoryChapters() {
  auto event = GetUserTimeEvent(TimeEventType::EventNewbie);
  auto chapters = List<Ref<EventInfoScript>>::Empty();
  // Asking chapter by chapter gives the list in story order, whatever the order of the table.
  // Without a running newbie event the loop does not start and the list is empty.
  for (int chapter = 1; event && chapter <= 4; ++chapter)
    if (auto row =
            Tables().EventInfo.Find([&](auto& row) { return OfStory(*event)(row) && row.eventSubID2 == chapter; }))
      if (GetUserTimeEvent(TimeEventType::EventDungeon, row->eventSubID, chapter, false)) chapters.push_back(row);
  return chapters;
}

// The dungeon that must be cleared before this one: the player stands exactly at its end.
bool IsStoryReached(const EventDungeonInfoScript& dungeon) {
  // A dungeon with no predecessor is open from the start.
  if (dungeon.preClearStoryUID == 0) return true;
  auto before = DataManager::GetEventDungeonInfoByStoryUID(dungeon.preClearStoryUID);
  auto progress = before ? GetEventDungeonData(before->eventSubID) : nullptr;
  // Equality, not "at least": a record that stands before or beyond the required dungeon does not
  // pass. With 105 required, 104 and 106 both fail.
  return progress && progress->clearDungeonID == dungeon.preClearStoryUID;
}

bool CheckNewbieStoryChapterRedDot(const Ref<UserTimeEvent>& event, int chapter) {
  if (!event) return false;
  auto row = Tables().EventInfo.Find([&](auto& row) { return OfStory(*event)(row) && row.eventSubID2 == chapter; });
  if (!row) return false;
  // Here the chapter must also be open, while GetNewbieStoryChapters lists chapters whether they
  // are or not.
  if (!CheckOpenUserTimeEvent(GetUserTimeEvent(TimeEventType::EventDungeon, row->eventSubID, chapter, true)))
    return false;
  // One number stands for all chapters up to it. With 2 stored, chapters 1 and 2 stay dark and
  // chapter 3 can still light.
  if (LocalData::Get(LocalData::KeyType::PopupNewbieStoryEnterCheck) >= chapter)
    return false;  // already looked at
  auto dungeon = Tables().EventDungeonInfo.Find(&EventDungeonInfoScript::eventSubID, row->eventSubID);
  return dungeon && IsStoryReached(*dungeon);
}
bool CheckNewbieStoryRedDot(const Ref<UserTimeEvent>& event) {
  for (int chapter = 1; chapter <= 4; ++chapter)
    if (CheckNewbieStoryChapterRedDot(event, chapter)) return true;
  return false;
}
bool CheckNewbieStoryDungeon(int eventSubID) {
  auto event = GetUserTimeEvent(TimeEventType::EventNewbie);
  return event && Tables().EventInfo.Find(
                      [&](auto& row) { return OfStory(*event)(row) && row.eventSubID == eventSubID; });
}

// No required story means no lock. Otherwise a missing progress record locks the dungeon, and so
// does one below the story's id: with 105 required, 104 is locked, 105 and above are not. If the
// record exists but the story has no table row, the dungeon is not locked.
bool IsLocked(const EventScoreDungeonInfoScript& dungeon) {
  if (!dungeon.preClearEventDungeonEventSubUID) return false;
  auto progress = GetEventDungeonData(dungeon.preClearEventDungeonEventSubUID);
  auto story = DataManager::GetEventDungeonInfoBySubUID(dungeon.preClearEventDungeonEventSubUID);
  return !progress || (story && progress->clearDungeonID < story->eventStoryUID);
}

bool CheckNewbieRedDot(const Ref<UserTimeEvent>& event) {
  return event && (CheckNewbieMissionRedDot(event) ||
                   my.eventScoreDungeonInfo->CheckScoreDungeonRedDot(EventScoreDungeon::MaxLevelNewbie) ||
                   CheckNewbieStoryRedDot(event));
}

// Mini-game -------------------------------------------------------------------------------------

Ref<NewbieMatchingGameData> GetNewbieMatchingGameData(int weekSeasonCount) {
  // The account id is part of the key, so a record of another account for the same week is not
  // taken.
  return Find(my.newbieMatchingGameDatas, &NewbieMatchingGameData::accountID, GetAccountID(),
              &NewbieMatchingGameData::weekSeasonCount, weekSeasonCount);
}
int GetNewbieMinigameDayRewardClearCount() {
  auto record = GetNewbieMatchingGameData(SeasonCount(SeasonType::Week));
  // The count in the record belongs to the day stored beside it. If today is day 40, a record from
  // day 39 with 3 rewards gives 0, and one from day 40 gives 3.
  bool today = record && record->rewardDaySeasonCount >= SeasonCount(SeasonType::Day);
  return today ? record->dayRewardClearCount : 0;
}
bool CheckNewbieMiniGameRedDot(const Ref<UserTimeEvent>& event) {
  // The dot needs this week's record to exist; a count of 0 alone would not tell "nothing taken
  // today" from "no record".
  return event && GetUserTimeEvent(TimeEventType::EventNewbieMiniGame) &&
         GetNewbieMatchingGameData(SeasonCount(SeasonType::Week)) && GetNewbieMinigameDayRewardClearCount() == 0;
}

}  // namespace ZKUserInfo

namespace DataManager {

std::int32_t GetMinigameBestClearCount() {
  // The highest clear count that the reward table names, not the player's own best.
  auto best = Highest(&NewbieMiniGameRewardInfoScript::clearCount, Tables().NewbieMiniGameRewardInfo);
  return best ? best->clearCount : -1;
}

}  // namespace DataManager
