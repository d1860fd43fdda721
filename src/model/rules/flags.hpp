#pragma once
// Flags in an integer: position 1 is its lowest bit. Positions beyond the integer start over.
#include <concepts>
#include <type_traits>

namespace ExtendedHelper {

template <std::signed_integral Bits>
constexpr Bits BitFlag(int position) {
  return Bits(std::make_unsigned_t<Bits>(1) << ((position - 1) & (int(sizeof(Bits)) * 8 - 1)));
}
constexpr bool CheckBitFlag(std::signed_integral auto bits, int position) {
  return bits & BitFlag<decltype(bits)>(position);
}
constexpr auto SetBitFlag(std::signed_integral auto bits, int position, bool on) {
  auto flag = BitFlag<decltype(bits)>(position);
  return decltype(bits)(on ? bits | flag : bits & ~flag);
}

}  // namespace ExtendedHelper
