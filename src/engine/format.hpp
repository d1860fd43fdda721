#pragma once
// Texts with numbered places, as the string tables write them:
//
//   Format("{0}: {1:#,##0} ({2:0.##}%)", name, 1234567, 12.5)   gives  "Gold: 1,234,567 (12.5%)"
//
// After the colon stands how a value is written: N2 (grouped, two decimals), F1, D3, a pattern of
// 0 # , . % like the ones above, or for a date what DateTime::Format takes. {0,8} and {0,-8} fill up
// to a width. Numbers are written the American way, whatever the device's language; halves round away
// from zero. An absent text is empty, a value of an enumeration is written by its name.
//
// The texts come from outside: a place without a value, or with a format that makes no sense, stays
// as it stands.
#include <array>
#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/shared.hpp"
#include "engine/time.hpp"

namespace engine {

class FormatArg {  // refers to texts, so it lives no longer than the call that it is made for
 public:
  FormatArg(bool value) : FormatArg(value ? std::string_view("True") : std::string_view("False")) {}
  template <std::signed_integral T>
  FormatArg(T value) : kind_(Kind::Integer), integer_(value) {}
  template <std::unsigned_integral T>
  requires(!std::same_as<T, bool>) FormatArg(T value) : kind_(Kind::Unsigned), integer_(std::int64_t(value)) {}
  FormatArg(float value) : kind_(Kind::Single), real_(value) {}
  FormatArg(double value) : kind_(Kind::Double), real_(value) {}
  FormatArg(DateTime value) : kind_(Kind::Time), integer_(value.ticks) {}
  FormatArg(std::string_view value) : kind_(Kind::Text), text_(value) {}
  FormatArg(const std::string& value) : FormatArg(std::string_view(value)) {}
  FormatArg(const Text& value) : FormatArg(std::string_view(value)) {}
  FormatArg(const char* value) : FormatArg(std::string_view(value ? value : "")) {}
  FormatArg(std::nullptr_t) : FormatArg(std::string_view()) {}
  template <class E>
  requires std::is_enum_v<E> FormatArg(E value) : FormatArg(std::int64_t(value)) {
    if constexpr (requires { EnumName(value); })
      if (std::string_view name = EnumName(value); !name.empty()) *this = name;
  }

 private:
  friend std::string FormatValue(const FormatArg& value, std::string_view how);
  friend bool AppendValue(std::string& out, const FormatArg& value, std::string_view how);
  enum class Kind { Integer, Unsigned, Single, Double, Time, Text } kind_;
  std::int64_t integer_ = 0;
  double real_ = 0;
  std::string_view text_;
};

std::string FormatArgs(std::string_view pattern, std::span<const FormatArg> values);

template <class... A>
std::string Format(std::string_view pattern, const A&... values) {
  static_assert(sizeof...(A) <= 16, "texts have at most 16 places");
  const std::array<FormatArg, sizeof...(A)> list{FormatArg(values)...};
  return FormatArgs(pattern, list);
}

// One value, written as after the colon: FormatValue(0.256, "0.##"). Without a format that makes sense:
// plainly.
std::string FormatValue(const FormatArg& value, std::string_view how);

}  // namespace engine
