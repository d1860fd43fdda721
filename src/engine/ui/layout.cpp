/*
 * Gives rectangles their size and place from their content. A change queues the outermost arranged
 * rectangle above it, and the loop's Layout phase settles the queue, widths before heights. Groups
 * ask LayoutPass for the preferred, minimum and flexible sizes of their children, which may be
 * groups themselves, and then hand out the room through Put, which arranges a nested group again
 * when its size changed. The pass writes sizes and anchors directly, and its running flag keeps
 * Changed from queueing what the pass itself alters.
 */
#include "engine/ui/layout.hpp"

#include <algorithm>
#include <numeric>

#include "engine/loop.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/scroll.hpp"

namespace engine {

static const Registered<HorizontalLayout> horizontal("HorizontalLayout");
static const Registered<VerticalLayout> vertical("VerticalLayout");
static const Registered<GridLayout> grid("GridLayout");
static const Registered<FlowLayout> flow("FlowLayout");
static const Registered<ScrollLayout> scroll("ScrollLayout");
static const Registered<ContentFitter> fitter("ContentFitter");
static const Registered<LayoutElement> element("LayoutElement");

namespace {
// Axis 0 is x and width, axis 1 is y and height, throughout this code.
float& On(Vec2& v, int axis) { return axis ? v.y : v.x; }
float On(const Vec2& v, int axis) { return axis ? v.y : v.x; }
// A disabled component counts as absent, so sizes fall back to what they would be without it.
template <class T>
T* Active(const Node& node) {
  auto* found = node.Get<T>();
  return found && found->ActiveAndEnabled() ? found : nullptr;
}
}  // namespace

// Does what is due, from the outermost group inwards: widths first, since the height of texts follows them.
class LayoutPass {
 public:
  // Handles, because a queued rectangle may be destroyed before the pass reaches it.
  static inline std::vector<Handle<RectTransform>> due;
  static inline bool running = false;

