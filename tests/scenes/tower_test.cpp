// Runs through the tower, from their request to what the server keeps of them.
#include "state/dungeons/hard_tower.hpp"
#include "state/dungeons/tower.hpp"
#include "arena_fight.hpp"
#include "model/popups/dungeons.hpp"
#include "scenes/tower/tower_rules.hpp"
#include "state/events/boosting.hpp"
#include "state/items/items.hpp"

namespace {

using Define::EPOPUP_TYPE, Defines::PartyType;
using namespace LocalData::KeyType;

// Plays floors of the tower and dungeons of the hard tower against the sample server, and checks
// that each run is paid for once, even when the player leaves or the line is cut. A test signs in
// with the right party, enters by a start request, waits for a state of the fight and then
// compares tickets and records with those noted before entering. Refusals and cuts are set up
// after Enter, so that they strike a later request and not the first start. CutRun adds the cut
// line and runs its tests once for each moment of the cut.
struct Tower : InArena {
  static std::int64_t Tickets() { return ZKUserInfo::GetResourceValue(ZKUserInfo::RicePotTicket); }
  std::int64_t RepeatAWonFloor() {                           // gives the tickets that he had
    SignIn(PartyType::RicePot);
    // Writes straight into the server's record, so that floor 2 counts as won and can be repeated
    // without fighting for it first.
    world.server.game.players.Find(ZKUserInfo::GetAccountID())->One<RicePotPlayData>()->completeFloorID = 2;
    // Read before Enter, because the first run is paid for on entering: with 10 tickets the caller
    // gets 10, finds 9 inside and 8 once the next run has begun.
    auto had = Tickets();
    LocalData::Set(RicePotRepeat, true);
    Enter(StartRicePotReq(2, false));
    return had;
  }
};

TEST_F(Tower, ANewFloorIsWonAgainstItsGatekeepers) {
  SignIn(PartyType::RicePot);
  LocalData::Set(RicePotAutoNextStage, true);
  auto gold = ZKUserInfo::GetResourceValue(1'001'000),
       tickets = ZKUserInfo::GetResourceValue(ZKUserInfo::RicePotTicket);
  Enter(StartChallengeRicePotReq(1, false));
  auto& play = dynamic_cast<LocalRicePotBaseBattleInfo&>(Rules());
  EXPECT_EQ(play.GetMaxKillCount(), 2);
  // The report of their fall gets lost with the connection: it is sent again.
  world.server.game.ignore = {"AddRicePotKillVerDecompositionCountReq"};
  int reports = 0;
  world.server.game.asked.Subscribe(
      [&](auto& name, auto&) { reports += name == "AddRicePotKillVerDecompositionCountReq"; });
  // The listener hears a request even when it is ignored, so one report means that it was sent and
  // got no answer.
  ASSERT_TRUE(Beats([&] { return reports == 1; }));
  // Lifted before the cut, or the report that is sent again would be ignored as well.
  world.server.game.ignore.clear();
  world.server.game.CutAll();
  ASSERT_TRUE(Beats([] { return ZKUserInfo::RicePotRecord()->completeFloorID == 1; }));
  EXPECT_EQ(play.GetCurrentKillCount(), 2);
  // Asks for the result a second time. It has to succeed without paying again, so the gold below
  // grows by a single reward: 5000, or 10000 with the weekly buff.
  EXPECT_EQ(Asks(ResultRicePotReq()), Errors::S_OK);           // as if the answer had been lost: it pays once
  // As the tower promised.
  EXPECT_EQ(ZKUserInfo::GetResourceValue(1'001'000),
            gold + 5000 * (ZKUserInfo::HasWeeklyBuff(Defines::ContentsType::TowerOfTrials) ? 2 : 1));
  // A challenge of a new floor costs no ticket, unlike a repeated one.
  EXPECT_EQ(ZKUserInfo::GetResourceValue(ZKUserInfo::RicePotTicket), tickets);
  EXPECT_TRUE(Opens(EPOPUP_TYPE::PopupGetReward));
  EXPECT_TRUE(Happens([] { return ZKUserInfo::RicePotRecord()->playFloorID == 2; }));  // by itself
}

TEST_F(Tower, AFloorThatTheServerDoesNotCountLeadsHomeAndIsNoDefeat) {
  SignIn(PartyType::RicePot);
  Enter(StartChallengeRicePotReq(1, false));
  world.server.game.refuse["ResultRicePotReq"] = Errors::E_SendSignUser_Update;
  bool defeated = false;
  ASSERT_TRUE(Beats([&] { return scene->GetDungeonState() == EDUNGEON_STATE::RESULT; }));
  ASSERT_TRUE(Happens([&] {
    // Looked at in each round before the popups are closed, and kept once true, since closing them
    // would wipe out the trace of a defeat.
    defeated = defeated || IsOpen(EPOPUP_TYPE::PopupScenarioFail) || IsOpen(EPOPUP_TYPE::PopupRicePotComplete);
    Managers::Get<PopupStack>().CloseAllPopupBox();            // he has read why
    return Scene::Active().name == "AFKTrainingScene";
  }));
  EXPECT_FALSE(defeated);
  EXPECT_EQ(ZKUserInfo::RicePotRecord()->completeFloorID, 0);
}

TEST_F(Tower, AKnownFloorIsFoughtAgainWhileThereAreTickets) {
  auto had = RepeatAWonFloor();
  EXPECT_EQ(Tickets(), had - 1);
  ASSERT_TRUE(Beats([&] { return Tickets() == had - 2; }));  // the next run began by itself
  // Switched off while the second run is going on, so that this run is the last and ends with the
  // popup instead of a third ticket.
  LocalData::Set(RicePotRepeat, false);
  // The guardian is here, or comes nearer.
  EXPECT_TRUE(ZKUserInfo::RicePotRecord()->boss || ZKUserInfo::RicePotRecord()->bossMileage > 0);
  EXPECT_FALSE(Chosen<TowerRun>->loot.empty());
  ASSERT_TRUE(Beats([] { return IsOpen(EPOPUP_TYPE::PopupRicePotComplete); }));

  Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupRicePotComplete);  // as its button does, after its request
  Managers::Server().Send(StartContinueRicePotReq(2, false));
  EXPECT_TRUE(Happens([&] { return Rules().battleStat.Get() == EBATTLE_STATE::BATTLE; }));
  Rules().GetLocalPlayer()->SetDie();
  EXPECT_TRUE(Opens(EPOPUP_TYPE::PopupScenarioFail));
}

