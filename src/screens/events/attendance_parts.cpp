/*
 * Draws the cells of the ten-day attendance, the panel that sells the pass, the panel that begins
 * the days anew, and the mascot. The cells and panels read the player's attendance record through
 * Days(): days up to rewardDay are claimed, and those after it up to attendanceDay are due.
 * Claiming, the free pass and the new start each send a request through a guard; the handlers here
 * don't redraw, so new data shows at the next call of the Init and Update methods. InitUI of a
 * panel should come before its buttons are used, since it sets what they offer.
 */
#include "screens/events/attendance_parts.hpp"

#include "core/device_manager.hpp"
#include "state/events/attendance_10day.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/extension/goods_price.hpp"

using namespace Defines;

static std::int64_t Pass() { return DataManager::GetConstValue(ConstDefType::AttendancePremium); }
// Gives an empty record while the player has none, so callers needn't test for null.
static const BaseAttendanceData& Days() {
  static const BaseAttendanceData none;
  return ZKUserInfo::my.BaseAttendanceData ? *ZKUserInfo::my.BaseAttendanceData : none;
}

static void FillPremium(Links<Attendance_10dayItem>& cells) {  // whatever the version
  // A cell is matched by its day alone, and one whose day has no row keeps what it showed.
  for (auto& cell : cells)
    if (auto row = Tables().BaseAttendanceReward.Find(&BaseAttendanceRewardScript::dayCount, cell->day.value))
      cell->InitUI(row->rewardType, row->rewardCount);
}

// A day ---------------------------------------------------------------------------------------------

void Attendance_10dayItem::InitUI(std::int64_t item, std::int64_t count) {
  reward->Init(item, count);
  countDay->SetText(day.value);
}
void Attendance_10dayItem::Start() {
  takeBtn->clicked.SubscribeFirst(1, this, [this] {
    // The request names no day, so it is the same from whichever cell is tapped. With
    // attendanceDay 5 and rewardDay 3 it is sent; with 5 and 5 there is nothing to take.
    if (Days().attendanceDay > Days().rewardDay)
      asked_.Send(GetAttendanceRewardReq(AttendanceRewardType::Normal, Pass()));
  });
}
// Sets all three marks together, so none is left over from an earlier state of the cell.
void Attendance_10dayItem::Mark(bool rewarded, bool due, bool locked) {
  rewardedObj->SetActive(rewarded);
  selectObj->SetActive(due);
  premiumLockObj->SetActive(locked);
}
void Attendance_10dayItem::UpdateContiueUI() { Mark(Days().conRewardDay >= day, false, false); }
// With rewardDay 3 and attendanceDay 5, day 3 is marked as claimed, days 4 and 5 as due, and day 6
// has no mark.
void Attendance_10dayItem::UpdateRewardUI() {
  bool rewarded = Days().rewardDay >= day;
  Mark(rewarded, !rewarded && Days().attendanceDay >= day, false);
}
// Without the pass the lock replaces the other marks, even on days that are claimed already.
void Attendance_10dayItem::UpdatePremiumDayUI() {
  ZKUserInfo::UseAttendance10DayPremium() ? UpdateRewardUI() : Mark(false, false, true);
}

// The pass ------------------------------------------------------------------------------------------

void PopupAttendancebuy::Start() {
  // Closing just hides the panel, so it can be shown again after another InitUI.
  closeBtn->clicked.Subscribe(this, [this] { node().SetActive(false); });
  freeBuyBtn->clicked.SubscribeFirst(1, this, [this] {
    if (info_) asked_.Send(FreeBuyShopReq(Managers::Device().MartketType(), info_->ShopUID));
  });
  buyBtn->clicked.SubscribeFirst(1, this, [this] { Run(Buy()); });
}
void PopupAttendancebuy::InitUI() {
  FillPremium(buyUI);
  auto row = Tables().BaseAttendanceReward.Find(&BaseAttendanceRewardScript::version, 2);
  // Stays null if the table has no such row, and then both buy buttons are hidden and their
  // handlers do nothing.
  info_ = row ? ZKUserInfo::my.shopData->GetShopInfoByGoodID(row->goodsID) : nullptr;
  bool free = ZKUserInfo::CheckAttendance10DayFreeBuy();
  freeBuyBtn->node().SetActive(info_ && free);
  buyBtn->node().SetActive(info_ && !free);
  // A price is set just for the paid button; the free one has none to show.
  if (info_ && !free) DataManager::SetGoodsPriceButton(*price, *info_);
}
// One that was paid for and not used yet is used first; then there is nothing left to buy.
Task<> PopupAttendancebuy::Buy() {
  co_await ZKUserInfo::CheckAttenanceBuyProgress();
  // Tested after the wait and not before, because the wait can bring the pass into use, and buying
  // would then pay for it again.
  if (info_ && !ZKUserInfo::UseAttendance10DayPremium()) ZKUserInfo::my.shopData->OnPurchase(info_->ShopUID, 0);
}

