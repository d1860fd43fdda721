#pragma once
// Owns the connection to the chat server. It opens when the game server names the address, which it does with
// every login; a lost connection stays lost until then.
#include "core/chat_connection.hpp"
#include "net/chat/chat_server_client.hpp"

class ChatServerManager final : public ChatConnection {
 public:
  bool isConnect = false;

  void ChatServerConnect();  // comes up later; nothing while there is a connection
  void StartClose();
  void Regist();             // tells the server who the player is and which language he reads
  ChatServerClient* Server() const { return connectServer_.get(); }  // none before the first connect and after a close

  Hub& Connection() override;
  bool IsConectedChatServer() const override { return connectServer_ && connectServer_->IsConectedChatServer(); }

 private:
  std::unique_ptr<ChatServerClient> connectServer_;
};

namespace Managers {
inline ChatServerManager& ChatServer() { return Get<ChatServerManager>(); }
}
