#pragma once
// A chapter of the normal story: its stages, the events of the one that is chosen, and what an event brings.
#include "core/request_guard.hpp"
#include "ui/widgets/animations.hpp"
#include "ui/widgets/reward_list.hpp"

class SubStoryScrollViewItem final : public BaseScrollViewItem<Ref<SubstoryinfoScript>> {
 public:
  // A mission that is still ahead, one that is done, and the chosen one
  Link<Node> noneObj{this, "noneObj"}, completeObj{this, "completeObj"}, selectObj{this, "selectObj"};
  Link<ZWTMPro> noneTitle{this, "noneTitle"}, noneNumberText{this, "noneNumberText"};
  Link<ZWTMPro> completeTitle{this, "completeTitle"}, completeNumberText{this, "completeNumberText"};
  Link<ZWTMPro> selectTitle{this, "selectTitle", Optional}, selectNumberText{this, "selectNumberText", Optional};
  Link<UIOpenAni> selectAnimation{this, "selectAnimation", Optional};
  Link<Node> effectWhenLastStory{this, "effectWhenLastStory"};   // it is to be played next
  Link<Node> lockImg{this, "lockImg"};                           // the chapter needs a higher level
  bool levelLimit = false;
  Ref<SubstoryinfoScript> info;

  void Init(const Ref<SubstoryinfoScript>& stage, int index) override;
  void Select(bool chosen);

 private:
  bool select_ = false;
};

class SubStoryScrollView final : public BaseScrollView<SubStoryScrollViewItem, Ref<SubstoryinfoScript>> {
 public:
  Value<std::int64_t> selectSubStroy;        // the chosen stage
  bool levelLimit = false;

 private:
  void Awake() override;
  void InitFirstItem(SubStoryScrollViewItem& item) override;
  void InitItem(SubStoryScrollViewItem& item, const Ref<SubstoryinfoScript>& stage, int index) override;
};

class SubStoryEventScrollViewItem final : public BaseScrollViewItem<Ref<SubScenarioEventInfo>> {
 public:
  Link<ZWTMPro> title{this, "title"}, descText{this, "descText"};
  Setting<Color> nonClearDescColor{this, "nonClearDescColor"}, clearDescColor{this, "clearDescColor"};
  Link<Button> startBtn{this, "startBtn"};
  Link<Node> startTextObj{this, "startTextObj"}, retryTextObj{this, "retryTextObj"};  // on the button
  Link<Node> clearBackgroundObj{this, "clearBackgroundObj"}, lastStoryEffectObj{this, "lastStoryEffectObj"};
  Link<Node> selectObj{this, "selectObj"}, lockImg{this, "lockImg"};
  bool levelLimit = false;
  Ref<SubScenarioEventInfo> Info;

  void Init(const Ref<SubScenarioEventInfo>& event, int index) override;

 private:
  void Start() override { startBtn->clicked.SubscribeFirst(3, this, [this] { Begin(); }); }
  void Begin();
  RequestGuard asked_{startBtn};
};

class SubStoryEventScrollView final : public BaseScrollView<SubStoryEventScrollViewItem, Ref<SubScenarioEventInfo>> {
 public:
  bool levelLimit = false;
  void ForceSelecItemByEventID(int eventID);  // as a tap on it does

 private:
  void InitFirstItem(SubStoryEventScrollViewItem& item) override;
  void InitItem(SubStoryEventScrollViewItem& item, const Ref<SubScenarioEventInfo>& event, int index) override;
};

// Rewards where gold and experience are lines of their own.
class StoryRewardBox final : public Component {
 public:
  Link<ZWTMPro> rewardGoldText{this, "rewardGoldText"}, rewardExpPerText{this, "rewardExpPerText"};
  Link<ResourceRewardScrollView> rewardScrollView{this, "rewardScrollView"};
  // Say that the rewards were received, or that they are still to come.
  Link<Node> rewardClearMarker{this, "rewardClearMarker"}, rewardListText{this, "rewardListText"};

  using Rewards = std::vector<std::pair<std::int64_t, std::int64_t>>;  // item numbers and counts
  void Show(const Rewards& rewards, bool received);
  void Clear();
};

class StoryNormalUI final : public Component {
 public:
  Link<SubStoryScrollView> subStoryScrollView{this, "subStoryScrollView"};
  Link<SubStoryEventScrollView> SubStoryEventScrollView{this, "SubStoryEventScrollView"};
  Link<StoryRewardBox> rewardInfoBox{this, "rewardInfoBox"};

  void Init(int chapterID, std::int64_t moveStoryUID);  // at that event; 0: at the first stage

 private:
  void Awake() override;
  void ShowStage(std::int64_t stage);
  void SelectEvent(SubStoryEventScrollViewItem& item);
  Handle<SubStoryEventScrollViewItem> currentSelect_;
  int moveEventID_ = 0;                      // to be chosen with the next stage
};
