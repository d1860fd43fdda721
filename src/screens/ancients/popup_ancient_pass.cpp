// The pass of an ancient's season: points from missions lead from level to level, each with a reward for everybody and
// one for those who bought the pass.
#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "model/lists.hpp"
#include "model/popups/events.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/clock.hpp"
#include "state/events/ancient_event.hpp"
#include "state/events/season_pass.hpp"
#include "state/events/time_events.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/seasons.hpp"
#include "state/time_texts.hpp"
#include "state/user_info.hpp"
#include "ui/events/event_missions.hpp"
#include "ui/events/pass_levels.hpp"
#include "ui/items/featured_item.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/popup/warnings.hpp"
#include "ui/widgets/countdown.hpp"
#include "ui/widgets/tab_choice.hpp"

using namespace Defines;

// Texts for the locked premium reward and for the time left of the day and of the pass.
constexpr int OnlyWithPremium = 68921, PointsToday = 62349, PointsOfPass = 62346;

namespace {

// Daily missions bring more to those who bought the pass.
class AncientPassMissionScrollViewItem final : public EventMissionScrollViewItem {
 public:
  Link<ResourceRewardUI> rewardPremium{this, "rewardPremium"};
  Link<Button> premiumLockBtn{this, "premiumLockBtn"};

  // Runs after the base class has drawn the row, and adds the premium reward to it.
  void UpdateUI() override {
    EventMissionScrollViewItem::UpdateUI();
    if (!Info) return;
    // A mission is taken for daily when it isn't among the season missions of its event, so season
    // missions never get a premium reward here.
    bool daily = !Has(DataManager::GetAncientPassSeasonMission(Info->eventsubID), &MissionInfoScript::missionID,
                      Info->missionID);
    auto more =
        daily ? Tables().AncientPremiumReward.Find(&AncientPremiumRewardScript::missionID, Info->missionID) : nullptr;
    rewardPremium->node().SetActive(bool(more));
    // The lock shows only over a reward that exists and while the pass isn't bought.
    premiumLockBtn->node().SetActive(more && !OwnedPassOf(Info->eventsubID).bought);
    if (more) rewardPremium->Init(more->rewardType, more->rewardVal);
  }

 private:
  void Start() override {
    // The base class wires its own parts here, so its Start has to be called.
    EventMissionScrollViewItem::Start();
    premiumLockBtn->clicked.SubscribeFirst(1, this, [] { ShowPush(OnlyWithPremium); });
  }
};
class AncientPassMissionScrollView final
    : public BaseRemindScrollView<AncientPassMissionScrollViewItem, Ref<MissionInfoScript>> {};

// UpdateUI draws everything from the state of the moment, so tabs, results and ends of time all
// just call it. Season rewards are claimed by buttons, daily missions by ClaimDone without a
// click.
class PopupAncientPass final : public PopupOf<PBAncientPass> {
 public:
  Link<Button> closeButton{this, "closeButton"}, getAllRewardBtn{this, "getAllRewardBtn"},
      getAllMissionBtn{this, "getAllMissionBtn"};
  Link<Button> purchasePrimiumPassBtn{this, "purchasePrimiumPassBtn"}, levelPurchaseBtn{this, "levelPurchaseBtn"};
  Link<Node> primiumOnText{this, "primiumOnText"};           // in place of the button once it is bought
  Link<Toggle> rewardToggle{this, "rewardToggle"}, dailyToggle{this, "dailyToggle"},
      seasondToggle{this, "seasondToggle"};
  Link<Node> rewardTabRedDot{this, "rewardTabRedDot"}, dailyTabRedDot{this, "dailyTabRedDot"},
      seasonTabRedDot{this, "seasonTabRedDot"};
  Link<FeaturedItem> mainReward{this, "mainReward"};
  Link<Node> rewardUI{this, "rewardUI"}, missionUI{this, "missionUI"};
  Link<SeasonPassRewardScrollView> rewardScrollview{this, "rewardScrollview"};
  Link<AncientPassMissionScrollView> missionScrollView{this, "missionScrollView"};
  Link<Node> MissonTab{this, "MissonTab"};                   // what is special about daily ones
  Link<Node> dailySeasonUpdatingObj{this, "dailySeasonUpdatingObj"};  // in their place once the day is over
  Link<ZWTMPro> missionCountText{this, "missionCountText"}, remainigTimeText{this, "remainigTimeText"},
      levelText{this, "levelText"}, pointText{this, "pointText"};
  Link<Image> gaugeRect{this, "gaugeRect"}, progressRect{this, "progressRect"};  // to the next level; of the missions
  Setting<float> checkSeasonTime{this, "checkSeasonTime", 15};  // seconds until it asks again for the new day

