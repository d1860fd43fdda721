#pragma once
// Font files, opened once.
#include <SDL_ttf.h>

#include <string>
#include <unordered_map>

#include "engine/draw/font.hpp"

namespace engine {

struct Face {
  TTF_Font* measure = nullptr;            // at a fixed size
  TTF_Font* draw = nullptr;               // at the size drawn last
  int drawSize = 0, outline = 0;
  bool italic = false;
  std::string file;
  // in shares of the font size; negative: it lacks the character
  std::unordered_map<char32_t, float> advances;

  float Advance(char32_t c);
  TTF_Font* At(int pixels, int outlineWidth, bool leaning);  // for drawing
};

struct FoundFace { Face* face; float advance; };
FoundFace FaceFor(const Font& font, bool bold, char32_t c);  // face may be none: nothing has it

inline constexpr float Ascent = 0.98f, Descent = 0.24f;  // of a line, in shares of the font size

}  // namespace engine
