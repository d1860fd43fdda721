// Templates and scenes. One with "plain": true at its root gets a plain widget for every link that it
// leaves open, and so does each popup and scene that nobody has drawn.
#include <nlohmann/json.hpp>

#include "screens/arranger.hpp"
#include "world.hpp"

namespace {

// What only an open bundle or a later component could have told stays as it was written.
void Restore(Json& filled, const Json& written) {
  for (auto& component : written.value("components", Json::array())) {
    auto& known = filled["components"];
    auto same =
        std::find_if(known.begin(), known.end(), [&](auto& one) { return one["type"] == component["type"]; });
    if (same == known.end()) known.push_back(component);
    else same->update(component);
  }
  for (std::size_t i = 0; written.contains("children") && i < written["children"].size(); ++i)
    Restore(filled["children"][i], written["children"][i]);
}

Json Filled(const Json& written, const std::string& file) {
  Node shelf("shelf");
  shelf.SetActive(false);
  auto& root = ReadTree(written, &shelf, file);
  std::vector<Component*> components;
  root.Walk(Hidden::Include, [&](Node& node) {
    for (auto& component : node.Components()) components.push_back(component.get());
    return true;
  });
  for (auto* component : components) FillMissing(*component);
  auto filled = WriteTree(root);
  Restore(filled, written);
  return filled;
}

std::string PlainScene(const std::string& controller) {
  Json canvas{{"name", "Canvas"}, {"components", {{{"type", "Canvas"}}, {{"type", controller}}}}};
  return Json::array({Filled(canvas, controller)}).dump();
}

// A stretch of ground where a fight stays in one place
std::string Arena(float half) {
  Json start{{"name", "StartPosition"}, {"components", {{{"type", "StartPositionTrigger"}}}}};
  Json surface{{"type", "NavSurface"}, {"ground", {{{-half, 0, -4}, {half, 0, -4}, {half, 0, 4}, {-half, 0, 4}}}}};
  Json setting{{"type", "MapSettingData"}, {"bgm", "sound/common:battle.wav"}, {"CameraDistance", 10},
               {"battleCameraDistance", 13}, {"battleCameraAngle", 18}, {"battleCameraOffset", {0, 2.2, 0}}};
  return Json::array({start, {{"name", "Map"}, {"components", {surface, setting}}}}).dump();
}
void AddArenas(World& world) {
  auto file = world.source / "arenas.json";
  auto arenas = ReadSource(world, file);
  for (auto& [names, half] : arenas.items())
    for (auto& [name, size] : Alternatives(names, half))
      if (!world.bundles["scene/" + name].assets.try_emplace(name + ".scene", Arena(size.get<float>())).second)
        world.Mistake(file, name + " has a file of its own");
}
}  // namespace

std::string FinishedTemplate(World& world, const fs::path& file) {
  auto text = ReadFile(file).value_or("");
  if (file.extension() != ".prefab" && file.extension() != ".scene") return text;
  auto source = ReadSource(world, file);
  bool changed = false;
  auto finish = [&](Json& root) {
    if (!root.is_object() || !root.value("plain", false)) return;
    root.erase("plain");
    root = Filled(root, file);
    changed = true;
  };
  if (source.is_array())
    for (auto& root : source) finish(root);
  else finish(source);
  return changed ? source.dump() : text;
}

// screens/style tells how all screens look, screens/**/PopupYesNo.screen how one is arranged, and a .screen in the folder of a
// bundle makes a template there. Popups without a text are arranged by their members alone.
void AddScreens(World& world) {
  screens::Report report = [&](const screens::Place& at, const std::string& what) {
    world.Mistake(at.line ? fmt::format("{}:{}", at.file, at.line) : at.file, what);
  };
  auto file = world.source / "screens/style";
  auto style = screens::ReadStyle(ReadFile(file).value_or(""), file, report);
  screens::Texts texts;
  for (auto* folder : {"screens", "bundles"})
    for (auto& file : FilesIn(world.source / folder))
      if (file.extension() == ".screen") {
        auto name = file.stem().string();
        if (!texts.emplace(name, screens::ReadLines(ReadFile(file).value_or(""), file, report)).second) world.Mistake(file, "another file arranges " + name + ", too");
      }

  screens::Arranger arranger(style, texts, report);
  for (auto& [name, bundle] : world.bundles) {
    std::vector<std::string> arranged;
    for (auto& [asset, content] : bundle.assets)
      if (asset.ends_with(".screen")) arranged.push_back(asset.substr(0, asset.size() - 7));
    for (auto& asset : arranged) {
      bundle.assets.erase(asset + ".screen");
      bundle.assets[asset + ".prefab"] = arranger.Template(asset, asset).dump();
    }
  }
  auto add = [&](std::string_view screen, const char* otherwise) {
    auto name = std::string(screen), bundle = "popup/" + name, asset = name + ".prefab";
    auto drawn = world.bundles.find(bundle);
    auto component = ComponentType::Find(name) ? name : otherwise;
    if (!component.empty() && (drawn == world.bundles.end() || !drawn->second.assets.count(asset)))
      world.bundles[bundle].assets[asset] = arranger.Template(name, component).dump();
  };
  for (auto& popup : NamesOf(Define::EPOPUP_TYPE()).members) add(popup.name, "PlainPopup");
  for (auto& panel : NamesOf(Define::ETOOLTIP_TYPE()).members) add(panel.name, "");

  auto over = [&](const std::string& display) {  // a scene that lies over a fight
    return Json::array({{{"name", "Canvas"}, {"components", {{{"type", "Canvas"}}}}, {"children", {arranger.Template(display, display)}}}}).dump();
  };
  auto scenes = ReadSource(world, world.source / "scenes.json");
  for (auto& [bundle, controllers] : scenes.items()) {
    auto& assets = bundle == "resources" ? world.resources : world.bundles[bundle].assets;
    for (auto& [scene, controller] : controllers.items())
      if (!assets.count(scene + ".scene")) assets[scene + ".scene"] = texts.count(controller.get<std::string>()) ? over(controller) : PlainScene(controller);
  }
  AddArenas(world);
}

// Texts of the form "bundle:asset" name what has to be open with a template.
void FindNeeds(World& world) {
  for (auto& [name, bundle] : world.bundles)
    for (auto& [asset, content] : bundle.assets) {
      if (!asset.ends_with(".prefab") && !asset.ends_with(".scene") && !asset.ends_with(".asset")) continue;
      for (std::size_t colon = content.find(':'); colon != content.npos;
           colon = content.find(':', colon + 1)) {
        auto quote = content.rfind('"', colon);
        if (quote == content.npos) continue;
        auto other = content.substr(quote + 1, colon - quote - 1);
        if (other != name && world.bundles.count(other)) bundle.needs.insert(other);
      }
    }
}
