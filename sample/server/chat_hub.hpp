#pragma once
// The chat server: tells everyone what anyone says.
#include "hub_server.hpp"
#include "player.hpp"

namespace sample {

class ChatHub final : public HubServer {
 public:
  explicit ChatHub(Players& players) : players_(players) {}
  // Without one: a notice of the server.
  void Say(Defines::ChatType type, const std::string& text, const Player* who = nullptr);

 private:
  void Received(Caller& caller, const std::string& message, const std::string& packet) override;
  Players& players_;
};

}  // namespace sample
