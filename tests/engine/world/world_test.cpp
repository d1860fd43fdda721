/*
 * Checks the parts of the engine that act in the world: colliders and rays, navigation, animated
 * figures, particles, cameras and timelines. Each test runs in a fixture whose destructor clears
 * the active scene, so that nothing lives on into the next one. Small helpers put up a root with
 * the component in question; time then moves by Loop::Frame, or by Advance and Evaluate where a
 * figure or timeline is driven by hand. Most events are written to a list of short strings, so a
 * single comparison checks their order as well as their number.
 */
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "engine/engine.hpp"
#include "engine/world/camera.hpp"
#include "engine/world/collider.hpp"
#include "engine/world/figure.hpp"
#include "engine/world/navigation.hpp"
#include "engine/world/particles.hpp"
#include "engine/world/timeline.hpp"

using namespace engine;

namespace {
using Strings = std::vector<std::string>;

// Clears up after the test body has ended. The frame of 0 s lets the engine work off what the
// destroyed nodes left without letting time pass.
struct EmptyWorld : testing::Test {
  ~EmptyWorld() {
    for (auto* root : Scene::Active().Roots()) root->DestroyNow();
    Loop::Frame(0);
  }
};
// The empty fixtures give each group its own suite name, as TEST_F takes it from the class.
struct Colliders : EmptyWorld {};
struct Navigation : EmptyWorld {};
struct Figures : EmptyWorld {};
struct Effects : EmptyWorld {};
struct Cameras : EmptyWorld {};
struct Timelines : EmptyWorld {};

// Makes a root with a box around its position. One of two colliders has to be a body for them to
// notice each other.
Collider& Area(std::string name, Vec3 at, Vec3 size, bool body = false) {
  auto& node = Scene::Active().AddRoot(std::move(name));
  node.position = at;
  auto& collider = node.Add<Collider>();
  collider.size = size;
  collider.body = body;
  return collider;
}
// Writes "+name" for who enters and "-name" for who leaves. The log is held by reference, so it
// has to outlive the steps in which the collider reports.
void Report(Collider& collider, Strings& log) {
  collider.entered.Subscribe(&collider, [&](Collider& other) { log.push_back("+" + other.node().name); });
  collider.left.Subscribe(&collider, [&](Collider& other) { log.push_back("-" + other.node().name); });
}
void Step() { Loop::Frame(0.02); }
}  // namespace

TEST_F(Colliders, TellsWhoCameAndWent) {
  Strings log;
  auto& area = Area("area", {}, {4, 1, 2});
  auto& near = Area("near", {1, 0, 0}, {1, 1, 1}, true);
  auto& far = Area("far", {9, 0, 0}, {1, 1, 1}, true);
  Area("wall", {0, 0, 0}, {9, 9, 9});  // two areas without a body are nothing to each other
  Report(area, log);
  Step();
  EXPECT_EQ(log, Strings{"+near"});
  log.clear();
  far.node().position.x = 0;
  // The area reaches to z = 1 and this body half a unit around its middle, so at 1.51 its edge is
  // at 1.01, just outside.
  near.node().position.z = 1.51f;
  Step();
  Step();
  // Those who left are told before those who came. The second step adds nothing, as an event marks
  // a change and not a state.
  EXPECT_EQ(log, (Strings{"-near", "+far"}));
  log.clear();
  area.SetEnabled(false);
  Step();
  EXPECT_EQ(log, Strings{});  // switched off: not a word
  area.SetEnabled(true);
  Step();
  EXPECT_EQ(log, Strings{"+far"});  // switched on: who stands inside
  far.node().Destroy();
  Step();
  Step();
  // A body that is destroyed inside the area isn't reported as having left.
  EXPECT_EQ(log, Strings{"+far"});
}

TEST_F(Colliders, HandlersMaySwitchAndDestroy) {
  Strings log;
  auto& area = Area("area", {}, {4, 1, 2});
  auto& a = Area("a", {}, {1, 1, 1}, true);
  auto& b = Area("b", {}, {1, 1, 1}, true);
  Report(area, log);
  // Both bodies enter in the same step. After the handler for a has destroyed it and switched b
  // off, b must not be reported any more. Report subscribed first, so the name of a is read before
  // a is gone.
  area.entered.Once(&area, [&](Collider&) { a.node().DestroyNow(); b.SetEnabled(false); });
  Step();
  EXPECT_EQ(log, Strings{"+a"});
  b.SetEnabled(true);
  Step();
  // Once has run out by now, so b is reported and stays as it is.
  EXPECT_EQ(log, (Strings{"+a", "+b"}));
}

