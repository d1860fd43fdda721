#pragma once
// Words that players must not write. Case doesn't matter, and neither do separators put inside a word.
#include <map>
#include <string>
#include <string_view>

class SlangList {
 public:
  enum Kind { Chat, Nickname };
  explicit SlangList(Kind kind) : kind_(kind) {}

  void Add(std::string_view word);
  void Clear() { root_ = {}; any_ = false; }
  bool Empty() const { return !any_; }
  bool Contains(std::string_view text) const;          // in a nickname, any space or punctuation counts too
  std::string Masked(std::string_view text) const;     // a star for each character of a word

 private:
  struct Letter { std::map<char16_t, Letter> next; bool ends = false; };
  bool Ignorable(char16_t c, std::size_t at) const;
  std::size_t Match(std::u16string_view text) const;   // how many leading units a word covers

  Kind kind_;
  Letter root_;
  bool any_ = false;
};
