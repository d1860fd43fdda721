/*
 * Turns bytes to padded text and back, then offers near misses such as missing padding, a line
 * break or a dash, which must all give nothing.
 */
#include "engine/base64.hpp"

#include <gtest/gtest.h>

using namespace engine;

TEST(Base64, TakesOnlyWhatItWrites) {
  for (auto [bytes, text] :
       {std::pair("", ""), {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"\xfb\xff\xfe\x01", "+//+AQ=="}}) {
    EXPECT_EQ(ToBase64(bytes), text);
    EXPECT_EQ(FromBase64(text), bytes);
  }
  for (auto text : {"Zg", "Zg=", "Z===", "Zm9v\n", "Zm-v", "Zg==Zg==", "===="}) EXPECT_FALSE(FromBase64(text)) << text;
}