 private:
  void Start() override;
  void UpdateUI();
  void ClaimDone();
  void ShowMissions(bool daily);
  void ShowTime(bool daily);
  bool DayIsOver() const;
  void TellEnds();
  Task<> BeginNewDay();
  Task<> End(int notice);
  int Pass() const { return event_->eventSubID; }
  // Set once in Start, which leaves when it is null. Pass() and the rest rely on that.
  Ref<UserTimeEvent> event_;
  // The first drives the visible text and changes with the tab. The other two watch for the end of
  // the day and of the pass, whatever is shown.
  Countdown left_{this}, dayEnds_{this}, passEnds_{this};
  // Set by End and never taken back. From then on DayIsOver holds and the visible countdown isn't
  // started again.
  bool over_ = false;
  // Those for which ClaimDone has already asked in this popup.
  std::set<int> claimed_;                                    // daily missions
  // One guard for both buttons, as both ways of claiming go through it.
  RequestGuard claims_{getAllRewardBtn, getAllMissionBtn};
};

void PopupAncientPass::Start() {
  closeButton->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
  event_ = ZKUserInfo::GetAncientSeasonPassEvent();
  if (!event_) return Close();
  // Asks for all rewards that wait at once, so the button and a click on a single row can share
  // it.
  auto claim = [this] { claims_.Send(AncientSeasonPassRewardReq(Pass())); };
  getAllRewardBtn->clicked.SubscribeFirst(0.5, this, claim);
  rewardScrollview->OnItemClick.Subscribe(this, [claim](auto* row) { if (row->Waits()) claim(); });
  // Gathers the IDs of the season missions that can be collected.
  getAllMissionBtn->clicked.SubscribeFirst(0.5, this, [this] {
    auto done = List<std::int32_t>::Empty();
    for (auto& mission : DataManager::GetAncientPassSeasonMission(Pass()))
      if (Managers::Mission().IsCollectable(mission->missionID)) done.push_back(mission->missionID);
    // An empty list isn't sent.
    if (!done.empty()) claims_.Send(ClearMissionListReq(done));
  });
  purchasePrimiumPassBtn->clicked.SubscribeFirst(0.5, this, [this] { BuySeasonPass(*event_); });
  levelPurchaseBtn->clicked.SubscribeFirst(1, this, [this] {
    // The points are bought as an item, which the pass's row names. Without a row the click does
    // nothing.
    if (auto row = Tables().SeasonpassInfo.Find(&SeasonpassInfoScript::subEventID, Pass()))
      ShowResourcePurchasePopup(row->seasonPassPointItemType);
  });
  ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] {     // the same tab, where the player has scrolled it
    UpdateUI();
    missionScrollView->SetContentPos();
  });
  // 0 stands for no ancient; then there is no main reward to show.
  mainReward->node().SetActive(arg->unitID > 0);
  if (arg->unitID > 0) mainReward->Show(ExtendedHelper::GetItemTypeNum(ItemType::Unit, arg->unitID));
  // The tab number isn't used: UpdateUI reads the toggles, so it can be called without knowing the
  // tab.
  FollowChoice<int>(this, {{rewardToggle, 0}, {dailyToggle, 1}, {seasondToggle, 2}}, 0, [this](int) { UpdateUI(); });
  TellEnds();
  // Once at the opening for missions done before it; further calls follow when a popup closes.
  ClaimDone();
  // A mission may have been done in a popup above this one.
  Managers::Popup().OnClosePopupSubject.Subscribe(this, [this](bool) { ClaimDone(); });
}
// Each once: when the server refuses, its notice is such a popup, too, and would come back whenever it is closed.
void PopupAncientPass::ClaimDone() {
  bool more = false;
  // If 7 and 8 can be collected and 7 was asked for before, only the insertion of 8 succeeds and
  // one request goes out. The next call finds both in the set and sends nothing.
  for (auto& mission : DataManager::GetAncientPassDailyMission(Pass()))
    if (Managers::Mission().IsCollectable(mission->missionID)) more |= claimed_.insert(mission->missionID).second;
  if (more) ZKUserInfo::ReqAncientPassMission();
}

