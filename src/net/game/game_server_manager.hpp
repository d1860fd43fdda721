#pragma once
// Owns the connection to the game server, and signs the player in on it: for the first time when the sign-in
// scene asks for it, and again whenever the connection was lost in between or the server wants it.
#include "core/game_connection.hpp"
#include "net/auth/auth_manager.hpp"
#include "net/game/game_server_client.hpp"
#include "state/pref_flag.hpp"

class GameServerManager final : public GameConnection {
 public:
  bool isConnect = false;
  bool bTryReLogin = false;         // signing in again
  bool bDuplication = false;        // signed in elsewhere: this client never signs in again
  bool isWithdrawn = false;         // the account was deleted: signing in again on this connection would make a new one
  // Its deletion was asked for, and nobody knows yet what became of it, also after another start.
  static inline const PrefFlag withdraws{"HLV_WITHDRAWS"};
  Event<bool> OnReConnectComplete;  // whether signing in again worked

  void Init() { StartConnect(); }
  void StartConnect();              // comes up later: isConnect tells
  void StartClose();
  GameServerClient* Server() const { return server_.get(); }  // none before StartConnect and after StartClose

  // The player's account on each channel.
  SentRequest<PCheckChannelAccountAllAck> GetServerList(const SignInData& signInData);
  SentRequest<PSignUserAck> Login(const SignInData& signInData);
  void TryReLogin();
  bool IsConnectGameServer() const;                  // and signed in, as far as that is under way again

  bool IsConnected() const override { return IsConnectGameServer(); }
  Awaited Ask(const RequestData& request) override;
  bool IsAwaited() const { return !latest_.Over(); }  // the answer to the latest request
  CancelToken Visit() override { return server_ ? visit_.Token() : CancelSource().Token(); }  // else it is over
  GameServerEvents& Events() override { return Client(); }

 private:
  GameServerClient& Client() { return server_ ? *server_ : none_; }
  void Connected();
  Task<> ReLogin(SignInData signInData, CancelToken replaced);

  std::unique_ptr<GameServerClient> server_;
  GameServerClient none_;           // stands in while there is none: it refuses what is sent, and never says anything
  CancelSource reLogin_, visit_;
  Awaited latest_;
};

namespace Managers {
inline GameServerManager& GameServer() { return Get<GameServerManager>(); }
}
