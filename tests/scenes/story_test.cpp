// The story is played on its maps, against the sample server.
#include "state/story/hard_story.hpp"
#include "state/story/story.hpp"
#include "../world.hpp"
#include "battle/hud.hpp"
#include "battle/hud/effect_icons.hpp"
#include "battle/hud/speech.hpp"
#include "battle/hud/start_effect.hpp"
#include "battle/map/mission.hpp"
#include "battle/rules.hpp"
#include "core/game_connection.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/input.hpp"
#include "engine/ui/pointer.hpp"
#include "model/lists.hpp"
#include "model/popups/common.hpp"
#include "net/game/game_server_manager.hpp"
#include "scenes/auth/guest_entry.hpp"
#include "scenes/battle/battle_scene.hpp"
#include "scenes/story/hard_story_rules.hpp"
#include "state/items/items.hpp"
#include "state/story/story_run.hpp"
#include "state/party/party_rules.hpp"
#include "state/story/tutorials.hpp"
#include "state/units/units.hpp"
#include "ui/popup/popup_stack.hpp"

namespace {

using Define::EPOPUP_TYPE;

// Signs a guest in and plays stages to their end, mostly on automatic and with the party
// protected. Each test starts a stage with Begin, follows it through Mission and Completed, and
// calls Enters again whenever the game moves to another battle scene, since the helpers work on
// the scene found last.
struct StoryMap : testing::Test {
  World world;
  explicit StoryMap(Content content = Content::Shipped) : world(content) {}
  // Turns empty when the scene is destroyed, which a test uses to see that it was left.
  Handle<BattleSceneBase> scene;

  // Runs after the constructors, so a derived fixture can still change the server before the
  // player signs in. A failed ASSERT here also keeps the test itself from running.
  void SetUp() override {
    world.application->Boot();
    Start(EnterAsGuest());
    ASSERT_TRUE(Reaches("AFKTrainingScene"));
    ASSERT_TRUE(Happens([] { return Managers::GameServer().IsConnectGameServer() && !Managers::Scene().MoveScene(); }));
    // Both lessons are reported as learnt beforehand, or they would interrupt the first road.
    for (int lesson : {WhoStandsWhere, HowToFight}) {
      Managers::Server().Send(SetCheckTutorialDataReq(lesson));
      ASSERT_TRUE(Happens([=] { return ZKUserInfo::CheckTutorialClearList(lesson); }));
    }
  }
  static constexpr int WhoStandsWhere = 164, HowToFight = 1001;  // tutorials on the first road
  // Waits for a loaded scene of this content that isn't the one known so far, so an old scene
  // still standing isn't taken for the new one. Automatic play and protection belong to the scene
  // and are set in each anew.
  bool Enters(ECONTENT_TYPE content) {       // another scene than the one before
    auto before = scene;
    return Happens([&] {
      auto* found = Scene::FindFirst<BattleSceneBase>();
      if (!found || found == before.get() || found->Mode().content != content || !found->OnLoadingComplete.Last())
        return false;
      // Must come before Side, which looks into this scene.
      scene = found;
      Side().autoData.isAutoMoveAndUltimateSkill = true;
      scene->BattleInfo->testGodModeType = Define::GodModeType::Player;
      return true;
    });
  }
  void Begin(std::int64_t story) {
    Managers::Server().Send(StartStoryReq(story));
    ASSERT_TRUE(Enters(ECONTENT_TYPE::STORY));
  }
  // Enters has switched automatic play on, so it is taken back. The player can act once the
  // loading screen is gone and the dungeon has come to its battle state.
  void BeginByHand() {                       // as soon as the player can act
    Begin(101010100);
    Side().autoData.isAutoMoveAndUltimateSkill = false;
    ASSERT_TRUE(Happens([&] {
      return !Scene::FindNode("ingame_loading") && scene->DungeonState().GetDungeonState() == EDUNGEON_STATE::BATTLE;
    }));
  }
  DungeonPlayerInfo& Side() { return *scene->BattleInfo->GetLocalPlayer(); }
  // The number of the current mission, or 0 while there is none.
  int Mission() {
    return scene->BattleInfo->currentMissionCollision ? scene->BattleInfo->currentMissionCollision->eventID.value : 0;
  }
  static PopupBase* Popup(EPOPUP_TYPE type) { return Managers::Get<PopupStack>().GetActivePopupBox(type); }
  // Waits by itself until the popup is open and a button of this name can be pressed, so no test
  // has to wait for the window first. False means that it never came to that.
  static bool Press(EPOPUP_TYPE popup, std::string_view name) {
    return Happens([&] {
      auto* open = Popup(popup);
      for (auto* button : open ? open->node().GetAllInChildren<Button>() : std::vector<Button*>())
        if (button->node().name == name && button->IsInteractable()) return button->Click(), true;
      return false;
    });
  }
  // The last save point the game knows of. Stage 1 begins at 101010100, and each mission that is
  // done raises it by one.
  static std::int64_t Completed() { return ZKUserInfo::my.gameProgressInfo->completeStoryUID; }
};
struct FriendsStory : StoryMap { FriendsStory() { world.server.game.rich = true; } };  // he has friends
struct FetchedStory : StoryMap { FetchedStory() : StoryMap(Content::Downloaded) {} };

}  // namespace

