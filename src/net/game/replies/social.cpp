// Mail, friends and the player's profile.
#include "model/rules/items.hpp"
#include "net/game/replies/reply.hpp"
#include "state/clock.hpp"
#include "state/seasons.hpp"
#include "state/social/friends.hpp"
#include "state/units/constellations.hpp"
#include "ui/popup/warnings.hpp"

using Define::EPOPUP_TYPE;

// Keeps the account's mail, friend lists, chat blocks and profile in step with the server's
// answers. A handler usually leaves on an error, updates the shared lists and counts in
// ZKUserInfo, shows a popup or push where one is wanted, and fires its event last so that screens
// read the new state. Helpers carry what several answers share: collected mail, gift popups, the
// refused gift, the block list and removing a person. Accepting a friend is the exception, as one
// particular error leads to a question.
constexpr int RequestSent = 14477, NoRoomForFriends = 35031, FriendsNow = 14480, NameChanged = 18019,
              ProfileSaved = 18171;

namespace {

// With checkBags true the bags are checked whatever was collected; with false, only when some
// equipment came. Changes may be null, as the check for new units shows.
void ShowMail(const Ref<ResultData>& changes, bool checkBags) {
  Apply(changes);
  auto items = ItemsOf(changes);
  if (!items.empty()) ShowRewards(items);
  // One piece of equipment is enough: with a currency and a weapon, false becomes true at the
  // weapon and stays so. Entries without change data don't count.
  for (auto& item : items) checkBags |= item->changeData && ExtendedHelper::IsEquipType(*item->changeData);
  if (checkBags) CheckPopupPushWhenInventoryIsAlmostFull();
  if (changes && !changes->changeUnits.empty()) ShowNewUnits(changes);
}

// The values are text numbers, and they go into the popup's description unchanged.
enum GiftText { Sent = 30159, Received = 30160 };
void ShowGifts(const List<Ref<ItemData>>& rewards, GiftText text) {
  // A gift answer may bring nothing for the player, and then no empty popup opens.
  if (rewards.empty()) return;
  auto arg = New<PBGetReward>();
  arg->resourceItemDataList = rewards;
  arg->titleStringID = 30158;
  arg->descStringID = text;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetReward, arg);
}

// One that is refused may have been sent for yesterday.
bool GiftFailed(Errors error) {
  // A mismatch of the day means the seasons held here may be out of date, so they are put in doubt
  // before the error is handled as usual.
  if (error == Errors::E_SendFriendGift_DaySeasonCountNoneMatched) ZKUserInfo::DoubtSeasons();
  return Failed(error);
}

// The answer carries the whole list, so the old one is emptied first. With three accounts held and
// two in the answer, two remain; without changes the list ends empty.
void SetBlocked(const Ref<ResultData>& changes) {
  ZKUserInfo::my.chatBlockAccountIDs.clear();
  if (changes) for (auto account : changes->blockAccountIDs) ZKUserInfo::AddBlockList(account);
}

// The same person may stand in the friend list, the recommendations and the search results, so all
// three are cleared.
void Forget(const Ref<FriendAccountData>& person) {
  ZKUserInfo::RemoveFriendInfo(*person);
  ZKUserInfo::RemoveRecommandFriendInfo(*person);
  ZKUserInfo::RemoveFindFriendInfo(*person);
}

}  // namespace

// Mail ------------------------------------------------------------------------------------------

void GameServerClient::PostRewardAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // For a single mail the bags are checked only if it brought equipment.
  ShowMail(changes, false);
  OnPostRewardAck.Fire();
}
void GameServerClient::PostRewardAllAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // After collecting everything the bags are checked in any case.
  ShowMail(changes, true);
  OnPostRewardAllAck.Fire();
}
void GameServerClient::PostListAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // Applied before the mail popup opens, so that it finds the new mail.
  Apply(changes);
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupPost);
}
void GameServerClient::PostRemoveAck(Errors, const Ref<ResultData>&) { NotHandled("PostRemoveAck"); }
void GameServerClient::PostTypeRemoveAck(Errors, const Ref<ResultData>&) { NotHandled("PostTypeRemoveAck"); }
void GameServerClient::ChangeUserPostDataNot(Errors error, const List<Ref<PostData>>& changePostDatas) {
  // Failure has its own event, so a waiting listener hears of either outcome.
  if (Failed(error)) return OnChangeUserPostDataNotErrorAck.Fire();
  for (auto& post : changePostDatas) ZKUserInfo::SetPostInfo(post);
  OnChangeUserPostDataNotAck.Fire(changePostDatas);
}