// The scale makes half sizes of 2, 0.5 and 1, and the capsule adds its radius of 0.25. From the
// corner (2, 1) to (2.1, 1.1) it is 0.14, so the box is touched. The oval reaches 2.25 along x,
// which takes in 2.2, and 1.25 along z, which leaves out 1.3. At a height of 3 the capsule ends at
// 3 - 0.75 = 2.25, far above the box.
TEST_F(Colliders, OvalsAndScaledAreasReachAsFarAsTheyLook) {
  struct Case { bool oval; Vec3 size, scale, bodyAt; bool inside; };
  for (auto& c : std::vector<Case>{
           {false, {1, 1, 1}, {4, 1, 2}, {2.1f, 0, 1.1f}, true},   // the corner of a box
           {true, {1, 1, 1}, {4, 1, 2}, {2.1f, 0, 1.1f}, false},   // which an oval lacks
           {true, {1, 1, 1}, {4, 1, 2}, {2.2f, 0, 0}, true},
           {true, {1, 1, 1}, {4, 1, 2}, {0, 0, 1.3f}, false},
           {false, {1, 1, 1}, {4, 1, 2}, {0, 3, 0}, false},
       }) {
    bool inside = false;
    auto& area = Area("area", {}, c.size);
    area.oval = c.oval;
    area.node().scale = c.scale;
    area.entered.Subscribe(&area, [&](Collider&) { inside = true; });
    auto& body = Area("body", c.bodyAt, {}, true);
    body.SetCapsule(0.25f, 1.5f, {});
    Step();
    EXPECT_EQ(inside, c.inside) << c.bodyAt.x << " " << c.bodyAt.z << " oval " << c.oval;
    // Both go at once, or they would meet the colliders of the next case.
    area.node().DestroyNow();
    body.node().DestroyNow();
  }
}

TEST_F(Colliders, RaysMeetTheNearestOnTheirLayers) {
  auto& unit = Area("unit", {5, 0, 0}, {}, true);
  unit.SetCapsule(0.5f, 2, {});
  unit.node().layer = 8;
  auto& ground = Area("ground", {0, -1, 0}, {100, 1, 100});
  Ray forward{{}, {1, 0, 0}};
  auto hit = Raycast(forward, 1000, LayerMask(8));
  ASSERT_TRUE(hit);
  EXPECT_TRUE(hit->collider == &unit);
  // The capsule's middle is at 5 and its radius 0.5, so the ray meets it at 4.5. That is also why
  // a ray of length 4 finds nothing.
  EXPECT_NEAR(hit->point.x, 4.5f, 1e-4);
  EXPECT_FALSE(Raycast(forward, 4, LayerMask(8)));
  EXPECT_FALSE(Raycast(forward, 1000, LayerMask(31)));
  auto down = Raycast({{5, 9, 0}, {0, -1, 0}});
  ASSERT_TRUE(down);
  // The top of the unit is at 1 and the ground's at -1 + 0.5 = -0.5, so from above the unit is met
  // first, and the ground only beside it.
  EXPECT_TRUE(down->collider == &unit);
  EXPECT_NEAR(Raycast({{9, 9, 0}, {0, -1, 0}})->point.y, -0.5f, 1e-4);
  EXPECT_EQ(OverlapSphere({5, 0.9f, 0}, 0.2f), std::vector{&unit});
  // The unit reaches down to -1, into the ground, so a sphere down there touches both.
  EXPECT_EQ(OverlapSphere({5, -0.9f, 0}, 0.2f).size(), 2u);
  // The round head has its middle at (5, 0.5), and the sphere is 0.65 away from it both ways, 0.92
  // in all, more than 0.5 + 0.2.
  EXPECT_TRUE(OverlapSphere({5.65f, 1.15f, 0}, 0.2f).empty());  // past the edge of his head
  EXPECT_TRUE(ground.node().Active());
}

