#pragma once
#include "engine/ui/canvas.hpp"

// A page that has nothing to tell shows and offers nothing. It keeps its place.
inline void ShowContent(Node& page, bool shown) {
  auto& group = page.GetOrAdd<CanvasGroup>();
  group.alpha = shown ? 1.0f : 0.0f;
  group.interactable = shown;
  group.blocksTouches = shown;
}