TEST_F(StoryMap, AStageLeadsFromMissionToMissionAndOnToTheNext) {
  Begin(101010100);
  // They set out.
  ASSERT_TRUE(Happens([&] { return scene->DungeonState().GetDungeonState() == EDUNGEON_STATE::EVENT; }));
  ASSERT_TRUE(Happens([&] { return Mission() == 2; }));
  EXPECT_TRUE(Happens([] { return Completed() == 101010101; }));

  // The last save gets lost with the connection: it is sent again, and counts once.
  world.server.game.ignore = {"CompleteStoryReq"};
  // The lock tells that the last save is on its way. A few frames later the server has dropped it.
  ASSERT_TRUE(Happens([&] { return scene->BattleInfo->lockSave; }));
  Loop::Frames(5, 0.05);
  // Answer again before the cut, or the save that is sent anew would be lost as well.
  world.server.game.ignore = {};
  world.server.game.CutAll();
  ASSERT_TRUE(Press(EPOPUP_TYPE::PopupScenarioAllClear, "nextStageBtn"));
  // The window came after the repeated save, which raised the progress by one step and not by two.
  EXPECT_EQ(Completed(), 101010102);
  Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupAttendance_10day);  // signing in again has opened it
  ASSERT_TRUE(Enters(ECONTENT_TYPE::STORY));
  EXPECT_EQ(Chosen<StoryRun>->stage, 2);
}

TEST_F(StoryMap, ARefusedSaveIsReadAndLeadsBackToTheLastOne) {
  Begin(101010100);
  // Wait for the first save, so that only the second is refused.
  ASSERT_TRUE(Happens([] { return Completed() == 101010101; }));
  world.server.game.refuse["CompleteStoryReq"] = Errors(9);
  ASSERT_TRUE(Happens([] { return Popup(EPOPUP_TYPE::PopupConfirm); }));
  auto before = scene;
  Loop::Frames(60, 0.05);
  // After 3 s the scene still stands: nothing leads him away before he has confirmed.
  EXPECT_TRUE(before);                       // he reads it
  // The refusal ends before he confirms, so the second try can be saved.
  world.server.game.refuse.clear();
  ASSERT_TRUE(Press(EPOPUP_TYPE::PopupConfirm, "ConfirmBtn"));
  // The handle empties when the old scene is gone; then the stage is entered anew.
  ASSERT_TRUE(Happens([&] { return !before; }));
  ASSERT_TRUE(Enters(ECONTENT_TYPE::STORY));
  // The first save has held, so he starts at the second mission and not at the beginning.
  EXPECT_EQ(Mission(), 2);
  EXPECT_TRUE(Happens([] { return Completed() == 101010102; }));
}

