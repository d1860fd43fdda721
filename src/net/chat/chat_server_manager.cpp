#include "net/chat/chat_server_manager.hpp"

void ChatServerManager::ChatServerConnect() {
  if (connectServer_ && isConnect) return;
  if (!connectServer_) {
    connectServer_ = std::make_unique<ChatServerClient>();
    connectServer_->connected = [this] { isConnect = true; };
    connectServer_->closed = [this] { isConnect = false; };
  }
  connectServer_->ConnectChatServer();
}

void ChatServerManager::StartClose() {
  connectServer_ = nullptr;
  isConnect = false;
}

Hub& ChatServerManager::Connection() {
  static ChatServerClient none;
  return connectServer_ ? connectServer_->HubInstance() : none.HubInstance();
}
