// The training field, from signing in on.
#include "battle/unit/operations.hpp"
#include "core/character_manager.hpp"
#include "core/scene/failure_panel.hpp"
#include "engine/ui/scroll.hpp"
#include "model/rules/item_numbers.hpp"
#include "net/game/game_server_manager.hpp"
#include "scenes/hub/main_menu.hpp"
#include "scenes/hub/training_panel.hpp"
#include "state/bosses/boss_raid.hpp"
#include "state/items/items.hpp"
#include "state/local_data.hpp"
#include "state/party/parties.hpp"
#include "state/shop/memberships.hpp"
#include "state/shop/shop.hpp"
#include "state/units/units.hpp"
#include "training_field.hpp"
#include "ui/menu/menu_button.hpp"
#include "ui/widgets/bubble.hpp"

namespace {

// Shared steps for the tests below. Panel looks its object up on each call, so it follows a change
// of scene, but it needs one to exist. Training throws std::bad_cast if other rules are in force.
struct TrainingField : InTraining {
  AFKTrainingBattleInfo& Training() { return dynamic_cast<AFKTrainingBattleInfo&>(Rules()); }
  AFKTrainingBattleUI& Panel() { return *Scene::FindFirst<AFKTrainingBattleUI>(); }
  // Kills the monsters on each poll until the server counts exactly one stage more, then waits for
  // the next fight. It doesn't suit a boss, after whom the count starts at 1 again.
  bool ReachesNextStage() {
    int stage = Progress().currentPoint;
    return Happens([&] {
      Rules().CheatMonsterDie();
      return Progress().currentPoint == stage + 1;  // the server has moved on
    }) && Fights();
  }
  void ReachBoss() { Reach(Training().GetMaxStage()); }
  // From stage 1 to 3 it reports 2, waits until the field stands there, and then reports 3. It
  // does nothing if the stage is already reached. A failed assertion leaves only this helper, and
  // the calling test runs on.
  void Reach(int stage) {                  // one by one, as the server counts them
    while (Training().Stage() < stage) {
      int next = Progress().currentPoint + 1;
      AFKTrainingBattleInfo::Report(1, next);
      ASSERT_TRUE(Happens([&] { return Training().Stage() == next; }));
    }
  }
  // Goes the player's way to the boss: reach the last stage, press the panel's button, and confirm
  // in the popup. On return the fight against the boss is under way.
  void ChallengeBoss() {
    ASSERT_TRUE(Fights());
    ReachBoss();
    ASSERT_TRUE(Happens([&] { return Panel().IsBossBtnActive(); }));
    Panel().bossBtnNormal->Click();
    Node* start = nullptr;
    // The wait also fills start, and ends only when both the popup and its button are there.
    ASSERT_TRUE(Happens([&] {
      auto* popup = Scene::FindNode("PopupAFKBossInfo");
      return popup && (start = popup->Find("startBtn"));
    }));
    // Pressed on each poll until the stage has changed, not just once.
    ASSERT_TRUE(Happens([&] {
      start->Get<Button>()->Click();
      return Training().IsBossStage();
    }));
    ASSERT_TRUE(Fights());
  }
};

}  // namespace

TEST_F(TrainingField, ThePartyFightsOnStageAfterStage) {
  Enter();
  ASSERT_TRUE(Fights());
  EXPECT_EQ(Rules().GetLocalPlayer()->listUnit.size(), 5u);
  EXPECT_FALSE(Rules().GetAnotherTeamPlayer()->listUnit.empty());
  EXPECT_TRUE(ReachesNextStage());
}

TEST_F(TrainingField, ADefeatLeadsBackToTheSavePoint) {
  Enter();
  ASSERT_TRUE(Fights());
  // The whole party falls at once, so the fight has to end before a new one begins.
  Rules().GetLocalPlayer()->SetDie();
  EXPECT_TRUE(Happens([&] { return Rules().IsBattleEnd(); }));
  EXPECT_TRUE(Fights());
  // A save point of 0 means that there is none yet, and the party then starts at stage 1; with a
  // save point of 5 it would be 5.
  EXPECT_EQ(Progress().currentPoint, std::max(Progress().savePoint, 1));
  EXPECT_FALSE(Rules().GetLocalPlayer()->IsAllDie());
}

