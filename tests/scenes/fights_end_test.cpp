// However a fight ends and whatever the server says to it, the player reads it, and nobody stays there.
#include "../tables/fill.hpp"
#include "arena_fight.hpp"
#include "battle/hud/exit_button.hpp"
#include "core/scene/failure_panel.hpp"
#include "engine/ui/input.hpp"
#include "state/arena/ranker_war.hpp"
#include "state/bosses/boss_score.hpp"
#include "state/bosses/data_world.hpp"
#include "state/bosses/event_score.hpp"
#include "state/bosses/other_boss.hpp"
#include "state/bosses/other_boss_score.hpp"
#include "state/bosses/world_boss.hpp"
#include "state/chosen.hpp"
#include "state/dungeons/daily_dungeons.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/dungeons/region_dungeons.hpp"
#include "state/guild/guild.hpp"
#include "state/minigames/summer_event.hpp"
#include "state/party/parties.hpp"
#include "state/record_setters.hpp"
#include "state/seasons.hpp"
#include "state/story/event_story.hpp"
#include "state/story/story_run.hpp"

namespace {

using namespace Defines;
using Define::EPOPUP_TYPE;
using Go = Define::Scene;

// One row of the table that the tests run through. The row's name becomes part of the test's name,
// choose fills in the choice before the scene is loaded, and end is the request name that the
// tests count, refuse or ignore.
struct Fight {
  const char* name;
  const char* end;  // the request that reports it
  Go scene;
  void (*choose)();  // as its lobby does, with what it asks for
  EPOPUP_TYPE later{};  // tells at home what a late answer has brought, where its handler doesn't
};
// GoogleTest prints a parameter with this when a test fails; without it the row would show up as
// raw bytes.
std::ostream& operator<<(std::ostream& out, const Fight& fight) { return out << fight.name; }

// The content is a template argument so that each use is a plain function without parameters, as
// Fight::choose needs.
template <ECONTENT_TYPE content>
void ChooseStory() {
  // A friend's story takes the id of the table's first row, the repeated event takes 11 and the
  // rest take 1, so MembersRoad ends up with dungeon 1.
  std::int64_t dungeon = content == ECONTENT_TYPE::SUB_STORY_DUNGEON ? Tables().FriendShipStoryInfo.Rows()[0]->storyID
                         : content == ECONTENT_TYPE::EVENT_REPEAT_DUNGEON ? 11
                                                                          : 1;
  Chosen<EventStoryFight> = {content, dungeon, 1};
}
template <DailyDungeonType type>
void ChooseDaily() {
  Chosen<DailyDungeonFight> = {type, 1};
}
// The rival is taken from the list of matches, so the matching data has to be asked for before
// element 0 is read.
void ChooseRival() {
  auto& war = *ZKUserInfo::my.rankWarData;
  InArena::Asks(GetRankerWarDataReq());
  InArena::Asks(GetRankerWarMatchingDataReq());
  war.rankerWarmatchUser = war.rankerWarmatchUsers[0];
}
void ChooseRankedRival() {
  auto& war = *ZKUserInfo::my.rankWarData;
  war.selectRankTier = WorldRankArenaTier::Tier2;
  Managers::Server().Send(GetWorldRankerArenaDataReq(WorldRankArenaTier::Tier2));  // answered in another way
  InArena::Asks(GetWorldRankerArenaMatchingDataReq(WorldRankArenaTier::Tier2));
  war.totalRankerWarmatchUser = war.totalRankerWarmatchUsers[0];
}
// The order counts: the guild is founded first, then its dungeon data is asked for, and only then
// is the party read from Guild().
void ChooseGuildBoss() {
  InArena::Asks(CreateGuildReq(GuildJoinType::freeJoin, "Lanterns", "", 0, 1, 1, 1, 1));
  InArena::Asks(GetGuildDungeonDataReq());
  Chosen<GuildBossFight> = {GuildBoss::GuardBoss1, Guild().GetGuildDungeonParty().first};
}
// The choice and the start request get the same account and count from the first boss in the
// player's own list, so both speak of one boss.
void ChooseOtherBoss() {
  InArena::Asks(OpenOtherWorldBossReq(BroadCastType::None));
  auto boss = ZKUserInfo::my.otherBossInfo->GetMyDungeonDataList()[0];
  Chosen<OtherBossFight> = {boss->openAccountID, boss->bossCreateCount};
  InArena::Asks(StartOtherWorldBossReq(boss->openAccountID, boss->bossCreateCount));
}
// The party follows from the boss: LastBoss takes the score party, Boss1 the trial party. The
// season's count is read when this runs, which is after SetUp has signed in.
template <OtherScoreBossType boss>
void ChooseOtherScore() {
  Chosen<OtherScoreFight> = {.bossType = boss,
                             .partyType = boss == OtherScoreBossType::LastBoss ? PartyType::OtherBossScoreDungeon
                                                                               : PartyType::OtherBossTrialDungeon,
                             .weekSeasonCount = ZKUserInfo::SeasonCount(SeasonType::Week)};
}
// The order of the rows matters. LostFight takes the first one, and Unfetched takes the last
// eight, from WorldBoss to RankedDuel, so a new row belongs between them unless LeadToLobbies is
// changed too.
const Fight fights[] = {
    {"Road", "ClearRevolutionRoadDungeonReq", Go::EventDungeon, ChooseStory<ECONTENT_TYPE::REVOLUTION_DUNGEON>},
    {"MembersRoad", "EndMemberRevolutionRoadDungeonReq", Go::EventDungeon,
     ChooseStory<ECONTENT_TYPE::MEMBER_REVOLUTION_DUNGEON>},
    {"EventStory", "EventDungeonEndReq", Go::EventDungeon, ChooseStory<ECONTENT_TYPE::SEASON_EVENT_SCENARIO_DUNGEON>},
    {"EventRepeat", "EventDungeonEndReq", Go::EventDungeon, ChooseStory<ECONTENT_TYPE::EVENT_REPEAT_DUNGEON>},
    {"FriendStory", "StoryFriendShipStartClearReq", Go::EventDungeon, ChooseStory<ECONTENT_TYPE::SUB_STORY_DUNGEON>},
    {"HardStory", "StoryHardDungeonClearReq", Go::HardStoryDungeon,
     [] { Chosen<StoryRun> = {1, 1}; }},
    {"Raid", "CompleteStoryReq", Go::TUTORIAL_BOSS_RAID, [] {}},
    {"Crown", "EndDailyDungeonReq", Go::DailyDungeonScene, ChooseDaily<DailyDungeonType::CrownGame>},
    {"Pelinra", "EndDailyDungeonReq", Go::DailyDungeonScene, ChooseDaily<DailyDungeonType::PelinrasFlower>},
    {"Defence", "EndDailyDungeonReq", Go::DailyDungeonScene, ChooseDaily<DailyDungeonType::AttackDeffence>},
    {"Region", "EndRegionTypeDungeonReq", Go::SingleRegionFloor, [] { Chosen<RegionFloorFight> = {101}; }},
    {"Season", "EventWaveDungeonEndReq", Go::SeasonAfkTraining, [] { Chosen<EventStoryFight> = {.dungeonID = 1}; }},
    {"Summer", "EndSummerEventDungeonReq", Go::SummerEventDungeon, [] { Chosen<SummerEventFight> = {1}; }},
    {"Challenge", "EndFloorOfChallengeDataReq", Go::Challenge, [] { Chosen<ChallengeFight> = {1}; }},
    {"BossScore", "EndBossScoreDungeonReq", Go::BossScoreDungeon,
     [] { Chosen<BossScoreFight> = {BossScoreDungeonType::ZararAruvOve}; }},
    {"EventScore", "EndEventScoreDungeonReq", Go::EventScoreDungeon,
     [] {
       // Type and id come from the same row, so they belong together whatever the table holds.
       auto& dungeon = *Tables().EventScoreDungeonInfo.Rows()[0];
       Chosen<EventScoreFight> = {.dungeonType = dungeon.dungeonType,
                                  .partyType = PartyType::EventScoreDungeon1,
                                  .dungeonID = dungeon.dungeonID};
     }},
    {"WorldBoss", "EndWorldBossDungeonReq", Go::WorldBoss,
     [] {
       Chosen<WorldBossFight> = {WorldBossDungeonType::VivAzo, PartyType::WorldBossDungeon1};
     }, EPOPUP_TYPE::PopupPush},
    {"GuildBoss", "EndGuildDungeonReq", Go::GuildBoss, ChooseGuildBoss, EPOPUP_TYPE::PopupPush},
    {"DataWorld", "EndDataWorldReq", Go::DataWorldDungeon,
     [] {
       Chosen<DataWorldFight> = {1, PartyType::DataWorldDungeon1};
     }, EPOPUP_TYPE::PopupPush},
    {"OtherBoss", "EndOtherWorldBossReq", Go::OtherBoss, ChooseOtherBoss},
    {"Trial", "OtherBossScoreEndReq", Go::OtherBossTrialDungeon, ChooseOtherScore<OtherScoreBossType::Boss1>},
    {"LastBoss", "OtherBossScoreEndReq", Go::OtherBossScoreDungeon, ChooseOtherScore<OtherScoreBossType::LastBoss>},
    {"Duel", "ResultRankerWarChallengeDataReq", Go::RankerWar, ChooseRival,
     EPOPUP_TYPE::PopupRankerWarResult},
    {"RankedDuel", "ResultWorldRankerArenaChallengeDataReq", Go::WorldRankerWar, ChooseRankedRival,
     EPOPUP_TYPE::PopupWorldRankerWarResult},
};

// Who has fought, and how he finds home: by the back key, and by what popups offer him to go on with.
struct FightsEnd : InArena, testing::WithParamInterface<Fight> {
  using InArena::InArena;
  Handle<BattleSceneBase> scene;
  // reports counts the requests named by the row's end since Begin was done. tried moves GoOn from
  // one button to the next and is never set back within a test.
  int reports = 0, tried = 0;
  bool told = false;  // he has seen an error

