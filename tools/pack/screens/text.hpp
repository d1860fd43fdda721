#pragma once
// The text in which screens are arranged. A line is an object, its words say what it is, and the lines
// indented below it stand in it:
//
//   window 480                              # the rest of a line is a remark
//     textTitle title
//     row: icon 48, nameText grow           what stands in a row; a: b: c, d has c and d in b
//     star{1-3} 9000{}                      three lines
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace screens {

struct Place {
  std::string file;
  int line = 0;
};
using Report = std::function<void(const Place&, const std::string& what)>;

struct Word {
  enum Kind { Name, Saying, Setting } kind = Name;  // row; "a text"; color=veil
  std::string text, value;                          // a setting's value
};
struct Line {
  Place at;
  std::vector<Word> words;
  std::vector<Line> below;
};

std::vector<Line> ReadLines(std::string_view text, const std::string& file, const Report& report);

// "closeBtn" is "Close", "PopupYesNo" "Yes No"
std::string ReadableName(std::string_view name);

// `; do you mean "textTitle"?`, or nothing when no word is close
std::string Suggestion(std::string_view wrong, const std::vector<std::string>& known);

}  // namespace screens
