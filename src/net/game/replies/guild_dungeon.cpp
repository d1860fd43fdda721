// The guild's dungeon.
#include "net/game/replies/reply.hpp"

void GameServerClient::GetGuildDungeonDataAck(Errors error, const Ref<GuildDungeonData>& guildDungeonData,
                                              const Ref<GuildDungeonDealData>& levelData,
                                              const List<Ref<GuildDungeonUserData>>& guildMemberDatas,
                                              const List<Ref<GuildDungeonUserDealData>>& dealData,
                                              const List<Ref<GuildDungeonRankData>>& guildRanks,
                                              const List<Ref<GuildDungeonRankData>>& totalServerGuildRanks,
                                              const List<Ref<ItemData>>& rewards,
                                              const Ref<ResultData>& addDatas) {
  NotHandled("GetGuildDungeonDataAck");
}
void GameServerClient::StartGuildDungeonAck(Errors error, Defines::GuildBoss bossType,
                                            Defines::PartyType partyType) {
  NotHandled("StartGuildDungeonAck");
}
void GameServerClient::EndGuildDungeonAck(Errors error, bool saveData,
                                          const Ref<GuildDungeonData>& guildDungeonData,
                                          const Ref<GuildDungeonDealData>& levelData,
                                          const List<Ref<GuildDungeonUserData>>& guildMemberDatas,
                                          const Ref<ResultData>& changeData) {
  NotHandled("EndGuildDungeonAck");
}
void GameServerClient::GetGuildDungeonPlayLogAck(Errors error,
                                                 const List<Ref<GuildDungeonPlayLog>>& guildDungeonPlayLogs) {
  NotHandled("GetGuildDungeonPlayLogAck");
}
void GameServerClient::GetGuildDungeonRewardAck(Errors error, const Ref<GuildDungeonData>& guildDungeonData,
                                                const Ref<GuildDungeonUserData>& userData,
                                                const List<Ref<ItemData>>& rewards,
                                                const Ref<GuildDungeonData>& preGuildDungeonData,
                                                const List<Ref<ItemData>>& preRankRewards,
                                                const Ref<ResultData>& addDatas) {
  NotHandled("GetGuildDungeonRewardAck");
}
void GameServerClient::ResetGuildDungeonAck(Errors error, const Ref<GuildDungeonData>& guildDungeonData,
                                            const Ref<GuildDungeonDealData>& levelData,
                                            const List<Ref<GuildDungeonUserData>>& guildMemberDatas,
                                            const Ref<ResultData>& addDatas) {
  NotHandled("ResetGuildDungeonAck");
}
