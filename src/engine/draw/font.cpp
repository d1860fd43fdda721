#include "engine/draw/font.hpp"

#include <algorithm>
#include <charconv>
#include <map>
#include <nlohmann/json.hpp>

#include "engine/assets/bundle.hpp"
#include "engine/color_text.hpp"
#include "engine/draw/faces.hpp"
#include "engine/log.hpp"
#include "engine/utf16.hpp"

namespace engine {

// Faces -----------------------------------------------------------------------------------------

namespace {
constexpr int MeasureSize = 256;

TTF_Font* OpenFace(const std::string& file, int pixels) {  // "path#2": the third face of a collection
  auto hash = file.rfind('#');
  long index = hash == file.npos ? 0 : std::atol(file.c_str() + hash + 1);
  auto* font = TTF_OpenFontIndex(file.substr(0, hash).c_str(), pixels, index);
  if (font) TTF_SetFontHinting(font, TTF_HINTING_LIGHT_SUBPIXEL);
  return font;
}
Face& FaceOf(const std::string& file) {
  static auto& faces = *new std::map<std::string, Face>;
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
  if (std::exchange(drawSize, pixels) != pixels) TTF_SetFontSize(draw, pixels);
  if (std::exchange(outline, outlineWidth) != outlineWidth) TTF_SetFontOutline(draw, outlineWidth);
  if (std::exchange(italic, leaning) != leaning)
    TTF_SetFontStyle(draw, leaning ? TTF_STYLE_ITALIC : TTF_STYLE_NORMAL);
  return draw;
}
FoundFace FaceFor(const Font& font, bool bold, char32_t c) {
  for (auto& file : bold && !font.boldFiles.empty() ? font.boldFiles : font.files)
    if (auto& face = FaceOf(file); face.Advance(c) >= 0) return {&face, face.Advance(c)};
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
    const std::string signs = "/usr/share/fonts/truetype/noto/NotoSansSymbols2-Regular.ttf", more = "/usr/share/fonts/truetype/noto/NotoSansSymbols-";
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
void Font::Add(Ref<Font> font) { Fonts()[font->name] = font; }
bool ReadValue(const Json& json, Ref<Font>& value) {
  std::string name;
  if (!ReadValue(json, name)) return json.is_null();
  value = name.empty() ? nullptr : Font::Named(name);
  return true;
}
void WriteValue(Json& json, const Ref<Font>& value) { if (value) json = value->name; }

// Tags ------------------------------------------------------------------------------------------

namespace {

std::optional<Color> TagColor(std::string_view text) {
  if (text.size() >= 2 && text.front() == '"' && text.back() == '"') text = text.substr(1, text.size() - 2);
  return ReadColor(text);
}

struct Piece {                            // a character, or a tag that is none
  std::size_t from, to;
  char32_t character = 0;                 // 0: a tag; a line break and a sprite count as characters
  std::string_view name, value;           // of the tag
  bool closes = false;
};

class TagReader {
 public:
  explicit TagReader(std::string_view text, bool rich = true) : text_(text), rich_(rich) {}
  bool Next(Piece& piece) {
    if (at_ >= text_.size()) return false;
    piece = {at_, at_};
    if (rich_ && text_[at_] == '<' && Tag(piece)) return true;
    piece = {at_, at_, NextCharacter(text_, at_)};
    if (piece.character == '\r') piece.character = 0x200B;
    piece.to = at_;
    return true;
  }

 private:
  bool Tag(Piece& piece) {
    auto end = text_.substr(at_, 128).find('>');
    if (end == text_.npos || end < 2) return false;
    auto inside = text_.substr(at_ + 1, end - 1);
    piece.closes = inside.front() == '/';
    if (piece.closes) inside.remove_prefix(1);
    auto equals = inside.find('=');
    piece.name = inside.substr(0, equals);
    piece.value = equals == inside.npos ? std::string_view() : inside.substr(equals + 1);
    if (plain_ && !(piece.closes && piece.name == "noparse")) return false;
    if (!piece.name.empty() && piece.name.front() == '#') { piece.value = piece.name; piece.name = "color"; }
    static constexpr std::string_view known[] = {"color", "b",      "i",  "u",     "s",
                                                 "size",  "sprite", "br", "alpha", "noparse"};
    if (std::find(std::begin(known), std::end(known), piece.name) == std::end(known)) return false;
    if (piece.name == "color" && !piece.closes && !TagColor(piece.value)) return false;
    if (piece.name == "noparse") plain_ = !piece.closes;
    if (piece.name == "br") piece.character = '\n';
    if (piece.name == "sprite") piece.character = 0xFFFC;
    at_ += end + 1;
    piece.to = at_;
    return true;
  }
  std::string_view text_;
  std::size_t at_ = 0;
  bool rich_, plain_ = false;
};

}  // namespace

std::string WithoutTags(std::string_view text) {
  std::string plain;
  TagReader reader(text);
  for (Piece piece; reader.Next(piece);) {
    if (piece.character == '\n') plain += '\n';
    else if (piece.name.empty()) plain += text.substr(piece.from, piece.to - piece.from);
  }
  return plain;
}
int CountCharacters(std::string_view text) {
  int count = 0;
  TagReader reader(text);
  for (Piece piece; reader.Next(piece);) count += piece.character != 0;
  return count;
}
std::string FirstCharacters(std::string_view text, int count) {
  std::vector<std::string_view> open;
  std::size_t end = 0;
  TagReader reader(text);
  for (Piece piece; count > 0 && reader.Next(piece); end = piece.to) {
    if (piece.character) { --count; continue; }
    if (!piece.closes) open.push_back(piece.name);
    else if (auto same = std::find(open.rbegin(), open.rend(), piece.name); same != open.rend())
      open.erase(std::next(same).base());
  }
  std::string first(text.substr(0, end));
  while (!open.empty()) { first += "</" + std::string(open.back()) + ">"; open.pop_back(); }
  return first;
}

// Layout ----------------------------------------------------------------------------------------

namespace {

bool Ideograph(char32_t c) {
  return (c >= 0x2E80 && c < 0xA4D0) || (c >= 0xF900 && c < 0xFB00) || (c >= 0xFF00 && c < 0xFFF0) ||
         c >= 0x20000;
}

Ref<Sprite> SpriteNamed(std::string_view name) {  // "bundle:name"
  auto colon = name.find(':');
  if (colon != name.npos)
    return LateSprite(std::string(name.substr(0, colon)), std::string(name.substr(colon + 1)));
  Ref<Sprite> unknown(new Sprite);
  unknown->name = name;
  return unknown;
}

class Writer {
 public:
  Writer(const TextStyle& style, float width, float height, TextLayout& out)
      : style_(style),
        font_(style.font ? style.font : Font::Default()),
        width_(width),
        height_(height),
        out_(out) {}

  void Run(std::string_view text) {
    Glyph now;
    now.size = style_.size;
    now.bold = style_.bold;
    std::vector<Glyph> colors, sizes;     // what a closing tag goes back to
    TagReader reader(text, style_.rich);
    for (Piece piece; reader.Next(piece);) {
      if (piece.character) Add(now, piece);
      else Apply(now, piece, colors, sizes);
    }
    EndLine(out_.glyphs.size());
    out_.size = {widest_, y_};
    Align();
    if (style_.overflow != 0) Cut();
  }

 private:
  void Add(Glyph glyph, const Piece& piece) {
    glyph.character = piece.character;
    if (piece.character == 0xFFFC) {
      auto name = piece.value;
      if (name.size() >= 2 && name.front() == '"') name = name.substr(1, name.size() - 2);
      glyph.sprite = SpriteNamed(name);
      glyph.advance = glyph.sprite->height > 0
                          ? glyph.size * float(glyph.sprite->width) / float(glyph.sprite->height)
                          : glyph.size;
    } else if (piece.character != '\n') {
      glyph.advance = FaceFor(*font_, glyph.bold, piece.character).advance * glyph.size;
    }
    auto at = out_.glyphs.size();
    if (at > lineStart_ && (piece.character == ' ' || Ideograph(piece.character))) breakAt_ = at;
    glyph.at.x = x_;
    out_.glyphs.push_back(glyph);
    x_ += glyph.advance;
    if (piece.character == '\n') return EndLine(at + 1);
    if (style_.wrap && width_ > 0 && x_ > width_ + 0.01f && piece.character != ' ' && at > lineStart_) {
      auto end = breakAt_ > lineStart_ ? breakAt_ : at;
      EndLine(end < out_.glyphs.size() && out_.glyphs[end].character == ' ' ? end + 1 : end);
    }
  }
  static void Apply(Glyph& now, const Piece& tag, std::vector<Glyph>& colors, std::vector<Glyph>& sizes) {
    auto number = [&](float base) {
      float value = 0;
      auto [end, error] = std::from_chars(tag.value.data(), tag.value.data() + tag.value.size(), value);
      if (error != std::errc() || value <= 0 || value > 1000) return base;
      return end < tag.value.data() + tag.value.size() && *end == '%' ? base * value / 100 : value;
    };
    if (tag.name == "b") now.bold = !tag.closes;
    else if (tag.name == "i") now.italic = !tag.closes;
    else if (tag.name == "u") now.underline = !tag.closes;
    else if (tag.name == "s") now.strike = !tag.closes;
    else if (tag.name == "size") {
      if (!tag.closes) { sizes.push_back(now); now.size = number(now.size); }
      else if (!sizes.empty()) { now.size = sizes.back().size; sizes.pop_back(); }
    } else if (tag.name == "color" || tag.name == "alpha") {
      if (tag.closes) {
        if (!colors.empty()) {
          now.color = colors.back().color;
          now.tinted = colors.back().tinted;
          colors.pop_back();
        }
      } else if (tag.name == "color") {
        colors.push_back(now);
        now.color = *TagColor(tag.value);
        now.tinted = true;
      } else if (auto alpha =
                     ReadColor("#000000" + std::string(tag.value.substr(tag.value.starts_with('#'))))) {
        colors.push_back(now);
        now.color.a = alpha->a;
      }
    }
  }

  void EndLine(std::size_t end) {         // glyphs from there on go to the next line
    float size = 0, length = 0;
    for (auto i = lineStart_; i < end; ++i) {
      size = std::max(size, out_.glyphs[i].size);
      if (auto& glyph = out_.glyphs[i]; glyph.character != ' ' && glyph.character != '\n')
        length = glyph.at.x + glyph.advance;
    }
    if (size == 0) size = style_.size;
    float space = out_.lines ? (style_.lineSpacing - 1) * size * (Ascent + Descent) : 0;
    for (auto i = lineStart_; i < end; ++i) out_.glyphs[i].at.y = y_ + space + size * Ascent;
    y_ += space + size * (Ascent + Descent);
    lines_.push_back({lineStart_, end, length, y_});
    widest_ = std::max(widest_, length);
    ++out_.lines;
    float back = end < out_.glyphs.size() ? out_.glyphs[end].at.x : x_;
    for (auto i = end; i < out_.glyphs.size(); ++i) out_.glyphs[i].at.x -= back;
    x_ -= back;
    lineStart_ = breakAt_ = end;
  }
  void Align() {
    float room = width_ > 0 ? width_ : widest_;
    for (auto& line : lines_) {
      float free = (room - line.length) * float(style_.align + 1) / 2;
      if (free != 0) for (auto i = line.from; i < line.to; ++i) out_.glyphs[i].at.x += free;
    }
  }
  // Drops what stands outside of the rectangle, with "…" in its place if wanted.
  void Cut() {
    std::size_t shown = 1;
    while (shown < lines_.size() && (height_ <= 0 || lines_[shown].bottom <= height_ + 0.5f)) ++shown;
    bool less = shown < lines_.size();
    auto& last = lines_[shown - 1];
    if (!less && (width_ <= 0 || last.length <= width_ + 0.5f)) return;
    auto& glyphs = out_.glyphs;
    glyphs.resize(last.to);
    while (!glyphs.empty() && glyphs.size() > last.from && glyphs.back().character == '\n') glyphs.pop_back();
    if (glyphs.size() == last.from) return;
    float left = glyphs[last.from].at.x, dots = 0;
    Glyph mark = glyphs.back();
    mark.character = 0x2026;
    mark.sprite = nullptr;
    if (style_.overflow == 1)
      dots = mark.advance = FaceFor(*font_, mark.bold, mark.character).advance * mark.size;
    float room = width_ > 0 ? width_ : last.length + dots;
    if (last.length > width_ && width_ > 0) {
      for (auto i = last.from; i < glyphs.size(); ++i) glyphs[i].at.x -= left;
      left = 0;
    }
    auto end = [&] { return glyphs.back().at.x - left + glyphs.back().advance; };
    while (glyphs.size() > last.from + 1 && (end() + dots > room || glyphs.back().character == ' '))
      glyphs.pop_back();
    mark.at = {glyphs.back().at.x + glyphs.back().advance, glyphs.back().at.y};
    if (style_.overflow == 1) glyphs.push_back(mark);
    out_.lines = int(shown);
    out_.size = {std::min(out_.size.x, room), last.bottom};
  }

  struct Line { std::size_t from, to; float length, bottom; };
  const TextStyle& style_;
  Ref<Font> font_;
  float width_, height_, x_ = 0, y_ = 0, widest_ = 0;
  std::size_t lineStart_ = 0, breakAt_ = 0;
  std::vector<Line> lines_;
  TextLayout& out_;
};

}  // namespace

Ref<TextLayout> LayOut(std::string_view text, const TextStyle& style, float width, float height) {
  Ref<TextLayout> layout(new TextLayout);
  layout->glyphs.reserve(text.size());
  Writer(style, width, height, *layout).Run(text);
  return layout;
}

}  // namespace engine
