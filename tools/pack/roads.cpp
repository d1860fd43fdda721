// Maps that a party walks along, from mission to mission.
#include <nlohmann/json.hpp>

#include "world.hpp"

namespace {

// Builds the scenes of road maps as JSON: triggers along the x axis, ground to walk on, a painted
// path and camera settings. AddRoads goes through roads.json; AddStep turns a step into a mission
// trigger and the areas of its goals, and AddThing adds other triggers. Helpers take the keys they
// understand out of a recipe, and what is left over becomes settings of the trigger, so the taking
// has to come first. Objects refer to each other by name, so names must stay in step.
struct Place {  // x along the road, z across it
  float x = 0, z = 0;
  // A bare number is a place on the middle line: 10 means x 10, z 0, and [10, 2] gives both.
  // Anything else, a missing place included, throws.
  explicit Place(const Json& at)
      : x(at.is_array() ? at.at(0).get<float>() : at.get<float>()), z(at.is_array() ? at.at(1).get<float>() : 0) {}
  Place(float x, float z) : x(x), z(z) {}
  Place Ahead(float way) const { return {x + way, z}; }
};

// The trigger has to stay the last component, because Startle replaces the last one.
Json Area(const std::string& name, Place at, Vec3 size, Json trigger) {
  return {{"name", name},
          {"position", {at.x, 0, at.z}},
          {"components", {{{"type", "Collider"}, {"size", {size.x, size.y, size.z}}}, std::move(trigger)}}};
}
// Gives null if there is no such value. Taking it out matters as much as reading it: a key that
// stays behind ends up in the trigger.
Json Taken(Json& from, const char* name) {
  auto value = from.value(name, Json());
  from.erase(name);
  return value;
}

// Worn ground, in the middle of where one can walk.
Json Path(float left, float near, float right, float far) {
  constexpr float PerUnit = 100, Verge = 1.2f;
  // A strip of 1.2 stays bare on both sides. The usual ground from -4.5 to 4.5 is 9 deep, so the
  // path is 6.6 deep, or 660 in the units of the image.
  float width = right - left, depth = far - near - 2 * Verge;
  return {{"name", "part"},
          {"position", {(left + right) / 2, 0.02, (near + far) / 2}},
          {"rotation", {90, 0, 0}},
          {"components",
           {{{"type", "Sorting"}, {"layer", "ground"}, {"order", 0}},
            {{"type", "RectTransform"}, {"size", {width * PerUnit, depth * PerUnit}}},
            {{"type", "Image"}, {"color", {0.55, 0.47, 0.33, 0.35}}, {"corner", 100}, {"touchable", false}}}}};
}

// Adds how somebody looks to the trigger that shows him.
Json Drawn(World& world, const fs::path& file, const std::string& who, Json trigger) {
  auto asset = "spine_" + who + "_SkeletonData.asset";
  auto drawing = std::find_if(world.bundles.begin(), world.bundles.end(),
                              [&](auto& bundle) { return bundle.second.assets.count(asset); });
  // The mistake is noted and the trigger goes on without a drawing, so one wrong name doesn't stop
  // the other roads.
  if (drawing == world.bundles.end()) world.Mistake(file, "nobody is called " + who);
  else trigger["spineAsset"] = drawing->first + ":" + asset;
  trigger["flipAni"] = true;
  trigger["animation"] = "idle";
  return trigger;
}

// Somebody who isn't there until the party comes, and then runs off. What is copied waits out of sight.
void Startle(Json& place, Json trigger) {
  std::string name = place["name"];
  // The drawing moves from the trigger to a figure, which the trigger then finds through the path
  // to "wings/model". These paths begin with the area's name.
  Json figure = {{"type", "Figure"}, {"data", Taken(trigger, "spineAsset")}};
  trigger.erase("flipAni");
  trigger.erase("animation");
  trigger["animationObj"] = name + "/stage";
  trigger["modelOrigin"] = name + "/wings/model";
  place["components"].back() = trigger;
  place["children"] = {
      {{"name", "stage"}, {"components", {{{"type", "ActivateAfterCollisionDone"}, {"connecitonEvent", name}}}}},
      {{"name", "wings"}, {"position", {0, -100, 0}}, {"children", {{{"name", "model"}, {"components", {figure}}}}}}};
}

// Whatever else the road has: any trigger, with its settings.
void AddThing(World& world, const fs::path& file, Json& stage, Json thing) {
  Place at(Taken(thing, "at"));
  auto who = Taken(thing, "who"), size = Taken(thing, "size"), leaves = Taken(thing, "leavesAfter");
  // The stage grows with each thing, so its size keeps two things of one type from sharing a name.
  std::string type = thing["type"], name = fmt::format("{} {}", type, stage.size());
  if (who.is_string()) thing = Drawn(world, file, who, thing);
  auto place = Area(name, at, size.is_array() ? Vec3{size[0], 3, size[1]} : Vec3{3, 3, 3}, thing);
  if (type == "AnimationTrigger") Startle(place, thing);
  // Has to come after Startle, which would otherwise overwrite this component instead of the
  // trigger.
  if (leaves.is_string())
    place["components"].push_back({{"type", "DeactivateAfterCollisionDone"}, {"connecitonEvent", leaves}});
  stage.push_back(place);
}

// What a step says besides where it is and what happens there are settings of its MissionTrigger.
void AddStep(World& world, const fs::path& file, Json& stage, int number, Json step) {
  constexpr float ToGoal = 5, Depth = 12;
  Place here(Taken(step, "at"));
  auto name = fmt::format("Mission {}", number);
  auto goals = Json::array();
  // Places an area and enters its name among the goals of the mission, so the two can't drift
  // apart. For a mission at x 10 somebody and words stand at 15 and the fight at 17.
  auto add = [&](const char* what, float ahead, Vec3 size, Json trigger) {
    auto goal = name + ", " + what;
    goals.push_back(goal);
    stage.push_back(Area(goal, here.Ahead(ahead), size, std::move(trigger)));
  };
  auto speech = [](const Json& lines) {
    auto said = Json::array();
    for (auto& line : lines)
      said.push_back({{"profileID", line.at(0)}, {"nameID", line.at(1)}, {"descID", line.at(2)}});
    return said;
  };
  if (auto who = Taken(step, "meets"); who.is_string())
    add("somebody", ToGoal, {3, 3, Depth}, Drawn(world, file, who, {{"type", "NpcContactTrigger"}}));
  if (auto lines = Taken(step, "says"); lines.is_array())
    add("words", ToGoal, {4, 3, Depth}, {{"type", "SpeechTrigger"}, {"listSpeech", speech(lines)}});
  // The guest isn't one of the goals: the mission names it in a setting of its own, and it stands
  // ten units ahead, beyond the fight.
  if (auto guest = Taken(step, "invites"); guest.is_object()) {
    step["storyCaptuerTrigger"] = name + ", guest";
    stage.push_back(Area(name + ", guest", here.Ahead(2 * ToGoal), {3, 3, Depth},
                         Drawn(world, file, guest.at("who"),
                               {{"type", "AgitCitizenNpcInteractionTrigger"},
                                {"captureId", guest.at("capture")},
                                {"listSpeech", speech(guest.at("says"))}})));
  }
  // Taken even when there are no monsters, or it would be left among the settings of the mission.
  auto seconds = Taken(step, "seconds");
  if (auto monsters = Taken(step, "monsters"); monsters.is_number()) {
    Json fight = {{"type", "MonsterTrigger"}, {"monsterGroupID", monsters}};
    constexpr int All = 9;  // a side has no more places
    if (seconds.is_number()) fight["useTimeOut"] = true, fight["timeOut"] = seconds, fight["requireMonsterKill"] = All;
    add("fight", ToGoal + 2, {3, 3, Depth}, fight);
  }
  if (auto lesson = Taken(step, "teaches"); lesson.is_number()) {
    // Five units before the mission, so a party walking forward comes to the lesson first. The
    // popup starts inactive, and the trigger names it by its path.
    auto place = Area(name + ", lesson", here.Ahead(-ToGoal), {3, 3, Depth},
                      {{"type", "TutorialTrigger"}, {"tutorialAsset", name + ", lesson/Tutorial"}});
    place["children"] = {
        {{"name", "Tutorial"},
         {"active", false},
         {"components", {{{"type", "PopupTutorial"}, {"tutorialID", lesson}, {"bSimpleFunctionTutorial", true}}}}}};
    stage.push_back(place);
  }
  // By now step holds only what nothing above has taken. These three keys replace any of the same
  // name in the recipe.
  step["type"] = "MissionTrigger";
  step["eventID"] = number;
  step["listEventMission"] = goals;
  stage.push_back(Area(name, here, {3, 3, Depth}, std::move(step)));
}

}  // namespace

