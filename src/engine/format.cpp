#include "engine/format.hpp"

#include <algorithm>
#include <charconv>
#include <climits>

namespace engine {
namespace {

// A number as decimal digits: 0.d1 d2 d3... times ten to the power of `point`. Zero has no digits.
struct Digits {
  std::string digits;
  int point = 0;
  bool negative = false;

  char At(int place) const {  // places left of the point count 1, 2, 3..., right of it 0, -1, -2...
    int i = point - place;
    return i >= 0 && i < int(digits.size()) ? digits[std::size_t(i)] : '0';
  }
  int Decimals() const { return std::max(0, int(digits.size()) - point); }

  void Trim() {
    digits.erase(digits.find_last_not_of('0') + 1);
    if (digits.empty()) point = 0, negative = false;
  }
  void Round(int decimals) {
    long long keep = (long long)point + decimals;
    if (keep >= (long long)digits.size()) return;
    bool up = keep >= 0 && digits[std::size_t(keep)] >= '5';
    digits.resize(std::size_t(std::max(0LL, keep)));
    while (up && !digits.empty() && digits.back() == '9') digits.pop_back();
    if (up && digits.empty()) digits = "1", ++point;
    else if (up) ++digits.back();
    Trim();
  }
};

Digits OfInteger(std::uint64_t size, bool negative) {
  Digits n{std::to_string(size), 0, negative};
  n.point = int(n.digits.size());
  n.Trim();
  return n;
}

// Takes the 7 or 15 digits that are sure, so that 1.005 is a half and not a little less.
Digits OfReal(double value, int precision) {
  char text[40];
  auto end = std::to_chars(text, text + sizeof text, value, std::chars_format::scientific, precision - 1).ptr;
  Digits n;
  n.negative = text[0] == '-';
  const char* exponent = std::find(text, end, 'e');
  std::copy_if(text, const_cast<char*>(exponent), std::back_inserter(n.digits),
               [](char c) { return c >= '0' && c <= '9'; });
  int power = 0;
  std::from_chars(exponent + (exponent[1] == '+' ? 2 : 1), end, power);
  n.point = power + 1;
  n.Trim();
  return n;
}

void AppendInteger(std::string& out, const Digits& n, int places, bool grouped) {
  for (int place = std::max(n.point, places); place > 0; --place) {
    out += n.At(place);
    if (grouped && place > 1 && place % 3 == 1) out += ',';
  }
}

void AppendFixed(std::string& out, Digits n, int decimals, bool grouped) {
  n.Round(decimals);
  if (n.negative) out += '-';
  AppendInteger(out, n, 1, grouped);
  if (decimals > 0) out += '.';
  for (int i = 0; i < decimals; ++i) out += n.At(-i);
}

void AppendPlain(std::string& out, const Digits& n, int precision) {
  if (n.point > precision || n.point <= -4) {
    if (n.negative) out += '-';
    out += n.digits[0];
    if (n.digits.size() > 1) out.append(".").append(n.digits, 1);
    int power = n.point - 1;
    out.append(power < 0 ? "E-" : "E+").append(std::abs(power) < 10 ? "0" : "").append(std::to_string(std::abs(power)));
  } else {
    AppendFixed(out, n, n.Decimals(), false);
  }
}

// A pattern of 0 # , . % and other characters, of which these have no meaning: 'quoted' "quoted" \x
class Pattern {
 public:
  explicit Pattern(std::string_view text) {
    for (std::size_t i = 0; i < text.size(); ++i) {
      char c = text[i];
      if (c == '\\' && i + 1 < text.size()) Literal(text[++i]);
      else if (c == '\'' || c == '"')
        while (++i < text.size() && text[i] != c) Literal(text[i]);
      else if (c == '0' || c == '#') Place(c);
      else if (c == '.' && point_ < 0) {
        point_ = places_;
        parts_ += '.';
      } else if (c == ',') {
        if (places_ && point_ < 0) ++commas_;
      } else if (c != '.') {
        if (c == '%') shift_ += 2;
        Literal(c);
      }
    }
    if (point_ < 0) point_ = places_;
    shift_ -= 3 * commas_;  // those that no place followed divide by a thousand each
  }

  Digits Rounded(Digits n) const {
    if (!n.digits.empty()) n.point += shift_;
    n.Round(places_ - point_);
    return n;
  }
  void Append(std::string& out, const Digits& n) const {  // n is rounded
    int places = point_ - std::min(firstZero_, point_), decimals = std::max(n.Decimals(), lastZero_ - point_);
    int place = point_;
    for (std::size_t i = 0; i < parts_.size(); ++i) {
      char c = parts_[i];
      if (c == '\\') out += parts_[++i];
      else if (c == '.') {
        if (point_ == 0) AppendInteger(out, n, 0, false);  // without a place of their own
        if (decimals > 0) out += '.';
      } else {
        int top = place == point_ && place > 0 ? std::max(n.point, place) : place;  // the first takes more
        for (; top >= place; --top)
          if (top > 0 ? top <= std::max(n.point, places) : -top < decimals) {
            out += n.At(top);
            if (grouped_ && top > 1 && top % 3 == 1) out += ',';
          }
        --place;
      }
    }
  }

 private:
  void Literal(char c) {
    parts_ += '\\';
    parts_ += c;
  }
  void Place(char c) {
    if (commas_ && point_ < 0) {
      grouped_ = true;
      commas_ = 0;
    }
    if (c == '0') {
      firstZero_ = std::min(firstZero_, places_);
      lastZero_ = places_ + 1;
    }
    ++places_;
    parts_ += c;
  }

