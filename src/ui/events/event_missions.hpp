#pragma once
// A mission as lists of events show it: what is to be done, how far it is, its rewards, and the button that fits.
//
//   scrollView->SetItemList(EventMissions::OpenFirst(DataManager::GetEventMission(event->eventSubID)));
#include "core/request_guard.hpp"
#include "state/missions/mission_face.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/lists/copies.hpp"
#include "ui/widgets/reward_cell.hpp"

class EventMissionScrollViewItem : public BaseScrollViewItem<Ref<MissionInfoScript>> {
 public:
  Link<ZWTMPro> titleText{this, "titleText"}, progressClearCount{this, "progressClearCount"};
  Link<Image> gaugeRect{this, "gaugeRect"};                  // filled as far as the mission is
  Link<ResourceRewardUI> rewardOrigin{this, "rewardOrigin"};
  Link<Button> missionClearBtn{this, "missionClearBtn"}, shortCutBtn{this, "shortCutBtn"};
  Link<ZWTMPro> missionClearBtnText{this, "missionClearBtnText"};
  Link<Node> completeBtn{this, "completeBtn"};               // in their place once the reward was taken
  Links<Node> clearObjList{this, "clearObjList", Optional};  // seen while it can be taken

  Ref<MissionInfoScript> Info;
  void Init(const Ref<MissionInfoScript>& mission, int index) override;
  virtual void UpdateUI();
  bool AbleToReceiveReward() const { return ready_; }

 protected:
  void Start() override;
  RequestGuard asked_{missionClearBtn};

 private:
  void NameButton(const Progress& progress);
  void ShowRewards(const MissionFace& face);
  Copies<ResourceRewardUI> rewards_{rewardOrigin};
  std::optional<std::vector<std::pair<std::int64_t, std::int64_t>>> shown_;
  std::optional<int> usualName_;                             // of the button, once it had another
  bool ready_ = false;
};
class EventMissionScrollView final : public BaseRemindScrollView<EventMissionScrollViewItem, Ref<MissionInfoScript>> {};
