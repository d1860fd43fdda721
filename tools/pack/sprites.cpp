// Lays the sprites of a bundle on one sheet.
#include <nlohmann/json.hpp>

#include "engine/crypto.hpp"
#include "world.hpp"

namespace {

constexpr int DrawingVersion = 4;  // count it up when the same recipe gives another picture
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

std::string DrawSheet(const World& world, const std::vector<Placed>& sprites, int width, int height) {
  Picture sheet(width, height);
  for (auto& sprite : sprites) {
    auto picture = PictureOf(world, sprite);
    for (int y = 0; y < sprite.height; ++y)
      std::copy_n(picture->Pixels().data() + std::size_t(y) * sprite.width * 4, sprite.width * 4,
                  sheet.Pixels().data() + (std::size_t(sprite.y + y) * width + sprite.x) * 4);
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
