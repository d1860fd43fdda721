// The line is lost, and the player can't be signed in again. Wherever he is or gets meanwhile, he reads it and decides.
#include "core/game_connection.hpp"
#include "core/scene/failure_panel.hpp"
#include "engine/ui/pointer.hpp"
#include "scenes/tutorial/tutorial_manager.hpp"
#include "state/house/shown_house.hpp"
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

TEST_F(LostLine, IsToldOverALesson) {
  Enter();
  scene->mainMenuUI->mainToggle->isOn = true;
  ASSERT_TRUE(Happens([] { return Managers::Get<PopupStack>().IsOpenPopupTutorials(); }));
  Lose();
  TryAgain();
  EXPECT_TRUE(Managers::TutorialPlays());            // and goes on
}
