/*
 * Finds stages, scenes, rewards and tutorials by their place in the story. A place is a story UID
 * that is split into difficulty, chapter, stage and save point, the last being its final two
 * digits. OpenBelow turns a server lock into the chapter bound used for scenes here and for the
 * chapter lists. Several searches take the first row that fits, so they depend on the order of
 * their tables.
 */
#include "state/story/story_places.hpp"

#include "model/rules/records.hpp"
#include "state/server_events.hpp"
#include "tables/ordered_map.hpp"

using namespace Defines;
using namespace DataManagerExtension;

namespace DataManager {

// The bound is exclusive and comes from the first lock alone. With no lock it is the highest
// number there is, so callers need no separate case for an open story.
std::int32_t OpenBelow(ServerEventType lock) {
  auto locks = ZKUserInfo::GetClientLockEvent(lock);
  return locks.empty() ? INT32_MAX : locks[0]->eventSubID2;
}

// Stages ----------------------------------------------------------------------------------------

Ref<SubstoryinfoScript> GetNextStage(std::int32_t chapter, std::int32_t stage) {
  auto id = ConvertStoryUid(1, int(Define::StoryDifficult::Normal), chapter, stage);
  // Strictly greater, so a row with this very UID is passed over. The first hit is the nearest one
  // only because the rows are in ascending order.
  return Tables().Substoryinfo.Find([&](auto& row) { return row.subStoryUID > id; });  // the load sorted them
}
Ref<SubstoryinfoScript> GetSubStoryInfo(std::int32_t difficult, std::int32_t chapter, std::int32_t stage) {
  return Tables().Substoryinfo.Find([&](auto& row) {
    return GetDifficult(row) == difficult && GetChapter(row) == chapter && GetStage(row) == stage;
  });
}

template <class Wanted, class Part>
static List<Ref<SubstoryinfoScript>> FirstOfEach(Wanted&& wanted, Part&& part) {
  // Keeps one row for each stage or chapter. Asking for a new key makes an empty entry, which the
  // first row fills; later rows find it taken. Stages 1, 1, 2 thus give two rows, the earlier one
  // standing for stage 1.
  OrderedMap<std::int32_t, Ref<SubstoryinfoScript>> firsts;
  for (auto& row : Tables().Substoryinfo)
    if (wanted(*row))
      if (auto& first = firsts[part(*row)]; !first) first = row;
  auto rows = List<Ref<SubstoryinfoScript>>::Empty();
  for (auto& [key, row] : firsts) rows.push_back(row);
  return rows;
}
List<Ref<SubstoryinfoScript>> GetSubStoryList(std::int32_t difficult, std::int32_t chapter) {
  return FirstOfEach([&](auto& row) { return GetDifficult(row) == difficult && GetChapter(row) == chapter; },
                     [](auto& row) { return GetStage(row); });
}
// Each chapter is represented by its first row in the table, whatever stage that is. Closed
// chapters are not left out.
List<Ref<SubstoryinfoScript>> GetChapterList(std::int32_t difficult) {
  return FirstOfEach([&](auto& row) { return GetDifficult(row) == difficult; },
                     [](auto& row) { return GetChapter(row); });
}

// Scenes ----------------------------------------------------------------------------------------

List<Ref<SubScenarioEventInfo>> GetSubStoryEventAll() {
  auto closed = OpenBelow(ServerEventType::NormalStoryLock);
  return Tables().SubScenarioEventInfo.All([&](auto& event) { return closed == INT32_MAX || event.Chapter < closed; });
}
List<Ref<SubScenarioEventInfo>> GetSubStoryEventList(std::int64_t storyUID) {
  return Tables().SubScenarioEventInfo.All([&](auto& event) {
    // The difficulty within the UID is not looked at: scenes are those of the normal story.
    return event.Difficult == int(Define::StoryDifficult::Normal) && event.Chapter == GetChapter(storyUID) &&
           event.Stage == GetStage(storyUID);
  });
}
Ref<SubScenarioEventInfo> GetNextSubStoryEvent(std::int64_t completed) {
  // Tuples compare from left to right, so the save point matters only within the same stage. After
  // (2, 5, 3) come (2, 5, 4), then (2, 6, 1) and (3, 1, 1). The first later row is returned, which
  // needs the table in story order.
  auto place = std::tuple(GetChapter(completed), GetStage(completed), GetSavePoint(completed));
  for (auto& event : GetSubStoryEventAll())
    if (event && std::tuple(event->Chapter, event->Stage, event->EventID) > place) return event;
  return {};
}
// True at the end of the open story as well, where no next scene exists.
bool CheckChangeStage(std::int64_t completed) {
  auto next = GetNextSubStoryEvent(completed);
  return !next || next->Chapter != GetChapter(completed) || next->Stage != GetStage(completed);
}
Ref<SubScenarioEventInfo> GetSubStoryEvent(std::int64_t current) {
  // The save point must match an event exactly; otherwise the result is null, which OpenContens
  // allows for.
  for (auto& event : GetSubStoryEventList(current))
    if (event->EventID == GetSavePoint(current)) return event;
  return {};
}

// Rewards ---------------------------------------------------------------------------------------

static Ref<ItemData> RewardFor(std::int64_t accountUID, std::int64_t itemType, std::int64_t count) {
  auto item = ExtendedHelper::ItemOf(itemType, count);
  item->AccountID = accountUID;
  return item;
}
List<Ref<StoryrewardScript>> GetStoryrewardScriptRewardList(std::int64_t subStoryUID) {
  return Tables().Storyreward.All(&StoryrewardScript::subStoryUID, subStoryUID);
}
List<Ref<ItemData>> GetCompleteStoryReward(std::int64_t accountUID, std::int64_t storyUID) {
  auto rewards = List<Ref<ItemData>>::Empty();
  for (auto& row : Tables().Storyreward)
    if (row->subStoryUID / 100 == storyUID / 100)
      rewards.push_back(RewardFor(accountUID, row->rewardType, row->rewardValue));
  return rewards;
}
List<Ref<ItemData>> GetStartGameReward(std::int64_t accountUID) {
  auto rewards = List<Ref<ItemData>>::Empty();
  for (auto& row : Tables().Startgamereward) rewards.push_back(RewardFor(accountUID, row->rewardType, row->value1));
  return rewards;
}

// Tutorials -------------------------------------------------------------------------------------

Ref<TutorialInfoScript> GetTriggerTutorial(std::int32_t tutorialID) {
  // The ID of a tutorial of another type gives null.
  return Tables().TutorialInfo.Find(&TutorialInfoScript::tutorialID, tutorialID,
                                    [](auto& row) { return row.tutorialType == TutorialType::Trigger; });
}
// Returns the highest tutorial whose save point in the story lies strictly before the given one.
// If tutorial 3 saves at 100 and tutorial 5 at 200, story 200 still gives 3 and 201 gives 5. A
// saveStoryValue of -1 leaves a row out, and -1 comes back when none fits.
std::int32_t GetLocalSaveTutorialIndex(std::int64_t story) {
  std::int32_t last = -1;
  for (auto& row : Tables().TutorialInfo)
    if (row->tutorialType == TutorialType::Trigger && row->saveStoryValue != -1 && row->saveStoryValue < story)
      last = std::max(last, row->tutorialID);
  return last;
}

}  // namespace DataManager
