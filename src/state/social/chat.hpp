#pragma once
// The chat messages of this login, in four lists that forget their oldest: world, system, party, guild.
#include "client.hpp"

namespace ZKUserInfo {

void AddChat(const ChatMessageAccountInfo& message);  // keeps it where it belongs, if it concerns the player
bool IsRealFriend(std::int64_t accountID);            // not one with an open request
bool OfMyGuild(const ChatMessageAccountInfo& message);
Ref<ServerGroupInfo> GetServerGroupInfo(Defines::ServerGroup group);

// Players whom this one doesn't want to hear
bool IsAlreadyBlockChatAccount(std::int64_t accountID);
void RemoveBlockList(std::int64_t accountID);

}  // namespace ZKUserInfo
