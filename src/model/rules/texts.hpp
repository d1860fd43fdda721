#pragma once
// Checks on what players type, and colours.
#include "client.hpp"

namespace Extension {

bool IsNullOrWhitespace(std::string_view text);
// Its length against a name's limit: letters and digits count 1, all others 2.
int CountDbString(std::string_view name);
std::string_view FirstOfWidth(std::string_view text, int widest);  // as many whole characters as fit by that measure
bool CheckSpecialChar(std::string_view name);  // nothing but Hangul, letters and digits
Color GetHexarColor(std::string_view text);    // see ReadColor; clear black for what is no colour

}  // namespace Extension

namespace ExtendedHelper {

Color GetRegionColor(Defines::UnitRegionType region);
Color GetRankWarRankTextColor(std::int32_t rank);

}  // namespace ExtendedHelper
