// A summon that coins of an event pay for; attending each day brings some. It is reached from the hub as long as it
// runs.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/sound_manager.hpp"
#include "model/popups/events.hpp"
#include "model/popups/summon.hpp"
#include "screens/summon/banner_views.hpp"
#include "screens/summon/summon_results.hpp"
#include "state/events/attendance.hpp"
#include "state/events/time_events.hpp"
#include "state/items/items.hpp"
#include "state/local_data.hpp"
#include "state/server_events.hpp"
#include "state/story/lessons.hpp"
#include "state/summon/banners.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/menu/menu_button.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/resource_bars.hpp"
#include "ui/widgets/reward_cell.hpp"
#include "ui/widgets/tab_choice.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

namespace {

class EventGachaAttendanceItem final : public BaseScrollViewItem<Ref<EventAttendanceScript>> {
 public:
  Link<ZWTMPro> dayText{this, "dayText"};
  Link<ResourceRewardUI> reward{this, "reward"};
  Link<Node> checkObj{this, "checkObj"}, todayObj{this, "todayObj"};
  // Compares the day of this row with the number of days attended, which is 0 if there is no
  // record yet. After three days, rows 1 to 3 are checked, row 3 is also today, and row 4 has
  // neither.
  void Init(const Ref<EventAttendanceScript>& day, int) override {
    auto attended = ZKUserInfo::GetListEventAttendanceData(day->eventSubID);
    int days = attended ? attended->rewardAttendance : 0;
    dayText->SetText(day->day);
    reward->Init(day->resultType, day->resultCount);
    checkObj->SetActive(day->day <= days);
    todayObj->SetActive(day->day == days);
  }
};
class EventGachaAttendanceScrollView final
    : public BaseScrollView<EventGachaAttendanceItem, Ref<EventAttendanceScript>> {
 public:
  void ShowToday() { Run(GlideToToday()); }

 private:
  Task<> GlideToToday() {
    constexpr float GlideSeconds = 0.5f;
    co_await EndOfFrame();                                   // the days have their places now
    // Today is found by the mark that Init has set. If no row has it, as before the first
    // attendance, the list stays where it is.
    for (auto& item : GetItem()) if (item->todayObj->ActiveSelf()) View().ScrollTo(*item->node().rect(), GlideSeconds);
  }
};

class FreeGachaUI final : public GachaDetailUI {
 public:
  Link<ZWTMPro> remainTimeText{this, "remainTimeText"};
  Link<Node> noneTimeText{this, "noneTimeText"};             // it has no end that matters
  // Runs at the start and again whenever the summon's tab is shown, so the time left is counted
  // from the current event. Without an event it ends at once.
  void Init(const Ref<GachaInfoScript>& banner) override {
    constexpr int Long = 365;                                // days
    GachaDetailUI::Init(banner);
    auto event = ZKUserInfo::GetUserSystemTimeEvent(SystemEvent::Event_1001Gacha);
    if (!event) return End();
    ends_.To(event->endTime, [this](TimeSpan left) {
      // Exactly one of the two shows: with 366 days left the text without a time, with 365 the
      // countdown.
      noneTimeText->SetActive(left.Days() > Long);
      remainTimeText->node().SetActive(left.Days() <= Long);
      remainTimeText->SetText(left.Days(), left.Hours(), left.Minutes());
    }, [this] { End(); });
  }

 private:
  // Closes the popup only while this view is showing. If time runs out behind the attendance tab,
  // nothing happens until ShowTab turns to this view and calls Init again.
  void End() { if (node().Active()) Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupFreeGachaEvent); }
  Countdown ends_{this};
};

