// A fight against the world boss, from its request to the damage that the server keeps.
#include "../world.hpp"
#include "core/notices.hpp"
#include "net/game/game_server_manager.hpp"
#include "scenes/auth/guest_entry.hpp"
#include "scenes/boss/boss_rules.hpp"
#include "scenes/boss/boss_scene.hpp"
#include "state/bosses/world_boss.hpp"
#include "state/party/parties.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"
#include "ui/popup/popup_stack.hpp"

namespace {

using Define::EPOPUP_TYPE, Defines::PartyType, Defines::WorldBossDungeonType;

// Takes a player from signing in to a world boss and home again, and compares what the client
// shows with what the server keeps. Enter builds on SignIn: it saves a party for the boss, notes
// the choice, sends the start request and waits for the scene to load. Rules, Party and Fights
// read the scene it leaves behind, so they need Enter first. Press serves the windows that follow
// a fight and needs no scene.
struct WorldBoss : testing::Test {
  World world;
  Handle<BossSceneBase> scene;

  void SignIn() {
    world.application->Boot();
    Start(EnterAsGuest());
    ASSERT_TRUE(Reaches("AFKTrainingScene"));
    // The scene's name isn't enough: the requests that follow need the game server, and no change
    // of scene may still be under way.
    ASSERT_TRUE(Happens([] { return Managers::GameServer().IsConnectGameServer() && !Managers::Scene().MoveScene(); }));
  }
  void Enter(WorldBossDungeonType boss) {
    SignIn();
    // A copy, so that the story party keeps its own number. The leading colons reach the type,
    // which the method Party hides in here.
    auto party = New<::Party>(*ZKUserInfo::GetPartyInfo(PartyType::Story));
    party->PartyID = PartyType::WorldBossDungeon1;
    Managers::Server().Send(SetPartyReq(party));
    // The start request names this party, so its saving has to be through first.
    ASSERT_TRUE(Happens([] { return bool(ZKUserInfo::GetPartyInfo(PartyType::WorldBossDungeon1)); }));
    // The scene reads the choice when it loads; without one it leads home again, as a later test
    // shows.
    Chosen<WorldBossFight> = {boss, PartyType::WorldBossDungeon1};
    Managers::Server().Send(StartWorldBossDungeonReq(boss, PartyType::WorldBossDungeon1, 1));
    scene = Seen<BossSceneBase>();
    ASSERT_TRUE(scene && Happens([&] { return scene->OnLoadingComplete.Last().has_value(); }));
  }
  BossBattleInfo& Rules() { return dynamic_cast<BossBattleInfo&>(*scene->BattleInfo); }
  DungeonPlayerInfo& Party() { return *Rules().GetLocalPlayer(); }
  // Looks only into the given popup, since names such as backBtn occur in several. The click is
  // part of the awaited condition, whose truth ends the wait, so one call clicks once. It is false
  // if the popup or a button that takes clicks doesn't come in time.
  static bool Press(EPOPUP_TYPE popup, std::string_view name) {  // as soon as it can be
    return Happens([&] {
      auto* open = dynamic_cast<PopupStack&>(Managers::Popup()).GetActivePopupBox(popup);
      if (!open) return false;
      for (auto* button : open->node().GetAllInChildren<Button>())
        if (button->node().name == name && button->interactable) return button->Click(), true;
      return false;
    });
  }
  bool Fights() { return Happens([&] { return Rules().battleStat.Get() == EBATTLE_STATE::BATTLE; }); }
};

}  // namespace

TEST_F(WorldBoss, TheBackKeyClosesTheChatBeforeItAsksWhetherToLeave) {
  Enter(WorldBossDungeonType::VivAzo);
  ASSERT_TRUE(Fights());
  auto& chat = scene->ChatVisibleObservable();
  auto isAsked = [] { return Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupYesNo); };
  chat.Set(true);
  ShowPush("A notice comes.");                // and leaves the key to what lies under it
  ASSERT_TRUE(Happens([] { return Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupPush); }));
  EXPECT_TRUE(BackKey::Press());
  EXPECT_FALSE(chat);
  // Half a second, in which a question raised by the first press would have appeared.
  Loop::Frames(10, 0.05);
  EXPECT_FALSE(isAsked());
  EXPECT_TRUE(BackKey::Press());
  EXPECT_TRUE(Happens(isAsked));
}

