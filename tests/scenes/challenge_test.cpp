// Challenge floors: parties that are sent over a map, the fights with whom they meet, and what a floor pays.
#include "arena_fight.hpp"
#include "battle/hud/exit_button.hpp"
#include "core/scene/failure_panel.hpp"
#include "engine/ui/pointer.hpp"
#include "scenes/challenge/challenge_scene.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/items/items.hpp"
#include "state/party/parties.hpp"
#include "state/story/story.hpp"
#include "ui/popup/popup_base.hpp"

namespace {

using Define::EPOPUP_TYPE, Defines::PartyType;

// Brings a signed-in player to the map of a challenge floor. Begin comes first and stops in
// MANAGE, where parties can still be arranged; tests that want to walk or fight switch to
// COMMANDER themselves.
struct Challenge : InArena {
  using InArena::InArena;
  Handle<ChallengeSceneInit> map;

  void Begin(int floor) {
    SignIn(PartyType::Story);
    // A copy, so that the story party doesn't itself get the new PartyID. The server has to accept
    // it before the floor is loaded, because the map needs a party to send out.
    auto party = New<Party>(*ZKUserInfo::GetPartyInfo(PartyType::Story));
    party->PartyID = PartyType::Challenge1;
    ASSERT_EQ(Asks(SetPartyReq(party)), Errors::S_OK);
    // LoadScene takes no floor, so the choice has to be stored before the call.
    Chosen<ChallengeFight> = {floor};
    Managers::Scene().LoadScene(Define::Scene::Challenge);
    map = Seen<ChallengeSceneInit>();
    ASSERT_TRUE(map && In(EDUNGEON_STATE::MANAGE));
    map->BattleInfo->testGodModeType = Define::GodModeType::Player;
  }
  // Tests the handle in each round, because the scene may go away during the wait.
  bool In(EDUNGEON_STATE state) { return Happens([=, this] { return map && map->GetDungeonState() == state; }); }
  UnitCommander& Mine() { return *map->commanders->GetCommander(PartyType::Challenge1); }
  static void Confirm(EPOPUP_TYPE popup) {
    ASSERT_TRUE(Opens(popup));
    ASSERT_TRUE(Happens([=] {
      // Back is pressed in each round until the popup is gone, so a press that comes too early
      // does no harm.
      if (auto* open = Managers::Get<PopupStack>().GetActivePopupBox(popup)) open->PressBackButton();
      return !IsOpen(popup);
    }));
  }
  void Defeat(const char* camp) {
    auto* monsters = Scene::FindFirst<ChallengeMonsterTrigger>();
    for (auto* one : Scene::FindAll<ChallengeMonsterTrigger>()) if (one->node().name == camp) monsters = one;
    // Walking up to the camp is what starts the fight; nothing else here switches to BATTLE.
    Mine().Move(monsters->commander->node().WorldPosition());
    ASSERT_TRUE(In(EDUNGEON_STATE::BATTLE)) << camp;
    ASSERT_TRUE(
        Happens([&] { return map->BattleInfo->CheatMonsterDie(), IsOpen(EPOPUP_TYPE::PopupChallengeBattleResult); }));
    Confirm(EPOPUP_TYPE::PopupChallengeBattleResult);
    EXPECT_TRUE(Happens([&] { return monsters->IsDone(); }));
  }
};

TEST_F(Challenge, AFloorIsClearedWhenAllItsMonstersHaveFallenAndPaysOnce) {
  Begin(1);
  map->SetDungeonState(EDUNGEON_STATE::COMMANDER);
  Defeat("Slimes");
  EXPECT_LT(Mine().navMesh->speed, Mine().speed);           // the floor's rule: fights make slow
  Defeat("Foxes");
  // Read before the last camp falls, so that the difference of 5000 is what the cleared floor
  // pays.
  auto gold = ZKUserInfo::GetResourceValue(1001000);
  Defeat("King");
  Confirm(EPOPUP_TYPE::PopupChallengeResult);
  EXPECT_EQ(ZKUserInfo::GetResourceValue(1001000), gold + 5000);
  EXPECT_TRUE(Opens(EPOPUP_TYPE::PopupChallengeDungeonSelect));  // at home
  EXPECT_EQ(ZKUserInfo::GetFOCTreasureClearCount(1), 1);

  // Reports the same floor as cleared a second time, past the user interface. The server answers
  // with S_OK, yet the gold stays where it was.
  auto again = New<FloorOfChallengeData>();
  again->floorNumber = 1;
  again->clearedFloor = Defines::FloorOfChallengeStateType::Cleared;
  EXPECT_EQ(Asks(EndFloorOfChallengeDataReq(again)), Errors::S_OK);
  EXPECT_EQ(ZKUserInfo::GetResourceValue(1001000), gold + 5000);
}

TEST_F(Challenge, APartyThatWasNeverMadeCanBeFilled) {
  Begin(1);
  // The party that follows Challenge1 by number. The check below makes sure that it doesn't exist
  // yet, so it must be the tap that creates it.
  auto second = PartyType(int(PartyType::Challenge1) + 1);
  ASSERT_FALSE(ZKUserInfo::GetPartyInfo(second));
  Pointers::Tap(*Scene::FindNode("IngameChallengePartyUI2"));
  EXPECT_TRUE(Happens([=] { return ZKUserInfo::GetPartyInfo(second) && Scene::FindNode("teamSettingBtn")->Active(); }));
}

TEST_F(Challenge, AFightStandsStillWhileItsMenuIsOpen) {
  Begin(1);
  map->SetDungeonState(EDUNGEON_STATE::COMMANDER);
  Mine().Move(Scene::FindFirst<ChallengeMonsterTrigger>()->commander->node().WorldPosition());
  ASSERT_TRUE(In(EDUNGEON_STATE::BATTLE));
  auto press = [](const char* name) { Scene::FindNode(name)->Get<Button>()->Click(); };
  press("IngamePauseBtn");
  EXPECT_TRUE(Scene::FindNode("menuObj")->GetInParents<Canvas>());  // it is seen
  map->BattleInfo->CheatMonsterDie();
  // Three seconds of frames (60 times 0.05) show that the result is held back and not merely late.
  // After the menu closes it has to open without another blow.
  Loop::Frames(60, 0.05);
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupChallengeBattleResult));
  press("closeBtn");
  EXPECT_TRUE(Opens(EPOPUP_TYPE::PopupChallengeBattleResult));
}