void PopupAncientPass::UpdateUI() {
  auto levels = PassLevels(Pass());
  auto own = OwnedPassOf(Pass());
  // The sum of all points is turned into the step in which it lies, which gives the points within
  // it, those needed and the share for the gauge.
  auto step = StepOf(levels, ZKUserInfo::GetSeasonPassAllPoint(Pass()));
  // True if at least one mission of the list can be collected.
  auto waits = [](auto missions) {
    return Has(missions, [](auto& mission) { return Managers::Mission().IsCollectable(mission.missionID); });
  };
  bool rewards = ZKUserInfo::isAncientSeasonPassReward(Pass()),
       season = waits(DataManager::GetAncientPassSeasonMission(Pass()));
  levelText->SetText(ZKUserInfo::GetSeasonPassLevel(Pass()));
  pointText->SetText(step.points, step.needed);
  gaugeRect->fillAmount = step.Share();
  rewardTabRedDot->SetActive(rewards);
  // Once the day is over its missions can't be seen, so their dot goes out as well.
  dailyTabRedDot->SetActive(!DayIsOver() && waits(DataManager::GetAncientPassDailyMission(Pass())));
  seasonTabRedDot->SetActive(season);
  getAllRewardBtn->interactable = rewards;
  getAllMissionBtn->interactable = season;
  // Daily missions need no such button, because ClaimDone asks for them.
  getAllMissionBtn->node().SetActive(seasondToggle->isOn);
  purchasePrimiumPassBtn->node().SetActive(!own.bought);
  primiumOnText->SetActive(own.bought);
  rewardUI->SetActive(rewardToggle->isOn);
  missionUI->SetActive(!rewardToggle->isOn);
  // Only the list of the open tab is filled.
  if (rewardToggle->isOn) rewardScrollview->Show(levels);
  else ShowMissions(dailyToggle->isOn);
  // The season tab and the rewards both show the time of the pass.
  ShowTime(dailyToggle->isOn);
}
void PopupAncientPass::ShowMissions(bool daily) {
  auto all = daily ? DataManager::GetAncientPassDailyMission(Pass()) : DataManager::GetAncientPassSeasonMission(Pass());
  // Sorted by ID before OpenFirst arranges them, so the order doesn't hang on that of the tables.
  auto missions = EventMissions::OpenFirst(SortedByKey(all, [](auto& mission) { return mission.missionID; }));
  missionScrollView->SetItemList(missions);
  missionScrollView->node().SetActive(!daily || !DayIsOver());
  // The counterpart of the line above: on the daily tab exactly one of the two is visible.
  dailySeasonUpdatingObj->SetActive(daily && DayIsOver());
  MissonTab->SetActive(daily);
  auto done = std::ranges::count_if(
      missions, [](auto& mission) { return Managers::Mission().IsClearMission(mission->missionID); });
  missionCountText->SetText(done, missions.size());
  missionCountText->node().SetActive(!DayIsOver());
  // 3 of 12 done fill a quarter. An empty list is caught first, since it would divide by zero.
  progressRect->fillAmount = missions.empty() ? 0 : float(done) / float(missions.size());
}
// True from the moment the day's end is reached, even before the server has begun the next one.
// Without data for the day only over_ counts.
bool PopupAncientPass::DayIsOver() const {
  auto day = ZKUserInfo::GetSeasonData(SeasonType::Day);
  return over_ || (day && day->endTime <= ZKUserInfo::GetTime(Define::TimeType::ServerUTC));
}
void PopupAncientPass::ShowTime(bool daily) {
  auto day = ZKUserInfo::GetSeasonData(SeasonType::Day);
  // Without data for the day the daily tab falls back to the end of the pass, which also keeps day
  // from being read when null.
  daily = daily && day;
  auto end = daily ? day->endTime : event_->endTime;
  remainigTimeText->SetStringID(daily ? PointsToday : PointsOfPass);
  // The label is already set by then; just the countdown isn't started for an end that has passed.
  if (over_ || end <= ZKUserInfo::GetTime(Define::TimeType::ServerUTC)) return;
  left_.To(end, [this](TimeSpan left) { remainigTimeText->SetText(ZKUserInfo::GetLeftTimeString(left)); });
}
// Whatever tab is open
void PopupAncientPass::TellEnds() {
  // These two have nothing to show while they run, hence the empty callbacks. ShowTime takes care
  // of the visible time.
  constexpr int PassOver = 62431;
  if (auto day = ZKUserInfo::GetSeasonData(SeasonType::Day))
    dayEnds_.To(
        day->endTime, [](TimeSpan) {}, [this] { Run(BeginNewDay()); });
  passEnds_.To(event_->endTime, [](TimeSpan) {}, [this] { Run(End(PassOver)); });
}
// As soon as the server has begun it, with new missions
Task<> PopupAncientPass::BeginNewDay() {
  constexpr int NewMissions = 62892;
  // The day's end has been reached, so this swaps the daily list for the notice of updating while
  // the server is asked.
  UpdateUI();
  co_await ZKUserInfo::NextSeason(SeasonType::Day, checkSeasonTime);
  // The pass may have ended during the wait; then the popup is already being closed.
  if (over_) co_return;
  // Sent before the popup ends, so that the new missions are asked for by the time it is opened
  // again.
  Managers::Server().Send(MissionListReq());
  co_await End(NewMissions);
}
Task<> PopupAncientPass::End(int text) {
  // Only the first end counts. If the pass runs out while the new day is being awaited, its text
  // is shown and the later call returns.
  if (std::exchange(over_, true)) co_return;
  // After over_ is set, so that DayIsOver already holds for this last drawing.
  UpdateUI();
  co_await Managers::Get<PopupStack>().End(this, text);
}
static const Registered<AncientPassMissionScrollViewItem> mission("AncientPassMissionScrollViewItem");
static const Registered<AncientPassMissionScrollView> missions("AncientPassMissionScrollView");
// The example runs only as far as there is a pass event, since Start closes the popup without one.
static const RegisteredPopup<PopupAncientPass> registered(
    "PopupAncientPass", {.example = Examples::Of<PBAncientPass>([](auto& arg) { arg.unitID = 111; })});

}  // namespace
