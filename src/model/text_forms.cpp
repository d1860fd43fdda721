/*
 * Turns GUIDs and times into text and back, and makes text from elsewhere fit to use. The readers
 * report bad text by returning false. TimeReader takes the text apart from the front, remembers a
 * failure in good and reads on, so TimeFromText needs one check at the end. ValidUtf8 relies on
 * CharacterAt to tell whole characters from stray bytes.
 */
#include "model/text_forms.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>

namespace {

constexpr std::size_t GuidSize = 36;
bool IsDash(std::size_t at) { return at == 8 || at == 13 || at == 18 || at == 23; }

int HexDigit(char c) {
  if (c >= '0' && c <= '9') return c - '0';
  // Setting this bit turns A-F into a-f and brings nothing else into that range.
  c |= 0x20;
  return c >= 'a' && c <= 'f' ? c - 'a' + 10 : -1;
}

// The length of the character that starts here, or 0 when it isn't one.
std::size_t CharacterAt(std::string_view text, std::size_t at) {
  // Past the end this gives 0, which is no continuation byte, so a character that is cut off there
  // is refused.
  auto byte = [&](std::size_t i) { return at + i < text.size() ? std::uint8_t(text[at + i]) : 0; };
  auto first = byte(0), second = byte(1);
  // 0x80 to 0xbf can't begin a character, and 0xc0 or 0xc1 would begin one written too long.
  std::size_t length = first < 0x80 ? 1 : first < 0xc2 ? 0 : first < 0xe0 ? 2 : first < 0xf0 ? 3 : first < 0xf5 ? 4 : 0;
  for (std::size_t i = 1; i < length; ++i) if ((byte(i) & 0xc0) != 0x80) return 0;
  // Written too long, half a surrogate pair.
  bool outside = (first == 0xe0 && second < 0xa0) || (first == 0xed && second > 0x9f) ||
                 (first == 0xf0 && second < 0x90) || (first == 0xf4 && second > 0x8f);
  // E0 80 80, ED A0 80 and F4 90 80 80 end as 0 here; the last would lie above U+10FFFF.
  return outside ? 0 : length;
}

// Takes the parts of a time off its text.
struct TimeReader {
  std::string_view text;
  bool good = true;

  bool Take(char c) { return text.starts_with(c) && (text.remove_prefix(1), true); }
  int Number(std::size_t digits, int least, int most) {
    int value = 0;
    auto end = text.data() + std::min(digits, text.size());
    auto [stop, error] = std::from_chars(text.data(), end, value);
    // The full count of digits must be there: "7" where two are wanted stops after one and fails.
    good = good && error == std::errc() && std::size_t(stop - text.data()) == digits && value >= least && value <= most;
    text.remove_prefix(std::min(digits, text.size()));
    return value;
  }
  std::int64_t Fraction() {  // in ticks
    std::int64_t ticks = 0, unit = TimeSpan::PerSecond;
    if (!Take('.')) return 0;
    // Each digit is worth a tenth of the one before; once unit has shrunk to 0, further digits are
    // consumed but add nothing.
    for (; !text.empty() && text[0] >= '0' && text[0] <= '9'; text.remove_prefix(1))
      ticks += (text[0] - '0') * (unit /= 10);
    return ticks;
  }
};

int DaysOf(int month, int year) {
  bool leap = year % 4 == 0 && (year % 100 != 0 || year % 400 == 0);
  return month == 2 ? 28 + leap : month == 4 || month == 6 || month == 9 || month == 11 ? 30 : 31;
}

}  // namespace

std::string TimeText(DateTime time) {
  auto text = fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}", time.Year(), time.Month(), time.Day(), time.Hour(),
                          time.Minute(), time.Second());
  if (auto fraction = time.ticks % TimeSpan::PerSecond) {
    text += fmt::format(".{:07}", fraction);
    // The fraction isn't 0 here, so a digit remains: .6000000 becomes .6
    text.erase(text.find_last_not_of('0') + 1);
  }
  return text + "Z";
}

bool TimeFromText(std::string_view text, DateTime& time) {
  TimeReader in{text};
  auto then = [&](char separator, int least, int most) {
    return in.good = in.good && in.Take(separator), in.Number(2, least, most);
  };
  // Each call takes its part off the front, so the order of these reads is the format itself; the
  // day comes after year and month because they set its limit.
  int year = in.Number(4, 1, 9999), month = then('-', 1, 12);
  int day = then('-', 1, DaysOf(month, year));
  int hour = then('T', 0, 23), minute = then(':', 0, 59), second = then(':', 0, 59);
  auto fraction = in.Fraction();
  int sign = in.Take('+') ? 1 : in.Take('-') ? -1 : 0;
  int offset = 0;
  if (sign) {
    offset = in.Number(2, 0, 14) * 60;
    offset += then(':', 0, 59);
  } else {
    in.Take('Z');
  }
  if (!in.good || !in.text.empty()) return false;
  // An offset is taken off to reach UTC: with +09:00, 540 minutes, 03:00 on 2 January becomes
  // 18:00 on 1 January.
  time = DateTime::Of(year, month, day, hour, minute, second) +
         TimeSpan{fraction - sign * offset * 60 * TimeSpan::PerSecond};
  // The offset can push a time near either end out of range; time is already written by then, so
  // callers must go by the answer.
  return time.ticks >= 0 && time.ticks <= DateTime::Last;
}

std::string GuidText(const Guid& guid) {
  std::string text(GuidSize, '-');
  std::size_t digit = 0;
  for (std::size_t at = 0; at < GuidSize; ++at)
    if (!IsDash(at)) {
      // Even digits show a byte's upper half and odd ones its lower half: 0xa7 gives "a7".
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
    // Two shifts by 4 push out what the byte held, so guid needn't be cleared first; a bad digit
    // further on leaves it partly changed.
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
    // A bad byte is passed alone, so E2 82 at the end of a text gives two U+FFFD.
    at += std::max<std::size_t>(length, 1);
  }
  return valid;
}

std::string PlainText(std::string_view text) {
  constexpr std::string_view Nothing = "\u200B";  // has no width, and no tag begins with it
  std::string plain;
  for (std::size_t at = 0; at < text.size(); ++at) {
    plain += text[at];
    // A "<" at the very end is marked too, in case more text is appended; one already marked is
    // left, so a second call changes nothing.
    if (text[at] == '<' && !text.substr(at + 1).starts_with(Nothing)) plain += Nothing;
  }
  return plain;
}
