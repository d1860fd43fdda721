// The shop, against the sample world's server.
#include "../ui/bare.hpp"
#include "engine/ui/scroll.hpp"
#include "guest.hpp"
#include "model/lists.hpp"
#include "model/popups/shop.hpp"
#include "model/rules/item_numbers.hpp"
#include "screens/shop/goods_cells.hpp"
#include "screens/shop/package_items.hpp"
#include "state/items/items.hpp"
#include "state/seasons.hpp"
#include "state/shop/shop.hpp"
#include "tables/constants.hpp"
#include "ui/shop/membership_lines.hpp"
#include "ui/widgets/resource_bars.hpp"

using namespace Defines;

namespace {

using Strings = std::vector<std::string>;
constexpr auto Gold = Extension::ToID(ItemCoinType::Gold);

// Opens the shop on a given tab and reads its goods from the cells on the screen, so that the
// tests compare what the player sees and not only what the client has stored.
struct ShopScreens : Guest {
  static std::int64_t Has(std::int64_t item) { return ZKUserInfo::GetResourceValue(item); }
  void OpenShop(ShopType main, ShopSubTab sub) {
    auto shop = New<PBShopData>();
    shop->selectMainType = main;
    shop->selectSubType = sub;
    Open(EPOPUP_TYPE::PopupShop, shop);
    Pass();
  }
  // Counts cells in the order of the tree, hidden ones included, while Goods leaves those out. A
  // place beyond the last cell throws.
  void Press(int place) { popup->GetAllInChildren<BaseProduct>().at(std::size_t(place))->purchaseBtn->Click(); }
  Strings Goods() {                             // the names of those in the list, in their order
    Strings names;
    for (auto* cell : popup->GetAllInChildren<BaseProduct>())
      if (cell->node().Active()) names.push_back(cell->nameText->text()->text);
    return names;
  }
};

}  // namespace

// The second press comes before the server has answered the first. Exactly one request may go out,
// with the number chosen at the first press.
TEST_F(ShopScreens, APurchasePressedTwiceIsMadeOnce) {
  OpenShop(ShopType::Normal, ShopSubTab::MaterialNormalGoods);
  int sent = 0;
  // The handler writes to sent, a local of this test, so the subscription is ended before the test
  // returns.
  auto counting = world.server.game.asked.Subscribe([&](auto& name, auto&) { sent += name == "BuyShopItemsReq"; });
  auto gold = Has(Gold);
  Press(0);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupShopSliderPurchase));
  auto& count = *popup->GetAllInChildren<Slider>().at(0);
  // No frame passes from here to the second click, so the answer can't have closed the window in
  // between.
  count.value.Set(2);
  Part("buyBtn").Click();
  count.value.Set(3);                           // which would free the button, if it could
  Part("buyBtn").Click();
  ASSERT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupShopSliderPurchase); }));
  EXPECT_EQ(sent, 1);
  // Two pieces at 500 each cost 1000. Had the later 3 been used, 1500 would be missing.
  EXPECT_EQ(Has(Gold), gold - 2 * 500);
  counting.End();
}

TEST_F(ShopScreens, TheFirstPurchaseTellsHowLongItIsOffered) {
  auto& shop = *ZKUserInfo::my.shopData;
  shop.CheckAndSendPopupShopDataForFirstPayment();
  // The tab shows the remaining time from this data, so it must have arrived before the shop is
  // opened.
  ASSERT_TRUE(Happens([&] { return bool(shop.GetFirstPaymentPopupShopData()); }));
  OpenShop(ShopType::Package, ShopSubTab::EventPackageGoods);
  // Only the beginning is compared, as the rest goes on changing with the clock.
  EXPECT_TRUE(Words("listSubTab2/remainTime").starts_with("167")) << Words("listSubTab2/remainTime");
}