TEST_F(TrainingField, ALostConnectionStopsTheFightAndComingBackResumesIt) {
  Enter();
  ASSERT_TRUE(Fights());
  auto& game = world.server.game;
  // The request for the next stage gets no answer, so the fight stays ended until the line is cut.
  game.ignore = {"StartAFKTraningReq"};
  ASSERT_TRUE(Happens([&] {
    Rules().CheatMonsterDie();
    return Rules().IsBattleEnd();
  }));
  game.CutAll();
  game.ignore.clear();
  EXPECT_TRUE(Happens([&] {                // what was never answered is asked again
    // The day's popups stop the fight.
    if (Managers::GameServer().IsConnectGameServer()) Managers::Popup().ClearPopupBox();
    return Rules().battleStat.Get() == EBATTLE_STATE::BATTLE;
  }));
}

TEST_F(TrainingField, WhoIsAskedWhetherToTryAgainGetsInWhenTheLineIsBack) {
  auto& game = world.server.game;
  // Refused before the application starts, so already the first entry fails. That is why the
  // sign-in is started by hand here and not with Enter.
  game.refuse["StartAFKTraningReq"] = Errors(9);
  world.application->Boot();
  Start(EnterAsGuest());
  ASSERT_TRUE(Happens(FailurePanel::Asks));
  game.refuse.clear();
  game.CutAll();
  // Nobody answers the panel. The return of the line alone has to load the field and take the
  // question away.
  EXPECT_TRUE(Happens([] {
    auto* field = Scene::FindFirst<AFKTrainingSceneInit>();
    return field && field->OnLoadingComplete.Last();
  }));
  EXPECT_FALSE(FailurePanel::Asks());
}

TEST_F(TrainingField, ARefusalDoesNotStopTheFight) {
  Enter();
  ASSERT_TRUE(Fights());
  auto& game = world.server.game;
  // Both the start of a stage and the check of the earnings are refused, and a new fight must
  // begin all the same.
  game.refuse["StartAFKTraningReq"] = game.refuse["CheckAFKTraningTimeRewardReq"] = Errors(9);
  ASSERT_TRUE(Happens([&] {
    Rules().CheatMonsterDie();
    return Rules().IsBattleEnd();
  }));
  EXPECT_TRUE(Fights());
  game.refuse.clear();
  // Read after the refusals are lifted, so the wait below shows that progress is counted again, by
  // one stage.
  int stage = Progress().currentPoint;
  EXPECT_TRUE(Happens([&] {
    Managers::Popup().ClearPopupBox();
    Rules().CheatMonsterDie();
    return Progress().currentPoint == stage + 1;
  }));
}

TEST_F(TrainingField, ASavedPartyTakesTheFieldWhenItsEditorIsClosed) {
  Enter();
  ASSERT_TRUE(Fights());
  // A copy, so the player's own party stays as it is until the server has accepted the change; the
  // wait below looks for exactly that.
  auto smaller = New<Party>(*ZKUserInfo::GetPartyInfo(Defines::PartyType::AFKTraning));
  // Zero empties the fifth place, so four units are expected on the field.
  smaller->CharacterType5 = 0;
  auto& mine = *Rules().GetLocalPlayer();
  // Put in by hand, to see that the buffs of the old party don't pass to the new one.
  mine.regionPartyBuffList = {New<RegionPartyBuff>()};  // that the old party has earned
  Managers::Server().Send(SetPartyReq(smaller));
  ASSERT_TRUE(Happens([] { return ZKUserInfo::GetPartyInfo(Defines::PartyType::AFKTraning)->CharacterType5 == 0; }));
  Loop::Frames(2, 0.05);
  // Saving alone doesn't bring the new party on; this call stands for the editor being closed, and
  // the field changes after it.
  scene->SetLockChangeParty(true);
  EXPECT_TRUE(Happens([&] { return mine.listUnit.size() == 4; }));
  EXPECT_TRUE(mine.regionPartyBuffList.empty());
  EXPECT_TRUE(Fights());
}

