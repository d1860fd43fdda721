/*
 * Reads the style text into colours, looks and the usual words for members and buttons, and
 * answers questions about them by name. ReadStyle puts the built-in basics before the caller's
 * lines, so that the caller's settings replace them one by one. It goes through the lines twice,
 * since looks refer to colours that may be defined further down. Mistakes go to the report and
 * reading goes on, so a Style always comes back. Values stay text and are converted when a Look is
 * asked for them.
 */
#include "style.hpp"

#include <algorithm>
#include <charconv>

namespace screens {

namespace {

// What ReadStyle checks a value against. Numbers and colours are tested; flags and texts are taken
// as they are.
enum class Kind { Number, Color, Flag, Text };
// The settings a look can have. One that is not listed here is reported and dropped, so a new
// setting needs an entry. std::less<> allows the search by string_view in IsLook.
const std::map<std::string, Kind, std::less<>> Known{
    {"width", Kind::Number}, {"height", Kind::Number}, {"most", Kind::Number},   {"pad", Kind::Number},
    {"padY", Kind::Number},  {"gap", Kind::Number},    {"corner", Kind::Number}, {"border", Kind::Number},
    {"size", Kind::Number},  {"each", Kind::Number},   {"off", Kind::Number},    {"fill", Kind::Color},
    {"edge", Kind::Color},   {"lower", Kind::Color},   {"shadow", Kind::Color},  {"ink", Kind::Color},
    {"chosen", Kind::Color}, {"strip", Kind::Color},   {"lines", Kind::Flag},    {"bold", Kind::Flag},
    {"fit", Kind::Flag},     {"full", Kind::Flag},     {"hidden", Kind::Flag},   {"plain", Kind::Flag},
    {"grow", Kind::Flag},    {"align", Kind::Text},    {"flow", Kind::Text},     {"at", Kind::Text},
    {"says", Kind::Text},    {"picture", Kind::Text},  {"press", Kind::Text},    {"open", Kind::Text},
    {"display", Kind::Flag}};

std::string Lower(std::string_view text) {
  std::string lower(text);
  for (char& c : lower) c = char(std::tolower(std::uint8_t(c)));
  return lower;
}
// Takes # with six or eight hexadecimal digits and nothing after them. On failure the colour is
// left untouched, which ColorOf relies on.
bool ReadColor(const std::string& text, engine::Color& color) {
  unsigned value = 0;
  auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
  if (text[0] != '#' || error != std::errc() || end != text.data() + text.size() ||
      (text.size() != 7 && text.size() != 9))
    return false;
  // Six digits get full opacity in the lowest byte: #f0b24a becomes 0xF0B24AFF.
  color = engine::Color::Hex(text.size() == 9 ? value : value << 8 | 0xFF);
  return true;
}

}  // namespace

// Settings of the other look replace those of the same name; the rest stay.
void Look::Add(const Look& other) {
  for (auto& [name, value] : other.values_) values_[name] = value;
}
// The fallback is for a missing setting only. One that is there but does not begin with a number
// gives 0.
float Look::Number(std::string_view name, float otherwise) const {
  auto found = values_.find(name);
  return found == values_.end() ? otherwise : std::strtof(found->second.c_str(), nullptr);
}
std::string Look::Text(std::string_view name, std::string_view otherwise) const {
  auto found = values_.find(name);
  return std::string(found == values_.end() ? otherwise : found->second);
}

// Names from the style go first, then the text is read as a colour itself. If it is neither, the
// result is a default Color.
engine::Color Style::ColorOf(std::string_view name) const {
  engine::Color color;
  if (auto found = colors.find(name); found != colors.end()) return found->second;
  ReadColor(std::string(name), color);
  return color;
}
std::string Style::SoundOf(std::string_view deed) const {
  auto sounds = looks.find("sounds");
  return sounds == looks.end() ? "" : sounds->second.Text(deed);
}
// The first entry whose text is in the name wins, in the order of the lines, so "icon" above
// "iconlock" also catches iconLock. The pointer leads into this Style and holds only while its
// entries stay unchanged.
const std::vector<Word>* Style::WordsFor(std::string_view member) const {
  auto lower = Lower(member);
  for (auto& [part, words] : named)
    if (lower.find(part) != lower.npos) return &words;
  return nullptr;
}
// Unlike WordsFor, this wants the whole readable name: OkBtn reads "Ok" and is found as "ok".
const std::vector<Word>* Style::SaidBy(std::string_view readableName) const {
  auto found = says.find(Lower(readableName));
  return found == says.end() ? nullptr : &found->second;
}
bool Style::IsLook(std::string_view setting) { return Known.count(setting); }
std::vector<std::string> Style::Words() const {
  std::vector<std::string> words;
  for (auto& [name, look] : looks) words.push_back(name);
  return words;
}

// What arranges works without a style, too.
constexpr std::string_view Basics = R"(
row: flow row
column: flow column
grid: flow grid
header: flow row
page: flow row, full, grow
body: flow row, full, grow
foot: flow row, align center
cell: flow row
window: align center
screen: at over
close: at top right
behind: at over, plain
little: fit
space: grow
)";

