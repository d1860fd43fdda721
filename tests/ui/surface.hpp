#pragma once
// Whether a finger finds a button: something that is seen of it must take touches.
#include <algorithm>

#include "engine/ui/controls.hpp"
#include "ui/widgets/reward_cell.hpp"

inline bool HasSurface(const Selectable& button) {
  // It gets one with its item.
  if (auto* cell = button.node().Get<RewardCell>(); cell && cell->itemType == 0) return true;
  return std::ranges::any_of(button.node().GetAllInChildren<Graphic>(), [&](auto* graphic) {
    return graphic->touchable && graphic->node().template GetInParents<Selectable>() == &button;
  });
}