// The next ten days ---------------------------------------------------------------------------------

void PopupAttendanceReward::Start() {
  closeBtn->clicked.Subscribe(this, [this] { node().SetActive(false); });
  RewardBtn->clicked.SubscribeFirst(1, this, [this] { asked_.Send(ResetBaseAttendanceDataReq()); });
}
void PopupAttendanceReward::InitUI() {
  constexpr int Cycle = 10;
  FillPremium(rewardUI);
  bool premium = ZKUserInfo::UseAttendance10DayPremium();
  // Counts the normal rewards first, then one more for each later day if the pass is held. With
  // rewardDay 7 and cells for days 1 to 10, that is 3 without the pass and 3 + 3 = 6 with it.
  int left = Cycle - Days().rewardDay;
  for (auto& cell : rewardUI) {
    cell->UpdatePremiumDayUI();
    left += premium && cell->day > Days().rewardDay;
  }
  freeMessage->SetActive(ZKUserInfo::CheckAttendance10DayFreeBuy());
  premiumBuyBtn->node().SetActive(!premium);
  // A rewardDay above 10 would make the count negative, so it stops at 0.
  rewardCount->SetText(std::max(0, left));
}

// The mascot ----------------------------------------------------------------------------------------

namespace {

// It comes, and then says whether the pass is free.
class AttendanceRabbitMove final : public Component {
 public:
  Links<Node> moveParts{this, "moveParts"};  // how it comes; after that what it then consists of, with the arm it waves
  Link<Node> rabbit_bubble{this, "rabbit_bubble"};
  Link<ZWTMPro> rabbit_bubble_text{this, "rabbit_bubble_text"};
  Setting<bool> premiumCheck{this, "premiumCheck"};          // it comes running; otherwise it only leans in

 private:
  // Runs at each activation, so the mascot comes anew whenever its object is shown.
  void OnEnable() override { RunWhileActive(Play()); }

  Task<> Play() {
    constexpr float From = 300, To = 462, ComeSeconds = 0.8f, WaveSeconds = 0.3f, TextSeconds = 0.2f;
    constexpr int Free = 70377, Welcome = 70378;
    rabbit_bubble->SetActive(false);
    Show(true);
    auto& comes = *moveParts[0];
    if (premiumCheck) {
      // Put back to the start each time, because the move below is relative: 462 - 300 = 162 along
      // x. Without this a second showing would begin where the first one ended.
      comes.rect()->SetAnchoredPosition({From, comes.rect()->AnchoredPosition().y});
      Tween::Move(comes, comes.position + Vec3{To - From, 0, 0}, ComeSeconds).SetEase(Ease::OutCirc);
    } else TurnBack(comes, 40, ComeSeconds);
    // As long as the movement itself, so the parts are swapped when the mascot has arrived.
    co_await Seconds(ComeSeconds);
    rabbit_bubble->SetActive(true);
    rabbit_bubble_text->SetTextTyping(ZKUserInfo::CheckAttendance10DayFreeBuy() ? Free : Welcome, TextSeconds);
    Show(false);
    // The waving arm is part 3 for the one that runs and part 2 for the one that leans in, so
    // moveParts needs at least four or three entries.
    premiumCheck ? TurnBack(*moveParts[3], 100, WaveSeconds) : TurnBack(*moveParts[2], 50, WaveSeconds);
  }
  // While it comes, part 0 stands alone. Afterwards part 0 is hidden, and the runner shows all the
  // others, the leaning one just parts 1 and 2.
  void Show(bool coming) {                                   // who leans in has fewer parts
    for (std::size_t i = 0; i < moveParts.size(); ++i)
      moveParts[i]->SetActive(coming ? i == 0 : i > 0 && (premiumCheck || i < 3));
  }
  // Turns the part away at once and lets it swing back to no rotation, so the movement ends
  // upright whatever the angle was.
  static void TurnBack(Node& part, float degrees, float seconds) {
    part.rotation = Quat::Euler({0, 0, degrees});
    Tween::Rotate(part, {}, seconds).SetEase(Ease::OutCirc);
  }
};
const Registered<AttendanceRabbitMove> rabbit("AttendanceRabbitMove");

}  // namespace

static const Registered<Attendance_10dayItem> day("Attendance_10dayItem");
static const Registered<PopupAttendancebuy> pass("PopupAttendancebuy");
static const Registered<PopupAttendanceReward> again("PopupAttendanceReward");
