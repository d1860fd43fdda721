#pragma once
// Texts with tags, read piece by piece: "a <color=#f00>red</color> word".
#include <optional>
#include <string_view>

#include "engine/math.hpp"

namespace engine {

struct TextPiece {                            // a character, or a tag that is none
  std::size_t from, to;
  char32_t character = 0;                 // 0: a tag; a line break and a sprite count as characters
  std::string_view name, value;           // of the tag
  bool closes = false;
};

class TagReader {
 public:
  explicit TagReader(std::string_view text, bool rich = true) : text_(text), rich_(rich) {}
  bool Next(TextPiece& piece);

 private:
  bool Tag(TextPiece& piece);
  std::string_view text_;
  std::size_t at_ = 0;
  bool rich_, plain_ = false;
};

std::optional<Color> TagColor(std::string_view value);  // with quotes or without

}  // namespace engine
