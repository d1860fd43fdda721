#pragma once
#include "net/chat/chat_server_manager.hpp"

// Calls this with the connection to the chat server, as soon as there is one.
inline void WithChat(Component* owner, std::function<void(ChatServerClient&)> then) {
  owner->Run([](std::function<void(ChatServerClient&)> then) -> Task<> {
    while (!Managers::ChatServer().Server()) co_await NextFrame();
    then(*Managers::ChatServer().Server());
  }(std::move(then)));
}
