// However a fight ends and whatever the server says to it, the player reads it, and nobody stays there.
#include "../tables/fill.hpp"
#include "arena_fight.hpp"
#include "model/rules/parties.hpp"
#include "state/arena/ranker_war.hpp"
#include "state/bosses/boss_score.hpp"
#include "state/bosses/event_score.hpp"
#include "state/bosses/other_boss_score.hpp"
#include "state/bosses/world_boss.hpp"
#include "state/chosen.hpp"
#include "state/collections.hpp"
#include "state/dungeons/daily_dungeons.hpp"
#include "state/dungeons/region_dungeons.hpp"
#include "state/dungeons/waves.hpp"
#include "state/local_temp_data.hpp"
#include "state/party/parties.hpp"

namespace {

using namespace Defines;
using Define::EPOPUP_TYPE;
using Place = LocalTempDataManager;
using Go = Define::Scene;

struct Fight {
  const char* name;
  const char* end;                           // the request that reports it
  Go scene;
  PartyType party;
  void (*choose)(Place& place);              // as its lobby does
};
std::ostream& operator<<(std::ostream& out, const Fight& fight) { return out << fight.name; }

template <ECONTENT_TYPE content>
void ChooseStory(Place& place) {
  place.eventDungeonContentType = content;
  place.revolutionRoadType = place.revolutionDungeonID = place.memberRevolutionDungeonID = 1;
  place.scenarioEventDungeonID =
      content == ECONTENT_TYPE::SUB_STORY_DUNGEON ? Tables().FriendShipStoryInfo.Rows()[0]->storyID : 1;
}
const Fight fights[] = {
    {"Road", "ClearRevolutionRoadDungeonReq", Go::EventDungeon, PartyType::revolutionRoadDungeon,
     ChooseStory<ECONTENT_TYPE::REVOLUTION_DUNGEON>},
    {"MembersRoad", "EndMemberRevolutionRoadDungeonReq", Go::EventDungeon, PartyType::MemberRevolutionDungeon,
     ChooseStory<ECONTENT_TYPE::MEMBER_REVOLUTION_DUNGEON>},
    {"EventStory", "EventDungeonEndReq", Go::EventDungeon, PartyType::SeasonEventDungeon,
     ChooseStory<ECONTENT_TYPE::SEASON_EVENT_SCENARIO_DUNGEON>},
    {"FriendStory", "StoryFriendShipStartClearReq", Go::EventDungeon, PartyType::SubStoryDungeon,
     ChooseStory<ECONTENT_TYPE::SUB_STORY_DUNGEON>},
    {"HardStory", "StoryHardDungeonClearReq", Go::HardStoryDungeon, PartyType::Season2Story,
     [](Place& place) { place.SelectChapter = place.SelectDungeon = 1; }},
    {"Raid", "CompleteStoryReq", Go::TUTORIAL_BOSS_RAID, PartyType::Story, [](Place&) {}},
    {"Daily", "EndDailyDungeonReq", Go::DailyDungeonScene,
     ExtendedHelper::GetDailyDungeonPartyType(DailyDungeonType::CrownGame),
     [](Place&) {
       Chosen<DailyDungeonFight> = {DailyDungeonType::CrownGame, 1};
     }},
    {"Region", "EndRegionTypeDungeonReq", Go::SingleRegionFloor, PartyType::Story,
     [](Place&) { Chosen<RegionFloorFight> = {101}; }},
    {"Season", "EventWaveDungeonEndReq", Go::SeasonAfkTraining, PartyType::SeasonEventAFKTraning,
     [](Place& place) { place.scenarioEventDungeonID = 1; }},
    {"Summer", "EndSummerEventDungeonReq", Go::SummerEventDungeon, PartyType::SummerEventDungeon,
     [](Place&) { Chosen<SummerEventFight> = {1}; }},
    {"Challenge", "EndFloorOfChallengeDataReq", Go::Challenge, PartyType::Challenge1,
     [](Place&) { Chosen<ChallengeFight> = {1}; }},
    {"BossScore", "EndBossScoreDungeonReq", Go::BossScoreDungeon, PartyType::BossScoreDungeon,
     [](Place&) { Chosen<BossScoreFight> = {BossScoreDungeonType::ZararAruvOve}; }},
    {"EventScore", "EndEventScoreDungeonReq", Go::EventScoreDungeon, PartyType::EventScoreDungeon1,
     [](Place&) {
       auto& dungeon = *Tables().EventScoreDungeonInfo.Rows()[0];
       Chosen<EventScoreFight> = {.dungeonType = dungeon.dungeonType,
                                  .partyType = PartyType::EventScoreDungeon1,
                                  .dungeonID = dungeon.dungeonID};
     }},
    {"WorldBoss", "EndWorldBossDungeonReq", Go::WorldBoss, PartyType::WorldBossDungeon1,
     [](Place&) {
       Chosen<WorldBossFight> = {WorldBossDungeonType::VivAzo, PartyType::WorldBossDungeon1};
     }},
    {"LastBoss", "OtherBossScoreEndReq", Go::OtherBossScoreDungeon, PartyType::OtherBossScoreDungeon,
     [](Place&) {
       Chosen<OtherScoreFight> = {.bossType = OtherScoreBossType::LastBoss,
                                  .partyType = PartyType::OtherBossScoreDungeon};
     }},
    {"Duel", "ResultRankerWarChallengeDataReq", Go::RankerWar, PartyType::RankerWar,
     [](Place& place) { place.selecPvpContentType = ECONTENT_TYPE::RANKER_WAR; }},
};

struct FightsEnd : InArena, testing::WithParamInterface<Fight> {
  Handle<BattleSceneBase> scene;
  int reports = 0;
  bool told = false;                         // he has seen an error

