// The summer event, against the sample world's server.
#include "core/missions.hpp"
#include "core/sound_manager.hpp"
#include "guest.hpp"
#include "model/popups/events.hpp"
#include "screens/summer/stamp_board.hpp"
#include "state/change_set.hpp"
#include "state/events/events.hpp"
#include "state/events/time_events.hpp"
#include "state/items/items.hpp"
#include "state/minigames/summer_event.hpp"
#include "state/shop/shop.hpp"
#include "ui/popup/popup_base.hpp"

using namespace Defines;

namespace {

// Clicks through the summer event's windows and checks the client's state once the sample server
// has answered. The fixture prepares the player, the clock and the hub, and the tests then follow
// the stamps, the talk, the shop and the dungeon. Control passes through `popup`, the window that
// clicks and searches work on: Sees moves it to the window it has found, so a test keeps the old
// value and puts it back when it returns to the window below. Items and missions that a test hands
// out itself have to reach both the server's player and ZKUserInfo.
constexpr std::int64_t Shell = 1'013'141, Crystal = 12'002'000, Album = 41'001'000, PaidCrystal = 12'001'000;

struct Summer : Guest {
  sample::Player& Player() { return *world.server.game.players.Find(ZKUserInfo::my.accountInfo->AccountID); }
  // The same change set is filled and completed on the server's player and then applied to the
  // client, so both sides agree on the count without a request being sent.
  void Give(std::int64_t item, int count) {
    ResultData changes;
    Player().Gain(changes, item, count);
    Player().Complete(changes);
    ZKUserInfo::SetResultData(changes);
  }
  static std::int64_t Held(std::int64_t item) { return ZKUserInfo::GetResourceValue(item); }
  static Ref<UserEventStampData> Stamps() { return ZKUserInfo::GetEventStampData(1); }

  void OpenHub() {                            // after its movie
    ZKUserInfo::ShowEventPopup(ZKUserInfo::GetUserTimeEvent(TimeEventType::SummerEvent));
    // A failed ASSERT leaves only this helper and not the test that called it, so the tests check
    // again for the window they need next.
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupMovie));
    EXPECT_TRUE(Managers::Sound().IsBgmMuted(Define::Sound::Bgm));
    Click("skipBtn");
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupSummerEvent));
    ASSERT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupMovie); }));
    EXPECT_FALSE(Managers::Sound().IsBgmMuted(Define::Sound::Bgm));
    Pass(1);
  }
  // The jump counts from the clock's present time, so calls add up. The request after it lets the
  // client hear from the server under the new date, and the pause leaves time for the answer.
  void Days(int days) {
    Clock::SetUtc(Clock::Utc() + TimeSpan::Days(days));
    Managers::Server().Send(GetSeasonDataReq());
    Pass(1);
  }
  bool Won() {                                // what was won is shown, and put away
    // Sees moves `popup` to the reward, so the caller's window is kept and put back before the
    // wait for the reward to close. The caller can go on clicking where it was.
    auto before = popup;
    if (!Sees(EPOPUP_TYPE::PopupGetReward)) return false;
    Pass(2);
    Click("OkBtn");
    popup = before;
    return Happens([] { return !IsOpen(EPOPUP_TYPE::PopupGetReward); });
  }
};

}  // namespace

TEST_F(Summer, EachDayHasAStampAfterItsMissionAndMissedOnesArePaid) {
  OpenHub();
  auto hub = popup;
  Click("btnStamp");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupSummerEventStampRally));
  EXPECT_EQ(Find("attendanceBtn"), nullptr);
  Click("missionBtn");                                       // tells what is missing
  // The client and the server keep their own lists of cleared missions, and both have to know of
  // this one. The board is then closed and opened again from the hub, so that it is built with the
  // mission done.
  Managers::Mission().AddClearMissionID(1951);
  Player().data->clearedMissionIDs.push_back(1951);
  popup->Get<PopupBase>()->PressBackButton();
  Pass(1);
  popup = hub;
  Click("btnStamp");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupSummerEventStampRally));
  Click("attendanceBtn");
  ASSERT_TRUE(Won());
  EXPECT_EQ(Stamps()->rewardIndex, 1);
  Click("attendanceBtn");                                    // today's is taken
  Pass(1);
  EXPECT_EQ(Stamps()->rewardIndex, 1);
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupGetReward));
}

TEST_F(Summer, TheAlbumPaysForTheDaysBeforeToo) {
  Days(5);                                                   // the sixth day: five were missed
  ASSERT_EQ(Stamps()->dayIndex, 6);
  Give(Crystal, 250);
  Give(PaidCrystal, 300);
  auto stamps = New<PBSummerEventStampRally>();
  stamps->stampID = 1;
  stamps->timeEvent = ZKUserInfo::GetUserTimeEvent(TimeEventType::SummerEvent);
  Open(EPOPUP_TYPE::PopupSummerEventStampRally, stamps);
  auto& board = *popup->GetInChildren<SummerEventStampRallyScrollView>();
  // The fourth day has two items at first. Without premium indexes, and shown again, it has one,
  // so the other belongs to the album.
  EXPECT_EQ(board.GetItemsByDay(4).size(), 2u);
  board.SetPremiumIndexs({});
  board.Show(1);
  EXPECT_EQ(board.GetItemsByDay(4).size(), 1u);
  for (int day = 1; day <= 5; ++day) {
    Click("attendanceExtraBtn");
    auto rally = popup;
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupCostNo));
    Click("OkBtn");
    // This has to come before Won, which returns to the window it finds in `popup`. Otherwise that
    // would be the cost box, and the next round would look for its button there.
    popup = rally;
    ASSERT_TRUE(Won());
    EXPECT_EQ(Stamps()->rewardIndex, day);
  }
  Click("attendanceExtraBtn");                               // today's isn't a missed one
  Pass(1);
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupCostNo));
  // Read after the five paid days, so that only the album counts: from 1000 crystals, 1000 - 300 +
  // 100 leaves 800.
  auto before = Held(Crystal);
  Click("premiumBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupStampRallyPurchase));
  Click("purchaseBtn");
  ASSERT_TRUE(Happens([] { return Held(Album) == 1; }));
  EXPECT_EQ(Held(Crystal), before - 300 + 100);              // its price, and the reward of the fourth day
}

