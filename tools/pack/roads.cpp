// Maps that a party walks along, from mission to mission.
#include <nlohmann/json.hpp>

#include "world.hpp"

namespace {

Json Area(const std::string& name, float x, Vec3 size, Json trigger) {
  return {{"name", name},
          {"position", {x, 0, 0}},
          {"components", {{{"type", "Collider"}, {"size", {size.x, size.y, size.z}}}, std::move(trigger)}}};
}
Json Taken(Json& from, const char* name) {
  auto value = from.value(name, Json());
  from.erase(name);
  return value;
}

// What a step says besides where it is and what happens there are settings of its MissionTrigger.
void AddStep(World& world, const fs::path& file, Json& stage, int number, Json step) {
  constexpr float ToGoal = 5, Depth = 12;
  float x = Taken(step, "at").get<float>();
  auto name = fmt::format("Mission {}", number);
  auto goals = Json::array();
  auto add = [&](const char* what, float at, Vec3 size, Json trigger) {
    auto goal = name + ", " + what;
    goals.push_back(goal);
    stage.push_back(Area(goal, at, size, std::move(trigger)));
  };
  auto drawn = [&](const Json& who, Json trigger) {
    auto asset = "spine_" + who.get<std::string>() + "_SkeletonData.asset";
    auto drawing = std::find_if(world.bundles.begin(), world.bundles.end(),
                                [&](auto& bundle) { return bundle.second.assets.count(asset); });
    if (drawing == world.bundles.end()) world.Mistake(file, "nobody is called " + who.get<std::string>());
    else trigger["spineAsset"] = drawing->first + ":" + asset;
    trigger["flipAni"] = true;
    trigger["animation"] = "idle";
    return trigger;
  };
  auto speech = [](const Json& lines) {
    auto said = Json::array();
    for (auto& line : lines)
      said.push_back({{"profileID", line.at(0)}, {"nameID", line.at(1)}, {"descID", line.at(2)}});
    return said;
  };
  if (auto who = Taken(step, "meets"); who.is_string())
    add("somebody", x + ToGoal, {3, 3, Depth}, drawn(who, {{"type", "NpcContactTrigger"}}));
  if (auto lines = Taken(step, "says"); lines.is_array())
    add("words", x + ToGoal, {4, 3, Depth}, {{"type", "SpeechTrigger"}, {"listSpeech", speech(lines)}});
  if (auto guest = Taken(step, "invites"); guest.is_object()) {
    step["storyCaptuerTrigger"] = name + ", guest";
    stage.push_back(Area(name + ", guest", x + 2 * ToGoal, {3, 3, Depth},
                         drawn(guest.at("who"), {{"type", "AgitCitizenNpcInteractionTrigger"},
                                                 {"captureId", guest.at("capture")},
                                                 {"listSpeech", speech(guest.at("says"))}})));
  }
  if (auto monsters = Taken(step, "monsters"); monsters.is_number())
    add("fight", x + ToGoal + 2, {3, 3, Depth}, {{"type", "MonsterTrigger"}, {"monsterGroupID", monsters}});
  if (auto lesson = Taken(step, "teaches"); lesson.is_number()) {
    auto place = Area(name + ", lesson", x - ToGoal, {3, 3, Depth},
                      {{"type", "TutorialTrigger"}, {"tutorialAsset", name + ", lesson/Tutorial"}});
    place["children"] = {
        {{"name", "Tutorial"},
         {"active", false},
         {"components", {{{"type", "PopupTutorial"}, {"tutorialID", lesson}, {"bSimpleFunctionTutorial", true}}}}}};
    stage.push_back(place);
  }
  step["type"] = "MissionTrigger";
  step["eventID"] = number;
  step["listEventMission"] = goals;
  stage.push_back(Area(name, x, {3, 3, Depth}, std::move(step)));
}

}  // namespace

// roads.json: {"stage1-1": {"landscape": "forest", "length": 40, "ends": "scenario/...",
//                           "steps": [{"at": 10, "monsters": 1001}]}}
void AddRoads(World& world) {
  constexpr float Before = 8, Half = 4.5f;
  auto file = world.source / "roads.json";
  auto roads = ReadSource(world, file);
  for (auto& [names, recipe] : roads.items())
    for (auto& [name, road] : Alternatives(names, recipe)) {
      float length = road.value("length", 40.f);
      auto places = Json::array({Area("Start", 0, {1, 1, 1}, {{"type", "StartPositionTrigger"}})});
      places.push_back(Area("Safe place", 0, {6, 3, 12}, {{"type", "FieldSavePointTrigger"}}));
      int number = 0;
      for (auto& step : road["steps"]) AddStep(world, file, places, ++number, step);
      Json surface{{"type", "NavSurface"},
                   {"ground", {{{-Before, 0, -Half}, {length, 0, -Half}, {length, 0, Half}, {-Before, 0, Half}}}}};
      Json setting{{"type", "MapSettingData"},    {"bgm", "sound/common:field.wav"},
                   {"CameraDistance", 11},        {"Angle", 20},
                   {"battleCameraDistance", 12},  {"battleCameraAngle", 20},
                   {"cameraOffset", {0, 1.2, 0}}, {"battleCameraOffset", {0, 1.2, 0}}};
      if (road.contains("ends")) setting["endSequenece"] = road["ends"];
      auto map = Json::array(
          {{{"name", "Map"}, {"landscape", road.value("landscape", "meadow")}, {"components", {surface, setting}}},
           {{"name", "Stage"}, {"children", places}}});
      SurroundMap(world, map);
      if (!world.bundles["scene/" + name].assets.try_emplace(name + ".scene", map.dump()).second)
        world.Mistake(file, name + " has a file of its own");
    }
}
