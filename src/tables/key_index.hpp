#pragma once
// Where the rows with one value of a field stand in their table, in the order of the file.
#include <cstdint>
#include <span>
#include <vector>

class KeyIndex {
 public:
  struct Place {
    std::int64_t key;
    std::uint32_t row;
  };

  KeyIndex(std::uint64_t field, std::vector<Place> places);
  std::uint64_t Field() const { return field_; }
  std::span<const Place> Find(std::int64_t key) const;

 private:
  std::uint64_t field_;
  std::vector<Place> places_;  // by key, then by row
};
