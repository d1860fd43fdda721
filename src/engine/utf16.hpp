#pragma once
// Texts are UTF-8; lengths and a few stored forms count UTF-16 units.
#include <string>
#include <string_view>

namespace engine {

std::u16string ToUtf16(std::string_view text);  // what is no UTF-8 becomes U+FFFD
std::string FromUtf16(std::u16string_view text);
std::size_t Utf16Length(std::string_view text);
std::string Utf16Prefix(std::string_view text, int units);  // never splits a character
char32_t NextCharacter(std::string_view text,
                       std::size_t& at);  // goes on behind it; U+FFFD for what is no UTF-8

}  // namespace engine
