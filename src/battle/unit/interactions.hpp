/*
 * Keeps handles to triggers in the order they were added, none of them twice, so First gives the
 * one reached earliest.
 */
#pragma once
// The people and portals that a unit stands at and can turn to.
#include "battle/map/trigger.hpp"

class Interactions {
 public:
  void Add(InteractionTrigger& trigger) { if (!Has(trigger)) near_.push_back(&trigger); }
  void Remove(InteractionTrigger& trigger) { std::erase(near_, Handle(&trigger)); }
  // An empty handle is tested first, so the other two checks don't reach through it.
  void RemoveDone() { std::erase_if(near_, [](auto& one) { return !one || one->IsDone() || !one->node().Active(); }); }
  void Clear() { near_.clear(); }

  bool Has(const InteractionTrigger& trigger) const {
    return std::ranges::any_of(near_, [&](auto& one) { return one.get() == &trigger; });
  }
  int Count() const { return int(near_.size()); }
  InteractionTrigger* First() const { return near_.empty() ? nullptr : near_.front().get(); }

 private:
  std::vector<Handle<InteractionTrigger>> near_;
};
