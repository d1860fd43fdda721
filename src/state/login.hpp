#pragma once
// The player's state as it comes with the sign-in.
#include "client.hpp"

namespace ZKUserInfo {

// Fills the player state with what the server knows at sign-in. Nobody is told of changes, and the
// server's clock stays unknown until the first change set.
void SetLoginData(const LoginAccountData& login);

}  // namespace ZKUserInfo
