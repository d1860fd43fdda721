// The line is lost, and the player can't be signed in again. Wherever he is or gets meanwhile, he reads it and decides.
#include "core/game_connection.hpp"
#include "core/scene/failure_panel.hpp"
#include "engine/ui/pointer.hpp"
#include "scenes/tutorial/tutorial_manager.hpp"
#include "state/house/shown_house.hpp"
#include "state/story/lessons.hpp"
#include "training_field.hpp"
#include "ui/popup/popup_stack.hpp"

namespace {

struct LostLine : InTraining {
  void Lose() {
    world.server.game.ignore.insert("SignUserReq");
    world.server.game.CutAll();
    ASSERT_TRUE(Happens(IsTold));
  }
  static bool IsTold() { return Managers::Popup().IsPopupActive(Define::EPOPUP_TYPE::PopupReconnectServer); }
  void TryAgain() {
    ASSERT_TRUE(Happens([] { return FailurePanel::Asks() || !IsTold(); }));
    EXPECT_TRUE(IsTold());
    world.server.game.ignore.clear();
    Loop::Frames(2, 0.05);
    Pointers::Tap(*Scene::Persistent().root().Find("Try again"));
    EXPECT_TRUE(Happens([] { return Managers::Server().IsConnected() && !IsTold(); }));
  }
};

}  // namespace

TEST_F(LostLine, IsToldWhileTheFieldLoads) {
  world.server.game.ignore = {"StartAFKTraningReq"};
  world.application->Boot();
  Start(EnterAsGuest());
  ASSERT_TRUE(Reaches("AFKTrainingScene"));
  Lose();
  TryAgain();
  EXPECT_TRUE(Happens([] {
    auto* field = Scene::FindFirst<AFKTrainingSceneInit>();
    return field && field->OnLoadingComplete.Last();
  }));
}

TEST_F(LostLine, IsToldInEachSceneThatComes) {
  Enter();
  Lose();
  Managers::Get<PopupStack>().CloseAllPopupBox();    // as a lesson does that begins now
  ShowOwnHouse();
  Managers::Scene().LoadScene(Define::Scene::Agit);  // an answer that came just before leads there
  ASSERT_TRUE(Reaches("AgitScene") && Happens(FailurePanel::Asks));
  Managers::Scene().ReturnAfkScene();
  ASSERT_TRUE(Reaches("AFKTrainingScene"));
  TryAgain();
}

// His attendance isn't counted in his first fights, but asked for at each sign-in.
TEST_F(LostLine, ClosesNoWindowOfANewcomerBeforeTheDayEnds) {
  using enum Define::EPOPUP_TYPE;
  auto& game = world.server.game;
  game.gifts = true;
  Enter();
  auto windows = {PopupEvent, PopupYsolaEventMission, PopupAFKFloorInfo};
  for (auto window : windows) {
    Managers::Popup().ShowPopupBox(window);
    ASSERT_TRUE(Happens([=] { return Managers::Popup().IsPopupActive(window); }));
  }
  bool asked = false;
  auto listening = game.asked.Subscribe(
      [&](auto& name, auto&) { asked |= name == "CheckAutoAttendanceMissionDataReq"; });  // the last of it
  game.CutAll();
  ASSERT_TRUE(Happens([&] { return asked; }));
  Loop::Frames(20, 0.05);
  for (auto window : windows) EXPECT_TRUE(Managers::Popup().IsPopupActive(window)) << EnumName(window);
  listening.End();

  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(1));   // now they would show yesterday
  for (auto window : windows)
    EXPECT_TRUE(Happens([=] { return !Managers::Popup().IsPopupActive(window); })) << EnumName(window);
}

TEST_F(LostLine, TakesNoLessonBackThatWasLearnt) {
  Enter();
  auto& game = world.server.game;
  game.ignore = {"SetCheckTutorialDataReq"};
  Managers::Tutorial().SaveTutorialServer(ZKUserInfo::OwnScreen);
  Loop::Frames(4, 0.05);
  game.ignore.clear();
  game.CutAll();
  EXPECT_TRUE(Happens([] { return ZKUserInfo::Learnt(ZKUserInfo::OwnScreen); }));  // or his profile stays closed
}

TEST_F(LostLine, IsToldOverALesson) {
  Enter();
  scene->mainMenuUI->mainToggle->isOn = true;
  ASSERT_TRUE(Happens([] { return Managers::Get<PopupStack>().IsOpenPopupTutorials(); }));
  Lose();
  TryAgain();
  EXPECT_TRUE(Managers::TutorialPlays());            // and goes on
}
