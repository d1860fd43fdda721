// The three games of the daily dungeons, each to its end on its own map.
#include "../world.hpp"
#include "battle/rules.hpp"
#include "core/game_connection.hpp"
#include "model/rules/parties.hpp"
#include "scenes/auth/guest_entry.hpp"
#include "scenes/battle/arena_scene.hpp"
#include "scenes/daily/daily_games.hpp"
#include "state/dungeons/daily_dungeons.hpp"
#include "state/local_temp_data.hpp"
#include "state/party/party_rules.hpp"
#include "ui/popup/popup_stack.hpp"

namespace {

using Define::EPOPUP_TYPE, Defines::DailyDungeonType;

struct DailyGames : testing::Test {
  World world;
  Handle<ArenaSceneBase> scene;

  void Enter(DailyDungeonType type) {
    world.server.game.rich = true;
    world.application->Boot();
    Start(EnterAsGuest());
    ASSERT_TRUE(Reaches("AFKTrainingScene"));
    ASSERT_TRUE(Happens([] { return Managers::Server().IsConnected() && !Managers::Scene().MoveScene(); }));
    auto ready = ZKUserInfo::EnsureParty(ExtendedHelper::GetDailyDungeonPartyType(type));
    ASSERT_TRUE(Happens([&] { return ready.Done(); }));
    Managers::LocalTempData().dailyDungeon = {.dungeonType = type, .dungeonLevel = 1};
    Managers::Scene().LoadScene(Define::Scene::DailyDungeonScene);
    scene = Seen<ArenaSceneBase>();
    ASSERT_TRUE(scene && Happens([&] { return scene->OnLoadingComplete.Last().has_value(); }));
    scene->BattleInfo->testGodModeType = Define::GodModeType::Player;
  }
  template <class Game>
  Game& Rules() { return *Scene::FindFirst<Game>(); }
  static bool IsOpen(EPOPUP_TYPE popup) { return Managers::Popup().IsPopupActive(popup); }
  bool EndsWith(EPOPUP_TYPE popup) { return Happens([=] { return IsOpen(popup); }); }
};

TEST_F(DailyGames, TheCrownIsTakenAndHeldInTheCircle) {
  Enter(DailyDungeonType::CrownGame);
  auto& game = Rules<DailyDungeonCrownRule>();
  ASSERT_TRUE(Happens([&] { return game.crownOwner && game.crownOwner->owner->isLocaPlayer; }));
  EXPECT_TRUE(EndsWith(EPOPUP_TYPE::PopupDailyDungeonResult));
  EXPECT_EQ(DailyDungeons::ClearedLevel(DailyDungeonType::CrownGame), 1);
}

TEST_F(DailyGames, TheBeastIsSafeBetweenItsGuards) {
  Enter(DailyDungeonType::PelinrasFlower);
  auto& game = Rules<DailyDungeonPelinraFlowerRule>();
  ASSERT_TRUE(Happens([&] { return game.overlap; }));
  EXPECT_TRUE(Happens([&] { return game.AllFallen() || game.Judge() != DailyGame::Outcome::Open; }));
  EXPECT_TRUE(Happens([] { return IsOpen(EPOPUP_TYPE::PopupDailyDungeonResult) || IsOpen(EPOPUP_TYPE::PopupDungeonFail); }));
}

TEST_F(DailyGames, TheWoundedManLivesUntilHelpComes) {
  Enter(DailyDungeonType::AttackDeffence);
  EXPECT_TRUE(EndsWith(EPOPUP_TYPE::PopupDailyDungeonResult));
}

}  // namespace
