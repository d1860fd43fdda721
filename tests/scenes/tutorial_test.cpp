// The tutorial of the player's own screen, from the tap that opens it to the server's word that it was read.
#include "../world.hpp"
#include "engine/ui/input.hpp"
#include "net/auth/auth_manager.hpp"
#include "scenes/auth/guest_entry.hpp"
#include "scenes/battle/afk_training_scene.hpp"
#include "scenes/tutorial/tutorial_manager.hpp"
#include "state/local_data.hpp"
#include "state/story/tutorials.hpp"
#include "ui/popup/popup_stack.hpp"

namespace {

// Follows a tutorial on screen, from the toggle that starts it to its entry in the list of cleared
// ones, and checks that it ends on signing out or when it cannot be shown. Shown gives a node of
// the tutorial canvas only while it is active and null otherwise, so the tests can poll with it.
// Tutorials stop and restart the game clock, hence the checks of its scale.
Node* Shown(std::string_view name) {
  auto* node = Managers::Get<PopupStack>().TutorialCanvas().node().Find(name);
  return node && node->Active() ? node : nullptr;
}
// Waits for the button, lets half a second of frames pass and looks it up again before the click.
// False means that it never appeared.
bool Press(std::string_view button) {
  return Happens([=] { return Shown(button); }) &&
         (Loop::Frames(10, 0.05), Shown(button)->Get<Button>()->Click(), true);
}

}  // namespace

TEST(Tutorial, LeadsThroughThePlayersOwnScreenOnce) {
  World world;
  world.application->Boot();
  Start(EnterAsGuest());
  ASSERT_TRUE(Reaches("AFKTrainingScene"));
  Handle<AFKTrainingSceneInit> scene = Seen<AFKTrainingSceneInit>();
  ASSERT_TRUE(Happens([&] { return scene->OnLoadingComplete.Last().has_value(); }));
  EXPECT_FALSE(Managers::TutorialPlays());           // a newcomer trains undisturbed
  auto& menu = *scene->mainMenuUI;
  menu.mainToggle->isOn = true;
  EXPECT_EQ(Managers::Tutorial().playTutorialID, MainTutorialID);

  ASSERT_TRUE(Happens([] { return Shown("TutorialSpeechBoxWithUIOnOff"); }));
  // The tap is repeated in each round, so the test need not know how many lines there are.
  EXPECT_TRUE(Happens([] {                           // taps lead through the lines
    Input::PressPointer({640, 600});
    Input::ReleasePointer({640, 600});
    return Shown("nexStepBtn") && Clock::Scale() == 0;    // the game waits for the button
  }));
  ASSERT_TRUE(Press("nexStepBtn"));
  EXPECT_EQ(Clock::Scale(), 1);
  EXPECT_TRUE(menu.afkToggle->isOn);

  ASSERT_TRUE(Happens([] { return Shown("tutorial2PagesCtrl"); }));
  Loop::Frames(3, 0.05);
  // On the first page the back key changes nothing. On the second, below, the same key ends the
  // tutorial.
  BackKey::Press();                                  // only the last page lets go
  EXPECT_TRUE(Managers::TutorialPlays());
  ASSERT_TRUE(Press("firstPageBtn"));
  EXPECT_TRUE(Shown("secondPage") && !Shown("firstPage"));
  BackKey::Press();
  EXPECT_FALSE(Managers::TutorialPlays());
  // Waited for, because the list is filled only some time after the tutorial has closed.
  EXPECT_TRUE(Happens([] { return ZKUserInfo::CheckTutorialClearList(MainTutorialID); }));
  EXPECT_FALSE(Managers::Get<PopupStack>().IsOpenPopupTutorials());
  EXPECT_TRUE(LocalData::Get(LocalData::KeyType::FirstPaymentSpecial_Once));  // the shop has made its first offer

  // The toggle that started the tutorial before starts none now that it is on the list.
  menu.mainToggle->isOn = true;
  EXPECT_FALSE(Managers::TutorialPlays());

  constexpr int Ember = 182;                         // he has got a weapon for it, which is explained next
  Managers::Scene().ReturnAfkScene();
  // The old scene must be gone, so that what starts next comes from the new one.
  ASSERT_TRUE(Happens([&] { return !scene; }));
  EXPECT_TRUE(Happens([] { return Managers::Tutorial().playTutorialID == Ember; }));
}

TEST(Tutorial, EndsWhenThePlayerSignsOut) {
  World world;
  world.application->Boot();
  Start(EnterAsGuest());
  ASSERT_TRUE(Reaches("AFKTrainingScene"));
  Handle<AFKTrainingSceneInit> scene = Seen<AFKTrainingSceneInit>();
  ASSERT_TRUE(Happens([&] { return scene->OnLoadingComplete.Last().has_value(); }));
  scene->mainMenuUI->mainToggle->isOn = true;
  ASSERT_TRUE(Happens([] { return Shown("TutorialSpeechBoxWithUIOnOff"); }));
  Managers::Tutorial().SendEvent(TutorialEventType::NextStep);
  // Signs out at the worst moment, with the clock stopped. Were the scale not set back to 1, the
  // game would stand still afterwards.
  ASSERT_TRUE(Happens([] { return Shown("nexStepBtn") && Clock::Scale() == 0; }));
  Managers::Auth().SignOut();
  ASSERT_TRUE(Happens([&] { return !scene; }));
  EXPECT_FALSE(Managers::TutorialPlays());
  EXPECT_FALSE(Managers::Get<PopupStack>().IsOpenPopupTutorials());
  EXPECT_EQ(Clock::Scale(), 1);
}

TEST(Tutorial, OneThatCannotBeShownDoesNotHoldTheGameUp) {
  World world;
  auto& tutorials = Managers::Tutorial();
  // The check accepts this number and thereby occupies the only place, so the main tutorial is
  // turned away. Show has to free it again, or no other could ever start.
  ASSERT_TRUE(tutorials.CheckPopupTutorial(4711));
  EXPECT_FALSE(tutorials.CheckPopupTutorial(MainTutorialID));  // one at a time
  Start(tutorials.Show());
  EXPECT_TRUE(Happens([] { return !Managers::TutorialPlays(); }));
}
