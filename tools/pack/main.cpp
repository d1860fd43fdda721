// Packs the sample world:  pack sample/content src/model/schema build/content
//
//   package/   what ships with the program: built-in resources, default bundles, movies
//   network/   what the content network serves: the patch lists, all bundles, movies
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <cstdio>
#include <nlohmann/json.hpp>
#include <sstream>
#include <thread>

#include "engine/crypto.hpp"
#include "world.hpp"

void World::Mistake(const fs::path& file, std::string_view what) {
  ++mistakes;
  std::fprintf(stderr, "%s: error: %.*s\n", file.c_str(), int(what.size()), what.data());
}

Json ReadSource(World& world, const fs::path& file) {
  try {
    if (auto text = ReadFile(file)) return ReadJson(*text);
  } catch (const std::exception& error) {
    world.Mistake(file, error.what());
  }
  return Json::object();
}
// Lists in a recipe give each number of a range its own value, or each word where there is no range.
static Json Chosen(Json recipe, int number) {
  for (auto& value : recipe)
    if (value.is_array() && !value.empty() && value[0].is_string())
      value = Json(value[std::size_t(number) % value.size()]);
  return recipe;
}
std::vector<std::pair<std::string, Json>> Alternatives(const std::string& name, const Json& recipe) {
  auto open = name.rfind('{'), close = name.find('}', open);
  if (open == name.npos || close == name.npos) return {{name, recipe}};
  auto inside = name.substr(open + 1, close - open - 1);
  std::vector<std::string> words;
  int from, to;
  bool range = std::sscanf(inside.c_str(), "%d-%d", &from, &to) == 2, first = name.find('{') == open;
  if (range) {
    for (int number = from; number <= to; ++number) words.push_back(std::to_string(number));
  } else if (inside == "units") {
    for (auto& unit : Tables().UnitInfo) words.push_back(std::to_string(unit->unitID));
  } else {
    std::istringstream list(inside);
    for (std::string word; std::getline(list, word, ',');) words.push_back(word);
  }
  std::vector<std::pair<std::string, Json>> all;
  for (std::size_t i = 0; i < words.size(); ++i) {
    auto text = (range || first ? Chosen(recipe, int(i)) : recipe).dump();
    for (std::size_t at; (at = text.find("{}")) != text.npos;) text.replace(at, 2, words[i]);
    for (auto& one : Alternatives(name.substr(0, open) + words[i] + name.substr(close + 1), ReadJson(text)))
      all.push_back(std::move(one));
  }
  return all;
}
std::set<fs::path> FilesIn(const fs::path& folder) {
  std::set<fs::path> files;
  std::error_code missing;
  for (auto& entry : fs::recursive_directory_iterator(folder, missing))
    if (entry.is_regular_file()) files.insert(entry.path());
  return files;
}
bool Renew(const fs::path& file, std::string_view content) {
  if (ReadFile(file) == content) return false;
  if (!WriteFile(file, content)) throw std::runtime_error(file.string() + " cannot be written");
  return true;
}

// While several processes fill the cache, each makes what its number says, and draws the next number. They get nothing:
// only the cache is written then.
static std::atomic<int>* numbers = nullptr;
static int asked = 0, mine = 0;

std::string Cached(const World& world, const std::string& recipe, const std::function<std::string()>& make) {
  if (world.mistakes) return {};  // nothing is written then
  std::string name;
  for (unsigned char byte : Crypto::Sha1(recipe)) name += fmt::format("{:02x}", byte);
  auto file = world.output / "cache" / name;
  if (numbers) {
    if (asked++ != mine) return {};
    mine = (*numbers)++;
  }
  auto made = ReadFile(file);
  if (!made) WriteFile(file, *(made = make()));
  return numbers ? "" : *made;
}

// Movies and pictures take the longest: all processors make them, while the first one arranges the screens.
static void FillCache(World& world) {
  if (world.mistakes) return;
  auto* shared = mmap(nullptr, sizeof *numbers, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  if (shared == MAP_FAILED) return;
  auto* first = new (shared) std::atomic<int>(0);
  for (unsigned left = std::max(1u, std::thread::hardware_concurrency()); left > 0; --left)
    if (fork() == 0) {
      if (!std::freopen("/dev/null", "w", stderr)) _exit(1);  // mistakes are told once, afterwards
      numbers = first;
      mine = (*numbers)++;
      Guarded("the cache", [&] {
        MakeMovies(world);
        DrawSprites(world);
      });
      _exit(0);
    }
}
static void AwaitCache(World&) { while (wait(nullptr) > 0) {} }

int main(int count, char** arguments) {
  if (count != 4) {
    std::fputs("usage: pack CONTENT SCHEMA OUTPUT\n", stderr);
    return 2;
  }
  SetLogLevel(LogLevel::Error);  // templates may name components that nobody has built yet
  auto begin = std::chrono::steady_clock::now();
  World world{.source = arguments[1], .schema = arguments[2], .output = arguments[3]};
  try {
    for (auto* add : {AddTables, AddFinds, AddStrings, FindUnattainable, FindStandstill, AddLandscapes, AddFolders,
                      AddSprites, AddIcons, AddUnits, FillCache, AddRoads, AddScreens, AwaitCache, DrawSprites,
                      MakeMovies, FindNeeds, FindUnplaced})
      add(world);
    if (!world.mistakes) WriteWorld(world);
  } catch (const std::exception& error) {
    world.Mistake(world.source, error.what());
  }
  if (world.mistakes) return 1;
  std::chrono::duration<double> took = std::chrono::steady_clock::now() - begin;
  std::printf("%zu bundles in %.1f s\n", world.bundles.size(), took.count());
}
