#pragma once
// Values that change over time.
//
//   Tween::Move(node, {0, 100, 0}, 0.3f).SetEase(Ease::OutBack).OnComplete([this] { ... });
//   co_await Tween::Scale(node, {1, 1, 1}, 0.2f).Ended();
//
// A tween ends silently with its target, and one of the same property replaces the one that runs.
// It starts in the next tween phase, from the value that the target then has.
#include <functional>
#include <vector>

#include "engine/math.hpp"
#include "engine/node.hpp"

namespace engine {

enum class Ease {
  Linear,
  InSine,
  OutSine,
  InOutSine,
  InQuad,
  OutQuad,
  InOutQuad,
  InCubic,
  OutCubic,
  InOutCubic,
  InQuart,
  OutQuart,
  InOutQuart,
  InQuint,
  OutQuint,
  InOutQuint,
  InExpo,
  OutExpo,
  InOutExpo,
  InCirc,
  OutCirc,
  InOutCirc,
  InBack,
  OutBack,
  InOutBack,
  InElastic,
  OutElastic,
  InOutElastic,
  InBounce,
  OutBounce,
  InOutBounce
};
float Eased(Ease ease, float t);
enum class Repeat { Restart, Yoyo, Incremental };

// A curve through keys, straight between them; beyond the ends it keeps the slope of nothing: the last value.
struct Curve {
  std::vector<Vec2> keys;
  float At(float t) const;
  template <class V>
  void Fields(V& v) { v("keys", keys); }
};

namespace detail { struct TweenState; }

class Tween {
 public:
  Tween() = default;

  // What moves; properties of widgets are in widget_tweens.hpp
  static Tween Move(Node& node, Vec3 to, float seconds);           // in the parent
  static Tween MoveWorld(Node& node, Vec3 to, float seconds);
  static Tween Scale(Node& node, Vec3 to, float seconds);
  static Tween ScaleX(Node& node, float to, float seconds);
  static Tween ScaleY(Node& node, float to, float seconds);
  static Tween Rotate(Node& node, Vec3 degrees, float seconds);
  static Tween PunchPosition(Node& node, Vec3 punch, float seconds, int vibrato = 10, float elasticity = 1);
  static Tween PunchScale(Node& node, Vec3 punch, float seconds, int vibrato = 10, float elasticity = 1);
  static Tween PunchRotation(Node& node, Vec3 degrees, float seconds, int vibrato = 10, float elasticity = 1);
  static Tween Shake(Node& node, float seconds, Vec3 strength, int vibrato = 10);
  static Tween Jump(Node& node, Vec3 to, float power, int jumps, float seconds);
  static Tween Wait(const Object& target, float seconds);          // only time

  // Any other value: `property` names it, so that a new tween replaces the old one.
  template <class T>
  static Tween Value(const Object& target, const char* property, std::function<T()> get, std::function<void(T)> set,
                     T to, float seconds) {
    return Any(target, property, seconds,
               [get = std::move(get), set = std::move(set), to, from = T()](Step step) mutable {
                 if (step.first) from = get();
                 set(Lerp(from, to, step.share));
               });
  }
  struct Step {
    float share;               // eased
    bool first;                // the time to take the start value
  };
  static Tween Any(const Object& target, const char* property, float seconds, std::function<void(Step)> step);

  // How; each gives the tween back
  Tween& SetEase(Ease ease);
  Tween& SetEase(Curve curve);
  Tween& SetDelay(float seconds);
  Tween& SetLoops(int count, Repeat repeat = Repeat::Restart);     // -1: for ever
  Tween& OnStart(std::function<void()> call);
  Tween& OnComplete(std::function<void()> call);

  // Later
  bool Active() const;
  void Pause();
  void Resume();
  void Complete();                                                 // jumps to the end and reports it
  void Kill();                                                     // stays where it is, reports nothing
  Task<> Ended() const;                                            // complete, killed or its target gone

  static int Kill(const Object& target);                           // all of one object, with its components
  static void KillAll();

 private:
  friend class Sequence;
  explicit Tween(Ref<detail::TweenState> state);
  Ref<detail::TweenState> state_;
};
float Lerp(float a, float b, float t);

// Tweens, pauses and calls one after another; Join runs beside the last one appended.
class Sequence {
 public:
  explicit Sequence(const Object& owner);
  Sequence& Append(Tween tween);
  Sequence& Join(Tween tween);
  Sequence& Insert(float at, Tween tween);
  Sequence& Interval(float seconds);
  Sequence& Call(std::function<void()> call);
  Tween Play();                                                    // runs as one tween

 private:
  struct Part { float at; Tween tween; std::function<void()> call; };
  Handle<const Object> owner_;
  std::vector<Part> parts_;
  float last_ = 0, end_ = 0;
};

}  // namespace engine
