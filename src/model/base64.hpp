#pragma once
// Bytes as text: the standard alphabet, padded, without line breaks.
#include <string>
#include <string_view>

std::string ToBase64(std::string_view bytes);
std::string FromBase64(std::string_view text);  // throws CodecError at anything that ToBase64 would not write
