#pragma once
// The connection to the game server, as those who send requests see it:
//
//   if (co_await Managers::Server().Send(SetPartyReq(party)) != Errors::S_OK) co_return;
//
// What a player can press again meanwhile goes through a RequestGuard.
#include "core/managers.hpp"

struct GameServerEvents;  // core/game_server_events.hpp

class GameConnection {
 public:
  virtual bool IsConnected() const = 0;                  // false also while a login is under way again
  virtual GameServerEvents& Events() { throw Absent(); } // of the present connection

  // Whoever awaits it goes on when the answer has been handled, or can't come any more.
  template <class Packet>
  SentRequest<Packet> Send(const Request<Packet>& request) { return SentRequest<Packet>(Ask(request)); }
  virtual Awaited Ask(const RequestData& request) = 0;
  virtual CancelToken Visit() { return {}; }             // ends when the player signs out

 protected:
  ~GameConnection() = default;
};

namespace Managers {
inline GameConnection& Server() { return Get<GameConnection>(); }
}

// For what must not be lost: sent again after a lost connection, until the server has answered. It goes on when whoever
// waits for it is gone; only who signs out ends it, and a server that can't handle it. What costs something each time
// isn't sent like this.
Awaited AskUntilAnswered(const RequestData& request);
template <class Packet>
SentRequest<Packet> SendUntilAnswered(const Request<Packet>& request) {
  return SentRequest<Packet>(AskUntilAnswered(request));
}
