// Idle training.
#include "net/game/replies/reply.hpp"

void GameServerClient::OpenImmediateClearRewardAck(Errors error, const Ref<ResultData>& changeData) {
  NotHandled("OpenImmediateClearRewardAck");
}
void GameServerClient::StartAFKTraningAck(Errors error, const Ref<AFKTraningData>& afkTraningData,
                                          const List<Ref<AFKTraningBaseRewardData>>& timeBaseRewards,
                                          const List<Ref<AFKTraningRewardData>>& timeDropRewards,
                                          const List<Ref<ItemData>>& timeRewards,
                                          const Ref<ResultData>& changeDatas) {
  NotHandled("StartAFKTraningAck");
}
void GameServerClient::CheckAFKTraningTimeRewardAck(
    Errors error, const Ref<AFKTraningData>& afkTraningData,
    const List<Ref<AFKTraningBaseRewardData>>& timeBaseRewards,
    const List<Ref<AFKTraningRewardData>>& timeDropRewards, const Ref<ResultData>& changeDatas) {
  NotHandled("CheckAFKTraningTimeRewardAck");
}
void GameServerClient::RewardAFKTraningAck(Errors error, const Ref<AFKTraningData>& afkTraningData,
                                           std::int64_t rewardTick,
                                           const List<Ref<AFKTraningBaseRewardData>>& timeBaseRewards,
                                           const List<Ref<AFKTraningRewardData>>& timeDropRewards,
                                           const List<Ref<ItemData>>& timeRewards,
                                           const Ref<ResultData>& changeDatas) {
  NotHandled("RewardAFKTraningAck");
}
void GameServerClient::ImmediateRewardAFKTraningAck(Errors error, const Ref<AFKTraningData>& afkTraningData,
                                                    const List<Ref<ItemData>>& timeRewards,
                                                    const Ref<ResultData>& changeDatas) {
  NotHandled("ImmediateRewardAFKTraningAck");
}
