/*
 * Formats numbers as text and does the rounding behind it. The overload with a notation scales a
 * value, rounds it with DecimalRound and appends a suffix; what needs no scaling goes to the plain
 * integer overload in the header.
 */
#include "model/rules/numbers.hpp"

#include <cmath>
#include <numeric>

namespace Extension {

std::string ValueToString(double value) { return Format("{0:#,#0.###}", value); }

std::string ValueToString(std::int64_t value, std::string_view unit) {
  // Negative values and other units are written in full. Above the limit the integer division
  // drops the rest: 1,234,999 becomes 1,234 K.
  if (value <= 999'999 || (unit != "K" && unit != "k")) return ValueToString(value);
  return Format("{0:#,##0} {1}", value / 1000, unit);
}

std::string ValueToString(std::int64_t value, Define::Notation notation, int decimals,
                          Define::DECIMALROUND rounding, std::int64_t limitUnit, std::string_view format) {
  auto scaled = [&](double by, const char* suffix) {
    return FormatValue(DecimalRound(double(value) / by, rounding, decimals), format) + suffix;
  };
  if (notation == Define::Notation::Percent) return scaled(10'000, "%");
  if (notation == Define::Notation::ISUnits) {
    // Millions are tested first, since such values pass the K test too. With limitUnit 10, K
    // starts at 10,000 and M at 10,000,000.
    if (value >= limitUnit * 1'000'000) return scaled(1'000'000, "M");
    if (value >= limitUnit * 1000) return scaled(1000, "K");
  }
  return ValueToString(value);
}

double DecimalRound(double value, Define::DECIMALROUND rounding, int decimals) {
  double places = std::pow(10.0, decimals);
  switch (rounding) {
    case Define::DECIMALROUND::RoundUp: return std::ceil(value * places) / places;
    case Define::DECIMALROUND::RoundDown: return std::floor(value * places) / places;
    case Define::DECIMALROUND::Round: return std::nearbyint(value * places) / places;
    default: return value;
  }
}

// Zero has one digit, and a minus sign isn't counted.
int ToNumLength(int number) {
  int digits = 1;
  while (number /= 10) ++digits;
  return digits;
}

// An empty span sums to 0, for which the other overload returns 0.
double GetFrequency(std::uint64_t frequency, std::span<const std::uint64_t> frequencies) {
  return GetFrequency(frequency, std::accumulate(frequencies.begin(), frequencies.end(), std::uint64_t(0)));
}

}  // namespace Extension