class PopupFreeGachaEvent final : public PopupOf<PBFreeGachaEvent> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<UserResourceInfoUI> resourceInfoUI{this, "resourceInfoUI"};
  Link<Toggle> attendanceToggle{this, "attendanceToggle"}, gachaToggle{this, "gachaToggle"};
  Link<EventGachaAttendanceScrollView> attendanceUI{this, "attendanceUI"};
  Link<FreeGachaUI> gachaUI{this, "gachaUI"};
  Link<Node> waitObj{this, "waitObj"};

  // Leaving waits for the answer to a draw that has been sent.
  void PressBackButton() override { if (!asked_.Waiting()) Close(); }

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    auto coin = DataManager::GetConstValue(ConstDefType::FreeGachaCostType);
    banner_ = DataManager::GetGachaInfoByCostType(coin);
    // Needs a banner paid with the coin, the attendance event and its days. Days() relies on this
    // check when it reads attendanceEvent.
    if (!banner_ || !arg->attendanceEvent ||
        !DataManager::GetEventAttendanceByEventSubID(arg->attendanceEvent->eventSubID))
      return Close();
    resourceInfoUI->Init(coin);
    gachaUI->Init(banner_);
    gachaUI->OnSendGacha.Subscribe(this, [this](const Ref<GachaInfoScript>&, bool isSingle) { Run(Draw(isSingle)); });
    // The result popup fires again_ to repeat a draw, which then takes the same path as a press on
    // the banner, price check included.
    again_->Subscribe(this, [this](const Ref<GachaInfoScript>&, bool isSingle) { Run(Draw(isSingle)); });
    auto& events = Managers::Server().Events();
    // The event is read anew before ShowTab, because Days() uses it; if it is gone, the popup
    // closes.
    events.OnCheckEventAttendanceAck.Subscribe(this, [this](auto&&...) {
      arg->attendanceEvent = ZKUserInfo::GetUserSystemTimeEvent(SystemEvent::Attendance_1001Gacha);
      arg->attendanceEvent ? ShowTab() : Close();
    });
    // What was drawn arrives through this event, not as the result of Send in Draw. The number of
    // items tells the kind of draw: one item means a single one.
    events.OnGacha1001ResultAck.Subscribe(this, [this](const Ref<GachaItemInfoGroup>& drawn) {
      auto result = New<PBGachaResult>();
      result->gachaItemInfoGroup = drawn;
      result->isSingle = drawn->listGachaItemInfo.size() == 1;
      result->script = banner_;
      result->onRepurchase = again_;
      result->isFreeEvent = true;
      Run(ShowInSilence(result));
    });
    waitObj->SetActive(false);
    // Starts with false, the attendance tab.
    FollowChoice<bool>(this, {{attendanceToggle, false}, {gachaToggle, true}}, false, [this](bool) { ShowTab(); });
  }
  List<Ref<EventAttendanceScript>> Days() const {
    return DataManager::GetEventAttendanceListByEventSubID(arg->attendanceEvent->eventSubID);
  }
  void ShowTab() {
    attendanceUI->node().SetActive(!gachaToggle->isOn);
    // The view must be active before Init below, or End would not close the popup when the event
    // is over.
    gachaUI->node().SetActive(gachaToggle->isOn);
    if (gachaToggle->isOn) return gachaUI->Init(banner_);    // it may have ended meanwhile
    attendanceUI->SetItemList(Days());
    attendanceUI->ShowToday();
  }
  Task<> ShowInSilence(Ref<PBGachaResult> result) {          // until the last of them is closed
    // A repeated draw starts a second wait while the first may still be running. If the turns are
    // 1 and 2, the first sees that shown_ is 2 and leaves the music muted; only the second lets it
    // return.
    int turn = ++shown_;
    // An emplace on a filled optional would destroy the old mute first, so a running one is kept.
    if (!silence_) silence_.emplace();
    co_await ShowSummonResults(result);
    co_await Until([] { return !Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupGachaResult); });
    if (turn == shown_) silence_.reset();
  }
  // The price is checked before anything is sent. The test for a pending request comes before
  // waitObj is touched, so a second press can't hide it while the first still waits. It is hidden
  // after Send whatever the answer.
  Task<> Draw(bool isSingle) {
    constexpr int NotEnough = 69776;
    if (!ZKUserInfo::CompareResourceValue(banner_->costType, ZKUserInfo::SummonPrice(*banner_, isSingle)))
      co_return ShowPush(NotEnough);
    if (asked_.Waiting()) co_return;
    waitObj->SetActive(true);
    co_await asked_.Send(Gacha1001EventReq(banner_->gachaType, isSingle ? GachaRollType::Once : GachaRollType::Ten));
    waitObj->SetActive(false);
  }
  Ref<GachaInfoScript> banner_;
  RequestGuard asked_{this};
  std::optional<MutedMusic> silence_;
  int shown_ = 0;
  // Every result gets this same event, so the one subscription in Start serves all repeats.
  std::shared_ptr<Event<Ref<GachaInfoScript>, bool>> again_ = std::make_shared<Event<Ref<GachaInfoScript>, bool>>();
};

// In the hub ------------------------------------------------------------------------------------------------

bool Runs() {
  using enum SystemEvent;
  // The event must be running and not be locked for this client.
  auto open = [](SystemEvent event) {
    return ZKUserInfo::GetUserSystemTimeEvent(event) && !ZKUserInfo::GetClientLockSystemEvent(event);
  };
  return ZKUserInfo::Learnt(ZKUserInfo::GuideMissions) && open(Attendance_1001Gacha) && open(Event_1001Gacha);
}
// Reads both events without a check, so it needs Runs() to hold. The earlier end counts, because
// the offer needs both: if attendance ends on the 10th and the summon on the 12th, it is the 10th.
DateTime Ends() {
  auto end = [](SystemEvent event) { return ZKUserInfo::GetUserSystemTimeEvent(event)->endTime; };
  return std::min(end(SystemEvent::Attendance_1001Gacha), end(SystemEvent::Event_1001Gacha));
}
Task<> Open(MenuButton& button) {
  // Set before UpdateUI, so that the button, which is marked until the first opening, is redrawn
  // without its mark.
  LocalData::Set(LocalData::KeyType::Free1001Gacha, true);
  button.UpdateUI();
  auto arg = New<PBFreeGachaEvent>();
  arg->attendanceEvent = ZKUserInfo::GetUserSystemTimeEvent(SystemEvent::Attendance_1001Gacha);
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupFreeGachaEvent, arg);
  // Nothing is awaited here; this makes the function a coroutine, as its Task return type needs.
  co_return;
}
const MenuRow menu("Ingame1001GachaBtn", {.menu = Menu::Offers,
                                          .place = 60,
                                          .text = 901199,
                                          .icon = "✺",
                                          .press = Open,
                                          .shown = Runs,
                                          .marked = [] { return !LocalData::Get(LocalData::KeyType::Free1001Gacha); },
                                          .ends = Ends});

static const Registered<EventGachaAttendanceItem> day("EventGachaAttendanceItem");
static const Registered<EventGachaAttendanceScrollView> days("EventGachaAttendanceScrollView");
static const Registered<FreeGachaUI> view("FreeGachaUI");
static const RegisteredPopup<PopupFreeGachaEvent> registered("PopupFreeGachaEvent", {
    .example = Examples::Of<PBFreeGachaEvent>([](auto& arg) {
      // Without an attendance event, Start would close the example at once.
      arg.attendanceEvent = New<UserTimeEvent>();
      arg.attendanceEvent->eventSubID = 1001;
    })});

}  // namespace
