/*
 * Keeps the game connection and the player's sign-in on it in step. StartConnect creates the
 * client and hooks its callbacks; when a dropped line is back, Connected calls TryReLogin, whose
 * ReLogin task reports through OnReConnectComplete. Renewing reLogin_ retires a sign-in that still
 * waits, so an old one can't change the flags of a newer one.
 */
#include "net/game/game_server_manager.hpp"

#include "core/app_config.hpp"
#include "core/notices.hpp"
#include "core/screen_covers.hpp"
#include "core/service_info.hpp"
#include "model/popups/common.hpp"
#include "state/user_info.hpp"

constexpr int BackOnline = 23873;

namespace {

// After a step the player stays where he is until the answer has come, and what follows it stands open. When none comes
// he reads that, too.
Task<> HoldPlayer(Awaited answer) {
  // Input stays blocked and the sign stays up until the coroutine ends, through both waits.
  InputBlock still;
  auto sign = ShowWaitSoon();
  co_await Until([=] { return answer.Over(); });
  // Without a connection this stays quiet, as the client shows its own popup for a dropped line.
  if (!answer.Result().over && Managers::Server().IsConnected())
    Managers::Popup().ShowClientError(Errors::E_Client_ConnectFailedServer);
  co_await Until([] { return !Managers::Popup().IsWaitPopup(); });
}

}  // namespace

Awaited GameServerManager::Ask(const RequestData& request) {
  latest_ = Client().Ask(request);
  if (request.step) Start(HoldPlayer(latest_));
  return latest_;
}

void GameServerManager::StartConnect() {
  if (!server_) {
    server_ = std::make_unique<GameServerClient>();
    server_->connected = [this] { Connected(); };
    // The exchange yields true only for a line that was up, so a first connect that fails does not
    // count as a reconnection.
    server_->lost = [this] { if (std::exchange(isConnect, false)) server_->Reconnecting(); };
  }
  server_->ConnectGameServer();
}

void GameServerManager::StartClose() {
  visit_.Renew();
  reLogin_.Renew();
  server_ = nullptr;
  // bDuplication is not reset, so TryReLogin still refuses after a close and a new connect.
  isConnect = isWithdrawn = bTryReLogin = false;
}

void GameServerManager::Connected() {
  isConnect = true;
  // On a first connection the flag is false, and signing in is left to others.
  if (!std::exchange(server_->bTryConnectGameServer, false)) return;
  if (std::exchange(bTryReLogin, false)) OnReConnectComplete.Fire(false);  // it was sent on the lost connection
  TryReLogin();
}

bool GameServerManager::IsConnectGameServer() const {
  return server_ && !server_->bTryConnectGameServer && !bTryReLogin;
}

void GameServerManager::TryReLogin() {
  // One sign-in at a time: on a standing connection the one under way goes on.
  if ((isConnect && bTryReLogin) || bDuplication || isWithdrawn) return;
  auto& auth = Managers::Auth();
  bool wasIn = bool(ZKUserInfo::my.accountInfo);  // else the player still chooses a channel
  if (wasIn && auth.SignedIn()) Start(ReLogin(*auth.SignInData(), reLogin_.Renew()));
}

Task<> GameServerManager::ReLogin(SignInData signInData, CancelToken replaced) {
  bTryReLogin = true;
  while (withdraws) {                        // signing in would make an account anew that is gone
    // A failed question is asked again after a second. An account in the list means that signing
    // in makes no new one; an empty list means the deletion went through.
    auto accounts = co_await GetServerList(signInData);
    if (accounts != Errors::S_OK) co_await RealSeconds(1);
    // Tested after the waits and before any member is touched, because StartClose may have dropped
    // server_ or a newer sign-in may own bTryReLogin.
    if (replaced.Cancelled()) co_return;
    if (accounts != Errors::S_OK) continue;
    if (!accounts->channelData.empty()) break;
    bTryReLogin = false;
    co_return Server()->WidthDrawUserUIDAck(Errors::S_OK, App().Platform());  // that answer was lost
  }
  auto answer = co_await Login(signInData);
  if (replaced.Cancelled()) co_return;
  // Must be cleared before IsConnectGameServer is asked below, which is false as long as it is
  // set.
  bTryReLogin = false;
  bool success = answer == Errors::S_OK;
  // An error that came is only reported. When nothing came although the line stands, the client
  // gives it up and asks the player whether to try again.
  if (success) ShowPush(BackOnline, 1);
  else if (!answer.came && IsConnectGameServer()) server_->GiveUp();
  OnReConnectComplete.Fire(success);
}

SentRequest<PCheckChannelAccountAllAck> GameServerManager::GetServerList(const SignInData& signInData) {
  return Send(CheckChannelAccountAllReq(signInData.AuthType, signInData.UserID, Defines::NationCode::EN));
}

SentRequest<PSignUserAck> GameServerManager::Login(const SignInData& signInData) {
  auto& service = Managers::ServiceInfo();
  int chosen = Prefs::GetInt("SELECT_SERVER", -1);
  auto known = service.GetServiceChannelInfo(chosen);
  // A known choice gives its channel. Otherwise -1, the value when nothing was chosen, becomes 1,
  // and an unknown 7 is sent as 7.
  int channel = known ? known->channel : chosen == -1 ? 1 : chosen;
  return Send(SignUserReq(App().Platform(), signInData.AuthType, signInData.UserID, channel, service.Language(),
                          App().version, service.CDNInfo(), 0));
}
