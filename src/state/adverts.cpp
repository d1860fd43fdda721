#include "state/adverts.hpp"

#include "core/device_manager.hpp"
#include "state/server_events.hpp"

bool MobileAdsManager::CheckActiveAdFreeForShop() {
  auto market = Managers::Device().MartketType();
  return market == Defines::MarketType::AOS || market == Defines::MarketType::IOS;
}
bool MobileAdsManager::isClientAdLockEvent() { return !ZKUserInfo::GetClientLockEvent(Defines::ServerEventType::ADPassLock).empty(); }
