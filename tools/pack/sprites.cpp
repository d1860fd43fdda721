// Lays the sprites of a bundle on sheets.
#include <nlohmann/json.hpp>

#include "engine/crypto.hpp"
#include "world.hpp"

namespace {

// Packs the sprites of each bundle into PNG sheets and writes an atlas that tells where each one
// lies. DrawSprites settles the sizes first, PlaceInRows spreads the sprites over sheets, and
// DrawSheet copies their pixels there, with PictureOf decoding or drawing each. Sprites with a
// mistake are reported and left out, so the later steps rely on pictures that can be read. The
// text given to Cached holds this number but no positions, so another way of placing needs a new
// number, too.
constexpr int DrawingVersion = 9;  // count it up when the same recipe gives another picture
constexpr int SheetWidth = 1024, SheetHeight = 256, Gap = 2;

struct Placed {
  std::string name;
  SpriteRecipe recipe;
  int x, y, width, height;
};
struct Sheet {
  std::vector<Placed> sprites;
  int width = 0, height = 0;
};

// Who sees one sprite waits for its whole sheet, so there are many small ones.
std::vector<Sheet> PlaceInRows(std::vector<Placed> sprites) {
  // The tallest come first, so rows hold sprites of similar height; equal ones keep their order.
  std::stable_sort(sprites.begin(), sprites.end(), [](auto& a, auto& b) { return a.height > b.height; });
  std::vector<Sheet> sheets;
  int x = 0, y = 0;
  for (auto& one : sprites) {
    // Three sprites of 500 by 100 don't fit side by side: the third would end at 1504 and starts a
    // row at y 102.
    if (x && x + one.width > SheetWidth) x = 0, y = sheets.back().height + Gap;
    // Only the start of a further row can open a new sheet. A sprite higher than SheetHeight
    // therefore still gets a place, in the first row of a sheet that grows with it.
    if (sheets.empty() || (!x && y && y + one.height > SheetHeight)) sheets.emplace_back(), y = 0;
    auto& sheet = sheets.back();
    one.x = x, one.y = y;
    x += one.width + Gap;
    sheet.width = std::max(sheet.width, one.x + one.width);
    sheet.height = std::max(sheet.height, one.y + one.height);
    sheet.sprites.push_back(std::move(one));
  }
  return sheets;
}

Ref<Picture> PictureOf(const World& world, const Placed& sprite) {
  if (!sprite.recipe.file.empty()) return Picture::Decode(ReadFile(sprite.recipe.file).value_or(""));
  static std::map<std::string, Ref<Picture>> drawn;  // many names have the same picture
  // Drawn pictures are shared by the text of their recipe; those from files are decoded anew each
  // time.
  auto& picture = drawn[RecipeText(world, sprite.recipe)];
  if (!picture) {
    picture = Ref<Picture>(new Picture(sprite.width, sprite.height));
    DrawOn(world, *picture, sprite.recipe);
  }
  return picture;
}

// The outermost pixels follow once more around a sprite: they are mixed in at its edges where it is stretched.
std::string DrawSheet(const World& world, const Sheet& placed) {
  int width = placed.width, height = placed.height;
  Picture sheet(width, height);
  for (auto& sprite : placed.sprites) {
    auto picture = PictureOf(world, sprite);
    // Runs from one pixel before the sprite to one behind it, but not beyond the sheet. Gap leaves
    // two pixels between neighbors, one for the border of each.
    for (int y = std::max(-1, -sprite.y); y <= sprite.height && sprite.y + y < height; ++y)
      for (int x = std::max(-1, -sprite.x); x <= sprite.width && sprite.x + x < width; ++x) {
        // Positions outside the sprite fall back to its nearest pixel: -1 becomes 0, and the width
        // becomes the last column.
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
    for (auto& [name, recipe] : recipes) {
      Placed sprite{name, recipe, 0, 0, recipe.size[0], recipe.size[1]};
      if (!recipe.file.empty()) {
        auto content = ReadFile(recipe.file).value_or("");
        auto picture = Picture::Decode(content);
        if (!picture) {
          world.Mistake(recipe.file, "is no picture");
          continue;
        }
        // The size of the file's picture replaces the one in the recipe.
        sprite.width = picture->width, sprite.height = picture->height;
      } else if (auto mistake = MistakeIn(world, recipe); !mistake.empty()) {
        world.Mistake(world.source / "bundles" / bundle / name, mistake);
        continue;
      }
      sprites.push_back(std::move(sprite));
    }
    auto& assets = world.bundles[bundle].assets;
    Json atlas{{"sprites", Json::object()}};
    int number = 0;
    for (auto& sheet : PlaceInRows(std::move(sprites))) {
      auto name = fmt::format("sprites{}.png", ++number), all = fmt::format("sprites {}\n", DrawingVersion);
      for (auto& one : sheet.sprites) {
        Json entry{{"picture", name}, {"area", {one.x, one.y, one.width, one.height}}};
        if (int b = one.recipe.border) entry["border"] = {b, b, b, b};
        atlas["sprites"][one.name] = entry;
        all += one.name + RecipeText(world, one.recipe);
        // The hash of the content makes the text change when a picture file does, even if its
        // recipe stays the same.
        if (!one.recipe.file.empty()) all += Crypto::Sha1(ReadFile(one.recipe.file).value_or(""));
      }
      assets[name] = Cached(world, all, [&] { return DrawSheet(world, sheet); });
    }
    assets[SpriteAtlas::TagOf(bundle) + ".spriteatlas"] = atlas.dump();
  }
}