TEST_F(StoryMap, ANewcomerLearnsOnTheRoadHowToFight) {
  // SetUp has had this lesson marked as learnt. Without its number the entry is no longer found in
  // the game's list, and the lesson is due again.
  Find(ZKUserInfo::my.popupTutorialClearList, &CheckTutorialData::tutorialID, HowToFight)->tutorialID = 0;
  Begin(101010100);
  auto next = [] { return Scene::FindNode("nexStepBtn"); };
  for (int step = 0; step < 3; ++step) {
    ASSERT_TRUE(Happens([&] { return next(); }));
    // Half a second passes while the text is open, and the leader must not move at all.
    float stood = Side().GetLeader()->Position().x;
    Loop::Frames(10, 0.05);
    EXPECT_EQ(Side().GetLeader()->Position().x, stood);      // all wait for the reader
    next()->Get<Button>()->Click();
    // Gives the pressed button time to go, or the next round might find it again.
    Loop::Frames(2, 0.05);
  }
  EXPECT_TRUE(Happens([] { return ZKUserInfo::CheckTutorialClearList(HowToFight); }));
  EXPECT_TRUE(Happens([&] { return Mission() == 2; }));
}

TEST_F(FetchedStory, GoesOnWhenWindowsCannotBeHad) {
  // The game fetches its content here, and the server has neither the party window nor the one at
  // the end of a stage: both answers become 404.
  world.server.sent = [](auto& call, auto& answer) {
    for (auto* popup : {"partyinfo", "scenarioallclear"})
      if (call.path == fmt::format("/linux/popup/popup{}/root", popup)) answer = {.status = 404};
  };
  Begin(101010100);
  // Opens the party window, which can't be fetched; the player is asked and puts it off.
  ZKUserInfo::PartySetting();
  EXPECT_TRUE(Decide("Not now"));
  // The failed window must not hold up the fight behind it.
  EXPECT_TRUE(Happens([&] { return Mission() == 2; }));
  EXPECT_TRUE(Decide("Not now"));            // to see what the stage has brought
  EXPECT_TRUE(Enters(ECONTENT_TYPE::STORY));
}

TEST_F(StoryMap, TheFieldTellsWhereThePartyIsSafe) {
  Begin(101010100);
  auto shown = [](const char* toast) { return Happens([=] { return Scene::FindNode(toast) != nullptr; }); };
  EXPECT_TRUE(shown("IngameJoinSafetyZoneToast"));           // where the road begins
  EXPECT_TRUE(shown("IngameJoinBattleZoneToast"));
  // The second message takes the place of the first; they are not shown together.
  EXPECT_FALSE(Scene::FindNode("IngameJoinSafetyZoneToast"));
}

TEST_F(StoryMap, AFightIsAnnouncedAndRingsTellWhoIsOnOnesSide) {
  Begin(101010100);
  // Taken before the first fight, while it is still hidden. The party walks there by itself, the
  // sign appears, and it hides again afterwards.
  auto* entry = Scene::FindFirst<BattleStartEffectUI>()->skeletonGraphic.get();
  auto ringed = [](UnitLogic& unit) {
    return unit.looks.selectIcon && unit.looks.selectIcon->node().GetInChildren<Image>();
  };
  EXPECT_FALSE(entry->node().ActiveSelf());
  EXPECT_TRUE(Happens([&] { return entry->node().Active(); }));
  EXPECT_TRUE(ringed(*Side().GetLeader()));
  for (auto* unit : Scene::FindAll<UnitLogic>()) if (unit->owner->IsMonster) EXPECT_FALSE(ringed(*unit));
  EXPECT_TRUE(Happens([&] { return !entry->node().ActiveSelf(); }));
}

TEST_F(StoryMap, TheStickOnTheScreenLeadsTheParty) {
  // On automatic the party would walk on its own and prove nothing about the stick.
  BeginByHand();
  float from = Side().GetLeader()->Position().x;
  auto corners = Scene::FindFirst<Joystick>()->rect().Corners();
  // Two opposite corners give the middle of the stick, where the finger goes down. Pulled 60 to
  // the right for a second, it must bring the leader more than 1 forward.
  auto stick = ((corners[0] + corners[2]) / 2).XY();
  Input::PressPointer(stick);
  Input::MovePointer(stick + Vec2{60, 0});
  Loop::Frames(20, 0.05);
  Input::ReleasePointer(stick);
  EXPECT_GT(Side().GetLeader()->Position().x, from + 1);
}

