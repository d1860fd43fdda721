// The boss-score dungeon.
#include "net/game/replies/reply.hpp"

void GameServerClient::GetBossScoreDungeonDataAck(Errors error,
                                                  const List<Ref<BossRaidWeekScoreAccountData>>& rankers) {
  NotHandled("GetBossScoreDungeonDataAck");
}
void GameServerClient::StartBossScoreDungeonAck(Errors error) { NotHandled("StartBossScoreDungeonAck"); }
void GameServerClient::EndBossScoreDungeonAck(Errors error, const Ref<BossRaidDayScoreData>& dayData,
                                              const Ref<BossRaidWeekScoreData>& weekData,
                                              const Ref<ResultData>& changeDatas) {
  NotHandled("EndBossScoreDungeonAck");
}
void GameServerClient::InstantCompletionBossScoreDungeonAck(Errors error,
                                                            const Ref<BossRaidDayScoreData>& dayData,
                                                            const Ref<BossRaidWeekScoreData>& weekData,
                                                            const Ref<ResultData>& changeDatas) {
  NotHandled("InstantCompletionBossScoreDungeonAck");
}
void GameServerClient::GetTotalBossScoreDungeonDataAck(
    Errors error, const List<Ref<TotalBossScoreDungeonData>>& bossScoreDungeonDatas,
    const Ref<ResultData>& changeDatas) {
  NotHandled("GetTotalBossScoreDungeonDataAck");
}
void GameServerClient::GetBossRaidGuildRankAck(
    Errors error, const Ref<BossRaidGuildData>& bossRaidGuildData,
    const Ref<BossRaidGuildData>& totalServerGuildData, const List<Ref<BossRaidGuildRankData>>& guildRanks,
    const List<Ref<BossRaidGuildRankData>>& totalServerGuildRanks) {
  NotHandled("GetBossRaidGuildRankAck");
}
