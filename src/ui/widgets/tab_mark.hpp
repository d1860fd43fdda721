#pragma once
// The strip below the chosen tab, which glides there from the one that was chosen before:
//
//   TabMark mark_;
//   mark_.MoveTo(*enhanceToggle);
#include "engine/ui/controls.hpp"
#include "engine/ui/widget_tweens.hpp"

class TabMark {
 public:
  void MoveTo(Toggle& tab) {
    constexpr float Seconds = 0.5f;
    auto before = std::exchange(tab_, Handle<Toggle>(&tab));
    if (!before || before.get() == &tab || !tab.checkmark || !tab.checkmark->node().ChildCount()) return;
    auto& strip = *tab.checkmark->node().ChildAt(0).rect();
    strip.SetAnchoredPosition({before->node().position.x - tab.node().position.x, strip.AnchoredPosition().y});
    Tweens::AnchoredX(strip, 0, Seconds).SetEase(Ease::OutQuart);
  }

 private:
  Handle<Toggle> tab_;
};
