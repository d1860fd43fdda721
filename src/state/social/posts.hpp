#pragma once
// The player's mailbox.
#include "client.hpp"

namespace ZKUserInfo {

int GetNewPostCount();
int GetNotRewardPostCount();             // whose reward still waits
void SetReadPost(std::int64_t postUID);  // a new one becomes a read one

}  // namespace ZKUserInfo

namespace DataManagerExtension {

constexpr bool IsPostNormalType(Defines::UserPostRecvType state) { return state != Defines::UserPostRecvType::Reward; }
constexpr bool IsPostNormalType(Defines::UserPostType type) {
  return type != Defines::UserPostType::OverInventoryItems && type != Defines::UserPostType::Client_Received;
}

}  // namespace DataManagerExtension
