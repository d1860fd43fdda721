/*
 * Reads a colour from a name or from hexadecimal digits and brings both to the form RRGGBBAA.
 * Names are compared without regard to ASCII case, and anything that is neither gives no colour.
 */
#include "engine/color_text.hpp"

#include <algorithm>
#include <charconv>
#include <string>

namespace engine {
namespace {

constexpr struct {
  std::string_view name;
  unsigned rgb;
} names[] = {{"red", 0xff0000},       {"cyan", 0x00ffff},   {"blue", 0x0000ff},   {"darkblue", 0x0000a0},
             {"lightblue", 0xadd8e6}, {"purple", 0x800080}, {"yellow", 0xffff00}, {"lime", 0x00ff00},
             {"fuchsia", 0xff00ff},   {"white", 0xffffff},  {"silver", 0xc0c0c0}, {"grey", 0x808080},
             {"black", 0x000000},     {"orange", 0xffa500}, {"brown", 0xa52a2a},  {"maroon", 0x800000},
             {"green", 0x008000},     {"olive", 0x808000},  {"navy", 0x000080},   {"teal", 0x008080},
             {"aqua", 0x00ffff},      {"magenta", 0xff00ff}};

}  // namespace

std::optional<Color> ReadColor(std::string_view text) {
  if (text.empty() || text[0] != '#') {
    std::string lower(text);
    for (char& c : lower)
      if (c >= 'A' && c <= 'Z') c = char(c + 32);
    auto found = std::find_if(std::begin(names), std::end(names), [&](auto& entry) { return entry.name == lower; });
    // The names carry no alpha, so the shift makes room for a full one: 0xffa500 becomes
    // 0xffa500ff.
    return found == std::end(names) ? std::nullopt : std::optional(Color::Hex(found->rgb << 8 | 0xff));
  }
  std::string digits;
  // Up to four digits are doubled: #f80 becomes ff8800, and the next line makes it ff8800ff.
  for (char c : text.substr(1)) digits.append(text.size() <= 5 ? 2 : 1, c);  // #RGB is #RRGGBB
  if (digits.size() == 6) digits += "ff";
  unsigned rgba = 0;
  auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), rgba, 16);
  // The number parser stops at the first character that is no digit, so it must also have reached
  // the end.
  if (digits.size() != 8 || error != std::errc() || end != digits.data() + digits.size()) return {};
  return Color::Hex(rgba);
}

}  // namespace engine
