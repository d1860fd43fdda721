// Each folder below bundles/ that holds files is a bundle of that name, and each file an asset of its
// own name. sprites.json and sounds.json hold recipes; a PNG is a sprite. What lies in resources/ is
// built into the program.
#include <nlohmann/json.hpp>

#include "world.hpp"

namespace {

// Alternatives can turn one name into several sprites with values of their own. A sprite that the
// bundle already has keeps its first recipe. A wrong one is noted, and the others are still added.
void AddRecipe(World& world, const fs::path& file, const std::string& bundle, const std::string& name,
               const Json& values) {
  for (auto& [sprite, own] : Alternatives(name, values)) {
    SpriteRecipe recipe;
    if (ReadValue(own, recipe) && recipe.size.size() == 2) world.sprites[bundle].try_emplace(sprite, recipe);
    else world.Mistake(file, sprite + " has a wrong value");
  }
}

void AddFile(World& world, const fs::path& file, const std::string& bundle) {
  auto name = file.filename().string();
  if (name.ends_with(".png")) {
    // Assigned, so a PNG replaces a recipe of the same name; if the recipe comes later,
    // try_emplace in AddRecipe leaves the PNG in place.
    world.sprites[bundle][file.stem()] = {.file = file};
  } else if (name == "sprites.json") {
    auto recipes = ReadSource(world, file);
    for (auto& [sprite, values] : recipes.items()) AddRecipe(world, file, bundle, sprite, values);
  } else if (name == "sounds.json") {
    auto recipes = ReadSource(world, file);
    for (auto& [sound, recipe] : recipes.items()) world.bundles[bundle].assets[sound] = MakeSound(recipe);
  } else {
    world.bundles[bundle].assets[name] =
        name.ends_with(".scene") ? FinishedScene(world, file) : ReadFile(file).value_or("");
  }
}

}  // namespace

void AddSprites(World& world) {
  auto file = world.source / "sprites.json";
  auto all = ReadSource(world, file);
  // A key can stand for several bundles, and each of them gets all the recipes below it.
  for (auto& [bundles, recipes] : all.items())
    for (auto& [bundle, nothing] : Alternatives(bundles, {}))
      for (auto& [name, recipe] : recipes.items()) AddRecipe(world, file, bundle, name, recipe);
}

void AddFolders(World& world) {
  auto root = world.source / "bundles";
  // Errors are caught file by file, so a broken one is noted and the rest are still read.
  for (auto& file : FilesIn(root)) try {
      AddFile(world, file, fs::relative(file.parent_path(), root).generic_string());
    } catch (const std::exception& error) {
      world.Mistake(file, error.what());
    }
  for (auto& file : FilesIn(world.source / "resources")) {
    if (file.filename() == "sounds.json") {
      auto recipes = ReadSource(world, file);
      for (auto& [sound, recipe] : recipes.items()) world.resources[sound] = MakeSound(recipe);
    } else if (file.extension() != ".screen") {
      // A scene keeps its ending in its name and other files lose it: "a.scene" stays, "a.txt"
      // becomes "a". Files ending in .screen are left out.
      world.resources[file.extension() == ".scene" ? file.filename() : file.stem()] = ReadFile(file).value_or("");
    }
  }
}
