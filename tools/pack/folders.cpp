// Each folder below bundles/ that holds files is a bundle of that name, and each file an asset of its
// own name. sprites.json and sounds.json hold recipes; a PNG is a sprite. What lies in resources/ is
// built into the program.
#include <nlohmann/json.hpp>

#include "world.hpp"

namespace {

// "star_{1-3}" stands for three sprites; in their labels, {} stands for the number.
void AddRecipe(std::map<std::string, SpriteRecipe>& sprites, const std::string& name, SpriteRecipe recipe) {
  int from, to, length = 0;
  auto open = name.find('{');
  if (open == name.npos || std::sscanf(name.c_str() + open, "{%d-%d}%n", &from, &to, &length) != 2) {
    sprites[name] = std::move(recipe);
    return;
  }
  for (int i = from; i <= to; ++i) {
    auto one = recipe;
    if (auto at = one.label.find("{}"); at != one.label.npos) one.label.replace(at, 2, std::to_string(i));
    AddRecipe(sprites, name.substr(0, open) + std::to_string(i) + name.substr(open + std::size_t(length)), one);
  }
}

void AddFile(World& world, const fs::path& file, const std::string& bundle) {
  auto name = file.filename().string();
  if (name.ends_with(".png")) {
    world.sprites[bundle][file.stem()] = {.file = file};
  } else if (name == "sprites.json") {
    for (auto& [sprite, values] : ReadSource(world, file).value_or(Json::object()).items()) {
      SpriteRecipe recipe;
      if (ReadValue(values, recipe) && recipe.size.size() == 2) AddRecipe(world.sprites[bundle], sprite, recipe);
      else world.Mistake(file, sprite + " has a wrong value");
    }
  } else if (name == "sounds.json") {
    for (auto& [sound, recipe] : ReadSource(world, file).value_or(Json::object()).items())
      world.bundles[bundle].assets[sound] = MakeSound(recipe);
  } else {
    world.bundles[bundle].assets[name] = FinishedTemplate(world, file);
  }
}

}  // namespace

void AddFolders(World& world) {
  auto root = world.source / "bundles";
  for (auto& entry : fs::recursive_directory_iterator(root))
    if (entry.is_regular_file()) try {
      AddFile(world, entry.path(), fs::relative(entry.path().parent_path(), root).generic_string());
    } catch (const std::exception& error) {
      world.Mistake(entry.path(), error.what());
    }
  for (auto& entry : fs::directory_iterator(world.source / "resources")) {
    auto name = entry.path().extension() == ".scene" ? entry.path().filename() : entry.path().stem();
    world.resources[name] = FinishedTemplate(world, entry.path());
  }
}
