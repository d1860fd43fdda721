#pragma once
// A mission on a road of revolution: how far it has come, what it brings, and the way to it.
#include "core/request_guard.hpp"
#include "state/missions/mission_progress.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/reward_cell.hpp"

template <class Row>
class RoadMissionItem : public BaseScrollViewItem<Row> {
 public:
  Link<ZWTMPro> title{this, "title"}, missionCount{this, "missionCount"};
  Link<Image> progressBar{this, "progressBar"};
  Link<ResourceRewardUI> rewardItem{this, "rewardItem"};
  Link<Button> completeBtn{this, "completeBtn"}, moveBtn{this, "moveBtn"},
      dungeonBtn{this, "dungeonBtn"};  // collect; go there; fight
  Link<Node> completedObj{this, "completedObj"};

 protected:
  enum class State { Open, Complete, Collected };
  void Show(int text, const Progress& progress, State state, std::int64_t reward, std::int64_t count) {
    title->SetStringID(text);
    missionCount->SetText(
        state == State::Collected ? progress.needed : std::min(progress.count, progress.needed),
        progress.needed);
    progressBar->fillAmount = state == State::Open ? progress.Share() : 1;
    rewardItem->node().SetActive(reward > 0);
    if (reward > 0) rewardItem->Init(reward, count);
    completedObj->SetActive(state == State::Collected);
    completeBtn->node().SetActive(state == State::Complete);
    for (auto* button : {&moveBtn, &dungeonBtn}) (*button)->node().SetActive(false);
  }
  RequestGuard asked_{completeBtn};
};

// The gauge of a page or step, with what its end brings.
class RoadReward {
 public:
  explicit RoadReward(Component* owner) : owner_(owner) {}

 private:
  Component* owner_;

 public:
  Link<ZWTMPro> revolutionSteptitle{owner_, "revolutionSteptitle"},
      revolutionStepProgress{owner_, "revolutionStepProgress"}, rewardName{owner_, "rewardName"};
  Link<Image> progressBar{owner_, "progressBar"};
  Link<ResourceRewardUI> itemrewardUI{owner_, "itemrewardUI"};
  Link<Button> rewardGetBtn{owner_, "rewardGetBtn"};
  void Show(int step, int done, int all, bool claimable, std::int64_t item, std::int64_t count);
};