TEST_F(StoryMap, ATapOnAUnitsEffectsTellsMoreAboutThem) {
  BeginByHand();
  auto& leader = *Side().GetLeader();
  // Put on directly, so that there is an icon to tap without waiting for a monster to do it.
  leader.effects.TakeDeBuff(&leader, EDEBUFF_TYPE::DEF_DOWN_PER, 12.5f, 600, EUNIT_STATE::ACTIVE_SKILL);
  DebuffIconUI* icon = nullptr;
  ASSERT_TRUE(Happens([&] {
    icon = Scene::FindFirst<DebuffIconUI>();
    return icon && icon->node().GetInParents<Canvas>()->Enabled();  // no cutscene plays any more
  }));
  Loop::Frames(2, 0.05);
  // The details must not be there before the tap, or finding them afterwards would prove nothing.
  EXPECT_FALSE(Scene::FindNode("remainTime"));
  Pointers::Tap(icon->node());
  EXPECT_TRUE(Happens([] { return Scene::FindNode("remainTime"); }));  // of the one effect
}

TEST_F(StoryMap, WhoComesBackGoesOnFromTheLastSavePoint) {
  // 101010101 is the save after the first mission.
  Begin(101010101);
  EXPECT_EQ(Mission(), 2);
  EXPECT_GT(Side().GetLeader()->Position().x, 6);
  // Hidden triggers are searched as well, since one that is done may no longer be shown.
  EXPECT_TRUE(Scene::FindAll<MissionTrigger>(Hidden::Include)[0]->IsDone());

  scene->BattleInfo->testGodModeType = {};
  Side().SetDie();
  // Confirming the defeat leads back into the stage at the same save point, not to its beginning.
  ASSERT_TRUE(Press(EPOPUP_TYPE::PopupScenarioFail, "OkBtn"));
  ASSERT_TRUE(Enters(ECONTENT_TYPE::STORY));
  EXPECT_EQ(Mission(), 2);
}

TEST_F(StoryMap, AFightAgainstTimeIsLostWhenItRunsOut) {
  constexpr std::int64_t BeforeTheMoths = 101030201;
  // Progress is raised on both sides, so that the game and the server agree on where he may begin.
  ZKUserInfo::my.gameProgressInfo->completeStoryUID =
      world.server.game.players.All()[0]->data->gameProgressInfo->completeStoryUID = BeforeTheMoths;
  Begin(BeforeTheMoths);
  scene->BattleInfo->testGodModeType = {};
  // The time limit counts for a fight, so wait until one is on before cutting it short.
  ASSERT_TRUE(Happens([&] { return scene->BattleInfo->battleStat.Get() == EBATTLE_STATE::BATTLE; }));
  // A tenth of a second is left in place of the stage's own time, so the unprotected party loses
  // almost at once.
  Scene::FindFirst<MonsterTrigger>()->timeOut = 0.1f;
  EXPECT_TRUE(Happens([] { return Popup(EPOPUP_TYPE::PopupScenarioFail); }));
}

// Nobody is there to be invited before the stage is done.
TEST_F(StoryMap, AStageThatIsPlayedAgainBringsACitizenHome) {
  // 101010102 is the end of the stage: he has finished it before and now plays its second part
  // again.
  ZKUserInfo::my.gameProgressInfo->completeStoryUID =
      world.server.game.players.All()[0]->data->gameProgressInfo->completeStoryUID = 101010102;
  Begin(101010101);
  ASSERT_TRUE(Happens([] {
    auto* words = Scene::FindFirst<SpeechTextNoticeUI>();
    return words && words->node().GetInParents<Canvas>();  // they are seen
  }));
  // Citizen 109 is recorded first and then counted once among the resources, under 26000109.
  ASSERT_TRUE(Happens([] { return bool(ZKUserInfo::GetCaptureReward(109)); }));
  EXPECT_EQ(ZKUserInfo::GetResourceValue(26000109), 1);
  ASSERT_TRUE(Happens([] { return Popup(EPOPUP_TYPE::PopupAgitCitizenAwakeResult); }));
  Loop::Frames(200, 0.05);                   // he shows himself
  ASSERT_TRUE(Press(EPOPUP_TYPE::PopupAgitCitizenAwakeResult, "closeBtn"));
  // The reward has a window of its own, which must go too before the end of the stage is shown.
  Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupGetReward);
  ASSERT_TRUE(Press(EPOPUP_TYPE::PopupScenarioAllClear, "nextStageBtn"));  // it waits until both are read
  ASSERT_TRUE(Enters(ECONTENT_TYPE::STORY));
  EXPECT_EQ(Chosen<StoryRun>->stage, 2);
}

