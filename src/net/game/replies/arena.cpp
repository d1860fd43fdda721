// Arena and ranker war.
#include "net/game/replies/reply.hpp"

void GameServerClient::SetArenaDefencePartyAck(Errors error, const Ref<Party>& party,
                                               const Ref<ArenaDefenceData>& arenaDefenceData,
                                               const Ref<ResultData>& changeDatas) {
  NotHandled("SetArenaDefencePartyAck");
}
void GameServerClient::GetArenaPlayDataAck(Errors error, const Ref<ArenaPlayRankData>& arenaPlayData,
                                           const Ref<ArenaSeasonRewardData>& rewardData,
                                           const List<Ref<UserFullData>>& topTire,
                                           std::int32_t upgradeTierScore,
                                           const Ref<ResultData>& changeDatas) {
  NotHandled("GetArenaPlayDataAck");
}
void GameServerClient::StartArenaPlayAck(Errors error, const Ref<ArenaMatchData>& matchInfo,
                                         const Ref<ResultData>& changeDatas) {
  NotHandled("StartArenaPlayAck");
}
void GameServerClient::EndArenaPlayAck(Errors error, const Ref<ArenaPlayRankData>& arenaPlayData,
                                       const Ref<ResultData>& changeDatas) {
  NotHandled("EndArenaPlayAck");
}
void GameServerClient::WeekArenaRewardAck(Errors error, const Ref<ResultData>& changeDatas) {
  NotHandled("WeekArenaRewardAck");
}
void GameServerClient::TestArenaResultAck(Errors error) { NotHandled("TestArenaResultAck"); }
void GameServerClient::GetRankerWarDataAck(
    Errors error, const Ref<RankerWarPlayData>& myRank, const Ref<RankerWarAccountData>& myAccountDataData,
    const Ref<RankerWarGuildData>& myGuildInfo, const List<Ref<RankerWarPlayAccountData>>& rankerData,
    const List<Ref<RankerWarGuildData>>& preSeasonData,
    const List<Ref<RankerWarGuildData>>& currentSeasonData, std::int64_t ricepotTaxData,
    const Ref<ResultData>& changeData, const Ref<RankerWarPlayData>& preSeasonRank,
    const List<Ref<ItemData>>& userRewards, const List<Ref<ItemData>>& guildRewards,
    const Ref<ArenaDefenceData>& arenaDefenceData) {
  NotHandled("GetRankerWarDataAck");
}
void GameServerClient::GetRankerWarMatchingDataAck(Errors error,
                                                   const List<Ref<RankerWarMatchAccountData>>& matchUsers) {
  NotHandled("GetRankerWarMatchingDataAck");
}
void GameServerClient::RefrashRankerWarMatchingDataAck(
    Errors error, const List<Ref<RankerWarMatchAccountData>>& matchUsers) {
  NotHandled("RefrashRankerWarMatchingDataAck");
}
void GameServerClient::RankerWarChallengeDataAck(Errors error,
                                                 const List<Ref<RankerWarMatchAccountData>>& matchUsers,
                                                 const Ref<ResultData>& changeData,
                                                 const Ref<RankerWarMatchAccountData>& matchAccountData) {
  NotHandled("RankerWarChallengeDataAck");
}
void GameServerClient::ResultRankerWarChallengeDataAck(Errors error,
                                                       const List<Ref<RankerWarMatchAccountData>>& matchData,
                                                       const Ref<RankerWarPlayData>& myRank,
                                                       const Ref<ResultData>& changeData) {
  NotHandled("ResultRankerWarChallengeDataAck");
}
void GameServerClient::CheckRankerWarPointDataAck(Errors error, const Ref<RankerWarAccountData>& currentRank,
                                                  const Ref<RankerWarPlayData>& myRankData,
                                                  const Ref<RankerWarGuildData>& guildData,
                                                  const Ref<ResultData>& changeData) {
  NotHandled("CheckRankerWarPointDataAck");
}
void GameServerClient::RankerWarRewardAck(Errors error, const Ref<ResultData>& changeData) {
  NotHandled("RankerWarRewardAck");
}
void GameServerClient::GetUserPlayDataAck(Errors error, const Ref<UserFullData>& userData) {
  NotHandled("GetUserPlayDataAck");
}
void GameServerClient::GetRankerWarLogAck(Errors error, const List<Ref<RankerWarLog>>& rankWarlogs) {
  NotHandled("GetRankerWarLogAck");
}
void GameServerClient::RankerWarGuildMemeberDataAck(
    Errors error, const List<Ref<RankerWarGuildAccountData>>& rankWarGuildMembers) {
  NotHandled("RankerWarGuildMemeberDataAck");
}
void GameServerClient::GetAIUserPlayDataAck(Errors error, const Ref<UserFullData>& userData) {
  NotHandled("GetAIUserPlayDataAck");
}
void GameServerClient::RankerArenaTicketConsumeAck(Errors error, const Ref<ResultData>& changeDatas) {
  NotHandled("RankerArenaTicketConsumeAck");
}
