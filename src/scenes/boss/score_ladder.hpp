#pragma once
// Phases that a score climbs: a row each, in their order, with the score at which it begins. One step at a
// time, also after a great blow.
#include "client.hpp"

template <class Row>
class ScoreLadder {
 public:
  void Begin(List<Ref<Row>> rows) {
    if (rows.size() < 2) throw std::runtime_error("a fight for a score needs two phases at least");
    rows_ = std::move(rows);
    place_ = 0;
    ended_ = false;
  }
  const Row& Current() const { return *rows_[place_]; }
  std::span<const Ref<Row>> Reached() const { return {rows_.begin(), place_ + 1}; }
  bool Climb(std::int64_t score) {  // true: a phase has begun
    if (ended_ || score < Next().phaseScore) return false;
    if (place_ + 1 == rows_.size()) return ended_ = true, false;
    ++place_;
    return true;
  }
  std::optional<std::int64_t> ToNext(std::int64_t score) const {  // none: the last one is reached
    if (rows_.empty() || ended_) return {};
    return std::max<std::int64_t>(0, Next().phaseScore - score);
  }

 private:
  const Row& Next() const { return *rows_[std::min(place_ + 1, rows_.size() - 1)]; }

  List<Ref<Row>> rows_;
  std::size_t place_ = 0;
  bool ended_ = false;
};
