#pragma once
// A mark for each of a unit's awakenings. From the last one on they turn golden, one by one.
//
//   Link<Image> transcendObj{this, "transcendObj"};
//   AwakenMarks marks{transcendObj};
//   marks.Show(unit->UnitID, unit->awake);
#include "state/icons.hpp"
#include "ui/lists/copies.hpp"

class AwakenMarks {
 public:
  explicit AwakenMarks(const Link<Image>& mark, Icons::GradeSize size = Icons::GradeSize::S)
      : marks_(mark), size_(size) {}
  void Show(int unitID, int awake);
  void ShowItem(const ItemData& item);                       // all alike

 private:
  Copies<Image> marks_;
  Icons::GradeSize size_;
};

// The frame around a star that the player could better now, by the unit's rarity.
class UnitListUI_Grade final : public Component {
 public:
  Link<Node> Ancient{this, "Ancient"}, legend{this, "legend"}, hero{this, "hero"};
  void Init(Defines::ItemRarity rarity);
};

// The stars of one of the player's units, with what he could add to them now: past the last usual awakening a frame
// around each star that he can pay for, before it a blinking star for each of his pieces.
class GrowingStars {
 public:
  GrowingStars(const Link<Image>& star, const Link<Image>& possible)
      : stars_(star), possible_(possible), canHint_(possible) {}
  void Show(const UnitData& unit, bool hints = true);
  void Clear() { stars_.Clear(); possible_.Clear(); shown_ = {}; }

 private:
  Copies<Image> stars_, possible_;
  std::array<std::int64_t, 4> shown_{};                      // unit, awakenings, and what could be added
  const Link<Image>& canHint_;
};