TEST_F(TrainingField, ThePartyOfAnotherDungeonLeavesItWhereItIs) {
  Enter();
  // Stage 2 and not the first, so that a restart from the beginning would show in the last check.
  Reach(2);
  ASSERT_TRUE(Fights());
  auto tower = New<Party>(*ZKUserInfo::GetPartyInfo(Defines::PartyType::AFKTraning));
  tower->PartyID = Defines::PartyType::RicePot;
  Managers::Server().Send(SetPartyReq(tower));
  ASSERT_TRUE(Happens([] { return bool(ZKUserInfo::GetPartyInfo(Defines::PartyType::RicePot)); }));
  Loop::Frames(2, 0.05);
  scene->SetLockChangeParty(true);         // its editor was closed
  // Two seconds of play, time enough for a wrong change of party to show.
  Loop::Frames(40, 0.05);
  EXPECT_EQ(Training().Stage(), 2);
}

TEST_F(TrainingField, WhoFellBesideHisManOfStrawIsBackInTheNextStage) {
  Enter();
  ASSERT_TRUE(Fights());
  auto& mine = *Rules().GetLocalPlayer();
  auto& fallen = *mine.listUnit[1];
  // The decoy joins the list of the player's units, which makes six of five. When the hero falls
  // there are five again, one of them the decoy.
  UnitLogicExtension::SummonUnit(fallen, fallen.Position(), UnitPlayType::DECOY,
                                 "bolt_" + fallen.unitInfoScript->prefabName.str(), 30);
  ASSERT_TRUE(Happens([&] { return mine.listUnit.size() == 6; }));
  fallen.hp = 0;
  ASSERT_TRUE(Happens([&] { return mine.listUnit.size() == 5; }));
  ASSERT_TRUE(ReachesNextStage());
  // The number alone proves nothing, since four units and a decoy are five too. Each must be a
  // real unit, so the decoy is gone and the fallen hero is back.
  for (auto& unit : mine.listUnit) EXPECT_EQ(unit->unitPlayType, UnitPlayType::UNIT);
  EXPECT_EQ(mine.listUnit.size(), 5u);
}

TEST_F(TrainingField, ANewWeaponGivesItsFormFromTheNextStageOn) {
  Enter();
  ASSERT_TRUE(Fights());
  auto& hero = *Rules().GetLocalPlayer()->GetLeader();
  EXPECT_FALSE(hero.skills.isUseableMetamorphosisSkill);
  auto sword = New<ItemData>();
  // The same number goes to the item and to the hero's weapon slot, which is what ties the two
  // together. The item must also be among the player's items, as done below.
  sword->ItemUID = ZKUserInfo::GetUnitInfo(hero.UnitID())->ignitionWeapon = 987654;
  sword->ItemType = 3009002;
  ZKUserInfo::my.Items.push_back(sword);
  ASSERT_TRUE(ReachesNextStage());
  EXPECT_TRUE(hero.skills.isUseableMetamorphosisSkill);
}

TEST_F(TrainingField, MonstersOnTheirWayLeaveWithAFightThatIsBrokenOff) {
  Enter();
  ASSERT_TRUE(Fights());
  auto& monsters = *Rules().GetAnotherTeamPlayer();
  // Waits for monsters that are still on their way, since without them the test would have nothing
  // to look for.
  ASSERT_TRUE(Happens([&] { return !monsters.addUnit.empty(); }));
  Training().Restart(Define::AFK_COVER_TYPE::NEXTSTAGE);
  ASSERT_TRUE(Happens([&] { return Rules().IsBattleEnd(); }));
  ASSERT_TRUE(Fights());
  // Looks at the units in the scene and not at the list: a monster left over from the broken fight
  // would still stand there without being listed.
  for (auto* unit : Scene::FindAll<UnitLogic>())
    if (unit->owner.get() == &monsters)
      EXPECT_TRUE(std::ranges::count(monsters.listUnit, UnitRef(unit))) << unit->UnitID();
}

