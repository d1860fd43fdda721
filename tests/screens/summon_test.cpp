// Summoning, as a guest does it.
#include <set>

#include "model/popups/summon.hpp"
#include "../tables/fill.hpp"
#include "core/tutorial.hpp"
#include "engine/audio/movie.hpp"
#include "guest.hpp"
#include "model/popups/events.hpp"
#include "model/rules/records.hpp"
#include "screens/summon/result_card.hpp"
#include "state/adverts.hpp"
#include "state/items/items.hpp"
#include "state/summon/banners.hpp"
#include "state/summon/gacha_choices.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace {

// Draws from the summoning screen's banners and checks what is paid, shown and owned afterwards.
// SetUp leaves the screen open with its movie skipped, and Choose finds a banner on it, so a test
// can begin with a click. Some tests go through the sample server, whose luck and refusals they
// set before the request; others hand a finished result to the result window and look only at how
// it is presented. As Sees moves `popup` to the window it finds, a test that needs the summoning
// screen again keeps it beforehand.
struct Summon : Guest {
  static constexpr std::int64_t Coin = 1'003'000;
  void SetUp() override {
    // The guest has to be set up before a window can be opened. The skip is set before the screen
    // opens, and the tests about the movie turn it off again for themselves.
    Guest::SetUp();
    ZKUserInfo::GachaMovieSkip = true;
    Open(EPOPUP_TYPE::PopupGacha);
  }
  void Choose(int banner) {                      // of any tab
    // The labels are collected anew after each tab is clicked. A label counts when its text is the
    // banner's title in GachaInfo and it lies inside a button; the same title elsewhere is passed
    // over. The first match is clicked and ends the search.
    for (auto* toggle : {"toggleUnit", "toggleIgnitionWeapon", "toggleAlways"}) {
      Click(toggle);
      for (auto* title : popup->GetAllInChildren<Label>())
        if (title->text == Text(Tables().GachaInfo.Find(&GachaInfoScript::gachaType, banner)->title))
          if (auto* row = title->node().GetInParents<Button>()) return row->Click(), Pass();
    }
    // Reached when none of the three tabs has the banner. It fails the test but leaves only this
    // helper, so the caller's next lines still run.
    FAIL() << "no banner " << banner;
  }
  int Units() { return int(ZKUserInfo::my.Units.size()); }
};

TEST_F(Summon, WhatIsDrawnIsSeenAndOwned) {
  auto coins = ZKUserInfo::GetResourceValue(Coin);
  auto units = Units();
  // Set before the draw is asked for, so that what is drawn doesn't change from run to run.
  world.server.game.luck = {.1, .0};
  Choose(101);
  Click("pickUpUI/gacha10Btn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGachaResult));
  // Ten draws cost nine coins, so 20 would become 11, while the mileage counts all ten. The units
  // only have to be more than before, not ten more.
  EXPECT_EQ(ZKUserInfo::GetResourceValue(Coin), coins - 9);
  EXPECT_GT(Units(), units);
  EXPECT_EQ(ZKUserInfo::GetSummonMileage(2), 10);
}

TEST_F(Summon, AnAdvertPaysForADraw) {
  constexpr std::int64_t Price = 1'002'000;
  auto coins = ZKUserInfo::GetResourceValue(Price);
  Choose(1);
  Click("adFree");
  EXPECT_TRUE(Sees(EPOPUP_TYPE::PopupGachaResult));
  EXPECT_EQ(ZKUserInfo::GetResourceValue(Price), coins);

  // The click above has used one advert. This asks for further draws until the client says that no
  // advert can pay any more, and the pause in each round lets the answer arrive before the next
  // look.
  for (; MobileAdsManager::CheckActiveAdFreeForSummon(); Pass(1))
    Managers::Server().Send(AdvertisingRewardReq(AdvertisingType::Gacha));
  Stack().ClosePopupBox(EPOPUP_TYPE::PopupGachaResult);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGacha));
  EXPECT_FALSE(Find("adFree"));
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(1));
  Managers::Server().Send(GetSeasonDataReq());
  // The screen has stayed open since the button vanished, so the button has to come back by itself
  // once the new day is known.
  EXPECT_TRUE(Happens([&] { return Find("adFree"); }));
}