TEST_F(FriendsStory, KeepsItsLevelWhenThePartyChangesOnTheWay) {
  Managers::Server().Send(StoryFriendShipStartReq(101, 1));
  ASSERT_TRUE(Enters(ECONTENT_TYPE::SUB_STORY_DUNGEON));
  // How many of the party are not at level 5, the level this story gives to all.
  auto others = [&] {
    return std::ranges::count_if(Side().listUnit, [](auto& unit) { return unit->unitBaseData.level != 5; });
  };
  EXPECT_EQ(others(), 0);

  auto party = ZKUserInfo::CopyOfParty(Defines::PartyType::SubStoryDungeon);
  party->selFormation = Defines::PartyFormation::formationLevel3;  // with the same units
  // The server has to know the new formation as learnt before the party that uses it is sent.
  world.server.players.All()[0]->data->formation->formationLevel3 = 1;
  Managers::Server().Send(SetPartyReq(party));
  // The changed party has reached the field when its formation has. Units set up again on the way
  // must not fall back to their own levels.
  ASSERT_TRUE(Happens([&] { return Side().playerData.partyFormation == int(party->selFormation); }));
  EXPECT_EQ(others(), 0);
}

TEST_F(FriendsStory, ThatWasLostIsTriedAgainAndIsNotTold) {
  Managers::Server().Send(StoryFriendShipStartReq(101, 1));
  ASSERT_TRUE(Enters(ECONTENT_TYPE::SUB_STORY_DUNGEON));
  Side().SetDie();
  ASSERT_TRUE(Press(EPOPUP_TYPE::PopupScenarioFail, "OkBtn"));
  // Enters accepts only another scene, so the lost one has really been replaced.
  EXPECT_TRUE(Enters(ECONTENT_TYPE::SUB_STORY_DUNGEON));
  // A lost try must not count as a story that was told.
  EXPECT_EQ(ZKUserInfo::GetUnitInfo(101)->friendShipStoryClear, 0);
}

TEST_F(StoryMap, AHardStageEarnsStarsAndTheyBringRewards) {
  Managers::Server().Send(StoryHardDungeonStartReq(1, 2));  // it isn't open yet
  ASSERT_TRUE(Happens([] { return Managers::Popup().IsShowPopup(); }));
  // The refusal is closed, so its window isn't in the way of what the next stage opens.
  Managers::Get<PopupStack>().CloseAllPopupBox();
  Managers::Server().Send(StoryHardDungeonStartReq(1, 1));
  ASSERT_TRUE(Enters(ECONTENT_TYPE::HARD_STORY));
  ASSERT_TRUE(Happens([] { return Popup(EPOPUP_TYPE::PopupScenarioHardAllClear); }));
  auto play = ZKUserInfo::GetStoryHardChapterPlayData(1);
  // A stage keeps its stars as bits, one for each condition.
  EXPECT_EQ(play->stage1, 0b111);            // cleared, everybody beaten, in time; but with five units

  auto chapter = New<PBInt>();
  chapter->value = 1;
  // Stage 2 gets two stars on both sides without being played. With the three of stage 1 that
  // makes five, enough for the reward at three.
  play->stage2 = world.server.game.players.All()[0]->All<StoryHardChapterPlayData>()[0]->stage2 = 0b11;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupStoryHardRewardList, chapter);
  ASSERT_TRUE(Press(EPOPUP_TYPE::PopupStoryHardRewardList, "rewardBtn"));
  EXPECT_TRUE(Happens([] {
    return ZKUserInfo::GetStoryHardChapterPlayData(1)->rewardStar == 3 && Popup(EPOPUP_TYPE::PopupGetReward);
  }));
}

