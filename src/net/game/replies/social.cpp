// Mail, friends and profiles.
#include "net/game/replies/reply.hpp"

void GameServerClient::PostRewardAck(Errors error, const Ref<ResultData>& addDatas) {
  NotHandled("PostRewardAck");
}
void GameServerClient::PostRewardAllAck(Errors error, const Ref<ResultData>& addDatas) {
  NotHandled("PostRewardAllAck");
}
void GameServerClient::PostListAck(Errors error, const Ref<ResultData>& addDatas) {
  NotHandled("PostListAck");
}
void GameServerClient::PostRemoveAck(Errors error, const Ref<ResultData>& addDatas) {
  NotHandled("PostRemoveAck");
}
void GameServerClient::PostTypeRemoveAck(Errors error, const Ref<ResultData>& addDatas) {
  NotHandled("PostTypeRemoveAck");
}
void GameServerClient::GetFriendInfoAck(Errors error, std::int32_t sendCount, std::int32_t recvCount,
                                        const List<Ref<FriendAccountData>>& friends) {
  NotHandled("GetFriendInfoAck");
}
void GameServerClient::GetRecommendedFriendInfoAck(Errors error,
                                                   const List<Ref<FriendAccountData>>& recommendedFriends) {
  NotHandled("GetRecommendedFriendInfoAck");
}
void GameServerClient::SendFriendAck(Errors error, const Ref<FriendAccountData>& friendAccountData) {
  NotHandled("SendFriendAck");
}
void GameServerClient::AcceptFriendAck(Errors error, const Ref<FriendAccountData>& friendAccountData) {
  NotHandled("AcceptFriendAck");
}
void GameServerClient::DeleteFriendAck(Errors error, const Ref<FriendAccountData>& friendAccountData) {
  NotHandled("DeleteFriendAck");
}
void GameServerClient::SetProfileAck(Errors error, const Ref<AccountInfo>& accountInfo,
                                     const Ref<SubProfileSet>& subProfileSet) {
  NotHandled("SetProfileAck");
}
void GameServerClient::FindFriendAck(Errors error, const Text& nickname,
                                     const Ref<FriendAccountData>& friendAccountData) {
  NotHandled("FindFriendAck");
}
void GameServerClient::ChangeNickNameAck(Errors error, const Ref<AccountInfo>& accountInfo) {
  NotHandled("ChangeNickNameAck");
}
void GameServerClient::ChangeNickNameItemAck(Errors error, const Ref<AccountInfo>& accountInfo,
                                             const Ref<ResultData>& changeData) {
  NotHandled("ChangeNickNameItemAck");
}
void GameServerClient::FindUserAck(Errors error, const Text& findNickname,
                                   const Ref<AccountSimpleData>& simpleData) {
  NotHandled("FindUserAck");
}
void GameServerClient::SendFriendGiftAck(Errors error, std::int32_t sendCount,
                                         const Ref<FriendAccountData>& sendFriend,
                                         const List<Ref<ItemData>>& rewards,
                                         const Ref<ResultData>& addDatas) {
  NotHandled("SendFriendGiftAck");
}
void GameServerClient::SendFriendGiftAllAck(Errors error, std::int32_t sendCount,
                                            const List<Ref<FriendAccountData>>& sendFriend,
                                            const List<Ref<ItemData>>& rewards,
                                            const Ref<ResultData>& addDatas) {
  NotHandled("SendFriendGiftAllAck");
}
void GameServerClient::RecvFriendGiftAck(Errors error, std::int32_t recvCount,
                                         const Ref<FriendAccountData>& recvFriend,
                                         const List<Ref<ItemData>>& rewards,
                                         const Ref<ResultData>& addDatas) {
  NotHandled("RecvFriendGiftAck");
}
void GameServerClient::RecvFriendGiftAllAck(Errors error, std::int32_t recvCount,
                                            const List<Ref<FriendAccountData>>& recvFriend,
                                            const List<Ref<ItemData>>& rewards,
                                            const Ref<ResultData>& addDatas) {
  NotHandled("RecvFriendGiftAllAck");
}
void GameServerClient::ChatBlockAddAck(Errors error, const Ref<ResultData>& changeDatas) {
  NotHandled("ChatBlockAddAck");
}
void GameServerClient::ChatBlockDeleteAck(Errors error, const Ref<ResultData>& changeDatas) {
  NotHandled("ChatBlockDeleteAck");
}
void GameServerClient::GetChatBlockListAck(Errors error, const List<Ref<ChatBlockUserInfo>>& blockUserList) {
  NotHandled("GetChatBlockListAck");
}
void GameServerClient::CheckProfileBackImageAck(Errors error, const Ref<ResultData>& changeDatas) {
  NotHandled("CheckProfileBackImageAck");
}
void GameServerClient::OpenRewardConstellationAck(Errors error,
                                                  const Ref<ConstellationData>& resultConstellation,
                                                  const Ref<AccountStatData>& addStat) {
  NotHandled("OpenRewardConstellationAck");
}
void GameServerClient::ChangeUserPostDataNot(Errors error, const List<Ref<PostData>>& changePostDatas) {
  NotHandled("ChangeUserPostDataNot");
}