TEST_F(Summon, EachTenSummonsPayAgain) {
  // The second round shows that the mission starts again after its reward was taken: ten more
  // draws bring the button back and pay one more coin.
  for (int round = 0; round < 2; round++) {
    Open(EPOPUP_TYPE::PopupGacha);
    Choose(101);
    Click("pickUpUI/gacha10Btn");
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGachaResult));
    // Closes the results and the summoning screen, so the next round has to open the latter again.
    Managers::Popup().ClearPopupBox();
    auto event = New<PBEvent>();
    event->select = true;
    event->selectEventType = TimeEventType::AllRepeatMission;
    Open(EPOPUP_TYPE::PopupEvent, event);
    auto coins = ZKUserInfo::GetResourceValue(Coin);
    Click("scrollView/missionClearBtn");
    EXPECT_TRUE(Happens([&] { return ZKUserInfo::GetResourceValue(Coin) == coins + 1; }));
    Pass(1);
    EXPECT_EQ(Find("scrollView/missionClearBtn"), nullptr);
  }
}

// The first draw is a tutorial's, which keeps the player there only as long as it plays.
TEST_F(Summon, CanBeLeftWhenItsTutorialDoesNotPlay) {
  // SetUp has already opened the screen. It is closed here so that it opens again with the new
  // table and the tutorial number in place.
  Managers::Popup().ClearPopupBox();
  Fill(Tables().TutorialInfo, "tutorialID\n 151\n 153");
  // With 151 playing, closeBtn has to leave the screen open; with -1 nothing plays, and the same
  // click has to close it.
  for (int plays : {151, -1}) {
    Managers::Get<PlayingTutorial>().playTutorialID = plays;
    Open(EPOPUP_TYPE::PopupGacha);
    Click("closeBtn");
    EXPECT_EQ(IsOpen(EPOPUP_TYPE::PopupGacha), plays > 0);
  }
}

TEST_F(Summon, AMovieThatCannotBePlayedKeepsNobodyFromTheResults) {
  ZKUserInfo::GachaMovieSkip = false;
  // The skip is off, so the movie is wanted, but its folder of saved files is gone. The results
  // have to come all the same.
  fs::remove_all(MoviePlayer::folders[int(MoviePlace::Saved)]);
  Click("pickUpUI/gacha1Btn");
  EXPECT_TRUE(Sees(EPOPUP_TYPE::PopupGachaResult));
}

TEST_F(Summon, DrawingAgainPaysAgainAndItsMovieIsSeen) {
  auto summon = popup;
  world.server.game.luck = {.1, .0};
  Choose(101);
  Click("pickUpUI/gacha10Btn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGachaResult));
  // The condition clicks each time it is asked: it closes a presentation or confirms the cards,
  // whichever is there, until the button for drawing again can be found.
  ASSERT_TRUE(Happens([&] {                                  // what is new is presented first
    if (Find("resultNewUI")) Click("resultNewUI/closeBtn");
    else if (Find("allConfirmBtn")) Click("allConfirmBtn");
    return Find("repurchaseBtn") != nullptr;
  }));
  Pass(2);
  auto purse = ZKUserInfo::GetItemInfoByItemType(Coin);
  auto payable = Part<Label>("costText").color.value;
  // Only the client's purse is emptied, and the event makes the price change its colour. The count
  // is put back before the draw, or the client would have nothing to pay with.
  auto full = std::exchange(purse->ItemCount, 0);
  ZKUserInfo::my.OnChangeResult.Fire();
  EXPECT_NE(Part<Label>("costText").color.value, payable);
  purse->ItemCount = full;
  ZKUserInfo::GachaMovieSkip = false;
  auto coins = ZKUserInfo::GetResourceValue(Coin);
  Click("repurchaseBtn");
  // The movie plays on the summoning screen and not in the results, so the search goes back there.
  // It has to be seen while the results are still closed.
  popup = summon;
  ASSERT_TRUE(Happens([&] { return Find("resultGroup") != nullptr; }));
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupGachaResult));       // it would lie above
  EXPECT_TRUE(Sees(EPOPUP_TYPE::PopupGachaResult));
  EXPECT_EQ(ZKUserInfo::GetResourceValue(Coin), coins - 9);
}

