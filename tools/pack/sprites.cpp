// Draws sprites from their recipes and lays those of a bundle on one sheet.
#include <SDL_image.h>
#include <SDL_ttf.h>

#include <nlohmann/json.hpp>

#include "engine/assets/sprite.hpp"
#include "engine/crypto.hpp"
#include "engine/utf16.hpp"
#include "world.hpp"

namespace {

constexpr int DrawingVersion = 1;  // count it up when the same recipe gives another picture
constexpr int SheetWidth = 1024, Gap = 2;

Color Read(const std::string& hex) {
  auto value = unsigned(std::strtoul(hex.c_str() + 1, nullptr, 16));
  return Color::Hex(hex.size() == 9 ? value : value << 8 | 0xFF);
}

// Shapes --------------------------------------------------------------------------------------------

// How far a point lies outside a shape's outline, in pixels; negative inside.
float Distance(const std::string& shape, Vec2 p, Vec2 half) {
  float radius = std::min(half.x, half.y);
  auto box = [&](float corner) {
    Vec2 q{std::abs(p.x) - half.x + corner, std::abs(p.y) - half.y + corner};
    return Vec2{std::max(q.x, 0.f), std::max(q.y, 0.f)}.Length() + std::min(std::max(q.x, q.y), 0.f) - corner;
  };
  if (shape == "disc") return p.Length() - radius;
  if (shape == "ring") return std::abs(p.Length() - radius * 0.85f) - radius * 0.15f;
  if (shape == "diamond") return (std::abs(p.x) / half.x + std::abs(p.y) / half.y - 1) * radius * 0.7f;
  if (shape == "star") {
    float turn = std::atan2(p.x, -p.y) / (2 * Pi) * 5, part = std::abs(turn - std::round(turn)) * 2;
    return p.Length() - radius * Lerp(1, 0.42f, part);
  }
  if (shape == "bar") return box(radius);
  if (shape == "scene") return box(0);
  return box(radius * 0.25f);
}

void Paint(SDL_Surface& sheet, const SDL_Rect& area, const SpriteRecipe& recipe) {
  Color fill = Read(recipe.color), edge = recipe.edge.empty() ? fill : Read(recipe.edge);
  Vec2 half{float(area.w) / 2, float(area.h) / 2};
  float line = recipe.edge.empty() ? 0 : std::max(1.5f, std::min(half.x, half.y) * 0.08f);
  bool scene = recipe.shape == "scene";
  for (int y = 0; y < area.h; ++y) {
    auto* row = static_cast<std::uint8_t*>(sheet.pixels) + (area.y + y) * sheet.pitch + area.x * 4;
    for (int x = 0; x < area.w; ++x) {
      Vec2 at{float(x) + 0.5f - half.x, float(y) + 0.5f - half.y};
      float outside = Distance(recipe.shape, at, half), down = float(y) / float(area.h);
      Color color = Lerp(fill, edge, Clamp01(outside + line + 0.5f) * (line > 0));
      float light = 1.12f - 0.3f * down;
      if (scene) {  // a sky over hills
        float hill = 0.62f + 0.08f * std::sin(float(x) / float(area.w) * 9) +
                     0.04f * std::sin(float(x) / float(area.w) * 23);
        light = down > hill ? 0.55f + 0.2f * (1 - down) : 1.25f - 0.5f * down;
      }
      float rgba[] = {color.r * light, color.g * light, color.b * light, color.a * Clamp01(0.5f - outside)};
      for (int i = 0; i < 4; ++i) row[x * 4 + i] = std::uint8_t(Clamp01(rgba[i]) * 255);
    }
  }
}

// Letters -------------------------------------------------------------------------------------------

std::vector<char32_t> Letters(std::string_view text) {
  std::vector<char32_t> letters;
  for (char16_t unit : ToUtf16(text))
    if ((unit & 0xFC00) == 0xDC00)
      letters.back() = 0x10000 + ((letters.back() & 0x3FF) << 10) + (unit & 0x3FF);
    else letters.push_back(unit);
  return letters;
}

using Font = std::unique_ptr<TTF_Font, decltype(&TTF_CloseFont)>;

Font FontFor(const std::string& text, int size) {  // the first that has all of it
  static const bool ready = TTF_Init() == 0;
  for (auto* name : {"truetype/noto/NotoSans-Bold.ttf", "truetype/noto/NotoSansSymbols2-Regular.ttf",
                     "truetype/noto/NotoSansSymbols-Bold.ttf", "opentype/noto/NotoSansCJK-Bold.ttc"}) {
    Font font(ready ? TTF_OpenFont(("/usr/share/fonts/" + std::string(name)).c_str(), size) : nullptr,
              TTF_CloseFont);
    auto letters = Letters(text);
    if (font && std::all_of(letters.begin(), letters.end(),
                            [&](char32_t c) { return TTF_GlyphIsProvided32(font.get(), c); }))
      return font;
  }
  return Font(nullptr, TTF_CloseFont);
}

void Write(SDL_Surface& sheet, const SDL_Rect& area, const std::string& text) {
  auto font = FontFor(text, std::max(area.h / 2, 7));
  if (!font) return;
  if (int width = 0; TTF_SizeUTF8(font.get(), text.c_str(), &width, nullptr) == 0 && width > area.w * 8 / 10)
    TTF_SetFontSize(font.get(), std::max(area.h / 2 * area.w * 8 / 10 / width, 7));
  for (auto [offset, color] :
       {std::pair(std::max(1, area.h / 40), SDL_Color{0, 0, 0, 160}), {0, SDL_Color{255, 255, 255, 255}}}) {
    auto* letters = TTF_RenderUTF8_Blended(font.get(), text.c_str(), color);
    if (!letters) return;
    SDL_Rect to{area.x + (area.w - letters->w) / 2 + offset, area.y + (area.h - letters->h) / 2 + offset, 0,
                0};
    SDL_SetClipRect(&sheet, &area);
    SDL_BlitSurface(letters, nullptr, &sheet, &to);
    SDL_FreeSurface(letters);
  }
}

// Sheets --------------------------------------------------------------------------------------------

struct Placed {
  std::string name;
  SpriteRecipe recipe;
  SDL_Rect area;
};

int PlaceInRows(std::vector<Placed>& sprites) {  // gives the height
  std::stable_sort(sprites.begin(), sprites.end(), [](auto& a, auto& b) { return a.area.h > b.area.h; });
  int x = 0, y = 0, row = 0;
  for (auto& [name, recipe, area] : sprites) {
    if (x && x + area.w > SheetWidth) x = 0, y += row + Gap, row = 0;
    area.x = x, area.y = y;
    x += area.w + Gap;
    row = std::max(row, area.h);
  }
  return y + row;
}

void Draw(SDL_Surface& sheet, const SDL_Rect& area, const SpriteRecipe& recipe) {
  Paint(sheet, area, recipe);
  if (!recipe.label.empty()) Write(sheet, area, recipe.label);
}

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
Surface SurfaceOf(Picture& picture) {
  return Surface(SDL_CreateRGBSurfaceWithFormatFrom(picture.Pixels().data(), picture.width, picture.height,
                                                    32, picture.width * 4, SDL_PIXELFORMAT_RGBA32),
                 SDL_FreeSurface);
}

std::string DrawSheet(const std::vector<Placed>& sprites, int width, int height) {
  Picture sheet(width, height);
  auto surface = SurfaceOf(sheet);
  for (auto& [name, recipe, area] : sprites) {
    if (recipe.file.empty()) {
      Draw(*surface, area, recipe);
    } else if (auto picture = Picture::Decode(ReadFile(recipe.file).value_or(""))) {
      for (int y = 0; y < area.h; ++y)
        std::copy_n(picture->Pixels().data() + std::size_t(y) * area.w * 4, area.w * 4,
                    sheet.Pixels().data() + (std::size_t(area.y + y) * width + area.x) * 4);
    }
  }
  return EncodePng(sheet);
}

}  // namespace

