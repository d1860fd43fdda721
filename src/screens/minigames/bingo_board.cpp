#include "screens/minigames/bingo_board.hpp"

void BingoCellItem::Init(const BingoCell& cell, int) {
  cell_ = cell;
  txtIndex->SetText(cell.number);
  cellObj->SetActive(!cell.open);
  stamp->Show(cell.open);
  efComplete->SetActive(false);
  OfferChoice(false);
}
void BingoCellItem::OfferChoice(bool offered) {
  efSelect->SetActive(offered && !cell_.open);
  btnCell->interactable = offered && !cell_.open;
}
Task<> BingoCellItem::Press() {
  cell_.open = true;
  cellObj->SetActive(false);
  co_await stamp->Press();
}

void BingoBoard::Show(Bingo::Cells board) {
  std::vector<BingoCell> cells;
  for (int number = 1; number <= Bingo::Numbers; ++number) cells.push_back({number, Bingo::Holds(board, Bingo::CellOf(number))});
  SetItemList(cells);
  SetMagicCapsuleSelectMode(false);
}
void BingoBoard::InitFirstItem(BingoCellItem& item) { item.btnCell->clicked.Subscribe(this, [this, &item] { OnItemClick.Fire(&item); }); }
void BingoBoard::SetMagicCapsuleSelectMode(bool on) {
  choosing_ = on;
  for (auto& cell : GetItem()) cell->OfferChoice(on);
}
BingoCellItem* BingoBoard::CellOf(int number) const {
  auto cell = std::ranges::find(GetItem(), number, [](auto& one) { return one->Number(); });
  return cell == GetItem().end() ? nullptr : cell->get();
}
Task<> BingoBoard::StampAll(List<std::int32_t> numbers) {
  constexpr float Pause = 0.2f;
  for (std::size_t i = 0; i < numbers.size(); ++i) {
    auto* cell = CellOf(numbers[i]);
    if (!cell) continue;
    co_await Seconds(Pause);
    if (i + 1 == numbers.size()) co_await cell->Press();
    else cell->Run(cell->Press());
  }
}
Task<> BingoBoard::Glow(Bingo::Cells line) {
  constexpr float Pause = 0.2f;
  for (int number = 1; number <= Bingo::Numbers; ++number) {
    if (!Bingo::Holds(line, Bingo::CellOf(number))) continue;
    if (auto* cell = CellOf(number)) cell->efComplete->SetActive(true);
    co_await Seconds(Pause);
  }
}

Task<> BingoCapsules::Open(List<std::int32_t> numbers, bool magic) {
  constexpr Color Plain{0.5f, 0.7f, 0.83f, 1}, Magic{0.94f, 0.7f, 0.29f, 1};
  node().SetActive(true);
  numbers_.Clear();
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
  co_await Seconds(0.8f);
  btnClose->interactable = true;
  co_await NextOf(btnClose->clicked);
  node().SetActive(false);
}

static const Registered<BingoCellItem> cell("BingoCellItem");
static const Registered<BingoBoard> board("BingoBoard");
static const Registered<BingoCapsules> capsules("BingoCapsules");
