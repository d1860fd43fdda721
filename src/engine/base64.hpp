#pragma once
// Bytes as text: the standard alphabet, padded, without line breaks.
#include <optional>
#include <string>
#include <string_view>

namespace engine {

std::string ToBase64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);  // none when it is no such text

}  // namespace engine