  void SetUp() override {
    world.server.game.seasons.Open(SeasonType::DataWorld, 1);
    SignIn(PartyType::Story);
    // Each party type gets its own copy of the story party, so whichever one a row chooses has
    // units in it. Copies are needed because PartyID is changed on each.
    for (auto& type : NamesOf(PartyType()).members) {
      auto party = New<Party>(*ZKUserInfo::GetPartyInfo(PartyType::Story));
      party->PartyID = PartyType(type.value);
      ZKUserInfo::SetParty(party);
    }
    // Adds one for each request with the row's name and nothing for others. Begin sets the count
    // to zero afterwards.
    world.server.game.asked.Subscribe([this](auto& name, auto&) { reports += name == GetParam().end; });
    Begin();
  }
  // Makes the choice, loads the scene and waits until the fight is past LOADING_COMPLETE. If the
  // wait fails, the assertion only leaves Begin, but SetUp has nothing left to do and GoogleTest
  // then skips the test's body.
  void Begin() {
    GetParam().choose();
    Managers::Scene().LoadScene(GetParam().scene);
    // scene is set anew on each poll, and the mode is compared too, so that another battle scene
    // isn't taken for the one asked for.
    ASSERT_TRUE(Happens([&] {
      scene = Scene::FindFirst<BattleSceneBase>();
      return scene && scene->Mode().scene == GetParam().scene && scene->OnLoadingComplete.Last() &&
             scene->GetDungeonState() != EDUNGEON_STATE::LOADING_COMPLETE;
    }));
    reports = 0;
  }
  // Returns null when no popup has the focus; GoOn then has no buttons to press.
  static PopupBase* Front() {
    for (auto* popup : Scene::FindAll<PopupBase>())
      if (popup->IsFocus()) return popup;
    return nullptr;
  }
  // Where he has to decide, he saves, and doesn't begin again; else he tries one button after the other.
  void GoOn() {
    // Only buttons of the popup in front that can be pressed just now are collected; what lies
    // behind it is left alone.
    std::vector<Button*> offered;
    if (auto* popup = Front())
      for (auto* button : popup->node().GetAllInChildren<Button>())
        if (button->IsInteractable()) offered.push_back(button);
    auto press = [&](std::initializer_list<std::string_view> names, int which) {
      std::vector<Button*> found;
      for (auto* button : offered)
        if (std::ranges::count(names, button->node().name)) found.push_back(button);
      // The remainder makes a growing number run round: with two buttons found, 0, 1 and 2 press
      // the first, the second and the first again. The check for empty also keeps it from dividing
      // by zero.
      if (!found.empty()) found[std::size_t(which) % found.size()]->Click();
      return !found.empty();
    };
    // The second list is tried only if the first has no button on offer. tried grows on each such
    // attempt, even if nothing was found to press.
    press({"cancleBtn", "recordBtn", "saveBtn"}, 0) ||
        press({"confirm", "confirmBtn", "ConfirmBtn", "OkBtn", "closeBtn", "leaveBtn", "backBtn", "exitBtn",
               "mainMoveBtn"},
              tried++);
  }
  // Ends the fight and presses on until the report has been sent. The comma gives false after
  // GoOn, so pressing alone doesn't end the wait.
  bool Reports() {
    scene->SetDungeonState(EDUNGEON_STATE::RESULT);
    return Happens([this] { return reports || (GoOn(), false); });
  }
  // Plays on until the scene is gone, with meanwhile called on each poll that has no change of
  // scene under way. True means that he got out in time.
  bool Leaves(std::function<void()> meanwhile = [] {}) {
    int frame = 0;
    constexpr int Longest = 6000;
    return Happens([&] {
             // Reaching the limit also ends the wait, but then the scene still exists and the last
             // condition makes the result false.
             if (!scene || ++frame > Longest) return true;
             if (Managers::Scene().MoveScene()) return false;
             meanwhile();
             told = told || IsOpen(EPOPUP_TYPE::PopupConfirm);
             // The back key comes at 20, 40 and so on, the buttons at 10, 30 and so on, so each
             // press has ten polls to take effect before the other way is tried.
             if (frame % 20 == 0) BackKey::Press();
             if (frame % 20 == 10) GoOn();
             return false;
           }) &&
           !scene;
  }
};

// The refusal is set once the fight runs, so it meets the report. He has to get out and also to
// have seen PopupConfirm on the way.
TEST_P(FightsEnd, Refused) {
  world.server.game.refuse[GetParam().end] = Errors(9);
  ASSERT_TRUE(Reports());
  EXPECT_TRUE(Leaves());
  EXPECT_TRUE(told);
}
TEST_P(FightsEnd, WithTheLineCut) {
  auto& game = world.server.game;
  game.ignore = {GetParam().end};
  ASSERT_TRUE(Reports());
  scene->LeaveEnded();  // he can't wait to go
  // While the report has no answer yet, leaving must not start a change of scene.
  EXPECT_FALSE(Managers::Scene().MoveScene());
  // Cleared before the line is cut, so that the repeated report gets its answer.
  game.ignore.clear();
  game.CutAll();
  // One report was left unanswered, and the second is the same request sent again after the cut.
  EXPECT_TRUE(Happens([this] { return reports == 2; }));
  EXPECT_TRUE(Leaves());
}
// Nobody presses anything once the report is out: the scene has to go by itself although no answer
// comes.
TEST_P(FightsEnd, Unanswered) {
  world.server.game.ignore = {GetParam().end};
  ASSERT_TRUE(Reports());
  // Taken from the popup stack's canvas and not from the scene, since it is looked at again after
  // the scene has gone.
  auto* sign = Managers::Get<PopupStack>().PopupCanvas().node().Child("wait");
  bool seen = false;
  // seen keeps that the sign was on at some time; the value after the comma decides when the wait
  // ends.
  EXPECT_TRUE(Happens([&] { return seen = seen || sign->ActiveSelf(), !scene; }));
  EXPECT_TRUE(seen && !sign->ActiveSelf());
  // Rows without a popup of their own are done here. For the others the line is cut, the report
  // gets its late answer, and the popup must open and yield to the back key.
  if (GetParam().later == EPOPUP_TYPE()) return;
  world.server.game.ignore.clear();
  world.server.game.CutAll();
  EXPECT_TRUE(Happens([&] {
    if (!IsOpen(GetParam().later)) Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupAttendance_10day);
    return IsOpen(GetParam().later);
  }));
  int frame = 0;
  EXPECT_TRUE(Happens([&] { return !IsOpen(GetParam().later) || (++frame % 20 == 0 && BackKey::Press(), false); }));
}
// Nothing that he asks for afterwards is answered well.
TEST_P(FightsEnd, FollowedByRefusals) {
  ASSERT_TRUE(Reports());
  // Subscribed only after the report went out, so that one isn't refused through this; whatever is
  // asked from here on gets its name put on the list.
  world.server.game.asked.Subscribe([this](auto& name, auto&) { world.server.game.refuse[name] = Errors(9); });
  EXPECT_TRUE(Leaves());
}
// Each answer that he needs afterwards is lost once.
TEST_P(FightsEnd, FollowedBySilence) {
  ASSERT_TRUE(Reports());
  std::set<std::string> lost;
  world.server.game.asked.Subscribe([&](auto& name, auto&) {
    // insert tells whether the name is new: the first request of a name is ignored, the next one
    // lifts that again. SignUserReq is spared, so signing in again isn't held up.
    if (name != "SignUserReq" && lost.insert(name).second) world.server.game.ignore.insert(name);
    else world.server.game.ignore.erase(name);
  });
  auto since = Clock::Real();
  EXPECT_TRUE(Leaves());
  // The silences must not add up to a minute or more by the real clock.
  EXPECT_LT(Clock::Real() - since, 60);
}
TEST_P(FightsEnd, Lost) {
  // With all his units destroyed the result is a defeat. The report isn't waited for here, only
  // the way out.
  if (auto* party = scene->BattleInfo->GetLocalPlayer())
    for (auto& unit : party->listUnit) unit->state = EUNIT_STATE::DESTORY;
  scene->SetDungeonState(EDUNGEON_STATE::RESULT);
  EXPECT_TRUE(Leaves());
}
TEST_P(FightsEnd, GivenUp) {
  // Where the mode has no way to leave early, there is nothing to press, and the test ends without
  // checking more.
  if (!scene->Mode().leave) return;
  auto* exit = Scene::FindFirst<IngameExitBtn>();
  ASSERT_TRUE(exit);
  exit->node().Get<Button>()->Click();
  EXPECT_TRUE(Leaves());
}
// With the empty prefix a test is called FightsEnd.Refused/Road. GoogleTest wants these names
// unique and made of letters, digits or underscores, which holds for new rows too.
INSTANTIATE_TEST_SUITE_P(, FightsEnd, testing::ValuesIn(fights),
                         [](auto& info) { return std::string(info.param.name); });

