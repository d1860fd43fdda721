// The minigames of events, against the sample world's server.
#include "guest.hpp"
#include "model/popups/events.hpp"
#include "model/popups/minigames.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/change_set.hpp"
#include "state/events/event_records.hpp"
#include "state/items/items.hpp"
#include "ui/popup/popup_base.hpp"

namespace {

// Plays the event games through their boxes and compares what is shown, what the client holds and
// how many requests were sent. Give puts items into the server's record and the client's alike,
// Play opens a game for event 1, and Won waits for the reward box and puts it away. The server's
// luck list fixes the draws, so that results can be stated exactly, while refuse and ignore make
// it turn a request down or leave it unanswered. Moving the clock 15 days on starts a new period
// of the events.
constexpr std::int64_t Capsule = 1'013'101, ClawCoin = 1'013'111, Dough = 1'013'121, Honey = 1'013'122,
                       Cookie = 1'013'123, GoodCookie = 1'013'124, GreatCookie = 1'013'125, VendingTicket = 1'013'131;

struct Minigames : Guest {
  // Both sides must be told: the server checks what is spent, and the boxes show what the client
  // holds. With one side left out, they would disagree on the amount.
  void Give(std::int64_t item, int count) {
    auto& player = *world.server.game.players.Find(ZKUserInfo::my.accountInfo->AccountID);
    ResultData changes;
    player.Gain(changes, item, count);
    player.Complete(changes);
    ZKUserInfo::SetResultData(changes);
  }
  void GiveAll() {
    for (auto item :
         {Capsule, ClawCoin, Dough, Cookie, VendingTicket, Extension::ToID(Defines::ItemTicketType::SeasonalEvent)})
      Give(item, 5);
  }
  void Play(EPOPUP_TYPE game) {
    auto event = New<PBEventSubID>();
    event->subID = 1;
    Open(game, event);
  }
  // What was won is shown, and put away.
  bool Won() {
    // Sees turns popup to the reward box. It is set back to the game, so that the clicks after Won
    // go to the game again.
    auto game = popup;
    if (!Sees(EPOPUP_TYPE::PopupGetReward)) return false;
    Pass(2);
    Click("OkBtn");
    popup = game;
    return Happens([] { return !IsOpen(EPOPUP_TYPE::PopupGetReward); });
  }
  // Counts the requests of one name that arrive while during runs; later ones are missed, so
  // during has to wait for what it sets off.
  int Asked(const std::string& request, std::function<void()> during) {
    int times = 0;
    auto counting = world.server.game.asked.Subscribe([&](auto& name, auto&) { times += name == request; });
    during();
    // The handler counts into a local, so it ends before the function returns.
    counting.End();
    return times;
  }
  static std::int64_t Held(std::int64_t item) { return ZKUserInfo::GetResourceValue(item); }
};

}  // namespace

TEST_F(Minigames, ACompleteLineOfTheBoardPaysOnceAndTheNextDrawWaitsForTheShow) {
  // A function, so that each check reads the record as it is then and not one taken before the
  // draws.
  auto mine = [] { return ZKUserInfo::GetEventBingo(1); };
  Give(Capsule, 6);
  world.server.game.luck = {0, 0, 0, 0, 0};                  // the lowest numbers that are closed
  Play(EPOPUP_TYPE::PopupEventBingo);
  // The first draw is refused. Once the message is closed and the refusal lifted, the button has
  // to work again.
  world.server.game.refuse["CallBigoNumberReq"] = Errors::E_CallBigoNumber_CheckUsedCountItem;
  Click("btnCapsuleNormal");
  Pass(2);
  Stack().ClosePopupBox(EPOPUP_TYPE::PopupConfirm);
  world.server.game.refuse.clear();
  auto gold = Held(1'001'000);
  for (int number = 1; number <= 5; ++number) {
    ASSERT_TRUE(Happens([&] { return Part("btnCapsuleNormal").IsInteractable(); }));
    Click("btnCapsuleNormal");
    ASSERT_TRUE(
        Happens([&] { return Find("efCapsuleOpen/btnClose") && Part("efCapsuleOpen/btnClose").IsInteractable(); }));
    // The next draw is barred as long as the opened capsule is shown.
    EXPECT_FALSE(Part("btnCapsuleNormal").IsInteractable());
    Click("efCapsuleOpen/btnClose");
  }
  ASSERT_TRUE(Won());
  // Numbers 1 to 5 set bits 0 to 4, and 1 + 2 + 4 + 8 + 16 = 31. The line pays its gold at once;
  // the reward for the count of lines is fetched by hand below.
  EXPECT_EQ(mine()->bingoData, 31);
  EXPECT_EQ(mine()->completeLine, 1);
  EXPECT_EQ(Held(1'001'000), gold + 50'000);
  Touch("lineCompleteRewardScrollView/reward01");
  ASSERT_TRUE(Won());
  EXPECT_EQ(mine()->rewardLine, 1);
}

TEST_F(Minigames, AFullBoardMakesRoomForTheNextOneAtNoCost) {
  auto mine = ZKUserInfo::GetEventBingo(1);
  auto& player = *world.server.game.players.Find(ZKUserInfo::my.accountInfo->AccountID);
  // All 25 fields are set, (1 << 25) - 1, on the server and on the client. Opening the game then
  // has to clear the board, though the player was given no capsule.
  player.All<EventBingoData>()[0]->bingoData = mine->bingoData = (1 << 25) - 1;
  Play(EPOPUP_TYPE::PopupEventBingo);
  EXPECT_TRUE(Happens([] { return ZKUserInfo::GetEventBingo(1)->bingoData == 0; }));
}

TEST_F(Minigames, AGameBeginsAnewWithItsEvent) {
  Give(Capsule, 1);
  Play(EPOPUP_TYPE::PopupEventBingo);
  Click("btnCapsuleNormal");
  ASSERT_TRUE(
      Happens([&] { return Find("efCapsuleOpen/btnClose") && Part("efCapsuleOpen/btnClose").IsInteractable(); }));
  Click("efCapsuleOpen/btnClose");
  ASSERT_TRUE(Happens([&] { return Part("btnReset").IsInteractable(); }));
  EXPECT_TRUE(Find("stampImg"));
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(15));
  // The clock alone tells the client nothing of the new period; it takes an answer from the
  // server.
  Managers::Server().Send(TicketTimeCheckReq());             // its answer tells of the new events
  Pass(3);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupEventBingo));
  EXPECT_FALSE(Find("stampImg"));
}

