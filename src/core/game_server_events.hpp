#pragma once
// What the game server's answers announce once the player's state holds them:
//
//   Managers::Server().Events().OnSetPartyAck.Subscribe(this, [this](const Ref<Party>& party) { ... });
//
// They belong to one connection; after a sign-out screens and managers subscribe to those of the next.
#include "client.hpp"

struct GameServerEvents {
  template <class... Values>
  using Announced = Event<std::conditional_t<std::is_scalar_v<Values>, Values, const Values&>...>;
#define EVENT(name, ...) Announced<__VA_ARGS__> name;
#include "core/game_server_events.inc"
#undef EVENT

  // These outlive every connection.
  static inline Event<> OnSignUserAck;                     // signed in, for the first time or again
  static inline Event<Errors> OnSignUserErrorAck;
  static inline Event<Errors> OnCheckChannelAccountAllAck;
};
