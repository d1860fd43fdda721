#include "model/text_forms.hpp"

#include <algorithm>

namespace {

constexpr std::size_t GuidSize = 36;
bool IsDash(std::size_t at) { return at == 8 || at == 13 || at == 18 || at == 23; }

int HexDigit(char c) {
  if (c >= '0' && c <= '9') return c - '0';
  c |= 0x20;
  return c >= 'a' && c <= 'f' ? c - 'a' + 10 : -1;
}

// The length of the character that starts here, or 0 when it isn't one.
std::size_t CharacterAt(std::string_view text, std::size_t at) {
  auto byte = [&](std::size_t i) { return at + i < text.size() ? std::uint8_t(text[at + i]) : 0; };
  auto first = byte(0), second = byte(1);
  std::size_t length = first < 0x80 ? 1 : first < 0xc2 ? 0 : first < 0xe0 ? 2 : first < 0xf0 ? 3 : first < 0xf5 ? 4 : 0;
  for (std::size_t i = 1; i < length; ++i) if ((byte(i) & 0xc0) != 0x80) return 0;
  bool outside = (first == 0xe0 && second < 0xa0) || (first == 0xed && second > 0x9f) ||  // written too long, half a surrogate pair
                 (first == 0xf0 && second < 0x90) || (first == 0xf4 && second > 0x8f);
  return outside ? 0 : length;
}

}  // namespace

std::string GuidText(const Guid& guid) {
  std::string text(GuidSize, '-');
  std::size_t digit = 0;
  for (std::size_t at = 0; at < GuidSize; ++at)
    if (!IsDash(at)) {
      text[at] = "0123456789abcdef"[guid.bytes[digit / 2] >> (digit % 2 ? 0 : 4) & 15];
      ++digit;
    }
  return text;
}

bool GuidFromText(std::string_view text, Guid& guid) {
  if (text.size() != GuidSize) return false;
  std::size_t digit = 0;
  for (std::size_t at = 0; at < GuidSize; ++at) {
    if (IsDash(at) && text[at] != '-') return false;
    if (IsDash(at)) continue;
    int value = HexDigit(text[at]);
    if (value < 0) return false;
    auto& byte = guid.bytes[digit++ / 2];
    byte = std::uint8_t(byte << 4 | value);
  }
  return true;
}

std::string ValidUtf8(std::string_view text) {
  if (std::all_of(text.begin(), text.end(), [](char c) { return c >= 0; })) return std::string(text);
  std::string valid;
  valid.reserve(text.size());
  for (std::size_t at = 0; at < text.size();) {
    auto length = CharacterAt(text, at);
    if (length) valid.append(text, at, length);
    else valid += "\uFFFD";
    at += std::max<std::size_t>(length, 1);
  }
  return valid;
}
