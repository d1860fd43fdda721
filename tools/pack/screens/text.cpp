/*
 * Reads indented text into a tree of lines and makes names fit to show or to compare. ReadLines
 * has a LineReader take each line apart, hangs the result below the right line by its indent, and
 * at the end has Spread write out patterns such as star{1-3}. A mistake in a line is thrown as
 * Mistake, caught in ReadLines and reported with its place, so the other lines are still read.
 * ReadableName and Suggestion stand apart from this and work on single names.
 */
#include "text.hpp"

#include <algorithm>
#include <cstdio>
#include <numeric>
#include <sstream>

namespace screens {

namespace {

// Ends the reading of one line; ReadLines adds the place when it reports it.
struct Mistake { std::string what; };

// Not "#f0b24a".
bool IsRemark(std::string_view text) { return text[0] == '#' && (text.size() == 1 || text[1] == ' '); }

// The words of one line of text; `a: b, c` has its b and c below it.
class LineReader {
 public:
  LineReader(std::string_view text, Place at) : text_(text), line_{.at = std::move(at)} {}

  // Good for one call, as the finished line is moved out. An empty last line means that the text
  // stopped after a comma, as in "a: b,".
  Line Read() {
    while (SkipSpace()) {
      if (text_[at_] == ':') StartBelow();
      else if (text_[at_] == ',') Next();
      else Last().words.push_back(ReadWord());
    }
    if (Last().words.empty()) throw Mistake{"something is missing at its end"};
    return std::move(line_);
  }

 private:
  bool SkipSpace() {
    while (at_ < text_.size() && (text_[at_] == ' ' || text_[at_] == '\r')) ++at_;
    // A remark can begin only where a word could, so a # inside a word belongs to the word.
    return at_ < text_.size() && !IsRemark(text_.substr(at_));
  }
  // The line that gets the next word: the newest one below the holder, or the whole line before
  // any colon.
  Line& Last() { return holder_ ? holder_->below.back() : line_; }
  void StartBelow() {                                 // what follows stands in what is before the last colon
    auto& holder = Last();
    if (holder.words.empty()) throw Mistake{"nothing stands before \":\""};
    ++at_;
    if (!SkipSpace()) return;                         // `a:` alone, with lines below
    holder.below.push_back({.at = line_.at});
    // The pointer stays valid because from now on only this holder's list grows; the lists further
    // out, in which the holder itself stands, get nothing more. In "a: b: c, d" the holder is
    // first a, then b, so c and d stand in b.
    holder_ = &holder;
  }
  void Next() {
    // A comma separates only what stands below something, so "a, b" is a mistake, and so is "a: ,
    // b".
    if (!holder_ || Last().words.empty()) throw Mistake{"there is a comma too many"};
    ++at_;
    holder_->below.push_back({.at = line_.at});
  }

  Word ReadWord() {
    if (text_[at_] == '"') return {Word::Saying, Quoted(), {}};
    // Only the first = divides: color=veil has the text "color" and the value "veil", and a
    // further = would belong to the value.
    Word word{Word::Name, Plain("="), {}};
    if (at_ < text_.size() && text_[at_] == '=') {
      ++at_;
      word.kind = Word::Setting;
      word.value = at_ < text_.size() && text_[at_] == '"' ? Quoted() : Plain("");
    }
    return word;
  }
  std::string Plain(std::string_view ends) {
    auto from = at_;
    for (int open = 0; at_ < text_.size(); ++at_) {
      char c = text_[at_];
      // Counts open brackets, so that the comma in star{a,b} does not end the word. A space ends
      // it even inside brackets.
      open += (c == '{' || c == '[') - (c == '}' || c == ']');
      bool last = at_ + 1 == text_.size() || text_[at_ + 1] == ' ';  // "bundle:asset" is one word
      if (c == ' ' || c == '\r' || ends.find(c) != ends.npos || (open <= 0 && (c == ',' || (c == ':' && last)))) break;
    }
    if (at_ == from) throw Mistake{std::string("unexpected ") + text_[at_]};
    return std::string(text_.substr(from, at_ - from));
  }
  std::string Quoted() {
    std::string said;
    for (++at_; at_ < text_.size() && text_[at_] != '"'; ++at_) {
      // After a backslash, n is a line break and any other character stands for itself, so \" puts
      // a quotation mark into the text.
      if (text_[at_] == '\\' && at_ + 1 < text_.size()) said += text_[++at_] == 'n' ? '\n' : text_[at_];
      else said += text_[at_];
    }
    if (at_ == text_.size()) throw Mistake{"a quotation mark is missing"};
    ++at_;
    return said;
  }

