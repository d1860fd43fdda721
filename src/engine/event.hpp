#pragma once
// Streams of values, delivered inside the call that fires them, in the order of subscription.
// A subscription ends with the component that made it, or by hand. Handlers may subscribe,
// unsubscribe, fire again and destroy their own object. What a handler throws is logged; the others run.
#include <functional>
#include <type_traits>
#include <vector>

#include "engine/log.hpp"
#include "engine/node.hpp"
#include "engine/shared.hpp"
#include "engine/time.hpp"

namespace engine {

// What events of all kinds have in common: who listens, and in which order they are called.
class EventBase {
 public:
  bool HasSubscribers() const;

 protected:
  struct Entry : SubscriptionBase { bool once = false; };
  Subscription Add(Entry* entry);
  void OnlyOnce();  // the last one added
  void Deliver(bool latest, void (*call)(Entry& entry, const void* with), const void* with) const;

 private:
  struct Body : Shared { std::vector<Ref<Entry>> entries; int firing = 0, round = 0; };
  Ref<Body> body_;
};

template <class... Args>
class Event : public EventBase {
 public:
  using Handler = std::function<void(Args...)>;

  // Without an owner the subscription lasts until it is ended.
  Subscription Subscribe(Handler handler) { return Add(new HandlerEntry(std::move(handler))); }
  Subscription Subscribe(Component* owner, Handler handler) {
    auto subscription = Subscribe(std::move(handler));
    owner->Keep(subscription);
    return subscription;
  }
  Subscription Once(Component* owner, Handler handler) {
    auto subscription = Subscribe(owner, std::move(handler));
    OnlyOnce();
    return subscription;
  }

  // Takes a value and drops the others that come within so many real seconds of it.
  Subscription SubscribeFirst(double window, Component* owner, Handler handler) {
    return Subscribe(owner, [window, taken = -1e9, handler = std::move(handler)](Args... args) mutable {
      if (Clock::Real() - taken < window) return;
      taken = Clock::Real();
      handler(args...);
    });
  }
  Subscription SubscribeFirstFrames(int window, Component* owner, Handler handler) {
    return Subscribe(owner,
                     [window, taken = std::int64_t(-1'000'000), handler = std::move(handler)](Args... args) mutable {
                       if (Clock::Frame() - taken < window) return;
                       taken = Clock::Frame();
                       handler(args...);
                     });
  }
  // Any number of values in one frame make one call, in the next frame's updates, with the last of them.
  Subscription SubscribeMerged(Component* owner, Handler handler) {
    return Subscribe(owner, [owner, pending = std::make_shared<int>(0), handler = std::move(handler)](Args... args) {
      int turn = ++*pending;
      NextUpdate(owner, [=] { if (turn == *pending) handler(args...); });
    });
  }

  void Fire(Args... args) const { Call(false, args...); }
  // The same, but where a handler fires again, those after it hear only the newer values.
  void FireLatest(Args... args) const { Call(true, args...); }

 private:
  struct HandlerEntry final : Entry {
    explicit HandlerEntry(Handler handler) : handler(std::move(handler)) {}
    Handler handler;
  };
  void Call(bool latest, Args&... args) const {
    auto call = [&](Entry& entry) { static_cast<HandlerEntry&>(entry).handler(args...); };
    Deliver(latest, [](Entry& entry, const void* with) { (*static_cast<const decltype(call)*>(with))(entry); }, &call);
  }
};
// Compiled once, not in every screen.
extern template class Event<>;
extern template class Event<int>;
extern template class Event<const bool&>;
extern template class Event<const std::int64_t&>;

// A value that tells who watches it: the current value at once, then every change. Records count as
// equal when they are the same record. It may be set again inside its own notification.
template <class T>
class Value {
 public:
  Value(T start = {}) : value_(std::move(start)) {}
  const T& Get() const { return value_; }
  operator const T&() const { return value_; }
  void Set(T value) { if (!(value == value_)) Force(std::move(value)); }
  void Force(T value) { value_ = std::move(value); changed_.FireLatest(T(value_)); }
  void SetSilently(T value) { value_ = std::move(value); }
  Subscription Watch(Component* owner, std::function<void(const T&)> handler) {
    Guarded("event handler", [&] { handler(T(value_)); });
    return changed_.Subscribe(owner, std::move(handler));
  }
  Event<const T&>& Changed() { return changed_; }  // without the current value

 private:
  T value_;
  Event<const T&> changed_;
};

// Starts empty; whoever comes later gets the last value at once.
template <class T>
class Replay {
 public:
  const std::optional<T>& Last() const { return last_; }
  void Fire(T value) { last_ = value; fired_.Fire(value); }
  void Reset() { last_.reset(); }
  Subscription Subscribe(Component* owner, std::function<void(const T&)> handler) {
    if (last_) Guarded("event handler", [&] { handler(T(*last_)); });
    return fired_.Subscribe(owner, std::move(handler));
  }

 private:
  std::optional<T> last_;
  Event<const T&> fired_;
};

// co_await NextOf(event): goes on in the frame after the event fired, with its last values lost.
template <class... Args>
class NextOf final : public Wait {
 public:
  explicit NextOf(Event<Args...>& event) : subscription_(event.Subscribe([this](Args...) { fired_ = true; })) {}
  ~NextOf() { subscription_.End(); }

 private:
  bool Ready() override { return fired_; }
  Subscription subscription_;
  bool fired_ = false;
};

// Streams of the frame loop -------------------------------------------------------------------

void EachFrame(Component* owner, std::function<void()> handler);             // as long as the owner lives
void EachActiveFrame(Component* owner, std::function<void()> handler);       // silent while it is hidden
void NextUpdate(Component* owner, std::function<void()> handler);            // once, in the next frame

enum class FirstTick { AfterInterval, AtOnce };
enum class Ticks { Game, Real };
void Every(double seconds, Component* owner, std::function<void()> handler, FirstTick first = FirstTick::AfterInterval,
           Ticks ticks = Ticks::Game);

// Polls a value once a frame: the first value at once, then every other one.
template <class F>
void WatchPolled(Component* owner, F poll, std::function<void(const std::invoke_result_t<F>&)> handler) {
  auto last = poll();
  handler(last);
  EachFrame(owner, [poll = std::move(poll), last, handler = std::move(handler)]() mutable {
    if (auto now = poll(); !(now == last)) handler(last = now);
  });
}

}  // namespace engine