  void SetUp() override {
    auto& fight = GetParam();
    SignIn(PartyType::Story);
    auto party = New<Party>(*ZKUserInfo::GetPartyInfo(PartyType::Story));
    party->PartyID = fight.party;
    ZKUserInfo::SetParty(party);
    if (fight.scene == Go::RankerWar) ChooseRival();
    fight.choose(Managers::LocalTempData());
    Managers::Scene().LoadScene(fight.scene);
    ASSERT_TRUE(Happens([&] {
      scene = Scene::FindFirst<BattleSceneBase>();
      return scene && scene->Mode().scene == fight.scene && scene->OnLoadingComplete.Last() &&
             scene->GetDungeonState() != EDUNGEON_STATE::LOADING_COMPLETE;
    }));
    world.server.game.asked.Subscribe([this](auto& name, auto&) { reports += name == GetParam().end; });
  }
  void ChooseRival() {
    auto& war = *ZKUserInfo::my.rankWarData;
    ASSERT_EQ(Asks(GetRankerWarDataReq()), Errors::S_OK);
    ASSERT_EQ(Asks(GetRankerWarMatchingDataReq()), Errors::S_OK);
    war.rankerWarmatchUser = war.rankerWarmatchUsers[0];
  }
  // Where the player decides whether the fight counts, it does.
  static void Decide() {
    for (auto* button : Scene::FindAll<Button>())
      for (auto name : {"confirm", "confirmBtn", "recordBtn", "saveBtn"})
        if (button->node().name == name && button->interactable) button->Click();
  }
  bool Reports() {
    scene->SetDungeonState(EDUNGEON_STATE::RESULT);
    return Happens([this] { return reports || (Decide(), false); });
  }
  // He reads what is shown, and closes it.
  bool Leaves() {
    return Happens([this] {
      if (Scene::Active().name == "AFKTrainingScene") return true;
      if (!Managers::Scene().MoveScene() && IsOpen(EPOPUP_TYPE::PopupConfirm)) told = true;
      if (Managers::Popup().IsShowPopup()) Managers::Get<PopupStack>().CloseAllPopupBox();
      return false;
    });
  }
};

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
  scene->LeaveEnded();                       // he can't wait to go
  EXPECT_FALSE(Managers::Scene().MoveScene());
  game.ignore.clear();
  game.CutAll();
  EXPECT_TRUE(Happens([this] { return reports == 2; }));
  EXPECT_TRUE(Leaves() || GetParam().scene == Go::TUTORIAL_BOSS_RAID);
}
INSTANTIATE_TEST_SUITE_P(, FightsEnd, testing::ValuesIn(fights),
                         [](auto& info) { return std::string(info.param.name); });

struct LostFight : FightsEnd {};
TEST_P(LostFight, HoldsWhoBeginsItAgain) {
  world.server.game.ignore = {"StartRevolutionRoadDungeonReq"};      // its answer takes long
  for (auto& unit : scene->BattleInfo->GetLocalPlayer()->listUnit) unit->state = EUNIT_STATE::DESTORY;
  scene->SetDungeonState(EDUNGEON_STATE::RESULT);
  ASSERT_TRUE(Opens(EPOPUP_TYPE::PopupScenarioRevolutionFail));
  Managers::Get<PopupStack>().CloseAllPopupBox();
  Managers::Server().Send(StartRevolutionRoadDungeonReq(1, 1));
  Loop::Frames(100, 0.05);
  EXPECT_FALSE(Managers::Scene().MoveScene());
}
INSTANTIATE_TEST_SUITE_P(, LostFight, testing::Values(fights[0]));

}  // namespace
