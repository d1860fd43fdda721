// Templates and scenes. One with "plain": true at its root gets a plain widget for every link that it
// leaves open, and so does each popup and scene that nobody has drawn.
#include <nlohmann/json.hpp>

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
std::string PlainTemplate(const std::string& name, const std::string& component) {
  Json components = Json::array({{{"type", "Canvas"}}, {{"type", component}}});  // a canvas can be switched off while it is covered
  return Filled({{"name", name}, {"components", components}}, name).dump();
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

void AddScreens(World& world) {
  auto add = [&](std::string_view screen, const char* otherwise) {
    auto name = std::string(screen), bundle = "popup/" + name, asset = name + ".prefab";
    auto drawn = world.bundles.find(bundle);
    auto component = ComponentType::Find(name) ? name : otherwise;
    if (!component.empty() && (drawn == world.bundles.end() || !drawn->second.assets.count(asset)))
      world.bundles[bundle].assets[asset] = PlainTemplate(name, component);
  };
  for (auto& popup : NamesOf(Define::EPOPUP_TYPE()).members) add(popup.name, "PlainPopup");
  for (auto& panel : NamesOf(Define::ETOOLTIP_TYPE()).members) add(panel.name, "");

  auto scenes = ReadSource(world, world.source / "scenes.json");
  for (auto& [bundle, controllers] : scenes.items()) {
    auto& assets = bundle == "resources" ? world.resources : world.bundles[bundle].assets;
    for (auto& [scene, controller] : controllers.items())
      if (!assets.count(scene + ".scene")) assets[scene + ".scene"] = PlainScene(controller);
  }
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