TEST_F(ShopScreens, TheFirstPurchasePaysOnceAndIsNoLongerOffered) {
  // The constant holds a goods number, while OnPurchase below takes the ShopUID. The two are
  // different keys and must not be swapped.
  auto goods = ZKUserInfo::my.shopData->GetShopInfoByGoodID(
      int(DataManager::GetConstValue(ConstDefType::FirstPaymentGoodsID)));
  auto offer = New<PBFirstPurchaseEvent>();
  offer->shopInfo = goods;
  Open(EPOPUP_TYPE::PopupFirstPurchaseEvent, offer);
  EXPECT_FALSE(Find("completeObj"));
  ZKUserInfo::my.shopData->OnPurchase(goods->ShopUID);
  // The window stays open through the purchase and has to show both marks by itself.
  EXPECT_TRUE(Happens([&] { return Find("buyCompleteObj") && Find("completeObj"); }));
}

TEST_F(ShopScreens, BasicGoodsTellTheirNumberAndAreBoughtFromTheirCell) {
  auto& cell = Bare<GoodsProductForm1>("GoodsProductForm1");
  // A cell can be given nothing and afterwards be given goods. The empty Init must not fail or
  // spoil the filling that follows.
  cell.Init(nullptr);                           // nothing is sold there
  cell.Init(ZKUserInfo::my.shopData->TryGetShopInfoByUID(51));
  Pass();
  EXPECT_EQ(cell.nameText->text()->text, Text(801051));
  EXPECT_EQ(cell.rewardCountText->text()->text, "3,000");
  cell.purchaseBtn->Click();
  EXPECT_TRUE(Sees(EPOPUP_TYPE::PopupShopSliderPurchase));
  // The cell stands alone, outside a popup, so closing the popups would not remove it.
  cell.node().DestroyNow();
}

TEST_F(ShopScreens, TicketsForTheArenaAreBoughtAsManyAsAllowed) {
  constexpr auto Tickets = Extension::ToID(ItemTicketType::Arena);
  auto held = Has(Tickets);
  // This window is opened by its name, spelled as it is here, and is then awaited and checked as
  // Unnumbered.
  Stack().ShowPopupBox("PopupDailyDungeonTiketbuy");
  ASSERT_TRUE(Sees(Unnumbered));
  auto& count = *popup->GetAllInChildren<Slider>().at(0);
  EXPECT_EQ(count.maxValue, 10.f);
  // Nothing is chosen at first, and a purchase of zero must not be possible. Setting the slider to
  // 2 frees the button.
  EXPECT_FALSE(Part("buyBtn").IsInteractable());
  count.value.Set(2);
  Part("buyBtn").Click();
  ASSERT_TRUE(Happens([] { return !IsOpen(Unnumbered); }));
  EXPECT_EQ(Has(Tickets), held + 2);
}

// Buying a step puts the next one in its place: 801042 gives way to 801043, while 801041, which
// was not bought, stays where it is. Happens reads the list anew at each look, so the open shop
// has to refresh itself.
TEST_F(ShopScreens, AChainShowsOneStepAtATime) {
  OpenShop(ShopType::Package, ShopSubTab::EventPackageGoods);
  EXPECT_EQ(Goods(), (Strings{Text(801041), Text(801042)}));
  Managers::Server().Send(BuyShopItemReq(MarketType::None, 42));
  ASSERT_TRUE(Happens([&] { return Goods() == Strings{Text(801041), Text(801043)}; }));
}

// A paid package is not added to the player's items at once. Its 600 gems are first kept in the
// locker and come only when he takes them there.
TEST_F(ShopScreens, WhatWasPaidForWaitsInTheLocker) {
  constexpr int Package = 32;
  constexpr std::int64_t Gems = 12'001'000;
  OpenShop(ShopType::Normal, ShopSubTab::MaterialNormalGoods);
  auto& shop = *ZKUserInfo::my.shopData;
  Managers::Server().Send(OpenPopupshopReq({Package}));
  // The package has to be open for this player before its purchase is reported.
  ASSERT_TRUE(Happens([&] { return shop.limitPopupShopDic.Find(Package) != nullptr; }));
  auto gems = Has(Gems);
  shop.OnPurchase(Package);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));    // shall he go there?
  // Proves that the purchase alone paid nothing. Otherwise the 600 found later could have come
  // from it.
  EXPECT_EQ(Has(Gems), gems);
  Click("OkBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupShop));
  Click("allGetBtn");
  ASSERT_TRUE(Happens([&] { return Has(Gems) == gems + 600; }));
  ASSERT_TRUE(Happens([&] { return Find("emptyObj") != nullptr; }));
}

