/*
 * Brings a row of hidden cells into view. AddHiddenCell prepares them; ShowRewardRow gathers them
 * once, flies the first ones in from a common point and then reveals the rest in place, scrolling
 * along.
 */
#include "ui/rewards/reward_show.hpp"

Node& AddHiddenCell(const Node& original, Node& row, bool active) {
  auto& cell = original.Copy(&row);
  cell.SetActive(active);
  // Transparent rather than inactive, so that a cell of the first view already takes its room and
  // has a home to fly to.
  cell.GetOrAdd<CanvasGroup>().alpha = 0;
  return cell;
}

static void ShowEffect(Node& cell) {
  if (auto* holder = cell.Get<ArgGameObject>(); holder && holder->arg) holder->arg->SetActive(true);
}

Task<> ShowRewardRow(Handle<Node> row, Handle<Node> from, Handle<ScrollView> view, int flying, bool effectFirst,
                     RowPace pace) {
  co_await Seconds(pace.start);
  std::vector<Handle<Node>> cells;
  for (std::size_t i = 0; i < row->ChildCount(); ++i) if (row->ChildAt(i).rect()) cells.push_back(&row->ChildAt(i));
  view->SetHorizontalPosition(0);
  auto fit = [view] {  // what flies in comes from beyond the edges, which only cut a row that is too long
    auto* edges = view->node().Get<RectMask>();
    if (!edges || !view->content) return;
    auto more = view->content->Size() - view->rect().Size();
    edges->SetEnabled(more.x > 1 || more.y > 1);
  };
  fit();

  // A picture that arrives meanwhile would have the row placed anew, and what flies would jump home and back.
  auto place = [row](bool now) { if (auto* group = row->Get<LayoutGroup>()) group->SetEnabled(now); };
  place(false);
  int flown = 0;
  for (; flown < std::min(flying, int(cells.size())); ++flown) {
    auto& cell = cells[std::size_t(flown)];
    if (!cell) continue;
    auto home = cell->WorldPosition();
    cell->SetWorldPosition(from->WorldPosition());
    Tweens::FadeIn(*cell, pace.fade).SetEase(Ease::OutQuart);
    Tween::MoveWorld(*cell, home, pace.fade).SetEase(Ease::OutCirc);
    if (effectFirst) ShowEffect(*cell);
    co_await Seconds(pace.step);
    if (cell && !effectFirst) ShowEffect(*cell);
  }
  // Waits until the last flight has landed, as the layout would otherwise pull that cell out of
  // its path.
  Tween::Wait(*row, pace.fade).OnComplete([place] { place(true); });
  int left = int(cells.size()) - flown;
  if (left <= 0) co_return;

  co_await Seconds(pace.fade);
  for (int i = 0; i < left; ++i) {
    // Shares out pace.rest, but never below 0.1: with 0.3, two cells are 0.15 apart, ten are 0.1
    // apart and take 0.9 in all.
    if (i > 0) co_await Seconds(std::max(0.1f, pace.rest / float(left)));
    auto& cell = cells[std::size_t(flown + i)];
    if (!cell) continue;
    cell->SetActive(true);
    Tweens::Fade(cell->GetOrAdd<CanvasGroup>(), 1, pace.fade).SetEase(Ease::InOutCubic);
    fit();
    view->SetNormalizedPosition({1, 0});
    ShowEffect(*cell);
  }
}
