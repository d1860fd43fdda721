/*
 * Registers the device with the push service, then applies the player's choice. Init starts Load,
 * which asks for permission and gets a token; Apply waits for that to succeed. After that global
 * builds switch the token on or off by a game option, while other builds keep the token and sort
 * out topics.
 */
#include "state/push.hpp"

#include "core/app_config.hpp"
#include "core/device_manager.hpp"
#include "state/options.hpp"

namespace {
PushService& Service() { return Managers::Get<PushService>(); }

std::string StoreSuffix() {  // the builds of the Korean stores have topics of their own
  auto& device = Managers::Device();
  // The first match wins, so a store app gets its own suffix before the Korean build is asked
  // about; otherwise the suffix is empty and only the plain topics are used.
  return device.IsOneStoreApp() ? "_ONE" : device.IsGalaxyStoreApp() ? "_GAL" : device.CheckKoreanBuild() ? "_AOS" : "";
}
}  // namespace

Task<> LocalPushService::Called(std::string call) {
  calls.push_back(std::move(call));
  co_await NextFrame();
}
Task<> LocalPushService::Subscribe(std::string topic) {
  // A topic is listed once, however often it is subscribed, while each call is recorded.
  if (std::find(topics.begin(), topics.end(), topic) == topics.end()) topics.push_back(topic);
  return Called("subscribe " + topic);
}
Task<> LocalPushService::Unsubscribe(std::string topic) {
  std::erase(topics, topic);
  return Called("unsubscribe " + topic);
}

// A failed Load clears loading_ and leaves isLoaded_ false, so a later Init tries again.
void FirebaseManager::Init() { if (!isLoaded_ && !loading_) Start(Load()); }

Task<> FirebaseManager::Load() {
  loading_ = true;
  try {
    if (!co_await Service().Prepare()) throw std::runtime_error("the service can't be used here");
    co_await Service().RequestPermission();
    if (onPermitted) onPermitted();
    co_await Service().RequestToken();
    // Reached only once the token request has finished; a failure before this leaves Apply
    // waiting.
    isGetToken_ = isLoaded_ = true;
  } catch (...) {
    LogFailure("push messages", std::current_exception());
  }
  loading_ = false;
}

Task<> FirebaseManager::RequestPostNotificationPermission() {
  // From Android 13, SDK 33, on, an app must ask before it may post notifications.
  if (!Managers::Device().IsOnPCForGooglePlayGames() && App().androidSdk > 32) co_await Service().RequestPermission();
}

Task<> FirebaseManager::Apply() {
  if (!isLoaded_) co_await Until([this] { return isLoaded_; });
  if (Managers::Device().IsOnPCForGooglePlayGames()) co_return;
  if (!Managers::Device().CheckGlobalBuild()) co_return co_await ApplyTopics();
  auto off = ZKUserInfo::GetOptionData(Defines::GamePlayOption::Push, 0);  // not known before the sign-in
  if (off == 0) {
    co_await Service().RequestToken();
    Service().SetAutomaticTokens(true);
  } else if (off == 1) {
    // Automatic tokens go off before the deletion, so that no new token follows it by itself.
    Service().SetAutomaticTokens(false);
    co_await Service().DeleteToken();
  }
}

Task<> FirebaseManager::ApplyTopics() {
  if (!isGetToken_) {
    co_await Service().DeleteToken();
    co_await Service().RequestToken();
  }
  bool night = Prefs::GetInt("HLV_TERM_NIGHT_ADS"), day = Prefs::GetInt(" HLV_TERM_DAY_ADS");
  auto store = StoreSuffix();
  // Everything is subscribed first and the refused topics are taken back afterwards. With suffix
  // _ONE and only Night refused, Day, Night, Day_ONE and Night_ONE are subscribed, then Night and
  // Night_ONE unsubscribed.
  for (std::string topic : {"Day", "Night"}) co_await Service().Subscribe(topic);
  if (!store.empty()) for (std::string topic : {"Day", "Night"}) co_await Service().Subscribe(topic + store);
  std::vector<std::string> refused;
  if (!night) refused.push_back("Night");
  if (!day) refused.push_back("Day");
  for (auto& topic : refused) co_await Service().Unsubscribe(topic);
  if (!store.empty()) for (auto& topic : refused) co_await Service().Unsubscribe(topic + store);
  Prefs::SetInt("HLV_TERMS_ON", 0);
}
