// The way through the lobbies of both towers.
#include "../guest.hpp"
#include "core/game_server_events.hpp"
#include "model/popups/dungeons.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/records.hpp"
#include "scenes/battle/arena_scene.hpp"
#include "state/dungeons/tower.hpp"
#include "state/items/items.hpp"
#include "state/party/parties.hpp"
#include "state/seasons.hpp"
#include "state/shop/shop.hpp"
#include "state/units/level_curves.hpp"

// Fixture for the tower tests. Own, Kept and Join work on the sample server's records, while
// ZKUserInfo is what the client has been told. A test that changes a record here leaves the client
// unaware of it until an answer brings the news, so such changes are made before the popup that
// needs them is opened.
struct TowerScreens : Guest {
  void SetUp() override {
    // Set before the base set-up, so that whatever Guest::SetUp does with the server already meets
    // a rich one.
    world.server.game.rich = true;
    Guest::SetUp();
  }
  // Looked up anew at each call by the client's account id. It needs a guest whom the server
  // knows, so it is of use only after Guest::SetUp.
  sample::Player& Own() { return *world.server.game.players.Find(ZKUserInfo::GetAccountID()); }
  // A reference into the server's player: assigning to it or to its fields changes what the server
  // answers next.
  RicePotPlayData& Kept() { return *Own().One<RicePotPlayData>(); }
  void Join(Defines::MembershipType type) {
    auto membership = New<MonthlyMembershipData>();
    membership->membershipType = type;
    // An end so far ahead that the membership can't run out while a test moves the clock by days
    // or weeks.
    membership->endDaySeason = 1'000'000;
    Own().All<MonthlyMembershipData>().push_back(membership);
  }
  bool Fights() {
    return Happens([] {
      auto* scene = Scene::FindFirst<ArenaSceneBase>();
      // Finding the scene is not enough, as it exists while it still loads. The last value of
      // OnLoadingComplete has to be true as well.
      return scene && scene->OnLoadingComplete.Last();
    });
  }
};

// The ticket count is taken before the lobby opens and compared once the battle has loaded, so a
// ticket taken at either step would show.
TEST_F(TowerScreens, LeadIntoTheNextFloorForNothing) {
  auto tickets = ZKUserInfo::GetResourceValue(ZKUserInfo::RicePotTicket);
  Open(EPOPUP_TYPE::PopupRicePot);
  EXPECT_TRUE(Happens([&] { return Find("testFloorbj"); }));
  // Nothing is completed yet, so there is no floor to sweep. SweepAKnownFloor sets completeFloorID
  // to 1 and finds the same button usable.
  EXPECT_FALSE(Part("autoClearBtn").IsInteractable());
  Click("startBtn");
  ASSERT_TRUE(Fights());
  EXPECT_EQ(ZKUserInfo::GetResourceValue(ZKUserInfo::RicePotTicket), tickets);
}

TEST_F(TowerScreens, KeepWhoOnlyLooksAtAnotherScreenWhenItsSeasonEnds) {
  Open(EPOPUP_TYPE::PopupRicePot);
  ASSERT_TRUE(Happens([&] { return Find("testFloorbj"); }));
  Click("startBtn");
  ASSERT_TRUE(Fights());
  Open(EPOPUP_TYPE::PopupRankerwarGetreward);
  Open(EPOPUP_TYPE::PopupConfirm);
  // The ended popup lies under the confirmation. Both have to go, which the next line checks by
  // asking for an empty stack.
  Stack().End(*Stack().GetActivePopupBox(EPOPUP_TYPE::PopupRankerwarGetreward));
  EXPECT_TRUE(Happens([] { return !Stack().IsShowPopup(); }));
  // Leaving the scene would take a moment. Without this wait the check below could pass merely
  // because it came too early.
  Pass(2);
  EXPECT_EQ(Managers::Scene().CurrentSceneType(), Define::Scene::RicePotLocalScene);
}

