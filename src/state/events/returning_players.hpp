#pragma once
// The event for players who come back after a while.
#include "client.hpp"

namespace ZKUserInfo {

Ref<CombackUserData> GetComeBackUserData(int eventSubID);  // an open one before one that is closed
Ref<CombackUserData> GetFirstComeBackUserData();           // that is open

}  // namespace ZKUserInfo
