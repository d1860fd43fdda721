#pragma once
// The chat server: tells everyone what anyone says.
#include "hub_server.hpp"
#include "player.hpp"

namespace sample {

class ChatHub final : public HubServer {
 public:
  explicit ChatHub(Players& players) : players_(players) {}
  // Each account has a key of its own to the chat: who comes with it speaks for that account, and for no other.
  const std::string& KeyOf(std::int64_t accountID);
  std::int64_t OwnerOf(const std::string& key) const;        // 0: nobody's
  // Without one: a notice of the server.
  void Say(Defines::ChatType type, const std::string& text, const Player* who = nullptr);

 private:
  void Received(Caller& caller, const std::string& message, const std::string& packet) override;
  Players& players_;
  std::map<std::int64_t, std::string> keys_;
};

}  // namespace sample
