// The world boss.
#include "net/game/replies/reply.hpp"

void GameServerClient::GetWorldBossDugeonDataAck(Errors error,
                                                 const List<Ref<WorldBossDungeonData>>& bossDataList,
                                                 const List<Ref<WorldBossDungeonUserData>>& userDataList,
                                                 const List<Ref<WorldBossReward>>& worldBossRewards,
                                                 const Ref<WorldBossDungeonPeriodData>& periodBossData,
                                                 DateTime periodEndTime, const Ref<ResultData>& changeData) {
  NotHandled("GetWorldBossDugeonDataAck");
}
void GameServerClient::GetWorldBossDugeonRewardDataAck(
    Errors error, const List<Ref<WorldBossDungeonData>>& bossDataList,
    const List<Ref<WorldBossDungeonUserData>>& userDataList,
    const List<Ref<WorldBossReward>>& worldBossRewards, const Ref<WorldBossDungeonPeriodData>& periodBossData,
    const Ref<ResultData>& changeData) {
  NotHandled("GetWorldBossDugeonRewardDataAck");
}
void GameServerClient::StartWorldBossDungeonAck(Errors error, const Ref<ResultData>& changeData) {
  NotHandled("StartWorldBossDungeonAck");
}
void GameServerClient::EndWorldBossDungeonAck(Errors error, bool saveData,
                                              const Ref<WorldBossDungeonData>& worldBossDungeonData,
                                              const Ref<WorldBossDungeonUserData>& worldBossDungeonUserData,
                                              const Ref<ResultData>& changeData) {
  NotHandled("EndWorldBossDungeonAck");
}
void GameServerClient::GetWorldBossDungeonRankingDataAck(
    Errors error, const List<Ref<WorldBossDungeonRankerUserData>>& worldBossRankerUserDatas,
    const List<Ref<WorldBossDungeonRespawnPointRankerUserData>>& respawnPointRankerUserDatas,
    const List<Ref<WorldBossDungeonRankerUserData>>& worldBossPeriodUserDatas) {
  NotHandled("GetWorldBossDungeonRankingDataAck");
}