// Friends ---------------------------------------------------------------------------------------

void GameServerClient::GetFriendInfoAck(Errors error, std::int32_t sendCount, std::int32_t recvCount,
                                        const List<Ref<FriendAccountData>>& friends) {
  if (Failed(error)) return;
  auto& my = ZKUserInfo::my;
  // The list is replaced, not merged, so friends missing from the answer are gone.
  my.friendList = friends;
  // Each friend is also handed to the search results, so that a person found there doesn't show
  // older data.
  for (auto& person : friends) ZKUserInfo::SetFindFriendInfo(person);
  my.friendsData->giftReceiveCount = recvCount;
  my.friendsData->giftSendCount = sendCount;
  OnGetFriendInfoAck.Fire(Errors::S_OK);
}
void GameServerClient::GetRecommendedFriendInfoAck(
    Errors error, const List<Ref<FriendAccountData>>& recommendedFriends) {
  if (Failed(error)) return;
  ZKUserInfo::my.recommandFriendList = recommendedFriends;
  // Notes in UTC when these recommendations came.
  ZKUserInfo::my.recommandFriendData = ZKUserInfo::GetTime(Define::TimeType::UTC);
  OnGetRecommendedFriendInfoAck.Fire(Errors::S_OK);
}
void GameServerClient::SendFriendAck(Errors error, const Ref<FriendAccountData>& person) {
  if (Failed(error)) return;
  ZKUserInfo::AddFriendInfo(person);
  // Someone who has been asked no longer needs recommending.
  ZKUserInfo::RemoveRecommandFriendInfo(*person);
  ShowPush(Format(Managers::String().GetString(RequestSent), std::string(person->NickName)));
  OnSendFriendAck.Fire(person);
}
// The other one's list may be full: then the player may withdraw.
void GameServerClient::AcceptFriendAck(Errors error, const Ref<FriendAccountData>& person) {
  // Tested before Failed, so that the question takes the place of the usual error.
  if (error == Errors::E_SendFriend_ReciveMaxCount) {
    auto question = New<PBYesNo>();
    question->strDesc = Managers::String().GetString(NoRoomForFriends);
    // The reference is captured by value and keeps the person alive until the player answers.
    // Nothing is removed yet; that happens in DeleteFriendAck, once the server agrees.
    question->subjectYes = [person] { Managers::Server().Send(DeleteFriendReq(person->FriendID)); };
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupYesNo, question);
    return;
  }
  // From here on the friendship stands, and the person moves from the recommendations to the
  // friends.
  if (Failed(error)) return;
  ZKUserInfo::AddFriendInfo(person);
  ZKUserInfo::RemoveRecommandFriendInfo(*person);
  ShowPush(FriendsNow);
  OnAcceptFriendAck.Fire(person);
}
void GameServerClient::DeleteFriendAck(Errors error, const Ref<FriendAccountData>& person) {
  if (Failed(error)) return;
  Forget(person);
  OnDeleteFriendAck.Fire(person);
}
void GameServerClient::FindFriendAck(Errors error, const Text&, const Ref<FriendAccountData>& person) {
  if (Failed(error)) return;
  // The result holds one person at most. When nobody was found it stays empty, and the event still
  // fires, with null.
  ZKUserInfo::my.findFriendList = List<Ref<FriendAccountData>>::Empty();
  if (person) ZKUserInfo::my.findFriendList.push_back(person);
  OnFindFriendAck.Fire(person);
}
void GameServerClient::FindUserAck(Errors error, const Text&, const Ref<AccountSimpleData>& simpleData) {
  if (!Failed(error)) OnFindUserAck.Fire(simpleData);
}

