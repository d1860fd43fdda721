#pragma once
// Purchases with real money. The game server says what may be bought and gives the goods; the device's store takes
// the money. Nothing counts as bought before the server has confirmed it, and what was paid is asked for again at
// every start until it has.
#include "core/managers.hpp"
#include "core/store.hpp"

class IAPManager {
 public:
  explicit IAPManager(DeviceStore& store) : store_(store) {}

  Event<> OnShowLocker;                                    // a shop that is open turns to what waits to be claimed

  void Init(Defines::MarketType market, const Ref<ServerShopData>& shop);  // with every answer about the shop
  bool IsInitialized() const { return !products_.empty(); }  // the store sells
  void OnCheckPurchase(std::int64_t shopUID, std::int64_t packagePoint);  // from the click to the reward, one at a time
  void CollectPaid();                                      // what the server says is paid and not delivered
  std::string GetProductLocalizedPriceString(std::int64_t shopUID) const;  // "Unknown" when the store doesn't tell

 private:
  Task<> Open();
  Task<> Purchase(std::int64_t shopUID, std::int64_t packagePoint);
  Task<> Pay(std::string productID);
  Task<> Deliver(std::int64_t account, std::vector<StorePurchase> paid);
  void Name(const std::vector<StorePurchase>& paid) const;  // to the player
  void OnReward(const ShopBuyData& bought);
  const StoreProduct* Product(const std::string& id) const;

  DeviceStore& store_;
  Defines::MarketType market_{};
  std::map<std::int64_t, std::string> productIDs_;         // by the ShopUID of their goods
  std::vector<StoreProduct> products_;
  Subscription rewarded_;
  std::weak_ptr<void> underWay_;                           // as long as a purchase is
};

namespace Managers {
inline IAPManager& Purchasing() { return Get<IAPManager>(); }
}
