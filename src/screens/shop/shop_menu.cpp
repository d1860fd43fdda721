// The buttons of the field that lead to the shop and to what it offers for a while.
#include "core/device_manager.hpp"
#include "engine/prefs.hpp"
#include "engine/random.hpp"
#include "engine/tween.hpp"
#include "model/lists.hpp"
#include "model/popups/shop.hpp"
#include "model/rules/one_of.hpp"
#include "state/adverts.hpp"
#include "state/events/event_red_dots.hpp"
#include "state/events/time_events.hpp"
#include "state/local_data.hpp"
#include "state/seasons.hpp"
#include "state/shop/memberships.hpp"
#include "state/shop/shop.hpp"
#include "state/shop/shop_alarms.hpp"
#include "state/story/lessons.hpp"
#include "tables/constants.hpp"
#include "ui/menu/menu_button.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using Events = GameServerEvents;

namespace {

// Shared by the shop's button, the package buttons and the daily renewal, so that they all ask for
// the goods of the same market.
auto AskForGoods() { return GetShopInfoReq(Managers::Device().MartketType()); }

// The shop --------------------------------------------------------------------------------------

Task<> OpenShop(MenuButton& button) {
  // The popup opens only after the server has answered with success, so it starts from fresh
  // goods. On an error nothing opens.
  if (co_await button.asked.Send(AskForGoods()) != Errors::S_OK) co_return;
  // The popup can outlive the button, so its OnClose holds a Handle and checks it before the
  // redraw.
  auto shop = New<PBShopData>();
  // What was bought may change the button's red dot.
  shop->OnClose = [button = Handle(&button)] { if (button) button->UpdateUI(); };
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupShop, shop);
}
// The shop's red dot has three causes, and one is enough: a new level package, free goods, or a
// reward of the first purchase. Free goods count only if their type is among the four listed here;
// the day reward, level and story packages have a button and a dot of their own.
bool ShopCalls() {
  auto inWindow = [](auto& goods) {
    return IsOneOf(goods.shopType, ShopType::Package, ShopType::Normal, ShopType::ContentShop,
                   ShopType::MonthlyMembership);
  };
  return ShopAlarms::HasNewLevelPackage() || ShopAlarms::HasFreeGoods(inWindow) || ShopAlarms::HasFirstPurchaseReward();
}

// The goods of a new day are asked for once, and not by all players in the same moment.
bool GoodsAreOfYesterday() {
  // Compares the day number kept in the preferences with the current one: 41 kept and 42 now means
  // that the goods are old. Without day data the answer is no, so nothing is requested too early.
  auto day = ZKUserInfo::GetSeasonData(SeasonType::Day);
  return day && Prefs::GetInt(ZKUserInfo::SHOP_TODAY_KEY) < day->seasonCount;
}
// Runs beside the button for as long as it exists. Each round checks the day, asks for goods if
// needed and rests for a minute. The Handle is tested again after the random wait, because the
// button may be gone by then.
Task<> RenewEachDay(Handle<MenuButton> button) {
  constexpr double Interval = 60;
  constexpr int Spread = 300;
  while (button) {
    if (GoodsAreOfYesterday()) {
      // Spreads the requests of all players over up to five minutes after the change of day.
      co_await RealSeconds(Random::Range(0, Spread));
      // The second look at the day is needed because the player may have opened the shop during
      // the wait, which already fetches the goods.
      if (button && GoodsAreOfYesterday()) Managers::Server().Send(AskForGoods());
    }
    co_await RealSeconds(Interval);
  }
}
// The dot is looked at again when goods or a starter package arrive. The renewal is started along
// with the button and ends with it.
const MenuRow shop("IngameShopBtn", {.menu = Menu::Hub,
                                     .place = 20,
                                     .text = 901121,
                                     .icon = "⚖",
                                     .press = OpenShop,
                                     .marked = ShopCalls,
                                     .changes = On<&Events::OnGetShopInfoAck, &Events::OnOpenStarterPackageAck>,
                                     .start = [](MenuButton& button) { engine::Start(RenewEachDay(&button)); }});

// Packages that go on paying --------------------------------------------------------------------

