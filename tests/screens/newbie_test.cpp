// The event of the newcomers: its story, its missions and its game of stone doors.
#include "guest.hpp"
#include "core/missions.hpp"
#include "engine/ui/scroll.hpp"
#include "model/lists.hpp"
#include "model/popups/events.hpp"
#include "screens/minigames/stone_doors.hpp"
#include "state/events/newbie_event.hpp"
#include "state/local_data.hpp"
#include "state/seasons.hpp"

using namespace Defines;

namespace {

// Plays the newcomers' event from its main window: the game of doors, the story by chapters, the
// film of the first visit and the missions. Enter marks the intro as seen, so that a test gets
// past it to the window it wants; the test of the first visit therefore does without Enter. In the
// game, BeginGame waits until doors can be opened, Closed and Press make the pairs, and CanPlay
// waits for the board between them. What came of a game is read from the client's own record, and
// some tests count the requests the server was asked.
struct NewcomersFeast : Guest {
  void Enter(const char* button, EPOPUP_TYPE type) {
    LocalData::Set(LocalData::KeyType::ShowNewbieIntro, 1);
    Open(EPOPUP_TYPE::PopupNewbieEventMain);
    Click(button);
    ASSERT_TRUE(Sees(type));
  }
  StoneDoorUI& Board() { return Part<StoneDoorUI>("stoneDoorUI"); }
  // The same button gives a running game up, so this may be called only while none runs. Waiting
  // for Play lets the countdown pass before a door is pressed.
  void BeginGame() {
    Click("startBtn");
    ASSERT_TRUE(Happens([&] { return Board().state == StoneDoorUI::State::Play; }));
  }
  // Goes by type and address alone. To get the second door of a pair, pass the first as except, or
  // the same door comes back; nullptr means there is no other.
  StoneDoorItem* Closed(StoneDoorItem::DoorType type, const StoneDoorItem* except = nullptr) {
    for (auto& door : Board().Doors()) if (door->Type() == type && door.get() != except) return door.get();
    return nullptr;
  }
  void Press(StoneDoorItem* door) { door->btn->Click(); }
  bool CanPlay() { return Happens([&] { return Board().state == StoneDoorUI::State::Play; }); }
  // Looked up at each call under the present count of the week's season, so a check that polls it
  // sees a record that came in the meantime.
  Ref<NewbieMatchingGameData> Record() {
    return ZKUserInfo::GetNewbieMatchingGameData(ZKUserInfo::SeasonCount(SeasonType::Week));
  }
};

}  // namespace

TEST_F(NewcomersFeast, OpensDoorsInPairsAndDecoysAreNobodysPair) {
  using enum StoneDoorItem::DoorType;
  Enter("miniGameBtn", EPOPUP_TYPE::PopupNewbieMinigame);
  BeginGame();
  auto* fire = Closed(Fire);
  Press(fire);
  Press(Closed(Fire, fire));                                 // while the first still moves
  // State and count change with the second press itself, before a frame has passed. Only the
  // return to Play has to be awaited.
  EXPECT_EQ(Board().state, StoneDoorUI::State::Match);
  EXPECT_EQ(Board().ClearCount, 1);
  ASSERT_TRUE(CanPlay());
  // One press is enough to be wrong here, whereas Wind needs the Water after it.
  Press(Closed(Goguma));
  EXPECT_EQ(Board().state, StoneDoorUI::State::Wrong);
  ASSERT_TRUE(CanPlay());
  auto* wind = Closed(Wind);
  Press(wind);
  Press(Closed(Water));
  EXPECT_EQ(Board().state, StoneDoorUI::State::Wrong);
  ASSERT_TRUE(CanPlay());
  Pass(2);
  EXPECT_TRUE(wind->frontObj->Active());                     // closed again, and can be opened
  Press(wind);
  Press(Closed(Wind, wind));
  // The count goes from 1 to 2, so the two mistakes added nothing and the Wind of the failed try
  // still finds its pair.
  EXPECT_EQ(Board().ClearCount, 2);
}

TEST_F(NewcomersFeast, SeesWhoStandsBehindAnOpenDoor) {
  for (int visit : {1, 2}) {                                 // the second time the doors are loaded already
    Enter("miniGameBtn", EPOPUP_TYPE::PopupNewbieMinigame);
    // The figures on the doors may be loaded late, so the game begins only when the first door has
    // one.
    ASSERT_TRUE(Happens([&] { return Board().Doors()[0]->frontObj->GetInChildren<Figure>(); }));
    BeginGame();
    auto& door = *Board().Doors()[0];
    Press(&door);
    ASSERT_TRUE(Happens([&] { return !door.frontObj->Active(); }));
    Pass(1);
    // A door can hold several figures, and each has to play its opening. The number of the visit
    // is printed, as the second one takes another way through the loading.
    for (auto* slab : door.node().GetAllInChildren<Figure>()) EXPECT_TRUE(slab->Playing().starts_with("open")) << visit;
    Stack().CloseAllPopupBox();
    Pass();
  }
}

