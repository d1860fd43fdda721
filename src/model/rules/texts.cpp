/*
 * Judges and trims what players type by walking over its UTF-8 bytes, and looks up a few fixed
 * colours. IsNullOrWhitespace and CheckSpecialChar take characters off the front until one decides
 * the answer, so an empty text passes both. FirstOfWidth measures with CountDbString, so its cut
 * agrees with a length check made by that method.
 */
#include "model/rules/texts.hpp"

#include "engine/color_text.hpp"
#include "engine/utf16.hpp"

namespace Extension {
namespace {

bool IsLetterOrDigit(char c) { return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'); }

}  // namespace

bool IsNullOrWhitespace(std::string_view text) {
  // What counts as white space outside ASCII, by its UTF-8 bytes.
  static constexpr std::string_view wide[] = {"\u0085", "\u00a0", "\u1680", "\u2028",
                                              "\u2029", "\u202f", "\u205f", "\u3000"};
  while (!text.empty()) {
    std::size_t length = 0;
    if (text[0] == ' ' || (text[0] >= '\t' && text[0] <= '\r')) length = 1;
    for (auto space : wide)
      if (text.starts_with(space)) length = space.size();
    // These spaces differ only in the last of their three bytes, so comparing bytes covers the
    // range; a shorter remainder can't fall inside it.
    if (auto next = text.substr(0, 3); next >= "\u2000" && next <= "\u200a") length = 3;
    if (!length) return false;
    text.remove_prefix(length);
  }
  return true;
}

// Adds for a character's first byte and skips the bytes that continue it: "a가" gives 1 + 2 = 3.
int CountDbString(std::string_view name) {
  int length = 0;
  for (char c : name)
    if (IsLetterOrDigit(c)) ++length;
    // Characters beyond 16 bits count as two.
    else if ((c & 0xC0) != 0x80) length += (c & 0xF8) == 0xF0 ? 4 : 2;
  return length;
}

std::string_view FirstOfWidth(std::string_view text, int widest) {
  std::size_t fits = 0;
  // fits follows only after a prefix has passed: "ab가" with widest 3 measures 1, 2, then 4, so
  // "ab" is returned.
  for (std::size_t at = 0; at < text.size(); fits = at) {
    engine::NextCharacter(text, at);
    if (CountDbString(text.substr(0, at)) > widest) break;
  }
  return text.substr(0, fits);
}

bool CheckSpecialChar(std::string_view name) {
  while (!name.empty()) {
    // Lone consonants and whole syllables pass; a lone vowel such as ㅏ sorts after ㅎ and fails.
    auto hangul = name.substr(0, 3);  // UTF-8 sorts like the characters themselves
    if (IsLetterOrDigit(name[0])) name.remove_prefix(1);
    else if (hangul.size() == 3 && ((hangul >= "ㄱ" && hangul <= "ㅎ") || (hangul >= "가" && hangul <= "힣")))
      name.remove_prefix(3);
    else return false;
  }
  return true;
}

Color GetHexarColor(std::string_view text) { return ReadColor(text).value_or(Color{0, 0, 0, 0}); }

}  // namespace Extension

namespace ExtendedHelper {

Color GetRegionColor(Defines::UnitRegionType region) {
  switch (region) {
    case Defines::UnitRegionType::Regular: return {0.3176f, 0.749f, 0.5764f};
    case Defines::UnitRegionType::Family: return {0.996f, 0.9137f, 0.6156f};
    case Defines::UnitRegionType::VORN: return {1, 0.3058f, 0.3647f};
    case Defines::UnitRegionType::Freedom: return {0.2784f, 0.5176f, 0.9803f};
    default: return {};
  }
}
Color GetRankWarRankTextColor(std::int32_t rank) {
  switch (rank) {
    case 1: return {0.6431f, 0.4627f, 0.2313f};
    case 2: return {0.4196f, 0.4196f, 0.4196f};
    case 3: return {0.4588f, 0.3607f, 0.3058f};
    default: return {};
  }
}

}  // namespace ExtendedHelper
