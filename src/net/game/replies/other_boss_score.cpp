// The score of the other boss.
#include "net/game/replies/reply.hpp"

void GameServerClient::OtherBossScoreStartAck(Errors error) { NotHandled("OtherBossScoreStartAck"); }
void GameServerClient::OtherBossScoreEndAck(Errors error, const Ref<OtherBossScoreData>& bossData,
                                            const Ref<OtherBossScoreLogData>& addLog,
                                            const Ref<ResultData>& changeData) {
  NotHandled("OtherBossScoreEndAck");
}
void GameServerClient::OtherBossScoreInitAck(Errors error, const Ref<OtherBossScoreData>& bossData,
                                             const List<Ref<OtherBossScoreLogData>>& logDatas) {
  NotHandled("OtherBossScoreInitAck");
}
void GameServerClient::OtherBossScoreRankersAck(Errors error, const Ref<OtherBossLastScoreData>& myInfo,
                                                const List<Ref<OtherBossLastScoreData>>& rankers) {
  NotHandled("OtherBossScoreRankersAck");
}
void GameServerClient::GetOtherBossScoreInfoAck(Errors error, const Ref<OtherBossScoreData>& bossData,
                                                const Ref<OtherBossLastScoreData>& myInfo,
                                                const Ref<OtherBossLastScoreData>& lastSeasonData,
                                                const Ref<ResultData>& changeData) {
  NotHandled("GetOtherBossScoreInfoAck");
}
void GameServerClient::ChangeUpdateOtherBossScoreDataNot(
    Errors error, const List<Ref<OtherBossScoreData>>& changeOtherBossScoreData,
    const List<Ref<OtherBossLastScoreData>>& changeOtherBossLastScoreData,
    const List<Ref<OtherBossScoreLogData>>& changeOtherBossScoreLogData) {
  NotHandled("ChangeUpdateOtherBossScoreDataNot");
}
