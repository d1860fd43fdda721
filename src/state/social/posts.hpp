#pragma once
// The player's mailbox.
#include "client.hpp"

namespace ZKUserInfo {

int GetNewPostCount();
int GetNotRewardPostCount();             // whose reward still waits
void SetReadPost(std::int64_t postUID);  // a new one becomes a read one

}  // namespace ZKUserInfo
