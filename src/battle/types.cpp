/*
 * Turns a double into a 32 or 64 bit integer and keeps values the type can't hold away from the
 * cast, where the result would be undefined.
 */
#include "battle/types.hpp"

namespace {
template <class Int>
Int Cut(double value) {
  // Only NaN differs from itself.
  if (value != value) return 0;
  // Has to come before the upper limit, which would turn +infinity into the largest value.
  if (value == double(Infinity)) return std::numeric_limits<Int>::min();
  if (value <= double(std::numeric_limits<Int>::min())) return std::numeric_limits<Int>::min();
  if (value >= double(std::numeric_limits<Int>::max())) return std::numeric_limits<Int>::max();
  return Int(value);
}
}  // namespace

std::int32_t ToInt32(double value) { return Cut<std::int32_t>(value); }
std::int64_t ToInt64(double value) { return Cut<std::int64_t>(value); }
