/*
 * Checks how SlangList masks listed words in chat and which nicknames it finds fault with.
 */
#include <gtest/gtest.h>

#include "core/slang.hpp"

TEST(Slang, MasksWordsThroughSeparatorsAndCase) {
  SlangList list(SlangList::Chat);
  EXPECT_EQ(list.Masked("abc"), "abc");
  for (auto* word : {"abc", "ab", "Né"}) list.Add(word);
  // A space within or after a match vanishes and # becomes a star: "ab cd" holds "abc" across the
  // space and gives "***d". An exclamation mark breaks a word up. É gets one star, though it takes
  // two bytes.
  const std::pair<const char*, const char*> cases[] = {
      {"Abc", "***"},   {"a b c", "***"}, {"xab", "x**"},   {"abd", "**d"}, {"ab cd", "***d"}, {"abc#x", "****x"},
      {"#abc", "****"}, {" abc", " ***"}, {"a!bc", "a!bc"}, {"ab  ", "**"}, {"NÉ!", "**!"}};
  for (auto [text, masked] : cases) EXPECT_EQ(list.Masked(text), masked) << text;
}

TEST(Slang, NicknamesHaveNoPunctuationEither) {
  SlangList list(SlangList::Nickname);
  EXPECT_FALSE(list.Contains("a b"));  // no list, no test
  list.Add("abc");
  for (auto* bad : {"xABCx", "two words", "dot."}) EXPECT_TRUE(list.Contains(bad)) << bad;
  EXPECT_FALSE(list.Contains("abd"));
}