// The line is cut in the middle of what the lobby asks for on opening. The party has to arrive all
// the same, by way of a second request.
TEST_F(TowerScreens, OpenWithAPartyAlsoWhenTheLineBreaks) {
  world.server.game.asked.Subscribe([this, cut = false](auto& name, auto&) mutable {
    // The exchange gives back the old value of cut: false for the first such request, which cuts
    // all lines, and true from then on, so the repeated one gets through. Other requests fail the
    // name check first and leave cut as it is.
    if (name == "GetRicePotPlayDataReq" && !std::exchange(cut, true)) world.server.game.CutAll();
  });
  Open(EPOPUP_TYPE::PopupRicePot);
  bool error = false;
  EXPECT_TRUE(Happens([&] {
    // Gathered at each look, for a popup that came and went before the party arrived would be
    // missed by a single check at the end.
    error = error || IsOpen(EPOPUP_TYPE::PopupConfirm);
    return bool(ZKUserInfo::GetPartyInfo(Defines::PartyType::RicePot));
  }));
  EXPECT_FALSE(error);                             // "Reconnecting..." says it all
}

TEST_F(TowerScreens, OpenOnTheHuntThatIsLeftAndSettleTheOneThatIsDone) {
  auto& run = Kept();
  // A fresh record clears whatever the guest's had, so only the fields set below decide what the
  // lobby makes of it. The reference stays good, since the content is replaced and not the object.
  run = *New<RicePotPlayData>();
  run.completeFloorID = run.lastFloorID = run.playFloorID = 2;
  // Floor 2 is being played with 3 kills, which is too few to end the hunt. With 30, further down,
  // the same floor counts as done.
  run.killCount = 3;
  Open(EPOPUP_TYPE::PopupRicePot);
  // Sees turns popup to the confirmation, so the lobby is remembered and put back before
  // continueObj is looked for in it.
  auto lobby = popup;
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupConfirm));
  Stack().ClosePopupBox(EPOPUP_TYPE::PopupConfirm);
  popup = lobby;
  EXPECT_TRUE(Find("continueObj"));
  Stack().CloseAllPopupBox();
  Pass();

  run.killCount = 30;
  Open(EPOPUP_TYPE::PopupRicePot);
  // Settling is over when the server has set playFloorID back to 0 and the lobby shows the ticket
  // again in place of the hunt.
  EXPECT_TRUE(Happens([&] { return run.playFloorID == 0 && Find("ticketObj"); }));
  EXPECT_GT(run.bossMileage, 0);
}

TEST_F(TowerScreens, SweepAKnownFloor) {
  // Written to the server's record before the lobby opens, as sweeping needs a floor that has been
  // completed.
  Kept().completeFloorID = 1;
  auto tickets = ZKUserInfo::GetResourceValue(ZKUserInfo::RicePotTicket),
       sweeps = ZKUserInfo::GetRicePotImmediatelyFreeTicket();
  Open(EPOPUP_TYPE::PopupRicePot);
  // Find comes first, so Part is only asked for the button once it is there.
  ASSERT_TRUE(Happens([&] { return Find("autoClearBtn") && Part("autoClearBtn").IsInteractable(); }));
  Click("autoClearBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupRicePotImmediate));
  // One press raises the number from 1 to 2, which is why both the tickets and the free sweeps
  // fall by 2 below.
  Click("plus");
  Click("sweepBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGetReward));
  EXPECT_EQ(ZKUserInfo::GetResourceValue(ZKUserInfo::RicePotTicket), tickets - 2);
  EXPECT_EQ(ZKUserInfo::GetRicePotImmediatelyFreeTicket(), sweeps - 2);

  auto& bags = world.server.game.players.Find(ZKUserInfo::GetAccountID())->All<ItemData>();
  // The things go straight into the server's bag and the client isn't told, so it is the server
  // that has to notice the bag is full.
  for (int i = 0; i < 300; ++i)
    bags.push_back(ExtendedHelper::ItemOf(ExtendedHelper::GetItemTypeNum(Defines::ItemType::Equipment, 1), 1));
  // Two sweeps are asked for and one is made: 2 were used before, so the count ends at sweeps - 3
  // and not at sweeps - 4.
  Managers::Server().Send(RicePotImmediatelyClearReq(1, 2, false, false, false));
  // Full: no second time.
  EXPECT_TRUE(Happens([&] { return ZKUserInfo::GetRicePotImmediatelyFreeTicket() == sweeps - 3; }));
}

TEST_F(TowerScreens, TellOfANewLevelBeforeWhatASweepBrought) {
  Kept().completeFloorID = 1;
  auto& exp = Own().data->gameProgressInfo->unitLevelExp;
  // One point short of the next level: if that began at 100, the server would now hold 99.
  // Whatever experience the sweep brings then lifts the guest over it.
  exp = DataManager::GetNextLevelScriptInfo(*DataManager::GetLevelScriptInfo(exp))->unitExp - 1;
  Managers::Server().Send(RicePotImmediatelyClearReq(1, 1, false, false, false));
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupLevelUpResult));
  // The reward has to wait its turn. Nothing is pressed between these checks: the level popup
  // makes way by itself and only then does the reward show.
  EXPECT_FALSE(Stack().IsPopupActive(EPOPUP_TYPE::PopupGetReward));
  EXPECT_TRUE(Sees(EPOPUP_TYPE::PopupGetReward));
  EXPECT_FALSE(Stack().IsPopupActive(EPOPUP_TYPE::PopupLevelUpResult));
}

