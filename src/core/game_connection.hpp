#pragma once
// The connection to the game server, as those who send requests see it:
//
//   GameServerHubClient::BuyItemReq(Managers::Server().Connection(), shopID, 1);
//   if (!co_await Managers::Server().AwaitDelay(EPGameServer::BuyItemAck)) co_return;
#include "core/managers.hpp"

struct GameServerEvents;  // core/game_server_events.hpp

class GameConnection {
 public:
  virtual Hub& Connection() = 0;                         // what the request senders take
  virtual bool IsConnected() const = 0;                  // false also while a login is under way again
  virtual Task<bool> AwaitDelay(EPGameServer reply) = 0; // whether it came without an error; it always ends
  virtual GameServerEvents& Events() { throw Absent(); } // of the present connection

 protected:
  ~GameConnection() = default;
};

namespace Managers {
inline GameConnection& Server() { return Get<GameConnection>(); }
}
