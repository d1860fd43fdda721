#pragma once
// What unfolds and folds up again; what stands below moves with it.
#include "engine/tween.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/layout.hpp"

// A text, up to all its lines
inline void Unfold(Label& text, bool open, float seconds = 0.3f) {
  auto& element = text.node().GetOrAdd<LayoutElement>();
  text.overflow = TextOverflow::Cut;
  if (open) text.node().SetActive(true);
  Tween::Any(element, "height", seconds, [&element, &text, open](Tween::Step step) {
    element.maxHeight = (open ? step.share : 1 - step.share) * text.PreferredSize().y;
    if (!open && step.share == 1) text.node().SetActive(false);
  });
}

// The tabs of a category, below it while it is chosen
inline void Unfold(Node& tabs, std::size_t count, float seconds = 0.3f) {
  constexpr float EachTab = 42, Rest = 10;
  auto& element = tabs.GetOrAdd<LayoutElement>();
  float height = count > 0 ? float(count) * EachTab + Rest : 0;
  auto set = [&element](float to) {
    element.node().SetActive(to > 0);
    element.preferredHeight = to;
  };
  Tween::Kill(element);
  if (seconds == 0) return set(height);
  Tween::Value<float>(
      element, "height", [&element] { return element.preferredHeight.Get(); }, set, height, seconds);
}