TEST_F(TowerScreens, PayWhatTheMembershipPromises) {
  Kept().completeFloorID = 1;
  // Sweeps floor 1 once and gives the gold it brought. It waits until the gold has risen, so it
  // suits only sweeps that bring some. Called before and after joining, it gives two amounts from
  // the same floor to compare.
  auto swept = [] {
    auto gold = Extension::ToID(Defines::ItemCoinType::Gold), before = ZKUserInfo::GetResourceValue(gold);
    Managers::Server().Send(RicePotImmediatelyClearReq(1, 1, false, false, false));
    EXPECT_TRUE(Happens([=] { return ZKUserInfo::GetResourceValue(gold) > before; }));
    return ZKUserInfo::GetResourceValue(gold) - before;
  };
  auto plain = swept();
  Join(Defines::MembershipType::Mirelo);
  // A tenth more, in whole numbers. Multiplying first loses nothing but the last fraction: 1005
  // becomes 11055 and then 1105.
  EXPECT_EQ(swept(), plain * 11 / 10);

  auto& player = Own();
  // A day of refilling with one ticket in hand is enough to reach the limit, so the count shows
  // where the refill stops. The server reckons it when the request below arrives.
  player.data->gameProgressInfo->RicePotTickTime = Clock::Utc() - TimeSpan::Hours(24);
  ::Find(player.All<ItemData>(), &ItemData::ItemType, ZKUserInfo::RicePotTicket)->ItemCount = 1;
  Managers::Server().Send(TicketTimeCheckReq());
  EXPECT_TRUE(Happens([&] { return player.Held(ZKUserInfo::RicePotTicket) == 22; }));  // two more than others
}

TEST_F(TowerScreens, TellWhoBecomesAMemberThereWhatHeHasOfIt) {
  Open(EPOPUP_TYPE::PopupRicePot);
  EXPECT_TRUE(Words("ticketBar/text").ends_with("/20"));
  EXPECT_FALSE(Find("membershipObj"));
  constexpr int Mirelo = 72;
  // The purchase is reported to the client's shop while the lobby is already open, so the lobby
  // itself has to take notice and change the limit in its text from 20 to 22.
  ZKUserInfo::my.shopData->OnPurchase(Mirelo);
  EXPECT_TRUE(Happens([&] { return Find("membershipObj") && Words("ticketBar/text").ends_with("/22"); }));
}

