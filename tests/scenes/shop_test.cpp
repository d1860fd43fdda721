// Buying, from the click to the reward.
#include "../world.hpp"
#include "model/lists.hpp"
#include "model/popups/shop.hpp"
#include "net/game/game_server_manager.hpp"
#include "scenes/auth/guest_entry.hpp"
#include "state/items/items.hpp"
#include "state/shop/purchasing.hpp"
#include "state/shop/shop.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "ui/popup/popup_stack.hpp"

namespace {

using Define::EPOPUP_TYPE;
constexpr std::int64_t Gems = 12'001'000;

// The whole game runs against the sample server and its store. Enter stands apart from the
// constructor because a test that restarts the game has to go through it again.
struct ShopVisit : testing::Test {
  World world;
  sample::GameHub& game = world.server.game;

  ShopVisit() { Enter(); }
  void Enter() {
    world.application->Boot();
    Start(EnterAsGuest());
    EXPECT_TRUE(
        Happens([] { return Managers::Purchasing().IsInitialized() && Managers::GameServer().IsConnectGameServer(); }));
    EXPECT_TRUE(Reaches("AFKTrainingScene"));
  }
  static ShopData& Shop() { return *ZKUserInfo::my.shopData; }
  // The server's own record of the player. ZKUserInfo is the game's copy, so the tests can compare
  // what was delivered with what has arrived.
  sample::Player& Player() { return *world.server.players.Find(ZKUserInfo::GetAccountID()); }
  static bool Shows(EPOPUP_TYPE type) { return Happens([=] { return Managers::Popup().IsPopupActive(type); }); }
  static bool Waits() {                      // the sign that an answer is awaited covers the screen
    return Managers::Get<PopupStack>().PopupCanvas().node().Child("wait")->ActiveSelf();
  }
};

}  // namespace

TEST_F(ShopVisit, MoneyBuysWhatTheServerConfirms) {
  EXPECT_EQ(Managers::Purchasing().GetProductLocalizedPriceString(11), "$ 2.99");
  auto before = ZKUserInfo::GetResourceValue(Gems);
  Shop().OnPurchase(11);
  Shop().OnPurchase(11);                     // pressed twice
  ASSERT_TRUE(Happens([&] { return ZKUserInfo::GetResourceValue(Gems) == before + 300; }));
  // The sum alone could match for a moment between two deliveries; the count shows that the second
  // press bought nothing.
  EXPECT_EQ(Shop().CalcCurrentBuyCount(11), 1);
  EXPECT_TRUE(Shows(EPOPUP_TYPE::PopupGetReward));
  EXPECT_TRUE(Happens([&] { return Player().orders.empty(); }));  // the store has been told
}

TEST_F(ShopVisit, ACompanionWhoWasPaidForIsIntroduced) {
  constexpr int Package = 34, Companion = 104;
  // The package has to be offered by the server before it can be bought.
  Managers::Server().Send(OpenPopupshopReq({Package}));
  ASSERT_TRUE(Happens([] { return Shop().GetFirstPaymentPopupShopData() != nullptr; }));
  Shop().OnPurchase(Package);
  // The window need not be open yet, only be among those that are shown or waiting.
  EXPECT_TRUE(Happens([] {
    return ZKUserInfo::CheckOwnUnit(Companion) && Managers::Popup().CheckContainPopup(EPOPUP_TYPE::PopupGetNewUnit);
  }));
}

TEST_F(ShopVisit, WhatTheStoreOrTheServerRefusesBringsNothing) {
  auto before = ZKUserInfo::GetResourceValue(Gems);
  // The store refuses by its own name for the product, the shop buys by number. This refusal comes
  // from the store, the one for 32 from the server, and each has its own window.
  world.server.store.refuse["gems_300"] = PurchaseFailureReason::UserCancelled;
  Shop().OnPurchase(11);
  EXPECT_TRUE(Shows(EPOPUP_TYPE::PopupPush));
  Shop().OnPurchase(32);                     // was never opened for this player
  EXPECT_TRUE(Shows(EPOPUP_TYPE::PopupConfirm));
  EXPECT_EQ(ZKUserInfo::GetResourceValue(Gems), before);
  EXPECT_TRUE(Player().orders.empty());
  // A sign left standing would cover the screen and lock the player out.
  EXPECT_FALSE(Waits());
}

TEST_F(ShopVisit, WhatTheStoreTookIsDeliveredThoughItsAnswerGotLost) {
  auto before = ZKUserInfo::GetResourceValue(Gems);
  // The store accepts the purchase, but the game doesn't hear of it and has to learn of the order
  // in another way.
  world.server.store.losesAnswers = true;
  Shop().OnPurchase(11);
  EXPECT_TRUE(Happens([&] { return ZKUserInfo::GetResourceValue(Gems) == before + 300; }));
  EXPECT_TRUE(Happens([&] { return Player().orders.empty(); }));
}

