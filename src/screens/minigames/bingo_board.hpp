#pragma once
// A board of five by five numbers, and the capsules that open them. Number n is the n-th bit of a board.
#include "screens/minigames/game_parts.hpp"

namespace Bingo {

inline constexpr int Size = 5, Numbers = Size * Size;
inline constexpr std::int64_t Full = (1 << Numbers) - 1;

using Cells = std::int64_t;
constexpr Cells CellOf(int number) { return Cells(1) << (number - 1); }
constexpr bool Holds(Cells board, Cells cells) { return (board & cells) == cells; }

// The lines by their number: five rows, five columns, and the diagonals
constexpr std::array<Cells, 12> Lines = [] {
  std::array<Cells, 12> lines{};
  for (int i = 0; i < Size; ++i) {
    for (int j = 0; j < Size; ++j) {
      lines[std::size_t(i)] |= CellOf(i * Size + j + 1);
      lines[std::size_t(Size + i)] |= CellOf(j * Size + i + 1);
    }
    lines[10] |= CellOf(i * Size + i + 1);
    lines[11] |= CellOf(i * Size + Size - i);
  }
  return lines;
}();

}  // namespace Bingo

struct BingoCell {
  int number = 0;
  bool open = false;
};
class EventBingoScrollViewItem final : public BaseScrollViewItem<BingoCell> {
 public:
  Link<Node> cellObj{this, "cellObj"};                       // covers a closed one
  Link<ZWTMPro> txtIndex{this, "txtIndex"};
  Link<StampImage> stamp{this, "stamp"};
  Link<Button> btnCell{this, "btnCell"};
  Link<Node> efSelect{this, "efSelect"}, efComplete{this, "efComplete"};  // it can be chosen; its line is complete

  void Init(const BingoCell& cell, int) override;
  void SetSelectEffect(bool offered);
  Task<> PlayStampAni();
  int Number() const { return cell_.number; }

 private:
  BingoCell cell_;
};

class EventBingoScrollView final : public BaseScrollView<EventBingoScrollViewItem, BingoCell> {
 public:
  void Show(Bingo::Cells board);
  void SetMagicCapsuleSelectMode(bool on);                   // a tap on a closed number is an OnItemClick
  bool IsChoosing() const { return choosing_; }
  Task<> StempAni(List<std::int32_t> numbers);
  Task<> Glow(Bingo::Cells line);                            // cell by cell; it goes on until the board is shown again

 private:
  void InitFirstItem(EventBingoScrollViewItem& item) override;
  EventBingoScrollViewItem* GetCell(int number) const;
  bool choosing_ = false;
};

// Shows the capsules that were drawn, and opens them. The player closes it.
class BingoCapsuleOpenEffect final : public Component {
 public:
  Link<Label> capsule{this, "capsule"};
  Link<Label> bingoRewardPageOrigin{this, "bingoRewardPageOrigin"};  // for each number
  Link<Button> btnClose{this, "btnClose"};
  Task<> Open(List<std::int32_t> numbers, bool magic);

 private:
  Copies<Label> numbers_{bingoRewardPageOrigin};
};