TEST_F(TowerScreens, DropMoreForMembers) {
  Kept().completeFloorID = 1;
  auto loot = [this] {
    constexpr std::int64_t Simplest = 6001001;
    // Filled again at each call, so both sweeps meet the same draws and only the membership can
    // make a difference. As 0.11 is just over the plain chance, nothing drops without it.
    world.server.game.luck.assign(1000, 0.11);               // it drops below 0.1
    auto held = Own().Held(Simplest);
    auto sweeps = ZKUserInfo::GetRicePotImmediatelyFreeTicket();
    Managers::Server().Send(RicePotImmediatelyClearReq(1, 1, false, false, false));
    // The loot may rightly be 0, so it can't tell when the answer is there. The free sweeps fall
    // in either case, and after that the server's count can be read.
    EXPECT_TRUE(Happens([=] { return ZKUserInfo::GetRicePotImmediatelyFreeTicket() < sweeps; }));
    return Own().Held(Simplest) - held;
  };
  EXPECT_EQ(loot(), 0);
  Join(Defines::MembershipType::Vessmira);
  EXPECT_EQ(loot(), 30);                                     // at each kill
}

TEST_F(TowerScreens, PromiseABonusOnlyInItsWeek) {
  // The walk through these screens has to be free of logged errors, too. The watcher is taken off
  // again at the end so that it doesn't outlive the test.
  WatchLog([](LogLevel level, std::string_view text) { if (level == LogLevel::Error) ADD_FAILURE() << text; });
  auto now = Clock::Utc();
  auto bonuses = [this] {
    int seen = 0;
    // Counts the bonus signs that are shown. The comma lets each node add 0 or 1 and still return
    // true, which keeps the walk going to the last node.
    popup->Walk(Hidden::Skip, [&](Node& node) { return seen += node.name == "weeklyBuffObj", true; });
    return seen;
  };
  for (auto screen : {EPOPUP_TYPE::PopupSelectRicepotHard, EPOPUP_TYPE::PopupRicepotHardDungeonList,
                      EPOPUP_TYPE::PopupRicepotHardEntrance}) {
    // A screen that needs an argument brings an example of one; the others are opened with an
    // empty one.
    auto example = PopupTraits::Of(screen).example;
    Open(screen, example ? example() : PopupArg::empty());
    bool ofMap = screen == EPOPUP_TYPE::PopupRicepotHardDungeonList;
    Managers::Server().Events().OnCheckAttendanceAck.Fire();  // a day of the same week
    if (ofMap) Click("btn");                 // and of a dungeon there
    int before = bonuses();                  // of every second week
    // One second past the end of the week. The clock isn't set back between the screens, so each
    // of them starts a week later than the one before.
    Clock::SetUtc(ZKUserInfo::GetSeasonData(Defines::SeasonType::Week)->endTime + TimeSpan::Seconds(1));
    ZKUserInfo::CheckSeasonEndTime();
    // What is expected depends on the week the screen started in: shown before means none now.
    // Hidden before means one now, or two on the map, where the opened dungeon has its own sign.
    EXPECT_TRUE(Happens([&] { return bonuses() == (before ? 0 : ofMap ? 2 : 1); })) << int(screen);
  }
  // The clock is shared by all tests, so it gets back the time it had.
  Clock::SetUtc(now);
  WatchLog({});
}

TEST_F(TowerScreens, LeadIntoAHardDungeonAsOftenAsAsked) {
  Open(EPOPUP_TYPE::PopupSelectRicepotHard);
  Click("enterBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupRicepotHardDungeonList));
  Click("btn");
  Click("selectCancelBtn");                                  // the map beside it
  EXPECT_FALSE(Find("dungeonDetailUI"));
  Pass(0.5);
  Click("btn");
  Click("dungeonDetailUI/enterBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupRicepotHardEntrance));
  Click("repeatBtn");
  Click("startBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupRicepotHardRepeat));
  // With repeating chosen there is no number yet, and the button stays shut until plusBtn has
  // raised it.
  EXPECT_FALSE(Part("enterBtn").IsInteractable());
  Click("plusBtn");
  Click("enterBtn");
  EXPECT_TRUE(Fights());
}
