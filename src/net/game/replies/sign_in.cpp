// Signing in, and notices about the account.
#include "net/game/replies/reply.hpp"

void GameServerClient::MaintenanceNotice() { NotHandled("MaintenanceNotice"); }
void GameServerClient::DuplicationSignInNotice() { NotHandled("DuplicationSignInNotice"); }
void GameServerClient::CheckSignInNotice() { NotHandled("CheckSignInNotice"); }
void GameServerClient::CheckStringAck(Errors error, bool check) { NotHandled("CheckStringAck"); }
void GameServerClient::SignUserAck(Errors error, const Ref<LoginAccountData>& loginData,
                                   const Ref<GuildLoginData>& guildInfo, const Ref<RicePotPlayData>& playData,
                                   std::int32_t sendCount, std::int32_t recvCount) {
  NotHandled("SignUserAck");
}
void GameServerClient::TestAck(Errors error, const Ref<AccountInfo>& accountData) { NotHandled("TestAck"); }
void GameServerClient::ChatErrorAck(Errors error) { NotHandled("ChatErrorAck"); }
void GameServerClient::SaveOptionDataAck(Errors error, const List<Ref<ClientOptionData>>& optionData) {
  NotHandled("SaveOptionDataAck");
}
void GameServerClient::GetChatServerAck(Errors error, const Text& serverHost) {
  NotHandled("GetChatServerAck");
}
void GameServerClient::CheckSignUserAck(Errors error, const Ref<RegistSignData>& regDatas) {
  NotHandled("CheckSignUserAck");
}
void GameServerClient::RegistSignUserAck(Errors error) { NotHandled("RegistSignUserAck"); }
void GameServerClient::UserChangeDataNot(Errors error, Defines::UserChangeDataType changeType,
                                         std::int64_t changeAccountID) {
  NotHandled("UserChangeDataNot");
}
void GameServerClient::CheckAppReviewAck(Errors error, const Ref<GameProgressInfo>& progressReview) {
  NotHandled("CheckAppReviewAck");
}
void GameServerClient::BlockUserNot(Errors error, const Ref<BlockUser>& blockInfo, const Text& blockDesc) {
  NotHandled("BlockUserNot");
}
void GameServerClient::WidthDrawUserUIDAck(Errors error, Defines::RuntimePlatform platform) {
  NotHandled("WidthDrawUserUIDAck");
}
void GameServerClient::CheckChannelAccountAllAck(Errors error,
                                                 const List<Ref<AccountSimpleData>>& channelData) {
  NotHandled("CheckChannelAccountAllAck");
}
void GameServerClient::TestPacketAck(Errors error, const Ref<ResultData>& resultData) {
  NotHandled("TestPacketAck");
}