  std::string parts_;  // places, the point, and \x for any other character
  int places_ = 0, point_ = -1, firstZero_ = INT_MAX, lastZero_ = 0, commas_ = 0, shift_ = 0;
  bool grouped_ = false;
};

// "positive;negative;zero", the later ones may be missing.
void AppendPattern(std::string& out, const Digits& n, std::string_view how) {
  std::string_view sections[3];
  std::size_t count = 0;
  for (char quote = 0; count < 3; ++count) {
    std::size_t end = 0;
    for (; end < how.size() && (quote || how[end] != ';'); ++end)
      if (how[end] == '\\') ++end;
      else if (quote ? how[end] == quote : how[end] == '\'' || how[end] == '"') quote = quote ? 0 : how[end];
    sections[count] = how.substr(0, end);
    if (end >= how.size()) {
      ++count;
      break;
    }
    how.remove_prefix(end + 1);
  }
  bool own = n.negative && !sections[1].empty();
  Pattern pattern(sections[own]);
  Digits rounded = pattern.Rounded(n);
  if (rounded.digits.empty() && !sections[2].empty()) return Pattern(sections[2]).Append(out, {});
  if (rounded.negative && !own) out += '-';
  pattern.Append(out, rounded);
}

bool IsLetter(char c) { return (c | 32) >= 'a' && (c | 32) <= 'z'; }

}  // namespace

// False when the value can't be written like that; nothing is added then.
bool AppendValue(std::string& out, const FormatArg& value, std::string_view how) {
  using Kind = FormatArg::Kind;
  if (value.kind_ == Kind::Text) return out += value.text_, true;
  if (value.kind_ == Kind::Time)
    return out += DateTime{value.integer_}.Format(how.empty() ? "M/d/yyyy h:mm:ss tt" : std::string(how).c_str()), true;

  bool integer = value.kind_ == Kind::Integer || value.kind_ == Kind::Unsigned;
  int precision = value.kind_ == Kind::Single ? 7 : 15;
  if (!integer && !std::isfinite(value.real_))
    return out += std::isnan(value.real_) ? "NaN" : value.real_ < 0 ? "-Infinity" : "Infinity", true;
  bool negative = value.kind_ == Kind::Integer && value.integer_ < 0;
  auto size = negative ? -std::uint64_t(value.integer_) : std::uint64_t(value.integer_);
  Digits n = integer ? OfInteger(size, negative) : OfReal(value.real_, precision);

  if (how.empty()) return AppendPlain(out, n, integer ? 20 : precision), true;
  if (IsLetter(how[0]) && how.size() <= 3 &&
      std::all_of(how.begin() + 1, how.end(), [](char c) { return c >= '0' && c <= '9'; })) {
    int count = how.size() > 1 ? std::atoi(std::string(how.substr(1)).c_str()) : -1;
    switch (how[0] | 32) {
      case 'n': AppendFixed(out, n, count < 0 ? 2 : count, true); return true;
      case 'f': AppendFixed(out, n, count < 0 ? 2 : count, false); return true;
      case 'd':
        if (!integer) return false;
        if (n.negative) out += '-';
        AppendInteger(out, n, std::max(count, 1), false);
        return true;
      default: return false;
    }
  }
  AppendPattern(out, n, how);
  return true;
}

std::string FormatValue(const FormatArg& value, std::string_view how) {
  std::string out;
  if (!AppendValue(out, value, how)) AppendValue(out, value, {});
  return out;
}

namespace {

// {index,width:how}
struct Place {
  std::size_t index = 0;
  int width = 0;
  std::string_view how;

  bool Read(std::string_view text) {
    auto colon = text.find(':');
    if (colon != text.npos) how = text.substr(colon + 1);
    text = text.substr(0, colon);
    auto comma = text.find(',');
    if (comma != text.npos && !Number(text.substr(comma + 1), width)) return false;
    return Number(text.substr(0, comma), index) && std::abs(width) < 1000;
  }

 private:
  template <class T>
  static bool Number(std::string_view text, T& number) {
    while (!text.empty() && text.front() == ' ') text.remove_prefix(1);
    while (!text.empty() && text.back() == ' ') text.remove_suffix(1);
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size();
  }
};

std::size_t Characters(std::string_view utf8) {
  return std::size_t(std::count_if(utf8.begin(), utf8.end(), [](char c) { return (c & 0xC0) != 0x80; }));
}

}  // namespace

std::string FormatArgs(std::string_view pattern, std::span<const FormatArg> values) {
  std::string out;
  out.reserve(pattern.size() + 16 * values.size());
  while (!pattern.empty()) {
    auto brace = std::min(pattern.find_first_of("{}"), pattern.size());
    out += pattern.substr(0, brace);
    pattern.remove_prefix(brace);
    if (pattern.size() > 1 && pattern[0] == pattern[1]) {  // doubled: the brace itself
      out += pattern[0];
      pattern.remove_prefix(2);
      continue;
    }
    auto end = std::min(pattern.find('}'), pattern.size());
    Place place;
    std::string text;
    if (end > 0 && end < pattern.size() && place.Read(pattern.substr(1, end - 1)) &&
        place.index < values.size() && AppendValue(text, values[place.index], place.how)) {
      auto fill = std::max<std::ptrdiff_t>(0, std::abs(place.width) - std::ptrdiff_t(Characters(text)));
      if (place.width > 0) out.append(std::size_t(fill), ' ');
      out += text;
      if (place.width < 0) out.append(std::size_t(fill), ' ');
    } else {
      // "{ {0}": only the first brace is loose.
      if (end > 1 && pattern.substr(1, end - 1).find('{') != std::string_view::npos) end = 0;
      out += pattern.substr(0, std::min(end + 1, pattern.size()));
    }
    pattern.remove_prefix(std::min(end + 1, pattern.size()));
  }
  return out;
}

}  // namespace engine
