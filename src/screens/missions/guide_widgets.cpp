// The field's display tells what to do next: a guide mission, a mission of the guide's boards, or what is left of the
// first seven days.
#include "core/collection_counts.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "model/popups/missions.hpp"
#include "screens/missions/guide.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/story/story.hpp"
#include "state/user_info.hpp"
#include "ui/widgets/reward_cell.hpp"

using namespace Defines;

namespace {

// A subclass picks the mission in UpdateUI and hands it to Show, which keeps it in currentMission_
// together with its shortcut. The button handlers read those two members at the moment of the
// click, so they are subscribed once and follow each change of mission.
class GuideWidget : public Component {
 public:
  Link<ZWTMPro> titleText{this, "titleText"}, countText{this, "countText"};
  Link<Image> progressImage{this, "progressImage"};          // filled as far as the mission is
  Link<Node> clearImage{this, "clearImage"};                 // covers it once the mission is complete
  Link<Button> showPopupGuideMission{this, "showPopupGuideMission"}, shortcutBtn{this, "shortcutBtn"},
      clearBtn{this, "clearBtn"};

 protected:
  virtual void UpdateUI() = 0;
  virtual void Cleared(int missionID) {}                     // a reward was taken; the widget is drawn anew after that

  void Start() override {
    // Start ends here for a player in the prologue: the buttons and the server events stay
    // unsubscribed, and UpdateUI isn't called.
    if (!ZKUserInfo::IsPrologueCleared()) return node().SetActive(false);
    shortcutBtn->clicked.SubscribeFirst(1, this, [this] { LeadToMission(shortcutType_); });
    clearBtn->clicked.SubscribeFirst(1, this, [this] {
      // There is no mission to claim while the seven days are shown, because ShowSevenDays sets
      // currentMission_ to null.
      if (currentMission_) asked_.Send(ClearMissionReq(currentMission_->missionID));
    });
    showPopupGuideMission->clicked.SubscribeFirst(1, this, [this] {
      auto mission = New<PBGuideMission>();
      // The mission may be null. PopupGuideMission takes that, or a mission that has no row in the
      // guide's list, as the call for its boards.
      mission->currentMissionData = currentMission_;
      Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupGuideMission, mission);
    });
    // Cleared compares the id with currentMission_, so it has to run before UpdateUI has put the
    // next mission there.
    Managers::Server().Events().OnClearMissionAck.Subscribe(this, [this](int id) { Cleared(id); });
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] { UpdateUI(); });
    UpdateUI();
  }
  void Show(const Ref<MissionData>& mission, int title, ShortCut shortcut) {
    currentMission_ = mission;
    shortcutType_ = shortcut;
    auto progress = ProgressOf(*mission);
    titleText->SetStringID(title);
    countText->SetPlain(progress.Text());
    progressImage->fillAmount = progress.Share();
    // An incomplete mission offers the way to it, if it has one, and a complete one offers the
    // claim. The two buttons are never on together, but both are off for an incomplete mission
    // without a shortcut.
    shortcutBtn->node().SetActive(!progress.IsComplete() && shortcut != ShortCut::None);
    clearBtn->node().SetActive(progress.IsComplete());
    clearImage->SetActive(progress.IsComplete());
  }
  Ref<MissionData> currentMission_;

 private:
  ShortCut shortcutType_{};
  RequestGuard asked_{clearBtn};
};

class GuideMissionUI final : public GuideWidget {
 public:
  Link<ZWTMPro> descText{this, "descText"};
  Link<ResourceRewardUI> rewardUI{this, "rewardUI"};

 private:
  void UpdateUI() override {
    auto mission = CurrentGuideMission();
    if (!mission) return node().SetActive(false);
    auto row = DataManager::GetGuideMission(mission->missionID);
    // The texts and the shortcut come from separate lookups. A mission without a place in this
    // table gets ShortCut::None, and Show then hides the shortcut button.
    auto place = Tables().GuideMission.Find(&GuideMissionScript::missionID, mission->missionID);
    Show(mission, row->missionString, place ? place->shortcut : ShortCut::None);
    descText->SetStringID(row->Desc);
    auto rewards = DataManager::GetMissionRewards(mission->missionID);
    // There is room for one reward only, so the first is shown. The cell is hidden for an empty
    // list, where rewards[0] would be out of range.
    rewardUI->node().SetActive(!rewards.empty());
    if (!rewards.empty()) rewardUI->Init(rewards[0]->rewardType, rewards[0]->rewardVal);
  }
};