TEST_F(WorldBoss, TheDamageOfTwoMinutesIsTheScore) {
  Enter(WorldBossDungeonType::VivAzo);
  ASSERT_TRUE(Fights());
  // The party can't fall, so time alone ends the fight.
  Rules().testGodModeType = Define::GodModeType::Player;
  // A reference to the running values; the numbers to compare later are copied out of it.
  auto& fight = Rules().scoreDungeonData;

  auto smaller = New<::Party>(*ZKUserInfo::GetPartyInfo(PartyType::WorldBossDungeon1));
  // Zero leaves the fifth place empty, so four units remain after the refresh.
  smaller->CharacterType5 = 0;
  Managers::Server().Send(SetPartyReq(smaller));
  // RefreshParty works from the client's own record, which changes only with the answer.
  ASSERT_TRUE(Happens([] { return ZKUserInfo::GetPartyInfo(PartyType::WorldBossDungeon1)->CharacterType5 == 0; }));
  scene->RefreshParty();
  EXPECT_TRUE(Happens([&] { return Party().listUnit.size() == 4; }));
  auto before = fight.score;

  world.server.game.CutAll();
  ASSERT_TRUE(Happens([] { return !Managers::GameServer().IsConnectGameServer(); }));
  float stood = fight.currentTime;
  // One frame would move a running clock by 0.05 seconds. Without a connection it stands, and so
  // the two floats can be compared exactly.
  Loop::Frame(0.05);
  EXPECT_EQ(fight.currentTime, stood);

  // Nothing here connects again: the client does so by itself, or the clock would not reach its
  // end.
  ASSERT_TRUE(Happens([&] { return Rules().IsBattleEnd(); }));
  EXPECT_EQ(fight.currentTime, 120);
  auto score = fight.score;
  // The score from before the party changed is kept and added to.
  EXPECT_GT(score, before);
  ASSERT_TRUE(Press(EPOPUP_TYPE::PopupWorldBossDungeonResult, "confirm"));
  ASSERT_TRUE(Press(EPOPUP_TYPE::PopupWorldBossDungeonResultSelect, "recordBtn"));
  ASSERT_TRUE(Press(EPOPUP_TYPE::PopupWorldBossDungeonUI, "backBtn"));  // the way home leads through the lobby
  EXPECT_TRUE(Reaches("AFKTrainingScene"));
  auto& bosses = ZKUserInfo::my.worldBossDungeonInfo;
  EXPECT_EQ(bosses->GetWorldBossDungeonDeal(WorldBossDungeonType::VivAzo), score);

  // Who missed the answer saves again. It counts once; everybody hears of it, and it was this day's fight.
  Managers::Server().Send(
      EndWorldBossDungeonReq(true, WorldBossDungeonType::VivAzo, PartyType::WorldBossDungeon1, score));
  // Emptied, so that the number can only come from the server. Had the second saving been added, a
  // score of 1,000 would come back as 2,000.
  bosses->bossDataList = {};
  Managers::Server().Send(GetWorldBossDugeonDataReq());
  EXPECT_TRUE(Happens([&] { return bosses->GetWorldBossDungeonDeal(WorldBossDungeonType::VivAzo) == score; }));
  EXPECT_EQ(bosses->GetSubBossDayPlayAbleCount(WorldBossDungeonType::VivAzo), 0);
  Managers::Server().Send(GetWorldBossDungeonRankingDataReq());
  EXPECT_TRUE(
      Happens([&] { return !bosses->rankUserDataList.empty() && bosses->rankUserDataList[0]->totalDeal == score; }));
}

TEST_F(WorldBoss, WhoGivesUpFindsTheLobbyAgain) {
  Enter(WorldBossDungeonType::VivAzo);
  scene->Leave();
  ASSERT_TRUE(Press(EPOPUP_TYPE::PopupWorldBossDungeonUI, "backBtn"));
  EXPECT_TRUE(Reaches("AFKTrainingScene"));
}

TEST_F(WorldBoss, WhereThereIsNoBossTheWayLeadsHome) {
  SignIn();
  // One case without any choice, one with a number that belongs to no boss.
  std::optional<WorldBossFight> none, unknown = {{WorldBossDungeonType(7), PartyType::WorldBossDungeon1}};
  for (auto& chosen : {none, unknown}) {
    Chosen<WorldBossFight> = chosen;
    Managers::Scene().LoadScene(Define::Scene::WorldBoss);
    // The scene does come up before it turns back.
    ASSERT_TRUE(Seen<BossSceneBase>());
    EXPECT_TRUE(Reaches("AFKTrainingScene"));
    EXPECT_TRUE(Happens([] { return Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupConfirm); }));
  }
}

TEST_F(WorldBoss, TheLobbyAsksForTheNextPhaseWhenItsTimeHasCome) {
  SignIn();
  // Looked up at each call, because an answer may put another object in its place.
  auto season = [] { return ZKUserInfo::GetSeasonData(Defines::SeasonType::WorldBossDungeon); };
  auto ends = season()->stateTime;
  season()->seasonState = int(Defines::WorldBossDungeonSeasonState::Play);
  // The phase ended a second ago for the client alone. The server still has the true time, so its
  // return shows that the lobby asked.
  season()->stateTime = Clock::Utc() - TimeSpan::Seconds(1);
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupWorldBossDungeonUI);
  EXPECT_TRUE(Happens([&] { return season()->stateTime == ends; }));
  EXPECT_TRUE(Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupWorldBossDungeonUI));
}
