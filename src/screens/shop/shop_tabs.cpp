/*
 * Runs the shop's tabs, their clocks and red dots, and the button to the limited packages. Special
 * tabs decide for themselves whether they show, from an offer, a membership or the player's first
 * days. The alarms share one check in ShopTabAlarm, and its two heirs only say which goods they
 * watch. Most displays are refreshed by events of the server or the player, some also by a timer.
 * The shop that is open is reached through PopupShop::Active, which may be null.
 */
#include "screens/shop/shop_tabs.hpp"

#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "model/lists.hpp"
#include "screens/shop/popup_shop.hpp"
#include "state/clock.hpp"
#include "state/events/boosting.hpp"
#include "state/server_events.hpp"
#include "state/shop/memberships.hpp"
#include "state/shop/shop_alarms.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/countdown.hpp"

using namespace Defines;
using Tab = Defines::ShopSubTab;
using Define::EPOPUP_TYPE, Define::TimeType;

namespace {

// Hours aren't cut at a day: 1 day and 2 hours are shown as 26 hours.
void ShowClock(ZWTMPro& text, TimeSpan left) { text.SetText(int(left.TotalHours()), left.Minutes(), left.Seconds()); }
// Measured against the server's time, so a wrong clock on the device doesn't shift the end.
// Negative once the end has passed.
TimeSpan Left(DateTime end) { return end - ZKUserInfo::GetTime(TimeType::ServerUTC); }

}  // namespace

// A lock event can keep a tab hidden even when it is asked to show, but only for tabs with
// isLockEvent set. The leading :: is needed because Defines has an enum of the same name, which is
// called Tab here.
void ::ShopSubTab::SetActive(bool active) {
  node().SetActive(active && (!isLockEvent || ZKUserInfo::GetClientLockEventSubID(openServerEventType) !=
                                                  Define::ClientLockEventSubID::DeActiveUI));
}

// The offer for a first payment goes with its time.
class ShopSubTabWithTime final : public ::ShopSubTab {
 public:
  Link<ZWTMPro> remainTime{this, "remainTime"};

  bool IsActive() override {
    auto offer = Shop().GetFirstPaymentPopupShopData();
    return offer && Left(offer->endTime).ticks >= 0;
  }
  // Starts the countdown when the tab is shown and stops it when it is hidden or the offer is
  // gone, so EndTrigger isn't called for a tab that was put away.
  void SetActive(bool active) override {
    auto offer = active ? Shop().GetFirstPaymentPopupShopData() : nullptr;
    node().SetActive(bool(offer));
    if (!offer) return countdown_.Stop();
    countdown_.To(offer->endTime, [this](TimeSpan left) { ShowClock(*remainTime, left); }, [this] { EndTrigger(); });
  }

 private:
  void Start() override {
    // A first payment ends the offer at once, in the same way as the end of its time.
    Managers::Server().Events().OnCashPurchaseRewardAck.Subscribe(this, [this](const Ref<ShopBuyData>& bought) {
      if (Has(bought->UserPurchaseInfos, [](auto& one) { return Shop().IsFirstPaymentShopUID(one.ShopUID); }))
        EndTrigger();
    });
  }
  void EndTrigger() {
    // The shop that is open is told before the tab hides itself; without an open shop only the tab
    // goes.
    if (auto* shop = PopupShop::Active()) shop->OnSelectSubTabForLimitPackage();
    node().SetActive(false);
  }
  Countdown countdown_{this};
};

// Tells how long the player's membership still runs.
class ShopSubTabMonthlyMembership final : public ::ShopSubTab {
 public:
  Link<ZWTMPro> remainTime{this, "remainTime"};
  Link<Node> timeObj{this, "timeObj"};

 private:
  void Start() override {
    ShowDays();
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { ShowDays(); });
  }
  void ShowDays() {
    // A type that stands for no membership hides the tab. A player without a record, or with one
    // that has run out, still sees the tab but not the time.
    auto membership = MembershipOf(type);
    if (!membership) return node().SetActive(false);
    auto row = DataManager::GetMonthlyMembershipInfo(*membership);
    if (!row) return;
    auto own = Shop().GetMonthlyMembershipData(row->goodsID);
    bool runs = own && ShopData::IsMonthlyMembership(*own);
    timeObj->SetActive(runs);
    if (runs) remainTime->SetText(ShopData::GetMonthlyMembershipRemainDays(*own));
  }
};

// Only in the player's first days, and it tells how many are left.
class ShopSubTabWithBoostingServer final : public ::ShopSubTab {
 public:
  Link<ZWTMPro> remainTime{this, "remainTime"};
  Link<Node> remainObj{this, "remainObj"}, noneObj{this, "noneObj"};

  bool IsActive() override { return ZKUserInfo::CheckBoostingServerIsAvailable(); }

 private:
  void Start() override {
    ShowDays();
    Managers::Server().Events().OnGetSeasonDataAck.Subscribe(this, [this](auto&&...) { ShowDays(); });
  }
  void ShowDays() {
    // From 1 day on the rest is shown, below that noneObj takes its place.
    int days = ZKUserInfo::GetRemainBoostingServerPeriod();
    noneObj->SetActive(days < 1);
    remainObj->SetActive(days >= 1);
    remainTime->SetText(days);
  }
};

// Red dots --------------------------------------------------------------------------------------

// Something free waits, or a package for newcomers that the player hasn't looked at.
class ShopTabAlarm : public Component {
 public:
  Link<Node> alarm{this, "alarm"};
  Setting<bool> useTimeCheck{this, "useTimeCheck", false}, useFreeProductCheck{this, "useFreeProductCheck", false};
  Setting<bool> useLevelPackageCheck{this, "useLevelPackageCheck", false};
  Setting<int> checkTime{this, "checkTime", 60};