TEST_F(TrainingField, AMembershipGivesMoreHoursOnlyAsLongAsItRuns) {
  Enter();
  ASSERT_TRUE(Fights());
  // Fires the event that renews the panel and gives it two frames before the text is read.
  auto hours = [&] {
    ZKUserInfo::my.OnChangeResult.Fire();
    Loop::Frames(2, 0.05);
    return Panel().rewardTick->text()->text.Get();
  };
  auto without = hours();
  auto membership = New<MonthlyMembershipData>();
  membership->goodsID = DataManager::GetMonthlyMembershipInfo(Defines::MembershipType::Dasko)->goodsID;
  membership->endDaySeason = INT_MAX;
  ZKUserInfo::my.shopData->monthlyMembershipDatas = {membership};
  EXPECT_NE(hours(), without);
  // The membership stays in the list and only its last day changes, so the list must not be taken
  // as proof that it still runs.
  membership->endDaySeason = 0;
  EXPECT_EQ(hours(), without);
}

TEST_F(TrainingField, EachStageRenewsTheEarningsInTheMenuToo) {
  Enter();
  ASSERT_TRUE(Fights());
  // A reference to the text itself, so the later Get reads what is shown then. before is a copy of
  // the old value.
  auto& share = Seen<IngameMainMenuUI>()->rewardPercentText->text()->text;
  auto before = share.Get();
  // An hour passes for the clock, so that there are new earnings for the menu to show.
  Clock::SetUtc(Clock::Utc() + TimeSpan::Hours(1));
  ASSERT_TRUE(ReachesNextStage());
  Loop::Frames(2, 0.05);
  EXPECT_NE(share.Get(), before);
}

TEST_F(TrainingField, AfterALostConnectionThePartyWearsWhatThePlayerOwnsNow) {
  Enter();
  ASSERT_TRUE(Fights());
  world.server.game.CutAll();
  // The loss is waited for first. Otherwise the next wait could be over at once, with the old
  // connection still standing.
  ASSERT_TRUE(Happens([] { return !Managers::GameServer().IsConnectGameServer(); }));
  ASSERT_TRUE(Happens([] { return Managers::GameServer().IsConnectGameServer(); }));
  auto found = New<ItemData>();
  found->ItemUID = 987654;
  ZKUserInfo::my.Items.push_back(found);
  Training().Restart(Define::AFK_COVER_TYPE::NEXTSTAGE);
  EXPECT_TRUE(Happens([&] {
    Managers::Popup().ClearPopupBox();
    // Exactly once: the item must be there, but not be added a second time on another restart.
    return std::ranges::count(Rules().GetLocalPlayer()->equipItems, found) == 1;
  }));
}

TEST_F(TrainingField, AfterALostConnectionTheMenuLeadsToEventsThatHaveBegun) {
  Enter();
  auto offered = [] {
    // Hidden buttons are searched too, and the node's own switch decides whether the button is
    // offered.
    return std::ranges::any_of(Scene::FindAll<MenuButton>(Hidden::Include), [](auto* button) {
      return button->node().name == "SeasonEventJoinBtn" && button->node().ActiveSelf();
    });
  };
  ASSERT_TRUE(Happens(offered));
  // An empty list together with its event makes the button go, so its return can only come from
  // what the new connection brings.
  ZKUserInfo::my.userTimeEventList = PlayerState::NewList();
  ZKUserInfo::my.OnChangeUserTimeEvent.Fire();
  ASSERT_TRUE(Happens([&] { return !offered(); }));
  world.server.game.CutAll();
  EXPECT_TRUE(Happens(offered));
}