namespace {
// A yard of 20 by 10 whose middle is closed, up to a gap of 1 at the far side.
Node& Yard() {
  return ReadTree(ReadJson(R"({"name": "yard", "components": [{"type": "NavSurface",
    "ground": [[[-10, 1, -5], [10, 1, -5], [10, 1, 5], [-10, 1, 5]]],
    "blocked": [[[-1, 0, -6], [1, 0, -6], [1, 0, 4], [-1, 0, 4]]]}]})"), nullptr, "yard");
}
// Puts an agent on the ground nearest to the given place; its node then stands baseOffset above
// that ground, here at 1 + 0.15.
NavAgent& Walker(Vec3 at) {
  auto& agent = Scene::Active().AddRoot("walker").Add<NavAgent>();
  agent.baseOffset = 0.15f;
  agent.Warp(at);
  return agent;
}
}  // namespace

TEST_F(Navigation, PathsLeadAroundWhatIsBlocked) {
  NavPath path;
  EXPECT_TRUE(FindPath({-5, 0, 0}, {5, 0, 0}, path));
  EXPECT_EQ(path.corners.size(), 2u);  // no surface yet: straight on
  Yard();
  ASSERT_TRUE(FindPath({-5, 1, 0}, {5, 1, 0}, path));
  EXPECT_TRUE(path.complete);
  // The start, the two ends of the wall near (-1, 4) and (1, 4), and the goal.
  ASSERT_EQ(path.corners.size(), 4u);
  EXPECT_NEAR(path.corners[1].z, 4, 0.2);
  EXPECT_NEAR(path.corners[1].y, 1, 0.01);
  // The goal lies 40 beyond the yard's edge, so the answer is false, yet there are corners in the
  // path. A caller has to look at the result, not at the corners.
  EXPECT_FALSE(FindPath({-5, 1, 0}, {50, 1, 0}, path));
  EXPECT_EQ(path.corners.size(), 4u);
  // The edge is at x = 10, which is 10 away from here and out of reach at 5. From 13 it is 3 away.
  EXPECT_FALSE(NearestGround({20, 1, 0}, 5));
  auto ground = NearestGround({13, 1, 0}, 5);
  ASSERT_TRUE(ground);
  EXPECT_NEAR(ground->x, 10, 0.2);
}

TEST_F(Navigation, AgentsStayOnTheSurface) {
  auto& yard = Yard();
  auto& agent = Walker({-5, 3, 0});
  EXPECT_NEAR(agent.node().position.y, 1.15f, 0.01);
  // The move would end at x = 1, but the wall begins at -1, so the agent is held there.
  agent.Move({6, 0, 0.5f});  // along the wall
  EXPECT_NEAR(agent.node().position.x, -1, 0.2);
  // Move has to start from where the node is now, not from the place the agent last put it.
  // Otherwise it would still be behind the wall.
  agent.node().position.x = 5;  // moved by somebody else
  agent.Move({-1, 0, 0});
  EXPECT_NEAR(agent.node().position.x, 4, 0.01);
  yard.DestroyNow();
  // With the surface gone nothing holds the agent, and it moves the full 20 from 4 to 24.
  agent.Move({20, 0, 0});
  EXPECT_NEAR(agent.node().position.x, 24, 0.01);
}

TEST_F(Navigation, AgentsWalkToTheirDestination) {
  Yard();
  auto& agent = Walker({-5, 1, 0});
  agent.speed = 5;
  ASSERT_TRUE(agent.SetDestination({5, 1, 0}));
  float way = agent.Remaining();
  // From (-5, 0) to (-1, 4) is 5.66, across the wall's end 2, and 5.66 again to the goal: 13.3 in
  // all.
  EXPECT_NEAR(way, 13.3, 0.5);
  for (int i = 0; i < 50; ++i) Step();
  // 50 steps of 0.02 s are one second, which at a speed of 5 takes 5 off the way.
  EXPECT_NEAR(agent.Remaining(), way - 5, 0.05);
  agent.stopped = true;
  way = agent.Remaining();
  Step();
  EXPECT_EQ(agent.Remaining(), way);
  agent.stopped = false;
  agent.node().SetActive(false);             // hidden on its way, it walks on to the same place
  agent.node().SetActive(true);
  EXPECT_NEAR(agent.Destination().x, 5, 0.01);
  for (int i = 0; i < 100; ++i) Step();
  EXPECT_TRUE(agent.Arrived());
  // About 8.3 are left and 100 steps would allow 10, so it has time to arrive. It halts about 0.1
  // short of the goal.
  EXPECT_NEAR(agent.node().position.x, 4.9, 0.05);
}

