/*
 * Finds the rows of a key by binary search over places that are sorted once, in the constructor.
 */
#include "tables/key_index.hpp"

#include <algorithm>

KeyIndex::KeyIndex(std::uint64_t field, std::vector<Place> places) : field_(field), places_(std::move(places)) {
  // The row number breaks ties, because std::sort alone could shuffle rows with equal keys.
  auto before = [](const Place& a, const Place& b) { return a.key != b.key ? a.key < b.key : a.row < b.row; };
  if (!std::is_sorted(places_.begin(), places_.end(), before)) std::sort(places_.begin(), places_.end(), before);
}

std::span<const KeyIndex::Place> KeyIndex::Find(std::int64_t key) const {
  auto first = std::partition_point(places_.begin(), places_.end(),
                                    [&](const Place& place) { return place.key < key; });
  auto last = first;
  while (last != places_.end() && last->key == key) ++last;
  // Points into places_, so it must not outlive them.
  return {first, last};
}
