/*
 * Converts between UTF-8 and UTF-16 and measures UTF-8 text in UTF-16 units. NextCharacter is the
 * one decoder behind ToUtf16, Utf16Length and Utf16Prefix, so they agree on broken input too.
 */
#include "engine/utf16.hpp"

#include <cstdint>

namespace engine {

namespace {
constexpr char32_t Unknown = 0xFFFD;
}

// Needs at to be below the text's size. It takes at least one byte, so loops over it end.
char32_t NextCharacter(std::string_view text, std::size_t& at) {
  auto first = std::uint8_t(text[at++]);
  if (first < 0x80) return first;
  int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
  if (first < 0xC2 || first > 0xF4) return Unknown;
  char32_t code = first & (0x3F >> more);
  std::size_t end = at + std::size_t(more);
  while (at < end) {
    // The byte that breaks a sequence is not consumed; it is read next as a start of its own.
    if (at == text.size() || (std::uint8_t(text[at]) & 0xC0) != 0x80) return Unknown;
    code = code << 6 | (std::uint8_t(text[at++]) & 0x3F);
  }
  // Refuses longer forms than a character needs, by the number of bytes that follow the first.
  constexpr char32_t Least[] = {0, 0x80, 0x800, 0x10000};
  return code < Least[more] || code > 0x10FFFF || (code >= 0xD800 && code < 0xE000) ? Unknown : code;
}

namespace {
void Append(std::string& text, char32_t code) {
  if (code < 0x80) {
    text += char(code);
    return;
  }
  int more = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
  text += char((0xFF00 >> (more + 1) & 0xFF) | (code >> 6 * more));
  while (more--) text += char(0x80 | (code >> 6 * more & 0x3F));
}
}  // namespace

std::u16string ToUtf16(std::string_view text) {
  std::u16string units;
  units.reserve(text.size());
  for (std::size_t at = 0; at < text.size();) {
    auto code = NextCharacter(text, at);
    // 0xD7C0 is 0xD800 less 0x40, which takes off the 0x10000 in the same step: 0x1F600 becomes
    // D83D DE00.
    if (code >= 0x10000) units += char16_t(0xD7C0 + (code >> 10)), units += char16_t(0xDC00 | (code & 0x3FF));
    else units += char16_t(code);
  }
  return units;
}
std::string FromUtf16(std::u16string_view units) {
  std::string text;
  for (std::size_t i = 0; i < units.size(); ++i) {
    char32_t code = units[i];
    bool high = (code & 0xFC00) == 0xD800, pair = high && i + 1 < units.size() && (units[i + 1] & 0xFC00) == 0xDC00;
    // A half without its partner becomes U+FFFD.
    if (pair) code = 0x10000 + ((code & 0x3FF) << 10) + (units[++i] & 0x3FF);
    else if ((code & 0xF800) == 0xD800) code = Unknown;
    Append(text, code);
  }
  return text;
}
std::size_t Utf16Length(std::string_view text) {
  std::size_t length = 0;
  for (std::size_t at = 0; at < text.size();) length += NextCharacter(text, at) >= 0x10000 ? 2 : 1;
  return length;
}
std::string Utf16Prefix(std::string_view text, int units) {
  std::size_t end = 0;
  // The end follows only after a character has fitted: two units of one letter and an emoji give
  // just the letter.
  for (std::size_t at = 0; at < text.size(); end = at) {
    units -= NextCharacter(text, at) >= 0x10000 ? 2 : 1;
    if (units < 0) break;
  }
  return std::string(text.substr(0, end));
}

}  // namespace engine