namespace {
// With byHand set the test moves the figure's time itself through Advance, so that each moment
// checked is exact.
Figure& Person() {
  auto& figure = Scene::Active().AddRoot("person").Add<Figure>();
  figure.byHand = true;
  return figure;
}
}  // namespace

TEST_F(Figures, PersonKnowsEveryMoveOfTheGame) {
  auto& person = Person();
  for (auto* name :
       {"idle",     "idle_atk",       "idle_sc", "walk",     "walk_nwp",  "run",       "wait",      "win",
        "sc_angry", "sc_embarrassed", "sc_sigh", "sc_smile", "gesture_a", "gesture_b", "gesture_c", "gesture_d",
        "damage",   "down",           "up",      "groggy",   "boost",     "ex01_move", "ex01_idle", "atk",
        "skill",    "ultimate",       "die"})
    EXPECT_GT(person.Duration(name), 0) << name;
  // A track finds its bone by name, so a misspelt one would move nothing without any error. This
  // holds each track against the skeleton.
  for (auto& animation : person.Data().animations)
    for (auto& track : animation.tracks)
      EXPECT_TRUE(std::any_of(person.Data().bones.begin(), person.Data().bones.end(),
                              [&](auto& bone) { return bone.name == track.bone; }))
          << animation.name << " " << track.bone;
  // An unknown skin is not refused; the figure wears "Default" instead.
  EXPECT_TRUE(person.SetSkin("unheard of"));
  EXPECT_EQ(person.skin.value, "Default");
}

TEST_F(Figures, EveryAnimationEndsOnce) {
  auto& person = Person();
  Strings log;
  auto note = [&](std::string text) { return [&log, text] { log.push_back(text); }; };
  person.happened.Subscribe(&person, [&](const std::string& name) { log.push_back("!" + name); });

  person.Play("atk", false, 2, note("atk"));  // 0.6 s at double speed, its hit after 0.3 s
  // 0.2 s at double speed are 0.4 s of the animation, past the hit at 0.3. The next 0.2 s lead
  // past its end at 0.6, and a long wait after that must not report it again.
  person.Advance(0.2f);
  EXPECT_EQ(log, Strings{"!hit"});
  person.Advance(0.2f);
  person.Advance(5);
  EXPECT_EQ(log, (Strings{"!hit", "atk"}));
  log.clear();

  person.Play("run", true, 1, note("run"));
  person.Play("damage", false, 1, note("damage"));  // cuts the other short
  // An unknown name returns false and leaves "damage" playing, but its end is still reported, so
  // who waits for it isn't left hanging.
  EXPECT_FALSE(person.Play("unheard of", false, 1, note("missing")));
  EXPECT_EQ(log, Strings{});                        // nobody is called from within Play
  person.Queue("idle", true);
  person.Advance(0.01f);
  // The ends put off by Play are handed out by the next Advance, in the order in which they came
  // about.
  EXPECT_EQ(log, (Strings{"run", "missing"}));
  EXPECT_EQ(person.Playing(), "damage");
  person.Advance(0.4f);
  EXPECT_EQ(log, (Strings{"run", "missing", "damage"}));
  EXPECT_EQ(person.Playing(), "idle");
  // The callback destroys the figure from within its own Advance, which must then not touch it any
  // more.
  person.Play("atk", false, 1, [&] { person.node().DestroyNow(); });
  person.Advance(9);
}

TEST_F(Figures, PoseFollowsTheAnimation) {
  auto& person = Person();
  float standing = person.Bone("head").y;
  EXPECT_NEAR(standing, 1.46, 0.05);
  person.Play("down");
  person.Advance(0.6f);
  EXPECT_LT(person.Bone("head").y, 0.5f);
  float right = person.Bone("weapon").x;
  person.left = true;
  // Facing left mirrors the pose, so x changes its sign and nothing else.
  EXPECT_NEAR(person.Bone("weapon").x, -right, 1e-4);
}

