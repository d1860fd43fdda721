#pragma once
// What the roads of protagonists and companions have alike: a mission with how far it has come, what it brings and the
// way to it; who walks there; and what the end of a page or step brings.
#include "core/request_guard.hpp"
#include "state/icons.hpp"
#include "state/missions/mission_progress.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/animations.hpp"
#include "ui/widgets/reward_cell.hpp"
#include "ui/widgets/sparks.hpp"
#include "ui/widgets/unit_profile.hpp"

template <class Row>
class RoadMissionItem : public BaseScrollViewItem<Row> {
 public:
  Link<ZWTMPro> title{this, "title"}, missionCount{this, "missionCount"};
  Link<Image> progressBar{this, "progressBar"};
  Link<ResourceRewardUI> rewardItem{this, "rewardItem"};
  Link<Button> completeBtn{this, "completeBtn"}, moveBtn{this, "moveBtn"},
      dungeonBtn{this, "dungeonBtn"};  // collect; go there; fight
  Link<Node> completedObj{this, "completedObj"};
  Link<Node> ableToGetReward{this, "ableToGetReward", Optional},
      effectWhenClickReward{this, "effectWhenClickReward", Optional};

 protected:
  enum class State { Open, Complete, Collected };
  void Show(int text, const Progress& progress, State state, std::int64_t reward, std::int64_t count) {
    title->SetStringID(text);
    missionCount->SetText(state == State::Collected ? progress.needed : std::min(progress.count, progress.needed),
                          progress.needed);
    Tweens::Fill(*progressBar, state == State::Open ? progress.Share() : 1, 0.3f);
    rewardItem->node().SetActive(reward > 0);
    if (reward > 0) rewardItem->Init(reward, count);
    completedObj->SetActive(state == State::Collected);
    completeBtn->node().SetActive(state == State::Complete);
    if (ableToGetReward) ableToGetReward->SetActive(state == State::Complete);
    if (effectWhenClickReward) effectWhenClickReward->SetActive(false);
    for (auto* button : {&moveBtn, &dungeonBtn}) (*button)->node().SetActive(false);
  }
  template <class Packet>
  void Collect(const Request<Packet>& request) {
    if (effectWhenClickReward) this->Run(ShineFor(effectWhenClickReward.get(), 3));
    asked_.Send(request);
  }
  RequestGuard asked_{completeBtn};
};

// Who walks the road, before a landscape. He moves once he is with the player.
class RoadWalker {
 public:
  explicit RoadWalker(Component* owner) : owner_(owner) {}

 private:
  Component* owner_;

 public:
  Link<UIOpenAni> backAni{owner_, "backAni"};  // the landscape comes in with him
  Link<Image> back{owner_, "back"}, classIcon{owner_, "classIcon"}, regionTypeIcon{owner_, "regionTypeIcon"};
  Link<ResourceProfileUI> unitProfile{owner_, "unitProfile"};
  Link<ZWTMPro> zubName{owner_, "zubName"}, revoiutionStep{owner_, "revoiutionStep", Optional};
  void Show(const UnitInfoScript& unit, int step, Icons::Icon landscape);
};

// The gauge of a page or step, with what its end brings.
class RoadReward {
 public:
  explicit RoadReward(Component* owner) : owner_(owner) {}

 private:
  Component* owner_;
  bool beckons_ = false;

 public:
  Link<ZWTMPro> revolutionSteptitle{owner_, "revolutionSteptitle"},
      revolutionStepProgress{owner_, "revolutionStepProgress"}, rewardName{owner_, "rewardName"};
  Link<Image> progressBar{owner_, "progressBar"};
  Link<ResourceRewardUI> itemrewardUI{owner_, "itemrewardUI"};
  Link<Button> rewardGetBtn{owner_, "rewardGetBtn"};
  Link<Node> effectWhenClickReward{owner_, "effectWhenClickReward"};
  void Show(int step, int done, int all, bool claimable, std::int64_t item, std::int64_t count);
  void Celebrate() { owner_->Run(ShineFor(effectWhenClickReward.get(), 3)); }
};