  // Each cause counts only if its setting is on. Free goods are narrowed down by Watches, while a
  // new level package is the same for each tab that checks for it.
  void CheckNewIcon() {
    alarm->SetActive(
        (useFreeProductCheck && ShopAlarms::HasFreeGoods([this](auto& goods) { return Watches(goods); })) ||
        (useLevelPackageCheck && ShopAlarms::HasNewLevelPackage()));
  }

 protected:
  virtual bool Watches(const ShopInfo& goods) const = 0;
  void Start() override {
    CheckNewIcon();
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { CheckNewIcon(); });
    // Goods can become free just because time passes, without any change to the player's data, so
    // some tabs also look at regular intervals.
    if (useTimeCheck) Every(checkTime, this, [this] { CheckNewIcon(); }, FirstTick::AtOnce, Ticks::Real);
  }

};

class ShopMainTabAlarm final : public ShopTabAlarm {
 public:
  Link<ShopMainTab> mainTab{this, "mainTab"};

 private:
  bool Watches(const ShopInfo& goods) const override { return goods.shopType == mainTab->type; }
};

class ShopSubTabAlarm final : public ShopTabAlarm {
 public:
  Link<::ShopSubTab> subtab{this, "subtab"};

 private:
  bool Watches(const ShopInfo& goods) const override { return goods.subTab == int(subtab->type.value); }
  void Start() override {
    // The base Start makes the first check and the subscriptions; without this call the dot would
    // never be refreshed by them.
    ShopTabAlarm::Start();
    if (useLevelPackageCheck) subtab->toggle->isOn.Watch(this, [this](bool on) { if (on) Seen(); });
  }
  // Opening the starter tab marks the level packages as seen. The main tabs have alarms of their
  // own that would otherwise keep the dot until their next check, so they are refreshed here as
  // well. Tabs without such an alarm are skipped.
  void Seen() {
    if (subtab->type != Tab::StarterPackageGoods) return;
    ShopAlarms::SeeLevelPackages();
    CheckNewIcon();
    if (auto* shop = PopupShop::Active())
      for (auto& tab : shop->listMainTab) if (auto* alarm = tab->node().Get<ShopMainTabAlarm>()) alarm->CheckNewIcon();
  }
};

// Paid goods wait to be received.
class ShopLockerAlarm final : public Component {
 public:
  Link<Node> alarm{this, "alarm"}, checkMark1{this, "checkMark1", Optional};

 private:
  void Start() override {
    // Looks at the locker at a fixed interval instead of waiting for events. The check mark is the
    // opposite of the alarm.
    Every(1, this, [this] {
      bool waiting = Has(Shop().purchaseLockerData, &CashPurchaseLocker::stateReward, IAPReward::regist);
      alarm->SetActive(waiting);
      if (checkMark1) checkMark1->SetActive(!waiting);
    }, FirstTick::AtOnce, Ticks::Real);
  }
};

// Leads to the packages that are open for a short while, and counts down to the first that ends.
class InShopLimitPackageBtn final : public Component {
 public:
  Link<Button> button{this, "button"};
  Link<ZWTMPro> remainTimeText{this, "remainTimeText", Optional};
  Setting<bool> showButton{this, "showButton", true};

 private:
  void Start() override {
    if (!showButton) return node().SetActive(false);
    button->clicked.SubscribeFirst(0.5, this, [] {
      auto packages = New<PBLimitPackageShop>();
      // The list is fetched at the click, so packages opened since the last refresh are in it.
      packages->popupShopDataWithPoint = Shop().GetActiveLimitPopupShopDataDic();
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupLimitPackageShop, packages);
    });
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { TakeNextEnd(); });
    Managers::Server().Events().OnOpenPopupShopAck.Subscribe(this, [this](auto&) { TakeNextEnd(); });
    TakeNextEnd();
  }
  // Finds the nearest end and counts down to it, then calls itself for the one after. Max means
  // that nothing was found, and the button hides.
  void TakeNextEnd() {
    auto end = DateTime::Max();
    // Packages with less than a second left are passed over. With 0.4, 90 and 30 seconds left, the
    // countdown runs to 30. This also leaves out the package whose end has just triggered the
    // call.
    for (auto& [point, package] : Shop().GetActiveLimitPopupShopDataDic())
      if (Left(package->endTime) >= TimeSpan::Seconds(1)) end = std::min(end, package->endTime);
    node().SetActive(end != DateTime::Max());
    if (end == DateTime::Max()) return;
    countdown_.To(
        end,
        [this](TimeSpan left) {
          if (remainTimeText) ShowClock(*remainTimeText, left);
        },
        [this] { TakeNextEnd(); });
  }
  Countdown countdown_{this};
};

static const Registered<ShopMainTab> mainTab("ShopMainTab");
static const Registered<::ShopSubTab> subTab("ShopSubTab");
static const Registered<ShopSubTabWithTime> timed("ShopSubTabWithTime");
static const Registered<ShopSubTabMonthlyMembership> membership("ShopSubTabMonthlyMembership");
static const Registered<ShopSubTabWithBoostingServer> boosting("ShopSubTabWithBoostingServer");
static const Registered<ShopMainTabAlarm> mainAlarm("ShopMainTabAlarm");
static const Registered<ShopSubTabAlarm> subAlarm("ShopSubTabAlarm");
static const Registered<ShopLockerAlarm> lockerAlarm("ShopLockerAlarm");
static const Registered<InShopLimitPackageBtn> limitButton("InShopLimitPackageBtn");