TEST_F(ShopScreens, WhatOpensForAWhileIsFoundThereAtOnce) {
  OpenShop(ShopType::Normal, ShopSubTab::MaterialNormalGoods);
  // Absent first, so that its later appearance is due to the package that was opened while the
  // shop was on the screen.
  EXPECT_FALSE(Find("remainTimeText"));
  Managers::Server().Send(OpenPopupshopReq({32}));
  EXPECT_TRUE(Happens([&] { return Find("remainTimeText"); }));
}

TEST_F(ShopScreens, EachStepOfThePurchasePointsIsSoldByItself) {
  auto& shop = *ZKUserInfo::my.shopData;
  auto steps = [&] { return shop.GetActivatePointPackgeList().size(); };
  // Each purchase brings at least the next 1500 points, so 1500 opens one offer and 3000 the
  // second. Points are awaited before the server is asked which offers are open, or it might
  // answer from the old total. pointData can still be missing in the first round, hence the check
  // before it is read.
  for (std::size_t step = 1; step <= 2; ++step) {
    shop.OnPurchase(12);
    ASSERT_TRUE(Happens([&] {
      return ZKUserInfo::my.pointData && ZKUserInfo::my.pointData->totalPoint >= std::int64_t(step) * 1500;
    }));
    Managers::Server().Send(OpenPopupshopReq(List<std::int64_t>::Empty()));
    ASSERT_TRUE(Happens([&] { return steps() == step; }));
  }
  Stack().CloseAllPopupBox();
  Open(EPOPUP_TYPE::PopupSurpriseShop);
  // Kept because the purchase window takes over popup, and both windows have a buy2Button.
  auto offers = popup;
  auto choose = [&](std::size_t tab) {
    popup->GetAllInChildren<Toggle>().at(tab)->Click();
    Pass();
  };
  // Going to the second tab and back also shows that the first one is filled correctly when it is
  // chosen again.
  choose(1);
  choose(0);
  Click("buy2Button");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupPurchaseDayRewardPackage));
  Click("buy2Button");
  ASSERT_TRUE(Happens([&] { return steps() == 1; }));
  popup = offers;
  // The bought step is closed while the other can still be sold, so the button must follow the
  // chosen tab and not the window as a whole.
  EXPECT_FALSE(Part("buy2Button").IsInteractable());
  choose(1);
  EXPECT_TRUE(Part("buy2Button").IsInteractable());
}

// Two counts are kept apart here: dayRewardCount tells how many days have been reached,
// rewardCount how many were taken. Buying takes the first day, and the later ones wait for a
// click.
TEST_F(ShopScreens, APackagePaysOnceEachDay) {
  constexpr int Package = 92, Stone = 6'001'001;
  auto paid = [] { return ZKUserInfo::my.shopData->GetShopDayRewardPackageDataByGoodID(Package); };
  Managers::Server().Send(BuyShopItemReq(MarketType::None, Package));
  ASSERT_TRUE(Happens([&] { return paid() && paid()->rewardCount == 1; }));
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(1));
  Managers::Server().Send(BuyShopItemReq(MarketType::None, 41));  // the next change of what he has tells it, too
  ASSERT_TRUE(Happens([&] { return paid()->dayRewardCount == 2; }));
  Stack().CloseAllPopupBox();
  Open(EPOPUP_TYPE::PopupShopDayRewardPackage);
  EXPECT_EQ(popup->GetAllInChildren<Toggle>().size(), 1u);    // what pays in another way is sold elsewhere
  // Read after the purchase, so that only the second day's 20 are measured.
  auto stones = Has(Stone);
  auto days = popup->GetAllInChildren<DayRewardItem>();
  // The third day is clicked before the second. If it paid early, the number of rewards or the
  // stones below would not match.
  days.at(2)->takeBtn->Click();                               // not yet: it only tells what it is
  days.at(1)->takeBtn->Click();
  ASSERT_TRUE(Happens([&] { return paid()->rewardCount == 2; }));
  EXPECT_EQ(Has(Stone), stones + 20);
  ASSERT_TRUE(Happens([] { return IsOpen(EPOPUP_TYPE::PopupGetReward); }));
  Stack().ClosePopupBox(EPOPUP_TYPE::PopupGetReward);
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(1));            // and again while he looks at it
  Managers::Server().Send(TicketTimeCheckReq());
  ASSERT_TRUE(Happens([&] { return paid()->dayRewardCount == 3; }));
  Pass(1);
  // The cell found before the day changed is used again, so the window has to refresh its cells in
  // place and not replace them.
  days.at(2)->takeBtn->Click();
  EXPECT_TRUE(Happens([&] { return paid()->rewardCount == 3; }));
}