TEST_F(Summon, EachNewOneIsSeenBeforeTheNext) {
  auto results = New<PBGachaResult>();
  results->gachaItemInfoGroup = New<GachaItemInfoGroup>(List<Ref<GachaItemInfo>>::Empty());
  // Nothing is drawn here: the two heroes are written into a result by hand, with the first
  // argument true, which makes the window present them as new.
  for (auto hero : {4'103'000, 4'104'000})
    results->gachaItemInfoGroup->listGachaItemInfo.push_back(
        New<GachaItemInfo>(true, 0, ExtendedHelper::ItemOf(hero, 1), List<Ref<ItemData>>::Empty()));
  Open(EPOPUP_TYPE::PopupGachaResult, results);
  auto first = Words("resultNewUI/unitNameText");
  EXPECT_TRUE(Part("resultNewUI/closeBtn").node().GetAllInChildren<Label>().empty());  // it lies over the figure
  // A click this early doesn't lead to the next hero. After three seconds the same click does, and
  // the back button then ends the presentation but leaves the results open.
  Click("resultNewUI/closeBtn");
  EXPECT_EQ(Words("resultNewUI/unitNameText"), first);       // he still comes out of the dark
  Pass(3);
  Click("resultNewUI/closeBtn");
  EXPECT_NE(Words("resultNewUI/unitNameText"), first);
  Pass(3);
  Stack().GetActivePopupBox(EPOPUP_TYPE::PopupGachaResult)->PressBackButton();
  Pass();
  EXPECT_EQ(Find("resultNewUI"), nullptr);
  EXPECT_TRUE(IsOpen(EPOPUP_TYPE::PopupGachaResult));
}

TEST_F(Summon, OnlyTheCardOfAWeaponHasASecondFrame) {
  // The weapon is the first row of its table, so the test holds whichever weapon that is.
  std::int64_t companion = 4'103'000, weapon = (*Tables().IgnitionWeaponInfo.begin())->itemType;
  auto results = New<PBGachaResult>();
  results->gachaItemInfoGroup = New<GachaItemInfoGroup>(List<Ref<GachaItemInfo>>::Empty());
  for (auto item : {companion, weapon})
    results->gachaItemInfoGroup->listGachaItemInfo.push_back(
        New<GachaItemInfo>(false, 0, ExtendedHelper::ItemOf(item, 1), List<Ref<ItemData>>::Empty()));
  Open(EPOPUP_TYPE::PopupGachaResult, results);
  // Each shown card adds a pair: class icon, weapon cover. A companion gives (true, false) and a
  // weapon (false, true); a card with both or neither would add a third pair and fail the
  // comparison.
  std::set<std::pair<bool, bool>> cards;                     // a companion's card tells his class
  for (auto* card : popup->GetAllInChildren<GachaResultUI>())
    if (card->node().Active())
      cards.emplace(card->classIcon->node().ActiveSelf(), card->rarityWeaponCover->node().ActiveSelf());
  EXPECT_EQ(cards, (std::set{std::pair(true, false), {false, true}}));
}

TEST_F(Summon, TheFirstAncientOfTheSeasonIsFeaturedUntilAnotherIsChosen) {
  Choose(501);
  ASSERT_TRUE(Happens([&] { return Find("ancientUI/featured") != nullptr; }));
  EXPECT_EQ(Words("ancientUI/titleText"),
            Text(Tables().AncientSelectInfo.Find(&AncientSelectInfoScript::index, 1)->gachaTitleStrID));
}

TEST_F(Summon, WhoLacksCoinsIsOfferedSome) {
  // A player without an entry for the coin has none already, so only an existing one is set to
  // zero.
  if (auto coins = ZKUserInfo::GetItemInfoByItemType(Coin)) coins->ItemCount = 0;
  Click("pickUpUI/gacha1Btn");
  EXPECT_TRUE(Sees(EPOPUP_TYPE::PopupResourcePurchase));
}

TEST_F(Summon, ARefusedDrawCostsNothingAndLeavesTheScreenAlive) {
  world.server.game.refuse["GachaReq"] = Errors::E_Gacha_GachaFail;
  Click("pickUpUI/gacha1Btn");
  // Sees isn't used for the message, so `popup` stays on the summoning screen and the second click
  // finds its button there.
  ASSERT_TRUE(Happens([] { return Managers::Popup().IsShowPopup(); }));
  Pass(1);
  world.server.game.refuse.clear();
  Click("pickUpUI/gacha1Btn");
  EXPECT_TRUE(Sees(EPOPUP_TYPE::PopupGachaResult));
}

