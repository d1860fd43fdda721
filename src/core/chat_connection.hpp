#pragma once
// The connection to the chat server, as those who send messages see it:
//
//   Managers::Chat().Send(ChannelChatReq(userUID, accountID, text));
#include "core/managers.hpp"

class ChatConnection {
 public:
  virtual Hub& Connection() = 0;                  // refuses what is sent while there is none
  virtual bool IsConectedChatServer() const = 0;
  void Send(const RequestData& message) { Post(Connection(), message); }

 protected:
  ~ChatConnection() = default;
};

namespace Managers {
inline ChatConnection& Chat() { return Get<ChatConnection>(); }
}
