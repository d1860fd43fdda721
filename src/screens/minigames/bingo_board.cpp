/*
 * Turns the bits of a board into numbered cells and plays what happens to them. Show rebuilds the
 * cells from the bits and ends the choosing mode; while that mode is on, closed cells can be
 * tapped and pass themselves on through OnItemClick. StempAni and Glow change only what is seen,
 * until the next Show. BingoCapsuleOpenEffect runs on its own and ends when the player closes it.
 */
#include "screens/minigames/bingo_board.hpp"

void EventBingoScrollViewItem::Init(const BingoCell& cell, int) {
  cell_ = cell;
  txtIndex->SetText(cell.number);
  cellObj->SetActive(!cell.open);
  stamp->Show(cell.open);
  efComplete->SetActive(false);
  SetSelectEffect(false);
}
void EventBingoScrollViewItem::SetSelectEffect(bool offered) {
  efSelect->SetActive(offered && !cell_.open);
  btnCell->interactable = offered && !cell_.open;
}
Task<> EventBingoScrollViewItem::PlayStampAni() {
  // Marked open first, so that a later SetSelectEffect no longer offers this cell.
  cell_.open = true;
  cellObj->SetActive(false);
  co_await stamp->Press();
}

void EventBingoScrollView::Show(Bingo::Cells board) {
  std::vector<BingoCell> cells;
  for (int number = 1; number <= Bingo::Numbers; ++number)
    cells.push_back({number, Bingo::Holds(board, Bingo::CellOf(number))});
  SetItemList(cells);
  SetMagicCapsuleSelectMode(false);
}
void EventBingoScrollView::InitFirstItem(EventBingoScrollViewItem& item) {
  // The cell itself is passed on, so its number is read at the time of the tap.
  item.btnCell->clicked.Subscribe(this, [this, &item] { OnItemClick.Fire(&item); });
}
void EventBingoScrollView::SetMagicCapsuleSelectMode(bool on) {
  choosing_ = on;
  for (auto& cell : GetItem()) cell->SetSelectEffect(on);
}
EventBingoScrollViewItem* EventBingoScrollView::GetCell(int number) const {
  auto cell = std::ranges::find(GetItem(), number, [](auto& one) { return one->Number(); });
  return cell == GetItem().end() ? nullptr : cell->get();
}
Task<> EventBingoScrollView::StempAni(List<std::int32_t> numbers) {
  constexpr float Pause = 0.2f;
  for (std::size_t i = 0; i < numbers.size(); ++i) {
    auto* cell = GetCell(numbers[i]);
    if (!cell) continue;
    co_await Seconds(Pause);
    // Only the last stamp is waited for; the others run on while the next pause begins. For 3, 8
    // and 12 they start after 0.2, 0.4 and 0.6 seconds.
    if (i + 1 == numbers.size()) co_await cell->PlayStampAni();
    else cell->Run(cell->PlayStampAni());
  }
}
Task<> EventBingoScrollView::Glow(Bingo::Cells line) {
  constexpr float Pause = 0.2f;
  for (int number = 1; number <= Bingo::Numbers; ++number) {
    // Goes by rising number, so a line of five takes one second.
    if (!Bingo::Holds(line, Bingo::CellOf(number))) continue;
    if (auto* cell = GetCell(number)) cell->efComplete->SetActive(true);
    co_await Seconds(Pause);
  }
}

Task<> BingoCapsuleOpenEffect::Open(List<std::int32_t> numbers, bool magic) {
  constexpr Color Plain{0.5f, 0.7f, 0.83f, 1}, Magic{0.94f, 0.7f, 0.29f, 1};
  node().SetActive(true);
  numbers_.Clear();
  // The player cannot close it before the numbers have been shown.
  btnClose->interactable = false;
  capsule->color = magic ? Magic : Plain;
  capsule->node().SetActive(true);
  Minigames::PlaySound("capsule");
  co_await Tween::PunchPosition(capsule->node(), {12, 0, 0}, 0.8f, 4, 0.2f).Ended();
  capsule->node().SetActive(false);
  Minigames::PlaySound("open");
  for (auto number : numbers) {
    auto& shown = numbers_.Add();
    shown.text = std::to_string(number);
    Tween::PunchScale(shown.node(), {0.4f, 0.4f, 0.4f}, 0.8f, 4, 0.2f);
  }
  // The numbers pop up together without being waited for; this pause is as long as their movement.
  co_await Seconds(0.8f);
  btnClose->interactable = true;
  co_await NextOf(btnClose->clicked);
  node().SetActive(false);
}

static const Registered<EventBingoScrollViewItem> cell("EventBingoScrollViewItem");
static const Registered<EventBingoScrollView> board("EventBingoScrollView");
static const Registered<BingoCapsuleOpenEffect> capsules("BingoCapsuleOpenEffect");
