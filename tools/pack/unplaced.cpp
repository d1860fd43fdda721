// What is built, but stands nowhere: no player can meet it. unplaced.json has the exceptions.
#include <nlohmann/json.hpp>

#include "battle/graph/node.hpp"
#include "world.hpp"

void FindUnplaced(World& world) {
  auto file = world.source / "unplaced.json";
  if (!fs::exists(file)) return;           // a world without the list need not have everything
  std::set<std::string> placed;
  auto read = [&](const std::string& text) {
    constexpr std::string_view key = R"("type")";
    for (auto at = text.find(key); at != text.npos; at = text.find(key, at + 1)) {
      auto open = text.find('"', at + key.size()), close = text.find('"', open + 1);
      placed.insert(text.substr(open + 1, close - open - 1));
    }
  };
  for (auto& [name, bundle] : world.bundles) for (auto& [asset, text] : bundle.assets) read(text);
  for (auto& [name, text] : world.resources) read(text);
  auto exceptions = ReadSource(world, file);
  for (auto& [why, names] : exceptions.items()) for (auto& name : names) placed.insert(name);
  auto names = engine::ComponentNames();
  for (auto* node = NodeType::First(); node; node = node->next) names.push_back(node->name);
  for (auto& name : names) if (!placed.count(name)) world.Mistake(file, "nothing places " + name);
}
