/*
 * Signs a player in by two steps: AskProvider gets a Proof from the chosen provider, then Confirm
 * turns it into a user id, through the identity service where that is needed. OnConnectResult
 * takes the result, stores type and id in LocalData on success, and fires OnSignIn either way.
 * current_ and backup_ hold the last two successful sign-ins, and SwitchSignIn keeps LocalData in
 * step with them. Init has to run first, since isInit_ turns true on a report from the identity
 * service.
 */
#include "net/auth/auth_manager.hpp"

#include "core/app_config.hpp"
#include "core/device_manager.hpp"
#include "state/attribution.hpp"
#include "state/local_data.hpp"

using Define::AdjustEventType;
using Defines::AuthType;

constexpr int NotSignedIn = 55116;
namespace Key = LocalData::KeyType;

namespace {

IdentityService& Identity() { return Managers::Get<IdentityService>(); }

std::string FailureText(int code) { return Format(Managers::String().GetString(NotSignedIn), code); }

// Stores a new id before returning it, so the next call finds the same one; isNew lets the caller
// count a first sign-in once.
std::string StoredOrNew(const LocalData::Key<std::string>& key, bool& isNew) {
  auto id = LocalData::Get(key);
  isNew = id.empty();
  if (isNew) LocalData::Set(key, id = Random::NewGuid());
  return id;
}

}  // namespace

// The identity service ---------------------------------------------------------------------------

void AuthManager::Init() { Identity().Watch([this] { IdentityChanged(); }); }

// Deals with a user the identity service still has from before. If that isn't the player stored
// under UserID, the user is signed out. Nothing sets state_ back to None, so this happens once at
// most; later reports just confirm isInit_.
void AuthManager::IdentityChanged() {
  auto& user = Identity().CurrentUser();
  if (user && state_ == State::None) {
    state_ = State::Waiting;  // first, since signing out reports again
    if (LocalData::Get(Key::UserID) != user->id) Identity().SignOut();
  }
  isInit_ = true;
}
bool AuthManager::Knows(Provider provider) const {
  auto& user = Identity().CurrentUser();
  return user && user->Has(provider);
}

// Signing in -------------------------------------------------------------------------------------

void AuthManager::SignIn(AuthType type) { Start(Run(type)); }

Task<> AuthManager::Run(AuthType type) {
  // Must come before anything is awaited: the identity service reports a new user before UserID is
  // stored, and with state_ still None IdentityChanged would sign that user out again.
  state_ = State::Connecting;
  selected_ = type;
  if (type == AuthType::GooglePlayAuth) co_return;  // has no sign-in of its own
  // Relies on the order of the enum's values: what lies outside these two is no provider.
  if (type < AuthType::ZELVAuth || type > AuthType::GooglePlayAuth)
    co_return OnConnectResult(false, "", State::SelectPlatform, "Not Selected AuthType");
  auto proof = co_await AskProvider(type);
  if (proof.ok) co_await Confirm(type, std::move(proof));
  else OnConnectResult(false, "", State::Failed, proof.message);
}

Task<AuthManager::Proof> AuthManager::AskProvider(AuthType type) {
  switch (type) {
    case AuthType::ZELVAuth: {
      auto id = Prefs::GetString("USER_ID");
      if (id.empty()) Prefs::SetString("USER_ID", id = Random::NewGuid());
      // The id travels in message, and Confirm hands it on as the user id without asking the
      // identity service.
      co_return Proof{true, id};
    }
    case AuthType::GuestAuth: {
      bool isNew;
      auto id = StoredOrNew(Key::GuestID, isNew);
      if (isNew) ZKAdjust::TrackEvent(AdjustEventType::First_Login_GUEST_Unique);
      co_return Proof{true, id};
    }
    case AuthType::GoogleAuth: co_return co_await Google();
    case AuthType::AppleAuth: co_return co_await Apple();
    default: {
      auto outcome = co_await Identity().AskProvider(Provider::GameCenter, false);
      if (outcome.kind == IdentityOutcome::Signed) ZKAdjust::TrackEvent(AdjustEventType::First_Login_APPLE_Unique);
      co_return Proof{outcome.kind == IdentityOutcome::Signed,
                      outcome.kind == IdentityOutcome::Signed ? outcome.token : outcome.error};
    }
  }
}

