/*
 * Keeps friends and open requests together in one list, where FriendState tells them apart, and
 * answers questions by filtering it. Search results and recommendations are lists of their own.
 * Adding a friend also renews his record among the search results, while each removal touches a
 * single list.
 */
#include "state/social/friends.hpp"

#include "model/lists.hpp"
#include "state/user_info.hpp"

using namespace Defines;
using Account = FriendAccountData;

namespace ZKUserInfo {

void AddFriendInfo(const Ref<Account>& account) {
  MoveToEnd(my.friendList, account, &Account::FriendID);
  SetFindFriendInfo(account);
}
void RemoveFriendInfo(const Account& account) { RemoveFirst(my.friendList, &Account::FriendID, account.FriendID); }
void RemoveFindFriendInfo(const Account& account) {
  RemoveFirst(my.findFriendList, &Account::FriendID, account.FriendID);
}
// Recommended players are found by their AccountID, but the given record names the same player in
// its FriendID.
void RemoveRecommandFriendInfo(const Account& account) {
  RemoveFirst(my.recommandFriendList, &Account::AccountID, account.FriendID);
}
void SetFindFriendInfo(const Ref<Account>& account) {
  // The lookup comes first so that a player who is not among the search results is not added to
  // them. A null account is ignored.
  if (account && FindSame(my.findFriendList, *account, &Account::FriendID))
    MoveToEnd(my.findFriendList, account, &Account::FriendID);
}

Ref<Account> GetFriendInfo(std::int64_t accountID) { return Find(my.friendList, &Account::FriendID, accountID); }
bool IsFriend(std::int64_t accountID) { return bool(GetFriendInfo(accountID)); }
FriendStateType GetFriendState(std::int64_t accountID) {
  auto account = GetFriendInfo(accountID);
  return account ? account->FriendState : FriendStateType::None;
}
Friends GetFriendList() { return FindAll(my.friendList, &Account::FriendState, FriendStateType::Friend); }
Friends GetReceiveFriendList() { return FindAll(my.friendList, &Account::FriendState, FriendStateType::Receive); }
Friends GetSendFriendList() { return FindAll(my.friendList, &Account::FriendState, FriendStateType::Send); }
int GetFriendCount() { return CountOf(my.friendList, &Account::FriendState, FriendStateType::Friend); }
int GetRecieveAbleGiftFriendCount() {
  return CountOf(my.friendList, &Account::FriendState, FriendStateType::Friend, &Account::recvState, GiftState::Send);
}
int GetSendAbleGiftFriendCount() {
  return CountOf(my.friendList, &Account::FriendState, FriendStateType::Friend, &Account::sendState, GiftState::None);
}

}  // namespace ZKUserInfo
