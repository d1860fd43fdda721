// A fighter for each row of the unit table, "player/<assetPath>/<prefabName>: bolt_<prefabName>.prefab", and a large
// figure of those whom the player can have. How one fights stands in units/: in a file of its own name, else of its
// class, or of its kind of monster. Whom it summons stands there, too, under "summons"; a file that is "like" another
// one tells only what differs. How everybody looks is in looks.json.
#include <nlohmann/json.hpp>

#include "battle/unit/settings.hpp"
#include "engine/world/figure.hpp"
#include "world.hpp"

namespace {

std::string KindOf(const World& world, const UnitInfoScript& unit) {
  if (fs::exists(world.source / "units" / (unit.prefabName.str() + ".json"))) return unit.prefabName;
  if (unit.isUser) return std::string(EnumName(unit.classType));
  if (unit.assetPath == "titan") return "Titan";
  return unit.MonsterGrade > 1 ? "Boss" : "Monster";
}
Json ReadKind(World& world, const fs::path& file) {
  auto kind = ReadSource(world, file), whole = Json::object();
  if (kind.contains("like")) whole = ReadKind(world, file.parent_path() / (kind["like"].get<std::string>() + ".json"));
  whole.merge_patch(kind);
  return whole;
}

// Takes out the addresses of assets, since no bundle can be opened yet.
void TakeAddresses(World& world, const fs::path& file, Json& settings) {
  for (auto value = settings.begin(); value != settings.end();) {
    if (value->is_structured()) TakeAddresses(world, file, *value);
    auto address = value->is_string() ? value->get<std::string>() : "";
    auto colon = address.find(':');
    if (colon == address.npos) {
      ++value;
      continue;
    }
    auto bundle = world.bundles.find(address.substr(0, colon));
    if (bundle == world.bundles.end() || !bundle->second.assets.count(address.substr(colon + 1)))
      world.Mistake(file, "there is no " + address);
    value = settings.erase(value);
  }
}
// The client goes on without what it can't read: only its log would tell.
void Check(World& world, const fs::path& file, Json settings) {
  TakeAddresses(world, file, settings);
  UnitStatSO read;
  std::set<std::string> known;
  auto learn = [&](const char* name, auto&) { known.insert(name); };
  read.Fields(learn);
  for (auto& [name, value] : settings.items())
    if (!known.count(name)) world.Mistake(file, "statSo has no " + name);
  WatchLog([&](LogLevel, std::string_view text) { world.Mistake(file, text); });
  if (!ReadValue(settings, read)) world.Mistake(file, "statSo has a wrong value");
  WatchLog({});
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

// How a hit on somebody sounds who has no sounds of his own: dull, and loud when it costs him much
Json Settings(const Json& own) {
  auto all = Json::parse(R"({
    "damageSfx": [{"period": 2, "clip": "sound/common:blow.wav"}, {"period": 1, "clip": "sound/common:thud.wav"}],
    "bigDamageSfx": [{"period": 1, "clip": "sound/common:smash.wav"}]})");
  all.update(own);
  return all;
}

// How one fights and looks, as it stands in units/
Json Fighter(const std::string& name, const Json& kind, const std::string& drawing) {
  auto size = kind["figure"].value("size", 1.0);
  Json figure = {
      {"name", "figure"}, {"scale", {size, size, size}}, {"components", {{{"type", "Figure"}, {"data", drawing}}}}};
  Json shadow = {{"name", "shadow"},
                 {"components",
                  {{{"type", "UnitShadowRenerer"}, {"min", 0.7}, {"max", 1.1}},
                   {{"type", "Particles"},
                    {"look", "disc"},
                    {"loop", true},
                    {"size", {0.9, 0.1, 0.4}},
                    {"color", {0, 0, 0, 1}}}}}};
  Json logic = {{"type", "UnitLogic"}, {"statSo", Settings(kind["statSo"])}};
  if (kind.contains("logic")) logic.update(kind["logic"]);  // a class of its own, with its settings
  return {{"name", name}, {"components", {logic}}, {"children", {figure, shadow}}};
}

// Bones ---------------------------------------------------------------------------------------------

void Put(Json& bones, Json piece) {
  auto named = [&](const std::string& name) {
    return std::find_if(bones.begin(), bones.end(), [&](auto& bone) { return bone["name"] == name; });
  };
  auto before = piece.value("before", "");
  piece.erase("before");
  if (auto same = named(piece["name"]); same != bones.end()) *same = piece;
  else bones.insert(before.empty() ? bones.end() : named(before), piece);
}

class Looks {
 public:
  explicit Looks(World& world) : all_(ReadSource(world, world.source / "looks.json")) {
    for (auto& bone : FigureData::Person()->bones) WriteValue(person_.emplace_back(), bone);
  }

