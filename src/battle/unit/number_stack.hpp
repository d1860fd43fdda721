#pragma once
// Critical numbers pile up over a unit, until none of a pile is left on the screen.

class NumberStack {
 public:
  int steps = 30;                            // for so long
  void Clear() { count_ = age_ = 0; }
  void Step() { if (count_ > 0 && ++age_ > steps) Clear(); }
  float Add() {                              // how high the next one stands
    if (count_ == 0) age_ = 0;
    return float(count_++) * 0.15f;
  }

 private:
  int count_ = 0, age_ = 0;
};