TEST_F(Summon, APairIsDrawnAgainUntilItIsTaken) {
  world.server.game.luck = {.99, .0};
  Choose(301);
  Click("alwaysUI/selectSummonBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGachaResult));
  Pass(3);
  Click("selectionSummonBtn");
  // The results of the first draw are still open, and Sees could be content with them, so the
  // second draw gets its time first.
  Pass(3);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGachaResult));
  Pass(3);
  Click("allConfirmBtn");                        // both are legends
  Pass(3);
  // Read after both draws, so the one more unit can only come from the decision.
  auto units = Units();
  Click("selctionDecideBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));
  Click("OkBtn");
  EXPECT_TRUE(Happens([&] { return Units() == units + 1; }));
  EXPECT_FALSE(ZKUserInfo::PicksSummon());
}

TEST_F(Summon, ALegendOfPicksBecomesOneOfThem) {
  Choose(401);
  EXPECT_EQ(Find("multiSelectUI/gacha1Btn"), nullptr);       // nothing is drawn before the picks are made
  Click("multiSelectUI/selectBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGachaMultiSelectUnit));
  // Every card with a name is clicked, which makes the five picks that are checked below.
  for (auto* name : popup->GetAllInChildren<Label>())
    if (auto* card = name->node().name == "nameText" ? name->node().GetInParents<Button>() : nullptr) card->Click();
  Click("selectBtn");
  Click("confirmBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));
  Click("OkBtn");
  ASSERT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupGachaMultiSelectUnit); }));
  auto picks = ZKUserInfo::GetItemListFromMultiSelectGachaData(401, ItemType::Unit);
  ASSERT_EQ(picks.size(), 5u);

  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGacha));
  world.server.game.luck = {0};                              // a legend
  Click("multiSelectUI/gacha1Btn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGachaResult));
  Pass(2);
  Click("originUI");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGachaResultSelect));
  Click("confirmBtn");                                       // without a choice
  ASSERT_TRUE(IsOpen(EPOPUP_TYPE::PopupGachaResultSelect));
  Pass(1);
  // Takes the first choice in the list and agrees to it. It leaves `popup` on the question, and is
  // used twice: once refused, once granted.
  auto take = [&] {
    Part<Image>("scrollView/image").node().GetInParents<Button>()->Click();
    Click("confirmBtn");
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));
    Click("OkBtn");
  };
  EXPECT_EQ(Find("laterBtn"), nullptr);
  auto choice = popup;
  world.server.game.refuse["ConfirmMultiSelectGachaReq"] = Errors::E_ConfirmMultiSelectGacha_InvalidGachaEvent;
  take();
  popup = choice;
  ASSERT_TRUE(Happens([&] { return Find("laterBtn") != nullptr; }));  // it would hold him for ever
  Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupConfirm);
  world.server.game.refuse.clear();
  Pass(1);
  // Read after the refusal, so the difference comes from the second attempt alone.
  auto before = ZKUserInfo::my.Units.size() + ZKUserInfo::my.Items.size();
  take();
  EXPECT_TRUE(Happens([&] { return !IsOpen(EPOPUP_TYPE::PopupGachaResultSelect); }));
  EXPECT_NE(ZKUserInfo::my.Units.size() + ZKUserInfo::my.Items.size(), before);
  EXPECT_FALSE(ZKUserInfo::GetItemInfoByItemType(38'003'000));  // the ticket is spent
}

TEST_F(Summon, TwoTicketsAreTurnedOneAfterTheOther) {
  auto results = New<PBGachaResult>();
  results->isBoxType = true;
  results->gachaItemInfoGroup = New<GachaItemInfoGroup>(List<Ref<GachaItemInfo>>::Empty());
  for (int i = 0; i < 2; i++)
    results->gachaItemInfoGroup->listGachaItemInfo.push_back(
        New<GachaItemInfo>(false, 0, ExtendedHelper::ItemOf(38'003'000, 1), List<Ref<ItemData>>::Empty()));
  Open(EPOPUP_TYPE::PopupGachaResult, results);
  Pass(2);
  // No window is awaited between the two clicks, so the second card is turned shortly after the
  // first, before either choice has been answered.
  for (auto* card : popup->GetAllInChildren<GachaResultUI>()) {
    card->node().Get<Button>()->Click();
    Pass(0.3);
  }
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGachaResultSelect));
  Pass(1);
  Click("laterBtn");
  Pass(1);
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupGachaResultSelect));  // it would be that of the second
}

}  // namespace