TEST_F(Figures, AStoutBodyFallsOntoTheGroundNotBelowIt) {
  // Works on a copy, since Person's data is changed here. The moves stay, though of the bones only
  // hip and trunk are left, so tracks for others have nothing to act on.
  auto slime = New<FigureData>(*FigureData::Person());
  slime->bones = {{"hip", "", {0, 0.03f}}, {"trunk", "hip", {}, 0, 0.56f, 0.82f, "skin"}};
  auto& figure = Person();
  figure.SetData(slime);
  for (auto* move : {"down", "die"}) {
    figure.Play(move);
    figure.Advance(1);
    // Half of the trunk's width of 0.82 is 0.41: lying down, its middle must be that high for its
    // side to rest on the ground.
    EXPECT_NEAR(figure.Bone("trunk").y, 0.41, 0.01) << move;  // half as high as it is wide
  }
}

TEST_F(Effects, LiveUntilTheLastParticleFaded) {
  auto& root = Scene::Active().AddRoot("effect");
  auto& head = root.Add<Particles>();
  // The head sends out nothing itself. Alive() also asks the children, Alive(false) just the head,
  // which is why the two differ.
  head.silent = true;
  auto& sparks = root.AddChild("sparks").Add<Particles>();
  sparks.duration = 0.2f;
  sparks.lifetime = 0.3f;
  sparks.speed = 2;
  Loop::Frames(10, 0.02);
  EXPECT_TRUE(head.Alive());
  EXPECT_FALSE(head.Alive(false));
  EXPECT_FALSE(sparks.Flying().empty());
  // At a speed of 2 the sparks need (0.2 + 0.3) / 2 = 0.25 s. After 10 frames, 0.2 s, some still
  // fly; after 14, 0.28 s, they are gone.
  Loop::Frames(4, 0.02);
  EXPECT_FALSE(head.Alive());
  EXPECT_TRUE(sparks.Flying().empty());
  root.SetActive(false);
  // Being shown again starts the effect anew. While paused it doesn't age, so it is alive even
  // after another second.
  root.SetActive(true);
  EXPECT_TRUE(head.Alive());
  sparks.paused = true;
  Loop::Frames(50, 0.02);
  EXPECT_TRUE(head.Alive());
}

TEST_F(Cameras, RigsLeadTheCamera) {
  auto& camera = Scene::Active().AddRoot("camera").Add<Camera>();
  auto& unit = Scene::Active().AddRoot("unit");
  unit.position = {3, 0, 1};
  auto& rig = Scene::Active().AddRoot("rig").Add<CameraRig>();
  rig.follow.Set(&unit);
  rig.distance = 10;
  rig.angle = 30;
  Loop::Frame(0.02);
  // The rig sits 10 away at 30 degrees: 10 * sin 30 = 5 up and 10 * cos 30 = 8.66 back from the
  // unit's z of 1.
  EXPECT_NEAR(camera.node().position.y, 5, 1e-3);
  EXPECT_NEAR(camera.node().position.z, 1 - 8.66, 1e-2);
  auto seen = camera.ToScreen(unit.position);  // in the middle of the screen
  EXPECT_NEAR(seen.x, 640, 0.1);
  EXPECT_NEAR(seen.y, 360, 0.1);
  // There and back must give the same point, so the screen position has to carry the depth along.
  EXPECT_NEAR((camera.ToWorld(camera.ToScreen({4, 1, 2})) - Vec3{4, 1, 2}).Length(), 0, 1e-3);
  EXPECT_NEAR((camera.ScreenRay({640, 360}).At(10) - unit.position).Length(), 0, 0.02);

  rig.deadZone = 0.5f;
  unit.position.x += 0.5f;
  Loop::Frame(0.02);
  // A unit that moves no further than the dead zone leaves the camera alone. With the zone at 0
  // the camera catches up on the same 0.5.
  EXPECT_NEAR(camera.node().position.x, 3, 1e-3);
  rig.deadZone = 0;
  Loop::Frame(0.02);
  EXPECT_NEAR(camera.node().position.x, 3.5f, 1e-3);

  auto& top = Scene::Active().AddRoot("top").Add<CameraRig>();
  // The rig of higher priority takes over within its blend time of 1 s. It looks straight down
  // from 20, so after 0.5 s the height is somewhere between 5 and 20, and after 1.1 s it is there.
  top.priority = 1;
  top.blend = 1;
  top.angle = 90;
  top.distance = 20;
  Loop::Frames(25, 0.02);
  EXPECT_GT(camera.node().position.y, 6);
  EXPECT_LT(camera.node().position.y, 19);
  Loop::Frames(30, 0.02);
  EXPECT_NEAR(camera.node().position.y, 20, 1e-3);
}

