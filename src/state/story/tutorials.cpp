#include "state/story/tutorials.hpp"

#include "state/bookmarks.hpp"
#include "state/content_open.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace DataManagerExtension {

bool CheckOpenTutorial(const TutorialInfoScript& tutorial) {
  if (ZKUserInfo::CheckClearTutorial(tutorial.tutorialID)) return false;
  if (tutorial.preTutorialID != -1 && !ZKUserInfo::CheckTutorialClearList(tutorial.preTutorialID)) return false;
  return ZKUserInfo::my.gameProgressInfo->completeStoryUID >= tutorial.openStoryValue;
}

}  // namespace DataManagerExtension
