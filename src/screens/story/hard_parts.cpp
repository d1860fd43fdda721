/*
 * Fills the condition lines of one hard stage and works out which stars the player holds.
 * ShowConditions pairs lines and conditions by index, asks IsStarEarned and passes the answer to
 * StoryMissionDesc::Init, which turns it into a marker and a title colour.
 */
#include "screens/story/hard_parts.hpp"

#include "core/zelv_setting.hpp"
#include "state/story/chapters.hpp"
#include "state/story/hard_story.hpp"
#include "ui/text/game_texts.hpp"

void StoryMissionDesc::Init(const HardStoryClearConditionScript& condition, bool isCleared) {
  auto& colors = ZelvSetting::Instance();
  clearObj->SetActive(isCleared);
  titleText->SetPlain(GameTexts::GetTitleString(condition));
  titleText->SetColor(isCleared ? colors.CREAM : colors.GRAY);
}

bool IsStarEarned(const HardStoryStageInfoScript& stage, Defines::STORY_HARD_CLEAR_BIT_FLAG star) {
  auto play = ZKUserInfo::GetStoryHardChapterPlayData(stage.Chapter);
  // A chapter without play data or a stage without a clear value counts as not earned.
  auto value = play ? DataManagerExtension::TryGetHardStoryStageClearValue(*play, stage.Stage) : std::nullopt;
  return value && DataManagerExtension::CheckHardStoryClearStar(*value, star);
}

void ShowConditions(const Links<StoryMissionDesc>& lines, const HardStoryStageInfoScript& stage) {
  auto conditions = DataManager::GetStoryHardClearMission(stage.Chapter, stage.Stage);
  bool cleared = DataManagerExtension::IsClearStage(stage);
  for (std::size_t i = 0; i < lines.size(); ++i) {
    lines[i]->node().SetActive(i < conditions.size());
    if (i < conditions.size()) lines[i]->Init(*conditions[i], cleared && IsStarEarned(stage, conditions[i]->ClearType));
  }
}

static const Registered<StoryMissionDesc> registered("StoryMissionDesc");