class GuideMissionNewUI final : public GuideWidget {
 public:
  Link<Node> reddot{this, "reddot"};

 private:
  // Those of the guide first, a page's own missions before its main one.
  static Ref<MissionData> NextOfGuide(bool& main) {
    // The first main mission that is still going, kept back until all pages have been searched. If
    // page 1 has only its main mission left and page 3 has one of its own, the one of page 3 is
    // returned.
    Ref<MissionData> pageReward;
    for (auto& [number, missions] : GuidePagesOf(MissionType::ContentsGuide))
      for (auto& one : missions) {
        auto live = Managers::Mission().GetMission(one.mission->missionID);
        if (!live || live->clearState != MissionClearStateType::Going) continue;
        if (!one.IsMain()) return main = false, live;
        if (!pageReward) pageReward = live;
      }
    // With nothing left this returns null with main set to true. The caller looks at the mission
    // first, so main doesn't matter then.
    return main = true, pageReward;
  }

  void UpdateUI() override {
    auto week = GuidePagesOf(MissionType::DailyOpenMission);
    // Worked out before the early return below, so the dot covers both boards even while the seven
    // days are shown.
    reddot->SetActive(AnyReady(week) || AnyReady(GuidePagesOf(MissionType::ContentsGuide)));
    bool main = false;
    auto mission = sevenDays_ ? nullptr : NextOfGuide(main);
    if (!mission) return ShowSevenDays(week);
    constexpr int WholePage = 46042;
    auto row = DataManager::GetContentGuideMissionDict(mission->missionID);
    Show(mission, row->Desc, row->shortcut);
    // Has to follow Show, which writes the progress into the same label.
    if (main) countText->SetStringID(WholePage);
  }
  // Once the guide is done it stays so.
  void ShowSevenDays(const GuidePages& week) {
    constexpr int SevenDays = 43064, RewardWaits = 45792, MissionsLeft = 45793;
    sevenDays_ = true;
    // Without a mission the clear button sends nothing, Cleared returns at once, and the popup
    // opens with its boards.
    currentMission_ = nullptr;
    // True if at least one mission of one page isn't clear. With no pages at all it is false, and
    // the widget disappears.
    bool left =
        std::ranges::any_of(week, [](auto& page) { return !std::ranges::all_of(page.second, &GuideMission::IsClear); });
    if (!left) return node().SetActive(false);
    titleText->SetStringID(SevenDays);
    countText->SetStringID(AnyReady(week) ? RewardWaits : MissionsLeft);
    clearImage->SetActive(AnyReady(week));
    progressImage->node().Parent()->SetActive(false);        // with its track
    // The seven days stand for many missions, so there is no single one to go to or to claim here.
    for (auto* button : {&shortcutBtn, &clearBtn}) (*button)->node().SetActive(false);
  }

  // What the mission has opened is told to who doesn't know his way yet.
  void Cleared(int missionID) override {
    constexpr int Newcomer = 15;
    // Only the mission on display counts. Claims made elsewhere, such as in a popup, arrive by the
    // same event.
    if (sevenDays_ || !currentMission_ || currentMission_->missionID != missionID) return;
    auto place = Tables().GuideMissionNew.Find(&GuideMissionNewScript::missionID, missionID);
    auto done = Managers::Collection().GetCollectionValue(
        CollectionType::MissionCustomCollection1, int(MissionCustomCollection1Type::ContentsGuideMission));
    // An openStringID of -1 means that there is nothing to tell. The limit is inclusive: a count
    // of 15 still brings the message, 16 doesn't.
    if (place && place->openStringID != -1 && done <= Newcomer) ShowPush(place->openStringID);
  }
  bool sevenDays_ = false;
};

const Registered<GuideMissionUI> guide("GuideMissionUI");
const Registered<GuideMissionNewUI> boards("GuideMissionNewUI");

}  // namespace
