#pragma once
// Which tutorials can play now, and which the player has finished.
#include "client.hpp"

namespace DataManagerExtension {

// It wasn't seen yet, the one before it was, and the player has come so far in the story.
bool CheckOpenTutorial(const TutorialInfoScript& tutorial);

}  // namespace DataManagerExtension

namespace ZKUserInfo {

// Tutorials of popups, as the server has them
bool CheckTutorialClearList(int tutorialID);
void AddPopupTutorialClearList(const Ref<CheckTutorialData>& data);

}  // namespace ZKUserInfo
