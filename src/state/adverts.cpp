/*
 * Counts the adverts left for each type and plays one at a time. AdsShow decides whether one may
 * start, raises isPlayAds and starts the coroutine Show, which waits for the service, lowers the
 * flag and then pays. Consent and service start are coroutines of their own that report through
 * isReady and isComplete.
 */
#include "state/adverts.hpp"

#include "core/device_manager.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "model/lists.hpp"
#include "model/popups/common.hpp"
#include "model/rules/one_of.hpp"
#include "state/server_events.hpp"
#include "state/user_info.hpp"

using Defines::AdvertisingType;

AdvertViews AdvertViews::Of(AdvertisingType type) {
  auto row = Tables().AdData.Find(&AdDataScript::advertisingType, type);
  if (!row) return {};
  auto seen = Find(ZKUserInfo::my.AdvertisingData, &AdvertisingData::advertisingType, type);
  // With a maximum of 5 and 2 views, 3 are left; without a view record, all 5.
  return {row->max - (seen ? seen->viewCount : 0), row->max};
}

bool MobileAdsManager::CheckActiveAdFreeForShop() {
  using enum Defines::MarketType;
  return IsOneOf(Managers::Device().MartketType(), AOS, IOS, None);  // none: a build of no store brings its own
}
bool MobileAdsManager::CanWatch(AdvertisingType type) {
  return CheckActiveAdFreeForShop() && AdvertViews::Of(type).left > 0;
}
bool MobileAdsManager::isClientAdLockEvent() {
  return !ZKUserInfo::GetClientLockEvent(Defines::ServerEventType::ADPassLock).empty();
}

Task<> MobileAdsManager::AskConsent() {
  isReady = isComplete = false;
  consent_ = co_await service_.Consent();
  isReady = true;
}
Task<> MobileAdsManager::StartService() {
  co_await service_.Start();
  isComplete = true;
}

void MobileAdsManager::AdsShow(AdvertisingType type, std::function<void()> reward) {
  bool offered = CheckActiveAdFreeForShop() && type != AdvertisingType::BossScore;
  // Shop adverts skip the daily count, as the goods set their own limit.
  if (!offered || isPlayAds || (type != AdvertisingType::Shop && AdvertViews::Of(type).left < 1)) return;
  isPlayAds = true;
  if (IsOneOf(type, AdvertisingType::Post, AdvertisingType::Gacha))
    reward = [type] { RequestGuard(nullptr).Send(AdvertisingRewardReq(type)); };
  engine::Start(Show(type, std::move(reward)));
}
Task<> MobileAdsManager::Show(AdvertisingType type, std::function<void()> reward) {
  OnBegin.Fire();
  auto showing = co_await service_.Show(type);
  // Lowered before the reward runs, so a reward may itself ask for another advert.
  isPlayAds = false;
  if (showing.end == AdvertService::End::Rewarded && reward) reward();
  bool none = showing.failure == AdvertService::NoADtoShow || showing.failure == AdvertService::NoFill;
  // Other failures end without a message, but OnOver still fires.
  if (showing.end == AdvertService::End::Failed && none && consent_ && !adFailStr_.empty()) {
    ShowPush(fmt::format("{} ({})", adFailStr_, showing.failure));
  }
  OnOver.Fire();
}
