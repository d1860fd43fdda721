/*
 * Keeps a scroll view on whole pages: each active child of the content is a page, and the content
 * is shifted until one of them stands in the place of the first. Init starts a coroutine that
 * measures the pages, and Update glides only after that. A drag stops the glide, and its end sets
 * a new goal, which Update approaches and reports through focused.
 */
#include <algorithm>

#include "engine/ui/scroll.hpp"

namespace engine {

static const Registered<PageSnapper> pageSnapper("PageSnapper");

// A hidden child, as the original of a list, is no page.
static std::vector<Node*> PagesOf(ScrollView& view) {
  std::vector<Node*> pages;
  auto& content = view.content->node();
  for (std::size_t i = 0; i < content.ChildCount(); ++i)
    if (content.ChildAt(i).ActiveSelf()) pages.push_back(&content.ChildAt(i));
  return pages;
}

void PageSnapper::Init(int page) {
  ready_ = false;
  view_ = node().Get<ScrollView>();
  if (page != currentPage) currentPage.Set(page);
  RunWhileActive(SetUp(page));
}
Task<> PageSnapper::SetUp(int page) {
  // Layout groups settle at the end of the frame, so before that the pages have no final places to
  // measure.
  co_await EndOfFrame();
  Measure();
  SetPage(page);
  co_await NextFrame();
  // The content already stands on its goal; gliding_ lets Update find that out and fire focused
  // for the starting page.
  gliding_ = ready_ = true;
}
void PageSnapper::Measure() {
  if (!view_ || !view_->content) return;
  auto pages = PagesOf(*view_);
  if (pages.empty()) return;
  longestSwipe_ = std::floor(view_->rect().Width());
  positions_.clear();
  pageCount.Set(int(pages.size()));
  // The shift that brings a page to the place of the first: pages at 0, 300 and 600 give 0, -300
  // and -600.
  for (auto* page : pages) positions_.push_back(pages[0]->position.x - page->position.x);
}

void PageSnapper::SetPage(int page) {
  if (positions_.empty() || !view_) return;
  page = std::clamp(page, 0, int(positions_.size()) - 1);
  goal_ = {positions_[std::size_t(page)], 0};
  view_->content->SetAnchoredPosition(goal_);
  currentPage.Set(page);
}
void PageSnapper::LerpToPage(int page) {
  if (positions_.empty()) return;
  page = std::clamp(page, 0, int(positions_.size()) - 1);
  goal_ = {positions_[std::size_t(page)], 0};
  gliding_ = true;
  currentPage.Set(page);
}
int PageSnapper::GetNearestPage() const {
  if (positions_.empty() || !view_) return 0;
  float at = view_->content->AnchoredPosition().x;
  auto nearer = [at](float a, float b) { return std::abs(at - a) < std::abs(at - b); };
  return int(std::min_element(positions_.begin(), positions_.end(), nearer) - positions_.begin());
}

void PageSnapper::Update() {
  if (!ready_ || !gliding_ || !view_ || !view_->content) return;
  auto& content = *view_->content;
  // Goes a share of what is left: a rate of 10 and a Delta of 0.02 make 20%. As that alone never
  // quite arrives, it lands once less than one unit is left.
  auto at = Lerp(content.AnchoredPosition(), goal_, Clamp01(decelerationRate * Clock::Delta()));
  auto left = goal_ - at;
  bool there = left.x * left.x + left.y * left.y < 1;
  content.SetAnchoredPosition(there ? goal_ : at);
  if (!there) return;
  gliding_ = false;
  view_->StopMovement();
  if (auto pages = PagesOf(*view_); std::size_t(currentPage) < pages.size())
    focused.Fire(pages[std::size_t(currentPage)]);
}

void PageSnapper::OnBeginDrag(PointerEvent&) {
  if (dragLock) return;
  detached.Fire();
  dragable.Set(false);
}
void PageSnapper::OnDrag(PointerEvent&) {  // which doesn't come where a list around the pages takes the drag
  if (dragLock || dragable || !view_) return;
  gliding_ = false;
  dragable.Set(true);
  dragTime_ = Clock::Real();
  dragStart_ = view_->content->AnchoredPosition();
}
void PageSnapper::OnEndDrag(PointerEvent&) {
  if (dragLock || !view_) return;
  // Positive when the content went left: from -300 to -380 gives 80, and a swipe then leads to the
  // next page.
  float way = dragStart_.x - view_->content->AnchoredPosition().x, length = std::abs(way);
  bool swiped = Clock::Real() - dragTime_ < fastSwipeThresholdTime &&
                length > float(fastSwipeThresholdDistance) && length < longestSwipe_;
  if (!swiped) LerpToPage(GetNearestPage());
  else way > 0 ? NextItem() : PrevItem();
  dragable.Set(false);
}

}  // namespace engine
