#pragma once
// One connection to the chat server. What the player may see goes into the chat lists of ZKUserInfo first and
// is then announced here.
#include "engine/hub_client.hpp"
#include "client.hpp"

class ChatServerClient final : public SignalRChatServerAck {
 public:
  using Message = Ref<ChatMessageAccountInfo>;
  Event<const Message&> OnChatNot;         // whatever the player may see
  Event<const Message&> OnNoticeMessage;   // notices alone
  Event<const Message&> OnBannedFromGame;  // never stored

  std::function<void()> connected, closed;

  ChatServerClient() = default;
  explicit ChatServerClient(std::shared_ptr<Hub> hub);  // one that is there already
  ~ChatServerClient();
  void ConnectChatServer();                // nothing while there is a connection, or no address
  bool IsConectedChatServer() const { return HubInstance().Connected(); }

#include "model/messages/ChatServerHandlers.inc"

 private:
  std::shared_ptr<engine::HubClient> hub_;
};