TEST_F(TrainingField, TenMinutesOfTrainingLeadToTheNextFloor) {
  Enter();
  ASSERT_TRUE(Fights());
  int rewards = 0, bosses = 0;
  // Bound to the scene as its owner. It counts the answers that bring earnings, of which at least
  // one is expected.
  Managers::Server().Events().OnCheckAFKTraningTimeRewardAck.Subscribe(scene.get(), [&] { ++rewards; });
  auto& rules = dynamic_cast<AFKTrainingBattleInfo&>(Rules());
  auto start = Clock::Game();
  auto* panel = Seen<AFKTrainingBattleUI>();
  EXPECT_TRUE(panel->ingamePartyInfo->ActiveSelf());
  bool cut = false, ordersSkills = false;
  EXPECT_TRUE(Happens([&] {
    Managers::Popup().ClearPopupBox();       // the player closes what opens
    // The test takes on the boss as soon as the last stage is being fought, and counts how often
    // it has done so.
    if (rules.IsLastStage() && !rules.IsBossStage() && rules.battleStat.Get() == EBATTLE_STATE::BATTLE)
      rules.EnterBossStage(), ++bosses;
    ordersSkills |= rules.IsBossStage() && panel->bossPartyInfo->ActiveSelf();
    // The first boss is fought without help; from the second attempt on the monsters are killed,
    // so that a higher floor can be reached within the ten minutes.
    if (rules.IsBossStage() && bosses > 1) rules.CheatMonsterDie();  // too strong for a newcomer
    // The line is cut once, after 300 of the 600 seconds; cut keeps it from happening on each
    // later poll.
    if (!cut && Clock::Game() - start > 300) world.server.game.CutAll(), cut = true;
    return Clock::Game() - start > 600;
  }));
  EXPECT_GT(rewards, 0);
  EXPECT_GT(bosses, 0);
  EXPECT_TRUE(ordersSkills);
  EXPECT_GT(Progress().floor, 1);
  EXPECT_TRUE(Fights());
}

TEST_F(TrainingField, ABossIsToldOfWhereNoScreenCoversTheField) {
  using enum Define::EPOPUP_TYPE;
  Enter();
  // The first round has PopupLock open and the notice must stay away; the second has the field
  // uncovered and it must come.
  for (bool rests : {true, false}) {
    ASSERT_TRUE(Fights());
    Reach(Training().GetMaxStage() - 1);
    ASSERT_TRUE(Fights());                 // what the way has paid is closed
    if (rests) Managers::Popup().ShowPopupBox(PopupLock);
    ASSERT_TRUE(Happens([=] { return Managers::Popup().IsPopupActive(PopupLock) == rests; }));
    ReachBoss();
    auto isTold = [] { return Managers::Popup().IsPopupActive(PopupAniEffectNoStop); };
    if (!rests) EXPECT_TRUE(Happens(isTold));
    // Fifty frames of 0.02 make one second of play. The pause of a millisecond of real time gives
    // work outside the frames a chance to finish.
    for (int i = 0; rests && i < 50; ++i, usleep(1000)) {
      Loop::Frame(0.02);
      ASSERT_FALSE(isTold());
    }
    // The button and the menu's sign are there in both rounds; only the notice depends on what
    // covers the field.
    EXPECT_TRUE(Panel().IsBossBtnActive());
    EXPECT_TRUE(scene->mainMenuUI->bossObj->ActiveSelf());
    // A defeat takes the party off the last stage, so that the second round can reach it anew.
    Rules().GetLocalPlayer()->SetDie();    // and back to the save point
    ASSERT_TRUE(Happens([&] { return !Training().IsLastStage(); }));
  }
}

TEST_F(TrainingField, ASavePointsRewardWaitsUntilThePlayerHasNothingOpen) {
  using enum Define::EPOPUP_TYPE;
  Enter();
  ASSERT_TRUE(Fights());
  auto& popups = Managers::Popup();
  popups.ShowPopupBox(PopupOption);
  ASSERT_TRUE(Happens([&] { return popups.IsPopupActive(PopupOption); }));
  Reach(Training().GetMaxStage() - 1);
  auto isTold = [&] { return popups.IsPopupActive(PopupPushGetReward); };
  Loop::Frames(50, 0.02);
  EXPECT_FALSE(isTold());
  // A reference to the player's own field: giving it a room puts him in a raid, and setting it to
  // null takes him out.
  auto& raidRoom = ZKUserInfo::my.bossRaidInfo->CurrentRoomInfo;
  raidRoom = New<MultiRaidRoomClientData>();
  // With the popup closed the raid room alone must still hold the reward back. Only when both are
  // gone may it open.
  popups.ClosePopupBox(PopupOption);
  Loop::Frames(50, 0.02);
  EXPECT_FALSE(isTold());
  raidRoom = nullptr;
  EXPECT_TRUE(Happens(isTold));
}

