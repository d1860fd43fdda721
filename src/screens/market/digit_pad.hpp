#pragma once
// A number that is typed digit by digit, leading zeros included.
#include <vector>

#include "client.hpp"

struct DigitPad {
  std::vector<int> digits;                           // the highest first

  std::int64_t Value() const {
    std::int64_t value = 0;
    for (int digit : digits) value = value * 10 + digit;
    return value;
  }
  void Set(std::int64_t value) {
    digits.clear();
    for (char digit : std::to_string(value)) digits.push_back(digit - '0');
  }
  bool Type(int digit) {                             // false: it takes no more, or no zero at the start
    if (digits.size() > 8 || (digits.empty() && digit == 0)) return false;
    digits.push_back(digit);
    return true;
  }
  void Delete() { if (!digits.empty()) digits.pop_back(); }
  void Add() {
    for (auto digit = digits.rbegin(); digit != digits.rend(); *digit++ = 0)
      if (*digit < 9) return void(++*digit);
    digits.insert(digits.begin(), 1);
  }
  void Subtract() {                                  // keeps its length: 100 becomes 099
    if (Value() <= 0) return;
    for (auto digit = digits.rbegin(); digit != digits.rend(); *digit++ = 9)
      if (*digit > 0) return void(--*digit);
  }
};