constexpr ShopType payingTypes[] = {ShopType::DayReward, ShopType::LevelUp, ShopType::StoryMissionPackage};
// One package of one paying type is enough to show the button. Day packages count here too, so
// they can bring up both this button and their own.
bool SellsPackages() {
  return std::ranges::any_of(payingTypes, [](auto type) { return Shop().GetShopTabPackageCount(type) > 0; });
}
bool SellsDayPackages() { return Shop().GetShopTabPackageCount(ShopType::DayReward) > 0; }
// Looks through the same types as SellsPackages, but at each package: a single one with an alarm
// sets the dot.
bool PackagesPay() {
  return std::ranges::any_of(payingTypes, [](auto type) {
    return Has(Shop().GetShopListByType(type), [](auto& goods) { return ZKUserInfo::IsAlarm(goods); });
  });
}

// The popup is a template argument because press takes a function that gets nothing but the
// button. Two rows can so share the request and the check of its result.
template <EPOPUP_TYPE popup>
Task<> OpenRenewed(MenuButton& button) {
  if (co_await button.asked.Send(AskForGoods()) == Errors::S_OK) Managers::Popup().ShowPopupBox(popup);
}
const MenuRow dayPackages("IngameDayRewardBtn", {.menu = Menu::Offers, .place = 45, .text = 901131, .icon = "☼",
    .press = OpenRenewed<EPOPUP_TYPE::PopupShopDayRewardPackage>, .shown = SellsDayPackages});
const MenuRow packages("IngamePackageShopBtn",
                       {.menu = Menu::Offers,
                        .place = 40,
                        .text = 941001,
                        .icon = "❒",
                        .press = OpenRenewed<EPOPUP_TYPE::PopupPackageShop>,
                        .shown = SellsPackages,
                        .marked = PackagesPay});

// Offers that end -------------------------------------------------------------------------------

void TurnHourglass(MenuButton& button) {         // over and over, with a rest between
  // One second for the turn and one for the rest make a round of two seconds. The first round
  // starts a second late, and -1 repeats it without end.
  constexpr float Seconds = 1;
  auto& glass = button.icon->node();
  Sequence(glass)
      .Append(Tween::Rotate(glass, {0, 0, 360}, Seconds))
      .Interval(Seconds)
      .Play()
      .SetDelay(Seconds)
      .SetLoops(-1, Repeat::Restart);
}
DateTime EndOfSurprise() {                       // the one that ends first counts down
  // Takes the first entry without comparing end times, so it rests on the order in which the list
  // comes. Without offers the result is a default DateTime.
  auto offers = Shop().GetActiveLimitPopupShopDataDic();
  return offers.empty() ? DateTime() : offers[0].second->endTime;
}
const MenuRow surprise(
    "IngameSurpriseShopBtn",
    {.menu = Menu::Offers,
     .place = 30,
     .text = 901132,
     .icon = "✪",
     .press = Opens(EPOPUP_TYPE::PopupSurpriseShop),
     .ends = EndOfSurprise,
     .changes = On<&Events::OnOpenPopupShopAck>});
// Shares its end and its event with the surprise button, so both count down to the same moment.
// Its popup is also handed the list of offers.
const MenuRow limited(
    "IngameLimitPackageBtn",
    {.menu = Menu::Offers,
     .place = 35,
     .text = 901191,
     .icon = "⌛",
     .press = Opens<PBLimitPackageShop>(EPOPUP_TYPE::PopupLimitPackageShop,
                                        [](auto& arg) {
                                          arg.popupShopDataWithPoint = Shop().GetActiveLimitPopupShopDataDic();
                                        }),
     .ends = EndOfSurprise,
     .changes = On<&Events::OnOpenPopupShopAck>,
     .start = TurnHourglass});

DateTime EndOfFirstPayment() {
  auto offer = Shop().GetFirstPaymentPopupShopData();
  return offer ? offer->endTime : DateTime();
}
// Opens the ordinary shop popup, with the first payment tab already selected.
const MenuRow firstPayment(
    "IngameFirstPaymentBtn",
    {.menu = Menu::Offers,
     .place = 10,
     .text = 941013,
     .icon = "⌛",
     .press = Opens<PBShopData>(
         EPOPUP_TYPE::PopupShop, [](auto& arg) { arg.selectSubType = ShopSubTab::FirstPaymentGoods; }),
     .ends = EndOfFirstPayment,
     .changes = On<&Events::OnOpenPopupShopAck>,
     .start = TurnHourglass});

