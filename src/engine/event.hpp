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

template <class... Args>
class Event {
 public:
  using Handler = std::function<void(Args...)>;

  // Without an owner the subscription lasts until it is ended.
  Subscription Subscribe(Handler handler) {
    if (!body_) body_ = Ref<Body>(new Body);
    Ref<Entry> entry(new Entry(std::move(handler)));
    body_->entries.push_back(entry);
    return Subscription(entry);
  }
  Subscription Subscribe(Component* owner, Handler handler) {
    auto subscription = Subscribe(std::move(handler));
    owner->Keep(subscription);
    return subscription;
  }
  Subscription Once(Component* owner, Handler handler) {
    auto subscription = Subscribe(owner, std::move(handler));
    body_->entries.back()->once = true;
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
    return Subscribe(owner, [window, taken = std::int64_t(-1'000'000), handler = std::move(handler)](Args... args) mutable {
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

  void Fire(Args... args) const { Deliver(false, args...); }
  // The same, but where a handler fires again, those after it hear only the newer values.
  void FireLatest(Args... args) const { Deliver(true, args...); }
  bool HasSubscribers() const {
    if (body_) for (auto& entry : body_->entries) if (entry->live) return true;
    return false;
  }
  void Clear() { if (body_) for (auto& entry : body_->entries) entry->End(); }

 private:
  struct Entry : SubscriptionBase {
    explicit Entry(Handler handler) : handler(std::move(handler)) {}
    Handler handler;
    bool once = false;
  };
  struct Body : Shared { std::vector<Ref<Entry>> entries; int firing = 0, round = 0; };
  void Deliver(bool latest, Args... args) const {
    if (!body_) return;
    auto body = body_;  // a handler may destroy the event's owner
    ++body->firing;
    int round = ++body->round;
    for (std::size_t i = 0, count = body->entries.size(); i < count && !(latest && round != body->round); ++i)
      if (auto entry = body->entries[i]; entry->live) {
        if (entry->once) entry->live = false;
        Guarded("event handler", [&] { entry->handler(args...); });
      }
    if (--body->firing == 0) std::erase_if(body->entries, [](auto& entry) { return !entry->live; });
  }
  Ref<Body> body_;
};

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
