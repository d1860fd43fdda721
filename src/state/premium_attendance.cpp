/*
 * Finds the premium goods through the version 2 row of the attendance table, then reads the
 * player's purchases and day-reward package for them from my.shopData. The popup flow opens the
 * ten-day window, claims a consecutive reward that is due, and goes on to the bought premium.
 * Claims send a request and then wait on the server's acknowledgement.
 */
#include "state/premium_attendance.hpp"

#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "state/shop.hpp"
#include "state/user_info.hpp"
#include "tables/queries/constants.hpp"

using Define::EPOPUP_TYPE, Defines::AttendanceRewardType;

namespace ZKUserInfo {

static Ref<ShopInfo> PremiumGoods() {
  auto row = Tables().BaseAttendanceReward.Find(&BaseAttendanceRewardScript::version, 2);
  return row ? my.shopData->GetShopInfoByGoodID(row->goodsID) : nullptr;
}
static Ref<ShopDayRewardPackageData> PremiumPackage() {
  auto goods = PremiumGoods();
  return goods ? my.shopData->GetShopDayRewardPackageDataByGoodID(goods->goodsID) : nullptr;
}
static Task<> Claim(AttendanceRewardType type, std::int64_t goods) {
  GameServerHubClient::GetAttendanceRewardReq(Managers::Server().Connection(), type, goods);
  co_await Managers::Server().AwaitDelay(EPGameServer::GetAttendanceRewardAck);
}

bool CheckAttendance10DayFreeBuy() {
  auto goods = PremiumGoods();
  if (!goods) return false;
  auto purchase = my.shopData->TryGetUserPurchaseInfoByUid(goods->ShopUID);
  // No purchase record counts as 0 bought, so with a freeBuyCount of 1 this holds until buyCount
  // is 1.
  return (purchase ? purchase->buyCount : 0) < goods->freeBuyCount;
}
bool UseAttendance10DayPremium() {
  auto package = PremiumPackage();
  return package && package->shopDayRewardState != Defines::ShopDayRewardState::BaseAttendance;
}

Task<> ShowPopupAttendance_10day(Ref<PBAttendance> arg) {
  auto days = my.BaseAttendanceData;
  constexpr auto type = EPOPUP_TYPE::PopupAttendance_10day;
  if (Managers::Popup().IsPopupActive(type)) {
    Managers::Popup().ClosePopupBox(type);
    // Closing may take a while, so the new popup waits until the old one is no longer active.
    co_await Until([] { return !Managers::Popup().IsPopupActive(type); });
  }
  co_await OpenPopup(type, arg ? Ref<PopupArg>(arg) : PopupArg::empty());
  // With conDay 5 and conRewardDay 4 one claim goes out; a larger gap also sends just one.
  if (days && days->conDay - days->conRewardDay >= 1) co_await Claim(AttendanceRewardType::Consecutive, 0);
  co_await CheckAttenanceBuyProgress();
}

Task<> CheckAttenanceBuyProgress() {
  auto package = PremiumPackage();
  if (!package || package->useCount >= package->buyCount) co_return;
  // Shared by the box's callback and this coroutine, so it stays valid whichever ends first.
  auto agreed = std::make_shared<bool>(false);
  auto box = New<PBConfirm>();
  box->strDescID = 72282;
  box->subjectConfirm = [agreed] { *agreed = true; };
  if (!co_await OpenPopup(EPOPUP_TYPE::PopupConfirm, box)) co_return;
  // Closing the box without agreeing never sets the flag, so the wait must also end when the popup
  // is gone.
  co_await Until([agreed] { return *agreed || !Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupConfirm); });
  if (*agreed) co_await Claim(AttendanceRewardType::Normal, DataManager::GetConstValue(Defines::ConstDefType::AttendancePremium));
}

}  // namespace ZKUserInfo
