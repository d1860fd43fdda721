#pragma once
// Fonts, and texts laid out in lines. Layouts count in canvas units, whatever the screen's resolution.
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/sprite.hpp"
#include "engine/draw/material.hpp"
#include "engine/math.hpp"
#include "engine/shared.hpp"

namespace engine {

struct Font : Shared {
  std::string name;
  std::vector<std::string> files;         // the first that has a character draws it
  std::vector<std::string> boldFiles;
  Ref<Material> material;                 // used where a text has none of its own

  // From a bundle; its files are those of the system: {"files": ["truetype/noto/NotoSans-Regular.ttf"]}
  static Ref<Font> Read(const AssetFile& file);
  static Ref<Font> Default();             // Latin, Greek, Cyrillic, Korean, Chinese and Japanese
  static Ref<Font> Named(const std::string& name);  // the default one for an unknown name
};
bool ReadValue(const Json& json, Ref<Font>& value);
void WriteValue(Json& json, const Ref<Font>& value);

struct TextStyle {
  Ref<Font> font;
  float size = 24;
  bool bold = false, rich = true, wrap = true;
  int overflow = 0;                       // what does not fit: 0 spills, 1 ends in "…", 2 is cut
  float lineSpacing = 1;
  int align = 0;                          // -1 left, 0 centre, 1 right
};

struct Glyph {
  char32_t character = 0;
  // its left end on the baseline, from the upper left corner; y grows downwards
  Vec2 at;
  float size = 0, advance = 0;
  Color color;                            // white: the text's own
  Ref<Sprite> sprite;                     // in place of a character
  bool tinted = false, bold = false, italic = false, underline = false, strike = false;
};

struct TextLayout : Shared {
  std::vector<Glyph> glyphs;              // one for each character that was laid out, line breaks included
  Vec2 size;                              // of the whole text
  int lines = 0;
};
// width 0: no limit
Ref<TextLayout> LayOut(std::string_view text, const TextStyle& style, float width, float height = 0);

// Texts with tags
std::string FirstCharacters(std::string_view text, int count);       // tags stay whole and closed
int CountCharacters(std::string_view text);                          // tags not counted

}  // namespace engine
