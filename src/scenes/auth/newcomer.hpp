#pragma once
// Takes a newcomer's first steps by itself: for scripts that want to see the game.
#include "client.hpp"

namespace Newcomer {
Task<> Enter();  // agrees to what is asked, signs in as a guest, and presses start
bool IsThere();  // the player stands on the training field
}  // namespace Newcomer