// All must hold: the shop sells freedom from adverts, no lock event is on, and the player has no
// ad pass. Even then the button only shows while the membership is at its first sale.
bool OffersNoAdverts() {
  if (!MobileAdsManager::CheckActiveAdFreeForShop() || MobileAdsManager::isClientAdLockEvent() ||
      ZKUserInfo::CheckAdPassMembership())
    return false;
  auto goods = Shop().GetMonthlyMembershipShopInfo(MembershipType::Vessmira);
  return goods && ShopData::IsFirstSalesGoods(*goods);
}
const MenuRow noAdverts("IngameRemoveAdsBtn", {.menu = Menu::Offers, .place = 50, .text = 941085, .icon = "⊘",
    .press = Opens<PBShopData>(EPOPUP_TYPE::PopupShop, [](auto& arg) {
      arg.selectMainType = ShopType::MonthlyMembership;
      arg.selectSubType = ShopSubTab::MembershipVessmiraGoods;
    }), .shown = OffersNoAdverts});

// The first purchase, which pays for some days --------------------------------------------------

Ref<ShopInfo> FirstPurchase() {
  return Shop().GetShopInfoByGoodID(int(DataManager::GetConstValue(ConstDefType::FirstPaymentGoodsID)));
}
// Before the purchase the offer is bound to the player's first days, afterwards to the rewards
// still to come. A missing product or unfinished guide missions rule it out in either case.
bool OffersFirstPurchase() {
  constexpr int DayLimit = 7;
  auto goods = FirstPurchase();
  if (!goods || !ZKUserInfo::Learnt(ZKUserInfo::GuideMissions)) return false;
  if (Shop().CalcCurrentBuyCount(goods->ShopUID)) return ShopAlarms::FirstPurchasePays();
  auto day = ZKUserInfo::GetSeasonData(SeasonType::Day);
  // With a start at day 100 the offer is seen up to day 107 and is gone on day 108. Without day
  // data it is shown.
  return !day || day->seasonCount - ZKUserInfo::my.gameProgressInfo->setFirstPaymentSeasonCount <= DayLimit;
}
// The dot stays until the popup has been opened once, and later returns whenever a reward waits.
bool FirstPurchaseCalls() {
  return !LocalData::Get(LocalData::KeyType::FirstPaymentSpecial) || ShopAlarms::HasFirstPurchaseReward();
}
Task<> OpenFirstPurchase(MenuButton& button) {
  // Stored before UpdateUI, because FirstPurchaseCalls reads this key when the button redraws its
  // dot.
  LocalData::Set(LocalData::KeyType::FirstPaymentSpecial, true);
  button.UpdateUI();
  auto offer = New<PBFirstPurchaseEvent>();
  offer->shopInfo = FirstPurchase();
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupFirstPurchaseEvent, offer);
  co_return;
}
const MenuRow firstPurchase("InGameFirstPaymentSpeicalBtn",
                            {.menu = Menu::Offers,
                             .place = 20,
                             .text = 801081,
                             .icon = "❀",
                             .press = OpenFirstPurchase,
                             .shown = OffersFirstPurchase,
                             .marked = FirstPurchaseCalls});

// The random shop -------------------------------------------------------------------------------

Task<> OpenRandomShop(MenuButton& button) {
  // The random shop has a request of its own and, like the others, opens only after success.
  if (co_await button.asked.Send(GetLimitedRandomShopInfoReq()) == Errors::S_OK)
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRandomShop);
}
const MenuRow randomShop(
    "IngameRandomShopBtn",
    {.menu = Menu::Offers,
     .place = 60,
     .text = 941100,
     .icon = "⚄",
     .content = ContentsOpenType::RandomShop,
     .press = OpenRandomShop,
     .shown = [] { return !ZKUserInfo::GetActiveUserTimeEvents(TimeEventType::LimitedRandomShop).empty(); }});

}  // namespace