TEST_F(TrainingField, ABossWhoIsBeatenOpensTheNextFloor) {
  Enter();
  ChallengeBoss();
  EXPECT_TRUE(Panel().bossTimerObj->Active());
  // Against a boss the party can't be changed.
  EXPECT_FALSE(scene->IsChangeParty());
  EXPECT_TRUE(Happens([&] {
    Rules().CheatMonsterDie();
    return Progress().floor == 2;
  }));
  EXPECT_TRUE(Happens([] { return Managers::Popup().IsPopupActive(Define::EPOPUP_TYPE::PopupAFKFloorClearInfo); }));
  EXPECT_EQ(Training().Floor(), 2);
  // On the new floor the stages count from 1 again, so this checks more than the floor's number.
  EXPECT_EQ(Progress().currentPoint, 1);
  EXPECT_FALSE(Training().IsBossStage());
}

TEST_F(TrainingField, ABossWhoWinsSendsThePartyBackAndIsNotChallengedByItselfAgain) {
  Enter();
  ASSERT_TRUE(Fights());
  // With this switch on the boss is challenged without the button, so reaching the last stage is
  // enough here.
  Panel().bossDirecttoggle->Click();
  ReachBoss();
  ASSERT_TRUE(Happens([&] { return Training().IsBossStage() && Rules().battleStat.Get() == EBATTLE_STATE::BATTLE; }));
  EXPECT_FALSE(Panel().IsBossBtnActive());
  Rules().GetLocalPlayer()->SetDie();
  EXPECT_TRUE(Happens([&] { return !Training().IsBossStage() && Progress().currentPoint < 5; }));
  EXPECT_TRUE(Fights());
  EXPECT_EQ(Progress().floor, 1);
  // The defeat turns the switch off, both in what is stored and in what the panel shows; otherwise
  // the party would run into the same boss again.
  EXPECT_FALSE(LocalData::Get(LocalData::KeyType::AfkBossDirect));
  EXPECT_FALSE(Panel().bossDirecttoggle->isOn);
}

TEST_F(TrainingField, ABossWaitsForALostConnectionButNotForAPlayerWhoLeaves) {
  Enter();
  ChallengeBoss();
  world.server.game.CutAll();
  ASSERT_TRUE(Happens([] { return !Managers::GameServer().IsConnectGameServer(); }));
  // Read while the line is down. The exact comparison after it is back holds only if the boss's
  // time stood still in between.
  float left = Training().LeftBossTime();
  ASSERT_TRUE(Happens([] { return Managers::GameServer().IsConnectGameServer(); }));
  EXPECT_EQ(Training().LeftBossTime(), left);
  EXPECT_TRUE(Happens([&] {
    Managers::Popup().ClearPopupBox();
    return Training().LeftBossTime() < left;
  }));
  EXPECT_TRUE(Training().IsBossStage());

  Managers::Scene().ReturnAfkScene();
  // The old scene has to be gone first, or the search after it could find that one again.
  ASSERT_TRUE(Happens([&] { return !scene; }));
  scene = Seen<AFKTrainingSceneInit>();
  ASSERT_TRUE(Happens([&] { return scene->OnLoadingComplete.Last().has_value(); }));
  EXPECT_TRUE(Fights());
  // Leaving gives up the challenge: the party trains again, still on the first floor.
  EXPECT_FALSE(Training().IsBossStage());
  EXPECT_EQ(Progress().floor, 1);
}

TEST_F(TrainingField, ANewcomerIsNotSentToABossWhoIsStillLocked) {
  Enter();
  auto* tip = Scene::FindNode("NoticeUI")->Get<Bubble>();
  constexpr int BossWaits = 901194;
  // Three hundred frames of 0.05 are fifteen seconds of play, and the text is compared after each,
  // so even a short showing fails the test.
  for (int i = 0; i < 300; ++i, usleep(1000)) {
    Loop::Frame(0.05);
    ASSERT_NE(tip->desc->text()->text.Get(), Managers::String().GetString(BossWaits));
  }
}