TEST_F(ShopScreens, ASeasonPassHasThePageOfItsKind) {
  // The form is changed at the end of a pass, so the first pass sees the table as it was loaded
  // and the second sees Default. The window is closed in between because it chooses its page on
  // opening.
  for (auto* page : {"seasonpassFormDic", "seasonpassFormOrigin"}) {
    Open(EPOPUP_TYPE::PopupPackageShop);
    EXPECT_TRUE(Find(page));
    Stack().CloseAllPopupBox();
    Pass();
    Tables().SeasonpassInfo.Find(&SeasonpassInfoScript::subEventID, 2)->formType = SeasonPassFormType::Default;
  }
}

TEST_F(ShopScreens, APackageOpensWhatItAddsAndEachStepAsItIsReached) {
  constexpr int Story = 93;
  Open(EPOPUP_TYPE::PopupPackageShop);
  popup->GetAllInChildren<Toggle>().at(3)->Click();
  Pass();
  EXPECT_TRUE(Find("lockObj_pri"));
  Managers::Server().Send(BuyShopItemReq(MarketType::None, Story));
  ASSERT_TRUE(Happens([&] { return !Find("lockObj_pri"); }));
  // The reward window takes over popup, so the page is remembered and put back once the rewards
  // are closed.
  auto page = popup;
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGetReward));
  Stack().ClosePopupBox(EPOPUP_TYPE::PopupGetReward);
  popup = page;
  Pass();
  // The progress below is set on the client only. The test therefore looks for the request to
  // claim and not for a reward, which would depend on the server's own record.
  bool claims = false;
  auto listening =
      world.server.game.asked.Subscribe([&](auto& name, auto&) { claims |= name == "ClearMissionListReq"; });
  ZKUserInfo::my.gameProgressInfo->completeStoryUID = 101'010'200;  // of the first step
  ZKUserInfo::my.OnChangeResult.Fire();
  // A tap at the place of the reward, as with a finger, where a click would need a button.
  Pointers::Tap(*Find("normalReward"));
  EXPECT_TRUE(Happens([&] { return claims; }));
  listening.End();
}

// The progress arrives while another tab is shown. The page chosen afterwards gets no further
// event and must read the state when it is filled.
TEST_F(ShopScreens, APackageShowsWhatWasReachedBeforeItsTabWasChosen) {
  Open(EPOPUP_TYPE::PopupPackageShop);
  ZKUserInfo::my.gameProgressInfo->completeStoryUID = 101'010'200;
  ZKUserInfo::my.OnChangeResult.Fire();
  Pass();
  popup->GetAllInChildren<Toggle>().at(3)->Click();
  Pass();
  EXPECT_TRUE(Find("completeObj_norm"));
}

