// A season pass: its form, which the package shop and the window of those who came back show, and its missions.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/request_guard.hpp"
#include "model/lists.hpp"
#include "model/popups/events.hpp"
#include "state/clock.hpp"
#include "state/events/season_pass.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/shop/goods.hpp"
#include "state/user_info.hpp"
#include "ui/events/base_event_form.hpp"
#include "ui/events/event_missions.hpp"
#include "ui/events/pass_levels.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/warnings.hpp"
#include "ui/text/time_left.hpp"

using Define::EPOPUP_TYPE;

namespace {

// Shows a season pass with its level, points and rewards, and in a second window the missions that
// go with it. SetEventForm gives the form its event, and ShowPass draws everything from the pass's
// levels and the points the player has. A claim sends a request and changes nothing on the form
// itself; the form is drawn again when OnChangeResult reports. The missions window is handed the
// same event and builds its own list from it.
class SeasonPassEvent final : public BaseEventForm {
 public:
  Link<ZWTMPro> levelText{this, "levelText"}, pointText{this, "pointText"};
  Link<Image> icon{this, "icon"};                            // of what is for sale
  Link<Image> gaugeRect{this, "gaugeRect"};                  // from the last level to the next
  Link<SeasonPassRewardScrollView> rewardScrollview{this, "rewardScrollview"};
  Link<SeasonPassRewardScrollViewItem> finalReward{this, "finalReward"};  // the last level stands apart
  Link<Button> shopOpenBtn{this, "shopOpenBtn"}, levelPurchaseBtn{this, "levelPurchaseBtn"},
      missionOpenBtn{this, "missionOpenBtn"};

  void SetEventForm(const Ref<UserTimeEvent>& event) override {
    BaseEventForm::SetEventForm(event);
    // For a pass, eventSubID2 holds the goodsID of what is for sale; without such goods the icon
    // is hidden.
    auto goods = Tables().ShopInfo.Find(&ShopInfoScript::goodsID, event->eventSubID2);
    icon->node().SetActive(bool(goods));
    if (goods) Run(Icons::LoadShopDayRewardPackageImage(icon, goods->icon));
    ShowPass();
  }

 private:
  void Start() override {
    shopOpenBtn->clicked.SubscribeFirst(1, this, [this] { if (Info) BuySeasonPass(*Info); });
    levelPurchaseBtn->clicked.SubscribeFirst(1, this, [this] {
      // 0 means that there is no event yet or no table row for the pass, and then there is nothing
      // to buy.
      if (auto points = Points()) ShowResourcePurchasePopup(points);
    });
    missionOpenBtn->clicked.SubscribeFirst(1, this, [this] {
      auto missions = New<PBSeasonPassMission>();
      missions->seasonpassEvent = Info;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupSeasonPassMission, missions);
    });
    // The request names the pass and not the level, so any waiting row that is pressed sends the
    // same one. Rows with nothing waiting are ignored.
    auto claim = [this](auto* row) { if (row->Waits()) claims_.Send(SeasonPassRewardReq(Info->eventSubID)); };
    rewardScrollview->OnItemClick.Subscribe(this, claim);
    // The last reward stands outside the scroll view, so OnItemClick doesn't report it; it gets a
    // button of its own with the same action.
    finalReward->node().GetOrAdd<Button>().clicked.SubscribeFirst(1, this, [this, claim] { claim(finalReward.get()); });
    // Results can come before the form has an event, and ShowPass reads Info without a check.
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] { if (Info) ShowPass(); });
  }
  // What was done for it may bring points.
  void OnEnable() override { if (Info) Managers::Server().Send(ClearRepeatEventMissionReq()); }

  std::int64_t Points() const {                              // the item that counts for this pass
    auto row = Info ? Tables().SeasonpassInfo.Find(&SeasonpassInfoScript::subEventID, Info->eventSubID) : nullptr;
    return row ? row->seasonPassPointItemType : 0;
  }
  void ShowPass() {
    constexpr int Level = 28988, CountOfNeeded = 26531;
    auto levels = PassLevels(Info->eventSubID);
    // levels.back() below needs at least one level; without any, the form is left as it is.
    if (levels.empty()) return;
    auto points = ZKUserInfo::GetSeasonPassAllPoint(Info->eventSubID);
    // Gives the points within the current step rather than the total, which is what the text and
    // the gauge show.
    auto step = StepOf(levels, points);
    bool bought = OwnedPassOf(Info->eventSubID).bought;
    levelText->SetStringID(Level);
    levelText->SetText(ZKUserInfo::GetSeasonPassLevel(Info->eventSubID));
    pointText->SetStringID(CountOfNeeded);
    pointText->SetText(step.points, step.needed);
    gaugeRect->fillAmount = step.Share();
    shopOpenBtn->node().SetActive(!bought);
    // Levels can be bought only with a pass that is already bought, and only if its points have an
    // entry for direct purchase. So this button and shopOpenBtn are never shown together.
    levelPurchaseBtn->node().SetActive(bought && DataManager::GetDirectBuyScript(Points()));
    // rewardPoint is compared with all points of the pass: if the last level needs 1000, the
    // button works at 900 and no longer at 1000.
    levelPurchaseBtn->interactable = points < levels.back()->rewardPoint;
    finalReward->Init(levels.back());
    // Removed only after finalReward and the button have used it, so that the last level doesn't
    // also appear in the list.
    levels.pop_back();
    rewardScrollview->Show(levels);
  }
  RequestGuard claims_{this};
};

