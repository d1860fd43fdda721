#pragma once
// Numbers as players read them, rounding, shares and odds.
#include <span>

#include "client.hpp"

namespace Extension {

std::string ValueToString(std::integral auto value) { return Format("{0:#,##0}", value); }  // 1,234,567
std::string ValueToString(double value);  // 1,234.5: at most three decimals
// "K": from a million on in thousands, 1,234 K.
std::string ValueToString(std::int64_t value, std::string_view unit);

// Percent: parts per million as 12.5%. ISUnits: from limitUnit thousands or millions on as 1.5K or 2M.
std::string ValueToString(std::int64_t value, Define::Notation notation, int decimals,
                          Define::DECIMALROUND rounding, std::int64_t limitUnit, std::string_view format);

// Round takes halves to the even neighbour.
double DecimalRound(double value, Define::DECIMALROUND rounding, int decimals);
float PPMToFloat(std::integral auto partsPerMillion) { return float(partsPerMillion) * 0.000001f; }
int ToNumLength(int number);  // how many digits

// Odds as a percentage with two decimals
constexpr int GetFrequency(Define::Ratio) { return 1'000'000; }
double GetFrequency(std::integral auto frequency, std::integral auto sum) {
  return sum ? DecimalRound(double(frequency) * 100 / double(sum), Define::DECIMALROUND::Round, 2) : 0;
}
double GetFrequency(std::uint64_t frequency, std::span<const std::uint64_t> frequencies);

}  // namespace Extension