// The lobby or the choice that follows can't be fetched, and he doesn't wait for it.
constexpr int LeadToLobbies = 8;             // the last ones above
struct Unfetched : FightsEnd {
  Unfetched() : FightsEnd(Content::Downloaded) {
    // Set in the constructor, so it is in force before SetUp loads the first scene. For rankerwar
    // the path is /linux/popup/popuprankerwar/root, and it gets a 404.
    world.server.sent = [](auto& call, auto& answer) {
      for (auto* popup : {"worldbossdungeonui", "worldbossdungeonresultselect", "guilddungeonbossselectui",
                          "dataworldresultselect", "otherbossselectui", "otherbosstrialselectui", "rankerwar",
                          "totalrankerwar"})
        if (call.path == fmt::format("/linux/popup/popup{}/root", popup)) answer = {.status = 404};
    };
  }
  // Whenever the panel asks whether to try again he declines, so getting out can't depend on the
  // missing popup.
  bool LeavesThen() {
    return Leaves([] { if (FailurePanel::Asks()) Decide("Not now"); });
  }
};
// Leaves through the scene itself and not by the exit button, so each of the eight rows is really
// tried.
TEST_P(Unfetched, GivenUp) {
  scene->Leave();
  EXPECT_TRUE(LeavesThen());
}
TEST_P(Unfetched, Ended) {
  scene->SetDungeonState(EDUNGEON_STATE::RESULT);
  EXPECT_TRUE(LeavesThen());
}
INSTANTIATE_TEST_SUITE_P(, Unfetched, testing::ValuesIn(std::end(fights) - LeadToLobbies, std::end(fights)),
                         [](auto& info) { return std::string(info.param.name); });

// A fixture of its own, because an instantiation runs all tests of its suite with each row, and
// this test fits only the first.
struct LostFight : FightsEnd {};
TEST_P(LostFight, HoldsWhoBeginsItAgain) {
  world.server.game.ignore = {"StartRevolutionRoadDungeonReq"};  // its answer takes long
  for (auto& unit : scene->BattleInfo->GetLocalPlayer()->listUnit) unit->state = EUNIT_STATE::DESTORY;
  scene->SetDungeonState(EDUNGEON_STATE::RESULT);
  ASSERT_TRUE(Opens(EPOPUP_TYPE::PopupScenarioRevolutionFail));
  // The popup of the defeat is closed, so only the unanswered start request can hold the scene.
  Managers::Get<PopupStack>().CloseAllPopupBox();
  Managers::Server().Send(StartRevolutionRoadDungeonReq(1, 1));
  // A hundred frames of 0.05 are five seconds of play, in which the scene must not begin to move.
  Loop::Frames(100, 0.05);
  EXPECT_FALSE(Managers::Scene().MoveScene());
}
INSTANTIATE_TEST_SUITE_P(, LostFight, testing::Values(fights[0]));

}  // namespace