// Its missions --------------------------------------------------------------------------------------------

class SeasonPassScrollViewItem final : public BaseScrollViewItem<Ref<MissionInfoScript>> {
 public:
  // The mission's name, and how often it has paid
  Link<ZWTMPro> titleText{this, "titleText"}, progressClearCount{this, "progressClearCount"},
      curClearCount{this, "curClearCount"};
  Link<Image> gaugeRect{this, "gaugeRect"};
  Link<ResourceRewardUI> rewardOrigin{this, "rewardOrigin"};
  Link<Button> shortCutBtn{this, "shortCutBtn"};

  // Sets what stays the same for a mission, its name and reward, and leaves the counts to
  // UpdateUI, which also runs after each answer about repeated missions.
  void Init(const Ref<MissionInfoScript>& mission, int) override {
    Info = mission;
    titleText->SetStringID(mission->Desc);
    auto rewards = DataManager::GetMissionRewards(mission->missionID);
    rewardOrigin->node().SetActive(!rewards.empty());
    // There is room for one reward, so the first one is shown.
    if (!rewards.empty()) rewardOrigin->Init(rewards[0]->rewardType, rewards[0]->rewardVal);
    UpdateUI();
  }

 private:
  void Start() override {
    Managers::Server().Events().OnClearRepeatEventMissionAck.Subscribe(this, [this](auto&&...) { UpdateUI(); });
    shortCutBtn->clicked.SubscribeFirst(1, this, [this] {
      // Copied first, because closing the windows may destroy this item together with Info.
      auto to = Info->shortcut;
      // Both windows that can lie over the destination are closed before the player is led there.
      for (auto popup : {EPOPUP_TYPE::PopupSeasonPassMission, EPOPUP_TYPE::PopupPackageShop})
        Managers::Popup().ClosePopupBox(popup);
      LeadToMission(to);
    });
  }
  // Draws how often the mission has paid and how far the next time is; the live data holds both.
  void UpdateUI() {
    constexpr int TimesPaid = 28993;
    auto live = Managers::Mission().GetMission(Info->missionID);
    if (!live) return;
    auto progress = ProgressOf(*live);
    curClearCount->SetStringID(TimesPaid);
    curClearCount->SetText(live->rewardClearCount);
    progressClearCount->SetPlain(progress.Text());
    gaugeRect->fillAmount = progress.Share();
    // Hidden if the mission leads nowhere or is cleared for good.
    shortCutBtn->node().SetActive(Info->shortcut != Defines::ShortCut::None &&
                                  !Managers::Mission().IsClearMission(Info->missionID));
  }
  Ref<MissionInfoScript> Info;
};
class SeasonPassScrollView final : public BaseScrollView<SeasonPassScrollViewItem, Ref<MissionInfoScript>> {};

class PopupSeasonPassMission final : public PopupOf<PBSeasonPassMission> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<ZWTMPro> seasonTitle{this, "seasonTitle"}, title{this, "title"}, remaningTime{this, "remaningTime"};
  Link<SeasonPassScrollView> missionScrollView{this, "missionScrollView"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    auto& event = arg->seasonpassEvent;
    auto row = event ? DataManager::GetSeasonpassEventInfo(event->eventSubID) : nullptr;
    // Without an event or its row the window stays empty, but can still be closed.
    if (!row) return;
    seasonTitle->SetStringID(row->descStr);
    title->SetStringID(row->titleStr);
    ShowTimeLeft(*remaningTime, event->endTime - ZKUserInfo::GetTime(Define::TimeType::ServerUTC));
    missionScrollView->SetItemList(Missions(event->eventSubID));
    // Sent after the list is filled; the items listen for the answer and bring their counts up to
    // date.
    Managers::Server().Send(ClearRepeatEventMissionReq());
  }
  // Those that have paid most stand first, then those that are nearest to it.
  static List<Ref<MissionInfoScript>> Missions(int pass) {
    // The sort is ascending, so both keys are negated to put the highest first. Missions that paid
    // 3 times at 0.2, once at 0.9 and once at 0.5 get (-3, -0.2), (-1, -0.9) and (-1, -0.5) and
    // stand in that order. One without live data gets (0, 0) and ends up beside those that have
    // neither paid nor begun. Missions that aren't opened yet are left out.
    return SortedByKey(FindAll(DataManager::GetSeasonPassMission(pass), EventMissions::IsOpened), [](auto& row) {
      auto live = Managers::Mission().GetMission(row.missionID);
      // Both branches must give the same pair type, hence the decltype for the zero in the second.
      return live ? std::pair(-live->rewardClearCount, -ProgressOf(*live).Share())
                  : std::pair(decltype(-live->rewardClearCount)(), 0.f);
    });
  }
};

const Registered<SeasonPassEvent> form("SeasonPassEvent");
const Registered<SeasonPassScrollViewItem> item("SeasonPassScrollViewItem");
const Registered<SeasonPassScrollView> list("SeasonPassScrollView");
const RegisteredPopup<PopupSeasonPassMission> missions(
    "PopupSeasonPassMission", {.example = Examples::Of<PBSeasonPassMission>([](auto& arg) {
                                 arg.seasonpassEvent = New<UserTimeEvent>();
                                 arg.seasonpassEvent->eventSubID = 2;
                                 // Set ahead of the current time, so that the example has time
                                 // left to show.
                                 arg.seasonpassEvent->endTime = Clock::Utc() + TimeSpan::Days(9);
                               })});

}  // namespace
