/*
 * Keeps a widget's rectangle in step with the one above it. The node's position includes
 * `reference_`, the place of the anchors seen from the parent's pivot; Follow works that place out
 * anew and moves the node by the difference, and Spread does the same for the rectangles below.
 * The setters of anchors, pivot and size end in Changed, which does both and tells the layouts.
 * Size settles pending layouts first, while OwnSize doesn't.
 */
#include "engine/ui/rect_transform.hpp"

#include <nlohmann/json.hpp>

#include "engine/ui/layout.hpp"

namespace engine {

// Here, so that it is compiled once and not in every screen.
RectTransform::RectTransform() = default;

static const Registered<RectTransform> registered("RectTransform");

RectTransform::~RectTransform() { if (node().rect_ == this) node().rect_ = nullptr; }

bool RectTransform::PlacedFor::Read(const Json& json, LinkMap&) { return ReadValue(json, value); }
void RectTransform::PlacedFor::Write(Json& json, LinkMap&) const {
  if (value != Vec2()) WriteValue(json, value);
}

RectTransform* RectTransform::Up() const {
  for (auto* above = node().Parent(); above; above = above->Parent())
    if (above->rect()) return above->rect();
  return nullptr;
}
// Stretched between anchors 0 and 1 in a parent 400 wide, a size delta of -20 gives 380. An axis
// with equal anchors has a share of 0 and keeps its delta.
Vec2 RectTransform::OwnSize() const {
  if (anchorMin_.value == anchorMax_.value) return sizeDelta_;
  auto* up = Up();
  return sizeDelta_.value + (up ? (anchorMax_.value - anchorMin_.value) * up->OwnSize() : Vec2());
}
Vec2 RectTransform::Reference() const {
  auto* up = Up();
  if (!up) return {};
  // Anchors at 1 in a parent 400 wide with its pivot at 0.5 give a share of 0.5, so the reference
  // is 200.
  auto share = anchorMin_.value + (anchorMax_.value - anchorMin_.value) * pivot_.value - up->pivot_.value;
  return share == Vec2() ? Vec2() : up->OwnSize() * share;
}
Vec2 RectTransform::Size() const { Layout::Settle(); return OwnSize(); }
Rect RectTransform::Area() const {
  auto size = Size(), low = -(size * pivot_);
  return {low.x, low.y, size.x, size.y};
}
std::array<Vec3, 4> RectTransform::Corners() const {
  auto area = Area();
  auto low = area.Min(), high = area.Max();
  return {node().ToWorld({low.x, low.y, 0}), node().ToWorld({low.x, high.y, 0}),
          node().ToWorld({high.x, high.y, 0}), node().ToWorld({high.x, low.y, 0})};
}

// Changes ---------------------------------------------------------------------------------------

void RectTransform::Follow() {
  auto now = Reference();
  if (now == reference_) return;
  node().position += Vec3{now.x - reference_.x, now.y - reference_.y, 0};
  reference_ = now;
}
namespace {
template <class F>
void EachBelow(const Node& node, const F& visit) {  // the next rectangles, through plain objects
  for (std::size_t i = 0; i < node.ChildCount(); ++i) {
    auto& child = node.ChildAt(i);
    if (child.rect()) visit(*child.rect());
    else EachBelow(child, visit);
  }
}
}  // namespace
void RectTransform::Spread() {
  EachBelow(node(), [](RectTransform& child) {
    child.Follow();
    // Its size doesn't depend on the parent's, so nothing below it moves and the walk can end
    // here.
    if (child.anchorMin_.value == child.anchorMax_.value) return;
    child.Spread();
    if (child.arranged_) Layout::Due(child);
  });
}
void RectTransform::Changed() {
  Follow();
  Spread();
  Layout::Changed(node());
}
void RectTransform::SetAnchors(Vec2 min, Vec2 max) {
  if (min == anchorMin_.value && max == anchorMax_.value) return;
  Follow();
  anchorMin_ = min;
  anchorMax_ = max;
  Changed();
}
void RectTransform::SetPivot(Vec2 pivot) {
  if (pivot == pivot_.value) return;
  Follow();
  pivot_ = pivot;
  Changed();
}
void RectTransform::SetSizeDelta(Vec2 size) {
  if (size == sizeDelta_.value) return;
  sizeDelta_ = size;
  Changed();
}
// For the widget of 380 in OwnSize's example, asking for 300 gives a delta of -20 + 300 - 380 =
// -100, and 400 - 100 is 300.
void RectTransform::SetSize(Vec2 size) { SetSizeDelta(sizeDelta_.value + size - OwnSize()); }
void RectTransform::SetAnchoredPosition(Vec2 position) {
  Follow();
  node().position.x = position.x + reference_.x;
  node().position.y = position.y + reference_.y;
}

Vec2 RectTransform::OffsetMin() const { return AnchoredPosition() - sizeDelta_.value * pivot_; }
Vec2 RectTransform::OffsetMax() const { return AnchoredPosition() + sizeDelta_.value * (Vec2{1, 1} - pivot_); }
// The opposite corner stays. With size 100, pivot 0.5 and position 0, moving the lower edge from
// -50 to -70 grows it by 20: the position goes to -10 and the size to 120, so the upper edge is
// still at 50.
void RectTransform::SetOffsetMin(Vec2 offset) {
  auto grown = OffsetMin() - offset;
  SetAnchoredPosition(AnchoredPosition() - grown * (Vec2{1, 1} - pivot_));
  SetSizeDelta(sizeDelta_.value + grown);
}
void RectTransform::SetOffsetMax(Vec2 offset) {
  auto grown = offset - OffsetMax();
  SetAnchoredPosition(AnchoredPosition() + grown * pivot_);
  SetSizeDelta(sizeDelta_.value + grown);
}

RectTransform& RectTransform::Stretch(float left, float bottom, float right, float top) {
  SetAnchors({0, 0}, {1, 1});
  SetOffsetMin({left, bottom});
  SetOffsetMax({-right, -top});
  return *this;
}
RectTransform& RectTransform::Place(Vec2 anchor, Vec2 position, Vec2 size) {
  SetPivot(anchor);
  SetAnchors(anchor, anchor);
  SetSizeDelta(size);
  SetAnchoredPosition(position);
  return *this;
}

// The tree --------------------------------------------------------------------------------------

void RectTransform::OnEnable() {
  above_ = Up();
  Follow();
  Layout::Changed(node());
}
void RectTransform::OnDisable() { Layout::Changed(node()); }
void RectTransform::OnMoved(bool keepWorld) {
  // With the world place kept, only the reference is taken over; Follow then finds no difference
  // and leaves the node where it is.
  if (keepWorld) reference_ = Reference();
  auto* before = above_.get();
  // The former parent lost a member and has to lay out the rest again.
  if (above_ = Up(); before && above_.get() != before) Layout::Changed(before->node());
  Changed();
}

}  // namespace engine