TEST_F(Tower, WhoLeavesAsAFloorIsDonePaysForNoOther) {
  auto had = RepeatAWonFloor();
  bool done = false;
  world.server.game.asked.Subscribe([&](auto& name, auto&) { done = done || name == "ResultRicePotReq"; });
  auto leave = [&] {
    // Takes the flag back as it reads it, so the second call of leave waits for a new result and
    // not for the one already seen.
    ASSERT_TRUE(Beats([&] { return std::exchange(done, false); }));
    scene->Leave();
    ASSERT_TRUE(Opens(EPOPUP_TYPE::PopupRicePot));
    // Ten seconds of frames, time enough for a next run to begin and take its ticket if leaving
    // had not stopped it.
    Loop::Frames(200, 0.05);
  };
  leave();
  EXPECT_EQ(Tickets(), had - 1);
  // Without repeating, a finished run would end with the question for another one. The second
  // round shows that leaving keeps this away too.
  LocalData::Set(RicePotRepeat, false);
  Managers::Scene().ReturnAfkScene();
  ASSERT_TRUE(Reaches("AFKTrainingScene"));
  Enter(StartRicePotReq(2, false));
  leave();
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupRicePotComplete));   // nor is he asked for one
}

TEST_F(Tower, WhoIsAskedWhetherToLeaveHasPaidForNoOther) {
  auto had = RepeatAWonFloor();
  auto asked = scene->MayLeave();
  ASSERT_TRUE(Opens(EPOPUP_TYPE::PopupYesNo));
  // The floor number is empty once the run is over, while the question is still open. The next run
  // has to wait for his answer.
  ASSERT_TRUE(Beats([] { return !ZKUserInfo::RicePotRecord()->playFloorID; }));
  Loop::Frames(100, 0.05);
  EXPECT_EQ(Tickets(), had - 1);
  Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupYesNo);  // he stays
  // Only his staying lets the next run begin, and with it goes the second ticket.
  EXPECT_TRUE(Happens([&] { return Tickets() == had - 2; }));
}

TEST_F(Tower, WhoLeavesAsTheLastKeeperFallsHasWonTheFloor) {
  SignIn(PartyType::RicePot);
  Enter(StartChallengeRicePotReq(1, false));
  auto& play = dynamic_cast<LocalRicePotBaseBattleInfo&>(Rules());
  // Floor 1 has two keepers, so this is the moment of the last kill, before the test has seen the
  // floor recorded as won.
  ASSERT_TRUE(Beats([&] { return play.GetCurrentKillCount() == 2; }));
  scene->Leave();
  ASSERT_TRUE(Opens(EPOPUP_TYPE::PopupGetReward));
  EXPECT_EQ(ZKUserInfo::RicePotRecord()->completeFloorID, 1);
  Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupGetReward);
  Loop::Frames(100, 0.05);
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupGetReward));         // he reads of it once
}

