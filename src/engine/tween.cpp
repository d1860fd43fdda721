/*
 * Moves values over time. A Tween is a handle on a shared TweenState; Running keeps the states
 * and, from a loop callback added at first use, hands them the game time since they last moved.
 * Advance uses up the delay and counts the rounds, and Show turns the share of a round into a
 * value for the step. Ending a tween only sets over; the callback takes it off the list
 * afterwards. A Sequence is itself played as a tween whose step advances its parts, which the
 * running list then leaves alone.
 */
#include "engine/tween.hpp"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/log.hpp"
#include "engine/loop.hpp"
#include "engine/random_looks.hpp"
#include "engine/time.hpp"

namespace engine {

// Eases -----------------------------------------------------------------------------------------

namespace {
// Four arcs of one parabola, where n is d squared: the first reaches 1 at t = 1/d, the next ones
// dip to 0.75, 0.9375 and 0.984375 and climb back to 1.
float BounceOut(float t) {
  const float n = 7.5625f, d = 2.75f;
  if (t < 1 / d) return n * t * t;
  if (t < 2 / d) { t -= 1.5f / d; return n * t * t + 0.75f; }
  if (t < 2.5f / d) { t -= 2.25f / d; return n * t * t + 0.9375f; }
  t -= 2.625f / d;
  return n * t * t + 0.984375f;
}
float In(int kind, float t) {
  switch (kind) {
    case 0: return 1 - std::cos(t * Pi / 2);
    case 1: return t * t;
    case 2: return t * t * t;
    case 3: return t * t * t * t;
    case 4: return t * t * t * t * t;
    case 5: return t <= 0 ? 0 : std::pow(2.f, 10 * (t - 1));
    case 6: return 1 - std::sqrt(std::max(0.f, 1 - t * t));
    case 7: return t * t * (2.70158f * t - 1.70158f);
    case 8: return t <= 0 ? 0 : t >= 1 ? 1 : -std::pow(2.f, 10 * (t - 1)) * std::sin((t - 1 - 0.075f) * 2 * Pi / 0.3f);
    default: return 1 - BounceOut(1 - t);
  }
}
}  // namespace

float Eased(Ease ease, float t) {
  if (ease == Ease::Linear) return t;
  // After Linear the eases come in threes, in, out and both, for one kind of In. Value 5 gives
  // kind 1 and remainder 1: the square run backwards, which is 0.75 at t = 0.5.
  int kind = (int(ease) - 1) / 3;
  switch ((int(ease) - 1) % 3) {
    case 0: return In(kind, t);
    case 1: return 1 - In(kind, 1 - t);
    default: return t < 0.5f ? In(kind, t * 2) / 2 : 1 - In(kind, 2 - t * 2) / 2;
  }
}

// Keys must be in rising x; outside them the end values hold. Two keys at one x make a jump and no
// division by zero, because a t below the second was already caught at the first.
float Curve::At(float t) const {
  if (keys.empty()) return 0;
  if (t <= keys.front().x) return keys.front().y;
  for (std::size_t i = 1; i < keys.size(); ++i)
    if (t < keys[i].x) return Lerp(keys[i - 1].y, keys[i].y, (t - keys[i - 1].x) / (keys[i].x - keys[i - 1].x));
  return keys.back().y;
}

// Running tweens --------------------------------------------------------------------------------

struct detail::TweenState : Shared {
  static constexpr double Rounding = 1e-5;  // durations are given in single precision
  Handle<const Object> target;
  const char* property = "";
  float duration = 0;
  double delay = 0, time = 0;               // time counts from after the delay
  double seen = Clock::Game();              // the clock when it last moved
  std::function<void(Tween::Step)> step;
  Ease ease = Ease::OutQuad;
  Curve curve;
  int loops = 1, loop = 0;
  Repeat repeat = Repeat::Restart;
  bool paused = false, over = false, started = false, owned = false;
  std::function<void()> onStart, onComplete;

