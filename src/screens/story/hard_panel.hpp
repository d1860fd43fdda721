#pragma once
// A chapter of the hard story: its stages, with the stars that were earned, and what the chosen one asks and brings.
#include "core/request_guard.hpp"
#include "screens/story/hard_parts.hpp"
#include "screens/story/normal_panel.hpp"

class StoryHardStageScrollViewItem final : public BaseScrollViewItem<Ref<HardStoryStageInfoScript>> {
 public:
  Link<ZWTMPro> noneTitle{this, "noneTitle"}, noneNumberText{this, "noneNumberText"};
  Link<ZWTMPro> completeTitle{this, "completeTitle", Optional},
      completeNumberText{this, "completeNumberText", Optional};
  Link<ZWTMPro> selectTitle{this, "selectTitle", Optional}, selectNumberText{this, "selectNumberText", Optional};
  Link<Node> selectObj{this, "selectObj"}, completeObj{this, "completeObj"};
  Links<Node> missionClearStarList{this, "missionClearStarList"};
  Ref<HardStoryStageInfoScript> Info;
  void Init(const Ref<HardStoryStageInfoScript>& stage, int index) override;

 private:
  void SetMissionClearStar();
};

class StoryHardStageScrollView final
    : public BaseScrollView<StoryHardStageScrollViewItem, Ref<HardStoryStageInfoScript>> {
 public:
  Value<std::int64_t> selectStage;           // its number in the chapter
  Ref<HardStoryStageInfoScript> GetSelectStage() const;  // none when the chapter has no such stage

 private:
  void Awake() override;
  void InitFirstItem(StoryHardStageScrollViewItem& item) override;
};

class StoryHardUI final : public Component {
 public:
  Link<StoryHardStageScrollView> storyHardStageScrollView{this, "storyHardStageScrollView"};
  Link<StoryRewardBox> rewardInfoBox{this, "rewardInfoBox"};
  // The second one opens what the chapter's stars bring.
  Link<Button> startBtn{this, "startBtn"}, rewardListBtn{this, "rewardListBtn"};
  Links<StoryMissionDesc> missionDescList{this, "missionDescList"};

  void Init(int chapterID, int stage);       // 0: the next one to be played

 private:
  void Awake() override;
  void SetBottomUI();
  RequestGuard asked_{startBtn};
};
