// Templates and scenes that a text arranges, or nothing but their classes.
#include <nlohmann/json.hpp>

#include "engine/assets/bundle.hpp"
#include "screens/arranger.hpp"
#include "ui/popup/popup_stack.hpp"
#include "world.hpp"

namespace {

// A stretch of ground where a fight stays in one place. With a boss for whom no table tells, he stands there.
Json Arena(const std::string& landscape, const Json& about) {
  float half = about.is_object() ? about.value("width", 10.f) : about.get<float>();
  Json start{{"name", "StartPosition"}, {"landscape", landscape}, {"components", {{{"type", "StartPositionTrigger"}}}}};
  if (about.is_object() && about.contains("boss"))
    start["components"].push_back({{"type", "MultiMonsterSpawnPoint"}, {"listMonster", {about["boss"]}}});
  Json surface{{"type", "NavSurface"}, {"ground", {{{-half, 0, -4}, {half, 0, -4}, {half, 0, 4}, {-half, 0, 4}}}}};
  std::string tune = about.is_object() ? "boss" : "battle";
  Json setting{{"type", "MapSettingData"}, {"bgm", "sound/common:" + tune + ".wav"}, {"CameraDistance", 10},
               {"battleCameraDistance", 13}, {"battleCameraAngle", 18}, {"battleCameraOffset", {0, 2.2, 0}}};
  return Json::array({start, {{"name", "Map"}, {"components", {surface, setting}}}});
}
void AddArenas(World& world) {
  auto file = world.source / "arenas.json";
  auto arenas = ReadSource(world, file);
  for (auto& [landscape, widths] : arenas.items())
    for (auto& [names, half] : widths.items())
      for (auto& [name, width] : Alternatives(names, half)) {
        auto arena = Arena(landscape, width);
        SurroundMap(world, arena);
        if (!world.bundles["scene/" + name].assets.try_emplace(name + ".scene", arena.dump()).second)
          world.Mistake(file, name + " has a file of its own");
      }
}

}  // namespace

// A map stands in its landscape.
std::string FinishedScene(World& world, const fs::path& file) {
  auto source = ReadSource(world, file);
  return source.is_array() && SurroundMap(world, source) ? source.dump() : ReadFile(file).value_or("");
}

// screens/style tells how all screens look, screens/**/PopupYesNo.screen how one is arranged, and a .screen in the
// folder of a bundle, or among what is built in, makes a template there. Popups without a text are arranged by their
// members alone.
void AddScreens(World& world) {
  auto builtIn = world.output / "cache/builtin";  // screens may name its sounds
  WriteBundle(builtIn, "resources", world.resources);
  Resources::Open(builtIn);
  screens::Report report = [&](const screens::Place& at, const std::string& what) {
    world.Mistake(at.line ? fmt::format("{}:{}", at.file, at.line) : at.file, what);
  };
  auto file = world.source / "screens/style";
  auto style = screens::ReadStyle(ReadFile(file).value_or(""), file, report);
  screens::Texts texts;
  for (auto* folder : {"screens", "bundles", "resources"})
    for (auto& file : FilesIn(world.source / folder))
      if (file.extension() == ".screen") {
        auto name = file.stem().string();
        if (!texts.emplace(name, screens::ReadLines(ReadFile(file).value_or(""), file, report)).second)
          world.Mistake(file, "another file arranges " + name + ", too");
      }

  screens::Arranger arranger(style, texts, [&](int number) { return world.texts.count(number) > 0; }, report);
  for (auto& [name, bundle] : world.bundles) {
    std::vector<std::string> arranged;
    for (auto& [asset, content] : bundle.assets)
      if (asset.ends_with(".screen")) arranged.push_back(asset.substr(0, asset.size() - 7));
    for (auto& asset : arranged) {
      bundle.assets.erase(asset + ".screen");
      if (name.starts_with("scenes/")) bundle.assets[asset + ".scene"] = arranger.Scene(asset).dump();
      else bundle.assets[asset + ".prefab"] = arranger.Template(asset, asset).dump();
    }
  }
  for (auto& file : FilesIn(world.source / "resources"))
    if (auto name = file.stem().string(); file.extension() == ".screen")
      world.resources[name] = arranger.Template(name, name).dump();
  auto add = [&](std::string_view screen) {
    auto name = std::string(screen), bundle = "popup/" + name, asset = name + ".prefab";
    auto drawn = world.bundles.find(bundle);
    if (ComponentType::Find(name) && (drawn == world.bundles.end() || !drawn->second.assets.count(asset)))
      world.bundles[bundle].assets[asset] = arranger.Template(name, name).dump();
  };
  for (auto& popup : NamesOf(Define::EPOPUP_TYPE()).members) add(popup.name);
  for (auto& popup : engine::ComponentNames()) if (FindPopup(popup)) add(popup);  // also those without a number
  for (auto& panel : NamesOf(Define::ETOOLTIP_TYPE()).members) add(panel.name);

  auto scenes = ReadSource(world, world.source / "scenes.json");
  auto scenery = ReadSource(world, world.source / "scenery.json");
  for (auto& [bundle, controllers] : scenes.items()) {
    auto& assets = bundle == "resources" ? world.resources : world.bundles[bundle].assets;
    for (auto& [scene, controller] : controllers.items()) {
      if (assets.count(scene + ".scene")) continue;
      auto things = arranger.Scene(controller);
      for (auto& thing : scenery.value(scene, Json::array())) things.push_back(thing);
      assets[scene + ".scene"] = things.dump();
    }
  }
  AddArenas(world);
}

// Texts of the form "bundle:asset" name what has to be open with a template. So do the effects of a fighter's skills:
// the first one is seen in time, too.
void FindNeeds(World& world) {
  constexpr std::string_view effects = R"("assetBundle":")";
  for (auto& [name, bundle] : world.bundles)
    for (auto& [asset, content] : bundle.assets) {
      if (!asset.ends_with(".prefab") && !asset.ends_with(".scene") && !asset.ends_with(".asset")) continue;
      for (auto at = content.find(effects); at != content.npos; at = content.find(effects, at + 1)) {
        auto begin = at + effects.size();
        if (auto other = content.substr(begin, content.find('"', begin) - begin); world.bundles.count(other))
          bundle.needs.insert(other);
      }
      for (std::size_t colon = content.find(':'); colon != content.npos; colon = content.find(':', colon + 1)) {
        auto quote = content.rfind('"', colon);
        if (quote == content.npos) continue;
        auto other = content.substr(quote + 1, colon - quote - 1);
        if (other != name && world.bundles.count(other)) bundle.needs.insert(other);
      }
    }
}
