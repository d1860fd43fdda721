#include "ui/lists/base_scroll_view.hpp"

void SetOpacity(CanvasGroup& group, float alpha) {
  Tween::Kill(group);
  group.alpha = alpha;
}