TEST_F(Minigames, WhatWasDrawnIsSeenBeforeAGameBeginsAnew) {
  Give(VendingTicket, 1);
  Play(EPOPUP_TYPE::PopupEventVendingMachine);
  Click("magicOneTimeBTN");
  // The draw is entered in the record before its prize has been shown. The period changes in
  // between, so the prize must still appear before the box goes away.
  ASSERT_TRUE(Happens([] { return ZKUserInfo::GetVendingMachinePlayData(1)->tab1Data != 0; }));
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(15));
  Managers::Server().Send(TicketTimeCheckReq());
  EXPECT_TRUE(Won());
  EXPECT_TRUE(Happens([this] { return !popup; }));
}

TEST_F(Minigames, TheTimeLeftIsThatOfThePresentPeriod) {
  for (auto [game, text] : {std::pair{EPOPUP_TYPE::PopupEventBingo, "remaningTime"},
                            std::pair{EPOPUP_TYPE::PopupTicketwar, "text_remainTime"}}) {
    Play(game);
    Clock::SetUtc(Clock::Utc().Date() + TimeSpan::Days(15.5));  // at noon, so that no minute ends between two looks
    Managers::Server().Send(PostListReq());                  // its answer tells of the new events
    Pass(2);
    // The text after the change of period must equal that of a box opened afresh, or the old box
    // still counts towards the former end.
    auto shown = Words(text);
    Stack().ClosePopupBox(game);
    Play(game);
    EXPECT_EQ(Words(text), shown);
  }
}

TEST_F(Minigames, ARunOfGrabsEndsWithTheLastCoinAndPaysEachOfThem) {
  Give(ClawCoin, 3);
  Play(EPOPUP_TYPE::PopupEventClawMachine);
  world.server.game.luck = {0, 0.99, 0};                     // one doll, five, one
  // Three coins make three requests. The draws 0, 0.99 and 0 bring 1 + 5 + 1 = 7 dolls, and
  // pressing back during the run must not close the game.
  EXPECT_EQ(Asked("ClawMachinePlayReq", [&] {
    Click("continuityOpen");
    Click("btnMax");
    Click("continuityStart");
    popup->Get<PopupBase>()->PressBackButton();
    EXPECT_TRUE(IsOpen(EPOPUP_TYPE::PopupEventClawMachine));
    ASSERT_TRUE(Happens([&] { return Find("continuityClose"); }));
  }), 3);
  EXPECT_EQ(ZKUserInfo::GetClawMachinePlayData(1)->dollCount, 7);
  EXPECT_EQ(Held(ClawCoin), 0);
  Click("lineCompleteRewardScrollView/takeBtn");
  ASSERT_TRUE(Won());
  EXPECT_EQ(ZKUserInfo::GetClawMachinePlayData(1)->rewardDollCount, 5);
}