// With downloaded content the game fetches its bundles from the sample server, where the test can
// withhold a single one.
struct FetchedChallenge : Challenge { FetchedChallenge() : Challenge(Content::Downloaded) {} };
TEST_F(FetchedChallenge, GoesOnWhenAResultCannotBeHad) {
  world.server.sent = [](auto& call, auto& answer) {
    if (call.path == "/linux/popup/popupchallengebattleresult/root") answer = {.status = 404};
  };
  Begin(1);
  map->SetDungeonState(EDUNGEON_STATE::COMMANDER);
  Mine().Move(Scene::FindFirst<ChallengeMonsterTrigger>()->commander->node().WorldPosition());
  ASSERT_TRUE(In(EDUNGEON_STATE::BATTLE));
  // Defeat can't be used here, since it waits for the very popup that doesn't arrive.
  ASSERT_TRUE(Happens([&] {
    map->BattleInfo->CheatMonsterDie();
    return FailurePanel::Asks();
  }));
  EXPECT_TRUE(Decide("Not now"));
  // Giving up the popup must lead back to the map; otherwise the fight would wait for a result
  // that nobody can close.
  EXPECT_TRUE(In(EDUNGEON_STATE::COMMANDER));
}

TEST_F(Challenge, AFloorThatStandsStillCanBeLeft) {
  Begin(1);
  map->SetDungeonState(EDUNGEON_STATE::COMMANDER);
  map->SetCommanderModePause(true);
  auto* exit = Scene::FindFirst<IngameExitBtn>();
  ASSERT_TRUE(exit);
  exit->node().Get<Button>()->Click();
  ASSERT_TRUE(Opens(EPOPUP_TYPE::PopupYesNo));
  Managers::Get<PopupStack>().GetActivePopupBox(EPOPUP_TYPE::PopupYesNo)->node().Find("OkBtn")->Get<Button>()->Click();
  ASSERT_TRUE(Happens([] { return Managers::Scene().MoveScene(); }));
  // A pause that is set during the scene change must not hold the change up.
  map->SetCommanderModePause(true);          // while it goes
  EXPECT_TRUE(Reaches("AFKTrainingScene"));
}

