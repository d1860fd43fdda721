#pragma once
// Tables that grow by a threshold: levels by experience, rewards by rank. They are walked in the order
// of their file; the first row above the value ends the walk.
#include "client.hpp"

namespace DataManager {

// The last row before the first one that is above the value; none when that is the first row.
template <class Rows, class Above>
auto LastBefore(const Rows& rows, Above&& above) {
  std::remove_cvref_t<decltype(*rows.begin())> passed;
  for (auto& row : rows) {
    if (above(*row)) break;
    passed = row;
  }
  return passed;
}

// The same, but a value below every row belongs to the first one.
template <class Rows, class Above>
auto LastBeforeOrFirst(const Rows& rows, Above&& above) {
  auto passed = LastBefore(rows, above);
  return passed || rows.begin() == rows.end() ? passed : *rows.begin();
}

}  // namespace DataManager