Style ReadStyle(std::string_view text, const std::string& file, const Report& report) {
  Style style;
  // These looks exist even when no line describes them, so Words lists them too.
  for (auto* word :
       {"tabs", "panel", "scroll", "line", "bar", "title", "text", "act", "back", "roomy", "tip", "whole", "faint"})
    style.looks[word];
  auto lines = ReadLines(Basics, "", report), own = ReadLines(text, file, report);
  lines.insert(lines.end(), own.begin(), own.end());
  for (auto& line : lines) {                          // colours first: looks name them
    // A colour is a line of two words with nothing below it, and any other line is left to the
    // second pass.
    if (!line.below.empty() || line.words.size() != 2) continue;
    if (engine::Color color; ReadColor(line.words[1].text, color)) style.colors[line.words[0].text] = color;
    else report(line.at, "\"" + line.words[1].text + "\" is no colour like #f0b24a");
  }
  for (auto& line : lines) {
    auto name = line.words[0].text;
    if (name == "named") {
      // Each name after "named" gets the words of the first line below. For "named lock: cover
      // hidden", members with "lock" in their name get "cover hidden". With nothing below, the
      // line has no effect.
      for (std::size_t i = 1; i < line.words.size() && !line.below.empty(); ++i)
        style.named.emplace_back(Lower(line.words[i].text), line.below[0].words);
      continue;
    }
    if (name == "says" && !line.below.empty()) {
      for (std::size_t i = 1; i < line.words.size(); ++i) style.says[Lower(line.words[i].text)] = line.below[0].words;
      continue;
    }
    // Already handled as a colour in the first pass.
    if (line.below.empty() && line.words.size() == 2) continue;
    auto& look = style.looks[name];
    for (auto& says : line.below) {
      auto& what = says.words[0].text;
      // Further words are joined again: "at top right" gives "at" the value "top right". A flag
      // has no second word and gets "".
      auto value = says.words.size() > 1 ? says.words[1].text : "";
      for (std::size_t i = 2; i < says.words.size(); ++i) value += " " + says.words[i].text;
      auto known = Known.find(what);
      if (known == Known.end()) {
        std::vector<std::string> all;
        for (auto& [one, kind] : Known) all.push_back(one);
        report(says.at, "a look has no \"" + what + "\"" + Suggestion(what, all));
        continue;
      }
      engine::Color color;
      if (known->second == Kind::Color && !style.colors.count(value) && !ReadColor(value, color)) {
        std::vector<std::string> all;
        for (auto& [one, rgb] : style.colors) all.push_back(one);
        report(says.at, "there is no colour \"" + value + "\"" + Suggestion(value, all));
      }
      char* end = nullptr;
      // The number must fill the whole value: "48px" leaves "px" and is reported. An empty value
      // needs its own test, since strtof stops at its end as well.
      if (known->second == Kind::Number && (std::strtof(value.c_str(), &end), value.empty() || *end))
        report(says.at, what + " wants a number");
      // A value reported above is stored all the same; only unknown settings are left out.
      look.Set(what, value);
    }
  }
  return style;
}

}  // namespace screens