void DrawOn(Picture& picture, const SpriteRecipe& recipe) {
  Draw(*SurfaceOf(picture), {0, 0, picture.width, picture.height}, recipe);
}

void DrawSprites(World& world) {
  for (auto& [bundle, recipes] : world.sprites) {
    std::vector<Placed> sprites;
    std::string all = fmt::format("sprites {}\n", DrawingVersion);
    for (auto& [name, recipe] : recipes) {
      SDL_Rect area{0, 0, recipe.size[0], recipe.size[1]};
      if (!recipe.file.empty()) {
        auto content = ReadFile(recipe.file).value_or("");
        auto picture = Picture::Decode(content);
        if (!picture) {
          world.Mistake(recipe.file, "is no picture");
          continue;
        }
        area.w = picture->width, area.h = picture->height;
        all += Crypto::Sha1(content);
      }
      Json text;
      WriteValue(text, recipe);
      all += name + text.dump();
      sprites.push_back({name, recipe, area});
    }
    int height = PlaceInRows(sprites), width = 1;
    auto atlas = Json{{"picture", "sprites.png"}, {"sprites", Json::object()}};
    for (auto& [name, recipe, area] : sprites) {
      width = std::max(width, area.x + area.w);
      Json entry{{"area", {area.x, area.y, area.w, area.h}}};
      if (int b = recipe.border) entry["border"] = {b, b, b, b};
      atlas["sprites"][name] = entry;
    }
    auto& assets = world.bundles[bundle].assets;
    assets[SpriteAtlas::TagOf(bundle) + ".spriteatlas"] = atlas.dump();
    assets["sprites.png"] = Cached(world, all, [&] { return DrawSheet(sprites, width, height); });
  }
}