TEST_F(ShopScreens, ATabTellsOfItsOwnCurrencyAndAMembershipThatIsNotSoldHasNone) {
  OpenShop(ShopType::ContentShop, ShopSubTab::GuildCoinInGameGoods);
  auto held = popup->GetAllInChildren<UserResourceInfoUI>();
  ASSERT_EQ(held.size(), 1u);
  EXPECT_EQ(held[0]->itemType, Extension::ToID(ItemCoinType::GuildCoin));
  Stack().CloseAllPopupBox();

  // Only the number of toggles is used after closing, never the pointers, whose objects may be
  // gone by then.
  auto tabs = [&] {
    OpenShop(ShopType::MonthlyMembership, {});
    auto seen = popup->GetAllInChildren<Toggle>();
    Stack().CloseAllPopupBox();
    return seen.size();
  };
  // Compared as a difference, so the test doesn't depend on how many memberships the sample world
  // sells.
  auto all = tabs();
  auto& sold = ZKUserInfo::my.shopData->dicShopInfo;
  for (auto& [uid, goods] : sold)
    if (goods->subTab == int(ShopSubTab::MembershipDaskoGoods)) goods->shopType = ShopType::InGame;
  EXPECT_EQ(tabs(), all - 1);
}

TEST_F(ShopScreens, GoodsOfADayAreOpenAgainInTheMorningWhileTheShopIsSeen) {
  constexpr int Gift = 46;
  OpenShop(ShopType::Package, ShopSubTab::DailyRoutinePackageGoods);
  // Looks up the cell at each call, since the list may have been filled anew by an answer.
  auto open = [&] { return bool(popup->GetAllInChildren<BaseProduct>().at(0)->purchaseBtn->interactable); };
  ASSERT_TRUE(open());
  Managers::Server().Send(BuyShopItemReq(MarketType::None, Gift));
  ASSERT_TRUE(Happens([&] { return !open(); }));
  // With the gift taken, nothing is left to call attention to. The mark must return with the new
  // day, together with the button.
  EXPECT_FALSE(Find("listMainTab/alarm"));
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(1));
  Managers::Server().Send(GetShopInfoReq(MarketType::None));  // as the field does each day
  EXPECT_TRUE(Happens(open));
  EXPECT_TRUE(Find("listMainTab/alarm"));
}

// The answer fills the list again although nothing in it has changed, and that must not throw the
// player back to the top.
TEST_F(ShopScreens, ThePlayerKeepsHisPlaceAmongTheGoodsWhenTheyComeAnew) {
  OpenShop(ShopType::Normal, ShopSubTab::MaterialNormalGoods);
  auto& list = *Part<ScrollView>("scrollView").content;
  list.SetAnchoredPosition({0, 200});
  Pass();
  auto asked = Managers::Server().Ask(GetShopInfoReq(MarketType::None));
  // Waits for the answer itself, as there is no visible change to wait for. The pass after it
  // gives the list time to be laid out.
  ASSERT_TRUE(Happens([&] { return asked.Over(); }));
  Pass();
  EXPECT_EQ(list.AnchoredPosition().y, 200);
}

// Filling the page again must replace its lines. If they were added to the old ones, the number
// would grow with each answer.
TEST_F(ShopScreens, AMembershipTellsOfEachBonusOnceAlsoWhenTheGoodsComeAnew) {
  OpenShop(ShopType::MonthlyMembership, ShopSubTab::MembershipDaskoGoods);
  auto bonuses = [&] { return popup->GetAllInChildren<MonthlyMembershipBuffDesc>().size(); };
  auto before = bonuses();
  auto asked = Managers::Server().Ask(GetShopInfoReq(MarketType::None));
  ASSERT_TRUE(Happens([&] { return asked.Over(); }));
  EXPECT_EQ(bonuses(), before);
}

TEST_F(ShopScreens, OffersOfAWeekAreThereAgainInTheNextOneWhileTheShopIsSeen) {
  OpenShop(ShopType::Package, ShopSubTab::EventPackageGoods);
  auto offers = Goods();
  // Without this, an empty list before and after would count as a success.
  ASSERT_FALSE(offers.empty());
  // One second past the end, so that the old week is over beyond doubt and not just at its limit.
  Clock::SetUtc(ZKUserInfo::GetSeasonData(SeasonType::Week)->endTime + TimeSpan::Seconds(1));
  auto asked = Managers::Server().Ask(GetShopInfoReq(MarketType::None));  // as the field does each day
  ASSERT_TRUE(Happens([&] { return asked.Over(); }));
  EXPECT_EQ(Goods(), offers);
}
