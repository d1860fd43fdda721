/*
 * Renders characters with SDL_ttf and keeps them as parts of shared pages. GlyphFor chooses the
 * face, looks for an image of that face, character, size, outline and slant, and on the first
 * request lets Draw render it, trim its empty border and paste it where the Store has room.
 * TidyGlyphs throws away images and pages together, so pointers from GlyphFor must not be kept
 * beyond it.
 */
#include "engine/draw/glyphs.hpp"

#include <algorithm>
#include <unordered_map>

#include "engine/draw/faces.hpp"

namespace engine {

namespace {

constexpr int PageSide = 1024;
constexpr std::size_t MostPages = 12;

// Bold is no part of it, since the bold files are other faces.
struct Key {
  const Face* face;
  char32_t character;
  int pixels, outline;
  bool italic;
  bool operator==(const Key&) const = default;
};
struct Hash {
  std::size_t operator()(const Key& k) const {
    return (std::size_t(k.face) >> 4) * 31 + k.character * 0x9E3779B97F4A7C15 +
           std::size_t(k.pixels) * 0x85EBCA77 + std::size_t(k.outline) * 2 + k.italic;
  }
};
struct Store {
  std::unordered_map<Key, GlyphImage, Hash> glyphs;
  std::vector<Ref<Picture>> pages;
  int x = 0, y = 0, line = 0;             // where the last page goes on

  // Room for a picture on a page; rows grow from the top.
  Rect Reserve(int width, int height) {
    // A full row ends, and the next starts below its tallest glyph: after heights 20 and 30 it
    // lies 31 lower. The spare pixel keeps neighbours apart when a page is sampled smoothly. The
    // width must fit a page, which Draw checks before.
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
  // The pitch counts bytes and may exceed the visible row, so the row is found before the cast to
  // pixels.
  auto* row = static_cast<const char*>(surface.pixels) + y * surface.pitch;
  return std::uint8_t(reinterpret_cast<const std::uint32_t*>(row)[x] >> 24);
}
SDL_Rect Inked(const SDL_Surface& surface) {  // the part that is not empty
  // The bounds start inside out: an empty surface gives a negative width, which Draw rejects.
  int left = surface.w, right = 0, top = surface.h, bottom = 0;
  for (int y = 0; y < surface.h; ++y)
    for (int x = 0; x < surface.w; ++x) {
      if (!AlphaAt(surface, x, y)) continue;
      left = std::min(left, x);
      right = std::max(right, x + 1);
      top = std::min(top, y);
      bottom = std::max(bottom, y + 1);
    }
  return {left, top, right - left, bottom - top};
}
void Paste(const SDL_Surface& from, const SDL_Rect& part, Picture& page, const Rect& to) {
  for (int y = 0; y < part.h; ++y) {
    auto* pixel = &page.Pixels()[(std::size_t(to.y) + std::size_t(y)) * PageSide * 4 + std::size_t(to.x) * 4];
    for (int x = 0; x < part.w; ++x, pixel += 4) {
      // White, with the coverage as alpha, so that the colour of the vertices can tint it.
      pixel[0] = pixel[1] = pixel[2] = 255;
      pixel[3] = AlphaAt(from, part.x + x, part.y + y);
    }
  }
  ++page.version;
}

GlyphImage Draw(Face& face, char32_t c, int pixels, int outline, bool italic, const GlyphImage* inner) {
  GlyphImage image;
  auto* font = face.At(pixels, outline, italic);
  int left = 0;
  if (!font || TTF_GlyphMetrics32(font, c, &left, nullptr, nullptr, nullptr, nullptr) != 0) return image;
  SDL_Surface* drawn = TTF_RenderGlyph32_Blended(font, c, {255, 255, 255, 255});
  if (!drawn) return image;
  if (auto part = Inked(*drawn); part.w > 0 && part.w < PageSide && part.h < PageSide) {
    image.part = The().Reserve(part.w, part.h);
    image.page = The().pages.back();
    Paste(*drawn, part, *image.page, image.part);
    // The surface starts at the pen, or further left if the glyph reaches there: with left -2 and
    // part.x 0 the offset is -2. Its baseline lies one ascent below its top.
    image.offset = inner ? inner->offset - Vec2{float(outline), float(outline)}  // it surrounds that one
                         : Vec2{float(part.x - std::max(0, -left)), float(part.y - TTF_FontAscent(font))};
  }
  SDL_FreeSurface(drawn);
  return image;
}

}  // namespace

const GlyphImage* GlyphFor(const Font& font, const Glyph& glyph, int pixels, int outline) {
  if (glyph.character <= ' ') return nullptr;
  char32_t c = glyph.character;
  auto found = FaceFor(font, glyph.bold, c);
  // The replacement character stands in, and as c changes too, all unknown characters of one style
  // share an image.
  if (!found.face) found = FaceFor(font, glyph.bold, c = 0xFFFD);
  if (!found.face) return nullptr;
  auto [at, added] = The().glyphs.try_emplace(Key{found.face, c, pixels, outline, glyph.italic});
  auto& image = at->second;               // stays where it is when others are added
  if (added) {
    // The plain glyph comes first, as the outline is placed around it; with outline 0 the
    // recursion ends.
    auto* inner = outline ? GlyphFor(font, glyph, pixels, 0) : nullptr;
    image = Draw(*found.face, c, pixels, outline, glyph.italic, inner);
  }
  return &image;
}
void TidyGlyphs() {
  if (The().pages.size() <= MostPages) return;
  // The images refer to the pages, so both go. The Store's position needs no reset, as Reserve
  // starts at the corner when there is no page.
  The().glyphs.clear();
  The().pages.clear();
}

}  // namespace engine