TEST_F(ShopVisit, APaidPurchaseSurvivesARestart) {
  auto before = ZKUserInfo::GetResourceValue(Gems);
  // The order is paid, but the request for its reward gets no answer, so it stays open on the
  // server.
  game.ignore = {"CashPurchaseRewardReq"};
  Shop().OnPurchase(11);
  ASSERT_TRUE(Happens([&] { return !Player().orders.empty(); }));
  // Time for the request to go out and be lost before the game is restarted.
  Loop::Frames(5);
  world.Restart();
  // The server must answer again before the player enters, as the reward is asked for anew on the
  // way in.
  game.ignore.clear();
  Enter();
  EXPECT_TRUE(Happens([&] { return ZKUserInfo::GetResourceValue(Gems) == before + 300; }));
  EXPECT_TRUE(Happens([&] { return Player().orders.empty(); }));
}

TEST_F(ShopVisit, WhoNeverReadOfWhatHeBoughtIsToldTheNextTime) {
  game.ignore = {"CashPurchaseRewardReq"};
  Shop().OnPurchase(11);
  ASSERT_TRUE(Happens([&] { return !Player().orders.empty(); }));
  Loop::Frames(5);
  Player().orders[0].delivered = true;       // only the answer got lost
  game.ignore.clear();
  ZKUserInfo::my.FirstMain = true;
  // Collects what is open at once, in place of a restart. The order is already marked as
  // delivered, so it is only told and then closed.
  Managers::Purchasing().CollectPaid();
  EXPECT_TRUE(Shows(EPOPUP_TYPE::PopupConfirm));
  EXPECT_TRUE(Player().orders.empty());
}

TEST_F(ShopVisit, ALevelUpBringsItsPackages) {
  ASSERT_TRUE(Happens([] {
    return !Managers::Scene().MoveScene() && Managers::Scene().CurrentSceneType() == Define::Scene::AFKTrainingScene;
  }));
  // A day of training is waiting, and taking its reward lifts the player to the level that brings
  // the packages.
  Player().data->afkTraningData->startTrade = Clock::Utc() - TimeSpan::Days(1);
  Managers::Server().Send(RewardAFKTraningReq(""));
  ASSERT_TRUE(Happens([] { return Shop().limitPopupShopDic.Find(31) && Shop().limitPopupShopDic.Find(21); }));
  EXPECT_FALSE(Shop().limitPopupShopDic.Find(32));  // the next step comes after the first was bought
  ASSERT_TRUE(Shows(EPOPUP_TYPE::PopupAFKTrainingReward));
  // Frames enough for the offer to come too early, if nothing held it back behind the reward.
  Loop::Frames(30);
  EXPECT_FALSE(Managers::Popup().CheckContainPopup(EPOPUP_TYPE::PopupLimitPackageShop));  // after what was earned
  Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupAFKTrainingReward);
  EXPECT_TRUE(Happens([] { return Managers::Popup().CheckContainPopup(EPOPUP_TYPE::PopupLimitPackageShop); }));
}

TEST_F(ShopVisit, APackageIsBoughtOnItsPageWhichThenGoes) {
  Managers::Server().Send(OpenPopupshopReq({31, 32}));
  ASSERT_TRUE(Shows(EPOPUP_TYPE::PopupLimitPackageShop));
  Loop::Frames(3);
  // Clicks the button directly, so the popup must be open already; the tests wait for it with
  // Shows first.
  auto press = [](EPOPUP_TYPE popup, const char* button) {
    Managers::Get<PopupStack>().GetActivePopupBox(popup)->node().Find(button)->Get<Button>()->Click();
  };
  auto* pages =
      Managers::Get<PopupStack>().GetActivePopupBox(EPOPUP_TYPE::PopupLimitPackageShop)->node().Find("mainContentObj");
  ASSERT_EQ(pages->ChildCount(), 3u);        // the original, and one for each package
  // Page 1 belongs to package 31 and page 2 to package 32, in the order in which they were opened.
  pages->ChildAt(1).Find("buy1Button")->Get<Button>()->Click();
  ASSERT_TRUE(Shows(EPOPUP_TYPE::PopupShopPurchase));
  Loop::Frames(3);
  press(EPOPUP_TYPE::PopupShopPurchase, "purchaseBtn");
  ASSERT_TRUE(Happens([] { return Shop().CalcCurrentBuyCount(31) == 1; }));
  EXPECT_TRUE(Happens([] { return !Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupShopPurchase); }));
  // Only the page of what was bought goes; the window stays for the other package.
  EXPECT_FALSE(pages->ChildAt(1).ActiveSelf());
  EXPECT_TRUE(pages->ChildAt(2).ActiveSelf());
  press(EPOPUP_TYPE::PopupLimitPackageShop, "closeBtn");

  auto late = New<PBLimitPackageShop>();     // an offer that has waited until nothing else was open
  // Package 31 is bought by now but still in the dictionary. A window that has nothing else to
  // offer must close by itself.
  late->popupShopDataWithPoint.push_back({0, *Shop().limitPopupShopDic.Find(31)});
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupLimitPackageShop, late);
  Loop::Frames(20);
  EXPECT_FALSE(Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupLimitPackageShop));
}
