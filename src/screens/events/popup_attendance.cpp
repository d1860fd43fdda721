// What the player gets for coming back: ten days with a pass for more, and the older board of 28 days.
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "engine/prefs.hpp"
#include "model/popups/events.hpp"
#include "screens/events/attendance_parts.hpp"
#include "state/events/attendance_10day.hpp"
#include "state/events/popup_events.hpp"
#include "state/local_data.hpp"
#include "state/server_events.hpp"
#include "state/shop/purchasing.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/popup/popup_base.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

namespace {

// Two boards for daily attendance: one of ten days with a second row of rewards for owners of a
// pass, and one of 28 days. The ten-day popup fills its cells once from the tables and then
// redraws their state in UpdateUI after each server event it follows. Buying the pass runs from
// ShowBuyPopup through the purchase events to PassBought, which asks the server for the rewards.
// Both popups store the day number given by Today when they close, which is how the tick for today
// is remembered.
int Today() { return ZKUserInfo::my.AttendanceData ? int(ZKUserInfo::my.AttendanceData->seasonCount) : 0; }

// Ten days ------------------------------------------------------------------------------------------

class PopupAttendance_10day final : public PopupOf<PBAttendance> {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, premiumBuyBtn{this, "premiumBuyBtn"},
      attendanceInitBtn{this, "attendanceInitBtn"};
  Link<Toggle> todayBtn{this, "todayBtn"};                   // not again today
  // Each cell carries its own day, and Fill and UpdateUI go by that day. The gauge also relies on
  // the order of contiueUI.
  Links<Attendance_10dayItem> contiueUI{this, "contiueUI"}, normalUI{this, "normalUI"}, premiumUI{this, "premiumUI"};
  Link<ZWTMPro> continueStepCount{this, "continueStepCount"};
  Link<Image> continueGauge{this, "continueGauge"};
  // The days as they look with the pass, and without it
  Links<Node> premiumActiveUI{this, "premiumActiveUI"}, normalActiveUI{this, "normalActiveUI"};
  Link<PopupAttendanceReward> rewardPopup{this, "rewardPopup"};
  Link<PopupAttendancebuy> buyPopup{this, "buyPopup"};

  void PressBackButton() override {
    // One press closes one inner panel, the buying panel first. The window itself is saved and
    // closed when neither is open.
    for (auto* panel : {&buyPopup->node(), &rewardPopup->node()})
      if (panel->ActiveSelf()) return panel->SetActive(false);
    // Ticked stores today's number, unticked the one before, which can't be taken for today: on
    // day 12 that is 12 or 11.
    LocalData::Set(LocalData::KeyType::AttendanceToday, Today() - !todayBtn->isOn);
    if (!arg->openEventBanner) ZKUserInfo::ShowNews();
    Close();
  }

 private:
  static constexpr int Days = 10;

  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    for (auto* button : {&premiumBuyBtn, &rewardPopup->premiumBuyBtn})
      (*button)->clicked.SubscribeFirst(1, this, [this] { Run(ShowBuyPopup()); });
    attendanceInitBtn->clicked.Subscribe(this, [this] { ShowRewardPopup(); });
    FollowServer();
    buyPopup->node().SetActive(false);
    rewardPopup->node().SetActive(false);
    auto record = ZKUserInfo::my.BaseAttendanceData;
    // The rewards are filled here once, for the version in the player's record. Later events
    // redraw the state of the cells, not their rewards.
    if (record) Fill(record->scriptVersion);
    UpdateUI();
    todayBtn->isOn.SetSilently(record && record->seasonCount &&  // 0 before his first day
                               LocalData::Get(LocalData::KeyType::AttendanceToday) == record->seasonCount);
    // Past the tenth day the reward panel opens by itself, once for each day number. With 14
    // stored and today 15 it opens and stores 15; the next opening on that day stops here.
    if (!record || record->attendanceDay <= Days ||
        LocalData::Get(LocalData::KeyType::Attendance_10dayShowInitPopup) >= Today())
      return;
    LocalData::Set(LocalData::KeyType::Attendance_10dayShowInitPopup, Today());
    ShowRewardPopup();
  }