void GameServerClient::SendFriendGiftAck(Errors error, std::int32_t sendCount, const Ref<FriendAccountData>& person,
                                         const List<Ref<ItemData>>& rewards, const Ref<ResultData>& changes) {
  // GiftFailed is used for sending only; the receiving handlers use the plain check.
  if (GiftFailed(error)) return;
  // The count is the server's new total, so it is set and not added to.
  ZKUserInfo::my.friendsData->giftSendCount = sendCount;
  Apply(changes);
  ShowGifts(rewards, Sent);
  // The person's record comes back with the answer and is stored again, so the event's listeners
  // see its new state.
  ZKUserInfo::AddFriendInfo(person);
  OnSendFriendGiftAck.Fire(person);
}
void GameServerClient::SendFriendGiftAllAck(Errors error, std::int32_t sendCount,
                                            const List<Ref<FriendAccountData>>& friends,
                                            const List<Ref<ItemData>>& rewards, const Ref<ResultData>& changes) {
  if (GiftFailed(error)) return;
  // Every friend in the answer is stored before the one event for all of them.
  for (auto& person : friends) ZKUserInfo::AddFriendInfo(person);
  Apply(changes);
  ZKUserInfo::my.friendsData->giftSendCount = sendCount;
  ShowGifts(rewards, Sent);
  OnSendFriendGiftAllAck.Fire(friends);
}
void GameServerClient::RecvFriendGiftAck(Errors error, std::int32_t recvCount, const Ref<FriendAccountData>& person,
                                         const List<Ref<ItemData>>& rewards, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // Receiving has its own count, also a total from the server.
  ZKUserInfo::my.friendsData->giftReceiveCount = recvCount;
  Apply(changes);
  ShowGifts(rewards, Received);
  ZKUserInfo::AddFriendInfo(person);
  OnRecvFriendGiftAck.Fire(person);
}
void GameServerClient::RecvFriendGiftAllAck(Errors error, std::int32_t recvCount,
                                            const List<Ref<FriendAccountData>>& friends,
                                            const List<Ref<ItemData>>& rewards, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // An empty list is fine here: no record changes, but the counts and rewards are still handled.
  for (auto& person : friends) ZKUserInfo::AddFriendInfo(person);
  Apply(changes);
  ZKUserInfo::my.friendsData->giftReceiveCount = recvCount;
  ShowGifts(rewards, Received);
  OnRecvFriendGiftAllAck.Fire(friends);
}

// Players whose chat stays unseen ---------------------------------------------------------------

void GameServerClient::ChatBlockAddAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // The list must be rebuilt before the event, which itself says nothing about who is blocked.
  SetBlocked(changes);
  OnChatBlockAddAck.Fire(1);
}
void GameServerClient::ChatBlockDeleteAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  SetBlocked(changes);
  OnChatBlockDeleteAck.Fire(1);
}
void GameServerClient::GetChatBlockListAck(Errors error, const List<Ref<ChatBlockUserInfo>>& blockUserList) {
  // This list only goes to listeners; the blocked accounts kept in ZKUserInfo are left alone.
  if (!Failed(error)) OnGetChatBlockListAck.Fire(blockUserList);
}

// The profile -----------------------------------------------------------------------------------

void GameServerClient::ChangeNickNameAck(Errors error, const Ref<AccountInfo>& accountInfo) {
  // A change of name without an item has no changes to apply, so null is passed; the shared
  // handler must go on accepting that.
  ChangeNickNameItemAck(error, accountInfo, nullptr);
}
void GameServerClient::ChangeNickNameItemAck(
    Errors error, const Ref<AccountInfo>& accountInfo, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // Account first, then the item's cost, and only then the push and the event.
  ZKUserInfo::SetAccountInfo(accountInfo);
  Apply(changes);
  ShowPush(NameChanged);
  OnChangeNickNameAck.Fire();
}
void GameServerClient::SetProfileAck(Errors error, const Ref<AccountInfo>& accountInfo,
                                     const Ref<SubProfileSet>& subProfileSet) {
  if (Failed(error)) return;
  ZKUserInfo::SetAccountInfo(accountInfo);
  // Replaced along with the account data, so that both belong to the same saved profile.
  ZKUserInfo::my.subProfileSet = subProfileSet;
  ShowPush(ProfileSaved);
  OnSetProfileAck.Fire();
}
void GameServerClient::CheckProfileBackImageAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // Opened after Apply, so the popup starts from the changed account.
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupUserinfoProfileChange);
  OnCheckProfileBackImageAck.Fire();
}
void GameServerClient::OpenRewardConstellationAck(
    Errors error, const Ref<ConstellationData>& constellation, const Ref<AccountStatData>& addStat) {
  // Listeners get an event on failure too, so a screen that waits is not left hanging.
  if (Failed(error)) return OnOpenRewardConstellationErrorAck.Fire();
  // Stats and constellation are both stored before any event, because screens work out unit
  // strength from them.
  ZKUserInfo::SetAccountStatData(addStat);
  ZKUserInfo::SetConstellationData(constellation);
  ZKUserInfo::my.OnChangeUnit.Fire(-1);  // it strengthens all companions
  OnOpenRewardConstellationAck.Fire(constellation);
}
