#pragma once
// The connection to the chat server, as those who send messages see it:
//
//   ChatServerHubClient::ChannelChatReq(Managers::Chat().Connection(), userUID, accountID, text);
#include "core/managers.hpp"

class ChatConnection {
 public:
  virtual Hub& Connection() = 0;                  // refuses what is sent while there is none
  virtual bool IsConectedChatServer() const = 0;

 protected:
  ~ChatConnection() = default;
};

namespace Managers {
inline ChatConnection& Chat() { return Get<ChatConnection>(); }
}
