/*
 * Hides, reuses, reveals and fades the items of a list, while the derived template holds them and
 * says how one is filled. Hidden items wait in a pool and are handed out again before new ones are
 * copied. A newer fill cancels refresh_, a newer fade or OnDisable cancels fading_, and the old
 * coroutine stops at its next check.
 */
#include "ui/lists/base_scroll_view.hpp"

void SetOpacity(CanvasGroup& group, float alpha) {
  // A tween still running would overwrite the alpha on its next step.
  Tween::Kill(group);
  group.alpha = alpha;
}

ScrollViewOfItems::ScrollViewOfItems() = default;
ScrollViewOfItems::~ScrollViewOfItems() = default;
void ScrollViewOfItems::AddCompanions() { if (!scrollRect) node().GetOrAdd<ScrollView>(); }
void ScrollViewOfItems::OnDisable() { fading_.Cancel(); }
ScrollView& ScrollViewOfItems::View() {
  if (!scrollRect) scrollRect.Set(node().Get<ScrollView>());
  return *scrollRect;
}

void ScrollViewOfItems::Pool(Component& item) {
  item.node().SetActive(false);
  pool_.push_back(&item);
}
Component* ScrollViewOfItems::Pooled() {
  while (!pool_.empty()) {
    auto pooled = pool_.front();
    pool_.pop_front();
    if (!pooled) continue;
    pooled->node().SetAsLastSibling();
    return pooled.get();
  }
  return nullptr;
}

void ScrollViewOfItems::Appear(Component& item) {
  if (itemFadeAni) SetOpacity(item.node().GetOrAdd<CanvasGroup>(), 0);
  item.node().SetActive(true);
}
Task<> ScrollViewOfItems::ShowOneByOne(int count, std::function<void(int)> show, CancelToken cancel) {
  if (itemFadeAni) fading_.Cancel();
  co_await NextFrame();
  // Each wait is followed by this check: a newer fill has started by then, and going on would
  // append old values to its items.
  if (cancel.Cancelled()) co_return;
  View().content->SetAnchoredPosition({});
  for (int i = 0; i < count; ++i) {
    show(i);
    if (!itemFadeAni) co_await NextFrame();
    if (cancel.Cancelled()) co_return;
  }
  if (itemFadeAni) co_await NextFixedStep();
  else co_await NextFrame();
  if (cancel.Cancelled()) co_return;
  OnItemListReplace.Fire(count);
  if (itemFadeAni) PlayRefreshAni();
}

void ScrollViewOfItems::PlayRefreshAni() {
  if (!itemFadeAni) return;
  fading_.Cancel();
  if (scrollRect && scrollRect->ActiveAndEnabled()) RunWhileActive(RefreshAni(fading_.Renew()));
}
void ScrollViewOfItems::SkipRefreshAni() {
  if (ImmediateRefresh) return;
  fading_.Cancel();
  SetOpacities(1);
}
void ScrollViewOfItems::ReLoadRefreshAni() {
  SetOpacities(0);
  if (node().ActiveSelf()) PlayRefreshAni();
}
Task<> ScrollViewOfItems::RefreshAni(CancelToken cancel) {
  auto shown = ItemNodes();
  for (int i = 0; i < int(shown.size()); ++i) {
    // With onceRenderItem 3, items 0 to 2 start together and a pause comes before items 3 and 6.
    if (i > 0 && onceRenderItem > 0 && i % onceRenderItem == 0) {
      if (delayTime > 0) co_await Seconds(delayTime);
      else co_await NextFixedStep();
    }
    if (cancel.Cancelled()) co_return;
    if (shown[i]) Tweens::Fade(shown[i]->GetOrAdd<CanvasGroup>(), 1, fadeTime);
    // Stops once the list no longer holds the items of the snapshot, which may be pooled by now.
    if (shown != ItemNodes()) co_return;
  }
}
void ScrollViewOfItems::SetOpacities(float alpha) {
  for (auto& item : ItemNodes())
    if (auto* group = item ? item->Get<CanvasGroup>() : nullptr) SetOpacity(*group, alpha);
}