Task<AuthManager::Proof> AuthManager::Google() {
  // A provider the current user already has is asked silently, and such a sign-in isn't tracked as
  // a first one.
  bool silent = Knows(Provider::Google), onPC = Managers::Device().IsOnPCForGooglePlayGames();
  auto outcome = co_await Identity().AskProvider(Provider::Google, silent);
  if (outcome.kind == IdentityOutcome::Cancelled) co_return Proof{false, "Canceled"};
  // The code in the text tells the cases apart: 1 for an open sign-in and 10 for a silent one, on
  // a PC 3 and 13.
  if (outcome.kind == IdentityOutcome::Failed)
    co_return Proof{false, FailureText((silent ? 10 : 1) + (onPC ? silent ? 3 : 2 : 0))};
  if (!silent) ZKAdjust::TrackEvent(AdjustEventType::First_Login_GOOGLE_Unique);
  co_return Proof{true, outcome.token, outcome.code};
}

Task<AuthManager::Proof> AuthManager::Apple() {
  // With a kept id and a user who has Apple, the web sign-in is skipped; the empty message does no
  // harm, since ConfirmWith then takes the current user's id.
  if (LocalData::HasKey(Key::AppleID) && Knows(Provider::Apple))
    co_return Proof{true, "", LocalData::Get(Key::AppleID)};
  auto outcome = co_await Identity().AskProvider(Provider::Apple, false);  // the web sign-in
  // Apple's token is exchanged here already, not in Confirm. From here on outcome.token is the
  // identity service's answer, which is stored as the user id below, and ConfirmWith finds the
  // provider known and doesn't sign in twice.
  if (outcome.kind == IdentityOutcome::Signed)
    outcome = co_await Identity().SignIn(Provider::Apple, outcome.token, outcome.code);
  if (outcome.kind != IdentityOutcome::Signed)
    co_return Proof{false, FailureText(outcome.kind == IdentityOutcome::Cancelled ? 8 : 9)};
  LocalData::Set(Key::UserID, outcome.token);
  LocalData::Set(Key::AppleID, outcome.token);
  co_return Proof{true, outcome.token, outcome.token};
}

Task<> AuthManager::Confirm(AuthType type, Proof proof) {
  switch (type) {
    case AuthType::ZELVAuth: co_return OnConnectResult(true, proof.message, State::Connected, "");
    case AuthType::GuestAuth: {
      // UserID belongs to whichever provider was saved last, so it counts for a guest only if that
      // was a guest too; otherwise the id that AskProvider stored under GuestID is taken.
      auto id = SaveAuthType() == AuthType::GuestAuth ? LocalData::Get(Key::UserID) : "";
      if (id.empty()) id = LocalData::Get(Key::GuestID);
      if (id.empty()) Finish(co_await Identity().SignInAnonymously());
      else OnConnectResult(true, id, State::Connected, "");
      co_return;
    }
    case AuthType::GoogleAuth: co_return co_await ConfirmWith(Provider::Google, std::move(proof));
    case AuthType::AppleAuth: co_return co_await ConfirmWith(Provider::Apple, std::move(proof));
    default: Finish(co_await Identity().SignIn(Provider::GameCenter, proof.message, ""));
  }
}
Task<> AuthManager::ConfirmWith(Provider provider, Proof proof) {
  // A user who already has the provider keeps their id, and the proof goes unused.
  if (Knows(provider)) OnConnectResult(true, Identity().CurrentUser()->id, State::Connected, "");
  else Finish(co_await Identity().SignIn(provider, proof.message, proof.code));
}
void AuthManager::Finish(IdentityOutcome outcome) {
  switch (outcome.kind) {
    case IdentityOutcome::Signed: return OnConnectResult(true, outcome.token, State::Connected, "");
    case IdentityOutcome::Cancelled: return OnConnectResult(false, "", State::Canceled, "Canceled");
    case IdentityOutcome::Failed: return OnConnectResult(false, "", State::Failed, outcome.error);
  }
}

