// A fighter for each row of the unit table, "player/<assetPath>/<prefabName>: bolt_<prefabName>.prefab". How it
// fights and looks stands in units/: in a file of its own name, else of its class, or of its kind of monster. Whom
// it summons stands there, too, under "summons".
#include <nlohmann/json.hpp>

#include "world.hpp"

namespace {

std::string KindOf(const World& world, const UnitInfoScript& unit) {
  if (fs::exists(world.source / "units" / (unit.prefabName.str() + ".json"))) return unit.prefabName;
  if (unit.isUser) return std::string(EnumName(unit.classType));
  return unit.MonsterGrade > 1 ? "Boss" : "Monster";
}
Json ColorOf(Defines::EUNIT_ELEMENT_TYPE element) {
  switch (element) {
    case Defines::EUNIT_ELEMENT_TYPE::FIRE: return {0.75, 0.3, 0.25};
    case Defines::EUNIT_ELEMENT_TYPE::WATER: return {0.3, 0.45, 0.8};
    case Defines::EUNIT_ELEMENT_TYPE::EARTH: return {0.45, 0.55, 0.3};
    case Defines::EUNIT_ELEMENT_TYPE::LIGHTNING: return {0.75, 0.65, 0.3};
    default: return {0.5, 0.5, 0.55};
  }
}

// How one fights and looks, as it stands in units/
Json Fighter(const std::string& name, const Json& kind, const std::string& drawing) {
  auto size = kind["figure"].value("size", 1.0);
  Json figure = {{"name", "figure"}, {"scale", {size, size, size}}, {"components", {{{"type", "Figure"}, {"data", drawing}}}}};
  Json shadow = {{"name", "shadow"}, {"components", {{{"type", "UnitShadowRenerer"}, {"min", 0.7}, {"max", 1.1}},
                                                     {{"type", "Particles"}, {"look", "disc"}, {"loop", true}, {"size", {0.9, 0.1, 0.4}}, {"color", {0, 0, 0, 1}}}}}};
  return {{"name", name}, {"components", {{{"type", "UnitLogic"}, {"statSo", kind["statSo"]}}}}, {"children", {figure, shadow}}};
}
Json Drawing(const Json& kind, const Json& cloth) {
  auto& look = kind["figure"];
  auto colors = Json::array({{{"part", "cloth"}, {"color", look.value("cloth", cloth)}}});
  for (auto* part : {"skin", "hair", "weapon"})
    if (look.contains(part)) colors.push_back({{"part", part}, {"color", look[part]}});
  return {{"skins", {{{"name", "Default"}, {"colors", colors}}, {{"name", "wp_01"}}}}};
}

}  // namespace

void AddUnits(World& world) {
  for (auto& unit : Tables().UnitInfo) {
    auto file = world.source / "units" / (KindOf(world, *unit) + ".json");
    auto kind = ReadSource(world, file);
    if (!kind.contains("statSo")) {
      world.Mistake(file, "has no statSo for " + unit->prefabName);
      continue;
    }
    auto name = unit->prefabName.str(), bundle = "player/" + unit->assetPath + "/" + name;
    auto cloth = ColorOf(unit->elementalType);
    auto add = [&, &assets = world.bundles[bundle].assets](const std::string& who, const std::string& asset, const Json& body) {
      auto drawing = "spine_" + who + "_SkeletonData.asset";
      assets.try_emplace(asset, Fighter(who, body, bundle + ":" + drawing).dump());
      assets.try_emplace(drawing, Drawing(body, cloth).dump());
    };
    add(name, "bolt_" + name + ".prefab", kind);
    for (auto& [summoned, body] : kind["summons"].items()) add(summoned, summoned + ".prefab", body);
  }
}
