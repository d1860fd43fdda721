#pragma once
// Scrolls to an item of a list that may have been filled just now:
//
//   Run(ScrollToItem(View(), item->node()));
#include "engine/task.hpp"
#include "engine/ui/scroll.hpp"

inline Task<> ScrollToItem(ScrollView& view, Node& item, float seconds = 0.3f) {
  auto to = Handle<Node>(&item);
  auto list = Handle<ScrollView>(&view);
  co_await EndOfFrame();  // the items have their places
  if (list && to) list->ScrollTo(*to->rect(), seconds);
}
