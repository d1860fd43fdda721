// Lays the sprites of a bundle on one sheet.
#include <nlohmann/json.hpp>

#include "engine/crypto.hpp"
#include "world.hpp"

namespace {

constexpr int DrawingVersion = 6;  // count it up when the same recipe gives another picture
constexpr int SheetWidth = 1024, MaxHeight = 4096, Gap = 2;

struct Placed {
  std::string name;
  SpriteRecipe recipe;
  int x, y, width, height;
};

int PlaceInRows(std::vector<Placed>& sprites, int sheetWidth) {  // gives the height
  std::stable_sort(sprites.begin(), sprites.end(), [](auto& a, auto& b) { return a.height > b.height; });
  int x = 0, y = 0, row = 0;
  for (auto& one : sprites) {
    if (x && x + one.width > sheetWidth) x = 0, y += row + Gap, row = 0;
    one.x = x, one.y = y;
    x += one.width + Gap;
    row = std::max(row, one.height);
  }
  return y + row;
}

Ref<Picture> PictureOf(const World& world, const Placed& sprite) {
  if (!sprite.recipe.file.empty()) return Picture::Decode(ReadFile(sprite.recipe.file).value_or(""));
  static std::map<std::string, Ref<Picture>> drawn;  // many names have the same picture
  auto& picture = drawn[RecipeText(world, sprite.recipe)];
  if (!picture) {
    picture = Ref<Picture>(new Picture(sprite.width, sprite.height));
    DrawOn(world, *picture, sprite.recipe);
  }
  return picture;
}

// The outermost pixels follow once more around a sprite: they are mixed in at its edges where it is stretched.
std::string DrawSheet(const World& world, const std::vector<Placed>& sprites, int width, int height) {
  Picture sheet(width, height);
  for (auto& sprite : sprites) {
    auto picture = PictureOf(world, sprite);
    for (int y = std::max(-1, -sprite.y); y <= sprite.height && sprite.y + y < height; ++y)
      for (int x = std::max(-1, -sprite.x); x <= sprite.width && sprite.x + x < width; ++x) {
        int column = std::clamp(x, 0, sprite.width - 1), row = std::clamp(y, 0, sprite.height - 1);
        std::copy_n(picture->Pixels().data() + (std::size_t(row) * sprite.width + column) * 4, 4,
                    sheet.Pixels().data() + (std::size_t(sprite.y + y) * width + sprite.x + x) * 4);
      }
  }
  return EncodePng(sheet);
}

}  // namespace

void DrawSprites(World& world) {
  for (auto& [bundle, recipes] : world.sprites) {
    std::vector<Placed> sprites;
    std::string all = fmt::format("sprites {}\n", DrawingVersion);
    for (auto& [name, recipe] : recipes) {
      Placed sprite{name, recipe, 0, 0, recipe.size[0], recipe.size[1]};
      if (!recipe.file.empty()) {
        auto content = ReadFile(recipe.file).value_or("");
        auto picture = Picture::Decode(content);
        if (!picture) {
          world.Mistake(recipe.file, "is no picture");
          continue;
        }
        sprite.width = picture->width, sprite.height = picture->height;
        all += Crypto::Sha1(content);
      } else if (auto mistake = MistakeIn(world, recipe); !mistake.empty()) {
        world.Mistake(world.source / "bundles" / bundle / name, mistake);
        continue;
      }
      all += name + RecipeText(world, recipe);
      sprites.push_back(std::move(sprite));
    }
    int sheetWidth = SheetWidth, height = PlaceInRows(sprites, sheetWidth), width = 1;
    for (; height > MaxHeight && sheetWidth < MaxHeight; all += "wider") height = PlaceInRows(sprites, sheetWidth *= 2);
    auto atlas = Json{{"picture", "sprites.png"}, {"sprites", Json::object()}};
    for (auto& one : sprites) {
      width = std::max(width, one.x + one.width);
      Json entry{{"area", {one.x, one.y, one.width, one.height}}};
      if (int b = one.recipe.border) entry["border"] = {b, b, b, b};
      atlas["sprites"][one.name] = entry;
    }
    auto& assets = world.bundles[bundle].assets;
    assets[SpriteAtlas::TagOf(bundle) + ".spriteatlas"] = atlas.dump();
    assets["sprites.png"] = Cached(world, all, [&] { return DrawSheet(world, sprites, width, height); });
  }
}
