/*
 * Tests a value against options of its own type; without options it's false.
 */
#pragma once
// IsOneOf(type, ItemType::RandomBox, ItemType::PackageBox)
#include <concepts>

template <class T>
constexpr bool IsOneOf(T value, std::same_as<T> auto... options) {
  return ((value == options) || ...);
}
