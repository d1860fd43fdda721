#pragma once
// The device's store, and the packages that the shop offers by itself. The purchase screens build on this.
#include "core/managers.hpp"

class IAPManager {
 public:
  Defines::MarketType market{};                              // that the goods were opened for
  Ref<ServerShopData> goods;
  Event<> OnShowLocker;                                      // a shop that is open turns to what waits to be claimed

  virtual void Init(Defines::MarketType at, const Ref<ServerShopData>& info) { market = at; goods = info; }
  virtual bool Ready() const { return true; }                // its service answers
  virtual void CheckAndSendLimitPackageThatUserDidntReceive() {}  // asks for the packages that the player has earned,
  virtual void CheckAndSendPopupShopDataForPoint() {}        // for those that the player's points open,
  virtual void CheckAndSendPopupShopDataForFirstSummon() {}  // that go with new units,
  virtual void CheckAndSendPopupShopDataForFirstAwake(const UnitData&) {}  // or with a unit's new awakening

 protected:
  ~IAPManager() = default;
};
class LocalStore final : public IAPManager {};               // sells nothing

namespace Managers {
inline IAPManager& Store() { return Get<IAPManager>(); }
}