TEST_F(Tower, WhoLeavesAWonFloorIsNotLedToTheNextOne) {
  SignIn(PartyType::RicePot);
  LocalData::Set(RicePotAutoNextStage, true);
  Enter(StartChallengeRicePotReq(1, false));
  // The node may not exist yet, so it is looked for before it is asked whether it is active.
  ASSERT_TRUE(Beats([] { return Scene::FindNode("endLayOut") && Scene::FindNode("endLayOut")->Active(); }));
  scene->Leave();
  ASSERT_TRUE(Opens(EPOPUP_TYPE::PopupRicePot));
  // The next floor is set to follow by itself, so the popup must still be open after ten seconds.
  Loop::Frames(200, 0.05);
  EXPECT_TRUE(IsOpen(EPOPUP_TYPE::PopupRicePot));
}

TEST_F(Tower, HardDungeonsSendOneAfterTheOtherAndCanBeRepeated) {
  SignIn(PartyType::RicePotHard);
  // A target of two means that the second run starts without another request from the test: the
  // count ends at 2 and two tickets are gone.
  Chosen<HardTowerRun> = {.repeatDungeonTargetCount = 2};
  auto had = ZKUserInfo::GetRicepotHardTicket();
  Enter(RicePotHardDungeonStartReq(1001), Define::Scene::RicePotHardScene);
  auto& run = *Chosen<HardTowerRun>;
  ASSERT_TRUE(Beats([&] { return IsOpen(EPOPUP_TYPE::PopupRicepotHardResult); }));
  EXPECT_EQ(run.repeatDungeonCurrentCount, 2);
  EXPECT_EQ(ZKUserInfo::GetRicepotHardTicket(), had - 2);
  EXPECT_FALSE(run.listItem.empty());
  EXPECT_EQ(ZKUserInfo::my.ricepotImmediatelyDataList[0]->dungeonID, 1001);
}

TEST_F(Tower, WhoLeavesTheHardTowerBetweenTwoRunsPaysForNoOther) {
  SignIn(PartyType::RicePotHard);
  Chosen<HardTowerRun> = {.repeatDungeonTargetCount = 2};
  auto had = ZKUserInfo::GetRicepotHardTicket();
  Enter(RicePotHardDungeonStartReq(1001), Define::Scene::RicePotHardScene);
  // The pause lies between the first run, which is paid for, and the second, which is not yet.
  ASSERT_TRUE(Beats([&] { return Rules().battleStat.Get() == EBATTLE_STATE::PAUSE; }));
  auto asked = scene->MayLeave();
  ASSERT_TRUE(Opens(EPOPUP_TYPE::PopupRicepotHardRepeatExit));
  // Five seconds with the question open: the second run must not start and take a ticket
  // meanwhile.
  Loop::Frames(100, 0.05);                                   // he thinks about it
  Managers::Get<PopupStack>().PopupCanvas().node().Find("exitBtn")->Get<Button>()->Click();
  ASSERT_TRUE(Reaches("AFKTrainingScene"));
  EXPECT_EQ(ZKUserInfo::GetRicepotHardTicket(), had - 1);
}

TEST_F(Tower, AHardDungeonWhoseWaveIsNotCountedEndsAtOnce) {
  SignIn(PartyType::RicePotHard);
  Chosen<HardTowerRun> = {.repeatDungeonTargetCount = 2};
  auto had = ZKUserInfo::GetRicepotHardTicket();
  Enter(RicePotHardDungeonStartReq(1001), Define::Scene::RicePotHardScene);
  world.server.game.refuse["RicePotHardDungeonClearWaveReq"] = Errors(9);
  // Measured in game time, so the speed at which the test runs its frames does not matter.
  auto begun = Clock::Game();
  ASSERT_TRUE(Beats([&] { return IsOpen(EPOPUP_TYPE::PopupRicepotHardResult); }));
  EXPECT_LT(Clock::Game() - begun, 30);                     // of 90 seconds
  EXPECT_EQ(ZKUserInfo::GetRicepotHardTicket(), had - 1);  // nor does the next one begin
}

