// The three games of the daily dungeons, each to its end on its own map.
#include "arena_fight.hpp"
#include "core/scene_loading.hpp"
#include "model/rules/parties.hpp"
#include "scenes/daily/daily_games.hpp"
#include "state/dungeons/daily_dungeons.hpp"

namespace {

using Define::EPOPUP_TYPE, Defines::DailyDungeonType;

// Plays each daily dungeon on its own map and checks which popup ends it and what is counted for
// the player. Begin signs in with the party of the given type, notes the chosen fight and only
// then enters, so the choice is there when the scene starts. After that most tests just wait,
// letting the parties fight by themselves, and watch the map's rules, the popups or the saved
// progress.
struct DailyGames : InArena {
  void Begin(DailyDungeonType type) {
    SignIn(ExtendedHelper::GetDailyDungeonPartyType(type));
    Chosen<DailyDungeonFight> = {type, 1};
    Enter(StartDailyDungeonReq(type, 1), Define::Scene::DailyDungeonScene);
  }
  // Finds the game's own component on the map. It is dereferenced unchecked, so Game has to match
  // the type given to Begin.
  template <class Game>
  Game& Map() { return *Scene::FindFirst<Game>(); }
};

TEST_F(DailyGames, TheCrownIsTakenAndHeldInTheCircle) {
  Begin(DailyDungeonType::CrownGame);
  EXPECT_TRUE(Opens(EPOPUP_TYPE::PopupPush));
  EXPECT_FALSE(SceneLoading::Shown);                                // else nobody could read what to do
  EXPECT_EQ(Rules().GetLocalPlayer()->listUnit.size(), 4u);         // of the story's five
  auto& game = Map<DailyDungeonCrownRule>();
  ASSERT_TRUE(Happens([&] { return game.crownOwner && game.crownOwner->owner->isLocaPlayer; }));
  EXPECT_TRUE(Opens(EPOPUP_TYPE::PopupDailyDungeonResult));
  EXPECT_EQ(DailyDungeons::ClearedLevel(DailyDungeonType::CrownGame), 1);
  // Read after the win was counted. The same report sent again has to be accepted with S_OK but
  // must not take another entry.
  int free = DailyDungeons::FreeEntries();
  EXPECT_EQ(Asks(EndDailyDungeonReq(DailyDungeonType::CrownGame, 1, true)), Errors::S_OK);  // again after a lost answer
  EXPECT_EQ(DailyDungeons::FreeEntries(), free);
}

TEST_F(DailyGames, TheBeastIsSafeBetweenItsGuards) {
  Begin(DailyDungeonType::PelinrasFlower);
  auto& game = Map<DailyDungeonPelinraFlowerRule>();
  ASSERT_TRUE(Happens([&] { return game.overlap; }));
  // How the fight goes is not laid down, so either the guards fall or the game is decided. The
  // popup may then be that of a win or of a defeat.
  EXPECT_TRUE(Happens([&] { return game.AllFallen() || game.Judge() != DailyGame::Outcome::Open; }));
  EXPECT_TRUE(
      Happens([] { return IsOpen(EPOPUP_TYPE::PopupDailyDungeonResult) || IsOpen(EPOPUP_TYPE::PopupDungeonFail); }));
}

TEST_F(DailyGames, TheWoundedManLivesUntilHelpComes) {
  Begin(DailyDungeonType::AttackDeffence);
  EXPECT_TRUE(Opens(EPOPUP_TYPE::PopupDailyDungeonResult));
  BackKey::Press();                                                 // nobody has read it yet
  EXPECT_TRUE(IsOpen(EPOPUP_TYPE::PopupDailyDungeonResult));
  // The comma presses the key with each poll and gives back only whether the lobby's popup is
  // open, so it doesn't matter how long the result refuses to close.
  EXPECT_TRUE(Happens([] { return BackKey::Press(), IsOpen(EPOPUP_TYPE::PopupDailyDungeon); }));
}

TEST_F(DailyGames, WhoHasLostIsToldAndComesBackToTheLobby) {
  Begin(DailyDungeonType::AttackDeffence);
  Rules().GetLocalPlayer()->SetDie();
  ASSERT_TRUE(Opens(EPOPUP_TYPE::PopupDungeonFail));
  BackKey::Press();
  EXPECT_TRUE(Opens(EPOPUP_TYPE::PopupDailyDungeon));
  // The level stays at 0: a lost game is no step forward.
  EXPECT_EQ(DailyDungeons::ClearedLevel(DailyDungeonType::AttackDeffence), 0);
}

TEST_F(DailyGames, AnEndThatNobodyAnswersHoldsNobody) {
  Begin(DailyDungeonType::CrownGame);
  // Has to be set before the game ends, since the report is sent on its own at the end.
  world.server.game.ignore = {"EndDailyDungeonReq"};
  ASSERT_TRUE(Happens([&] { return scene->GetDungeonState() == EDUNGEON_STATE::RESULT; }));
  Loop::Frames(20, 0.05);
  BackKey::Press();                                                 // the result may still come
  EXPECT_FALSE(Managers::Scene().MoveScene());
  // Pressed again with each poll, because the key is refused at first and only later lets the
  // player go without an answer.
  EXPECT_TRUE(Happens([] { return BackKey::Press(), Managers::Scene().MoveScene(); }));
}

}  // namespace
