#pragma once
// A map that keeps its keys in the order in which they came.
#include <stdexcept>
#include <string>
#include <unordered_map>
#include <vector>

#include "tables/table.hpp"

template <class K, class V>
class OrderedMap {
 public:
  std::size_t size() const { return items_.size(); }
  bool empty() const { return items_.empty(); }
  auto begin() const { return items_.begin(); }  // pairs of key and value
  auto end() const { return items_.end(); }

  const V* Find(K key) const {
    auto at = places_.find(key);
    return at == places_.end() ? nullptr : &items_[at->second].second;
  }
  V& operator[](K key) {  // adds an empty one when there is none
    auto [at, added] = places_.emplace(key, items_.size());
    if (added) items_.emplace_back(key, V());
    return items_[at->second].second;
  }
  void Add(K key, V value) {
    if (Find(key)) throw std::runtime_error("the key " + std::to_string(std::int64_t(key)) + " stands twice");
    (*this)[key] = std::move(value);
  }

 private:
  std::vector<std::pair<K, V>> items_;
  std::unordered_map<K, std::size_t> places_;
};

// The rows by the value of one field, each group in the order of the rows.
template <class Rows, class Row, class K>
OrderedMap<K, std::vector<Ref<Row>>> GroupBy(const Rows& rows, K Row::* field) {
  OrderedMap<K, std::vector<Ref<Row>>> groups;
  for (auto& row : rows) groups[(*row).*field].push_back(row);
  return groups;
}
