// The guild.
#include "net/game/replies/reply.hpp"

void GameServerClient::GetRecommendedGuildAck(Errors error, const List<Ref<RecomGuildInfo>>& guilds) {
  NotHandled("GetRecommendedGuildAck");
}
void GameServerClient::CreateGuildAck(Errors error, const Ref<GuildInfo>& guild,
                                      const Ref<GuildMemberAccountInfo>& master,
                                      const Ref<ResultData>& changeDatas) {
  NotHandled("CreateGuildAck");
}
void GameServerClient::ApplyGuildAck(Errors error, const Ref<ApplyGuildInfo>& applyInfo) {
  NotHandled("ApplyGuildAck");
}
void GameServerClient::JoinGuildAck(Errors error, const Ref<GuildInfo>& guildInfo,
                                    const List<Ref<GuildMemberAccountInfo>>& guildMembers) {
  NotHandled("JoinGuildAck");
}
void GameServerClient::GetApplyGuildsAck(Errors error, const List<Ref<ApplyGuildInfo>>& applyInfos) {
  NotHandled("GetApplyGuildsAck");
}
void GameServerClient::GetApplyGuildMemberAck(Errors error,
                                              const List<Ref<ApplyGuildAccountInfo>>& applyInfos) {
  NotHandled("GetApplyGuildMemberAck");
}
void GameServerClient::ApprovalGuildMemberAck(Errors error, const Ref<GuildMemberAccountInfo>& guildmember) {
  NotHandled("ApprovalGuildMemberAck");
}
void GameServerClient::RefusalGuildMemberAck(Errors error, std::int64_t accountID) {
  NotHandled("RefusalGuildMemberAck");
}
void GameServerClient::ExpulsionGuildMemberAck(Errors error, std::int64_t accountID) {
  NotHandled("ExpulsionGuildMemberAck");
}
void GameServerClient::WithdrawalGuildMemberAck(Errors error, const Ref<GuildMemberInfo>& guildMemberInfo,
                                                const Ref<ResultData>& changeDatas) {
  NotHandled("WithdrawalGuildMemberAck");
}
void GameServerClient::ChangeGuildMemberAck(Errors error, const Ref<GuildMemberAccountInfo>& guildMember) {
  NotHandled("ChangeGuildMemberAck");
}
void GameServerClient::AppointmentGuildMasterAck(Errors error, const Ref<GuildInfo>& changeGuildInfo,
                                                 const Ref<GuildMemberAccountInfo>& guildMaster,
                                                 const Ref<GuildMemberAccountInfo>& guildMember) {
  NotHandled("AppointmentGuildMasterAck");
}
void GameServerClient::ChangeGuildInfoAck(Errors error, const Ref<GuildInfo>& changeGuildInfo) {
  NotHandled("ChangeGuildInfoAck");
}
void GameServerClient::ChangeGuildNoticeAck(Errors error, const Ref<GuildInfo>& changeGuildInfo) {
  NotHandled("ChangeGuildNoticeAck");
}
void GameServerClient::ChangeGuildEmblemAck(Errors error, const Ref<GuildInfo>& changeGuildInfo,
                                            const Ref<ResultData>& changeDatas) {
  NotHandled("ChangeGuildEmblemAck");
}
void GameServerClient::GetGuildInfoAck(Errors error, const Ref<GuildInfo>& guildInfo,
                                       const List<Ref<GuildMemberAccountInfo>>& members) {
  NotHandled("GetGuildInfoAck");
}
void GameServerClient::GetMyGuildInfoAck(Errors error, const Ref<GuildMemberInfo>& guildMemberInfo,
                                         const Ref<GuildInfo>& guildInfo,
                                         const List<Ref<GuildMemberAccountInfo>>& members,
                                         const List<Ref<GuildBoardInfo>>& boards,
                                         const Ref<ResultData>& changeDatas) {
  NotHandled("GetMyGuildInfoAck");
}
void GameServerClient::FindGuildInfoAck(Errors error, const List<Ref<RecomGuildInfo>>& guildInfo) {
  NotHandled("FindGuildInfoAck");
}
void GameServerClient::AddGuildBoardAck(Errors error, const List<Ref<GuildBoardInfo>>& boards) {
  NotHandled("AddGuildBoardAck");
}
void GameServerClient::GetGuildBoardListAck(Errors error, const List<Ref<GuildBoardInfo>>& boards) {
  NotHandled("GetGuildBoardListAck");
}
void GameServerClient::GuildDonationAck(Errors error, const Ref<GuildInfo>& guildInfo,
                                        const Ref<GuildMemberAccountInfo>& guildMemberInfo,
                                        const Ref<ResultData>& changeData) {
  NotHandled("GuildDonationAck");
}
void GameServerClient::GuildMissionRewardAck(Errors error, const Ref<GuildInfo>& guildInfo,
                                             const Ref<GuildMemberAccountInfo>& guildMemberInfo,
                                             const Ref<ResultData>& changeData) {
  NotHandled("GuildMissionRewardAck");
}
void GameServerClient::GuildMissionRewardAllAck(Errors error, const Ref<GuildInfo>& guildInfo,
                                                const Ref<GuildMemberAccountInfo>& guildMemberInfo,
                                                const Ref<ResultData>& changeData) {
  NotHandled("GuildMissionRewardAllAck");
}
