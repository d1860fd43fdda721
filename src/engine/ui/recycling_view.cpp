/*
 * Shows a long list with no more cells than cover the view and one line beyond, and gives them
 * other items as the content scrolls. Initialise prepares the content and starts Build, which a
 * frame later takes the source, makes the cells and subscribes Move to scrolling. Move finds the
 * first line in view and Bind gives each cell its item, passing over those that `bound_` shows to
 * have it already. The source is kept by pointer and must outlive its use here.
 */
#include <algorithm>
#include <cmath>

#include "engine/ui/layout.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/scroll.hpp"

namespace engine {

// Here, so that it is compiled once and not in every screen.
RecyclingView::RecyclingView() = default;

static const Registered<RecyclingView> recyclingView("RecyclingView");

void RecyclingView::Initialise(Source& source, std::function<void()> done) {
  if (!content || !cell) throw Absent();
  bool upright = direction == Vertical;
  vertical = upright;
  horizontal = !upright;
  // With anchors and pivot at the start of the list, the content grows away from there, and it
  // stretches across the view.
  content->SetAnchors(upright ? Vec2{0, 1} : Vec2{0, 0}, upright ? Vec2{1, 1} : Vec2{0, 1});
  content->SetPivot({0, 1});
  content->SetAnchoredPosition({});
  StopMovement();
  moving_.End();                                     // the source may hold less by now
  RunWhileActive(Build(source, std::move(done)));
}
Task<> RecyclingView::Build(Source& source, std::function<void()> done) {
  co_await NextFrame();
  source_ = &source;
  MakeCells();
  moving_.End();
  moving_ = valueChanged.Subscribe(this, [this](Vec2) { Move({}); });
  if (done) done();
}

// One that follows its parent's height has none of its own here: it is as high as what stands in it.
static Vec2 SizeOf(const Node& cell) {
  auto* rect = cell.rect();
  if (!rect) return {100, 100};
  auto size = rect->Size();
  if (rect->AnchorMin().y == rect->AnchorMax().y) return size;
  auto* told = cell.Get<LayoutElement>();
  if (told && told->preferredWidth >= 0) size.x = told->preferredWidth;
  if (told && told->preferredHeight >= 0) size.y = told->preferredHeight;
  else if (auto* group = cell.Get<LayoutGroup>()) size.y = group->Preferred(1);
  return size;
}

namespace {
// How cells fill a view: one that stands in no grid is as wide as the view.
struct Fit {
  Vec2 cell;
  int across = 1, lines = 0;                         // cells in a line; lines that cover the view
};
// Take a grid in a view 400 wide and 300 high, with cells of 90, gaps of 10, no padding and no set
// segments. The pitch is 100, and (400 + 10) / 100 gives 4 across, as the last cell needs no gap
// after it. Three lines cover the height; one more is added because a view scrolled by half a line
// shows parts of four.
Fit FitInto(Vec2 view, Vec2 cell, const RecyclingView& list) {
  bool upright = list.direction == RecyclingView::Vertical, grid = list.grid;
  Vec2 room = view - Vec2{list.padding->left + list.padding->right, list.padding->top + list.padding->bottom},
       gap = grid ? list.gridSpacing.value : Vec2{list.spacing, list.spacing};
  if (!grid) (upright ? cell.x : cell.y) = std::max(1.f, upright ? room.x : room.y);
  auto pitch = cell + gap;
  float fits = upright ? (room.x + gap.x) / pitch.x : (room.y + gap.y) / pitch.y;
  float step = std::max(1.f, upright ? pitch.y : pitch.x);
  return {cell, !grid ? 1 : list.segments > 0 ? int(list.segments) : std::max(1, int(fits)),
          int(std::ceil((upright ? view.y : view.x) / step)) + 1};
}
}  // namespace

void RecyclingView::MakeCells() {
  for (auto& old : cells_) if (old) old->DestroyNow();
  cells_.clear();
  if (cell->Active() || cellSize_ == Vec2()) cellSize_ = SizeOf(*cell);  // layouts pass over what is hidden
  cell->SetActive(false);
  count_ = std::max(0, source_->GetItemCount());
  auto fit = FitInto(View().Size(), cellSize_, *this);
  cellSize_ = fit.cell;
  across_ = fit.across;
  int all = (count_ + across_ - 1) / across_;
  lines_ = std::min(all, fit.lines);
  float step = std::max(1.f, direction == Vertical ? Pitch().y : Pitch().x);
  // The last line has no gap after it: 3 lines with a step of 100 and cells of 90 take 290.
  float inner = std::max(0.f, float(all) * step - (step - (direction == Vertical ? cellSize_.y : cellSize_.x)));
  if (direction == Vertical) content->SetSizeDelta({0, padding->top + padding->bottom + inner});
  else content->SetSizeDelta({padding->left + padding->right + inner, 0});

  for (int i = 0; i < lines_ * across_; ++i) {
    auto& made = cell->Copy(&content->node());
    auto& rect = made.GetOrAdd<RectTransform>();
    rect.SetPivot({0, 1});
    rect.SetAnchors({0, 1}, {0, 1});
    rect.SetSizeDelta(cellSize_);
    cells_.push_back(&made);
    made.SetActive(true);
    source_->CreatePoolItem(made);
  }
  // No item has the index -1, so the Move below binds every cell.
  bound_.assign(cells_.size(), -1);
  source_->GetItems(cells_);
  Move({});
}

Vec2 RecyclingView::PlaceOf(int index) const {
  int along = index / across_, across = index % across_;
  auto pitch = Pitch();
  return {padding->left + float(direction == Vertical ? across : along) * pitch.x,
          -(padding->top + float(direction == Vertical ? along : across) * pitch.y)};
}
void RecyclingView::Move(Vec2) {
  if (!source_ || !content || lines_ == 0) return;
  auto at = content->AnchoredPosition();
  float scrolled = direction == Vertical ? at.y - padding->top : -at.x - padding->left;
  float step = std::max(1.f, direction == Vertical ? Pitch().y : Pitch().x);
  int all = (count_ + across_ - 1) / across_;
  auto fit = FitInto(View().Size(), cellSize_, *this);
  // A view that shrinks along the list keeps its spare lines; a need for more lines, another cell
  // size or another number across makes new cells.
  if (fit.cell != cellSize_ || fit.across != across_ || std::min(all, fit.lines) > lines_)
    return MakeCells();                              // the view has another size by now
  // Scrolled past either end, the first or last lines stay bound: with 10 lines in all and 4 made,
  // `first` goes from 0 to 6.
  int first = std::clamp(int(std::floor(scrolled / step)), 0, all - lines_);
  for (int line = first; line < first + lines_; ++line) Bind(line);
}
void RecyclingView::Bind(int line) {
  for (int across = 0; across < across_; ++across) {
    auto slot = std::size_t(line % lines_ * across_ + across);  // a line keeps its cells while it is in view
    int index = line * across_ + across;
    if (slot >= cells_.size() || !cells_[slot] || bound_[slot] == index) continue;
    bound_[slot] = index;
    auto& node = *cells_[slot];
    // The last line may have more places than there are items; its spare cells are hidden.
    if (node.ActiveSelf() != (index < count_)) node.SetActive(index < count_);
    node.rect()->SetAnchoredPosition(PlaceOf(index));
    if (index < count_) Guarded("list cell", [&] { source_->SetItem(node, index); });
  }
}
void RecyclingView::Refresh() {                      // there may be more of them by now, or fewer
  if (!source_) return;
  int before = (count_ + across_ - 1) / across_;
  count_ = std::max(0, source_->GetItemCount());
  int all = (count_ + across_ - 1) / across_;
  // A list that was short may now need more lines than were made; Move notices that and calls
  // MakeCells.
  if (!lines_ || all < lines_) return MakeCells();   // else the cells stay: a finger may lie on one
  auto pitch = Pitch() * float(all - before);
  content->SetSizeDelta(content->SizeDelta() + (direction == Vertical ? Vec2{0, pitch.y} : Vec2{pitch.x, 0}));
  // The same index may stand for other data now, so every cell is filled again.
  bound_.assign(bound_.size(), -1);
  Move({});
}
void RecyclingView::ShowItem(int index) {
  auto place = PlaceOf(std::clamp(index, 0, std::max(0, count_ - 1)));
  StopMovement();
  auto limit = content->Size() - View().Size();
  // Takes the padding off again, so that it shows before the line, and stops where the content
  // ends: 1000 high in a view of 300 scrolls 700 at most.
  if (direction == Vertical)
    content->SetAnchoredPosition({0, Clamp(-place.y - padding->top, 0, std::max(0.f, limit.y))});
  else content->SetAnchoredPosition({-Clamp(place.x - padding->left, 0, std::max(0.f, limit.x)), 0});
  Move({});
}

}  // namespace engine