// As the next run begins, the line is cut: before the server hears of it, or before its answer is sent. Either way it
// begins once, and costs one ticket.
struct CutRun : Tower, testing::WithParamInterface<bool> {
  // Cuts the line at the first request of this name. With the parameter false the server ignores
  // that request, so it has to be sent again to have any effect. With true the server handles it
  // and only the answer is lost, so a repeated request must not count twice.
  void CutAt(std::string request) {
    world.server.game.asked.Subscribe([=, this, cut = false](auto& name, auto&) mutable {
      auto& game = world.server.game;
      // Whatever is asked next ends the ignoring, so the same request gets through when it is sent
      // again.
      game.ignore.clear();
      // The name is compared first, so other requests do not use up the one cut. The flag lives in
      // the listener and stays set from then on.
      if (name != request || std::exchange(cut, true)) return;
      if (!GetParam()) game.ignore = {request};
      game.CutAll();
    });
  }
};
TEST_P(CutRun, OfAKnownFloorBeginsOnce) {
  auto had = RepeatAWonFloor();
  CutAt("StartContinueRicePotReq");
  // Waits for fewer than had - 1 and not for had - 2 itself, so that a run paid twice reaches the
  // check below and fails there with had - 3.
  ASSERT_TRUE(Beats([&] { return Tickets() < had - 1; }));
  LocalData::Set(RicePotRepeat, false);
  ASSERT_TRUE(Happens([&] { return Rules().battleStat.Get() == EBATTLE_STATE::BATTLE; }));
  EXPECT_EQ(Tickets(), had - 2);
  EXPECT_EQ(ZKUserInfo::RicePotRecord()->killCount, 0);
}
TEST_P(CutRun, OfANewFloorIsWonByWhoLeavesAsTheLastKeeperFalls) {
  SignIn(PartyType::RicePot);
  for (int floor : {1, 2}) {               // the second one is being reported already
    Enter(StartChallengeRicePotReq(floor, false));
    // Set up anew for each floor, since one call cuts only once.
    CutAt("AddRicePotKillVerDecompositionCountReq");
    auto& play = dynamic_cast<LocalRicePotBaseBattleInfo&>(Rules());
    // On floor 1 he leaves at the second kill, on floor 2 when the connection is already down with
    // the report under way. Both have to count as won.
    ASSERT_TRUE(Beats(
        [&] { return floor == 1 ? play.GetCurrentKillCount() == 2 : !Managers::Server().IsConnected(); }));
    scene->Leave();
    EXPECT_TRUE(Opens(EPOPUP_TYPE::PopupGetReward));
    EXPECT_EQ(ZKUserInfo::RicePotRecord()->completeFloorID, floor);
    Managers::Scene().ReturnAfkScene();
    ASSERT_TRUE(Reaches("AFKTrainingScene"));
  }
}
TEST_P(CutRun, OfTheHardTowerBeginsOnce) {
  SignIn(PartyType::RicePotHard);
  Chosen<HardTowerRun> = {.repeatDungeonTargetCount = 2};
  auto had = ZKUserInfo::GetRicepotHardTicket();
  Enter(RicePotHardDungeonStartReq(1001), Define::Scene::RicePotHardScene);
  // The first start has been answered by now, so the cut strikes the start of the second run.
  CutAt("RicePotHardDungeonStartReq");
  ASSERT_TRUE(Beats([&] { return IsOpen(EPOPUP_TYPE::PopupRicepotHardResult); }));
  EXPECT_EQ(Chosen<HardTowerRun>->repeatDungeonCurrentCount, 2);
  EXPECT_EQ(ZKUserInfo::GetRicepotHardTicket(), had - 2);
}
TEST_P(CutRun, OfTheHardTowerIsEnteredOnce) {
  SignIn(PartyType::RicePotHard);
  auto had = ZKUserInfo::GetRicepotHardTicket();
  ASSERT_TRUE(Happens([] { return Scene::FindFirst<BattleSceneBase>()->OnLoadingComplete.Last().has_value(); }));
  auto entrance = New<PBRicepotHardEntrance>();
  entrance->partyType = PartyType::RicePotHard;
  entrance->info = DataManager::GetRicepotHardDungeonInfoByDungeonID(1001);
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRicepotHardEntrance, entrance);
  ASSERT_TRUE(Opens(EPOPUP_TYPE::PopupRicepotHardEntrance));
  // Set before any start is asked for, so here it is the entrance itself that is cut.
  CutAt("RicePotHardDungeonStartReq");
  // A handle and not a pointer, because the button can vanish with its popup while the loop is
  // still pressing it.
  Handle<Button> start = Managers::Get<PopupStack>().PopupCanvas().node().Find("startBtn")->Get<Button>();
  EXPECT_TRUE(Happens([&] {                // however often he presses
    if (start) start->Click();
    return Scene::Active().name == "RicePotHardScene";
  }));
  // Many presses and a request sent again still make one entry and one ticket.
  EXPECT_EQ(ZKUserInfo::GetRicepotHardTicket(), had - 1);
}
// The same value names the test and steers CutAt: false is Unheard, true is Unanswered.
INSTANTIATE_TEST_SUITE_P(, CutRun, testing::Bool(), [](auto& info) { return info.param ? "Unanswered" : "Unheard"; });

}  // namespace