  std::string_view text_;
  std::size_t at_ = 0;
  Line line_;
  Line* holder_ = nullptr;                            // of what is being read
};

// "star{1-3}" and "star{a,b}" stand for several lines; in each, {} is what differs.
std::vector<std::string> Alternatives(const std::string& inside) {
  std::vector<std::string> all;
  // "1-3" gives 1, 2 and 3. A range of more than 100 numbers is not counted out but taken as a
  // list, here with a single entry. A range that runs backwards gives nothing, and its line
  // disappears.
  if (int from, to; std::sscanf(inside.c_str(), "%d-%d", &from, &to) == 2 && to - from < 100) {
    for (; from <= to; ++from) all.push_back(std::to_string(from));
    return all;
  }
  std::istringstream list(inside);
  for (std::string one; std::getline(list, one, ',');) all.push_back(one);
  return all;
}
// Fills in the lines below as well. The loop ends because the new text comes from before the first
// closing brace and so cannot bring in another {}.
void Replace(Line& line, const std::string& with) {
  for (auto& word : line.words)
    for (auto* text : {&word.text, &word.value})
      for (std::size_t at; (at = text->find("{}")) != text->npos;) text->replace(at, 2, with);
  for (auto& below : line.below) Replace(below, with);
}
// Replaces each pattern by its lines, in place: "star{1-3} 9000{}" becomes star1 90001, star2
// 90002 and star3 90003.
void Spread(std::vector<Line>& lines) {
  for (std::size_t i = 0; i < lines.size(); ++i) {
    std::size_t word = 0, open = std::string::npos;
    // Only names are patterns, not quoted texts or settings. A {} is no pattern but a gap to be
    // filled.
    for (; word < lines[i].words.size(); ++word)
      if (auto& w = lines[i].words[word];
          w.kind == Word::Name && (open = w.text.find('{')) != w.text.npos && w.text[open + 1] != '}')
        break;
    if (word < lines[i].words.size()) {
      // A copy, since the line itself is erased before its successors go in.
      auto pattern = lines[i];
      auto text = pattern.words[word].text;
      auto close = text.find('}', open);
      std::vector<Line> all;
      for (auto& one : Alternatives(text.substr(open + 1, close == text.npos ? close : close - open - 1))) {
        all.push_back(pattern);
        all.back().words[word].text = text.substr(0, open) + one + (close == text.npos ? "" : text.substr(close + 1));
        Replace(all.back(), one);
      }
      lines.erase(lines.begin() + std::ptrdiff_t(i));
      lines.insert(lines.begin() + std::ptrdiff_t(i), all.begin(), all.end());
      // At 0 this wraps round, and the ++i of the loop brings it back to 0.
      --i;                                   // again: there may be another one in it
      continue;
    }
    // Lines below have their turn only when this line has no pattern left. A {} in them is
    // therefore filled by the outer pattern, not by one of their own.
    Spread(lines[i].below);
  }
}

}  // namespace

std::vector<Line> ReadLines(std::string_view text, const std::string& file, const Report& report) {
  // An indent and the list to which lines with that indent are added.
  struct Open { std::size_t indent; std::vector<Line>* lines; };
  std::vector<Line> all;
  std::vector<Open> open{{0, &all}};  // whose lines may still follow; nothing is added to those further out
  int number = 0;
  for (std::size_t from = 0; from < text.size(); ++number) {
    auto end = std::min(text.find('\n', from), text.size());
    auto line = text.substr(from, end - from);
    from = end + 1;
    auto indent = line.find_first_not_of(' ');
    // Blank lines and remarks count for the line number but leave the levels open.
    if (indent == line.npos || IsRemark(line.substr(indent)) || line[indent] == '\r') continue;
    Place at{file, number + 1};
    try {
      if (line[indent] == '\t') throw Mistake{"lines are indented with spaces"};
      auto read = LineReader(line, at).Read();
      while (open.size() > 1 && indent < open.back().indent) open.pop_back();
      // A deeper line begins a level below the last line. With indents 0, 4 and 2, the third line
      // closes level 4 and then opens one below the first line, so it stands beside the second.
      if (indent > open.back().indent) {
        if (open.back().lines->empty()) throw Mistake{"nothing stands above this indented line"};
        open.push_back({indent, &open.back().lines->back().below});
      }
      open.back().lines->push_back(std::move(read));
    } catch (const Mistake& mistake) {
      report(at, mistake.what);
    }
  }
  // Waits for the end, because a pattern is copied with all that stands below it, and because the
  // open levels point into these lists.
  Spread(all);
  return all;
}

std::string Suggestion(std::string_view wrong, const std::vector<std::string>& known) {
  auto distance = [&](const std::string& other) {     // letters to add, drop, change or swap
    std::vector<std::size_t> before, above(other.size() + 1), row(other.size() + 1);
    std::iota(above.begin(), above.end(), 0);
    // Three rows are enough: above is the one just finished, and before, the one preceding it, is
    // needed for swaps.
    for (std::size_t i = 1; i <= wrong.size(); ++i, before = above, std::swap(above, row)) {
      row[0] = i;
      for (std::size_t j = 1; j <= other.size(); ++j) {
        bool same = std::tolower(std::uint8_t(wrong[i - 1])) == std::tolower(std::uint8_t(other[j - 1]));
        row[j] = std::min({above[j] + 1, row[j - 1] + 1, above[j - 1] + !same});
        if (i > 1 && j > 1 && wrong[i - 1] == other[j - 2] && wrong[i - 2] == other[j - 1])
          row[j] = std::min(row[j], before[j - 2] + 1);
      }
    }
    return above.back();
  };
  const std::string* nearest = nullptr;
  // The longer the word, the more may differ: six letters allow up to three changes. "hieght" is
  // one swap away from "height". Among equally near words the first stays.
  std::size_t least = wrong.size() / 3 + 2;
  for (auto& one : known)
    if (auto far = distance(one); far < least) least = far, nearest = &one;
  return nearest ? "; do you mean \"" + *nearest + "\"?" : "";
}

static bool BeginsWord(std::string_view name, std::size_t i) {
  // Places outside the name read as a space. This also covers i - 1 at the first letter, where it
  // wraps to a huge number.
  auto at = [&](std::size_t place) { return place < name.size() ? std::uint8_t(name[place]) : std::uint8_t(' '); };
  auto before = at(i - 1), letter = at(i);
  if (std::isdigit(letter)) return std::isalpha(before);
  // A capital begins a word after a small letter, or after any letter if a small one follows:
  // HPBar is split into HP and Bar.
  return std::isupper(letter) && (std::islower(before) || (std::isalpha(before) && std::islower(at(i + 1))));
}
std::string ReadableName(std::string_view name) {
  static constexpr std::string_view ends[] = {"Button", "Btn",    "Text",   "Txt", "Label", "Image",
                                              "Img",    "Toggle", "Slider", "Obj", "Go",    "Trans"};
  static constexpr std::string_view starts[] = {"Popup", "btn",    "text", "txt", "img",
                                                "image", "toggle", "obj",  "m_",  "_"};
  auto full = name;
  // At most one ending goes, and never the whole name: okBtnText keeps its Btn, and Button stays
  // Button.
  for (auto end : ends)
    if (name.ends_with(end) && name.size() > end.size()) {
      name.remove_suffix(end.size());
      break;
    }
  for (auto start : starts)
    if (name.starts_with(start) && name.size() > start.size() && !std::islower(std::uint8_t(name[start.size()]))) {
      name.remove_prefix(start.size());
      break;
    }
  if (name.empty()) name = full;
  std::string words;
  for (std::size_t i = 0; i < name.size(); ++i) {
    if (BeginsWord(name, i) && !words.empty() && words.back() != ' ') words += ' ';
    words += name[i] == '_' ? ' ' : words.empty() ? char(std::toupper(std::uint8_t(name[i]))) : name[i];
  }
  return words;
}

}  // namespace screens
