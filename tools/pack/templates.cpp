// Templates and scenes. One with "plain": true gets a plain widget for every link that it leaves open,
// and each popup that nobody has drawn gets a whole plain template.
#include <nlohmann/json.hpp>

#include "world.hpp"

namespace {

constexpr int Depth = 3;  // of widgets in widgets

void Fill(Node& node, int depth) {
  for (std::size_t i = 0, count = node.Components().size(); i < count; ++i) FillMissing(*node.Components()[i]);
  if (depth)
    for (std::size_t i = 0; i < node.ChildCount(); ++i) Fill(node.ChildAt(i), depth - 1);
}

// What only an open bundle or a later component could have told stays as it was written.
void Restore(Json& filled, const Json& written) {
  for (auto& component : written.value("components", Json::array())) {
    auto& known = filled["components"];
    auto same = std::find_if(known.begin(), known.end(), [&](auto& one) { return one["type"] == component["type"]; });
    if (same == known.end()) known.push_back(component);
    else same->update(component);
  }
  for (std::size_t i = 0; written.contains("children") && i < written["children"].size(); ++i)
    Restore(filled["children"][i], written["children"][i]);
}

Json Filled(Node& shelf, const Json& written, const std::string& file) {
  auto& node = ReadTree(written, &shelf, file);
  Fill(node, Depth);
  auto filled = WriteTree(node);
  Restore(filled, written);
  return filled;
}

}  // namespace

std::string FinishedTemplate(World& world, const fs::path& file) {
  auto text = ReadFile(file).value_or("");
  if (file.extension() != ".prefab" && file.extension() != ".scene") return text;
  auto source = ReadSource(world, file);
  if (!source) return text;
  Node shelf("shelf");
  shelf.SetActive(false);
  bool changed = false;
  auto finish = [&](Json& root) {
    if (!root.is_object() || !root.value("plain", false)) return;
    root.erase("plain");
    root = Filled(shelf, root, file);
    changed = true;
  };
  if (source->is_array()) for (auto& root : *source) finish(root);
  else finish(*source);
  return changed ? source->dump() : text;
}

void AddScreens(World& world) {
  auto add = [&](std::string_view screen) {
    auto name = std::string(screen);
    auto& assets = world.bundles["popup/" + name].assets;
    if (!assets.count(name + ".prefab") && ComponentType::Find(name)) {
      Node shelf("shelf");
      shelf.SetActive(false);
      Json bare{{"name", name}, {"components", {{{"type", name}}}}};
      assets[name + ".prefab"] = Filled(shelf, bare, name).dump();
    }
    if (assets.empty()) world.bundles.erase("popup/" + name);
  };
  for (auto& popup : NamesOf(Define::EPOPUP_TYPE()).members) add(popup.name);
  for (auto& panel : NamesOf(Define::ETOOLTIP_TYPE()).members) add(panel.name);
}

// Texts of the form "bundle:asset" name what has to be open with a template.
void FindNeeds(World& world) {
  for (auto& [name, bundle] : world.bundles)
    for (auto& [asset, content] : bundle.assets) {
      if (!asset.ends_with(".prefab") && !asset.ends_with(".scene") && !asset.ends_with(".asset")) continue;
      for (std::size_t colon = content.find(':'); colon != content.npos; colon = content.find(':', colon + 1)) {
        auto quote = content.rfind('"', colon);
        if (quote == content.npos || colon - quote > 200) continue;
        auto other = content.substr(quote + 1, colon - quote - 1);
        if (other != name && world.bundles.count(other)) bundle.needs.insert(other);
      }
    }
}
