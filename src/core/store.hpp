#pragma once
// The store that the program was installed from, which knows prices and takes the money. What was paid stays with it
// until it is told that the goods have arrived.
#include "client.hpp"

struct StoreProduct {
  std::string id;
  std::string price;      // as the store writes it: "$ 4.99"
  std::string currency;   // "USD"
  double amount = 0;
  template <class V>
  void Fields(V& v) {
    v("id", id);
    v("price", price);
    v("currency", currency);
    v("amount", amount);
  }
};
struct StorePurchase {
  std::string transaction, productID;
  template <class V>
  void Fields(V& v) {
    v("transaction", transaction);
    v("productID", productID);
  }
};

enum class PurchaseFailureReason {
  PurchasingUnavailable,
  ExistingPurchasePending,
  ProductUnavailable,
  SignatureInvalid,
  UserCancelled,
  PaymentDeclined,
  DuplicateTransaction,
  Unknown
};
constexpr auto EnumNames(PurchaseFailureReason) {
  return std::to_array<std::string_view>({"PurchasingUnavailable", "ExistingPurchasePending", "ProductUnavailable",
                                          "SignatureInvalid", "UserCancelled", "PaymentDeclined",
                                          "DuplicateTransaction", "Unknown"});
}

class DeviceStore {
 public:
  virtual Task<std::optional<std::vector<StoreProduct>>> Products() = 0;  // none when it can't be reached
  // For one of the game's accounts, so that the game server can ask the store what was paid. None when it was.
  virtual Task<std::optional<PurchaseFailureReason>> Buy(std::string productID, std::int64_t account) = 0;
  virtual Task<std::vector<StorePurchase>> Unfinished(std::int64_t account) = 0;
  virtual void Finish(std::int64_t account, const StorePurchase& purchase) = 0;

 protected:
  ~DeviceStore() = default;
};

// The store of the sample world, which runs beside its game server.
class LocalStore final : public DeviceStore {
 public:
  Task<std::optional<std::vector<StoreProduct>>> Products() override;
  Task<std::optional<PurchaseFailureReason>> Buy(std::string productID, std::int64_t account) override;
  Task<std::vector<StorePurchase>> Unfinished(std::int64_t account) override;
  void Finish(std::int64_t account, const StorePurchase& purchase) override;
};
