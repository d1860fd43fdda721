/*
 * Counts the player's posts by their state and marks new ones as read.
 */
#include "state/social/posts.hpp"

#include "model/lists.hpp"
#include "state/user_info.hpp"

using Defines::UserPostRecvType;

namespace ZKUserInfo {

int GetNewPostCount() { return CountOf(my.Posts, &PostData::recv, UserPostRecvType::New); }
int GetNotRewardPostCount() {
  return CountOf(my.Posts, [](auto& post) { return post.recv != UserPostRecvType::Reward; });
}
void SetReadPost(std::int64_t postUID) {
  auto post = Find(my.Posts, &PostData::PostUID, postUID);
  // Only New changes; a post already at Reward must not fall back to Read, or
  // GetNotRewardPostCount would count it again.
  if (post && post->recv == UserPostRecvType::New) post->recv = UserPostRecvType::Read;
}

}  // namespace ZKUserInfo
