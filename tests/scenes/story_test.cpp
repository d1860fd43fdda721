// The story is played on its maps, against the sample server.
#include "../world.hpp"
#include "battle/map/mission.hpp"
#include "battle/rules.hpp"
#include "core/game_connection.hpp"
#include "engine/ui/controls.hpp"
#include "net/game/game_server_manager.hpp"
#include "scenes/auth/guest_entry.hpp"
#include "scenes/battle/battle_scene.hpp"
#include "state/items/items.hpp"
#include "state/local_temp_data.hpp"
#include "state/story/story.hpp"
#include "ui/popup/popup_stack.hpp"

namespace {

using Define::EPOPUP_TYPE;

struct StoryMap : testing::Test {
  World world;
  Handle<BattleSceneBase> scene;

  void SetUp() override {
    world.application->Boot();
    Start(EnterAsGuest());
    ASSERT_TRUE(Reaches("AFKTrainingScene"));
    ASSERT_TRUE(Happens([] { return Managers::GameServer().IsConnectGameServer() && !Managers::Scene().MoveScene(); }));
  }
  bool Enters(ECONTENT_TYPE content) {       // another scene than the one before
    auto before = scene;
    return Happens([&] {
      auto* found = Scene::FindFirst<BattleSceneBase>();
      if (!found || found == before.get() || found->Mode().content != content || !found->OnLoadingComplete.Last()) return false;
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
  DungeonPlayerInfo& Side() { return *scene->BattleInfo->GetLocalPlayer(); }
  int Mission() { return scene->BattleInfo->currentMissionCollision ? scene->BattleInfo->currentMissionCollision->eventID.value : 0; }
  static PopupBase* Popup(EPOPUP_TYPE type) { return Managers::Get<PopupStack>().GetActivePopupBox(type); }
  static bool Press(EPOPUP_TYPE popup, std::string_view name) {
    return Happens([&] {
      auto* open = Popup(popup);
      for (auto* button : open ? open->node().GetAllInChildren<Button>() : std::vector<Button*>())
        if (button->node().name == name && button->IsInteractable()) return button->Click(), true;
      return false;
    });
  }
  static std::int64_t Completed() { return ZKUserInfo::my.gameProgressInfo->completeStoryUID; }
};

}  // namespace

TEST_F(StoryMap, AStageLeadsFromMissionToMissionAndOnToTheNext) {
  Begin(101010100);
  ASSERT_TRUE(Happens([&] { return scene->DungeonState().GetDungeonState() == EDUNGEON_STATE::EVENT; }));  // they set out
  ASSERT_TRUE(Happens([&] { return Mission() == 2; }));
  EXPECT_TRUE(Happens([] { return Completed() == 101010101; }));

  // The last save gets lost with the connection: it is sent again, and counts once.
  world.server.game.ignore = {"CompleteStoryReq"};
  ASSERT_TRUE(Happens([&] { return scene->BattleInfo->lockSave; }));
  Loop::Frames(5, 0.05);
  world.server.game.ignore = {};
  world.server.game.CutAll();
  ASSERT_TRUE(Press(EPOPUP_TYPE::PopupScenarioAllClear, "nextStageBtn"));
  EXPECT_EQ(Completed(), 101010102);
  Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupAttendance_10day);  // signing in again has opened it
  ASSERT_TRUE(Enters(ECONTENT_TYPE::STORY));
  EXPECT_EQ(Managers::LocalTempData().SelectDungeon, 2);
}

TEST_F(StoryMap, WhoComesBackGoesOnFromTheLastSavePoint) {
  Begin(101010101);
  EXPECT_EQ(Mission(), 2);
  EXPECT_GT(Side().GetLeader()->Position().x, 6);
  EXPECT_TRUE(Scene::FindAll<MissionTrigger>(Hidden::Include)[0]->IsDone());

  scene->BattleInfo->testGodModeType = {};
  Side().SetDie();
  ASSERT_TRUE(Press(EPOPUP_TYPE::PopupScenarioFail, "OkBtn"));
  ASSERT_TRUE(Enters(ECONTENT_TYPE::STORY));
  EXPECT_EQ(Mission(), 2);
}
