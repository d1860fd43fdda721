#pragma once
// Signs the player in with one provider, and turns the result into the id that the game server knows
// the player by. That id is all a guest has: it is stored for its owner only and never logged.
#include "net/auth/identity.hpp"

struct SignInData {
  Defines::RuntimePlatform PlatformType{};
  Defines::AuthType AuthType{};
  bool IsSiginIn = false;
  bool IsCancel = false;
  std::string Error;   // empty on success
  std::string UserID;  // empty on failure
};

class AuthManager {
 public:
  enum class State { None, Waiting, SelectPlatform, Connecting, Connected, Failed, Canceled };

  Event<const SignInData&> OnSignIn;  // failures too
  Event<> OnSignOut, OnWithdrawal;

  void Init();                        // starts to follow the identity service
  bool IsInit() const { return isInit_; }
  State GetState() const { return state_; }

  void SignIn(Defines::AuthType type);
  void SignOut();
  void Withdrawal();                  // after the server has deleted the account
  void SilentSignOut();               // back to the sign-in before the last one
  void SwitchSignIn();                // that one counts for now, and the last one again after another call

  const std::optional<::SignInData>& SignInData() const { return current_; }  // survives a sign-out
  bool SignedIn() const;              // there is one, and the player has not left it
  Defines::AuthType SaveAuthType() const;
  void SaveAuthType(Defines::AuthType type);
  void InitAuthType() { SaveAuthType(Defines::AuthType::None); }
  bool HasAuthTypeFlag(Defines::AuthType type) const;  // the provider is offered

 private:
  struct Proof { bool ok = false; std::string message, code; };  // what a provider's own step ended with
  Task<> Run(Defines::AuthType type);
  Task<Proof> AskProvider(Defines::AuthType type);
  Task<> Confirm(Defines::AuthType type, Proof proof);
  Task<> ConfirmWith(Provider provider, Proof proof);
  Task<Proof> Google();
  Task<Proof> Apple();
  void IdentityChanged();
  void Finish(IdentityOutcome outcome);
  void OnConnectResult(bool success, std::string userID, State state, std::string error);
  bool LeaveProvider();
  bool Knows(Provider provider) const;

  State state_ = State::None;
  Defines::AuthType selected_{};
  std::optional<::SignInData> current_, backup_;
  bool isInit_ = false;
};

namespace Managers {
inline AuthManager& Auth() { return Get<AuthManager>(); }
}