  // kind: the "figure" of its file in units/
  Json Drawing(const std::string& name, const Json& kind, const Json& cloth) const {
    auto look = kind;
    look.update(all_.value("people", Json::object()).value(name, Json::object()));
    auto colors = Json::array({{{"part", "cloth"}, {"color", Shares(look.value("cloth", cloth))}}});
    for (auto* part : {"skin", "hair", "weapon", "cape", "gold", "trousers", "boots", "eye"})
      if (look.contains(part)) colors.push_back({{"part", part}, {"color", Shares(look[part])}});
    Json drawing = {{"skins", {{{"name", "Default"}, {"colors", colors}}, {{"name", "wp_01"}}}}};
    if (look.contains("wears")) Dress(drawing, look["wears"]);
    return drawing;
  }

  bool Knows(const std::string& name) const { return all_["people"].contains(name); }

 private:
  static Json Shares(const Json& color) {
    if (!color.is_string()) return color;
    auto read = ReadColor(color);
    return {read.r, read.g, read.b};
  }
  void Dress(Json& drawing, const Json& wears) const {
    auto bones = person_;
    for (std::string name : wears) {
      auto pieces = all_["pieces"].value(name, Json::array());
      if (pieces.empty()) throw std::runtime_error("looks.json has no piece " + name);
      if (pieces[0].contains("size")) {  // another body
        bones = pieces;
        drawing["size"] = pieces[0]["size"];
        if (pieces[0].contains("animations")) drawing["animations"] = pieces[0]["animations"];
      } else {
        for (auto& piece : pieces) Put(bones, piece);
      }
    }
    drawing["bones"] = bones;
  }

  const Json all_;
  Json person_ = Json::array();
};

// The large figure on screens; it fills the widget that it is put into.
void AddDetail(World& world, const std::string& name, const std::string& bundle, const Json& drawing) {
  auto art = "detail_" + name, place = bundle + "/" + art + "-hd", asset = art + "_SkeletonData.asset";
  auto& assets = world.bundles[place].assets;
  assets.try_emplace(asset, drawing.dump());
  assets.try_emplace(art + ".prefab",
                     Json{{"name", art},
                          {"components",
                           {{{"type", "RectTransform"}, {"anchorMin", {0, 0}}, {"anchorMax", {1, 1}}, {"size", {0, 0}}},
                            {{"type", "Figure"}, {"data", place + ":" + asset}}}}}
                         .dump());
}

// Pets are beasts, only smaller.
void Shrink(Json& drawing) {
  auto shrink = [](Json& number) { number = number.get<double>() * 0.55; };
  for (auto& side : drawing["size"]) shrink(side);
  for (auto& bone : drawing["bones"])
    for (auto& [name, value] : bone.items()) {
      if (name == "at")
        for (auto& side : value) shrink(side);
      if (name == "length" || name == "width") shrink(value);
    }
}
void AddPets(World& world, const Looks& looks) {
  for (auto& pet : Tables().PetInfo) {
    auto name = pet->prefabName.str();
    if (!looks.Knows(name)) continue;  // it has a drawing of its own
    auto drawing = looks.Drawing(name, Json::object(), Json::array({1, 1, 1}));
    world.figures[name] = drawing.dump();
    Shrink(drawing);
    world.bundles["player/" + pet->assetPath + "/" + name].assets.try_emplace(name + "_SkeletonData.asset",
                                                                              drawing.dump());
  }
}

}  // namespace

void AddUnits(World& world) {
  Looks looks(world);
  AddPets(world, looks);
  std::set<fs::path> checked;
  for (auto& unit : Tables().UnitInfo) {
    auto file = world.source / "units" / (KindOf(world, *unit) + ".json");
    auto kind = ReadKind(world, file);
    WriteOutSkills(world, kind);
    if (!kind.contains("statSo")) {
      world.Mistake(file, "has no statSo for " + unit->prefabName);
      continue;
    }
    if (checked.insert(file).second) Check(world, file, kind["statSo"]);
    auto name = unit->prefabName.str(), bundle = "player/" + unit->assetPath + "/" + name;
    auto cloth = ColorOf(unit->elementalType);
    auto add = [&, &assets = world.bundles[bundle].assets](const std::string& who, const std::string& asset,
                                                           const Json& body) {
      auto drawing = "spine_" + who + "_SkeletonData.asset";
      assets.try_emplace(asset, Fighter(who, body, bundle + ":" + drawing).dump());
      assets.try_emplace(drawing, looks.Drawing(who, body["figure"], cloth).dump());
      world.figures[who] = assets[drawing];
    };
    add(name, "bolt_" + name + ".prefab", kind);
    world.figures[std::to_string(unit->unitID)] = world.figures[name];
    if (unit->isUser) AddDetail(world, name, bundle, looks.Drawing(name, kind["figure"], cloth));
    for (auto& [summoned, body] : kind["summons"].items()) add(summoned, summoned + ".prefab", body);
  }
}
