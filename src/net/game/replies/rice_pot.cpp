// The rice-pot tower.
#include "net/game/replies/reply.hpp"

void GameServerClient::StartRicePotAck(Errors error, const Ref<RicePotPlayData>& playData,
                                       const Ref<ResultData>& changeDatas) {
  NotHandled("StartRicePotAck");
}
void GameServerClient::GetRicePotPlayDataAck(Errors error, const Ref<RicePotPlayData>& playData) {
  NotHandled("GetRicePotPlayDataAck");
}
void GameServerClient::ResultRicePotAck(Errors error, const Ref<ResultData>& changeData,
                                        const List<Ref<ItemData>>& addItem,
                                        const Ref<RicePotPlayData>& ricePot) {
  NotHandled("ResultRicePotAck");
}
void GameServerClient::StartContinueRicePotAck(Errors error, const Ref<RicePotPlayData>& playData,
                                               const Ref<ResultData>& changeDatas) {
  NotHandled("StartContinueRicePotAck");
}
void GameServerClient::AddRicePotKillCountAck(Errors error, const Ref<RicePotPlayData>& currentPlayData,
                                              const List<Ref<ItemData>>& baseReward,
                                              const List<Ref<ItemData>>& randDrop,
                                              const Ref<ResultData>& dungeonReward) {
  NotHandled("AddRicePotKillCountAck");
}
void GameServerClient::StartChallengeRicePotAck(Errors error, const Ref<RicePotPlayData>& playData,
                                                const Ref<ResultData>& changeDatas, const Text& serverHost,
                                                std::int32_t port) {
  NotHandled("StartChallengeRicePotAck");
}
void GameServerClient::RicePotHardDungeonStartAck(Errors error, std::int32_t dungeonID,
                                                  const Ref<ResultData>& changeData) {
  NotHandled("RicePotHardDungeonStartAck");
}
void GameServerClient::RicePotHardDungeonClearWaveAck(Errors error, std::int32_t dungeonID,
                                                      std::int32_t clear,
                                                      const List<Ref<AFKTraningRewardData>>& dropList,
                                                      const Ref<ResultData>& changeData) {
  NotHandled("RicePotHardDungeonClearWaveAck");
}
void GameServerClient::RicePotClearPartyInfoAck(Errors error, const List<Ref<RicePotClearInfo>>& clearInfo) {
  NotHandled("RicePotClearPartyInfoAck");
}
void GameServerClient::RicePotHardImmediatelyDungeonClearAck(Errors error,
                                                             const List<Ref<ItemData>>& dropList,
                                                             const Ref<ResultData>& changeData) {
  NotHandled("RicePotHardImmediatelyDungeonClearAck");
}
void GameServerClient::RicePotImmediatelyClearAck(Errors error, const Ref<RicePotPlayData>& ricePotPlayData,
                                                  const List<Ref<ItemData>>& baseRewardList,
                                                  const List<Ref<ItemData>>& randomRewardList,
                                                  const List<Ref<ItemData>>& decompositionEquipList,
                                                  std::int32_t originClearCount,
                                                  std::int32_t resultClearCount, std::int32_t bossKillCount,
                                                  const Ref<ResultData>& resultData) {
  NotHandled("RicePotImmediatelyClearAck");
}
void GameServerClient::AddRicePotKillVerDecompositionCountAck(Errors error,
                                                              const Ref<RicePotPlayData>& currentPlayData,
                                                              const List<Ref<ItemData>>& baseReward,
                                                              const List<Ref<ItemData>>& randDrop,
                                                              const List<Ref<ItemData>>& decompositionItem,
                                                              const Ref<ResultData>& dungeonReward) {
  NotHandled("AddRicePotKillVerDecompositionCountAck");
}
void GameServerClient::GetRicepotImmediatelyRewardInfoAck(Errors error, std::int32_t floor,
                                                          const List<Ref<ItemData>>& dpItemList) {
  NotHandled("GetRicepotImmediatelyRewardInfoAck");
}
