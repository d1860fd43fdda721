/*
 * Turns bytes into Base64 and back, three bytes against four characters at a time, with the
 * incomplete group at the end handled apart. Both directions rest on one alphabet, from which the
 * reverse table is computed.
 */
#include "engine/base64.hpp"

#include <array>
#include <cstdint>

namespace engine {

namespace {

constexpr char Alphabet[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr auto Digits = [] {
  std::array<std::int8_t, 256> digits;
  digits.fill(-1);
  for (int i = 0; i < 64; ++i) digits[std::uint8_t(Alphabet[i])] = std::int8_t(i);
  return digits;
}();

}  // namespace

std::string ToBase64(std::string_view bytes) {
  // The padding is there from the start, so the tail writes just its real digits: one byte left
  // over overwrites two of the last four characters, two bytes overwrite three.
  std::string text((bytes.size() + 2) / 3 * 4, '=');
  auto in = reinterpret_cast<const std::uint8_t*>(bytes.data());
  auto out = text.data();
  auto left = bytes.size();
  for (; left >= 3; left -= 3, in += 3) {
    std::uint32_t three = in[0] << 16 | in[1] << 8 | in[2];
    for (int shift = 18; shift >= 0; shift -= 6) *out++ = Alphabet[three >> shift & 63];
  }
  if (left) {
    std::uint32_t last = in[0] << 16 | (left == 2 ? in[1] << 8 : 0);
    *out++ = Alphabet[last >> 18];
    *out++ = Alphabet[last >> 12 & 63];
    if (left == 2) *out = Alphabet[last >> 6 & 63];
  }
  return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
  if (text.size() % 4) return {};
  auto padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
  text.remove_suffix(padding);
  std::string bytes;
  bytes.resize(text.size() * 3 / 4);
  auto out = bytes.data();
  auto in = reinterpret_cast<const std::uint8_t*>(text.data());
  int bad = 0;
  auto left = text.size();
  for (; left >= 4; left -= 4, in += 4) {
    int a = Digits[in[0]], b = Digits[in[1]], c = Digits[in[2]], d = Digits[in[3]];
    // A foreign character has the digit -1, and OR keeps its sign, so one test at the end covers
    // the whole text.
    bad |= a | b | c | d;
    std::uint32_t three = std::uint32_t(a) << 18 | std::uint32_t(b) << 12 | std::uint32_t(c) << 6 | std::uint32_t(d);
    *out++ = char(three >> 16);
    *out++ = char(three >> 8);
    *out++ = char(three);
  }
  // Two digits hold one byte and three hold two; a single one can't remain, as the size was a
  // multiple of 4.
  if (left) {
    int a = Digits[in[0]], b = Digits[in[1]], c = left == 3 ? Digits[in[2]] : 0;
    bad |= a | b | c;
    *out++ = char(a << 2 | b >> 4);
    if (left == 3) *out = char(b << 4 | c >> 2);
  }
  if (bad < 0) return {};
  return bytes;
}

}  // namespace engine
