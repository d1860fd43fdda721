#pragma once
// What happens when a player leaves the account, after AuthManager has signed out.
#include "core/managers.hpp"

namespace LogOut {

enum class Sound { Keep, Forget };
void SetDeleteLocalData(Sound sound);  // whatever this device keeps for the account; a guest's id stays

// From now on every sign-out and withdrawal in the game ends both connections, forgets the player and opens the
// sign-in scene.
void Follow();

}  // namespace LogOut
