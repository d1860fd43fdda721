// Signing in, and notices about the account.
#include "core/device_manager.hpp"
#include "core/languages.hpp"
#include "core/option.hpp"
#include "core/service_info.hpp"
#include "model/popups/hub.hpp"
#include "net/chat/chat_server_manager.hpp"
#include "net/game/game_server_manager.hpp"
#include "net/game/replies/reply.hpp"
#include "state/attribution.hpp"
#include "state/change_set.hpp"
#include "state/guild/guild.hpp"
#include "state/login.hpp"
#include "state/options.hpp"
#include "state/social/friends.hpp"
#include "state/user_info.hpp"

using Define::EPOPUP_TYPE;

// Turns a successful sign-in into account state and then asks the server for what else is needed,
// and handles withdrawal, notices and saved options. SignUserAck sorts the errors, fills
// ZKUserInfo and starts AskForTheRest, which sends its requests one after another and fires
// OnSignUserAck at the end. The chat server's address comes back through GetChatServerAck, which
// connects at once. Notices either end the game through a popup or, when the server has lost the
// session, lead to another sign-in.
constexpr int MaintenanceTitle = 23885, ServerLookedAfter = 23884;

namespace {

// The connection is closed right after the popup is asked for, without waiting for the player.
// Confirming then quits the game.
void EndGame(GameServerClient& client, int title, int text) {
  auto box = New<PBConfirm>();
  box->strTitleID = title;
  box->strDescID = text;
  box->subjectConfirm = [] { Loop::Quit(); };
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupConfirm, box);
  client.CloseGameServer();
}

// What the player needs beside the account. It goes on whatever comes of each request.
Task<> AskForTheRest() {
  // Seasons are asked for first, because GetShopInfoAck reads the day season to note the shop's
  // day.
  co_await Managers::Server().Send(GetSeasonDataReq());
  co_await Managers::Server().Send(GetShopInfoReq(Managers::Device().MartketType()));
  co_await Managers::Server().Send(GetChatServerReq());
  // Fired only after all three requests have been awaited, so it comes later than SignUserAck
  // itself.
  GameServerEvents::OnSignUserAck.Fire();
}

// Who signs in again has screens open, which show what was before.
void TellScreens() {
  // The -1 stands for no single unit; the constellation reward fires it too, where all companions
  // change.
  auto& my = ZKUserInfo::my;
  my.OnChangeUnit.Fire(-1);
  my.OnChangeResource.Fire();
  my.OnChangeResult.Fire();
}

}  // namespace

// Signing in -------------------------------------------------------------------------------------

void GameServerClient::CheckChannelAccountAllAck(Errors error, const List<Ref<AccountSimpleData>>& channelData) {
  // On an error the list held so far stays, and listeners learn the error from the event.
  if (error == Errors::S_OK) ZKUserInfo::my.channelData = channelData;
  OnCheckChannelAccountAllAck.Fire(error);
}

void GameServerClient::SignUserAck(Errors error, const Ref<LoginAccountData>& loginData,
                                   const Ref<GuildLoginData>& guildInfo, const Ref<RicePotPlayData>& playData,
                                   std::int32_t sendCount, std::int32_t recvCount) {
  // Only S_OK goes on past this switch. The other cases return, leaving the account state as it
  // was.
  switch (error) {
    case Errors::S_OK: break;
    case Errors::E_SendSignUser_NoneServiceInfo:
    case Errors::E_SendSignUser_ServerState:
    case Errors::E_SendSignUser_Update:
    // These four show the error without firing OnSignUserErrorAck, unlike the default case.
    case Errors::E_SendSignUser_CDNInfo: return Managers::Popup().ShowServerError(error, true);
    // A blocked user gets no error popup here; a further request is sent instead.
    case Errors::E_CheckConnectService_CheckBlockUserInvoke: Ask(TicketTimeCheckReq()); return;
    default: Managers::Popup().ShowServerError(error); return OnSignUserErrorAck.Fire(error);
  }
  ZKAdjust::TrackEvent(Define::AdjustEventType::Login);
  auto& my = ZKUserInfo::my;
  // Read before SetLoginData stores the new login. On a first sign-in there is no accountInfo yet,
  // so this is false and no screens are told.
  bool again = bool(my.accountInfo);
  ZKUserInfo::SetLoginData(*loginData);
  if (guildInfo) {
    // Guild data may come without member data; then the member info already held stays.
    if (guildInfo->guildMemberInfo) my.guildData->SetMyGuildInfo(guildInfo->guildMemberInfo);
    my.guildData->guildInfo = guildInfo->guildInfo;
    // Dungeon data is asked for only with a real guild: a guildUID of 0 sends nothing.
    if (guildInfo->guildInfo && guildInfo->guildInfo->guildUID >= 1) Ask(GetGuildDungeonDataReq());
  } else {
    // Without guild data an empty member record replaces the one of an earlier sign-in.
    my.guildData->SetMyGuildInfo(New<GuildMemberInfo>());
  }
  // The send count comes before the receive count in the parameters and both have the same type,
  // so a mix-up here would still compile.
  my.friendsData->giftReceiveCount = recvCount;
  my.friendsData->giftSendCount = sendCount;
  my.ricePotPlayData = playData;
  // Screens are told only after every field above is set, since they read them when the events
  // fire.
  if (again) TellScreens();
  // Not waited for: this handler returns while the requests are still under way.
  Start(AskForTheRest());
}