TEST_F(FriendsStory, AHardStageGoesOnForWhoLeavesItsPartyAsItIs) {
  Managers::Server().Send(StoryHardDungeonStartReq(1, 1));   // a first party is made on the way
  ASSERT_TRUE(Enters(ECONTENT_TYPE::HARD_STORY));
  // Closing the editor compares the party with the one that set out; the question to begin anew
  // would come as a PopupConfirm within the second that is waited.
  auto asksToBeginAnew = [&] {               // as the party's editor is closed
    scene->SetLockChangeParty(true);
    Loop::Frames(20, 0.05);
    return Popup(EPOPUP_TYPE::PopupConfirm) != nullptr;
  };
  EXPECT_FALSE(asksToBeginAnew());

  // A unit outside the party, so changing it must not count as a change of the party.
  constexpr int StaysAtHome = 111;
  bool chosen = false;
  // Wait for the answer before asking, or the check might pass merely because the change hadn't
  // arrived.
  auto listening = Managers::Server().Events().OnSelectUnitRegionTypeAck.Subscribe([&](int) { chosen = true; });
  Managers::Server().Send(SelectUnitRegionTypeReq(StaysAtHome, Defines::UnitRegionType::Family));
  ASSERT_TRUE(Happens([&] { return chosen; }));
  EXPECT_FALSE(asksToBeginAnew());
}

TEST(HardStoryStars, AreEarnedByTimeAndParty) {
  // A condition with its two values, and whether the party below earns its star.
  struct Case { Defines::STORY_HARD_CLEAR_BIT_FLAG type; int value1, value2; bool earned; };
  using enum Defines::STORY_HARD_CLEAR_BIT_FLAG;
  World world;                               // for its tables
  world.application->Boot();
  Start(EnterAsGuest());
  ASSERT_TRUE(Reaches("AFKTrainingScene"));
  // The rules stand on a bare node with one side and no scene, so only the clock and the party
  // decide.
  Node place("rules");
  auto& side = place.AddChild("side").Add<DungeonPlayerInfo>();
  side.playerData.accountID = ZKUserInfo::GetAccountID();
  side.playerData.partyData = {{0, 2}, {1, 105}, {2, 104}, {3, 987654}};  // nobody knows the last
  auto& rules = place.Add<HardStoryDungeonBattleInfo>();
  rules.listPlayer.push_back(&side);
  // 60.9 s.
  for (int i = 0; i < 1218; ++i) if (!rules.GetGameSpeedDown()) rules.HardStoryDungeonBattleInfo::FrameMove(0.05f);
  int regular = int(Defines::UnitRegionType::Regular), vorn = int(Defines::UnitRegionType::VORN);
  int scout = int(Defines::EUNIT_CLASS_TYPE::SCOUT), sword = int(Defines::EUNIT_CLASS_TYPE::REVAVOVEZ);
  // After 60.9 s a limit of 60 is still kept, as only whole seconds count, but 59 is not. Four
  // members keep a limit of 4 and break one of 3, so the unknown unit counts as a member too. With
  // no monsters around, all are beaten; the dungeon itself is not cleared, as the fight was never
  // won.
  for (auto [type, value1, value2, earned] : {Case{TIME_OUT, 60, 0, true},
                                              {TIME_OUT, 59, 0, false},
                                              {LIMIT_PARTY_COUNT, 4, 0, true},
                                              {LIMIT_PARTY_COUNT, 3, 0, false},
                                              {LESS_THAN_REGION_PARTY, regular, 1, false},
                                              {GRATER_THAN_REGION_PARTY, regular, 2, true},
                                              {LIMIT_REGION_PARTY, vorn, 9, false},
                                              {LESS_THAN_CLASS_PARTY, sword, 2, true},
                                              {GRATER_THAN_CLASS_PARTY, sword, 3, false},
                                              {LIMIT_CLASS_PARTY, scout, 0, true},
                                              {DIE_ALL_MONSTER, 0, 0, true},
                                              {DUNGEON_CLEAR, 0, 0, false}}) {
    HardStoryClearConditionScript condition;
    condition.ClearType = type;
    condition.ClearValue1 = value1;
    condition.ClearValue2 = value2;
    EXPECT_EQ(rules.IsClearCondition(condition), earned) << EnumName(type) << ' ' << value1 << ' ' << value2;
  }
}
