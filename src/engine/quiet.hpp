#pragma once
// Calls once for a burst of events, when so many real seconds have passed since the last of them.
#include "engine/event.hpp"

namespace engine {

template <class... Args>
Subscription SubscribeQuiet(Event<Args...>& event, double seconds, Component* owner,
                            std::type_identity_t<std::function<void(Args...)>> handler) {
  return event.Subscribe(owner, [=, last = std::make_shared<int>(0)](Args... args) {
    owner->Run([](double seconds, std::shared_ptr<int> last, std::function<void()> call) -> Task<> {
      int turn = ++*last;
      co_await RealSeconds(seconds);
      if (turn == *last) call();
    }(seconds, last, [=] { handler(args...); }));
  });
}

}  // namespace engine
