/*
 * Checks AES on texts, which answers the failures tried here with an empty string, AES on raw
 * bytes, which throws on a wrong password, and the UTF-16 conversions with whole and broken input.
 */
#include "engine/crypto.hpp"
#include "engine/base64.hpp"

#include <gtest/gtest.h>

#include "engine/utf16.hpp"

using namespace engine;

// The expected texts were made with the openssl command and Python's hashlib.
TEST(Crypto, TextsAgreeWithOtherPrograms) {
  const std::string key = "0123456789abcdef0123456789abcdef";
  AESENC::AES aes;
  EXPECT_EQ(aes.AESEncrypt256("문자 text", key), "N3svr4uUEz9GjrVHyn4CAQ==");
  // Even an empty text gives a block of 16 bytes, as padding is added.
  EXPECT_EQ(aes.AESEncrypt256("", key), "iqNiQf3o3wVNwyXGxpW4ng==");
  EXPECT_EQ(aes.AESEncrypt256("text", key.substr(0, 24)), "72LECGzNJAEBLjEju1BoCw==");
  EXPECT_EQ(aes.AESDecrypt256("N3svr4uUEz9GjrVHyn4CAQ==", key), "문자 text");
  EXPECT_EQ(aes.AESEncrypt128("문자 text", "열쇠key"), "eIcfqzPbhUsB1aIf4dDjIQ==");
  EXPECT_EQ(aes.AESDecrypt128("eIcfqzPbhUsB1aIf4dDjIQ==", "열쇠key"), "문자 text");
}

TEST(Crypto, TextErrorsGiveNothing) {
  const std::string key = "0123456789abcdef0123456789abcdef";
  AESENC::AES aes;
  EXPECT_EQ(aes.AESEncrypt256("text", "ten digits"), "");
  EXPECT_EQ(aes.AESDecrypt256("no Base64!", key), "");
  EXPECT_EQ(aes.AESDecrypt256("N3svr4uUEz9GjrVHyn4CAQ==", std::string(32, 'x')), "");
}

TEST(Crypto, BytesNeedTheirPassword) {
  AESENC::AESEncrypt aes;
  // The length 6 is needed, as the constructor would otherwise stop at the zero byte.
  const std::string data("data\0\1", 6), cipher = aes.AESEncrypt256(data, "password");
  EXPECT_EQ(ToBase64(cipher), "M2ScmSO5f39Fepy0gV8pAA==");
  EXPECT_EQ(aes.AESDecrypt256(cipher, "password"), data);
  EXPECT_THROW(aes.AESDecrypt256(cipher, "Password"), std::runtime_error);
}

TEST(Utf16, CountsUnitsAndSurvivesDamage) {
  // 1 + 1 + 1 + 2: the cat lies beyond U+FFFF and takes a surrogate pair.
  EXPECT_EQ(Utf16Length("a문é🐱"), 5u);
  EXPECT_EQ(FromUtf16(ToUtf16("a문é🐱")), "a문é🐱");
  // The lone byte ff and the cut-off sequence e3 81 become one replacement character each.
  EXPECT_EQ(FromUtf16(ToUtf16("a\xff\xe3\x81")), "a\uFFFD\uFFFD");
  EXPECT_EQ(FromUtf16(std::u16string{0xD83D, u'x', 0xDC31}), "\uFFFDx\uFFFD");
}
