/*
 * Creates the chat client at the first connect, keeps it over lost connections and drops it on
 * close; isConnect follows its callbacks.
 */
#include "net/chat/chat_server_manager.hpp"

#include "core/languages.hpp"
#include "state/user_info.hpp"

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

void ChatServerManager::Regist() {
  // Needs a signed-in player, since accountInfo is dereferenced at once.
  auto& account = *ZKUserInfo::my.accountInfo;
  Send(RegistChatServerReq(account.UserUID, account.AccountID, Languages::OfDevice()));
}

// Without a client, one that never connects lends its hub, so callers need no null test.
Hub& ChatServerManager::Connection() {
  static ChatServerClient none;
  return connectServer_ ? connectServer_->HubInstance() : none.HubInstance();
}