TEST_F(Minigames, TheCounterOfDollsWaitsForTheClaw) {
  Give(ClawCoin, 1);
  Play(EPOPUP_TYPE::PopupEventClawMachine);
  auto before = Words("dollResource/valueText");
  Click("btnStart");
  ASSERT_TRUE(Happens([] { return Held(ClawCoin) == 0; }));
  // The coin is already gone, but the new number would give the catch away before the claw has
  // shown it.
  EXPECT_EQ(Words("dollResource/valueText"), before);
  ASSERT_TRUE(Won());
  EXPECT_NE(Words("dollResource/valueText"), before);
}

TEST_F(Minigames, TraysInARowAreShownTogether) {
  Give(Dough, 2);
  Give(Honey, 1);                                            // enough for the first one only
  Play(EPOPUP_TYPE::PopupEventCookieMake);
  Click("plusBtn");
  world.server.game.luck = {0, 0, 0, 0.9, 0.9, 0.9, 0.9};    // three good ones, none great
  Click("continuityMakeBtn");
  Click("maxButton");
  Click("confirmBtn");
  ASSERT_TRUE(Won());
  EXPECT_EQ(Held(Cookie), 3);
  EXPECT_EQ(Held(GoodCookie), 3);
  // The honey lasts for one tray, so the run stops there and one dough of two is left.
  EXPECT_EQ(Held(Dough), 1);
  EXPECT_TRUE(Part("makeBtn").IsInteractable());
}

TEST_F(Minigames, WhoMakesEverybodyHappyGetsTheLastReward) {
  Give(Cookie, 30);
  Give(GoodCookie, 12);
  Give(GreatCookie, 1);
  auto coins = Held(1'002'000);
  Play(EPOPUP_TYPE::PopupEventCookiePresent);
  Click("getFinalRewardBtn");                                // too early
  for (int unit = 0; unit < 4; ++unit) {
    std::vector<Button*> icons;
    popup->Walk(Hidden::Skip, [&](Node& node) {
      // Every branch yields true, so the walk goes on through the whole tree and collects the
      // buttons that have a unitIcon beside them. This is done anew for each unit.
      return node.name != "btn" || !node.Parent()->Child("unitIcon") || (icons.push_back(node.Get<Button>()), true);
    });
    ASSERT_EQ(icons.size(), 4u);
    icons[std::size_t(unit)]->Click();
    Pass();
    for (auto* present : {"present1/btn", "present2/btn"}) {
      // Not every unit takes both presents, so one that isn't offered is passed over.
      if (!Find(present)) continue;
      Click(present);
      ASSERT_TRUE(Happens([&] { return !Find(present) || Find("letterRewardBtn"); }));
      Pass(4);
    }
    EXPECT_TRUE(Find("letterRewardCompletedGaugeObj"));
    if (Find("subBtn")) {
      Click("subBtn");
      ASSERT_TRUE(Won());
    }
    Click("letterRewardBtn");
    Click("letterBtn");
    ASSERT_TRUE(Won());
  }
  EXPECT_EQ(Held(Cookie), 0);
  Click("getFinalRewardBtn");
  ASSERT_TRUE(Won());
  // The final reward is paid once: the click before any present was given must have brought
  // nothing, or the sum would be higher.
  EXPECT_EQ(Held(1'002'000), coins + 2 + 10);
  EXPECT_FALSE(Find("getFinalRewardBtn"));
}

TEST_F(Minigames, AMagicBookOpensTheNextPageOfTheMachine) {
  Play(EPOPUP_TYPE::PopupEventVendingMachine);
  Click("nextPageBTN");
  EXPECT_TRUE(Find("pavrekLock"));
  EXPECT_FALSE(Part("magicOneTimeBTN").IsInteractable());
  Click("prevPageBTN");
  Give(VendingTicket, 12);                                   // as a mission does meanwhile
  // The button asks for ten, but nine prizes are left and nine tickets are taken. All nine bits
  // set give 511, and the ticket among the prizes makes the rest 12 - 9 + 1 = 4.
  Click("magicTenTimeBTN");                                  // all nine prizes of the page
  ASSERT_TRUE(Won());
  Pass(3);
  EXPECT_FALSE(Find("pavrekLock"));
  EXPECT_EQ(Words("curPageText"), "Page 2");
  EXPECT_EQ(ZKUserInfo::GetVendingMachinePlayData(1)->tab1Data, 511);
  EXPECT_EQ(Held(VendingTicket), 12 - 9 + 1);                // one was among the prizes
}

