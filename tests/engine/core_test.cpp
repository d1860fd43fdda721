/*
 * Checks the engine's core: nodes and their hooks, templates, tasks, events, clock, tweens,
 * scenes, preferences and paths. Most tests put nodes into the active scene and move time by
 * calling Loop::Frame with a fixed length, so what happens in which frame is known exactly. Many
 * compare a log of calls rather than a final state, because the order is the point. What is shared
 * between tests, such as the time scale, has to be put back by the test that changes it.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <nlohmann/json.hpp>

#include "engine/engine.hpp"
#include "engine/memory.hpp"

using namespace engine;

namespace {

// Writes each hook into one list shared by all instances; Calls() hands that list out and empties
// it, so an expectation sees only what is new since the last one.
struct Probe : Component {
  static inline std::vector<std::string> calls;
  void Awake() override { calls.push_back("awake"); }
  void OnEnable() override { calls.push_back("enable"); }
  void Start() override { calls.push_back("start"); }
  void Update() override { calls.push_back("update"); }
  void OnDisable() override { calls.push_back("disable"); }
  void OnDestroy() override { calls.push_back("destroy"); }
};
std::vector<std::string> Calls() { return std::exchange(Probe::calls, {}); }
using Strings = std::vector<std::string>;

struct Plain : Component {};
// The strings are the member names in a template's JSON; delay keeps 1.5 unless the text says
// otherwise.
struct Panel : Component {
  Link<Plain> button{this, "button"};
  Links<Node> stars{this, "stars"};
  Setting<float> delay{this, "delay", 1.5f};
  Setting<std::vector<int>> numbers{this, "numbers"};
};
const Registered<Plain> plain("Plain");
const Registered<Panel> panel("Panel");

Component& Owner() { return Scene::Active().AddRoot("owner").Add<Plain>(); }

}  // namespace

TEST(Node, HooksRunInTheirOrder) {
  auto& node = Scene::Active().AddRoot("a");
  // Hidden before the component is added, so that even Awake has to wait for the first showing.
  node.SetActive(false);
  node.Add<Probe>();
  EXPECT_EQ(Calls(), Strings{});
  node.SetActive(true);
  EXPECT_EQ(Calls(), (Strings{"awake", "enable"}));
  node.SetActive(false);
  Loop::Frame(0.01);
  EXPECT_EQ(Calls(), Strings{"disable"});  // hidden before its first frame: no start
  node.SetActive(true);
  Loop::Frames(2, 0.01);
  // Awake is not repeated on the second showing. Start comes once, just ahead of the first of two
  // updates.
  EXPECT_EQ(Calls(), (Strings{"enable", "start", "update", "update"}));
  Handle<Node> handle = &node;
  node.Destroy();
  // Destroy only marks the node. It lives through the next frame's update and goes after that,
  // when the handle turns empty.
  EXPECT_TRUE(handle);
  Loop::Frame(0.01);
  EXPECT_FALSE(handle);
  EXPECT_EQ(Calls(), (Strings{"update", "disable", "destroy"}));
  // Going through an empty handle throws instead of touching freed memory.
  EXPECT_THROW(handle->SetActive(true), Absent);
}

TEST(Node, ParentsKeepWorldOrLocalPlace) {
  auto& far = Scene::Active().AddRoot("far");
  far.position = {10, 0, 0};
  far.scale = {2, 2, 2};
  far.rotation = Quat::Euler({0, 90, 0});
  auto& a = Scene::Active().AddRoot("a");
  a.position = {3, 1, 0};
  a.SetParent(&far);
  // By default the world place is kept, so the local values change: under a parent of scale 2 the
  // local scale becomes 0.5.
  EXPECT_NEAR(a.WorldPosition().x, 3, 1e-4);
  EXPECT_NEAR(a.WorldPosition().y, 1, 1e-4);
  EXPECT_NEAR(a.WorldScale().x, 1, 1e-4);
  a.position = {1, 0, 0};
  // One step along the local x axis is doubled by the parent's scale and turned 90 degrees about
  // y, which ends at z = -2.
  EXPECT_NEAR(a.WorldPosition().z, -2, 1e-4);
  // With false the local numbers stay as they are and the world place may jump.
  a.SetParent(nullptr, false);
  EXPECT_EQ(a.position, (Vec3{1, 0, 0}));
  EXPECT_EQ(a.Parent(), nullptr);
}

TEST(Template, ReadsCopiesAndWritesLinks) {
  auto text =
      R"({"name": "P", "components": [{"type": "Panel", "button": "Box/Go", "delay": 0.25, "stars": ["Box", "-"], "numbers": [1, 2]}],
                  "children": [{"name": "Box", "active": false, "children": [{"name": "Go", "components": [{"type": "Plain"}, {"type": "Unknown"}]}]}]})";
  int warnings = 0;
  // Counts only warnings that name the unregistered type; such a component is passed over and the
  // rest is still read.
  WatchLog([&](LogLevel level, std::string_view line) {
    warnings += level == LogLevel::Warning && line.find("Unknown") != line.npos;
  });
  auto read = Template(ReadJson(text), "p.json");
  WatchLog({});
  EXPECT_EQ(warnings, 1);
  auto& copy = read.Create();
  auto* panel = copy.Get<Panel>();
  ASSERT_TRUE(panel && panel->button);
  EXPECT_EQ(&panel->button->node(), copy.Child("Box/Go"));  // its own, not the original's
  EXPECT_FALSE(copy.Child("Box")->Active());
  EXPECT_EQ(panel->delay, 0.25f);
  // "-" names no node, yet it keeps its place in the list, so positions still match the text.
  EXPECT_EQ(panel->stars.size(), 2u);
  EXPECT_EQ(panel->numbers.value, (std::vector{1, 2}));
  auto& again = ReadTree(WriteTree(copy), nullptr, "again");
  // The written text holds paths, so the link leads to a node of the new tree once more.
  EXPECT_EQ(&again.Get<Panel>()->button->node(), again.Child("Box/Go"));
}

TEST(Template, NoTwoComponentsHaveOneName) {
  // The death test runs in a process of its own, so this one goes on with a single registration.
  EXPECT_DEATH(Registered<Component>("Panel"), "Panel is registered twice");
}

TEST(Tasks, EndWithTheirOwner) {
  Strings log;
  auto work = [&](std::string name) -> Task<> {
    log.push_back(name + " begins");
    co_await Seconds(0.05);
    log.push_back(name + " ends");
  };
  auto& kept = Owner();
  auto& hidden = Owner();
  auto& gone = Owner();
  kept.Run(work("kept"));
  // This one ends when its node is hidden; Run lasts until the owner is destroyed, and a free task
  // has no owner to end with.
  hidden.RunWhileActive(work("hidden"));
  hidden.Run(work("bound"));
  gone.Run(work("gone"));
  Start(work("free"));
  EXPECT_EQ(log.size(), 5u);  // the first step runs inside the call
  log.clear();
  Loop::Frame(0.01);
  hidden.node().SetActive(false);
  gone.node().DestroyNow();
  Loop::Frames(6, 0.01);
  // 0.07 seconds have passed, enough for each wait of 0.05. Those left end in the order they
  // began.
  EXPECT_EQ(log, (Strings{"kept ends", "bound ends", "free ends"}));
}

TEST(Tasks, LetGoOfTheirOwnerBeforeItIsFreed) {
  struct Busy : Component {
    Strings* log = nullptr;
    ~Busy() override { if (log) log->push_back("freed"); }
    Task<> Work() {
      // Lives in the coroutine and uses the owner as it goes. "left" ahead of "freed" shows that a
      // cut-off task is cleared away while its owner still exists.
      struct Leaving {
        Busy& owner;
        ~Leaving() { owner.log->push_back("left"); }
      } leaving{*this};
      co_await Seconds(1);
    }
  };
  Strings log;
  auto begin = [&](Scene& scene) {
    auto& busy = scene.AddRoot("busy").Add<Busy>();
    busy.log = &log;
    busy.Run(busy.Work());
  };
  auto& unloaded = Scene::Create("unloaded");
  begin(unloaded);
  Scene::Unload(unloaded);
  Loop::Frame(0.01);
  begin(Scene::Create("last"));
  // The second way out: leaving the loop has to keep the same order as unloading a scene.
  Loop::Exit();
  EXPECT_EQ(log, (Strings{"left", "freed", "left", "freed"}));
}

TEST(Tasks, AllFailsAtTheFirstFailureAndTheOthersRunOn) {
  bool ranOn = false, failed = false;
  auto slow = [&]() -> Task<> { co_await Frames(5); ranOn = true; };
  auto bad = []() -> Task<> { co_await NextFrame(); throw std::runtime_error("no"); };
  auto both = [&]() -> Task<> {
    std::vector<Task<>> tasks;
    tasks.push_back(slow());
    tasks.push_back(bad());
    try { co_await All(std::move(tasks)); } catch (const std::runtime_error&) { failed = true; }
  };
  Start(both());
  Loop::Frame(0.01);
  // After one frame the bad task has thrown and All passes that on without waiting for the slow
  // one, which nobody cancels.
  EXPECT_TRUE(failed);
  EXPECT_FALSE(ranOn);
  Loop::Frames(5, 0.01);
  EXPECT_TRUE(ranOn);
}

TEST(Tasks, MayDestroyTheirOwnObject) {
  auto& owner = Owner();
  bool after = false;
  // The task destroys its own owner, yet the step under way runs to its end. What follows may use
  // only things that outlive the owner, such as after.
  auto work = [](Component& c, bool& after) -> Task<> { co_await NextFrame(); c.node().DestroyNow(); after = true; };
  owner.Run(work(owner, after));
  Loop::Frames(2, 0.01);
  EXPECT_TRUE(after);
}

TEST(Events, HandlersMaySubscribeEndAndFireAgain) {
  Event<int> event;
  Strings log;
  auto& owner = Owner();
  auto& other = Owner();
  event.Subscribe(&owner, [&](int i) {
    log.push_back("a" + std::to_string(i));
    if (i == 1) {
      other.node().DestroyNow();
      event.Fire(2);
      event.Subscribe(&owner, [&](int j) { log.push_back("c" + std::to_string(j)); });
    }
  });
  event.Subscribe(&other, [&](int) { log.push_back("dead"); });
  event.Once(&owner, [&](int i) { log.push_back("once" + std::to_string(i)); });
  event.Fire(1);
  event.Fire(3);
  // Firing 2 inside 1 uses up the once handler, so 1 no longer reaches it. The destroyed owner's
  // handler is skipped in the same round. The handler added during 1 first hears 3.
  EXPECT_EQ(log, (Strings{"a1", "a2", "once2", "a3", "c3"}));
}

TEST(Events, ValueTellsTheCurrentOneThenChanges) {
  Value<int> value(1);
  std::vector<int> seen;
  // Watch calls the handler at once with 1. Setting 1 again is silent, 5 leads to 6 from within,
  // and Force(6) tells it although nothing changed.
  value.Watch(&Owner(), [&](int v) { seen.push_back(v); if (v == 5) value.Set(6); });
  value.Set(1);
  value.Set(5);
  value.Force(6);
  EXPECT_EQ(seen, (std::vector{1, 5, 6, 6}));
  std::vector<int> later;  // whoever comes after one that sets it again hears the newest value, and hears it last
  value.Watch(&Owner(), [&](int v) { later.push_back(v); });
  value.Set(5);
  // The first 6 is the value on arrival. Then 5 is turned into 6 by the earlier handler, and the
  // outdated 5 is no longer passed on.
  EXPECT_EQ(later, (std::vector{6, 6}));
}

TEST(Clock, TimeScaleChangesTheNumberOfStepsNotTheirLength) {
  struct Steps : Component {
    int count = 0;
    void FixedUpdate() override { ++count; EXPECT_FLOAT_EQ(Clock::Delta(), 0.02f); }
  };
  auto& steps = Scene::Active().AddRoot("steps").Add<Steps>();
  Loop::Frames(10, 0.02);
  EXPECT_EQ(steps.count, 10);
  Clock::SetScale(2);
  Loop::Frames(10, 0.02);
  // Each frame of 0.02 now holds two steps of 0.02, so ten frames add 20. At scale 0 there are
  // none.
  EXPECT_EQ(steps.count, 30);
  Clock::SetScale(0);
  Loop::Frames(10, 0.02);
  EXPECT_EQ(steps.count, 30);
  // The clock is shared, so the next test would otherwise stand still.
  Clock::SetScale(1);
}

TEST(Clock, CalendarReachesBackToYearOne) {
  EXPECT_EQ(DateTime().Format("yyyy-MM-dd HH:mm:ss"), "0001-01-01 00:00:00");
  EXPECT_EQ(DateTime::Of(1, 1, 1).ticks, 0);
  auto t = DateTime::Of(2024, 2, 29, 13, 5, 9, 70);
  // Quoted text is copied as it is, 13 hours become 01 PM, and 70 milliseconds are padded to 070.
  EXPECT_EQ(t.Format("MM/dd/yyyy hh:mm tt 'at' s.fff"), "02/29/2024 01:05 PM at 9.070");
  // Days count from Sunday as 0, and this was a Thursday.
  EXPECT_EQ(t.DayOfWeek(), 4);
  EXPECT_EQ(DateTime::FromUnix(t.Unix()).Day(), 29);
}
TEST(Clock, MidnightElsewhereIsAWholeHourHere) {
  Clock::SetZone(TimeSpan::Hours(9));
  EXPECT_EQ(Clock::Local(DateTime::Of(2024, 2, 29)), DateTime::Of(2024, 2, 29, 9));
}

// The second argument is whether memory was short before. 60 of 1000 doesn't start a shortage but
// doesn't end one either; 100 does. This keeps the answer from flickering near one limit. MemFree
// is 5 throughout and plays no part, and an empty report counts as not short.
TEST(Memory, IsShortUntilATenthIsFreeAgain) {
  auto report = [](int left) {
    return fmt::format("MemTotal:  1000 kB\nMemFree:  5 kB\nMemAvailable:  {} kB\n", left);
  };
  EXPECT_TRUE(Memory::IsShort(report(49), false));
  EXPECT_FALSE(Memory::IsShort(report(60), false));
  EXPECT_TRUE(Memory::IsShort(report(60), true));
  EXPECT_FALSE(Memory::IsShort(report(100), true));
  EXPECT_FALSE(Memory::IsShort("", false));
}

TEST(Tweens, ReplaceLoopAndEndWithTheirTarget) {
  auto& node = Scene::Active().AddRoot("n");
  int completed = 0;
  Tween::Move(node, {100, 0, 0}, 1).OnComplete([&] { completed += 100; });
  // Replaces the first move of the same node, whose OnComplete is not called: completed ends at 1,
  // not 101.
  Tween::Move(node, {10, 0, 0}, 0.1f).SetEase(Ease::Linear).OnComplete([&] { ++completed; });
  Loop::Frames(5, 0.01);
  EXPECT_NEAR(node.position.x, 5, 0.01);
  Loop::Frames(100, 0.02);
  EXPECT_EQ(node.position.x, 10);
  EXPECT_EQ(completed, 1);
  // Two loops of 0.1 seconds: out to 3 by the tenth frame, back to 1 by the twentieth.
  Tween::Scale(node, {3, 3, 3}, 0.1f).SetEase(Ease::Linear).SetLoops(2, Repeat::Yoyo);
  Loop::Frames(10, 0.01);
  EXPECT_NEAR(node.scale.x, 3, 0.01);
  Loop::Frames(11, 0.01);
  EXPECT_NEAR(node.scale.x, 1, 0.01);
  Strings log;
  Sequence(node)
      .Call([&] { log.push_back("a"); })
      .Append(Tween::Move(node, {20, 0, 0}, 0.1f))
      .Interval(0.1f)
      .Call([&] { log.push_back("b"); })
      .Play();
  // At 0.15 seconds the move is over and the pause still runs; "b" is due at 0.2.
  Loop::Frames(15, 0.01);
  EXPECT_EQ(log, Strings{"a"});
  EXPECT_EQ(node.position.x, 20);
  Loop::Frames(10, 0.01);
  EXPECT_EQ(log, (Strings{"a", "b"}));
}

TEST(Tweens, StartFromWhereTheTargetThenStands) {
  auto& node = Scene::Active().AddRoot("n");
  Tween::Move(node, {15, 0, 0}, 0.1f).SetEase(Ease::Linear).SetDelay(0.1f);
  node.position.x = 5;
  Loop::Frames(15, 0.01);
  // Half of the move after the delay, from 5 to 15, is 10. Starting from the place at creation, 0,
  // would give 7.5 and miss the tolerance.
  EXPECT_NEAR(node.position.x, 10, 1.1);
  Loop::Frames(15, 0.01);
  // out and back, though both halves move the same property
  Sequence(node).Append(Tween::Move(node, {20, 0, 0}, 0.1f)).Append(Tween::Move(node, {0, 0, 0}, 0.1f)).Play();
  Loop::Frames(11, 0.01);
  // The way back has only just begun at 0.11 seconds. Had the second move replaced the first, the
  // node would not have come this far.
  EXPECT_GT(node.position.x, 15);
  Loop::Frames(12, 0.01);
  EXPECT_EQ(node.position.x, 0);
  // 0.5 to the fifth power.
  EXPECT_FLOAT_EQ(Eased(Ease::InQuint, 0.5f), 1 / 32.f);
}

TEST(Tweens, HaveEndedForWhoeverWaitsAsLong) {
  auto& node = Scene::Active().AddRoot("n");
  int lost = 0;
  // Frame lengths run from 0.0163 to 0.01829, so the 0.3 seconds end at many different points
  // within a frame.
  for (int start = 0; start < 200; ++start) {  // whatever fraction of a frame is left
    Start([](Node& node, int& lost) -> Task<> {
      Tween::Move(node, {10, 0, 0}, 0.3f);
      co_await Seconds(0.3);
      // If the tween wrote once more after the wait had ended, it would overwrite this 1 in the
      // next frame.
      node.position.x = 1;
      co_await NextFrame();
      lost += node.position.x != 1;
    }(node, lost));
    Loop::Frames(30, 0.0163 + start * 1e-5);
  }
  EXPECT_EQ(lost, 0);
}

TEST(Loop, DrawsNothingThatWasDestroyed) {
  struct Filled : Component {
    void Update() override { node().ChildAt(0).Destroy(); node().AddChild("new"); }
  };
  auto& list = Scene::Active().AddRoot("list");
  list.AddChild("old");
  list.Add<Filled>();
  // Static, since the callback stays in the loop after this test. For the same reason it asks the
  // handle before it touches the list.
  static std::size_t laidOut;
  Loop::Add(Loop::Phase::Layout, [&list, alive = Handle<Node>(&list)] { if (alive) laidOut = list.ChildCount(); });
  Loop::Frame(0.01);
  // The child destroyed in Update must be gone by the layout phase; otherwise there would be two.
  EXPECT_EQ(laidOut, 1u);
  list.DestroyNow();
}

TEST(Scenes, ChangeBetweenFrames) {
  Scene::SetSource([](std::string name) -> Task<Json> {
    if (name == "missing") throw std::runtime_error("no such scene");
    co_return ReadJson(R"([{"name": "Root)" + name + R"("}])");
  });
  auto& old = Scene::Active().AddRoot("old");
  auto& kept = Scene::Active().AddRoot("kept");
  Scene::Keep(kept);
  Handle<Node> gone = &old, stays = &kept;
  Start([]() -> Task<> { co_await Scene::Load("B"); co_await Scene::Load("C", Scene::Mode::Beside); }());
  // Starting the load changes nothing yet: the old scene stays until the loop runs.
  EXPECT_TRUE(gone);
  Loop::Frames(3, 0.01);
  EXPECT_FALSE(gone);
  EXPECT_TRUE(stays);
  EXPECT_TRUE(Scene::FindNode("RootB") && Scene::FindNode("RootC"));
  // A scene loaded beside the other doesn't become the active one.
  EXPECT_EQ(Scene::Active().name, "B");
}

TEST(Prefs, SurviveARestartAndDamage) {
  auto file = (fs::temp_directory_path() / Random::NewGuid()).string();
  Prefs::Open(file);
  Prefs::SetInt(" key", 7);
  Prefs::Save();
  EXPECT_EQ(fs::status(file).permissions(), fs::perms::owner_read | fs::perms::owner_write);
  Prefs::Open(file);
  EXPECT_EQ(Prefs::GetInt(" key"), 7);
  WriteFile(file, "{broken");
  Prefs::Open(file);
  // The value survives the unreadable file, which is put aside under another name rather than
  // thrown away.
  EXPECT_EQ(Prefs::GetInt(" key"), 7);
  EXPECT_TRUE(fs::exists(file + ".damaged"));
  fs::create_directories(file + ".new/full");    // so that nothing can be written
  std::ofstream(file) << "{broken";
  // Twice, because a first start that cannot write must leave the good copy where a second one
  // finds it.
  for (int start = 0; start < 2; ++start) {
    Prefs::Open(file);
    EXPECT_EQ(Prefs::GetInt(" key"), 7);
  }
}

TEST(Files, PathsStayInTheirFolder) {
  // Backslashes count as separators too, so the last path is seen to climb out, although here they
  // could be part of a plain name.
  for (auto* bad : {"", "/etc/passwd", "../x", "a/../../x", "a\\..\\x"}) EXPECT_FALSE(SafeJoin("/data", bad)) << bad;
  EXPECT_EQ(SafeJoin("/data", "a/b.json"), fs::path("/data/a/b.json"));
}