// roads.json: {"stage1-1": {"landscape": "forest", "length": 40, "ends": "scenario/...",
//                           "steps": [{"at": 10, "monsters": 1001}]}}; roads.json tells what else there is.
void AddRoads(World& world) {
  constexpr float Before = 8, Half = 4.5f;
  auto file = world.source / "roads.json";
  auto roads = ReadSource(world, file);
  for (auto& [names, recipe] : roads.items())
    for (auto& [name, road] : Alternatives(names, recipe)) {
      float length = road.value("length", 40.f);
      auto places = Json::array({Area("Start", {0, 0}, {1, 1, 1}, {{"type", "StartPositionTrigger"}})});
      places.push_back(Area("Safe place", {0, 0}, {6, 3, 12}, {{"type", "FieldSavePointTrigger"}}));
      int number = 0;
      for (auto& step : road["steps"]) AddStep(world, file, places, ++number, step);
      for (auto& thing : road.value("also", Json::array())) AddThing(world, file, places, thing);
      auto ground = Json::array(), paths = Json::array();
      // Each part is left, near, right, far. A road without ground of its own gets one rectangle:
      // length 40 gives x from -8 to 40 and z from -4.5 to 4.5.
      for (auto& part : road.value("ground", Json{{-Before, -Half, length, Half}})) {
        float left = part[0], near = part[1], right = part[2], far = part[3];
        ground.push_back({{left, 0, near}, {right, 0, near}, {right, 0, far}, {left, 0, far}});
        paths.push_back(Path(left, near, right, far));
      }
      Json surface{{"type", "NavSurface"}, {"ground", ground}};
      Json setting{{"type", "MapSettingData"},    {"bgm", "sound/common:field.wav"},
                   {"CameraDistance", 11},        {"Angle", 20},
                   {"battleCameraDistance", 12},  {"battleCameraAngle", 20},
                   {"cameraOffset", {0, 1.2, 0}}, {"battleCameraOffset", {0, 1.2, 0}}};
      if (road.contains("ends")) setting["endSequenece"] = road["ends"];
      auto map = Json::array(
          {{{"name", "Map"}, {"landscape", road.value("landscape", "meadow")}, {"components", {surface, setting}}},
           {{"name", "Path"}, {"children", paths}},
           {{"name", "Stage"}, {"children", places}}});
      // Has to come before dump(), which fixes the text of the scene.
      SurroundMap(world, map);
      // try_emplace doesn't replace anything: a scene that is already there stays as it is, and
      // the road is reported instead.
      if (!world.bundles["scene/" + name].assets.try_emplace(name + ".scene", map.dump()).second)
        world.Mistake(file, name + " has a file of its own");
    }
}
