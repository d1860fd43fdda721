#pragma once
// What the game server's answers announce once the player's state holds them:
//
//   Managers::Server().Events().OnSetPartyAck.Subscribe(this, [this](const Ref<Party>& party) { ... });
//
// They belong to one connection; after a sign-out screens and managers subscribe to those of the next.
#include "client.hpp"

void LogAnnouncement(const char* event, bool heard);  // nobody listening is often why a screen stands still

struct GameServerEvents {
  template <class Value>
  using Passed = std::conditional_t<std::is_scalar_v<Value>, Value, const Value&>;
  template <class... Values>
  struct Announced : Event<Passed<Values>...> {
    explicit Announced(const char* name) : name(name) {}
    void Fire(Passed<Values>... values) const {
      LogAnnouncement(name, this->HasSubscribers());
      Event<Passed<Values>...>::Fire(values...);
    }
    const char* const name;
  };
#define EVENT(name, ...) Announced<__VA_ARGS__> name{#name};
#include "core/game_server_events.inc"
#undef EVENT

  // These outlive every connection.
  static inline Announced<> OnSignUserAck{"OnSignUserAck"};  // signed in, for the first time or again
  static inline Announced<Errors> OnSignUserErrorAck{"OnSignUserErrorAck"};
  static inline Announced<Errors> OnCheckChannelAccountAllAck{"OnCheckChannelAccountAllAck"};
};
