/*
 * Drives one turn of the engine at a time: Frame moves the clocks, then calls component hooks,
 * platform work and waiting tasks in a fixed order. A component that becomes active queues for
 * Starts, which calls its Start and then enters it in the lists that Run goes through. Destroyed
 * nodes are held until Free, so code still running on them keeps its memory. Only posted work is
 * guarded by a lock; the other calls touch the shared lists directly and belong on the thread that
 * runs the frames.
 */
#include "engine/loop.hpp"

#include <algorithm>
#include <atomic>
#include <mutex>
#include <utility>
#include <vector>

#include "engine/event.hpp"
#include "engine/fields.hpp"
#include "engine/hooks.hpp"
#include "engine/log.hpp"
#include "engine/scene.hpp"
#include "engine/scene_change.hpp"
#include "engine/task_root.hpp"
#include "engine/time.hpp"

namespace engine {

// Clocks ----------------------------------------------------------------------------------------

namespace {
// Fifty steps make one second of game time, so MaxSteps makes up one second at most.
constexpr double Step = 0.02;
constexpr int MaxSteps = 50;  // made up in one frame; a longer stall is forgotten
double game, real, owed;
float delta, realDelta, timeScale = 1;
std::int64_t frame;
bool inStep;
}  // namespace

double Clock::Game() { return game; }
double Clock::Real() { return real; }
// Inside a fixed step this is the step's length, so code shared by both kinds of hook can scale by
// Delta.
float Clock::Delta() { return inStep ? FixedDelta() : delta; }
float Clock::RealDelta() { return realDelta; }
float Clock::FixedDelta() { return float(Step); }
std::int64_t Clock::Frame() { return frame; }
float Clock::Scale() { return timeScale; }
void Clock::SetScale(float scale) { timeScale = Clamp(scale, 0, 20); }

// Hooks -----------------------------------------------------------------------------------------

namespace {
struct Lists {
  std::vector<Component*> hooks[3];
  std::vector<Handle<Component>> starting;
  std::vector<Handle<Node>> due;
  std::vector<std::unique_ptr<Node>> nodes;
  std::vector<std::function<void()>> phases[6];
  std::vector<std::function<void()>> exits;
  Event<> eachFrame;
  std::vector<std::pair<Handle<Component>, std::function<void()>>> nextUpdate;
  std::mutex postMutex;
  std::vector<std::function<void()>> posted;
};
Lists& All() {
  static auto& lists = *new Lists;  // outlives every static that is still held at exit
  return lists;
}
std::atomic<bool> quit;
constexpr const char* Names[] = {"FixedUpdate", "Update", "LateUpdate"};
}  // namespace

void Hooks::Enter(Component& c) {
  // Kept out of the hook lists until Start has run; Starts then calls Enter again.
  if (!c.started_) { All().starting.push_back(&c); return; }
  for (int i = 0; i < 3; ++i)
    if (c.at_[i] < 0 && !(c.unused_ >> i & 1)) {
      c.at_[i] = std::int32_t(All().hooks[i].size());
      All().hooks[i].push_back(&c);
    }
}
void Hooks::Leave(Component& c) {
  // Blanked and not erased, as Run may be walking this list and the at_ of the others must stay
  // right.
  for (int i = 0; i < 3; ++i)
    if (c.at_[i] >= 0) All().hooks[i][std::size_t(std::exchange(c.at_[i], -1))] = nullptr;
}
// What stands below others starts before them, so that a parent's Start finds its children ready.
void Hooks::Starts() {
  using Due = std::pair<int, Handle<Component>>;
  auto depth = [](Node* node) {
    int above = 0;
    for (; node; node = node->Parent()) ++above;
    return above;
  };
  while (!All().starting.empty()) {        // what a Start brings along comes next
    std::vector<Due> due;
    for (auto& c : std::exchange(All().starting, {})) if (c) due.emplace_back(depth(&c->node()), c);
    // Deepest first; those at equal depth keep the order in which they came.
    std::ranges::stable_sort(due, std::greater(), &Due::first);
    for (auto& [_, one] : due) {
      auto* c = one.get();
      if (!c || c->started_ || !c->enabled_) continue;  // hidden again: it comes back when it is shown
      // Set before the call, so a Start that throws isn't repeated and a component queued twice
      // starts once.
      c->started_ = true;
      try { c->Start(); } catch (...) { Failed("Start", *c); }
      if (c->enabled_) Enter(*c);
    }
  }
}
void Hooks::Run(List which) {
  auto& list = All().hooks[which];
  // Whoever enters during this pass lies beyond count and has its first call in the next one.
  std::size_t count = list.size(), kept = 0;
  for (std::size_t i = 0; i < count; ++i) {
    auto* c = list[i];
    if (!c) continue;
    try {
      which == Fixed ? c->FixedUpdate() : which == Update ? c->Update() : c->LateUpdate();
    } catch (...) {
      Failed(Names[which], *c);
    }
    // The base version of the hook has set its bit, so the component leaves this list for good.
    if (list[i] && c->unused_ >> which & 1) { c->at_[which] = -1; list[i] = nullptr; }
  }
  // Closes the gaps: A, blank, B becomes A, B, and the at_ of B goes from 2 to 1.
  for (auto* c : list)
    if (c) { c->at_[which] = std::int32_t(kept); list[kept++] = c; }
  list.resize(kept);
}
// Must be called inside a catch block, since it takes the failure from current_exception.
void Hooks::Failed(const char* hook, const Component& component) {
  auto* type = ComponentType::Of(component);
  auto failure = std::current_exception();
  LogFailure(fmt::format("{} of {} at {}", hook, type ? type->name : typeid(component).name(), component.node().Path()),
             failure);
}
void Hooks::Bury(std::unique_ptr<Node> node) { All().nodes.push_back(std::move(node)); }
void Hooks::DestroyLater(Node& node) { All().due.push_back(&node); }
void Hooks::Free() {
  if (!detail::FreeDropped()) return;      // the end of this frame is soon enough
  auto& lists = All();
  // Counts by index, since an OnDestroy may call Destroy and lengthen the list; those nodes go in
  // this call too.
  for (std::size_t i = 0; i < lists.due.size(); ++i)
    if (auto* node = lists.due[i].get()) node->DestroyNow();
  lists.due.clear();
  while (!lists.nodes.empty()) std::exchange(lists.nodes, {}).clear();
}

// Streams ---------------------------------------------------------------------------------------

void EachFrame(Component* owner, std::function<void()> handler) {
  All().eachFrame.Subscribe(owner, std::move(handler));
}
void EachActiveFrame(Component* owner, std::function<void()> handler) {
  EachFrame(owner, [owner, handler = std::move(handler)] { if (owner->ActiveAndEnabled()) handler(); });
}
void NextUpdate(Component* owner, std::function<void()> handler) {
  All().nextUpdate.emplace_back(owner, std::move(handler));
}
void Every(double seconds, Component* owner, std::function<void()> handler, FirstTick first, Ticks ticks) {
  auto now = [ticks] { return ticks == Ticks::Game ? Clock::Game() : Clock::Real(); };
  EachFrame(owner, [=, due = now() + (first == FirstTick::AtOnce ? 0 : seconds)]() mutable {
    // Catches up after a long frame: with 0.5 seconds, first due at 0.5, a look at 1.2 calls twice
    // and leaves due at 1.5. The tiny allowance absorbs rounding in the sums.
    while (now() >= due - 1e-9) {
      due += seconds;
      handler();
      // Without a positive interval due would never get past now, so it is one call a frame.
      if (seconds <= 0) break;
    }
  });
}

// The frame -------------------------------------------------------------------------------------

namespace {
void Run(Loop::Phase phase) {
  auto& work = All().phases[int(phase)];
  for (std::size_t i = 0; i < work.size(); ++i) Guarded("frame loop", work[i]);
}
void RunPosted() {
  std::vector<std::function<void()>> work;
  {
    std::lock_guard lock(All().postMutex);
    // Taken out under the lock but run outside it, so that work may post again; that runs in the
    // next frame.
    work.swap(All().posted);
  }
  for (auto& one : work) Guarded("posted work", one);
}
void FixedSteps(double passed) {
  owed += passed;
  // 0.05 seconds owed gives two steps and leaves 0.01. The small addition lets a debt that
  // rounding has put just under a whole step count as one.
  int steps = std::min(int(owed / Step + 1e-6), MaxSteps);
  owed = steps == MaxSteps ? 0 : owed - steps * Step;
  for (int i = 0; i < steps; ++i) {
    inStep = true;
    Hooks::Starts();
    Hooks::Run(Hooks::Fixed);
    Run(Loop::Phase::Overlaps);
    Wait::ResumeReady(Wait::Stage::FixedStep);
    inStep = false;
  }
}
void Updates() {
  Hooks::Starts();
  Hooks::Run(Hooks::Update);
  // Taken out first, so a handler that calls NextUpdate again waits for the next frame and doesn't
  // loop here.
  for (auto& [owner, handler] : std::exchange(All().nextUpdate, {}))
    if (owner) Guarded("next update", handler);
  All().eachFrame.Fire();
}
}  // namespace

void Loop::Add(Phase phase, std::function<void()> work) { All().phases[int(phase)].push_back(std::move(work)); }
void Loop::Post(std::function<void()> work) {
  std::lock_guard lock(All().postMutex);
  All().posted.push_back(std::move(work));
}
void Loop::AtExit(std::function<void()> work) { All().exits.push_back(std::move(work)); }
void Loop::Quit() { quit = true; }
bool Loop::QuitAsked() { return quit; }
void Loop::Exit() {
  // Runs while the scenes still stand; a second Exit finds this list empty.
  for (auto& work : std::exchange(All().exits, {})) Guarded("exit", work);
  EndAllScenes();
  detail::DropStarted();
  Hooks::Free();
}

void Loop::Frame(double seconds) {
  ++frame;
  realDelta = float(seconds);
  // A scale set during this frame counts from the next one.
  double scaled = seconds * timeScale;
  delta = float(scaled);
  real += seconds;
  game += scaled;

  RunPosted();
  Run(Phase::Messages);
  FixedSteps(scaled);
  Run(Phase::Input);
  Updates();
  Run(Phase::Tweens);   // before the tasks: who waits as long as a tween takes finds it ended
  Wait::ResumeReady(Wait::Stage::Frame);
  Hooks::Starts();
  Run(Phase::Tweens);   // only takes those to their start that have just begun
  Hooks::Run(Hooks::Late);
  Hooks::Free();
  Run(Phase::Layout);
  Wait::ResumeReady(Wait::Stage::EndOfFrame);
  Run(Phase::Draw);
  Hooks::Free();
  ChangeScenes();
}
void Loop::Frames(int count, double seconds) { while (count-- > 0) Frame(seconds); }

}  // namespace engine
