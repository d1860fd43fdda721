#pragma once
// The tooltip of an item: which popup it is depends on the item's kind.
#include "core/managers.hpp"

struct TooltipItem {
  std::int64_t itemType, itemUID = 0;              // the id of the player's own item, if it is one
  int awake = 0, enhance = 0;
  bool activeDropBtn = true;                       // with the way to where it is found
  bool whilePressed = false;                       // the finger is still down: nothing may cover what it lies on
  std::function<void()> actionContainor;           // runs when the tooltip changed what the player holds
};

// Opens beside what was touched. `tooltip` is the toucher's variable: the tooltip that it opened last is closed.
void ShowToolTip(const Node& touched, int& tooltip, const TooltipItem& item);
