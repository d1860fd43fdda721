#pragma once
// The sample world on its way from text to asset bundles. Each Add... takes one kind of content; what
// it finds wrong is told with file and place, and the packer fails at the end.
#include <set>

#include "client.hpp"
#include "engine/assets/sprite.hpp"

struct PackedBundle {
  std::map<std::string, std::string> assets;  // by exact name
  std::set<std::string> needs;                // bundles that open with it
};

// How to draw a sprite; or the picture that is it.
struct SpriteRecipe {
  std::vector<int> size{64, 64};
  std::string shape = "panel";  // panel, disc, ring, diamond, star, bar, scene
  std::string color = "#3c4664";
  std::string edge;   // the colour of its outline; none without
  int border = 0;     // what keeps its size when the sprite is stretched
  std::string label;  // letters or symbols on it
  std::string file;
  template <class V>
  void Fields(V& v) {
    v("size", size);
    v("shape", shape);
    v("color", color);
    v("edge", edge);
    v("border", border);
    v("label", label);
    v("file", file);
  }
};

struct World {
  fs::path source, schema, output;
  std::map<std::string, PackedBundle> bundles;   // by the name that the client asks for: "ui/scene/common"
  std::map<std::string, std::string> resources;  // built in, by name without extension
  std::map<std::string, std::map<std::string, SpriteRecipe>> sprites;  // by bundle and name
  using Texts = std::map<int, std::array<std::string, 3>>;             // Korean, English, French
  Texts texts, serviceTexts;                                           // the latter come with the service's information
  int mistakes = 0;

  void Mistake(const fs::path& file, std::string_view what);
};

void AddTables(World& world);    // tables/ItemInfo.json: the rows of a table
void AddStrings(World& world);   // strings/*.json: texts in three languages, and slang
void AddFolders(World& world);   // bundles/ui/scene/common/...: the bundle of that name; resources/...
void AddIcons(World& world);     // recipes for the pictures of what the tables name
void AddUnits(World& world);     // units/*.json: how the units of the tables fight
void AddScreens(World& world);   // what texts arrange: popups, panels, scenes
void DrawSprites(World& world);  // an atlas for each bundle with sprites
void MakeMovies(World& world);   // movies.json
void FindNeeds(World& world);    // which bundles templates refer to
void WriteWorld(World& world);   // bundles, movies and lists; only what changed

// Reads a JSON file. One that is missing or wrong reads as an empty object; the latter is a mistake.
Json ReadSource(World& world, const fs::path& file);
// "star_{1-3}" and "star_{a,b,c}" stand for three names; in their recipe, {} stands for what differs.
std::vector<std::pair<std::string, Json>> Alternatives(const std::string& name, const Json& recipe);
std::set<fs::path> FilesIn(const fs::path& folder);  // with all below, in order; none when it is missing
std::string MakeSound(const Json& recipe);           // a WAV file

void DrawOn(Picture& picture, const SpriteRecipe& recipe);

// What takes long to make is made once for each recipe, also across runs.
std::string Cached(const World& world, const std::string& recipe, const std::function<std::string()>& make);