namespace {
// A clip that writes down each call: "+a" for its start, "a50" for a frame at 0.5 s of its own
// time, "-a" for its end. The log is static, as the timeline makes the clips and the test has no
// hold of them.
struct Note : ClipBehaviour {
  static inline Strings log;
  static inline std::function<void()> onEnd;
  std::string name;
  void Start() override { log.push_back("+" + name); }
  void Frame(float t) override { log.push_back(name + std::to_string(int(t * 100 + 0.5f))); }
  void End() override { log.push_back("-" + name); if (onEnd) onEnd(); }
  template <class V> void Fields(V& v) { v("name", name); }
};
// Registers the type under the name that "kind" has in the JSON; without it the clips would be as
// unknown as the one in TwoTracks.
const RegisteredClip<Note> note("Note");
// Hands out the log and empties it, so each check sees just what came since the last one.
Strings Notes() { return std::exchange(Note::log, {}); }
TimelinePlayer& Player(const char* text) {
  auto& player = Scene::Active().AddRoot("player").Add<TimelinePlayer>();
  player.stopped.Subscribe(&player, [] { Note::log.push_back("stopped"); });
  player.Play(Timeline::Read(ReadJson(text), "test"));
  return player;
}
constexpr auto TwoTracks = R"({"tracks": [
  {"clips": [{"start": 0, "length": 1, "kind": "Note", "name": "a"}, {"start": 1, "length": 1, "kind": "Note", "name": "b"}]},
  {"clips": [{"start": 1, "length": 0.1, "kind": "Note", "name": "c"}, {"start": 0, "length": 1, "kind": "Unknown"}]}]})";
}  // namespace

TEST_F(Timelines, EndsComeBeforeStartsAndFramesLast) {
  auto& player = Player(TwoTracks);
  EXPECT_EQ(Notes(), Strings{});
  player.Evaluate(0.5);
  EXPECT_EQ(Notes(), (Strings{"+a", "a50"}));
  player.Evaluate(0.75);
  // The time is now 1.25. Clip c lay wholly within the step, from 1 to 1.1, so it starts and ends
  // without a frame of its own, and its end comes after the frame of b. The clip of unknown kind
  // is passed over.
  EXPECT_EQ(Notes(), (Strings{"-a", "+b", "+c", "b25", "-c"}));
  player.Pause();
  player.Evaluate(5);
  EXPECT_EQ(Notes(), Strings{});
  player.Resume();
  player.Evaluate(5);
  // The end of the last clip ends the timeline. "stopped" comes once, so the Stop below adds
  // nothing.
  EXPECT_EQ(Notes(), (Strings{"-b", "stopped"}));
  EXPECT_FALSE(player.Valid());
  player.Stop();
  EXPECT_EQ(Notes(), Strings{});
}

TEST_F(Timelines, StopPlayAnewAndBeingEmpty) {
  auto& player = Player(TwoTracks);
  player.Evaluate(0.5);
  player.Play();  // no "stopped"
  player.Evaluate(0.1);
  // Playing anew ends the running clip first and begins again at 0, so a is at 0.1 and not at 0.6.
  EXPECT_EQ(Notes(), (Strings{"+a", "a50", "-a", "+a", "a10"}));
  // Logged, and the rest goes on.
  Note::onEnd = [&] { Note::onEnd = {}; player.Play(); throw std::runtime_error("no"); };
  player.Evaluate(1);
  // The step would lead to 1.1, where b starts, but the timeline was begun anew during the end of
  // a. What was left of the old run is dropped.
  EXPECT_EQ(Notes(), Strings{"-a"});
  player.Evaluate(0.1);
  player.Stop();
  EXPECT_EQ(Notes(), (Strings{"+a", "a10", "-a", "stopped"}));
  player.Play(Timeline::Read(ReadJson("{}"), "empty"));
  player.Evaluate(0.02);
  // A timeline without tracks ends at its first step and still says so, as somebody may be waiting
  // for it.
  EXPECT_EQ(Notes(), Strings{"stopped"});
}