  void Call(std::function<void()>& call) { if (call) Guarded("tween", call); }
  void Show(float share) {
    bool back = repeat == Repeat::Yoyo && loop % 2;
    share = back ? 1 - share : share;
    float value = curve.keys.empty() ? Eased(ease, share) : curve.At(share);
    if (repeat == Repeat::Incremental) value += float(loop);
    bool first = !std::exchange(started, true);
    if (first) Call(onStart);
    if (over) return;
    Guarded("tween", [&] { step({value, first}); });
  }
  // Also called while the tween is paused, so that time is dropped and the tween doesn't leap on
  // Resume.
  double Passed() {
    double now = Clock::Game();
    return now - std::exchange(seen, now);
  }
  void Advance(double seconds) {
    if (over || paused || (started && seconds <= 0)) return;
    if (delay > 0) {
      delay -= seconds;
      if (delay > 0) return;
      // What is left over after the delay counts: delay 0.1 and a step of 0.25 give 0.15.
      seconds = -delay;
      delay = 0;
    }
    time += seconds;
    // A long step shows the end of the rounds it passes: duration 1, three loops and time 2.5 show
    // 1, 1 and then 0.5. With a zero duration the loop body returns, so the division below never
    // meets it.
    while (!over && time >= duration - Rounding) {
      Show(1);
      if (over) return;
      if (loops >= 0 && loop + 1 >= loops) return Finish();
      ++loop;
      time -= duration;
      if (duration <= 0) return;  // an endless tween of no length turns once a frame
    }
    if (!over) Show(float(std::max(time, 0.) / duration));
  }
  void Finish() {
    over = true;
    Call(onComplete);
  }
};

namespace {
using State = Ref<detail::TweenState>;
std::vector<State>& Running() {
  static auto& all = *new std::vector<State>;
  static bool added = (Loop::Add(Loop::Phase::Tweens, [] {
    // Steps may start tweens: count leaves those for the next turn, and the copied reference stays
    // good when the list reallocates.
    for (std::size_t i = 0, count = all.size(); i < count; ++i) {
      auto state = all[i];
      if (!state->target) state->over = true;
      if (!state->owned) state->Advance(state->Passed());
    }
    std::erase_if(all, [](auto& state) { return state->over || state->owned; });
  }), true);
  (void)added;
  return all;
}
}  // namespace

Tween::Tween(State state) : state_(std::move(state)) {}
Tween Tween::Any(const Object& target, const char* property, float seconds, std::function<void(Step)> step) {
  State state(new detail::TweenState);
  state->target = &target;
  state->property = property;
  state->duration = seconds;
  state->step = std::move(step);
  // A new tween ends a running one for the same target and property, without its onComplete. An
  // empty name replaces nothing. This happens on creation, so also for a tween that is about to
  // join a sequence.
  if (*property)
    for (auto& other : Running())
      if (!other->owned && other->target.get() == &target && !std::strcmp(other->property, property))
        other->over = true;
  Running().push_back(state);
  return Tween(state);
}

// The setters need a tween that has a state. Delay and loops must be set before Insert, which
// computes the end from them.
Tween& Tween::SetEase(Ease ease) { state_->ease = ease; return *this; }
Tween& Tween::SetEase(Curve curve) { state_->curve = std::move(curve); return *this; }
Tween& Tween::SetDelay(float seconds) { state_->delay = seconds; return *this; }
Tween& Tween::SetLoops(int count, Repeat repeat) { state_->loops = count; state_->repeat = repeat; return *this; }
Tween& Tween::OnStart(std::function<void()> call) { state_->onStart = std::move(call); return *this; }
Tween& Tween::OnComplete(std::function<void()> call) { state_->onComplete = std::move(call); return *this; }

bool Tween::Active() const { return state_ && !state_->over && state_->target; }
void Tween::Pause() { if (state_) state_->paused = true; }
void Tween::Resume() { if (state_) state_->paused = false; }
void Tween::Complete() {
  if (!Active()) return;
  // Goes to the last round, so a yoyo of two loops ends at its start value; an endless tween ends
  // with its current round.
  if (state_->loops > 0) state_->loop = state_->loops - 1;
  state_->Show(1);
  if (!state_->over) state_->Finish();
}
void Tween::Kill() { if (state_) state_->over = true; }
Task<> Tween::Ended() const {
  // Copied into the coroutine, as the Tween it was called on may be gone by the time it resumes.
  auto state = state_;
  if (state && !state->over) co_await Until([state] { return state->over || !state->target; });
}
int Tween::Kill(const Object& target) {
  int killed = 0;
  for (auto& state : Running()) {
    auto* component = dynamic_cast<const Component*>(state->target.get());
    bool meant = state->target.get() == &target || (component && &component->node() == &target);
    if (meant && !std::exchange(state->over, true)) ++killed;
  }
  return killed;
}
void Tween::KillAll() { for (auto& state : Running()) state->over = true; }

// What moves ------------------------------------------------------------------------------------

namespace {
// node is kept by reference; it is also the target, and a tween is no longer moved once its target
// is gone.
template <class T, class Get, class Set>
Tween Between(Node& node, const char* property, float seconds, T to, Get get, Set set) {
  return Tween::Value<T>(
      node, property, [&node, get] { return get(node); }, [&node, set](T value) { set(node, value); }, to, seconds);
}
}  // namespace

Tween Tween::Move(Node& node, Vec3 to, float seconds) {
  return Between(
      node, "position", seconds, to, [](Node& n) { return n.position; }, [](Node& n, Vec3 v) { n.position = v; });
}
Tween Tween::MoveWorld(Node& node, Vec3 to, float seconds) {
  return Between(
      node, "position", seconds, to, [](Node& n) { return n.WorldPosition(); },
      [](Node& n, Vec3 v) { n.SetWorldPosition(v); });
}
Tween Tween::Scale(Node& node, Vec3 to, float seconds) {
  return Between(node, "scale", seconds, to, [](Node& n) { return n.scale; }, [](Node& n, Vec3 v) { n.scale = v; });
}
Tween Tween::ScaleX(Node& node, float to, float seconds) {
  return Between(
      node, "scale.x", seconds, to, [](Node& n) { return n.scale.x; }, [](Node& n, float v) { n.scale.x = v; });
}
Tween Tween::ScaleY(Node& node, float to, float seconds) {
  return Between(
      node, "scale.y", seconds, to, [](Node& n) { return n.scale.y; }, [](Node& n, float v) { n.scale.y = v; });
}
Tween Tween::Rotate(Node& node, Vec3 degrees, float seconds) {
  return Between(node, "rotation", seconds, degrees, [](Node& n) { return n.rotation.Euler(); },
                 [](Node& n, Vec3 v) { n.rotation = Quat::Euler(v); });
}

namespace {
// Swings that fade out: `vibrato` of them a second, the backward ones weaker by elasticity.
float Swing(float t, float seconds, int vibrato, float elasticity) {
  // Counts half waves, at least one: vibrato 10 over 0.5 s gives 5, three forward and two back.
  float turns = std::max(1.f, float(vibrato) * seconds);
  float swing = std::sin(t * turns * Pi) * (1 - t);
  return t >= 1 ? 0 : swing < 0 ? swing * elasticity : swing;
}
template <class Get, class Set>
Tween Punch(Node& node, const char* property, float seconds, int vibrato, float elasticity, Get get, Set set) {
  return Tween::Any(node, property, seconds, [=, &node, start = Vec3()](Tween::Step step) mutable {
    // Read at the first step, not on creation, so that a delay or the earlier parts of a sequence
    // are taken into account.
    if (step.first) start = get(node);
    set(node, start, Swing(step.share, seconds, vibrato, elasticity));
  }).SetEase(Ease::Linear);
}
}  // namespace

Tween Tween::PunchPosition(Node& node, Vec3 punch, float seconds, int vibrato, float elasticity) {
  return Punch(node, "position", seconds, vibrato, elasticity, [](Node& n) { return n.position; },
               [=](Node& n, Vec3 start, float s) { n.position = start + punch * s; });
}
Tween Tween::PunchScale(Node& node, Vec3 punch, float seconds, int vibrato, float elasticity) {
  return Punch(node, "scale", seconds, vibrato, elasticity, [](Node& n) { return n.scale; },
               [=](Node& n, Vec3 start, float s) { n.scale = start + punch * s; });
}
Tween Tween::PunchRotation(Node& node, Vec3 degrees, float seconds, int vibrato, float elasticity) {
  return Punch(node, "rotation", seconds, vibrato, elasticity, [](Node& n) { return n.rotation.Euler(); },
               [=](Node& n, Vec3 start, float s) { n.rotation = Quat::Euler(start + degrees * s); });
}
Tween Tween::Shake(Node& node, float seconds, Vec3 strength, int vibrato) {
  return Any(node, "position", seconds, [=, &node, start = Vec3(), turn = -1, offset = Vec3()](Step step) mutable {
    if (step.first) start = node.position;
    // Draws a new offset vibrato times a second; turn starts at -1, so the first step draws one
    // too.
    if (int now = int(step.share * seconds * float(vibrato)); now != turn) {
      turn = now;
      offset = Vec3{Random::ForLooks(-1, 1), Random::ForLooks(-1, 1), Random::ForLooks(-1, 1)} * strength;
    }
    node.position = step.share >= 1 ? start : start + offset * (1 - step.share);
  }).SetEase(Ease::Linear);
}
Tween Tween::Jump(Node& node, Vec3 to, float power, int jumps, float seconds) {
  return Any(node, "position", seconds, [=, &node, from = Vec3()](Step step) mutable {
    if (step.first) from = node.position;
    float t = step.share, arc = t * float(std::max(jumps, 1));
    // arc is the share within the current jump, and 4 * arc * (1 - arc) peaks at 1 halfway: with
    // two jumps, t = 0.25 is at full power and t = 0.5 back on the straight line.
    arc -= std::floor(arc);
    node.position = Lerp(from, to, t);
    if (t < 1) node.position.y += power * 4 * arc * (1 - arc);
  }).SetEase(Ease::Linear);
}
Tween Tween::Wait(const Object& target, float seconds) { return Any(target, "", seconds, [](Step) {}); }

// Sequences -------------------------------------------------------------------------------------

Sequence::Sequence(const Object& owner) : owner_(&owner) {}
Sequence& Sequence::Insert(float at, Tween tween) {
  tween.state_->owned = true;
  auto& s = *tween.state_;
  // Inserted at 1 with delay 0.5, duration 2 and three loops, a part ends at 7.5; an endless one
  // counts as one round.
  end_ = std::max(end_, at + float(s.delay) + s.duration * float(std::max(s.loops, 1)));
  parts_.push_back({at, std::move(tween), {}});
  return *this;
}
Sequence& Sequence::Append(Tween tween) { last_ = end_; return Insert(last_, std::move(tween)); }
// Starts together with the part appended last: an Append of 1 s and a Join of 2 s both start at 0,
// and the next Append starts at 2.
Sequence& Sequence::Join(Tween tween) { return Insert(last_, std::move(tween)); }
Sequence& Sequence::Interval(float seconds) { last_ = end_; end_ += seconds; return *this; }
Sequence& Sequence::Call(std::function<void()> call) {
  last_ = end_;
  parts_.push_back({end_, {}, std::move(call)});
  return *this;
}

Tween Sequence::Play() {
  // The step stops at the first part that lies ahead, so the parts must be sorted; a stable sort
  // keeps calls at the same time in the order they were added.
  std::stable_sort(parts_.begin(), parts_.end(), [](auto& a, auto& b) { return a.at < b.at; });
  float length = end_;
  return Tween::Any(*owner_, "", length, [parts = parts_, length, before = -1.f](Tween::Step step) mutable {
    float now = step.share * length;
    if (now < before)  // another round
      for (auto& part : parts)
        if (part.tween.state_) {
          // started stays set, so the parts don't get step.first again and keep the start they
          // read in the first round.
          part.tween.state_->time = 0;
          part.tween.state_->loop = 0;
          part.tween.state_->over = false;
        }
    if (now < before) before = -1;
    for (auto& part : parts) {
      if (now < part.at) break;
      if (part.call) { if (before < part.at) part.call(); }
      else if (part.tween.state_->target) part.tween.state_->Advance(now - std::max(before, part.at));
    }
    before = now;
  }).SetEase(Ease::Linear);
}

}  // namespace engine
