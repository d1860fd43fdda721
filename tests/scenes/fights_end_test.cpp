// Whatever the server says to the end of a fight, nobody stays in it.
#include "arena_fight.hpp"
#include "model/popups/common.hpp"
#include "state/local_temp_data.hpp"

namespace {

using Define::EPOPUP_TYPE;

struct FightsEnd : testing::Test {
  World world;
  Handle<BattleSceneBase> scene;

  void Begin(ECONTENT_TYPE content, int dungeon, const char* end) {
    world.server.game.rich = true;
    world.application->Boot();
    Start(EnterAsGuest());
    ASSERT_TRUE(Reaches("AFKTrainingScene"));
    ASSERT_TRUE(Happens([] { return Managers::Server().IsConnected() && !Managers::Scene().MoveScene(); }));
    world.server.game.refuse[end] = Errors(9);
    auto& place = Managers::LocalTempData();
    place.eventDungeonContentType = content;
    place.revolutionDungeonID = place.memberRevolutionDungeonID = dungeon;
    place.scenarioEventDungeonID = dungeon;
    Managers::Scene().LoadScene(Define::Scene::EventDungeon);
    ASSERT_TRUE(Happens([&] {
      auto* found = Scene::FindFirst<BattleSceneBase>();
      if (!found || found->Mode().content != content || !found->OnLoadingComplete.Last()) return false;
      scene = found;
      return scene->GetDungeonState() == EDUNGEON_STATE::BATTLE;
    }));
    scene->SetDungeonState(EDUNGEON_STATE::RESULT);
  }
  // He reads what is shown, and presses the back key now and then.
  bool Leaves() {
    for (int i = 0; i < 600 && Scene::Active().name != "AFKTrainingScene"; ++i) {
      Loop::Frame(0.05);
      if (Managers::Popup().IsShowPopup()) Managers::Get<PopupStack>().CloseAllPopupBox();
    }
    return Scene::Active().name == "AFKTrainingScene";
  }
};

TEST_F(FightsEnd, ARoadOfRevolution) {
  Begin(ECONTENT_TYPE::REVOLUTION_DUNGEON, 1, "ClearRevolutionRoadDungeonReq");
  EXPECT_TRUE(Leaves());
}
TEST_F(FightsEnd, AMembersRoad) {
  Begin(ECONTENT_TYPE::MEMBER_REVOLUTION_DUNGEON, 1, "EndMemberRevolutionRoadDungeonReq");
  EXPECT_TRUE(Leaves());
}
TEST_F(FightsEnd, AnEventsStory) {
  Begin(ECONTENT_TYPE::SEASON_EVENT_SCENARIO_DUNGEON, 1, "EventDungeonEndReq");
  EXPECT_TRUE(Leaves());
}
TEST_F(FightsEnd, ButNotWhileTheNextOneBegins) {
  world.server.game.ignore = {"StartRevolutionRoadDungeonReq"};      // its answer takes long
  Begin(ECONTENT_TYPE::REVOLUTION_DUNGEON, 1, "ClearRevolutionRoadDungeonReq");
  ASSERT_TRUE(Happens([] { return Managers::Popup().IsShowPopup(); }));
  Managers::Get<PopupStack>().CloseAllPopupBox();
  Managers::Server().Send(StartRevolutionRoadDungeonReq(1, 1));
  EXPECT_FALSE(Leaves());
}

}  // namespace
