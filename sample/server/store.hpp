#pragma once
// The store that takes real money. Devices buy in it, and what they paid for stands with the player, where the game
// server looks before it gives the goods.
#include "core/store.hpp"
#include "player.hpp"
#include "web_server.hpp"

namespace sample {

class Store {
 public:
  explicit Store(Players& players) : players_(players) {}
  WebAnswer Answer(const WebCall& call);

  std::string products;                          // a list as JSON: id, price, currency, amount
  std::map<std::string, PurchaseFailureReason> refuse;  // products that nobody gets, and why
  bool losesAnswers = false;                     // takes the money and doesn't say so

 private:
  Players& players_;
};

}  // namespace sample
