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
  explicit AwakenMarks(const Link<Image>& mark, Icons::GradeSize size = Icons::GradeSize::S) : marks_(mark), size_(size) {}
  void Show(int unitID, int awake);
  void ShowItem(const ItemData& item);                       // all alike

 private:
  Copies<Image> marks_;
  Icons::GradeSize size_;
};
