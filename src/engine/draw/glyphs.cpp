#include "engine/draw/glyphs.hpp"

#include <algorithm>
#include <unordered_map>

#include "engine/draw/faces.hpp"

namespace engine {

namespace {

constexpr int PageSide = 1024;
constexpr std::size_t MostPages = 12;

struct Key {
  const Face* face;
  char32_t character;
  int pixels, outline;
  bool italic;
  bool operator==(const Key&) const = default;
};
struct Hash {
  std::size_t operator()(const Key& k) const {
    return (std::size_t(k.face) >> 4) * 31 + k.character * 0x9E3779B97F4A7C15 + std::size_t(k.pixels) * 0x85EBCA77 + std::size_t(k.outline) * 2 + k.italic;
  }
};
struct Store {
  std::unordered_map<Key, GlyphImage, Hash> glyphs;
  std::vector<Ref<Picture>> pages;
  int x = 0, y = 0, line = 0;             // where the last page goes on

  // Room for a picture on a page; rows grow from the top.
  Rect Reserve(int width, int height) {
    if (x + width > PageSide) { x = 0; y += line; line = 0; }
    if (pages.empty() || y + height > PageSide) {
      pages.push_back(Ref<Picture>(new Picture(PageSide, PageSide)));
      x = y = line = 0;
    }
    Rect room{float(x), float(y), float(width), float(height)};
    x += width + 1;
    line = std::max(line, height + 1);
    return room;
  }
};
Store& The() {
  static auto& store = *new Store;
  return store;
}

std::uint8_t AlphaAt(const SDL_Surface& surface, int x, int y) {
  return std::uint8_t(reinterpret_cast<const std::uint32_t*>(static_cast<const char*>(surface.pixels) + y * surface.pitch)[x] >> 24);
}

GlyphImage Draw(Face& face, char32_t c, int pixels, int outline, bool italic, const GlyphImage* inner) {
  GlyphImage image;
  auto* font = face.At(pixels, outline, italic);
  int left = 0, top = 0;
  if (!font || TTF_GlyphMetrics32(font, c, &left, nullptr, nullptr, &top, nullptr) != 0) return image;
  SDL_Surface* drawn = TTF_RenderGlyph32_Blended(font, c, {255, 255, 255, 255});
  if (!drawn) return image;
  int x0 = drawn->w, x1 = 0, y0 = drawn->h, y1 = 0;  // what is not empty
  for (int y = 0; y < drawn->h; ++y)
    for (int x = 0; x < drawn->w; ++x)
      if (AlphaAt(*drawn, x, y)) { x0 = std::min(x0, x); x1 = std::max(x1, x + 1); y0 = std::min(y0, y); y1 = std::max(y1, y + 1); }
  if (x0 < x1 && x1 - x0 < PageSide && y1 - y0 < PageSide) {
    image.part = The().Reserve(x1 - x0, y1 - y0);
    image.page = The().pages.back();
    image.offset = inner ? inner->offset - Vec2{float(outline), float(outline)}
                         : Vec2{float(x0 - std::max(0, -left)), float(y0 - TTF_FontAscent(font))};
    auto& page = image.page->Pixels();
    for (int y = y0; y < y1; ++y)
      for (int x = x0; x < x1; ++x) {
        auto* pixel = &page[(std::size_t(int(image.part.y) + y - y0) * PageSide + std::size_t(int(image.part.x) + x - x0)) * 4];
        pixel[0] = pixel[1] = pixel[2] = 255;
        pixel[3] = AlphaAt(*drawn, x, y);
      }
    ++image.page->version;
  }
  SDL_FreeSurface(drawn);
  return image;
}

}  // namespace

const GlyphImage* GlyphFor(const Font& font, const Glyph& glyph, int pixels, int outline) {
  if (glyph.character <= ' ') return nullptr;
  auto found = FaceFor(font, glyph.bold, glyph.character);
  if (!found.face) found = FaceFor(font, glyph.bold, 0xFFFD);
  if (!found.face) return nullptr;
  auto [at, added] = The().glyphs.try_emplace(Key{found.face, glyph.character, pixels, outline, glyph.italic});
  if (!added) return &at->second;
  auto& image = at->second;               // stays where it is when others are added
  image = Draw(*found.face, glyph.character, pixels, outline, glyph.italic, outline ? GlyphFor(font, glyph, pixels, 0) : nullptr);
  return &image;
}
void TidyGlyphs() {
  if (The().pages.size() <= MostPages) return;
  The().glyphs.clear();
  The().pages.clear();
}

}  // namespace engine
