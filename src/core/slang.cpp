/*
 * Finds listed words in a text by a tree with one branch for each lower-case UTF-16 unit. Add
 * grows the tree, Match measures a word from one starting point, and Contains and Masked move that
 * point through the text.
 */
#include "core/slang.hpp"

#include <locale.h>
#include <wctype.h>

#include "engine/utf16.hpp"

namespace {

constexpr std::u16string_view Punctuation = u" `~!@#$%^&*()-_=+\\|[{]};:'\",<.>/?", ChatSeparators = u"#%\\'\"";

// Changes units in place and leaves surrogates alone, so the length stays the same. Masked needs
// that, as it uses one index for both texts.
std::u16string Lower(std::string_view text) {
  static const locale_t everywhere = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  auto units = engine::ToUtf16(text);
  for (auto& c : units)
    if (c < 0xd800 || c > 0xdfff) c = char16_t(towlower_l(wint_t(c), everywhere));
  return units;
}

}  // namespace

bool SlangList::Ignorable(char16_t c, std::size_t at) const {
  if (kind_ == Nickname) return Punctuation.find(c) != Punctuation.npos;
  // In chat a leading space isn't passed over, so a match doesn't begin on the space before a
  // word.
  return (c == u' ' && at > 0) || ChatSeparators.find(c) != ChatSeparators.npos;
}

void SlangList::Add(std::string_view word) {
  auto* letter = &root_;
  for (auto c : Lower(word)) letter = &letter->next[c];
  letter->ends = any_ = true;
}

// One path only: a separator that goes on with a word is followed, any other is passed over, and a
// letter that leads nowhere ends the match with the longest word so far.
std::size_t SlangList::Match(std::u16string_view text) const {
  auto* letter = &root_;
  std::size_t at = 0, matched = 0;
  bool stepped = false;
  while (at < text.size()) {
    for (; at < text.size() && Ignorable(text[at], at); ++at) {
      if (kind_ == Chat && text[at] == u' ') continue;
      if (auto next = letter->next.find(text[at]); next != letter->next.end()) letter = &next->second;
      // Separators right after a complete word are covered too: with the word "bad", "bad#x" gives
      // 4.
      if (letter->ends) matched = at + 1;
    }
    if (at == text.size()) break;
    auto next = letter->next.find(text[at]);
    if (next == letter->next.end()) return matched;
    letter = &next->second;
    stepped = true;
    ++at;
    if (letter->ends) matched = at;
  }
  return stepped && letter->ends ? text.size() : matched;
}

bool SlangList::Contains(std::string_view text) const {
  if (Empty()) return false;
  auto lower = Lower(text);
  for (std::size_t i = 0; i < lower.size(); ++i) {
    if (kind_ == Nickname && Punctuation.find(lower[i]) != Punctuation.npos) return true;
    if (Match(std::u16string_view(lower).substr(i))) return true;
  }
  return false;
}

std::string SlangList::Masked(std::string_view text) const {
  if (Empty()) return std::string(text);
  auto original = engine::ToUtf16(text), lower = Lower(text);
  std::u16string masked;
  for (std::size_t i = 0; i < original.size();) {
    auto covered = Match(std::u16string_view(lower).substr(i));
    if (!covered) { masked += original[i++]; continue; }
    // Spaces within the covered part are left out and get no star: with the word "bad", "b a#d" is
    // covered for 5 units and becomes "****".
    for (; covered; --covered, ++i) if (original[i] != u' ') masked += u'*';
  }
  return engine::FromUtf16(masked);
}
