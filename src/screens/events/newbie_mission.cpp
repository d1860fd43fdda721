// The missions of the newcomers, in three tabs. One of each day counts the others and stands apart.
#include "core/game_connection.hpp"
#include "core/request_guard.hpp"
#include "model/lists.hpp"
#include "state/events/newbie_event.hpp"
#include "state/events/time_events.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/user_info.hpp"
#include "ui/events/event_missions.hpp"
#include "ui/popup/popup_base.hpp"

using namespace Defines;

namespace {

// Shows the missions of the tab whose toggle is on, with one button that collects all its finished
// missions and another for the special mission that has its own place. Start reads the missions
// once and picks the special one out of them. A switched tab, a changed result and a closed popup
// all end in UpdateUI, which sets the red dots, fills the list and stores in ready_ the ids that
// the collecting button sends. Both buttons send through the same guard.
class PopupNewbieMission final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, allMissionClearBtn{this, "allMissionClearBtn"};
  Link<Toggle> dayToggle{this, "dayToggle"}, hlvToggle{this, "hlvToggle"}, newbieToggle{this, "newbieToggle"};
  Link<Node> dayTabRedDot{this, "dayTabRedDot"}, hlvTabRedDot{this, "hlvTabRedDot"},
      newbieTabRedDot{this, "newbieTabRedDot"};
  Link<ZWTMPro> missionTitleTxt{this, "missionTitleTxt"}, missionSubTitleTxt{this, "missionSubTitleTxt"};
  Link<EventMissionScrollView> scrollView{this, "scrollView"};
  Link<Node> dayAddMissionReward{this, "dayAddMissionReward"};  // the mission that counts the others
  Link<ZWTMPro> dayAddMissionCount{this, "dayAddMissionCount"};
  Link<ResourceRewardUI> specialResource{this, "specialResource"};
  Link<Button> specialBtn{this, "specialBtn"};
  Link<Node> specialComplete{this, "specialComplete"}, specialClear{this, "specialClear"};  // taken; can be taken

 private:
  // One row describes one tab. The pointers to members let a static table name the links of
  // whichever popup object reads it through this->*.
  struct Tab {
    MissionType type;
    int title, subtitle;
    Link<Toggle> PopupNewbieMission::*toggle;
    Link<Node> PopupNewbieMission::*redDot;
  };
  static const Tab tabs[3];

  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    if (ZKUserInfo::GetUserTimeEvent(TimeEventType::EventNewbie)) missions_ = DataManager::GetNewbieMissionList();
    // Null when the event isn't running, since missions_ is then still the empty list. Whoever
    // uses special_ has to check it first.
    special_ = Find(missions_, &MissionInfoScript::missionType, MissionType::NewbieDailyMission,
                    &MissionInfoScript::clearType, MissionClearType::MaxLevelNewbie_ClearDailyMissionCount);
    // Switching tabs changes two toggles, the old one to off and the new one to on. Acting on the
    // one that goes on draws the window once.
    for (auto& tab : tabs) (this->*tab.toggle)->isOn.Changed().Subscribe(this, [this](bool on) { if (on) UpdateUI(); });
    allMissionClearBtn->clicked.SubscribeFirst(1, this, [this] {
      if (!ready_.empty()) asked_.Send(ClearMissionListReq(ready_));
    });
    specialBtn->clicked.SubscribeFirst(1, this, [this] {
      // The state is asked again at the press, so a mission that isn't ready sends nothing even
      // though the button can be pressed.
      if (special_ && FaceOf(*special_).ready) asked_.Send(ClearMissionReq(special_->missionID));
    });
    auto refresh = [this](auto&&...) {                         // the same tab, where the player has scrolled it
      UpdateUI();
      scrollView->SetContentPos();
    };
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, refresh);  // also what comes late from the field
    Managers::Popup().OnClosePopupSubject.Subscribe(this, [refresh](bool covered) { if (covered) refresh(); });
    // The handlers are in place before the toggle is set. UpdateUI follows so that the first
    // filling doesn't hang on the toggle reporting a change.
    dayToggle->isOn.Set(true);
    UpdateUI();
  }
  List<Ref<MissionInfoScript>> Of(const Tab& tab) const {
    return FindAll(missions_, &MissionInfoScript::missionType, tab.type);
  }

  void UpdateUI() {
    for (auto& tab : tabs) {
      auto missions = Of(tab);
      (this->*tab.redDot)->SetActive(!ZKUserInfo::GetClearMission(missions).empty());
      // Tabs that aren't on get their red dot and nothing else.
      if (!(this->*tab.toggle)->isOn) continue;
      // Taken out after the dot was set: a finished special mission still lights the dot of its
      // tab, but it is neither in the list nor in ready_, and is collected by specialBtn.
      RemoveAll(missions, [this](auto& row) { return special_ && row.missionID == special_->missionID; });
      missions = EventMissions::OpenFirst(missions);
      missionTitleTxt->SetStringID(tab.title);
      missionSubTitleTxt->SetStringID(tab.subtitle);
      scrollView->SetItemList(missions);
      // Belongs to the tab on show, so the button collects from this tab and leaves the finished
      // missions of the others alone.
      ready_ = List<std::int32_t>(ZKUserInfo::GetClearMission(missions));
    }
    allMissionClearBtn->interactable = !ready_.empty();
    ShowSpecial();
  }
  // Runs at the end of each UpdateUI. Without a special mission its node is hidden and the rest
  // stays untouched.
  void ShowSpecial() {
    dayAddMissionReward->SetActive(special_ && dayToggle->isOn);
    if (!special_) return;
    auto face = FaceOf(*special_);
    dayAddMissionCount->SetText(face.progress.count, face.progress.needed);
    specialResource->node().SetActive(!face.rewards.empty());
    if (!face.rewards.empty()) specialResource->Init(face.rewards[0].first, face.rewards[0].second);
    specialComplete->SetActive(face.rewarded);
    specialClear->SetActive(face.ready);
  }

  List<Ref<MissionInfoScript>> missions_ = List<Ref<MissionInfoScript>>::Empty();
  Ref<MissionInfoScript> special_;
  List<std::int32_t> ready_ = List<std::int32_t>::Empty();
  RequestGuard asked_{allMissionClearBtn, specialBtn};
};
// Each row gives type, title, subtitle, toggle and red dot. The toggle called newbieToggle opens
// the NewbieCollaboMission list.
const PopupNewbieMission::Tab PopupNewbieMission::tabs[3] = {
    {MissionType::NewbieDailyMission, 72652, 72653, &PopupNewbieMission::dayToggle, &PopupNewbieMission::dayTabRedDot},
    {MissionType::NewbieHlvMission, 72654, 72655, &PopupNewbieMission::hlvToggle, &PopupNewbieMission::hlvTabRedDot},
    {MissionType::NewbieCollaboMission, 72656, 72657, &PopupNewbieMission::newbieToggle,
     &PopupNewbieMission::newbieTabRedDot}};

const RegisteredPopup<PopupNewbieMission> popup("PopupNewbieMission");

}  // namespace
