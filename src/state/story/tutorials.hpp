#pragma once
// Which tutorials can play now.
#include "client.hpp"

namespace DataManagerExtension {

// It wasn't seen yet, the one before it was, and the player has come so far in the story.
bool CheckOpenTutorial(const TutorialInfoScript& tutorial);

}  // namespace DataManagerExtension
