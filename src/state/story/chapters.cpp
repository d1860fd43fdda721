/*
 * Reads the tables of chapters, hard stages and videos, and holds most results below the chapter
 * bound that OpenBelow gives for the normal or the hard lock. Lists of whole tables go through
 * Open, while a lookup by chapter tests the same bound before it asks the table. The functions for
 * a single hard stage build on the chapter's stage list and so inherit its bound. The red dot at
 * the end joins the open videos with a stored flag and the player's progress.
 */
#include "state/story/chapters.hpp"

#include "model/lists.hpp"
#include "model/rules/numbered.hpp"
#include "state/story/story.hpp"
#include "state/story/story_places.hpp"
#include "tables/sorted.hpp"

using Defines::ServerEventType;

namespace DataManager {

// The member that holds the chapter is passed in, since each table names it differently. The bound
// is read once and is exclusive: with 12, chapter 11 stays and chapter 12 drops out. Without a
// lock it is INT32_MAX, which lets the ordinary chapters through.
template <class Row>
static List<Ref<Row>> Open(const Table<Row>& table, std::int32_t Row::* chapter, ServerEventType lock) {
  auto closed = OpenBelow(lock);
  return table.All([&](auto& row) { return row.*chapter < closed; });
}

List<Ref<ChapterinfoScript>> GetChapterInfoAllList() {
  return Open(Tables().Chapterinfo, &ChapterinfoScript::chapterID, ServerEventType::NormalStoryLock);
}
// Null stands both for a closed chapter and for one that the table lacks.
Ref<ChapterinfoScript> GetChapterInfo(std::int32_t chapterID) {
  return chapterID < OpenBelow(ServerEventType::NormalStoryLock)
             ? Tables().Chapterinfo.Find(&ChapterinfoScript::chapterID, chapterID)
             : nullptr;
}
std::int32_t CheckStoryStartChapter(std::int32_t season, std::int32_t difficulty, std::int32_t chapter) {
  // The chapter number alone is not enough, so season and difficulty must match on the same row.
  // The server's lock is not asked here.
  auto row = Tables().Chapterinfo.Find(&ChapterinfoScript::chapterID, chapter,
                                       [=](auto& row) { return row.season == season && row.difficulty == difficulty; });
  return row ? row->openAccountLevel : -1;
}
// Takes the story UID apart and asks by its season, difficulty and chapter.
std::int32_t CheckStoryStartChapter(std::int64_t storyUID) {
  using namespace DataManagerExtension;
  return CheckStoryStartChapter(GetStorySeason(storyUID), GetDifficult(storyUID), GetChapter(storyUID));
}
std::int64_t GetPrologueLastScenarioUID() {
  Ref<SubScenarioEventInfo> last;
  // The loop does not stop at a hit, so the last fitting row in table order wins. The result
  // depends on the table listing the prologue's scenes in the order they are played.
  for (auto& event : Tables().SubScenarioEventInfo)
    if (event->Difficult == int(Define::StoryDifficult::Normal) && event->Chapter == 0) last = event;
  // The event number is added where a story UID keeps its save point, which makes the result
  // comparable with the player's progress.
  return last ? DataManagerExtension::ConvertStoryUid(1, last->Difficult, last->Chapter, last->Stage) + last->EventID
              : 0;
}

using HardStage = HardStoryStageInfoScript;

List<Ref<HardStoryChapterInfoScript>> GetStoryHarStoryChapterAllInfo() {
  return Open(Tables().HardStoryChapterInfo, &HardStoryChapterInfoScript::ChapterID, ServerEventType::HardStoryLock);
}
Ref<HardStoryChapterInfoScript> GetStoryHardChapterInfo(std::int32_t chapter) {
  return chapter < OpenBelow(ServerEventType::HardStoryLock)
             ? Tables().HardStoryChapterInfo.Find(&HardStoryChapterInfoScript::ChapterID, chapter)
             : nullptr;
}
// Goes by chapter number among the open chapters, not by table order. IsStoryHardOpen tests the
// result for null before it reads the floor from it.
Ref<HardStoryChapterInfoScript> GetStoryHardFirstChapter() {
  return Lowest(&HardStoryChapterInfoScript::ChapterID, GetStoryHarStoryChapterAllInfo());
}
Ref<HardStoryChapterInfoScript> GetStoryHardLastChapter() {
  return Highest(&HardStoryChapterInfoScript::ChapterID, GetStoryHarStoryChapterAllInfo());
}

List<Ref<HardStage>> GetStoryHardStageInfoAllInfo() {
  return Open(Tables().HardStoryStageInfo, &HardStage::Chapter, ServerEventType::HardStoryLock);
}
// A closed chapter gives an empty list and not null, so callers can loop over it without a test.
List<Ref<HardStage>> GetStoryHardStageInfo(std::int32_t chapter) {
  return chapter < OpenBelow(ServerEventType::HardStoryLock)
             ? Tables().HardStoryStageInfo.All(&HardStage::Chapter, chapter)
             : List<Ref<HardStage>>::Empty();
}
// Keeps all rows of the stage, where the lookup below stops at the first.
List<Ref<HardStage>> GetStoryHardStageInfoList(std::int32_t chapter, std::int32_t stage) {
  auto stages = List<Ref<HardStage>>::Empty();
  for (auto& row : GetStoryHardStageInfo(chapter))
    if (row->Stage == stage) stages.push_back(row);
  return stages;
}
Ref<HardStage> GetStoryHardStageInfo(std::int32_t chapter, std::int32_t stage) {
  for (auto& row : GetStoryHardStageInfo(chapter))
    if (row->Stage == stage) return row;
  return {};
}
// After the tenth stage comes the first of the next chapter: (3, 9) leads to (3, 10), and (3, 10)
// to (4, 1). The result is null when that chapter is closed or has no such row.
Ref<HardStage> GetStoryHardNextStageInfo(std::int32_t chapter, std::int32_t stage) {
  constexpr std::int32_t stagesPerChapter = 10;
  return stage + 1 > stagesPerChapter ? GetStoryHardStageInfo(chapter + 1, 1)
                                      : GetStoryHardStageInfo(chapter, stage + 1);
}
std::vector<std::pair<std::int64_t, std::int64_t>> GetStoryHardRewardList(std::int32_t chapter, std::int32_t stage) {
  static constexpr auto types = NUMBERED(HardStage, ClearRewardType, 6);
  static constexpr auto values = NUMBERED(HardStage, ClearRewardValue, 6);
  std::vector<std::pair<std::int64_t, std::int64_t>> rewards;
  // Type n belongs to value n. A type of 0 marks an unused slot and is skipped without ending the
  // loop, so types 5, 0, 7 give two pairs, the second with the third value. An unknown or closed
  // stage gives an empty list.
  if (auto row = GetStoryHardStageInfo(chapter, stage))
    for (int n = 1; n <= types.size(); ++n)
      if (auto type = types.Get(*row, n)) rewards.emplace_back(type, values.Get(*row, n));
  return rewards;
}
// Reads the table directly, so closed chapters are not left out here.
List<Ref<HardStoryClearConditionScript>> GetStoryHardClearMission(std::int32_t chapter, std::int32_t stage) {
  return Tables().HardStoryClearCondition.All(&HardStoryClearConditionScript::Chapter, chapter,
                                              [=](auto& row) { return row.Stage == stage; });
}

List<Ref<StoryVideoInfoScript>> GetStoryVideoInfoList() {
  return Open(Tables().StoryVideoInfo, &StoryVideoInfoScript::chapter, ServerEventType::NormalStoryLock);
}
List<Ref<StoryVideoInfoScript>> GetStoryVideoInfoList(std::int32_t season, std::int32_t chapter) {
  auto videos = List<Ref<StoryVideoInfoScript>>::Empty();
  // The season must match in either case; -1 lifts only the test of the chapter.
  for (auto& row : GetStoryVideoInfoList())
    if (row->season == season && (chapter == -1 || row->chapter == chapter)) videos.push_back(row);
  return videos;
}

}  // namespace DataManager

namespace ZKUserInfo {

// Reader and writer of the flag must build the same key; video 7 is kept under VideoIndex_7.
static std::string VideoKey(int index) { return "VideoIndex_" + std::to_string(index); }
void SetPictureBookRedDot(int index) { Prefs::SetInt(VideoKey(index), 0); }
// The first argument that is not -1 decides alone: (2, 5, 9) looks at all videos of season 2 and
// ignores both chapter 5 and index 9.
bool CheckPictureBookRedDot(int season, int chapterID, int index) {
  return Has(DataManager::GetStoryVideoInfoList(), [=](auto& video) {
    bool selected = season != -1      ? video.season == season
                    : chapterID != -1 ? video.chapter == chapterID
                                      : video.videoIndex == index;
    // A flag that was never written reads as 1, so a new video counts as unseen until
    // SetPictureBookRedDot stores 0. It counts only once the player has cleared its story.
    return selected && Prefs::GetInt(VideoKey(video.videoIndex), 1) == 1 && IsClearDungeon(video.subStoryUID);
  });
}

}  // namespace ZKUserInfo
