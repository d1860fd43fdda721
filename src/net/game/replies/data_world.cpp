// The data world.
#include "net/game/replies/reply.hpp"

void GameServerClient::GetDataWorldRankRewardAck(Errors error,
                                                 const List<Ref<DataWorldReward>>& dataWorldRewards,
                                                 const Ref<ResultData>& changeDatas) {
  NotHandled("GetDataWorldRankRewardAck");
}
void GameServerClient::GetDataWorldRewardInfoAck(Errors error,
                                                 const List<Ref<DataWorldReward>>& myDataWorldRewardInfo) {
  NotHandled("GetDataWorldRewardInfoAck");
}
void GameServerClient::GetDataWorldInfoAck(
    Errors error, const List<Ref<DataWorldRankingInfo>>& myDataWorldRankings,
    const List<Ref<DataWorldRankingInfo>>& myDataWorldFailRankings,
    const List<Ref<DataWorldRankingInfo>>& myGuildDataWorldTopRankings,
    const List<Ref<DataWorldRankingInfo>>& myGuildDataWorldTopFailRankings,
    const List<Ref<DataWorldParty>>& myDataWorldParty,
    const List<Ref<DataWorldParty>>& myDataWorldFailRankerParty,
    const List<Ref<DataWorldRandomArea>>& dataWorldRandomArea,
    const List<Ref<DataWorldGoodPoint>>& dataworldGoodPoints,
    const List<Ref<DataWorldEvilPoint>>& dataworldEvilPoints, const Ref<DataWorldBuffUnit>& dataWorldBuffUnit,
    const Ref<DataWorldGuildTarget>& dataWorldGuildTarget, const Ref<ResultData>& changeDatas) {
  NotHandled("GetDataWorldInfoAck");
}
void GameServerClient::GetDataWorldDungeonInfoAck(
    Errors error, const List<Ref<DataWorldRankingInfo>>& dataWorldDungeonRankings,
    const List<Ref<DataWorldRankingInfo>>& dataWorldPreTopRankers, std::int32_t dungeonIndex) {
  NotHandled("GetDataWorldDungeonInfoAck");
}
void GameServerClient::StartDataWorldAck(Errors error, const Ref<ResultData>& changeDatas) {
  NotHandled("StartDataWorldAck");
}
void GameServerClient::EndDataWorldPreRankAck(Errors error, const Ref<DataWorldRankingInfo>& rankPreview) {
  NotHandled("EndDataWorldPreRankAck");
}
void GameServerClient::EndDataWorldAck(Errors error, bool save,
                                       const Ref<DataWorldRankingInfo>& myDataWorldRanking,
                                       const Ref<ResultData>& changeDatas) {
  NotHandled("EndDataWorldAck");
}
void GameServerClient::GetDataWorldGuildUserInfoAck(
    Errors error, const List<Ref<DataWorldRankingInfo>>& dataWorldGuildUserInfos,
    const List<Ref<GuildMemberAccountInfo>>& guildMembers) {
  NotHandled("GetDataWorldGuildUserInfoAck");
}
void GameServerClient::SetDataWorldGuildTargetAck(Errors error,
                                                  const Ref<DataWorldGuildTarget>& dataWorldGuildTarget) {
  NotHandled("SetDataWorldGuildTargetAck");
}
void GameServerClient::DataWorldGuildPartyCancelAck(
    Errors error, const List<Ref<DataWorldParty>>& myDataWorldParty,
    const List<Ref<DataWorldParty>>& myDataWorldFailRankerParty, const Ref<ResultData>& changeDatas) {
  NotHandled("DataWorldGuildPartyCancelAck");
}
void GameServerClient::DataWorldGoodAndEvilPointAck(Errors error,
                                                    const Ref<DataWorldGoodPoint>& dataWorldGoodPoint,
                                                    const Ref<DataWorldEvilPoint>& dataWorldEvilPoint,
                                                    const Ref<ResultData>& changeDatas) {
  NotHandled("DataWorldGoodAndEvilPointAck");
}