TEST_F(NewcomersFeast, AllPairsMakeARecordAndAreRewardedOnceADay) {
  Enter("miniGameBtn", EPOPUP_TYPE::PopupNewbieMinigame);
  // ASSERT needs a function without a result, and a failure leaves only this lambda, not the test
  // around it.
  auto play = [&] {
    BeginGame();
    for (auto type : {0, 1, 2, 3, 4}) {
      ASSERT_TRUE(CanPlay());
      auto* first = Closed(StoneDoorItem::DoorType(type));
      Press(first);
      Press(Closed(StoneDoorItem::DoorType(type), first));
    }
  };
  play();
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGetReward));
  auto best = Record()->bestRecord;
  // Two minutes make 12'000, so a second is 100. More than 9000 left means that the five pairs
  // took less than 30 seconds.
  EXPECT_GT(best, 9000);                                     // of two minutes
  EXPECT_LT(best, 12'000);
  EXPECT_EQ(Record()->dayRewardClearCount, 5);
  Stack().ClosePopupBox(EPOPUP_TYPE::PopupGetReward);
  // Click searches below popup, which must point to the game again once the reward window is
  // closed.
  popup = &Stack().GetActivePopupBox(EPOPUP_TYPE::PopupNewbieMinigame)->node();
  Click("rewardCloseBtn");
  Pass(1);
  BeginGame();
  Pass(1);
  Click("startBtn");                                         // given up: much time is left, but no pair was found
  Pass(2);
  // A game without a pair must neither replace the record, however much time was left, nor open a
  // second reward.
  EXPECT_EQ(Record()->bestRecord, best);
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupGetReward));
}

TEST_F(NewcomersFeast, AGameCountsAlsoWhereTheLineIsLostAtItsEnd) {
  Enter("miniGameBtn", EPOPUP_TYPE::PopupNewbieMinigame);
  BeginGame();
  auto* first = Closed(StoneDoorItem::DoorType(0));
  Press(first);
  Press(Closed(StoneDoorItem::DoorType(0), first));
  ASSERT_TRUE(CanPlay());
  auto& server = world.server.game;
  server.ignore = {"NewbieMatchingGameResultReq"};
  Click("startBtn");                                         // ends it
  Pass(1);
  // Cleared before the line is cut, so that the result is heard when the client sends it again.
  // The count of 1 is the single pair that was found.
  server.ignore.clear();
  server.CutAll();
  EXPECT_TRUE(Happens([&] { return Record()->dayRewardClearCount == 1; }));
}

TEST_F(NewcomersFeast, ADayThatEndsStopsTheGameWithoutAResult) {
  Enter("miniGameBtn", EPOPUP_TYPE::PopupNewbieMinigame);
  Click("startBtn");                                         // it still counts down
  int results = 0;
  auto counting =
      world.server.game.asked.Subscribe([&](auto& name, auto&) { results += name == "NewbieMatchingGameResultReq"; });
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(1));
  Managers::Server().Send(CheckAttendanceReq());
  Managers::Server().Send(GetSeasonDataReq());
  Managers::Server().Send(CheckAttendanceReq());
  EXPECT_TRUE(Happens([] { return IsOpen(EPOPUP_TYPE::PopupConfirm); }));
  // That nothing was sent can be told only after giving a late result time to arrive.
  Pass(5);
  EXPECT_EQ(results, 0);
  EXPECT_NE(Board().state, StoneDoorUI::State::Play);
  // The handler writes to results by reference, so it has to end before that variable does.
  counting.End();
}

TEST_F(NewcomersFeast, AChapterOpensOnItsDayAndAfterTheOneBeforeIt) {
  // Gives one value for each card that is shown, true where its lock is. Hidden nodes must be
  // walked too, because the lock of an open chapter is inactive and would be missing from the list
  // instead of counting as false. Cards that are themselves inactive are left out.
  auto locks = [&] {
    Open(EPOPUP_TYPE::PopupNewbieStory);
    std::vector<bool> shown;
    popup->Walk(Hidden::Include, [&](Node& node) {
      if (node.name == "lockObj" && node.Parent()->Parent()->name == "row" && node.Parent()->Active())
        shown.push_back(node.ActiveSelf());
      return true;
    });
    Stack().CloseAllPopupBox();
    Pass();
    return shown;
  };
  EXPECT_EQ(locks(), (std::vector{false, true, true}));
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(1));
  EXPECT_EQ(locks(), (std::vector{false, true, true}));      // its day has come, the story hasn't
  auto told = New<EventDungeonData>();
  // Stands for the first chapter being told. It goes into the client's list only, which is enough,
  // as locks opens the window anew. The third chapter stays shut, since its day hasn't come.
  told->eventSubID = 11;
  told->clearDungeonID = 32;
  ZKUserInfo::my.eventDungeonDatas.push_back(told);
  EXPECT_EQ(locks(), (std::vector{false, false, true}));
}

