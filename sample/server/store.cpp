/*
 * Answers store calls by cutting the path into a word and an account, then reading or changing the
 * orders kept with that player.
 */
#include "store.hpp"

#include <nlohmann/json.hpp>

namespace sample {

// GET products, GET purchases/ACCOUNT, POST buy/ACCOUNT with a product's id, POST finish/ACCOUNT with a transaction.
WebAnswer Store::Answer(const WebCall& call) {
  // "/store/buy/42" gives "buy/42"; the account 42 is read from it before resize leaves "buy".
  auto what = call.path.substr(call.path.find('/', 1) + 1);
  if (what == "products") return {.body = products};
  auto slash = what.find('/');
  auto* player = slash == what.npos ? nullptr : players_.Find(std::atoll(what.c_str() + slash + 1));
  if (!player) return {.status = 404};
  what.resize(slash);

  auto& orders = player->orders;
  if (what == "buy") {
    if (auto refused = refuse.find(call.body); refused != refuse.end())
      return {.body = std::to_string(int(refused->second))};
    bool known = false;
    for (auto& product : ReadJson(products)) known |= product.value("id", "") == call.body;
    if (!known) return {.body = std::to_string(int(PurchaseFailureReason::ProductUnavailable))};
    orders.push_back({.transaction = Random::NewGuid(), .productID = call.body});
    // The order is already noted by now, so the buyer finds it among his open purchases although
    // this call failed.
    if (losesAnswers) return {.status = 504};
    return {.body = "-1"};                       // no reason to fail
  }
  if (what == "finish") {
    for (auto& order : orders) order.finished |= order.transaction == call.body;
    // Either flag alone keeps the order: one that is finished before its delivery stays here, but
    // no longer shows as open.
    std::erase_if(orders, [](auto& order) { return order.delivered && order.finished; });
    return {.body = "0"};
  }
  auto open = Json::array();
  for (auto& order : orders)
    if (!order.finished) open.push_back({{"transaction", order.transaction}, {"productID", order.productID}});
  return {.body = open.dump()};
}

}  // namespace sample
