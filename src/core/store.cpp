/*
 * Talks to the store over HTTP. Each method makes one request through Ask, which sends it, checks
 * the result and reads the answer.
 */
#include "core/store.hpp"

#include <nlohmann/json.hpp>

#include "core/app_config.hpp"
#include "engine/http.hpp"

namespace {

// None without an answer that can be read.
template <class T>
Task<std::optional<T>> Ask(std::string path, std::string body = {}) {
  HttpRequest request(
      {.url = App().storeUrl + path, .method = body.empty() ? "GET" : "POST", .body = std::move(body), .timeout = 20});
  co_await request.Finished();
  std::optional<T> answer;
  if (request.Ok())
    Guarded("the store's answer", [&] {
      T value{};
      // Handed over only after a full reading, so a half-filled value never gets out.
      if (ReadValue(ReadJson(request.Text()), value)) answer = std::move(value);
    });
  co_return answer;
}
// The answer is dropped, so a failure goes unnoticed by the caller.
Task<> Tell(std::string path, std::string body) { co_await Ask<int>(std::move(path), std::move(body)); }

}  // namespace

Task<std::optional<std::vector<StoreProduct>>> LocalStore::Products() {
  return Ask<std::vector<StoreProduct>>("/products");
}

Task<std::optional<PurchaseFailureReason>> LocalStore::Buy(std::string productID, std::int64_t account) {
  auto failure = co_await Ask<int>(fmt::format("/buy/{}", account), productID);
  if (!failure) co_return PurchaseFailureReason::PurchasingUnavailable;
  // The store answers with a number: below 0 means paid, otherwise it is a PurchaseFailureReason,
  // so 4 gives UserCancelled.
  if (*failure < 0) co_return std::nullopt;
  co_return PurchaseFailureReason(*failure);
}
// An unreachable store looks the same as one with nothing unfinished.
Task<std::vector<StorePurchase>> LocalStore::Unfinished(std::int64_t account) {
  co_return (co_await Ask<std::vector<StorePurchase>>(fmt::format("/purchases/{}", account)))
      .value_or(std::vector<StorePurchase>());
}
void LocalStore::Finish(std::int64_t account, const StorePurchase& purchase) {
  Start(Tell(fmt::format("/finish/{}", account), purchase.transaction));
}