TEST_F(NewcomersFeast, TheWayBackFromAStoryLeadsToItsChapter) {
  LocalData::Set(LocalData::KeyType::ShowNewbieIntro, 1);
  auto hub = New<PBNewbieEventMain>();
  hub->directDungeonEventSubID = 11;
  Open(EPOPUP_TYPE::PopupNewbieEventMain, hub);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupNewbieStory));
  Pass(1);
  EXPECT_TRUE(Find("NewbieStoryScrollView/btnPlay"));
  // The first close leads from the chapter to the cards, the second one out of the window.
  Click("closeBtn");
  Pass(1);
  EXPECT_TRUE(IsOpen(EPOPUP_TYPE::PopupNewbieStory));        // at its cards
  EXPECT_FALSE(Find("NewbieStoryScrollView"));
  Click("closeBtn");
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupNewbieStory));
}

TEST_F(NewcomersFeast, TheFirstVisitBeginsWithTheFilmAndThePrologue) {
  Open(EPOPUP_TYPE::PopupNewbieEventMain);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupMovie));
  Click("skipBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupDialogueEvent));
  ASSERT_TRUE(Happens([&] { return Find("nameText"); }));
  auto said = Words("nameText");
  Click("skip");                                             // too early: the page has only begun
  Pass(1);
  EXPECT_FALSE(Find("intervalTimeSkip"));
  // A page is turned in two steps: skip completes its words, then intervalTimeSkip appears and
  // leads on.
  for (int page = 0; page < 5; ++page) {
    Pass(1.5);
    if (Find("skip")) Click("skip");                         // a page without words takes its time
    ASSERT_TRUE(Happens([&] { return Find("intervalTimeSkip"); }));
    if (page == 1) EXPECT_NE(Words("nameText"), said);
    Click("intervalTimeSkip");
  }
  EXPECT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupDialogueEvent); }));
  Stack().CloseAllPopupBox();
  Pass();
  Open(EPOPUP_TYPE::PopupNewbieEventMain);
  Pass(1);
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupMovie));
}

TEST_F(NewcomersFeast, AllMissionsThatAreDoneAreCollectedAtOnce) {
  auto& player = *world.server.game.players.Find(ZKUserInfo::my.accountInfo->AccountID);
  for (auto& mission : player.data->missions)                // as if much had been done since they began
    if (mission->missionID >= 939301 && mission->missionID <= 939304) {
      // The count at the start is taken off what has been done, so with -10 even a count of 0
      // reads as 10. The server's mission and the client's are separate records and both need it:
      // one decides the claim, the other the button.
      mission->startMissionCount = -10;
      Managers::Mission().GetMission(mission->missionID)->startMissionCount = -10;
    }
  Enter("missionBtn", EPOPUP_TYPE::PopupNewbieMission);
  int asked = 0;
  auto counting = world.server.game.asked.Subscribe([&](auto& name, auto&) { asked += name == "ClearMissionListReq"; });
  Click("allMissionClearBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGetReward));
  // One request has to carry all four missions.
  EXPECT_EQ(asked, 1);
  for (int id = 939301; id <= 939304; ++id) EXPECT_TRUE(Managers::Mission().IsClearMission(id)) << id;
  Stack().ClosePopupBox(EPOPUP_TYPE::PopupGetReward);
  popup = &Stack().GetActivePopupBox(EPOPUP_TYPE::PopupNewbieMission)->node();
  Pass(1);
  EXPECT_FALSE(Part("allMissionClearBtn").IsInteractable());
  Click("specialBtn");                                       // for three of the day
  EXPECT_TRUE(Happens([] { return Managers::Mission().IsClearMission(939305); }));
  counting.End();
}

TEST_F(NewcomersFeast, AMachineWithoutItsFigureHoldsNobodyUp) {
  auto& node = Stack().PopupCanvas().node().AddChild("machine");
  // Inactive until looks is set, so that the machine first wakes with the name that leads nowhere.
  node.SetActive(false);
  auto& machine = node.Add<Machine>();
  machine.looks = "nowhere";
  node.SetActive(true);
  bool ended = false;
  // Takes references as parameters and captures nothing: the lambda is gone after this statement
  // while the coroutine may still wait, and captures would go with it.
  Start([](Machine& machine, bool& ended) -> Task<> {
    co_await machine.Play("back");
    ended = true;
  }(machine, ended));
  EXPECT_TRUE(Happens([&] { return ended; }));
}

TEST_F(NewcomersFeast, AMissionThatIsReachedOnlyWhileTheListIsOpenIsTakenWithTheOthers) {
  Open(EPOPUP_TYPE::PopupNewbieMission);
  Click("hlvToggle");
  EXPECT_FALSE(Part("allMissionClearBtn").IsInteractable());
  auto& list = Part<ScrollView>("scrollView");
  list.movement = ScrollMovement::Free;                      // these few would all fit
  list.MoveContent({0, 90});
  Pass();
  // Written straight into the client's record, which tells nobody, so the event is fired by hand
  // in the next line.
  ZKUserInfo::my.gameProgressInfo->unitLevelExp = 10'000;  // as the answer to a fight before tells
  ZKUserInfo::my.OnChangeResult.Fire();
  Pass();
  EXPECT_TRUE(Part("allMissionClearBtn").IsInteractable());
  EXPECT_EQ(list.content->AnchoredPosition(), Vec2(0, 90));  // where the player looks
}
