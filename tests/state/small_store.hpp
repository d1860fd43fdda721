/*
 * Answers at once with empty lists or a failed purchase, so code that waits for the store can go
 * on. Creating one registers its purchasing manager, which is good for as long as the store lives.
 */
#pragma once
// A device's store that sells nothing, and a purchasing manager for it.
#include "state/shop/purchasing.hpp"

struct SmallStore : DeviceStore {
  Task<std::optional<std::vector<StoreProduct>>> Products() override { co_return std::vector<StoreProduct>(); }
  Task<std::optional<PurchaseFailureReason>> Buy(std::string, std::int64_t) override {
    co_return PurchaseFailureReason::ProductUnavailable;
  }
  Task<std::vector<StorePurchase>> Unfinished(std::int64_t) override { co_return std::vector<StorePurchase>(); }
  void Finish(std::int64_t, const StorePurchase&) override {}

  IAPManager purchasing{*this};
  SmallStore() { Managers::Set<IAPManager>(&purchasing); }
};
