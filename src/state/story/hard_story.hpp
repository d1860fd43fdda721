#pragma once
// The player's hard story. A stage's value is a set of flags, STORY_HARD_CLEAR_BIT_FLAG: that it is cleared,
// and the stars earned.
#include "client.hpp"

namespace DataManagerExtension {

std::optional<std::int32_t> TryGetHardStoryStageClearValue(const StoryHardChapterPlayData& play, std::int32_t stage);
bool CheckHardStoryClearStar(std::int32_t clearValue, Defines::STORY_HARD_CLEAR_BIT_FLAG flag);
std::int32_t GetHardDungeonClearStarCount(std::int32_t clearValue);
std::int32_t GetHardStoryStageStarCollect(const StoryHardChapterPlayData& play);  // of the whole chapter
std::int32_t LastCompleteStage(const StoryHardChapterPlayData& play);             // -1: none

bool IsClearStage(const HardStoryStageInfoScript& stage);
bool CheckStageOpenCondition(const HardStoryStageInfoScript& stage);

}  // namespace DataManagerExtension

namespace ZKUserInfo {

// Its chapters
Ref<StoryHardChapterPlayData> GetStoryHardChapterPlayData(int chapter);
Ref<StoryHardChapterPlayData> GetStoryHardLastCompletePlayData();  // the highest whose first stage is cleared
void SetStoryHardChapterPlayData(const Ref<StoryHardChapterPlayData>& data);

}  // namespace ZKUserInfo
