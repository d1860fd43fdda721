#pragma once
// The guide as one list: what is done, what the player works on, and what comes.
#include "core/request_guard.hpp"
#include "screens/missions/guide.hpp"
#include "ui/lists/base_recycle_able_scroll_view.hpp"
#include "ui/widgets/reward_cell.hpp"

class GuideMissionScrollViewItem final : public Component {
 public:
  Link<ZWTMPro> countText{this, "countText"}, descText{this, "descText"}, clearCountText{this, "clearCountText"};
  Link<ResourceRewardUI> rewardUI{this, "rewardUI"};
  Link<Button> shortcutBtn{this, "shortcutBtn"}, getRewardBtn{this, "getRewardBtn"};
  Link<Node> checkbox{this, "checkbox"}, symbolWhenClear{this, "symbolWhenClear"};

  void Init(const Ref<MissionInfoScript>& mission, const Ref<MissionData>& current);

 private:
  void Start() override;
  int missionID_ = -1;
  Defines::ShortCut shortcutType_{};
  RequestGuard asked_{getRewardBtn};
};

class GuideMissionScrollView final
    : public BaseRecycleAbleScrollView<GuideMissionScrollViewItem, Ref<MissionInfoScript>> {
 public:
  Setting<float> animationSpeed{this, "animationSpeed", 0.5f};  // seconds
  Setting<int> jumpIndex{this, "jumpIndex", 20};             // it glides no farther than so many rows

  void Show(const Ref<MissionData>& current);                // fills the rows anew
  void AnimationMove(int index);                             // glides there; the row before it stays in view

 private:
  void SetItem(GuideMissionScrollViewItem& item, int index) override {
    item.Init(itemDataList[std::size_t(index)], current_);
    targetIndex_ = index;
  }
  Ref<MissionData> current_;
  int targetIndex_ = 0;                                      // the row that came into view last
};

class GuideMissionList final : public Component {
 public:
  Link<GuideMissionScrollView> itemScrollView{this, "itemScrollView"};
  Link<Button> returnCurrentMission{this, "returnCurrentMission"};

 private:
  void Start() override;
  Task<> ShowCurrent();
  void UpdateUI();
  void Return();
  int shownID_ = 0;                                          // the mission that the list has moved to
};
