#pragma once
// Rows by a field, ascending or descending; rows with equal values keep their order.
#include "client.hpp"
#include "model/lists.hpp"

namespace DataManager {

template <class Row, class K, class Rows>
List<Ref<Row>> SortedBy(K Row::* field, const Rows& rows) {
  auto sorted = FindAll(rows);
  std::stable_sort(sorted.begin(), sorted.end(), [=](auto& a, auto& b) { return (*a).*field < (*b).*field; });
  return sorted;
}

// The first row with the highest value; none of none.
template <class K, class Row, class Rows>
Ref<Row> Highest(K Row::* field, const Rows& rows) {
  Ref<Row> highest;
  for (auto& row : rows)
    if (!highest || (*row).*field > (*highest).*field) highest = row;
  return highest;
}
template <class K, class Row, class Rows>
Ref<Row> Lowest(K Row::* field, const Rows& rows) {
  Ref<Row> lowest;
  for (auto& row : rows)
    if (!lowest || (*row).*field < (*lowest).*field) lowest = row;
  return lowest;
}

}  // namespace DataManager