void GameServerClient::GetChatServerAck(Errors error, const Text& serverHost) {
  // An error is passed over without a popup, and no chat connection is made.
  if (error != Errors::S_OK) return;
  // Must be set before connecting, as the connect call is given no address.
  Managers::ServiceInfo().ChatHostName = serverHost;
  Managers::ChatServer().ChatServerConnect();
}

// The account's provider, and its end ------------------------------------------------------------

void GameServerClient::CheckSignUserAck(Errors error, const Ref<RegistSignData>& regDatas) {
  if (!Failed(error)) OnCheckSignUserAck.Fire(regDatas);
}
// The error goes to listeners as it is, good or bad; nothing is shown from here.
void GameServerClient::RegistSignUserAck(Errors error) { OnRegistSignUserAck.Fire(error); }
void GameServerClient::WidthDrawUserUIDAck(Errors error, Defines::RuntimePlatform platform) {
  // Cleared whether or not the server agreed, so a refusal doesn't leave the withdrawal marked as
  // running.
  Managers::GameServer().withdraws = false;
  if (Failed(error)) return;
  // Set only on success, and before the event, so listeners can already see it.
  Managers::GameServer().isWithdrawn = true;
  OnWidthDrawUserUIDAck.Fire(platform);
  auto leave = New<PBSocialConnect>();
  leave->signType = Defines::PopupSocialConnect_ESiIGN_TYPE::Withdrawal;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupSocialConnect, leave);
}

// Notices ----------------------------------------------------------------------------------------

void GameServerClient::MaintenanceNotice() { EndGame(*this, MaintenanceTitle, ServerLookedAfter); }
void GameServerClient::DuplicationSignInNotice() {
  // Set before EndGame closes the connection, so whoever reacts to the closing can see the reason.
  Managers::GameServer().bDuplication = true;
  EndGame(*this, 23886, 23887);
}
// The server has forgotten who is there, and what he has asked.
void GameServerClient::CheckSignInNotice() {
  auto& manager = Managers::GameServer();
  // Without a connection there is nothing to renew, and an attempt already running must not be
  // started twice.
  if (!HubInstance().Connected() || manager.bTryReLogin) return;
  // Requests sent before will get no answer from a server that has forgotten them, so their waits
  // end before the new sign-in.
  EndWaits();
  manager.TryReLogin();
}
// Unlike the notices above, this one leaves the connection open. The block info must be present,
// since its end time is read here.
void GameServerClient::BlockUserNot(Errors, const Ref<BlockUser>& blockInfo, const Text& blockDesc) {
  auto box = New<PBBlockConfirm>();
  box->strDesc = blockDesc;
  box->endTime = blockInfo->blockTime;
  box->BlockUser = blockInfo;
  box->subjectConfirm = [] { Loop::Quit(); };
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupBlockConfirm, box);
}

// What the server keeps of the options. Another language takes new texts.
void GameServerClient::SaveOptionDataAck(Errors error, const List<Ref<ClientOptionData>>& optionData) {
  if (Failed(error)) return;
  auto language = int(
      DataManagerExtension::GetOptionData(optionData, Defines::GamePlayOption::InGame, int(Defines::InGame::Language)));
  // Compared with the stored preference before it is overwritten. The outcome also goes to
  // listeners.
  bool changed = Prefs::GetInt(Languages::InUse) != language;
  if (changed) {
    // Written before the texts are set up again, as Init is not told the language.
    Prefs::SetInt(Languages::InUse, language);
    Managers::String().Init();
  }
  // Listeners run before the options below are stored; apart from the language, they should rely
  // on the flag they are given.
  OnSaveOptionDataAck.Fire(changed);
  for (auto& group : optionData) ZKUserInfo::SetOptionData(group);
  Managers::Option().SaveGameOption(optionData);
}

// With little or nothing to do -------------------------------------------------------------------

void GameServerClient::CheckStringAck(Errors error, bool) { Failed(error); }
// The data itself is ignored; only an error has any effect.
void GameServerClient::UserChangeDataNot(Errors error, Defines::UserChangeDataType, std::int64_t) { Failed(error); }
void GameServerClient::TestAck(Errors, const Ref<AccountInfo>&) {}
void GameServerClient::ChatErrorAck(Errors) { NotHandled("ChatErrorAck"); }
void GameServerClient::CheckAppReviewAck(Errors, const Ref<GameProgressInfo>&) { NotHandled("CheckAppReviewAck"); }
void GameServerClient::TestPacketAck(Errors error, const Ref<ResultData>& resultData) {
  if (Failed(error)) return OnTestPacketAck_Error.Fire(error);
  // Stores the result directly, so the data must be present; the event follows once it is in
  // place.
  ZKUserInfo::SetResultData(*resultData);
  OnTestPacketAck.Fire(resultData);
}
