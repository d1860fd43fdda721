// The other world boss.
#include "net/game/replies/reply.hpp"

void GameServerClient::OpenOtherWorldBossAck(Errors error, const Ref<ResultData>& changeDatas) {
  NotHandled("OpenOtherWorldBossAck");
}
void GameServerClient::RespawnOtherWorldBossAck(
    Errors error, const List<Ref<OtherBossDungeonUserDataRanking>>& dungeonRankDatas,
    Defines::BroadCastType broadCastType, const Ref<ResultData>& changeDatas) {
  NotHandled("RespawnOtherWorldBossAck");
}
void GameServerClient::GetOtherWorldBossUserDataAck(Errors error,
                                                    const Ref<OtherBossDungeonReward>& dailyRewardData,
                                                    const Ref<ResultData>& changeDatas) {
  NotHandled("GetOtherWorldBossUserDataAck");
}
void GameServerClient::GetOtherWorldBossDungeonDataAck(
    Errors error, const List<Ref<OtherBossDungeonUserDataRanking>>& dungeonRankDatas) {
  NotHandled("GetOtherWorldBossDungeonDataAck");
}
void GameServerClient::StartOtherWorldBossAck(Errors error, const Ref<ResultData>& changeDatas) {
  NotHandled("StartOtherWorldBossAck");
}
void GameServerClient::EndOtherWorldBossAck(
    Errors error, const List<Ref<OtherBossDungeonUserDataRanking>>& dungeonRankDatas,
    const Ref<ResultData>& changeDatas) {
  NotHandled("EndOtherWorldBossAck");
}
void GameServerClient::GetOtherWorldBossRewardAck(Errors error, const Ref<ResultData>& changeDatas) {
  NotHandled("GetOtherWorldBossRewardAck");
}