TEST_F(TrainingField, WhatThePartyEarnsIsTakenFromItsPanel) {
  Enter();
  ASSERT_TRUE(Fights());
  auto gold = [] { return ZKUserInfo::GetResourceValue(Extension::ToID(Defines::ItemCoinType::Gold)); };
  auto before = gold();
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupOption, PopupArg::empty());  // the fight rests under it
  // An hour's earnings make sure that there is gold to take.
  Clock::SetUtc(Clock::Utc() + TimeSpan::Hours(1));
  Panel().timeRewardBtn->Click();
  // The popup is looked up on each poll and its button pressed for as long as the gold hasn't
  // grown, so the popup may open late or close in between.
  EXPECT_TRUE(Happens([&] {
    auto* popup = Scene::FindNode("PopupAFKFloorInfo");
    if (popup) popup->Find("receiveRewardBtn")->Get<Button>()->Click();
    return gold() > before;
  }));
  EXPECT_TRUE(Happens([] { return Managers::Popup().IsPopupActive(Define::EPOPUP_TYPE::PopupAFKTrainingReward); }));
  // What was taken must not stay on the account of earned time, so the tick is back at zero.
  EXPECT_EQ(Progress().rewardCheckTick, 0);
}

TEST_F(TrainingField, MoreComesWhileThePlayerLooksThroughWhatWasEarned) {
  Enter();
  ASSERT_TRUE(Fights());
  Panel().timeRewardBtn->Click();
  Node* popup = nullptr;
  ASSERT_TRUE(Happens([&] { return popup = Scene::FindNode("PopupAFKFloorInfo"); }));
  Loop::Frames(5, 0.05);
  auto& row = *popup->Find("scrollViewDict")->Get<ScrollView>();
  row.movement = ScrollMovement::Free;                       // so little would all fit
  // Moves the row as the player would; the check at the end wants it in the same place after the
  // new earnings have come in.
  row.MoveContent({-50, 0});
  Clock::SetUtc(Clock::Utc() + TimeSpan::Hours(1));
  Managers::Server().Send(CheckAFKTraningTimeRewardReq(""));
  // Waits for the answer to be booked, since before that the panel has nothing new to show and its
  // row would stay put anyway.
  ASSERT_TRUE(Happens([] { return Progress().rewardCheckTick >= 60; }));
  Loop::Frames(2, 0.05);
  EXPECT_EQ(row.content->AnchoredPosition(), Vec2(-50, 0));
}

TEST_F(TrainingField, TheMissionOfTheDayCountsOnInAnOpenPanel) {
  Enter();
  ASSERT_TRUE(Fights());
  Panel().timeRewardBtn->Click();
  Node* count = nullptr;
  ASSERT_TRUE(Happens([&] {
    auto* popup = Scene::FindNode("PopupAFKFloorInfo");
    return popup && (count = popup->Find("progressCountText"));
  }));
  // Reads the same label each time without opening the popup again, so a change can only come from
  // the open panel renewing itself.
  auto shown = [&] { return count->Get<Label>()->text.Get(); };
  auto before = shown();
  Reach(Training().Stage() + 2);
  EXPECT_TRUE(Happens([&] { return shown() != before; })) << before;
}

TEST_F(TrainingField, ASceneThatCannotBeHadLeadsBack) {
  Enter();
  Managers::Scene().LoadScene(Define::Scene::Loading);  // there is no such bundle
  Node* back = nullptr;
  // The wait also keeps the button it finds, which is then pressed.
  ASSERT_TRUE(Happens([&] { return back = Scene::FindNode("Go back"); }));
  back->Get<Button>()->Click();
  EXPECT_TRUE(Reaches("AFKTrainingScene"));
}

TEST_F(TrainingField, PopupsThatWereReservedOpenOnComingBack) {
  Enter();
  // The popup is reserved only after the first visit is marked as done, so that it is the return
  // which has to open it.
  ASSERT_TRUE(Happens([] { return ZKUserInfo::my.FirstMain; }));
  Managers::Popup().ReservationPopup(Define::EPOPUP_TYPE::PopupSelectServer, PopupArg::empty());
  Managers::Scene().ReturnAfkScene();
  EXPECT_TRUE(Happens([] { return Managers::Popup().IsPopupActive(Define::EPOPUP_TYPE::PopupSelectServer); }));
  // The reservation is used up by opening, so the popup won't come again on the next return.
  EXPECT_FALSE(Managers::Popup().IsReservationPopup());
}