TEST_F(Challenge, ReachingTheGateEndsAFloorThatIsOnlyWonWithoutItsGuards) {
  Begin(2);
  map->SetDungeonState(EDUNGEON_STATE::COMMANDER);
  // Puts the party straight at the gate, past the guards, who are all still standing.
  Mine().SetNavMeshPosition({48, 0, -60});
  ASSERT_TRUE(Opens(EPOPUP_TYPE::PopupChallengeResult));
  auto floor = Find(ZKUserInfo::my.challengeDataList, &FloorOfChallengeData::floorNumber, 2);
  ASSERT_TRUE(floor);
  // The floor has ended and left a record, but it doesn't count as cleared.
  EXPECT_EQ(floor->clearedFloor, Defines::FloorOfChallengeStateType::None);
}

TEST_F(Challenge, AnEndThatGetsLostIsToldAgainAndARefusedOneLeadsHome) {
  Begin(2);
  map->SetDungeonState(EDUNGEON_STATE::COMMANDER);
  // Without an answer the floor stays in RESULT and shows no popup, and the report remains open.
  world.server.game.ignore = {"EndFloorOfChallengeDataReq"};
  Mine().SetNavMeshPosition({48, 0, -60});
  ASSERT_TRUE(In(EDUNGEON_STATE::RESULT));
  Loop::Frames(20, 0.05);
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupChallengeResult));
  world.server.game.ignore.clear();
  // Set before the connection is cut, so that the repeated report meets the refusal. The player is
  // told of it and taken home instead of being left on the finished floor.
  world.server.game.refuse["EndFloorOfChallengeDataReq"] = Errors(9);
  world.server.game.CutAll();
  Confirm(EPOPUP_TYPE::PopupConfirm);
  EXPECT_TRUE(Reaches("AFKTrainingScene"));
}

// Beside the lever stands a party of fighters; it wants scouts.
TEST_F(Challenge, APointOfTheMapServesThoseWhomItWants) {
  Begin(2);
  map->SetDungeonState(EDUNGEON_STATE::COMMANDER);
  auto& lever = *Scene::FindFirst<ChallengeInteractionTrigger>();
  Mine().SetNavMeshPosition(lever.node().WorldPosition());
  // Five seconds beside the lever (100 times 0.05) show that standing there is not enough for the
  // wrong class.
  Loop::Frames(100, 0.05);
  EXPECT_FALSE(lever.IsDone());
  // The party changes its class without moving, so the point has to look again at who is there and
  // not only when somebody arrives.
  Mine().partyClassType = EUNIT_CLASS_TYPE::SCOUT;
  EXPECT_TRUE(Happens([&] { return lever.IsDone(); }));
  // The lever pays with speed, which now lies above the party's usual value.
  EXPECT_GT(Mine().navMesh->speed, Mine().speed);
}

TEST_F(Challenge, APointServesAPartyOnceAlsoWhenACutsceneCameBetween) {
  Begin(1);
  map->SetDungeonState(EDUNGEON_STATE::COMMANDER);
  auto& shrine = *Scene::FindFirst<ChallengeInteractionTrigger>();
  Mine().SetNavMeshPosition(shrine.node().WorldPosition());
  Loop::Frames(20, 0.05);
  // Interrupts the party's stay at the shrine: two frames in the cutscene, then two back on the
  // map, while it doesn't move.
  for (auto state : {EDUNGEON_STATE::EVENT, EDUNGEON_STATE::COMMANDER}) {
    map->SetDungeonState(state);
    Loop::Frames(2, 0.05);
  }
  ASSERT_TRUE(Happens([&] { return shrine.IsDone(); }));
  // Exactly one buff: coming back from the cutscene must neither lose the service nor grant it
  // twice.
  EXPECT_EQ(Mine().GetBattleBuff().size(), 1u);
}

}  // namespace
