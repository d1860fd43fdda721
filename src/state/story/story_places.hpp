#pragma once
// Places in the story. A story id packs season, difficulty, chapter, stage and save point into one
// number: 101030500 is season 1, normal (1), chapter 3, stage 5, its beginning.
#include "client.hpp"

namespace DataManagerExtension {

inline std::int64_t ConvertStoryUid(std::int32_t season, std::int32_t difficult, std::int32_t chapter,
                                    std::int32_t stage) {
  // It is worked out in 32 bits, as ids are.
  return season * 100'000'000 + difficult * 1'000'000 + chapter * 10'000 + stage * 100;
}
constexpr std::int32_t GetStorySeason(std::int64_t storyUID) { return std::int32_t(storyUID / 100'000'000); }
constexpr std::int32_t GetDifficult(std::int64_t storyUID) { return std::int32_t(storyUID / 1'000'000 % 100); }
constexpr std::int32_t GetChapter(std::int64_t storyUID) { return std::int32_t(storyUID / 10'000 % 100); }
constexpr std::int32_t GetStage(std::int64_t storyUID) { return std::int32_t(storyUID / 100 % 100); }
constexpr std::int32_t GetSavePoint(std::int64_t storyUID) { return std::int32_t(storyUID % 100); }
inline std::int32_t GetDifficult(const SubstoryinfoScript& stage) { return GetDifficult(stage.subStoryUID); }
inline std::int32_t GetChapter(const SubstoryinfoScript& stage) { return GetChapter(stage.subStoryUID); }
inline std::int32_t GetStage(const SubstoryinfoScript& stage) { return GetStage(stage.subStoryUID); }

}  // namespace DataManagerExtension

namespace DataManager {

// Stages
// After one of the first season's normal story.
Ref<SubstoryinfoScript> GetNextStage(std::int32_t chapter, std::int32_t stage);
Ref<SubstoryinfoScript> GetSubStoryInfo(std::int32_t difficult, std::int32_t chapter, std::int32_t stage);
// The stages of a chapter, one row for each
List<Ref<SubstoryinfoScript>> GetSubStoryList(std::int32_t difficult, std::int32_t chapter);
// All chapters, one row for each
List<Ref<SubstoryinfoScript>> GetChapterList(std::int32_t difficult);

// Scenes that play at a save point. Chapters that the server keeps closed have none to come.
List<Ref<SubScenarioEventInfo>> GetSubStoryEventAll();
// Of its chapter and stage, normal.
List<Ref<SubScenarioEventInfo>> GetSubStoryEventList(std::int64_t storyUID);
Ref<SubScenarioEventInfo> GetNextSubStoryEvent(std::int64_t completed);
Ref<SubScenarioEventInfo> GetSubStoryEvent(std::int64_t current);
// The stage has no further scene.
bool CheckChangeStage(std::int64_t completed);

// Rewards
List<Ref<StoryrewardScript>> GetStoryrewardScriptRewardList(std::int64_t subStoryUID);
// What all missions of a stage bring together
List<Ref<ItemData>> GetCompleteStoryReward(std::int64_t accountUID, std::int64_t storyUID);
List<Ref<ItemData>> GetStartGameReward(std::int64_t accountUID);

// Tutorials that the story triggers
Ref<TutorialInfoScript> GetTriggerTutorial(std::int32_t tutorialID);
// The last one passed before, or -1.
std::int32_t GetLocalSaveTutorialIndex(std::int64_t story);

// The first client lock event of a kind says from which number on its contents are closed.
// INT32_MAX when nothing is.
std::int32_t OpenBelow(Defines::ServerEventType lock);

}  // namespace DataManager
