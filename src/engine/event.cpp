/*
 * Keeps an event's subscriptions in a shared body, made by the first Add, and calls the live ones
 * in order, while ended ones are removed only after the outermost delivery.
 */
#include "engine/event.hpp"

#include <algorithm>

namespace engine {

template class Event<>;
template class Event<int>;
template class Event<const bool&>;
template class Event<const std::int64_t&>;

Subscription EventBase::Add(Entry* entry) {
  Ref<Entry> added(entry);
  if (!body_) body_ = Ref<Body>(new Body);
  body_->entries.push_back(added);
  return Subscription(added);
}
void EventBase::OnlyOnce() { body_->entries.back()->once = true; }

bool EventBase::HasSubscribers() const {
  return body_ && std::any_of(body_->entries.begin(), body_->entries.end(), [](auto& entry) { return entry->live; });
}

void EventBase::Deliver(bool latest, void (*call)(Entry& entry, const void* with), const void* with) const {
  if (!body_) return;
  auto body = body_;  // a handler may destroy the event's owner
  ++body->firing;
  int round = ++body->round;
  // What handlers add lies beyond count and waits for the next firing; a nested firing raises the
  // round, which stops an older one that wants only the latest.
  for (std::size_t i = 0, count = body->entries.size(); i < count && !(latest && round != body->round); ++i)
    if (auto entry = body->entries[i]; entry->live) {
      // Ended before the call, so that firing again inside the handler can't reach it twice.
      if (entry->once) entry->live = false;
      Guarded("event handler", [&] { call(*entry, with); });
    }
  if (--body->firing == 0) std::erase_if(body->entries, [](auto& entry) { return !entry->live; });
}

}  // namespace engine
