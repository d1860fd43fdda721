#pragma once
// What several screens of the hard story show.
#include "ui/text/zw_tmpro.hpp"

class StoryMissionDesc final : public Component {  // a condition that earns a star
 public:
  Link<Node> clearObj{this, "clearObj"};           // it was earned
  Link<ZWTMPro> titleText{this, "titleText"};
  void Init(const HardStoryClearConditionScript& condition, bool isCleared);
};

// The lines of a stage's conditions, with what the player has earned; those that it doesn't need are hidden.
void ShowConditions(const Links<StoryMissionDesc>& lines, const HardStoryStageInfoScript& stage);
bool IsStarEarned(const HardStoryStageInfoScript& stage, Defines::STORY_HARD_CLEAR_BIT_FLAG star);
