#pragma once
// Chapters of the normal and the hard story, the hard stages and the story's videos, without those that
// the server keeps closed.
#include "client.hpp"

namespace DataManager {

// Normal story
List<Ref<ChapterinfoScript>> GetChapterInfoAllList();
Ref<ChapterinfoScript> GetChapterInfo(std::int32_t chapterID);
// The level it needs; -1: no such chapter.
std::int32_t CheckStoryStartChapter(std::int32_t season, std::int32_t difficulty, std::int32_t chapter);
std::int32_t CheckStoryStartChapter(std::int64_t storyUID);
std::int64_t GetPrologueLastScenarioUID();

// Hard story: every chapter has ten stages
List<Ref<HardStoryChapterInfoScript>> GetStoryHarStoryChapterAllInfo();
Ref<HardStoryChapterInfoScript> GetStoryHardChapterInfo(std::int32_t chapter);
Ref<HardStoryChapterInfoScript> GetStoryHardFirstChapter();
Ref<HardStoryChapterInfoScript> GetStoryHardLastChapter();
List<Ref<HardStoryStageInfoScript>> GetStoryHardStageInfoAllInfo();
List<Ref<HardStoryStageInfoScript>> GetStoryHardStageInfo(std::int32_t chapter);
List<Ref<HardStoryStageInfoScript>> GetStoryHardStageInfoList(std::int32_t chapter, std::int32_t stage);
Ref<HardStoryStageInfoScript> GetStoryHardStageInfo(std::int32_t chapter, std::int32_t stage);
Ref<HardStoryStageInfoScript> GetStoryHardNextStageInfo(std::int32_t chapter, std::int32_t stage);
// What a stage pays, as item numbers and their counts
std::vector<std::pair<std::int64_t, std::int64_t>> GetStoryHardRewardList(std::int32_t chapter, std::int32_t stage);
List<Ref<HardStoryClearConditionScript>> GetStoryHardClearMission(std::int32_t chapter, std::int32_t stage);
inline auto GetStoryHardStarRewardByChapter(std::int32_t chapter) {
  return Tables().HardStoryStarReward.All(&HardStoryStarRewardScript::Chapter, chapter);
}

// Videos
List<Ref<StoryVideoInfoScript>> GetStoryVideoInfoList();
// -1: of all chapters.
List<Ref<StoryVideoInfoScript>> GetStoryVideoInfoList(std::int32_t season, std::int32_t chapter);

}  // namespace DataManager

namespace ZKUserInfo {

// Videos that are open and not seen yet: of a season, else of a chapter, else one of them; -1 for none
bool CheckPictureBookRedDot(int season, int chapterID, int index);
void SetPictureBookRedDot(int index);  // seen

}  // namespace ZKUserInfo
