/*
 * Plays the identity service on the device: it keeps one user in a file and accepts the accounts
 * named in the app's settings. AskProvider hands out such an account as the token, and SignIn
 * compares it and calls Become. Become and SignOut change the user and the file first and report
 * afterwards, so the listener finds the new state.
 */
#include "net/auth/identity.hpp"

#include <nlohmann/json.hpp>

#include "core/app_config.hpp"
#include "engine/kept_file.hpp"

namespace {
const std::string& TestAccount(Provider provider) {
  return provider == Provider::Google  ? App().googleAccount
         : provider == Provider::Apple ? App().appleAccount
                                       : App().gameCenterAccount;
}
}  // namespace

LocalIdentityService::LocalIdentityService(fs::path file) : file_(std::move(file)) {
  ReadKept(file_, [this](const std::string& text) {
    return Guarded("identity", [&] {
      auto json = ReadJson(text);
      IdentityUser user{.id = json.at("id").get<std::string>()};
      for (int one : json.at("providers").get<std::vector<int>>()) user.providers.push_back(Provider(one));
      // Set last, so a text that fails halfway leaves user_ as it was.
      user_ = user;
    });
  });
}

void LocalIdentityService::Report() { if (changed_) changed_(); }
void LocalIdentityService::Watch(std::function<void()> changed) {
  changed_ = std::move(changed);
  // Reports once though nothing has changed, since AuthManager waits for a report to become
  // initialised.
  Loop::Post([this] { Report(); });
}

IdentityOutcome LocalIdentityService::Become(std::string id, std::vector<Provider> providers) {
  user_ = IdentityUser{id, providers};
  Json json{{"id", id}, {"providers", Json::array()}};
  for (auto one : providers) json["providers"].push_back(int(one));
  WriteKept(file_, json.dump());
  Report();
  // id is moved away here, so this must stay its last use.
  return {.kind = IdentityOutcome::Signed, .token = std::move(id)};
}
void LocalIdentityService::SignOut() {
  user_.reset();
  RemoveKept(file_);
  Report();
}

Task<IdentityOutcome> LocalIdentityService::SignInAnonymously() {
  co_await NextFrame();
  // A user without providers is a guest and keeps the id; anyone else gets a new one.
  bool isGuest = user_ && user_->providers.empty();  // who signed in before, whatever else was forgotten
  co_return Become(isGuest ? user_->id : Random::NewGuid(), {});
}
Task<IdentityOutcome> LocalIdentityService::SignIn(Provider provider, std::string token, std::string) {
  co_await NextFrame();
  // An account that isn't set up is empty and would match an empty token, hence the first test.
  if (token.empty() || token != TestAccount(provider)) co_return IdentityOutcome{.error = "not available"};
  // The id is built from the account, so signing in again gives the same user.
  co_return Become("account-" + token, {provider});
}
Task<IdentityOutcome> LocalIdentityService::AskProvider(Provider provider, bool) {
  co_await NextFrame();
  auto& account = TestAccount(provider);
  if (account.empty()) co_return IdentityOutcome{.error = "not available"};
  co_return IdentityOutcome{.kind = IdentityOutcome::Signed, .token = account};
}
