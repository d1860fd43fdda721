/*
 * Decides whether a tutorial may start, from the player's finished tutorials and his progress in
 * the story, and keeps the list of finished popup tutorials.
 */
#include "state/story/tutorials.hpp"

#include "model/lists.hpp"
#include "state/content_open.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace DataManagerExtension {

bool CheckOpenTutorial(const TutorialInfoScript& tutorial) {
  if (ZKUserInfo::CheckClearTutorial(tutorial.tutorialID)) return false;
  // A preTutorialID of -1 means that none has to come before. The predecessor is looked up in the
  // popup list, while the tutorial itself goes through CheckClearTutorial.
  if (tutorial.preTutorialID != -1 && !ZKUserInfo::CheckTutorialClearList(tutorial.preTutorialID)) return false;
  return ZKUserInfo::my.gameProgressInfo->completeStoryUID >= tutorial.openStoryValue;
}

}  // namespace DataManagerExtension

namespace ZKUserInfo {

bool CheckTutorialClearList(int tutorialID) {
  return Has(my.popupTutorialClearList, &CheckTutorialData::tutorialID, tutorialID);
}
void AddPopupTutorialClearList(const Ref<CheckTutorialData>& data) {
  Replace(my.popupTutorialClearList, data, &CheckTutorialData::tutorialID);
}

}  // namespace ZKUserInfo
