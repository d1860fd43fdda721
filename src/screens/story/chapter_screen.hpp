#pragma once
// The story, chapter by chapter, in its normal and its hard version.
#include "model/popups/story.hpp"
#include "screens/story/hard_panel.hpp"
#include "screens/story/tower_map.hpp"

class PopupScenarioUI final : public PopupOf<PBScenarioUI> {
 public:
  Link<ZWTMPro> titleChapter{this, "titleChapter"}, chapterNumber{this, "chapterNumber"},
      titleDifficult{this, "titleDifficult"};
  Link<Node> levelConditionObj{this, "levelConditionObj"};   // the player's level is too low
  Link<ZWTMPro> levelCondition{this, "levelCondition"};
  Link<Button> prevChapterBtn{this, "prevChapterBtn"}, nextChapterBtn{this, "nextChapterBtn"};
  Link<Button> prevDifficultBtn{this, "prevDifficultBtn"}, nextDifficultBtn{this, "nextDifficultBtn"},
      backBtn{this, "backBtn"};
  Link<MissionMapUI> normalMapUI{this, "normalMapUI"}, hardMapUI{this, "hardMapUI"};
  Link<ZWTMPro> hardStarCountText{this, "hardStarCountText"};
  Link<StoryNormalUI> normalUI{this, "normalUI"};
  Link<StoryHardUI> hardUI{this, "hardUI"};
  Links<Node> normalObjList{this, "normalObjList", Optional}, hardObjList{this, "hardObjList", Optional};

 private:
  void Start() override;
  void FindPlace();
  void ShowWayToHard();
  void ShowDifficulty();
  void ShowChapter();
  void ShowNormal(int chapterID);
  void ShowHard(int chapterID);

  Value<int> selectChapter{1}, selectDifficult{1};
  int chapterOf_[2]{1, 1};                   // seen last, by difficulty
  std::int64_t moveStoryUid_ = 0;            // where it opens: an event,
  int moveStage_ = 0;                        // or a stage of the hard story
};
