/*
 * Finds the font file that can draw a character, tells how wide it is there, and builds the file
 * lists a Font consists of. FaceFor walks those lists in order and asks each Face for its advance.
 * Faces sit in one table for the whole process, keyed by file, so fonts that name the same file
 * share its handles. A Face holds one handle at a fixed size to measure with, and another that At
 * switches to whatever is drawn next.
 */
#include "engine/draw/font.hpp"

#include <map>
#include <nlohmann/json.hpp>

#include "engine/assets/bundle.hpp"
#include "engine/draw/faces.hpp"
#include "engine/log.hpp"

namespace engine {

// Faces -----------------------------------------------------------------------------------------

namespace {
constexpr int MeasureSize = 256;

TTF_Font* OpenFace(const std::string& file, int pixels) {  // "path#2": the third face of a collection
  // Without a '#' the index is 0, and substr up to npos takes the whole path.
  auto hash = file.rfind('#');
  long index = hash == file.npos ? 0 : std::atol(file.c_str() + hash + 1);
  auto* font = TTF_OpenFontIndex(file.substr(0, hash).c_str(), pixels, index);
  if (font) TTF_SetFontHinting(font, TTF_HINTING_LIGHT_SUBPIXEL);
  return font;
}
Face& FaceOf(const std::string& file) {
  static auto& faces = *new std::map<std::string, Face>;
  // A file that can't be opened stays in the table too, so it is tried and logged once. A map's
  // entries don't move, so pointers to faces stay good.
  auto [at, added] = faces.try_emplace(file);
  if (added) {
    if (!TTF_WasInit()) TTF_Init();
    at->second.file = file;
    at->second.measure = OpenFace(file, MeasureSize);
    if (!at->second.measure) LogWarning("the font {} can't be opened: {}", file, TTF_GetError());
  }
  return at->second;
}
}  // namespace

float Face::Advance(char32_t c) {
  // The -1 goes in first, so a missing character is remembered as well. An advance of 128 at size
  // 256 is kept as 0.5, to be multiplied by any font size.
  auto [at, added] = advances.try_emplace(c, -1.f);
  int advance = 0;
  if (added && measure && TTF_GlyphIsProvided32(measure, c) &&
      TTF_GlyphMetrics32(measure, c, nullptr, nullptr, nullptr, nullptr, &advance) == 0)
    at->second = float(advance) / MeasureSize;
  return at->second;
}
TTF_Font* Face::At(int pixels, int outlineWidth, bool leaning) {
  if (!draw) { draw = OpenFace(file, pixels); drawSize = pixels; }
  if (!draw) return nullptr;
  // Each exchange notes the new value and calls SDL_ttf just for a change. The handle is shared,
  // so what it is set to holds until the next At.
  if (std::exchange(drawSize, pixels) != pixels) TTF_SetFontSize(draw, pixels);
  if (std::exchange(outline, outlineWidth) != outlineWidth) TTF_SetFontOutline(draw, outlineWidth);
  if (std::exchange(italic, leaning) != leaning) TTF_SetFontStyle(draw, leaning ? TTF_STYLE_ITALIC : TTF_STYLE_NORMAL);
  return draw;
}
FoundFace FaceFor(const Font& font, bool bold, char32_t c) {
  for (auto& file : bold && !font.boldFiles.empty() ? font.boldFiles : font.files)
    if (auto& face = FaceOf(file); face.Advance(c) >= 0) return {&face, face.Advance(c)};
  // Control characters and U+200B to U+200F take no room; others that no file has take 0.6 of the
  // size.
  return {nullptr, c < 32 || (c >= 0x200B && c <= 0x200F) ? 0 : 0.6f};
}

// Fonts -----------------------------------------------------------------------------------------

namespace {
std::map<std::string, Ref<Font>>& Fonts() {
  static auto& fonts = *new std::map<std::string, Ref<Font>>;
  return fonts;
}
}  // namespace

Ref<Font> Font::Read(const AssetFile& file) {
  auto json = ReadJson(file.content);
  Ref<Font> font(new Font);
  font->name = file.name;
  auto add = [&](const char* kind, std::vector<std::string>& files) {
    for (auto& one : json.value(kind, std::vector<std::string>()))
      if (auto path = SafeJoin("/usr/share/fonts", one)) files.push_back(*path);
  };
  add("files", font->files);
  add("boldFiles", font->boldFiles);
  return font;
}
Ref<Font> Font::Default() {
  static auto& font = *new Ref<Font>([] {
    const std::string latin = "/usr/share/fonts/truetype/noto/NotoSans-",
                      east = "/usr/share/fonts/opentype/noto/NotoSansCJK-";
    Ref<Font> made(new Font);
    made->name = "default";
    const std::string signs = "/usr/share/fonts/truetype/noto/NotoSansSymbols2-Regular.ttf",
                      more = "/usr/share/fonts/truetype/noto/NotoSansSymbols-";
    // The order decides: a character that several files have is drawn from the first of them.
    made->files = {latin + "Regular.ttf", east + "Regular.ttc#1", signs, more + "Regular.ttf"};
    made->boldFiles = {latin + "Bold.ttf", east + "Bold.ttc#1", signs, more + "Bold.ttf"};
    return made;
  }());
  return font;
}
Ref<Font> Font::Named(const std::string& name) {
  auto found = Fonts().find(name);
  return found == Fonts().end() ? Default() : found->second;
}
bool ReadValue(const Json& json, Ref<Font>& value) {
  std::string name;
  // A JSON null counts as read and leaves the value as it was; an empty name clears it.
  if (!ReadValue(json, name)) return json.is_null();
  value = name.empty() ? nullptr : Font::Named(name);
  return true;
}
void WriteValue(Json& json, const Ref<Font>& value) { if (value) json = value->name; }

}  // namespace engine