// A failure changes neither the stored ids nor current_, so an earlier sign-in stays in force. For
// a guest the id is also kept as GuestID, where the next guest sign-in looks for it.
void AuthManager::OnConnectResult(bool success, std::string userID, State state, std::string error) {
  ::SignInData data{App().Platform(),         selected_,        success,
                    state == State::Canceled, std::move(error), std::move(userID)};
  if (success) {
    SaveAuthType(selected_);
    LocalData::Set(Key::UserID, data.UserID);
    if (selected_ == AuthType::GuestAuth && state == State::Connected) LocalData::Set(Key::GuestID, data.UserID);
    // The sign-in before this one moves to backup_, and an older backup is lost. It is empty after
    // the first sign-in, and SwitchSignIn then does nothing.
    backup_ = std::exchange(current_, data);
  }
  // Set before the event, so listeners that ask GetState see the new state.
  state_ = state;
  OnSignIn.Fire(data);
}

// Signing out ------------------------------------------------------------------------------------

bool AuthManager::LeaveProvider() {
  state_ = State::Connecting;
  auto saved = SaveAuthType();
  // Without a saved provider there is nothing to leave: listeners hear of it through OnSignIn as a
  // failure, and the callers stop before they delete any keys.
  if (saved < AuthType::ZELVAuth || saved > AuthType::GooglePlayAuth) {
    OnConnectResult(false, "", State::SelectPlatform, "Not Saved AuthType");
    return false;
  }
  if (saved == AuthType::GoogleAuth) Identity().ForgetProvider(Provider::Google);
  Identity().SignOut();
  return true;
}
// The saved type decides which ids go and must be read before InitAuthType clears it. Without
// GuestID the next guest sign-in makes a new id, so a guest who signs out doesn't come back as the
// same player.
void AuthManager::SignOut() {
  auto saved = SaveAuthType();
  if (!LeaveProvider()) return;
  if (saved == AuthType::GuestAuth) LocalData::DeleteKey(Key::GuestID);
  if (saved == AuthType::AppleAuth) LocalData::DeleteKey(Key::AppleID);
  LocalData::DeleteKey(Key::UserID);
  InitAuthType();
  OnSignOut.Fire();
  state_ = State::SelectPlatform;
}
void AuthManager::Withdrawal() {
  if (!LeaveProvider()) return;
  LocalData::DeleteKey(Key::AppleID);
  LocalData::DeleteKey(Key::UserID);
  InitAuthType();
  OnWithdrawal.Fire();
  state_ = State::SelectPlatform;
}
// Fires no event and leaves state_ alone. Once SwitchSignIn has put the earlier sign-in back,
// backup_ holds the one just left and is dropped.
void AuthManager::SilentSignOut() {
  auto saved = SaveAuthType();
  if (saved == AuthType::GoogleAuth) Identity().ForgetProvider(Provider::Google);
  if (saved == AuthType::AppleAuth) LocalData::DeleteKey(Key::AppleID);
  if (saved >= AuthType::GuestAuth && saved <= AuthType::GooglePlayAuth) Identity().SignOut();
  SwitchSignIn();
  backup_.reset();
}
// Type and UserID are stored again because SaveAuthType and IdentityChanged go by LocalData, not
// by current_.
void AuthManager::SwitchSignIn() {
  if (!backup_) return;
  std::swap(current_, backup_);
  SaveAuthType(current_->AuthType);
  LocalData::Set(Key::UserID, current_->UserID);
}

// current_ alone isn't enough, as signing out clears just the saved type and leaves current_ in
// place.
bool AuthManager::SignedIn() const { return current_ && SaveAuthType() != AuthType::None; }
AuthType AuthManager::SaveAuthType() const { return LocalData::Get(Key::Auth, AuthType::None); }
void AuthManager::SaveAuthType(AuthType type) { LocalData::Set(Key::Auth, type); }
bool AuthManager::HasAuthTypeFlag(AuthType type) const {
  return type == AuthType::GuestAuth || type == AuthType::GoogleAuth ||
         (type == AuthType::AppleAuth && !Managers::Device().IsOnPCForGooglePlayGames());
}
