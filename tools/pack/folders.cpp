// Each folder below bundles/ that holds files is a bundle of that name, and each file an asset of its
// own name. sprites.json and sounds.json hold recipes; a PNG is a sprite. What lies in resources/ is
// built into the program.
#include <nlohmann/json.hpp>
#include <sstream>

#include "world.hpp"

namespace {

// "star_{1-3}" and "star_{a,b,c}" stand for three sprites; in their labels, {} stands for what differs.
std::vector<std::string> Alternatives(const std::string& inside) {
  std::vector<std::string> all;
  if (int from, to; std::sscanf(inside.c_str(), "%d-%d", &from, &to) == 2) {
    for (; from <= to; ++from) all.push_back(std::to_string(from));
    return all;
  }
  std::istringstream words(inside);
  for (std::string word; std::getline(words, word, ',');) all.push_back(word);
  return all;
}
void AddRecipe(std::map<std::string, SpriteRecipe>& sprites, const std::string& name, const SpriteRecipe& recipe) {
  auto open = name.find('{'), close = name.find('}', open);
  if (open == name.npos || close == name.npos) {
    sprites[name] = recipe;
    return;
  }
  for (auto& one : Alternatives(name.substr(open + 1, close - open - 1))) {
    auto own = recipe;
    if (auto at = own.label.find("{}"); at != own.label.npos) own.label.replace(at, 2, one);
    AddRecipe(sprites, name.substr(0, open) + one + name.substr(close + 1), own);
  }
}

void AddFile(World& world, const fs::path& file, const std::string& bundle) {
  auto name = file.filename().string();
  if (name.ends_with(".png")) {
    world.sprites[bundle][file.stem()] = {.file = file};
  } else if (name == "sprites.json") {
    auto recipes = ReadSource(world, file);
    for (auto& [sprite, values] : recipes.items()) {
      SpriteRecipe recipe;
      if (ReadValue(values, recipe) && recipe.size.size() == 2) AddRecipe(world.sprites[bundle], sprite, recipe);
      else world.Mistake(file, sprite + " has a wrong value");
    }
  } else if (name == "sounds.json") {
    auto recipes = ReadSource(world, file);
    for (auto& [sound, recipe] : recipes.items())
      world.bundles[bundle].assets[sound] = MakeSound(recipe);
  } else {
    world.bundles[bundle].assets[name] = FinishedTemplate(world, file);
  }
}

}  // namespace

void AddFolders(World& world) {
  auto root = world.source / "bundles";
  for (auto& file : FilesIn(root)) try {
      AddFile(world, file, fs::relative(file.parent_path(), root).generic_string());
    } catch (const std::exception& error) {
      world.Mistake(file, error.what());
    }
  for (auto& file : FilesIn(world.source / "resources"))
    world.resources[file.extension() == ".scene" ? file.filename() : file.stem()] = FinishedTemplate(world, file);
}
