#pragma once
// The tabs of a category unfold below it while it is chosen; what stands below moves with them.
#include "engine/tween.hpp"
#include "engine/ui/layout.hpp"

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
