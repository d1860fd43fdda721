// Housing.
#include "net/game/replies/reply.hpp"

void GameServerClient::UpdateAgitExpeditionDatasAck(Errors error, const Ref<ResultData>& changeData) {
  NotHandled("UpdateAgitExpeditionDatasAck");
}
void GameServerClient::StartAgitExpeditionAck(Errors error, const Ref<ResultData>& changeData) {
  NotHandled("StartAgitExpeditionAck");
}
void GameServerClient::CompleteAgitExpeditionAck(Errors error, const List<Ref<ItemData>>& rewards,
                                                 const List<Ref<ItemData>>& bonusReward,
                                                 std::int32_t expeditionMaxPoint,
                                                 std::int32_t expeditionUserPoint,
                                                 const Ref<ResultData>& changeData) {
  NotHandled("CompleteAgitExpeditionAck");
}
void GameServerClient::ArrangeDecoAgitDataAck(Errors error, const Ref<ResultData>& changeData) {
  NotHandled("ArrangeDecoAgitDataAck");
}
void GameServerClient::AgitLevelUpAck(Errors error, const Ref<ResultData>& changeData) {
  NotHandled("AgitLevelUpAck");
}
void GameServerClient::FusionAgitRelicAck(Errors error, const List<Ref<AgitRelicFusionResult>>& result,
                                          const Ref<ResultData>& changeData) {
  NotHandled("FusionAgitRelicAck");
}
void GameServerClient::MountAgitRelicAck(Errors error, const Ref<AgitRelic>& relicData,
                                         const Ref<ResultData>& changeDatas) {
  NotHandled("MountAgitRelicAck");
}
void GameServerClient::ReleseAgitRelicAck(Errors error, const Ref<AgitRelic>& relicData,
                                          const Ref<ResultData>& changeDatas) {
  NotHandled("ReleseAgitRelicAck");
}
void GameServerClient::CompleteImmediatelyAgitExpeditionAck(Errors error, const List<Ref<ItemData>>& rewards,
                                                            const List<Ref<ItemData>>& bonusReward,
                                                            std::int32_t expeditionMaxPoint,
                                                            std::int32_t expeditionUserPoint,
                                                            const Ref<ResultData>& changeData) {
  NotHandled("CompleteImmediatelyAgitExpeditionAck");
}
void GameServerClient::ClearCitizenCollectionAck(Errors error,
                                                 const Ref<AgitCitizenCollectionData>& agitCollection,
                                                 const List<Ref<ItemData>>& rewards,
                                                 const Ref<ResultData>& changeData) {
  NotHandled("ClearCitizenCollectionAck");
}
void GameServerClient::FusionCitizenCollectionAck(Errors error, const List<Ref<FusionResult>>& result,
                                                  const Ref<ResultData>& changeData) {
  NotHandled("FusionCitizenCollectionAck");
}
void GameServerClient::LevelupSeafishAck(Errors error, const Ref<AgitSeafishData>& agitSeafishData,
                                         const Ref<ResultData>& changeData) {
  NotHandled("LevelupSeafishAck");
}
void GameServerClient::OpenSeafishAck(Errors error, const Ref<AgitSeafishData>& agitSeafishData,
                                      const Ref<ResultData>& changeData) {
  NotHandled("OpenSeafishAck");
}
void GameServerClient::AgitSeafishDayRewardAck(Errors error, const Ref<AgitSeafishData>& agitSeafishData,
                                               const List<Ref<ItemData>>& rewards,
                                               const Ref<ResultData>& changeData) {
  NotHandled("AgitSeafishDayRewardAck");
}
void GameServerClient::AgitUnitDayRewardAck(Errors error, const List<Ref<UnitData>>& friendShipPoint,
                                            const List<std::int32_t>& maxUnitList,
                                            const Ref<ResultData>& addDatas) {
  NotHandled("AgitUnitDayRewardAck");
}
void GameServerClient::AgitCitizenDayRewardAck(Errors error,
                                               const List<Ref<CitizenRewardInfo>>& citizenRewardInfo,
                                               const Ref<ResultData>& changeData) {
  NotHandled("AgitCitizenDayRewardAck");
}
void GameServerClient::CompleteAgitExpeditionListAck(Errors error,
                                                     const List<Ref<AgitExpeditionInfo>>& expeditionDataList,
                                                     const Ref<ResultData>& changeData) {
  NotHandled("CompleteAgitExpeditionListAck");
}
void GameServerClient::SelectAgitSkinAck(Errors error, const Ref<ResultData>& resultData) {
  NotHandled("SelectAgitSkinAck");
}
