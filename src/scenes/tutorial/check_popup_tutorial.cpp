/*
 * Shows a tutorial whose row is of type Popup; that is tested first, because CheckPopupTutorial
 * already marks the tutorial as playing.
 */
#include "scenes/tutorial/check_popup_tutorial.hpp"

#include "scenes/tutorial/tutorial_manager.hpp"

void CheckPopupTutorial::StartTutorial() {
  auto row = Tables().TutorialInfo.Find(&TutorialInfoScript::tutorialID, tutorialID.value);
  auto& tutorials = Managers::Tutorial();
  if (row && row->tutorialType == Defines::TutorialType::Popup && tutorials.CheckPopupTutorial(tutorialID))
    ::Start(tutorials.Show());
}

static const Registered<CheckPopupTutorial> registered("CheckPopupTutorial");
