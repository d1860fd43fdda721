/*
 * Keeps a content rectangle over its view while it is dragged, wheeled, scrolled by code or
 * coasting. Moves add up in the content's anchored position, and the edges of view and content are
 * compared in the view's own units. Back tells how far a position lies past an end; dragging, the
 * wheel and Drift all build on it. Once a frame LateUpdate drifts or measures the drag's speed,
 * then Report passes changed edges on to the bar and the listeners, so these hear of a move only
 * then.
 */
#include "engine/ui/scroll.hpp"

#include <algorithm>

#include "engine/ui/canvas.hpp"
#include "engine/ui/widget_tweens.hpp"

namespace engine {

// Here, so that it is compiled once and not in every screen.
ScrollView::ScrollView() = default;

static const Registered<ScrollView> scrollView("ScrollView");

namespace {
// A reference, so that Drift can treat both axes in one loop and still write into the vector.
float& On(Vec2& v, int axis) { return axis ? v.y : v.x; }

// Comes to rest at its goal within about the given time, without a jump in speed.
float Settle(float from, float to, float& speed, float time, float seconds) {
  // Keeps the division below finite when the time is zero.
  time = std::max(0.0001f, time);
  float omega = 2 / time, x = omega * seconds, fade = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
  float away = from - to, gained = (speed + omega * away) * seconds;
  speed = (speed - omega * gained) * fade;
  float at = to + (away + gained) * fade;
  // Past the goal, or on it from above: stops there, so that it never swings to the other side.
  if ((to > from) == (at > to)) { speed = 0; return to; }
  return at;
}
// Rows lie in pages: what a view can't follow is for the nearest one around it that can.
ScrollView* Around(const ScrollView& inner, bool upright) {
  // A view that scrolls this way itself keeps the gesture.
  if (upright ? inner.vertical : inner.horizontal) return nullptr;
  for (auto* at = inner.node().Parent(); at; at = at->Parent()) {
    auto* view = at->Get<ScrollView>();
    if (!view || !view->ActiveAndEnabled() || !view->content) continue;
    if (!(upright ? view->vertical : view->horizontal)) continue;
    // A page whose content fits, give or take a unit, is passed over, since it would swallow the
    // gesture without moving.
    auto more = view->content->Size() - (view->viewport ? *view->viewport : view->rect()).Size();
    if ((upright ? more.y : more.x) > 1) return view;
  }
  return nullptr;
}
// How far a content dragged beyond its end gives way.
float Stretched(float beyond, float view) {
  // The give grows ever more slowly and stays below the view's size: 30 units beyond in a view of
  // 100 give about 14.
  return (1 - 1 / (std::abs(beyond) * 0.55f / std::max(1.f, view) + 1)) * view * (beyond < 0 ? -1.f : 1.f);
}
}  // namespace

// Where things are ------------------------------------------------------------------------------

ScrollView::Edges ScrollView::ViewEdges() const {
  auto area = View().Area();
  return {area.Min(), area.Max()};
}
ScrollView::Edges ScrollView::ContentEdges() const {
  auto view = ViewEdges();
  if (!content) return view;
  auto corners = content->Corners();
  auto low = View().node().ToLocal(corners[0]).XY(), high = View().node().ToLocal(corners[2]).XY();
  // Content smaller than the view is widened to its size, shared out by the pivot. With a pivot at
  // the top, a content of 40 in a view of 100 gets all 60 below, so it rests at the top.
  auto missing = (view.high - view.low) - (high - low), pivot = content->Pivot();
  missing = {std::max(0.f, missing.x), std::max(0.f, missing.y)};
  return {low - missing * pivot, high + missing * (Vec2{1, 1} - pivot)};
}
// Zero while the moved content still covers the view. Content from -50 to 250 over a view from 0
// to 100, moved by 80, begins at 30 and gets -30 back.
Vec2 ScrollView::Back(Vec2 moved) const {
  auto inner = ContentEdges();
  auto view = ViewEdges();
  auto back = [](float low, float high, float viewLow, float viewHigh) {
    return low > viewLow + 0.001f ? viewLow - low : high < viewHigh - 0.001f ? viewHigh - high : 0;
  };
  Vec2 way;
  if (movement == ScrollMovement::Free) return way;
  if (horizontal) way.x = back(inner.low.x + moved.x, inner.high.x + moved.x, view.low.x, view.high.x);
  if (vertical) way.y = back(inner.low.y + moved.y, inner.high.y + moved.y, view.low.y, view.high.y);
  return way;
}

Vec2 ScrollView::NormalizedPosition() const {
  auto inner = ContentEdges();
  auto view = ViewEdges();
  auto share = [](float low, float high, float viewLow, float viewHigh) {
    float hidden = (high - low) - (viewHigh - viewLow);
    // With nothing hidden there is no share to divide by, so the answer is just 0 or 1.
    return hidden <= 0.001f ? float(viewLow > low) : (viewLow - low) / hidden;
  };
  return {share(inner.low.x, inner.high.x, view.low.x, view.high.x),
          share(inner.low.y, inner.high.y, view.low.y, view.high.y)};
}
void ScrollView::SetNormalizedPosition(Vec2 share) {
  if (!content) return;
  auto inner = ContentEdges();
  auto view = ViewEdges();
  auto hidden = (inner.high - inner.low) - (view.high - view.low);
  // The inverse of NormalizedPosition: with 200 hidden and the view starting at 0, a share of 0.25
  // puts the content's low edge at -50.
  auto move = view.low - hidden * share - inner.low;
  if (hidden.x <= 0) move.x = 0;
  if (hidden.y <= 0) move.y = 0;
  if (move == Vec2()) return;
  content->SetAnchoredPosition(content->AnchoredPosition() + move);
  velocity_ = {};
}
// Past an end, the next Drift brings the content back unless movement is Free.
void ScrollView::MoveContent(Vec2 position) { if (content) content->SetAnchoredPosition(position); }
void ScrollView::ScrollTo(RectTransform& item, float seconds) {
  if (!content) return;
  auto corners = item.Corners();
  auto low = View().node().ToLocal(corners[0]).XY(), high = View().node().ToLocal(corners[2]).XY();
  auto view = ViewEdges();
  Vec2 move;
  // An item larger than the view shows its upper end here and its left end below, as those are
  // tested first.
  if (vertical) move.y = high.y > view.high.y ? view.high.y - high.y : low.y < view.low.y ? view.low.y - low.y : 0;
  if (horizontal) move.x = low.x < view.low.x ? view.low.x - low.x : high.x > view.high.x ? view.high.x - high.x : 0;
  // Otherwise Drift would go on pushing the content while the tween moves it.
  velocity_ = {};
  if (seconds > 0) Tweens::Anchored(*content, content->AnchoredPosition() + move, seconds);
  else content->SetAnchoredPosition(content->AnchoredPosition() + move);
}

// Moving ----------------------------------------------------------------------------------------

void ScrollView::Awake() {
  if (verticalBar)
    verticalBar->value.Changed().Subscribe(this, [this](float value) {
      // Report sets the bar too; without this check its own value would come back as a wish to
      // scroll.
      if (!fromBar_) SetVerticalPosition(value);
    });
}
void ScrollView::OnBeginDrag(PointerEvent& event) {
  if (event.button != 0 || !content) return;
  auto way = event.position - event.pressPosition;
  // The larger part of the way so far decides the direction. The outer view scrolls that way
  // itself, so it takes the drag and does not pass it on.
  if (auto* outer = Around(*this, std::abs(way.y) > std::abs(way.x))) {
    event.dragged = &outer->node();
    Pointers::Send(outer->node(), &DragHandler::OnBeginDrag, event);
    return;
  }
  dragging_ = true;
  grabbed_ = FromScreen(View().node(), event.position);
  contentStart_ = content->AnchoredPosition();
}
void ScrollView::OnDrag(PointerEvent& event) {
  if (!dragging_ || !content) return;
  auto now = content->AnchoredPosition();
  // Reckoned from the start of the drag, not from the last event, so the give at the ends does not
  // pile up.
  auto to = contentStart_ + FromScreen(View().node(), event.position) - grabbed_;
  if (!horizontal) to.x = now.x;
  if (!vertical) to.y = now.y;
  auto back = Back(to - now);
  // First right back to the end, then out again by the reduced amount if elastic.
  to += back;
  if (movement == ScrollMovement::Elastic) {
    auto size = View().Size();
    if (back.x != 0) to.x -= Stretched(back.x, size.x);
    if (back.y != 0) to.y -= Stretched(back.y, size.y);
  }
  content->SetAnchoredPosition(to);
}
// The velocity stays, and Drift carries on with it.
void ScrollView::OnEndDrag(PointerEvent& event) { if (event.button == 0) dragging_ = false; }
void ScrollView::OnWheel(PointerEvent& event) {
  if (!content) return;
  // The wheel counts as upright: a view that only scrolls sideways uses it only when no view
  // around it can take it.
  if (auto* outer = Around(*this, true)) return outer->OnWheel(event);
  Vec2 move = vertical ? Vec2{0, -event.scroll.y * wheelStep} : Vec2{event.scroll.y * wheelStep, 0};
  velocity_ = {};
  // Stops at the end even when elastic; only Free goes beyond.
  content->SetAnchoredPosition(content->AnchoredPosition() + move + Back(move));
}

void ScrollView::Drift(float seconds) {
  auto at = content->AnchoredPosition(), back = Back({});
  // At rest the position is not written, which leaves it to a running tween.
  if (back == Vec2() && velocity_ == Vec2()) return;
  for (int axis = 0; axis < 2; ++axis) {
    float& speed = On(velocity_, axis);
    if (float away = On(back, axis); movement == ScrollMovement::Elastic && away != 0) {
      On(at, axis) = Settle(On(at, axis), On(at, axis) + away, speed, elasticity, seconds);
      if (std::abs(speed) < 1) speed = 0;
    } else if (inertia) {
      // A power of the elapsed time, so the slowing does not depend on the frame rate: at 0.135, a
      // speed of 1000 is 135 after a second.
      speed *= std::pow(decelerationRate, seconds);
      if (std::abs(speed) < 1) speed = 0;
      On(at, axis) += speed * seconds;
    } else {
      speed = 0;
    }
  }
  if (movement == ScrollMovement::Clamped) at += Back(at - content->AnchoredPosition());
  content->SetAnchoredPosition(at);
}
void ScrollView::LateUpdate() {
  if (!content) return;
  float seconds = Clock::RealDelta();
  // While dragging, the speed is a running mean of the content's own movement, weighted by the
  // frame's length, so one jerky frame does not decide the throw.
  if (!dragging_) Drift(seconds);
  else if (inertia && seconds > 0)
    velocity_ = Lerp(velocity_, (content->AnchoredPosition() - last_) / seconds, std::min(1.f, seconds * 10));
  last_ = content->AnchoredPosition();
  Report();
}
void ScrollView::Report() {
  auto now = ContentEdges();
  // The first call always reports; later ones only when an edge has moved, be it by scrolling or
  // by a change of size.
  if (std::exchange(told_, true) && now.low == reported_.low && now.high == reported_.high) return;
  reported_ = now;
  auto share = NormalizedPosition();
  if (verticalBar) { fromBar_ = true; verticalBar->value.Set(share.y); fromBar_ = false; }
  valueChanged.Fire(share);
}

}  // namespace engine
