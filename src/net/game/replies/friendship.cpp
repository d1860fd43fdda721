// Friendship of units and revolution roads.
#include "net/game/replies/reply.hpp"

void GameServerClient::FriendShipPointRefundAck(Errors error, const Ref<UnitData>& unitData,
                                                const Ref<ResultData>& changeDatas) {
  NotHandled("FriendShipPointRefundAck");
}
void GameServerClient::FriendShipPointRefundItemViewerAck(Errors error, std::int32_t unitID,
                                                          const List<Ref<ItemData>>& refundItemList) {
  NotHandled("FriendShipPointRefundItemViewerAck");
}
void GameServerClient::UnitFriendshipGiftAck(Errors error, const Ref<UnitData>& unitData,
                                             const Ref<ResultData>& addDatas) {
  NotHandled("UnitFriendshipGiftAck");
}
void GameServerClient::UnitFriendshipGradeUpAck(Errors error, bool success, const Ref<UnitData>& unitData,
                                                const Ref<ResultData>& addDatas) {
  NotHandled("UnitFriendshipGradeUpAck");
}
void GameServerClient::ClearRevolutionRoadAck(Errors error, const Ref<RevolutionRoadData>& revolutionData,
                                              const List<Ref<ItemData>>& reward,
                                              const Ref<ResultData>& changeData) {
  NotHandled("ClearRevolutionRoadAck");
}
void GameServerClient::ClearRevolutionRoadUnitRewardAck(Errors error,
                                                        const Ref<RevolutionRoadData>& revolutionData,
                                                        const Ref<ResultData>& changeData) {
  NotHandled("ClearRevolutionRoadUnitRewardAck");
}
void GameServerClient::RewardFriendshipTotalPointAck(Errors error,
                                                     const Ref<FriendshipTotalPointReward>& rewardInfo,
                                                     const List<Ref<ItemData>>& rewards,
                                                     const Ref<ResultData>& changeData) {
  NotHandled("RewardFriendshipTotalPointAck");
}
void GameServerClient::StoryFriendShipStartAck(Errors error, std::int32_t storyID) {
  NotHandled("StoryFriendShipStartAck");
}
void GameServerClient::StoryFriendShipStartClearAck(Errors error, const Ref<ResultData>& changeDatas) {
  NotHandled("StoryFriendShipStartClearAck");
}
void GameServerClient::CheckMemberRevolutionRoadAck(
    Errors error, const List<Ref<MemberRevolutionRoadSlotData>>& slotDataList,
    const List<Ref<MemberRevolutionRoadUnitData>>& unitDataList, const Ref<ResultData>& resultData) {
  NotHandled("CheckMemberRevolutionRoadAck");
}
void GameServerClient::ChoiceMemberRevolutionRoadAck(Errors error,
                                                     const Ref<MemberRevolutionRoadSlotData>& slotData,
                                                     const Ref<MemberRevolutionRoadUnitData>& unitData,
                                                     const Ref<ResultData>& resultData) {
  NotHandled("ChoiceMemberRevolutionRoadAck");
}
void GameServerClient::ClearMissionMemberRevolutionRoadAck(Errors error,
                                                           const List<Ref<ItemData>>& itemDataList,
                                                           const Ref<ResultData>& resultData) {
  NotHandled("ClearMissionMemberRevolutionRoadAck");
}
void GameServerClient::ClearStepMissionMemberRevolutionRoadAck(
    Errors error, const Ref<MemberRevolutionRoadSlotData>& slotData,
    const Ref<MemberRevolutionRoadUnitData>& unitData, const List<Ref<ItemData>>& itemDataList,
    const Ref<ResultData>& resultData) {
  NotHandled("ClearStepMissionMemberRevolutionRoadAck");
}
void GameServerClient::BuyUnitCelebrationVoiceAck(Errors error,
                                                  const Ref<UserBuyUnitCelebrationVoice>& newVoice,
                                                  const Ref<ResultData>& changeData) {
  NotHandled("BuyUnitCelebrationVoiceAck");
}
