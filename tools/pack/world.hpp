#pragma once
// The sample world on its way from text to asset bundles. Each Add... takes one kind of content; what
// it finds wrong is told with file and place, and the packer fails at the end.
#include <set>

#include "client.hpp"
#include "engine/assets/sprite.hpp"

namespace engine {
std::vector<std::string> ComponentNames();
}

struct PackedBundle {
  std::map<std::string, std::string> assets;  // by exact name
  std::set<std::string> needs;                // bundles that open with it
};

// How to draw a sprite; or the picture that is it. From back to front: the shape, a landscape and somebody in it,
// its outline, and symbols or letters.
struct SpriteRecipe {
  std::vector<int> size{64, 64};
  std::string shape = "panel";  // panel, box, disc, ring, diamond, star, bar, glow; none: only what stands on it
  std::string color = "#3c4664";
  std::string edge;       // the colour of its outline; none without
  int border = 0;         // what keeps its size when the sprite is stretched
  std::string landscape;  // of landscapes.json
  std::string layer;      // only that part of the landscape
  std::string unit;       // by the name of its prefab, or its id
  std::string view = "face";  // of the unit: face, bust, whole
  std::string people;     // who stand in the landscape, the first in front of the others: "Aren Mir"
  std::string title;      // stands above them
  float titleTop = 0.15f;  // lower where menus lie over the picture
  std::string subtitle;   // in small letters below the title
  std::string label;      // letters or symbols on it
  std::string ink = "#ffffff";
  std::string badge;      // a small symbol in its upper right corner
  std::string file;
  template <class V>
  void Fields(V& v) {
    v("size", size);
    v("shape", shape);
    v("color", color);
    v("edge", edge);
    v("border", border);
    v("landscape", landscape);
    v("layer", layer);
    v("unit", unit);
    v("view", view);
    v("people", people);
    v("title", title);
    v("titleTop", titleTop);
    v("subtitle", subtitle);
    v("label", label);
    v("ink", ink);
    v("badge", badge);
    v("file", file);
  }
};

// Layers of a place, from far to near.
struct Landscape {
  struct Part {
    std::string kind, color;
    template <class V>
    void Fields(V& v) {
      v("kind", kind);
      v("color", color);
    }
  };
  std::vector<std::string> sky;  // its colours above and at the horizon
  std::vector<Part> rows;
  Part ground;
  template <class V>
  void Fields(V& v) {
    v("sky", sky);
    v("rows", rows);
    v("ground", ground);
  }
};

struct World {
  fs::path source, schema, output;
  std::map<std::string, PackedBundle> bundles;   // by the name that the client asks for: "ui/scene/common"
  std::map<std::string, std::string> resources;  // built in, by name without extension
  std::map<std::string, std::map<std::string, SpriteRecipe>> sprites;  // by bundle and name
  using Texts = std::map<int, std::array<std::string, 3>>;             // Korean, English, French
  Texts texts, serviceTexts;                                           // the latter come with the service's information
  std::map<std::string, Landscape> landscapes;                         // by name
  std::map<std::string, std::string> figures;  // how units look, by the name of their prefab and by id
  int mistakes = 0;

  void Mistake(const fs::path& file, std::string_view what);
};

void AddTables(World& world);    // tables/ItemInfo.json: the rows of a table
void AddFinds(World& world);     // where things are found, from the tables
void AddStrings(World& world);   // strings/*.json: texts in three languages, and slang
void AddLandscapes(World& world);  // landscapes.json: layers of places
void AddFolders(World& world);   // bundles/ui/scene/common/...: the bundle of that name; resources/...
void AddSprites(World& world);   // sprites.json: pictures of all bundles
void AddIcons(World& world);     // recipes for the pictures of what the tables name
void AddUnits(World& world);     // units/*.json: how the units of the tables fight
void WriteOutSkills(World& world, nlohmann::json& kind);  // the "skills" of a file in units/, as graphs
void AddRoads(World& world);     // roads.json: maps that a party walks along
void AddScreens(World& world);   // what texts arrange: popups, panels, scenes
void DrawSprites(World& world);  // an atlas for each bundle with sprites
void MakeMovies(World& world);   // movies.json
void FindNeeds(World& world);    // which bundles templates refer to
void FindUnplaced(World& world); // what is built but stands nowhere
void FindUnattainable(World& world);  // what nobody can get who pays nothing
void FindStandstill(World& world);    // growth that is paid for and changes nothing
void WriteWorld(World& world);   // bundles, movies and lists; only what changed

void PackTable(World& world, TableBase& table, const List<Ref<Record>>& rows);

// Reads a JSON file. One that is missing or wrong reads as an empty object; the latter is a mistake.
Json ReadSource(World& world, const fs::path& file);
// "star_{1-3}" and "star_{a,b,c}" stand for three names; in their recipe, {} stands for what differs, and a list of
// texts has one for each number.
std::vector<std::pair<std::string, Json>> Alternatives(const std::string& name, const Json& recipe);
std::set<fs::path> FilesIn(const fs::path& folder);  // with all below, in order; none when it is missing
bool Renew(const fs::path& file, std::string_view content);  // false: it has that already. Throws when it can't
std::string MakeSound(const Json& recipe);           // a WAV file
std::string FinishedScene(World& world, const fs::path& file);  // a map stands in its landscape

std::string MistakeIn(const World& world, const SpriteRecipe& recipe);  // empty when it can be drawn
void DrawOn(const World& world, Picture& picture, const SpriteRecipe& recipe);
std::string RecipeText(const World& world, const SpriteRecipe& recipe);  // with all that the picture depends on
Color ReadColor(const std::string& name);  // "#rrggbb", "#rrggbbaa", or of a rarity: "grade0" to "grade5"
// A point of a landscape, or of one of its layers, from 0 to 1 from the upper left.
Color LandscapeAt(const Landscape& land, const std::string& layer, Vec2 at);
bool SurroundMap(const World& world, Json& scene);  // puts a map into its landscape; false when it is no map

// What takes long to make is made once for each recipe, also across runs.
std::string Cached(const World& world, const std::string& recipe, const std::function<std::string()>& make);
