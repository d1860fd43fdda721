// Texts: {"25185": ["Korean", "English", "French"]}. One file holds the texts of one part of the game;
// service.json those that the service information brings, before there are string tables.
#include <nlohmann/json.hpp>

#include "world.hpp"

namespace {

struct Language {
  const char* name;
  int number;
};
// The place in this list is also the place in each text's three forms: AddStrings passes one index
// to Records, which takes both the number and the form with it. Index 2 gives 14 and the third
// text, so a new order here needs the same order in the source files.
constexpr Language Languages[] = {{"Korean", 23}, {"English", 10}, {"French", 14}};

void ReadTexts(World& world, const fs::path& file, World::Texts& texts) {
  auto source = ReadSource(world, file);
  for (auto& [key, value] : source.items()) {
    int id = std::atoi(key.c_str());
    // The key has to survive the way to a number and back: "12a" is read as 12 and "007" as 7, so
    // both are refused.
    if (std::to_string(id) != key || !value.is_array() || value.size() != 3) {
      world.Mistake(file, key + " needs a number and three texts");
      continue;
    }
    // emplace keeps the text that came first. The map is shared by all files that go into it, so
    // this also finds doubles across files.
    if (!texts.emplace(id, value.get<std::array<std::string, 3>>()).second)
      world.Mistake(file, "text " + key + " stands elsewhere too");
  }
}

Json Records(const World::Texts& texts, std::size_t language) {
  auto records = Json::array();
  for (auto& [id, forms] : texts)
    records.push_back(
        {{"stringID", id}, {"languegeType", Languages[language].number}, {"stringData", forms[language]}});
  return records;
}

}  // namespace

void AddStrings(World& world) {
  auto folder = world.source / "strings";
  for (auto& file : FilesIn(folder)) {
    auto name = file.filename();
    if (name != "slang.json") ReadTexts(world, file, name == "service.json" ? world.serviceTexts : world.texts);
  }
  auto& assets = world.bundles["string"].assets;
  // Service texts of all languages end up in one list, where languegeType tells them apart; the
  // other texts get an asset for each language.
  auto serviceRecords = Json::array();
  auto slang = ReadSource(world, folder / "slang.json");
  for (std::size_t i = 0; i < std::size(Languages); ++i) {
    std::string language = Languages[i].name;
    assets["string" + language + ".json"] = Records(world.texts, i).dump();
    for (auto& record : Records(world.serviceTexts, i)) serviceRecords.push_back(record);
    for (auto [kind, file] : {std::pair("chat", "slang"), std::pair("nickname", "slangNick")}) {
      auto words = Json::array();
      // A language or kind that is missing reads as null here and gives no words, so its asset is
      // still written, as "[]".
      for (auto& word : slang[language][kind]) words.push_back({{"slang", word}});
      assets[file + language + ".json"] = words.dump();
    }
  }
  Renew(world.output / "network/service_strings.json", serviceRecords.dump());
}
