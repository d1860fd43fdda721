// Events and minigames.
#include "net/game/replies/reply.hpp"

void GameServerClient::AnswerEventQuizPuzzleAck(Errors error, std::int32_t quizNum, const Text& answerStr,
                                                const Ref<EventQuizPuzzle>& eventData,
                                                const List<Ref<ItemData>>& rewards,
                                                const Ref<ResultData>& addDatas) {
  NotHandled("AnswerEventQuizPuzzleAck");
}
void GameServerClient::CallBigoNumberAck(Errors error, const List<std::int32_t>& selectBingo,
                                         const Ref<EventBingoData>& bingoData,
                                         const List<Ref<ItemData>>& rewards,
                                         const Ref<ResultData>& addDatas) {
  NotHandled("CallBigoNumberAck");
}
void GameServerClient::BigoCompleteLineRewardAck(Errors error, const Ref<EventBingoData>& bingoData,
                                                 const List<Ref<ItemData>>& rewards,
                                                 const Ref<ResultData>& addDatas) {
  NotHandled("BigoCompleteLineRewardAck");
}
void GameServerClient::BigoResetAck(Errors error, const Ref<EventBingoData>& bingoData,
                                    const Ref<ResultData>& addDatas) {
  NotHandled("BigoResetAck");
}
void GameServerClient::MarbleStartAck(Errors error, std::int32_t resultRoll,
                                      const Ref<EventMarbleData>& marbleData,
                                      const List<Ref<EventMarbleAction>>& marbleMoveInfo,
                                      const List<Ref<ItemData>>& rewards, const Ref<ResultData>& addDatas) {
  NotHandled("MarbleStartAck");
}
void GameServerClient::MarbleCompleteCycleRewardAck(Errors error, const Ref<EventMarbleData>& marbleData,
                                                    const List<Ref<ItemData>>& rewards,
                                                    const Ref<ResultData>& addDatas) {
  NotHandled("MarbleCompleteCycleRewardAck");
}
void GameServerClient::MarbleStaminaRecoveryAck(Errors error, const Ref<EventMarbleData>& marbleData,
                                                const Ref<ResultData>& addDatas) {
  NotHandled("MarbleStaminaRecoveryAck");
}
void GameServerClient::ClawMachinePlayAck(Errors error, std::int32_t dollCount,
                                          const Ref<EventClawMachinePlayData>& playData,
                                          const List<Ref<ItemData>>& rewards,
                                          const Ref<ResultData>& changeData) {
  NotHandled("ClawMachinePlayAck");
}
void GameServerClient::ClawMachineRewardAck(Errors error, const Ref<EventClawMachinePlayData>& playData,
                                            const List<Ref<ItemData>>& rewards,
                                            const Ref<ResultData>& changeData) {
  NotHandled("ClawMachineRewardAck");
}
void GameServerClient::ItemVendingMachinePlayAck(Errors error,
                                                 const Ref<EventVendingMachinePlayData>& playData,
                                                 std::int32_t page, const List<std::int32_t>& getItemIndex,
                                                 const List<Ref<ItemData>>& rewards,
                                                 const Ref<ResultData>& changeData) {
  NotHandled("ItemVendingMachinePlayAck");
}
void GameServerClient::EventCookieMakerPlayAck(Errors error, std::int32_t normalCookie,
                                               std::int32_t goodCookie, std::int32_t greatCookie,
                                               const Ref<ResultData>& changeData) {
  NotHandled("EventCookieMakerPlayAck");
}
void GameServerClient::EventCookiePresentAck(Errors error, const Ref<EventCookiePresentData>& presentData,
                                             const Ref<ResultData>& changeData) {
  NotHandled("EventCookiePresentAck");
}
void GameServerClient::EventCookiePresentRewardAck(Errors error,
                                                   const Ref<EventCookiePresentData>& presentData,
                                                   const Ref<ResultData>& changeData) {
  NotHandled("EventCookiePresentRewardAck");
}
void GameServerClient::SelectUnitAwakenEventAck(Errors error, const Ref<ResultData>& addDatas) {
  NotHandled("SelectUnitAwakenEventAck");
}
void GameServerClient::SelectIgnitionAwakenEventAck(Errors error, const Ref<ResultData>& addDatas) {
  NotHandled("SelectIgnitionAwakenEventAck");
}
void GameServerClient::OpenAwakenEventPartMissionAck(Errors error, std::int32_t unitID, std::int32_t partNum,
                                                     const Ref<ResultData>& addDatas) {
  NotHandled("OpenAwakenEventPartMissionAck");
}
void GameServerClient::OpenIgnitionAwakenEventPartMissionAck(Errors error, std::int64_t itemType,
                                                             std::int32_t partNum,
                                                             const Ref<ResultData>& addDatas) {
  NotHandled("OpenIgnitionAwakenEventPartMissionAck");
}
void GameServerClient::UsingSeasonalEventTicketAck(Errors error, const List<Ref<ItemData>>& rewardDatas,
                                                   const Ref<ResultData>& resultData) {
  NotHandled("UsingSeasonalEventTicketAck");
}
void GameServerClient::UsingSeasonalEventPointAck(Errors error, const List<Ref<ItemData>>& rewardDatas,
                                                  const Ref<ResultData>& resultData) {
  NotHandled("UsingSeasonalEventPointAck");
}
void GameServerClient::SetChoiceAcientDataAck(Errors error, const Ref<ResultData>& resultData) {
  NotHandled("SetChoiceAcientDataAck");
}
void GameServerClient::GetNewbieMatchingGameDataAck(Errors error, const Ref<ResultData>& resultData) {
  NotHandled("GetNewbieMatchingGameDataAck");
}
void GameServerClient::GetNewbieMatchingGameRankingDataAck(
    Errors error, const Ref<NewbieMatchingGameRankingData>& myServerRankingData,
    const List<Ref<NewbieMatchingGameRankingData>>& serverRankingData,
    const List<Ref<NewbieMatchingGameRankingData>>& GuildRankingData) {
  NotHandled("GetNewbieMatchingGameRankingDataAck");
}
void GameServerClient::NewbieMatchingGameResultAck(Errors error, const List<Ref<ItemData>>& rewardData,
                                                   const Ref<ResultData>& resultData) {
  NotHandled("NewbieMatchingGameResultAck");
}
void GameServerClient::AttendanceEventStampAck(Errors error, const Ref<UserEventStampData>& stampData,
                                               const List<Ref<ItemData>>& rewards,
                                               const Ref<ResultData>& changeData) {
  NotHandled("AttendanceEventStampAck");
}
void GameServerClient::BuyEventStampAck(Errors error, const Ref<UserEventStampData>& stampData,
                                        const List<Ref<ItemData>>& rewards,
                                        const Ref<ResultData>& changeData) {
  NotHandled("BuyEventStampAck");
}
void GameServerClient::RewardSummerEventCummunityAck(Errors error,
                                                     const Ref<UserSummerEventCommuntyData>& communityData,
                                                     const List<Ref<ItemData>>& rewards,
                                                     const Ref<ResultData>& changeData) {
  NotHandled("RewardSummerEventCummunityAck");
}
void GameServerClient::ChangeSummerEventNot(
    Errors error, const List<Ref<UserSummerEventCommuntyData>>& changeUserSummerEventCommuntyDatas,
    const List<Ref<SummerEventDungeon>>& changeSummerEventDungeons) {
  NotHandled("ChangeSummerEventNot");
}
void GameServerClient::ChangeUserEventStampDataNot(
    Errors error, const List<Ref<UserEventStampData>>& changeUserEventStampDatas) {
  NotHandled("ChangeUserEventStampDataNot");
}
