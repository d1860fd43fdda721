#pragma once
// Push messages: the device's registration, and the topics that fit the player's consent and store.
#include "core/managers.hpp"

// The messaging service. The local one answers in a later frame and keeps a record.
class PushService {
 public:
  virtual Task<bool> Prepare() = 0;                       // whether it can be used here
  virtual Task<> RequestPermission() = 0;
  virtual Task<> RequestToken() = 0;
  virtual Task<> DeleteToken() = 0;
  virtual Task<> Subscribe(std::string topic) = 0;
  virtual Task<> Unsubscribe(std::string topic) = 0;
  virtual void SetAutomaticTokens(bool on) = 0;

 protected:
  ~PushService() = default;
};
class LocalPushService final : public PushService {
 public:
  std::vector<std::string> calls;
  std::vector<std::string> topics;
  Task<bool> Prepare() override { co_await Called("prepare"); co_return true; }
  Task<> RequestPermission() override { return Called("permission"); }
  Task<> RequestToken() override { return Called("token"); }
  Task<> DeleteToken() override { return Called("delete token"); }
  Task<> Subscribe(std::string topic) override;
  Task<> Unsubscribe(std::string topic) override;
  void SetAutomaticTokens(bool on) override { calls.push_back(on ? "automatic on" : "automatic off"); }

 private:
  Task<> Called(std::string call);
};

class FirebaseManager {
 public:
  std::function<void()> onPermitted;  // the player was asked, and the token comes next

  void Init();
  bool isLoaded() const { return isLoaded_; }
  Task<> RequestPostNotificationPermission();  // where the system wants the player to allow them
  void PushSetting() { Start(Apply()); }  // brings token and topics in line with the consent

 private:
  Task<> Load();
  Task<> Apply();
  Task<> ApplyTopics();
  bool isLoaded_ = false, loading_ = false, isGetToken_ = false;
};

namespace Managers {
inline FirebaseManager& Firebase() { return Get<FirebaseManager>(); }
}