TEST_F(Minigames, EachWishIsGrantedOnceAndTheLastOneBringsMore) {
  using namespace Defines;
  Give(Extension::ToID(ItemTicketType::SeasonalEvent), 1);
  Give(Extension::ToID(GachaMileageType::SeasonalEventMileage), 500);
  Open(EPOPUP_TYPE::PopupEventWish);
  Click("oneOpenBtn");
  ASSERT_TRUE(Happens([&] { return Find("spineParent"); }));
  popup->Get<PopupBase>()->PressBackButton();  // the chest needn't be looked at
  EXPECT_TRUE(IsOpen(EPOPUP_TYPE::PopupEventWish));
  auto coins = Held(1'002'000);                              // the ticket may have brought some
  for (int wish = 0; wish < 5; ++wish) {
    // The button is barred while the wish before is being granted, so each round waits for it.
    ASSERT_TRUE(Happens([&] { return Part("wishBtn").IsInteractable(); }));
    Pass(1);
    Click("wishBtn");
    ASSERT_TRUE(Won());
  }
  EXPECT_EQ(Held(1'002'000), coins + 3 + 10);
  EXPECT_TRUE(Find("repeatNoticeObj"));
  EXPECT_FALSE(Find("wishBtn"));
}

struct Game {
  EPOPUP_TYPE popup;
  const char* request;
  // Clicked in this order, where shown. The first one has to be the button that starts the game,
  // as the test of refusals waits for it to work again.
  std::vector<const char*> clicks;
};
const std::vector<Game> games{
    {EPOPUP_TYPE::PopupEventBingo, "CallBigoNumberReq", {"btnCapsuleNormal"}},
    {EPOPUP_TYPE::PopupEventClawMachine, "ClawMachinePlayReq", {"continuityOpen", "continuityStart", "continuityStop"}},
    {EPOPUP_TYPE::PopupEventCookieMake, "EventCookieMakerPlayReq", {"continuityMakeBtn", "confirmBtn", "stopBtn"}},
    {EPOPUP_TYPE::PopupEventCookiePresent, "EventCookiePresentReq", {"present1/btn"}},
    {EPOPUP_TYPE::PopupEventVendingMachine, "ItemVendingMachinePlayReq", {"magicOneTimeBTN"}},
    {EPOPUP_TYPE::PopupEventWish, "UsingSeasonalEventTicketReq", {"oneOpenBtn"}}};

TEST_F(Minigames, EachGameCanBeLeftWhenNoAnswerComes) {
  GiveAll();
  for (auto& [game, request, clicks] : games) {
    world.server.game.ignore = {request};
    EXPECT_EQ(Asked(request, [&] {
      Play(game);
      // The clicks are made twice while the first request is still open, yet just one request may
      // go out. Afterwards the back button must close the game, even though no answer ever came.
      for (int turn = 0; turn < 2; ++turn)                   // nothing is paid twice
        for (auto* button : clicks) if (Find(button)) Click(button);
      popup->Get<PopupBase>()->PressBackButton();
      Pass();
    }), 1) << request;
    EXPECT_FALSE(IsOpen(game)) << request;
  }
}

TEST_F(Minigames, AfterARefusalEachGameGoesOn) {
  GiveAll();
  for (auto& [game, request, clicks] : games) {
    // Refusals from earlier rounds stay in place, which does no harm, since each game sends a
    // request of its own.
    world.server.game.refuse[request] = Errors::E_Client_Unknown;
    Play(game);
    for (auto* button : clicks) if (Find(button)) Click(button);
    EXPECT_TRUE(Happens([&] { return Part(clicks[0]).IsInteractable(); })) << request;
    Stack().CloseAllPopupBox();
    Pass();
  }
}

TEST_F(Minigames, TheEventOfTheSeasonLeadsToWhatBelongsToIt) {
  Open(EPOPUP_TYPE::PopupSeasonEvent, New<PBSeasonEvent>());
  std::vector<Button*> buttons;
  popup->Walk(Hidden::Skip, [&](Node& node) {
    if (node.name == "btn") buttons.push_back(node.Get<Button>());
    return true;
  });
  ASSERT_EQ(buttons.size(), 8u);
  // This popup is a type and hides the fixture's handle within the loop. The buttons were
  // collected before it and stay usable, because the season's box remains open beneath each game.
  for (std::size_t place = 0; auto popup : {EPOPUP_TYPE::PopupEventBingo, EPOPUP_TYPE::PopupEventClawMachine,
                                            EPOPUP_TYPE::PopupEventVendingMachine, EPOPUP_TYPE::PopupEventCookieMake,
                                            EPOPUP_TYPE::PopupEventCookiePresent, EPOPUP_TYPE::PopupYsolaEventMission,
                                            EPOPUP_TYPE::PopupEvent, EPOPUP_TYPE::PopupEvent}) {
    buttons[place++]->Click();
    ASSERT_TRUE(Sees(popup));
    Stack().ClosePopupBox(popup);
    Pass();
  }
}
