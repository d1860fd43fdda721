/*
 * Reads the player's hard story from one record per chapter and decides which stage may be
 * entered. Each record holds ten stage values, and each value is a set of flags that the star and
 * clear checks take apart. A chapter without a record counts as not cleared.
 */
#include "state/story/hard_story.hpp"

#include <bit>

#include "model/lists.hpp"
#include "model/rules/numbered.hpp"
#include "state/story/chapters.hpp"
#include "state/story/story.hpp"
#include "state/user_info.hpp"

using Flag = Defines::STORY_HARD_CLEAR_BIT_FLAG;

namespace DataManagerExtension {

static constexpr auto stages = NUMBERED(StoryHardChapterPlayData, stage, 10);

// Keeps a stage number outside 1 to 10, which gives nullopt, apart from a stage whose value is 0.
std::optional<std::int32_t> TryGetHardStoryStageClearValue(const StoryHardChapterPlayData& play, std::int32_t stage) {
  return stage >= 1 && stage <= stages.size() ? std::optional(stages.Get(play, stage)) : std::nullopt;
}
// The flag is a bit position and not a mask: a value of 5, binary 101, has positions 0 and 2 set.
bool CheckHardStoryClearStar(std::int32_t clearValue, Flag flag) { return clearValue >> int(flag) & 1; }
std::int32_t GetHardDungeonClearStarCount(std::int32_t clearValue) {
  // The minus binds before the &. Were the last flag at position 3, 2u << 3 would give 16, less
  // one 15, and without bit 0 14, which is positions 1 to 3.
  constexpr std::uint32_t stars = (2u << int(Flag::LIMIT_CLASS_PARTY)) - 1 & ~1u;  // all flags but the first
  return std::popcount(std::uint32_t(clearValue) & stars);
}
std::int32_t GetHardStoryStageStarCollect(const StoryHardChapterPlayData& play) {
  std::int32_t sum = 0;
  for (auto stage : stages) sum += GetHardDungeonClearStarCount(play.*stage);
  return sum;
}
std::int32_t LastCompleteStage(const StoryHardChapterPlayData& play) {
  // Searches from the end and accepts any flag, so gaps do not matter: values 7, 0, 3 and then
  // zeros give 3.
  for (auto stage = stages.size(); stage >= 1; --stage)
    if (stages.Get(play, stage) > 0) return stage;
  return -1;
}

static bool IsCleared(const Ref<StoryHardChapterPlayData>& play, std::int32_t stage) {
  return play && CheckHardStoryClearStar(stages.Get(*play, stage), Flag::DUNGEON_CLEAR);
}
bool IsClearStage(const HardStoryStageInfoScript& stage) {
  return IsCleared(ZKUserInfo::GetStoryHardChapterPlayData(stage.Chapter), stage.Stage);
}
// The tests run from the chapter to the stage. The very first stage needs nothing, while every
// other one needs an open chapter and its training floor. Then the stage before must be cleared:
// 4-1 asks for 3-10, and 4-6 asks for 4-5.
bool CheckStageOpenCondition(const HardStoryStageInfoScript& stage) {
  if (stage.Stage > stages.size()) return false;
  if (stage.Chapter == 1 && stage.Stage == 1) return true;
  auto chapter = DataManager::GetStoryHardChapterInfo(stage.Chapter);
  if (!chapter || !ZKUserInfo::IsClearAFKTraingFloor(chapter->OpenAFKTrainingFloor)) return false;
  if (stage.Stage == 1) return IsCleared(ZKUserInfo::GetStoryHardChapterPlayData(stage.Chapter - 1), stages.size());
  return IsCleared(ZKUserInfo::GetStoryHardChapterPlayData(stage.Chapter), stage.Stage - 1);
}

}  // namespace DataManagerExtension

namespace ZKUserInfo {

Ref<StoryHardChapterPlayData> GetStoryHardChapterPlayData(int chapter) {
  return Find(my.storyHardPlayDatas, &StoryHardChapterPlayData::chapter, chapter);
}
Ref<StoryHardChapterPlayData> GetStoryHardLastCompletePlayData() {
  // The negated key puts the highest chapter first, so the first hit is the furthest one begun.
  return Find(SortedByKey(my.storyHardPlayDatas, [](auto& data) { return -data.chapter; }),
              [](auto& data) { return data.stage1 > 0; });
}
void SetStoryHardChapterPlayData(const Ref<StoryHardChapterPlayData>& data) {
  Replace(my.storyHardPlayDatas, data, &StoryHardChapterPlayData::chapter);
}

}  // namespace ZKUserInfo
