// World arena and rankings.
#include "net/game/replies/reply.hpp"

void GameServerClient::GetRangkingAccountAck(Errors error, const Ref<AccountSimpleData>& myRanker,
                                             const List<Ref<AccountSimpleData>>& ranker) {
  NotHandled("GetRangkingAccountAck");
}
void GameServerClient::GetRangkingGuildAck(Errors error, const Ref<GuildSimpleData>& myRanker,
                                           const List<Ref<GuildSimpleData>>& ranker) {
  NotHandled("GetRangkingGuildAck");
}
void GameServerClient::GetWorldRankerArenaPlayerDataAck(
    Errors error, const Ref<WorldRankerArenaPlayAllData>& myRank,
    const Ref<WorldRankerArenaSeasonRewardData>& rewardData,
    const Ref<WorldRankerArenaPlayAccountData>& preSeasonNumberOne,
    const List<Ref<WorldRankerArenaPlayAccountData>>& rankerData,
    const List<Ref<WorldRankerArenaPlayAccountData>>& pointrankingData,
    const List<Ref<ItemData>>& userRewards, const List<Ref<ItemData>>& likeRewards,
    const Ref<ArenaDefenceData>& arenaDefenceData, const Ref<ResultData>& changeData) {
  NotHandled("GetWorldRankerArenaPlayerDataAck");
}
void GameServerClient::GetWorldRankerArenaDataAck(
    Errors error, const Ref<WorldRankerArenaSeasonRewardData>& rewardData,
    const Ref<WorldRankerArenaPlayAccountData>& preSeasonNumberOne,
    const List<Ref<WorldRankerArenaPlayAccountData>>& rankerData,
    const List<Ref<WorldRankerArenaPlayAccountData>>& pointrankingData,
    const List<Ref<ItemData>>& likeRewards, const Ref<ResultData>& changeData) {
  NotHandled("GetWorldRankerArenaDataAck");
}
void GameServerClient::GetWorldRankerArenaMatchingDataAck(
    Errors error, const List<Ref<WorldRankerArenaMatchAccountData>>& matchUsers) {
  NotHandled("GetWorldRankerArenaMatchingDataAck");
}
void GameServerClient::RefrashWorldRankerArenaMatchingDataAck(
    Errors error, const List<Ref<WorldRankerArenaMatchAccountData>>& matchUsers,
    const Ref<ResultData>& changeDatas) {
  NotHandled("RefrashWorldRankerArenaMatchingDataAck");
}
void GameServerClient::WorldRankerArenaChallengeDataAck(
    Errors error, const List<Ref<WorldRankerArenaMatchAccountData>>& matchUsers,
    const Ref<ResultData>& changeData, const Ref<WorldRankerArenaMatchAccountData>& matchAccountData) {
  NotHandled("WorldRankerArenaChallengeDataAck");
}
void GameServerClient::ResultWorldRankerArenaChallengeDataAck(
    Errors error, const List<Ref<WorldRankerArenaMatchAccountData>>& matchData,
    const Ref<WorldRankerArenaPlayAllData>& myRank, const Ref<ResultData>& changeData) {
  NotHandled("ResultWorldRankerArenaChallengeDataAck");
}
void GameServerClient::GetWorldRankerArenaLogAck(Errors error,
                                                 const List<Ref<WorldRankerArenaLog>>& rankWarlogs) {
  NotHandled("GetWorldRankerArenaLogAck");
}
void GameServerClient::GetFindWorldRakerAck(Errors error,
                                            const Ref<WorldRankerArenaPlayAccountData>& findPlayer) {
  NotHandled("GetFindWorldRakerAck");
}
void GameServerClient::LikeWorldRankerArenaPlayerAck(Errors error,
                                                     const List<Ref<WorldRankerArenaBettingData>>& likeData,
                                                     const Ref<ResultData>& changeData) {
  NotHandled("LikeWorldRankerArenaPlayerAck");
}
void GameServerClient::GetWorldRankerWinnerAck(Errors error,
                                               const List<Ref<WorldRankerArenaPlayAccountData>>& winner) {
  NotHandled("GetWorldRankerWinnerAck");
}
void GameServerClient::GetLikeWorldRankerArenaPlayerAck(
    Errors error, const List<Ref<WorldRankerArenaBettingData>>& likeData) {
  NotHandled("GetLikeWorldRankerArenaPlayerAck");
}
void GameServerClient::CheckWorldRankerArenaRankingAck(
    Errors error, const Ref<WorldRankerArenaRankingChange>& myRankChange) {
  NotHandled("CheckWorldRankerArenaRankingAck");
}
void GameServerClient::RefreshWorldRankerArenaDataAck(
    Errors error, const Ref<WorldRankerArenaPlayAllData>& myRank,
    const List<Ref<WorldRankerArenaPlayAccountData>>& rankerData,
    const List<Ref<WorldRankerArenaPlayAccountData>>& pointrankingData) {
  NotHandled("RefreshWorldRankerArenaDataAck");
}
void GameServerClient::WorldRankArenaTicketTimeCheckAck(Errors error,
                                                        const Ref<WorldRankerArenaPlayAllData>& myRank,
                                                        const Ref<ResultData>& changeDatas) {
  NotHandled("WorldRankArenaTicketTimeCheckAck");
}
void GameServerClient::GetRangkingAck(Errors error, const Ref<AccountSimpleData>& myRanker,
                                      const List<Ref<AccountSimpleData>>& ranker) {
  NotHandled("GetRangkingAck");
}
void GameServerClient::GetWorldRankerArenaBanInfoAck(Errors error, const Ref<LBanResult>& benResult) {
  NotHandled("GetWorldRankerArenaBanInfoAck");
}
void GameServerClient::GetTopRankerRecordAck(
    Errors error, const List<Ref<WorldRankerArenaPlayAccountData>>& topRankerAccountData) {
  NotHandled("GetTopRankerRecordAck");
}
void GameServerClient::GetWorldRankerArenaNextSeasonBanInfoAck(Errors error,
                                                               const Ref<LBanResult>& benResult) {
  NotHandled("GetWorldRankerArenaNextSeasonBanInfoAck");
}
void GameServerClient::WorldRankerArenaTicketConsumeAck(Errors error, const Ref<ResultData>& changeDatas) {
  NotHandled("WorldRankerArenaTicketConsumeAck");
}
