/*
 * Tells whether a tutorial lies behind the player, counting one that the table lacks as done, and
 * runs a callback at once or on a tutorial's event.
 */
#include "state/story/lessons.hpp"

#include "state/content_open.hpp"
#include "state/story/tutorials.hpp"

namespace ZKUserInfo {

static bool IsTaught(int tutorialID) {
  return bool(Tables().TutorialInfo.Find(&TutorialInfoScript::tutorialID, tutorialID));
}
bool Learnt(int tutorialID) { return CheckTutorialClearList(tutorialID) || !IsTaught(tutorialID); }
bool Passed(int tutorialID) { return CheckClearTutorial(tutorialID) || !IsTaught(tutorialID); }

void OnceLearnt(Component* owner, int tutorialID, TutorialEventType event, std::function<void()> then) {
  // This runs before the call returns, so whatever the callback touches must be ready by then.
  if (Learnt(tutorialID)) return then();
  Managers::Get<PlayingTutorial>().OnDispatchTutorial.Subscribe(
      owner, [=, then = std::move(then)](const TutorialEvent& asked) {
        if (asked.tutorialEventType == event) then();
      });
}

}  // namespace ZKUserInfo
