#pragma once
// Who vouches for a player: a hosted identity service, and the providers' own sign-ins. The ones here
// live on this device; providers answer only for test accounts that the configuration names.
#include "core/managers.hpp"

enum class Provider { Google, Apple, GameCenter };

struct IdentityUser {
  std::string id;
  std::vector<Provider> providers;
  bool Has(Provider provider) const {
    return std::find(providers.begin(), providers.end(), provider) != providers.end();
  }
};

struct IdentityOutcome {
  enum { Signed, Cancelled, Failed } kind = Failed;
  std::string error;  // of a failure
  std::string token;  // what the provider gave, or the user's id
  std::string code;
};

class IdentityService {
 public:
  virtual const std::optional<IdentityUser>& CurrentUser() const = 0;     // kept over restarts
  virtual void Watch(std::function<void()> changed) = 0;                  // reports at least once, also without a user
  virtual Task<IdentityOutcome> SignInAnonymously() = 0;
  virtual Task<IdentityOutcome> SignIn(Provider provider, std::string token, std::string code) = 0;
  virtual void SignOut() = 0;                                             // reports inside the call

  // The providers' own sign-ins: a dialog, or silently for who signed in before
  virtual Task<IdentityOutcome> AskProvider(Provider provider, bool silent) = 0;
  virtual void ForgetProvider(Provider provider) = 0;

 protected:
  ~IdentityService() = default;
};

class LocalIdentityService final : public IdentityService {
 public:
  explicit LocalIdentityService(fs::path file);
  const std::optional<IdentityUser>& CurrentUser() const override { return user_; }
  void Watch(std::function<void()> changed) override;
  Task<IdentityOutcome> SignInAnonymously() override;
  Task<IdentityOutcome> SignIn(Provider provider, std::string token, std::string code) override;
  void SignOut() override;
  Task<IdentityOutcome> AskProvider(Provider provider, bool silent) override;
  void ForgetProvider(Provider) override {}

 private:
  IdentityOutcome Become(std::string id, std::vector<Provider> providers);
  void Report();

  fs::path file_;
  std::optional<IdentityUser> user_;
  std::function<void()> changed_;
};
