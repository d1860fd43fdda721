#pragma once
// Other players as friends: one record for each, with open requests in both directions.
#include "client.hpp"

struct FriendData : engine::Shared {  // today's gifts
  int giftReceiveCount = 0;
  int giftSendCount = 0;
};

namespace ZKUserInfo {

using Friends = List<Ref<FriendAccountData>>;

void AddFriendInfo(const Ref<FriendAccountData>& account);  // takes the place of the old record, also in the search
void RemoveFriendInfo(const FriendAccountData& account);
void RemoveFindFriendInfo(const FriendAccountData& account);
void RemoveRecommandFriendInfo(const FriendAccountData& account);
void SetFindFriendInfo(const Ref<FriendAccountData>& account);  // only a player that the search found

Ref<FriendAccountData> GetFriendInfo(std::int64_t accountID);  // none for a stranger
bool IsFriend(std::int64_t accountID);                         // also one with an open request
Defines::FriendStateType GetFriendState(std::int64_t accountID);
Friends GetFriendList();
Friends GetReceiveFriendList();  // who asked the player
Friends GetSendFriendList();     // whom the player asked
int GetFriendCount();
int GetRecieveAbleGiftFriendCount();
int GetSendAbleGiftFriendCount();

}  // namespace ZKUserInfo
