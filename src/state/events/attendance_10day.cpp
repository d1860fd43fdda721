/*
 * Opens the ten-day attendance popup and claims what is due, first the consecutive days and then
 * bought rewards not yet used. The premium goods are found through one table row, and the shop
 * data tells how often they were bought and used. Only one opening runs at a time.
 */
#include "state/events/attendance_10day.hpp"

#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "core/tutorial.hpp"
#include "model/popups/events.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

constexpr int RewardWaits = 72282;

namespace ZKUserInfo {

// The row with version 2 names the premium goods. Without it there are no goods, and the checks
// below all answer no.
static Ref<ShopInfo> PremiumGoods() {
  auto row = Tables().BaseAttendanceReward.Find(&BaseAttendanceRewardScript::version, 2);
  return row ? my.shopData->GetShopInfoByGoodID(row->goodsID) : nullptr;
}
static Ref<ShopDayRewardPackageData> PremiumPackage() {
  auto goods = PremiumGoods();
  return goods ? my.shopData->GetShopDayRewardPackageDataByGoodID(goods->goodsID) : nullptr;
}

// No purchase record counts as zero purchases: with `freeBuyCount` 1 it is free until `buyCount`
// reaches 1.
bool CheckAttendance10DayFreeBuy() {
  auto goods = PremiumGoods();
  if (!goods) return false;
  auto purchases = my.shopData->TryGetUserPurchaseInfoByUid(goods->ShopUID);
  return (purchases ? purchases->buyCount : 0) < goods->freeBuyCount;
}
// Having a package isn't enough: one in the state `BaseAttendance` doesn't count as premium.
bool UseAttendance10DayPremium() {
  auto package = PremiumPackage();
  return package && package->shopDayRewardState != ShopDayRewardState::BaseAttendance;
}

static Task<> Claim(AttendanceRewardType type, std::int64_t goodsID) {
  co_await Managers::Server().Send(GetAttendanceRewardReq(type, goodsID));
}

// A call made while another is opening waits for that one and returns, without opening or claiming
// again. The destructor of `Opening` resets the flag on each way out, including the early returns;
// if it stayed set, later calls would wait for ever.
Task<> ShowPopupAttendance_10day(Ref<PBAttendance> arg) {
  constexpr auto popup = EPOPUP_TYPE::PopupAttendance_10day;
  static bool opens = false;                 // what is due is claimed once, however many ask
  if (opens) co_return co_await Until([] { return !opens; });
  struct Opening {
    Opening() { opens = true; }
    ~Opening() { opens = false; }
  } opening;
  auto attendance = my.BaseAttendanceData;  // as it stands now, whatever comes meanwhile
  if (Managers::Popup().IsPopupActive(popup)) {
    Managers::Popup().ClosePopupBox(popup);
    // The old popup must be gone before the new one is opened, as the same type is used for both.
    co_await Until([] { return !Managers::Popup().IsPopupActive(popup); });
  }
  if (Managers::TutorialPlays() || !co_await OpenPopup(popup, arg)) co_return;
  // Claims only when attended days are ahead of rewarded ones: 5 against 4 is due, 5 against 5 is
  // not. This is reached only if the popup did open.
  if (attendance && attendance->conDay > attendance->conRewardDay) co_await Claim(AttendanceRewardType::Consecutive, 0);
  co_await CheckAttenanceBuyProgress();
}

// With 2 bought and 1 used the player is asked, and the claim is sent only if he confirms. With 2
// and 2 nothing happens.
Task<> CheckAttenanceBuyProgress() {
  auto package = PremiumPackage();
  if (!package || package->useCount >= package->buyCount) co_return;
  auto notice = New<PBConfirm>();
  notice->strDescID = RewardWaits;
  if (co_await Confirm(notice))
    co_await Claim(AttendanceRewardType::Normal, DataManager::GetConstValue(ConstDefType::AttendancePremium));
}

}  // namespace ZKUserInfo