  void FollowServer() {
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { UpdateUI(); });  // an answer may have been lost
    auto& events = Managers::Server().Events();
    events.OnGetAttendanceRewardAck.Subscribe(this, [this] {
      buyPopup->node().SetActive(false);
      UpdateUI();
    });
    // Both panels belong to the round that has ended, so they close before the cells are drawn
    // again.
    events.OnResetBaseAttendanceDataAck.Subscribe(this, [this] {
      constexpr int BegunAnew = 70493;
      ShowPush(BegunAnew, 1);
      buyPopup->node().SetActive(false);
      rewardPopup->node().SetActive(false);
      UpdateUI();
    });
    // Goods that the shop doesn't know don't count as the pass.
    auto isPass = [](std::int64_t shopUID) {
      auto goods = Shop().GetShopInfo(shopUID);
      return goods && goods->goodsID == DataManager::GetConstValue(ConstDefType::AttendancePremium);
    };
    events.OnCashPurchaseRewardAck.Subscribe(this, [=, this](auto& bought) {
      // The first purchase that the shop knows decides, and the loop ends there whether it was the
      // pass or not.
      for (auto& purchase : bought->UserPurchaseInfos)
        if (Shop().GetShopInfo(purchase->ShopUID)) return isPass(purchase->ShopUID) ? PassBought() : void();
    });
    events.OnBuyShopItemAck.Subscribe(this, [=, this](auto& purchase) { if (isPass(purchase->ShopUID)) PassBought(); });
    events.OnFreeBuyShopAck.Subscribe(this, [this](auto&&...) { PassBought(); });
  }
  // Shared by the purchase answers. The rewards come with a request of their own, and its answer
  // draws the cells once more through OnGetAttendanceRewardAck.
  void PassBought() {
    constexpr int Bought = 18347;
    ShowPush(Bought, 1);
    buyPopup->node().SetActive(false);
    UpdateUI();
    Managers::Server().Send(GetAttendanceRewardReq(
        AttendanceRewardType::Normal, DataManager::GetConstValue(ConstDefType::AttendancePremium)));
  }

  void Fill(int version) {
    // The tables hold the same day for several versions, so the day alone wouldn't pick the right
    // row. A cell without a row keeps the look it has.
    auto ofVersion = [=](auto& row) { return row.version == version; };
    for (auto& cell : contiueUI)
      if (auto row = Tables().BaseConAttendance.Find(&BaseConAttendanceScript::conDay, cell->day.value, ofVersion))
        cell->InitUI(row->rewardType, row->rewardValue);
    for (auto& cell : normalUI)
      if (auto row = Tables().BaseAttendance.Find(&BaseAttendanceScript::day, cell->day.value, ofVersion))
        cell->InitUI(row->resultType, row->resultCount);
    for (auto& cell : premiumUI)
      if (auto row =
              Tables().BaseAttendanceReward.Find(&BaseAttendanceRewardScript::dayCount, cell->day.value, ofVersion))
        cell->InitUI(row->rewardType, row->rewardCount);
  }
  // The parts about the pass need no record and are set first. Everything below the check reads
  // the record and is left as it was without one.
  void UpdateUI() {
    bool premium = ZKUserInfo::UseAttendance10DayPremium();
    for (auto& part : premiumActiveUI) part->SetActive(premium);
    for (auto& part : normalActiveUI) part->SetActive(!premium);
    premiumBuyBtn->node().SetActive(!premium);
    // An open reward panel is filled again, as it would otherwise keep showing the state from when
    // it was opened.
    if (rewardPopup->node().ActiveSelf()) rewardPopup->InitUI();
    auto record = ZKUserInfo::my.BaseAttendanceData;
    if (!record) return;
    // attendanceDay runs past 10 when the round is over; from then on the button to the reward
    // panel is there.
    attendanceInitBtn->node().SetActive(record->attendanceDay > Days);
    continueStepCount->SetText(record->conDay);
    for (auto& cell : contiueUI) cell->UpdateContiueUI();
    for (auto& cell : normalUI) cell->UpdateRewardUI();
    for (auto& cell : premiumUI) cell->UpdatePremiumDayUI();
    // The first cell is the start of the gauge and isn't counted. With 5 cells there are 4 steps;
    // if conRewardDay has reached the days of the second and third, the gauge stands at 2 / 4 =
    // 0.5.
    int steps = int(contiueUI.size()) - 1, reached = 0;      // the way from the first to the last
    for (int i = 1; i <= steps; ++i) reached += record->conRewardDay >= contiueUI[std::size_t(i)]->day;
    // With one cell or none there is no way to measure, and the division is avoided.
    continueGauge->fillAmount = steps > 0 ? float(reached) / float(steps) : 0;
  }

  void ShowRewardPopup() {
    rewardPopup->node().SetActive(true);
    rewardPopup->InitUI();
  }
  // Only what this device's store knows can be bought for money.
  static bool CanBuy(const ShopInfo& goods) {
    // Goods for other currencies pass at once. For money the price text must be known, unless a
    // CheckIAPInit event is listed, which skips the question of the price.
    return goods.costType != ShopCostType::Cash ||
           !ZKUserInfo::GetClientLockEvent(ServerEventType::CheckIAPInit).empty() ||
           Managers::Get<IAPManager>().GetProductLocalizedPriceString(goods.ShopUID) != "Unknown";
  }
  Task<> ShowBuyPopup() {
    constexpr int NotHere = 70518;
    co_await ZKUserInfo::CheckAttenanceBuyProgress();        // he has one if the answer was lost as he bought it
    auto goods = Shop().GetShopInfoByGoodID(DataManager::GetConstValue(ConstDefType::AttendancePremium));
    // Asked after the wait, because the check above can find that the pass is already there. Then
    // no buying panel opens.
    if (!goods || ZKUserInfo::UseAttendance10DayPremium()) co_return;
    if (!CanBuy(*goods)) co_return ShowConfirm(NotHere);
    buyPopup->node().SetActive(true);
    buyPopup->InitUI();
  }
};

