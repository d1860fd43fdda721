#pragma once
// Where a reward or a free turn waits for the player.
#include "client.hpp"

namespace ZKUserInfo {

bool CheckRedDot(const std::vector<Defines::ContentsType>& contents);  // in one of them

}  // namespace ZKUserInfo