  static void Changed(Node& node) {
    auto* rect = node.rect();
    if (!rect || running) return;
    auto* outermost = rect->arranged_ ? rect : nullptr;
    // Climbs until a parent is not arranged. For a text in a row in a column on a plain panel, the
    // column is queued; a node with no arranged parent that is not arranged itself queues nothing.
    for (auto* up = rect->Up(); up && up->arranged_; up = up->Up()) outermost = up;
    if (outermost) Due(*outermost);
  }
  // The flag keeps a rectangle from standing in the queue twice. Unlike Changed this also works
  // during a pass, and Settle then reaches the new entry in the same run.
  static void Due(RectTransform& rect) { if (!std::exchange(rect.due_, true)) due.push_back(&rect); }
  static void Settle() {
    if (due.empty() || running) return;
    running = true;
    // Goes by index, since the vector may grow and move meanwhile. The bound ends a pass in which
    // rectangles keep making each other due.
    for (std::size_t i = 0; i < due.size() && i < 100'000; ++i)  // placing one may make others due
      if (auto* rect = due[i].get()) {
        // Cleared before arranging, so that the rectangle can be queued again by what follows.
        rect->due_ = false;
        if (rect->node().Active())
          Guarded("layout", [&] { Arrange(*rect, 0); Arrange(*rect, 1); });
      }
    // Entries beyond the bound would otherwise keep their flag and could not be queued again.
    for (auto& left : due) if (left) left->due_ = false;
    due.clear();
    running = false;
  }

  static Vec2 Size(const RectTransform& rect) { return rect.OwnSize(); }
  static float Preferred(const RectTransform& rect, int axis) {
    auto* element = Active<LayoutElement>(rect.node());
    if (!element) return OfContent(rect, axis);
    float given = axis ? element->preferredHeight : element->preferredWidth,
          most = axis ? element->maxHeight.Get() : -1;
    // A negative value means not given. A given size wins over the content, even over maxHeight;
    // otherwise content of 300 with a maxHeight of 200 gives 200.
    return given >= 0 ? given : most >= 0 ? std::min(most, OfContent(rect, axis)) : OfContent(rect, axis);
  }
  static float Minimum(const RectTransform& rect, int axis) {
    float preferred = Preferred(rect, axis);
    if (auto* group = Active<LayoutGroup>(rect.node())) {
      // In height only the group's own slack may be given up. If its content prefers 150 but can
      // do with 98, a given height of 200 may shrink by the same 52, to 148.
      float least = group->Minimum(axis);
      // A given height, but for what scrolls in it.
      if (axis) least = std::max(least, preferred - group->Preferred(axis) + least);
      return std::min(preferred, least);
    }
    // A label can be narrowed to its longest word, but its height does not give way.
    auto* label = axis ? nullptr : dynamic_cast<Label*>(rect.shown.graphic);
    return label ? std::min(preferred, label->MinimumWidth()) : preferred;
  }
  static float Flexible(const RectTransform& rect, int axis) {
    auto* element = Active<LayoutElement>(rect.node());
    return !element ? 0 : std::max(0.f, axis ? element->flexibleHeight.Get() : element->flexibleWidth.Get());
  }

  static void SetSize(RectTransform& rect, int axis, float size) {
    // Works on the difference, so it also holds for stretched anchors: in a parent 300 wide a
    // sizeDelta of -20 means 280, and a wish for 250 makes it -50.
    float change = size - On(rect.OwnSize(), axis);
    if (change == 0) return;
    On(rect.sizeDelta_.value, axis) += change;
    rect.Follow();
    rect.Spread();
  }
  // start: from the left or the top
  static void Put(RectTransform& rect, int axis, float start, float size) {
    float old = On(rect.OwnSize(), axis), anchor = axis ? 1 : 0;
    // Both anchors go to the left or the upper edge. From then on sizeDelta is the full size, so
    // it takes the old one before SetSize computes its change.
    if (On(rect.anchorMin_.value, axis) != anchor || On(rect.anchorMax_.value, axis) != anchor) {
      On(rect.anchorMin_.value, axis) = On(rect.anchorMax_.value, axis) = anchor;
      On(rect.sizeDelta_.value, axis) = old;
    }
    SetSize(rect, axis, size);
    rect.Follow();
    float pivot = On(rect.pivot_.value, axis);
    // y grows upwards while start counts down from the top: at start 10 with size 40 and pivot 0.5
    // the node lies 30 below the reference.
    if (axis) rect.node().position.y = rect.reference_.y - start - size * (1 - pivot);
    else rect.node().position.x = rect.reference_.x + start + size * pivot;
    // The children were arranged for the old size, so they have to be done again.
    if (size != old && rect.arranged_) Arrange(rect, axis);
  }

 private:
  static float OfContent(const RectTransform& rect, int axis) {
    if (auto* group = Active<LayoutGroup>(rect.node())) return group->Preferred(axis);
    if (rect.shown.graphic) return On(rect.shown.graphic->PreferredSize(), axis);
    return On(rect.OwnSize(), axis);
  }
  static void Arrange(RectTransform& rect, int axis) {
    // what fits its content must have its size first
    for (std::size_t i = 0; i < rect.node().ChildCount(); ++i)
      if (auto* child = rect.node().ChildAt(i).rect(); child && child->arranged_ && child->node().Active())
        Arrange(*child, axis);
    // Runs after the children, whose sizes it sums up, and before the group, which needs this
    // rectangle's final size to share it out.
    if (auto* fitter = Active<ContentFitter>(rect.node());
        fitter && (axis ? fitter->height : fitter->width) == FitMode::Preferred)
      SetSize(rect, axis, Preferred(rect, axis));
    if (auto* group = Active<LayoutGroup>(rect.node())) group->Arrange(axis);
  }
};

// Hooks Settle into the loop during static initialization; the comma only yields a value for the
// constant.
static const bool added = (Loop::Add(Loop::Phase::Layout, Layout::Settle), true);

void Layout::Changed(Node& node) { LayoutPass::Changed(node); }
void Layout::Due(RectTransform& rect) { LayoutPass::Due(rect); }
void Layout::Settle() { LayoutPass::Settle(); }

void LayoutComponent::OnEnable() {
  // Set first, because Changed looks at it to decide whether this rectangle itself is to be
  // queued.
  rect().arranged_ = true;
  Layout::Changed(node());
}
void LayoutComponent::OnDisable() {
  // The other way round here: Changed must still see the rectangle as arranged. Afterwards the
  // flag is restored if another active layout component on the node needs it.
  Layout::Changed(node());
  rect().arranged_ = false;
  for (auto& other : node().Components())
    if (auto* layout = dynamic_cast<LayoutComponent*>(other.get()); layout && layout->ActiveAndEnabled())
      rect().arranged_ = true;
}

// Groups ----------------------------------------------------------------------------------------

std::vector<RectTransform*> LayoutGroup::Children() const {
  std::vector<RectTransform*> children;
  for (std::size_t i = 0; i < node().ChildCount(); ++i) {
    auto& child = node().ChildAt(i);
    if (!child.rect() || !child.Active()) continue;
    auto* element = child.Get<LayoutElement>();              // which is not awake yet while its object is being shown
    if (element && element->Enabled() && element->ignoreLayout) continue;
    children.push_back(child.rect());
  }
  return children;
}
Vec2 LayoutGroup::OwnSize() const { return LayoutPass::Size(rect()); }
float LayoutGroup::Start(int axis, float used) const {
  // Alignment counts as 0, 1 or 2 halves of the free room: 200 less an inset of 20 and 100 used
  // leaves 80, so the middle starts 40 after the padding. If the content is too large, free is
  // negative and it hangs over.
  float free = On(OwnSize(), axis) - Inset(axis) - used;
  return (axis ? padding->top : padding->left) + free * float(axis ? int(alignY.Get()) : int(align.Get())) / 2;
}

template <class Measure>
float LineLayout::Sum(int axis, const Measure& measure) const {
  // Along the line sizes add up with the gaps between them; across it the largest counts. Three
  // children of 50 with spacing 10 and an inset of 20 need 190. Where the group does not control
  // sizes, the present ones count.
  bool control = axis ? controlHeight : controlWidth;
  float sum = 0, most = 0;
  int count = 0;
  for (auto* child : Children()) {
    float size = control ? measure(*child, axis) : On(LayoutPass::Size(*child), axis);
    sum += size;
    most = std::max(most, size);
    ++count;
  }
  return Inset(axis) + (axis != along_ ? most : sum + spacing * float(std::max(0, count - 1)));
}
float LineLayout::Preferred(int axis) const { return Sum(axis, LayoutPass::Preferred); }
float LineLayout::Minimum(int axis) const { return Sum(axis, LayoutPass::Minimum); }
void LineLayout::Arrange(int axis) {
  auto children = Children();
  // Also needed for size() - 1 below, which would wrap round for no children.
  if (children.empty()) return;
  if (reverse) std::reverse(children.begin(), children.end());
  bool control = axis ? controlHeight : controlWidth, expand = axis ? expandHeight : expandWidth;
  float room = On(OwnSize(), axis) - Inset(axis);

  // Across the line each child stands alone: it fills the room if it expands or is flexible, and
  // otherwise takes its preferred size, limited to the room.
  if (axis != along_) {
    for (auto* child : children) {
      float size = On(LayoutPass::Size(*child), axis);
      if (control)
        size = expand || LayoutPass::Flexible(*child, axis) > 0 ? room
                                                                : std::min(room, LayoutPass::Preferred(*child, axis));
      LayoutPass::Put(*child, axis, Start(axis, size), size);
    }
    return;
  }
  std::vector<float> sizes, shares;
  float used = spacing * float(children.size() - 1), flexible = 0;
  for (auto* child : children) {
    sizes.push_back(control ? LayoutPass::Preferred(*child, axis) : On(LayoutPass::Size(*child), axis));
    // With expand each child has a share of at least 1, and a larger flexible value still counts
    // for more.
    shares.push_back(std::max(LayoutPass::Flexible(*child, axis), expand ? 1.f : 0.f));
    used += sizes.back();
    flexible += shares.back();
  }
  if (control && used > room + 0.01f) {            // all give way in proportion to what they can
    std::vector<float> slack;
    for (std::size_t i = 0; i < children.size(); ++i)
      slack.push_back(std::max(0.f, sizes[i] - LayoutPass::Minimum(*children[i], axis)));
    float all = std::accumulate(slack.begin(), slack.end(), 0.f),
          part = all > 0 ? std::min(1.f, (used - room) / all) : 0;
    for (std::size_t i = 0; i < children.size(); ++i) sizes[i] -= slack[i] * part;
    used -= all * part;
  }
  // Spare room is split by shares: 40 over shares of 1 and 3 gives 10 and 30.
  float extra = flexible > 0 ? std::max(0.f, room - used) : 0;
  float at = Start(axis, used + extra);
  for (std::size_t i = 0; i < children.size(); ++i) {
    float grown = flexible > 0 ? extra * shares[i] / flexible : 0;
    // A child whose size is not controlled keeps it and is aligned within its grown slot.
    float slot = sizes[i] + grown, size = control ? slot : sizes[i];
    LayoutPass::Put(*children[i], axis,
                    at + (slot - size) * float(axis ? int(alignY.Get()) : int(align.Get())) / 2, size);
    at += slot + spacing;
  }
}

int GridLayout::Columns(std::size_t count) const {
  if (columns > 0) return columns;
  // Rounds up, so 7 children in 3 rows need 3 columns.
  if (rows > 0) return std::max(1, int((count + std::size_t(rows) - 1) / std::size_t(rows)));
  // One spacing is added because the last column has none after it: 320 with cells of 100 and gaps
  // of 10 gives 330 / 110 = 3. The small extra forgives rounding, and at least one column remains.
  float room = OwnSize().x - Inset(0) + spacing->x + 0.001f;
  return std::max(1, int(room / std::max(1.f, cellSize->x + spacing->x)));
}
float GridLayout::Preferred(int axis) const {
  auto count = Children().size();
  int wide = Columns(count),
      lines = axis ? int((count + std::size_t(wide) - 1) / std::size_t(wide)) : std::min(wide, int(count));
  return Inset(axis) + float(lines) * On(cellSize, axis) + float(std::max(0, lines - 1)) * On(spacing, axis);
}
void GridLayout::Arrange(int axis) {
  auto children = Children();
  int wide = Columns(children.size());
  float start = Start(axis, Preferred(axis) - Inset(axis));
  for (std::size_t i = 0; i < children.size(); ++i) {
    int column = int(i) % wide, line = int(i) / wide;
    if (rows > 0) { column = int(i) / rows; line = int(i) % rows; }
    LayoutPass::Put(*children[i], axis,
                    start + float(axis ? line : column) * (On(cellSize, axis) + On(spacing, axis)),
                    On(cellSize, axis));
  }
}

// The width is limited to the room, so that a long text wraps and does not run out of the group.
Vec2 FlowLayout::SizeOf(const RectTransform& child) const {
  if (!control) return LayoutPass::Size(child);
  return {std::min(LayoutPass::Preferred(child, 0), OwnSize().x - Inset(0)), LayoutPass::Preferred(child, 1)};
}
// Breaks children into lines and returns their height. With place false nothing is recorded in
// started, so finish moves nothing and the same walk serves for measuring.
float FlowLayout::Lines(bool place) const {
  float room = OwnSize().x - Inset(0), x = 0, y = 0, line = 0;
  std::vector<std::pair<RectTransform*, float>> started;  // the line's children and where each begins
  auto finish = [&] {
    // x already includes the gap after the last child, which is taken off again.
    float free = (room - (x - spacing->x)) * float(align.Get()) / 2;
    for (auto& [child, at] : started) {
      auto size = SizeOf(*child);
      LayoutPass::Put(*child, 0, padding->left + free + at, size.x);
      bool grows = control && LayoutPass::Flexible(*child, 1) > 0;  // to the height of its line
      LayoutPass::Put(*child, 1, padding->top + y, grows ? line : size.y);
    }
    started.clear();
  };
  for (auto* child : Children()) {
    auto size = SizeOf(*child);
    // The first child of a line stays however wide it is, so no line is empty. In a room of 100
    // with gaps of 10, widths of 40 and 40 bring x to 100 and a third of 30 starts a new line.
    if (x > 0 && (x + size.x > room + 0.001f || (evenLines && size.y != line))) {
      finish();
      x = 0;
      y += line + spacing->y;
      line = 0;
    }
    if (place) started.emplace_back(child, x);
    x += size.x + spacing->x;
    line = std::max(line, size.y);
  }
  finish();
  return y + line;
}
float FlowLayout::Preferred(int axis) const {
  // The height depends on the present width, which is why the width pass has to come first.
  if (axis) return Inset(1) + Lines(false);
  float sum = 0;
  for (auto* child : Children())
    sum += (control ? LayoutPass::Preferred(*child, 0) : LayoutPass::Size(*child).x) + spacing->x;
  return Inset(0) + std::max(0.f, sum - spacing->x);
}
// In width the widest child is enough, as the others can move to further lines.
float FlowLayout::Minimum(int axis) const {
  if (axis) return Preferred(1);
  float most = 0;
  for (auto* child : Children())
    most = std::max(most, control ? LayoutPass::Minimum(*child, 0) : LayoutPass::Size(*child).x);
  return Inset(0) + most;
}
void FlowLayout::Arrange(int axis) {
  // Places both axes in the height pass, since the line breaks and each line's height are known
  // only then.
  if (axis) Lines(true);
  else if (control)                                // texts need their width before they know their height
    for (auto* child : Children()) LayoutPass::Put(*child, 0, padding->left, SizeOf(*child).x);
}

float ScrollLayout::Preferred(int axis) const {
  float most = 0;
  for (auto* child : Children()) most = std::max(most, LayoutPass::Preferred(*child, axis));
  return Inset(axis) + most;
}
float ScrollLayout::Minimum(int axis) const {
  constexpr float Least = 48;
  auto* view = node().Get<ScrollView>();
  bool scrolls = view && (axis ? view->vertical : view->horizontal);
  // What scrolls can shrink to 48, or to its content if that is smaller.
  if (scrolls) return std::min(Least, Preferred(axis));
  float most = 0;                                  // across, cells may break into more lines
  for (auto* child : Children()) most = std::max(most, LayoutPass::Minimum(*child, axis));
  return Inset(axis) + most;
}
void ScrollLayout::Arrange(int axis) {             // across its way the content follows the view by its anchors
  for (auto* child : Children()) {
    // Different anchors mean that the child is stretched on this axis and follows the view by
    // itself.
    if (On(child->AnchorMin(), axis) != On(child->AnchorMax(), axis)) continue;
    // The content is at least as large as the view: in a view of 400, content of 250 becomes 400
    // and content of 900 stays 900. Put is not used, so no start position is assigned here.
    float size = std::max(On(OwnSize(), axis), LayoutPass::Preferred(*child, axis));
    if (size == On(LayoutPass::Size(*child), axis)) continue;
    LayoutPass::SetSize(*child, axis, size);
    if (auto* group = Active<LayoutGroup>(child->node())) group->Arrange(axis);  // it had to do with the old room
  }
}

}  // namespace engine