// 28 days -------------------------------------------------------------------------------------------

class AttendanceScrollViewItem final : public BaseScrollViewItem<Ref<BaseAttendanceScript>> {
 public:
  Link<ResourceRewardUI> reward{this, "reward"};
  Link<ZWTMPro> day{this, "day"};
  Link<Node> getRewardObj{this, "getRewardObj"}, todayGetRewardObj{this, "todayGetRewardObj"};

  void Init(const Ref<BaseAttendanceScript>& row, int) override {
    constexpr int Days = 28;
    // The count of rewards runs on past 28 and is folded back: 30 gives (30 - 1) % 28 = 1, so days
    // 1 and 2 are marked as taken and day 2 as the latest. 28 gives 27, a full board. Without
    // data, -1 marks nothing.
    int last = ZKUserInfo::my.AttendanceData ? (ZKUserInfo::my.AttendanceData->rewardAttendance - 1) % Days : -1;
    reward->Init(row->resultType, row->resultCount);
    day->SetText(row->day);
    getRewardObj->SetActive(row->day <= last + 1);
    todayGetRewardObj->SetActive(row->day == last + 1);
  }
};
class AttendanceScrollView final : public BaseScrollView<AttendanceScrollViewItem, Ref<BaseAttendanceScript>> {};

class PopupAttendance final : public PopupOf<PBAttendance> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<AttendanceScrollView> scrollView{this, "scrollView"};
  Link<Toggle> todayBtn{this, "todayBtn"};

  void PressBackButton() override {
    // The same rule as on the ten-day board, but kept in Prefs under a key of its own.
    Prefs::SetInt(ZKUserInfo::ATTENDANCE_TODAY_KEY, Today() - !todayBtn->isOn);
    if (!arg->openEventBanner) ZKUserInfo::ShowNews();
    Close();
  }

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    // The stored tick is read back when the board was opened from the banner. Otherwise the toggle
    // starts as the layout has it.
    if (arg->openEventBanner) todayBtn->isOn.Set(Prefs::GetInt(ZKUserInfo::ATTENDANCE_TODAY_KEY) == Today());
    // The rows are the same as before. Setting them again makes the items run Init, which reads
    // the new attendance data.
    Managers::Server().Events().OnCheckAttendanceAck.Subscribe(
        this, [this] { scrollView->SetItemList(Tables().BaseAttendance.Rows()); });
    scrollView->SetItemList(Tables().BaseAttendance.Rows());
  }
};

const RegisteredPopup<PopupAttendance_10day> tenDays("PopupAttendance_10day");
const Registered<AttendanceScrollViewItem> item("AttendanceScrollViewItem");
const Registered<AttendanceScrollView> list("AttendanceScrollView");
const RegisteredPopup<PopupAttendance> days("PopupAttendance");

}  // namespace
