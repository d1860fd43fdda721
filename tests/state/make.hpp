#pragma once
// Records for tests: Make<ItemData>([](auto& item) { item.ItemUID = 5; })
#include "client.hpp"

template <class T, class Fill>
Ref<T> Make(Fill fill) {
  auto record = New<T>();
  fill(*record);
  return record;
}

// The values of one field, for comparing whole lists.
template <class T, class F>
std::vector<F> Values(const List<Ref<T>>& list, F T::*field) {
  std::vector<F> values;
  for (auto& record : list) values.push_back((*record).*field);
  return values;
}
