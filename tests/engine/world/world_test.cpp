#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "engine/engine.hpp"
#include "engine/world/collider.hpp"
#include "engine/world/navigation.hpp"

using namespace engine;

namespace {
using Strings = std::vector<std::string>;

struct EmptyWorld : testing::Test {
  ~EmptyWorld() {
    for (auto* root : Scene::Active().Roots()) root->DestroyNow();
    Loop::Frame(0);
  }
};
struct Colliders : EmptyWorld {};
struct Navigation : EmptyWorld {};

Collider& Area(std::string name, Vec3 at, Vec3 size, bool body = false) {
  auto& node = Scene::Active().AddRoot(std::move(name));
  node.position = at;
  auto& collider = node.Add<Collider>();
  collider.size = size;
  collider.body = body;
  return collider;
}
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
  near.node().position.z = 1.51f;
  Step();
  Step();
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
  EXPECT_EQ(log, Strings{"+far"});
}

TEST_F(Colliders, HandlersMaySwitchAndDestroy) {
  Strings log;
  auto& area = Area("area", {}, {4, 1, 2});
  auto& a = Area("a", {}, {1, 1, 1}, true);
  auto& b = Area("b", {}, {1, 1, 1}, true);
  Report(area, log);
  area.entered.Once(&area, [&](Collider&) { a.node().DestroyNow(); b.SetEnabled(false); });
  Step();
  EXPECT_EQ(log, Strings{"+a"});
  b.SetEnabled(true);
  Step();
  EXPECT_EQ(log, (Strings{"+a", "+b"}));
}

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
  EXPECT_NEAR(hit->point.x, 4.5f, 1e-4);
  EXPECT_FALSE(Raycast(forward, 4, LayerMask(8)));
  EXPECT_FALSE(Raycast(forward, 1000, LayerMask(31)));
  auto down = Raycast({{5, 9, 0}, {0, -1, 0}});
  ASSERT_TRUE(down);
  EXPECT_TRUE(down->collider == &unit);
  EXPECT_NEAR(Raycast({{9, 9, 0}, {0, -1, 0}})->point.y, -0.5f, 1e-4);
  EXPECT_EQ(OverlapSphere({5, 0.9f, 0}, 0.2f), std::vector{&unit});
  EXPECT_EQ(OverlapSphere({5, -0.9f, 0}, 0.2f).size(), 2u);
  EXPECT_TRUE(ground.node().Active());
}

namespace {
// A yard of 20 by 10 whose middle is closed, up to a gap of 1 at the far side.
Node& Yard() {
  return ReadTree(ReadJson(R"({"name": "yard", "components": [{"type": "NavSurface",
    "ground": [[[-10, 1, -5], [10, 1, -5], [10, 1, 5], [-10, 1, 5]]],
    "blocked": [[[-1, 0, -6], [1, 0, -6], [1, 0, 4], [-1, 0, 4]]]}]})"), nullptr, "yard");
}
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
  ASSERT_EQ(path.corners.size(), 4u);
  EXPECT_NEAR(path.corners[1].z, 4, 0.2);
  EXPECT_NEAR(path.corners[1].y, 1, 0.01);
  EXPECT_FALSE(FindPath({-5, 1, 0}, {50, 1, 0}, path));
  EXPECT_EQ(path.corners.size(), 4u);
  EXPECT_FALSE(NearestGround({20, 1, 0}, 5));
  auto ground = NearestGround({13, 1, 0}, 5);
  ASSERT_TRUE(ground);
  EXPECT_NEAR(ground->x, 10, 0.2);
}

TEST_F(Navigation, AgentsStayOnTheSurface) {
  auto& yard = Yard();
  auto& agent = Walker({-5, 3, 0});
  EXPECT_NEAR(agent.node().position.y, 1.15f, 0.01);
  agent.Move({6, 0, 0.5f});  // along the wall
  EXPECT_NEAR(agent.node().position.x, -1, 0.2);
  agent.node().position.x = 5;  // moved by somebody else
  agent.Move({-1, 0, 0});
  EXPECT_NEAR(agent.node().position.x, 4, 0.01);
  yard.DestroyNow();
  agent.Move({20, 0, 0});
  EXPECT_NEAR(agent.node().position.x, 24, 0.01);
}

TEST_F(Navigation, AgentsWalkToTheirDestination) {
  Yard();
  auto& agent = Walker({-5, 1, 0});
  agent.speed = 5;
  ASSERT_TRUE(agent.SetDestination({5, 1, 0}));
  float way = agent.Remaining();
  EXPECT_NEAR(way, 13.3, 0.5);
  for (int i = 0; i < 50; ++i) Step();
  EXPECT_NEAR(agent.Remaining(), way - 5, 0.05);
  EXPECT_NEAR(agent.Velocity().Length(), 5, 0.1);
  agent.stopped = true;
  Step();
  EXPECT_EQ(agent.Velocity(), Vec3());
  agent.stopped = false;
  for (int i = 0; i < 100; ++i) Step();
  EXPECT_TRUE(agent.Arrived());
  EXPECT_NEAR(agent.node().position.x, 4.9, 0.05);
}