TEST_F(Summer, WhatIsBoughtOverTheBoardIsToldOnce) {
  constexpr int Crystals = 12;                               // for money, in the shop
  auto stamps = New<PBSummerEventStampRally>();
  stamps->stampID = 1;
  stamps->timeEvent = ZKUserInfo::GetUserTimeEvent(TimeEventType::SummerEvent);
  Open(EPOPUP_TYPE::PopupSummerEventStampRally, stamps);
  // Called directly, as if the purchase had ended while the board lies open. The reward is closed
  // once, and the second that follows would show another one.
  ZKUserInfo::my.shopData->OnPurchase(Crystals);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGetReward));
  Pass(2);
  Click("OkBtn");
  Pass(1);
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupGetReward));
}

TEST_F(Summer, ATalkBranchesAndPaysAtItsEnd) {
  auto talk = New<PBSummerEventSunbed>();
  talk->summerEventID = 1;
  Open(EPOPUP_TYPE::PopupSummerEventSunbed, talk);
  Pass(2);
  Click("dialogBtn");
  Pass(2);
  Click("dialogBtn");                                        // an answer is needed
  Pass(1);
  Click("selectTwoBtn/selectBtn");
  Pass(2);
  // These words follow the second answer, so the click on the dialogue before it has not chosen
  // anything.
  EXPECT_EQ(Words("dialogueText"), "You build the wall, then. The towers are mine.");
  Click("dialogBtn");
  Pass(2);
  Click("dialogBtn");
  ASSERT_TRUE(Won());
  EXPECT_EQ(Held(Shell), 30);
  ASSERT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupSummerEventSunbed); }));
  Open(EPOPUP_TYPE::PopupSummerEventSunbed, talk);           // again, for nothing
  Pass(1);
  Click("skipBtn");
  Pass(1);
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupSummerEventSunbed));
  EXPECT_EQ(Held(Shell), 30);

  // The row is changed in the loaded table before the talk opens. With -1 as its next index
  // nothing follows the first answer, so choosing it closes the window.
  Tables().SummerEventDialogue.Find(&SummerEventDialogueScript::isButton, true)->nextIndex = -1;
  Open(EPOPUP_TYPE::PopupSummerEventSunbed, talk);           // an answer can be the last word, too
  Pass(2);
  Click("dialogBtn");
  Pass(2);
  Click("selectOneBtn/selectBtn");
  Pass(1);
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupSummerEventSunbed));
}

TEST_F(Summer, TheShopOpensWeekByWeek) {
  Give(Shell, 100);
  OpenHub();
  Click("btnShop");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupSummerShop));
  Click("productOrigin");
  auto shop = popup;
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupShopSliderPurchase));
  Click("plusBtn");
  Click("buyBtn");
  // 100 shells were given and 60 are left, so this purchase took 40, after plusBtn had raised the
  // amount.
  ASSERT_TRUE(Happens([] { return Held(Shell) == 60; }));
  popup = shop;
  ASSERT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupShopSliderPurchase); }));
  std::vector<Toggle*> weeks = popup->GetAllInChildren<Toggle>();
  ASSERT_EQ(weeks.size(), 2u);
  weeks[1]->Click();
  Pass();
  Click("productOrigin");
  Pass(1);
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupShopSliderPurchase));
  constexpr int OfTheSecondWeek = 1305;
  // The screen has offered no purchase, so the request goes straight to the server, which has to
  // refuse it by itself.
  auto early = Managers::Server().Ask(BuyShopItemReq(MarketType::AOS, OfTheSecondWeek));
  ASSERT_TRUE(Happens([&] { return early.Over(); }));
  EXPECT_EQ(early.Result().error, Errors::E_BuyShopItem_CheckOpenShop);
}

TEST_F(Summer, TheRecordOfTheDungeonEndsWithItsWeek) {
  OpenHub();
  // Set before the window opens, so that it starts with a record. After the week has passed the
  // mark for an empty record has to appear in the same open window.
  ZKUserInfo::GetSummerEventDungeonInfo(1)->weeklyBestClearWave = 3;
  Click("btnDungeon");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupSummerEventDungeonEntrance));
  EXPECT_FALSE(Find("emptyBestWave"));
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(7));
  EXPECT_TRUE(Happens([&] { return Find("emptyBestWave"); }));
}

TEST_F(Summer, ANewDayBringsItsTalkWhateverIsAskedFirst) {
  auto talks = [] { return ZKUserInfo::GetSummerEventCommuntyData(1)->dayIndex; };
  auto before = talks();
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(1));
  // This is not the season request that Days sends. The talk's day still has to move on by one,
  // and `talks` reads it anew at each look.
  Managers::Server().Send(StartSummerEventDungeonReq(1));
  EXPECT_TRUE(Happens([&] { return talks() == before + 1; }));
}
