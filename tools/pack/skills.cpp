// Skills in short. "skills" of a file in units/ tells for each state what the unit plays, when its blow falls, and what
// happens then, all at once:
//
//   "ACTIVE_SKILL": {"plays": "cast", "after": 0.6, "does": [
//     {"type": "AddHealNode", "effectArg": 1, "target": "weakest", "output": {"type": "AddSPNode", "addSP": 3}},
//     {"shows": "heal", "target": "weakest"}]}
//
// A node may stand right where another one leads to it or asks it. What many ask has a word in units/words.json;
// "words" of a unit's own file may stand for nodes, too, or for a number that differs from those who fight alike. A
// skill with "passive", the settings of its PassiveNode, does it without playing anything.
#include <nlohmann/json.hpp>

#include "world.hpp"

namespace {

class WrittenOut {
 public:
  explicit WrittenOut(const Json& words) : words_(words) {}

  Json Graph(const Json& skill) {
    auto deeds = Json::array();
    for (auto& deed : skill["does"]) deeds.push_back(Add(deed));
    if (skill.contains("passive")) {
      auto settings = skill["passive"];
      settings["type"] = "PassiveNode";
      nodes_.push_back(settings);
      nodes_.push_back({{"type", "EntryNode"}, {"output", deeds}});
    } else {
      auto end = Add({{"type", "SetUnitStateNode"}, {"state", "IDLE"}});
      auto plays = Add({{"type", "SetAnimationNode"}, {"animation", skill["plays"]}, {"output", end}});
      auto blow = Add({{"type", "WaitNode"}, {"limitTime", skill["after"]}, {"output", deeds}});
      nodes_.push_back({{"type", "EntryNode"}, {"output", {plays, blow}}});
    }
    return {{"nodes", nodes_}};
  }

 private:
  // Its name, by which others lead to it
  std::string Add(Json node) {
    if (node.contains("shows")) node = Effect(node);
    if (!node.contains("name")) node["name"] = "node " + std::to_string(++count_);
    for (auto& [member, value] : node.items()) {
      if (value.is_string()) value = Meant(value);
      else if (IsNode(value)) value = Add(value);
      else if (value.is_array())
        for (auto& one : value)
          if (IsNode(one)) one = Add(one);
    }
    nodes_.push_back(node);
    return node["name"];
  }
  static bool IsNode(const Json& value) {
    return value.is_object() && (value.contains("type") || value.contains("shows"));
  }
  Json Meant(const std::string& word) {
    if (!words_.contains(word)) return word;
    if (!words_[word].is_object()) return words_[word];
    if (known_.insert(word).second) {
      auto node = words_[word];
      node["name"] = word;
      nodes_.push_back(node);
    }
    return word;
  }
  static Json Effect(const Json& brief) {
    Json node = {{"type", "AddParticleNode"},
                 {"particleType", "OBJECT"},
                 {"offset", {0, 0.7}},
                 {"assetBundle", "particle/battle"}};
    node.update(brief);
    node["objectName"] = brief["shows"];
    node.erase("shows");
    return node;
  }

  const Json& words_;
  Json nodes_ = Json::array();
  std::set<std::string> known_;
  int count_ = 0;
};

}  // namespace

void WriteOutSkills(World& world, Json& kind) {
  if (!kind.contains("skills")) return;
  auto words = ReadSource(world, world.source / "units/words.json");
  words.update(kind.value("words", Json::object()));
  auto& actions = kind["statSo"]["stateManager"]["actionInfo"];
  for (auto& [state, skill] : kind["skills"].items()) {
    Json graph = skill.is_string() ? skill : WrittenOut(words).Graph(skill);
    auto known = std::find_if(actions.begin(), actions.end(), [&](auto& action) { return action["state"] == state; });
    if (known != actions.end()) (*known)["graph"] = graph;
    else actions.push_back({{"state", state}, {"graph", graph}});
  }
  kind.erase("skills");
}
