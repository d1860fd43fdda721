#pragma once
// Cutscenes: tracks of clips as text, an asset like any other, played step by step by whoever calls Evaluate.
//
//   {"tracks": [{"name": "people", "clips": [
//      {"start": 0, "length": 0.5, "kind": "UnitGenerate", "unitUID": 1, "pos": [2, 0, 0]}, ...]}]}
//
// A kind of clip is a ClipBehaviour with Fields like any other value, registered by name:
//
//   struct CameraFadeIn : ClipBehaviour {
//     void Frame(float t) override { Fade(1 - t); }
//     template <class V> void Fields(V&) {}
//   };
//   static const RegisteredClip<CameraFadeIn> cameraFadeIn("CameraFadeIn");
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/bundle.hpp"
#include "engine/event.hpp"

namespace engine {

class ClipBehaviour {
 public:
  virtual ~ClipBehaviour() = default;
  virtual void Start() {}
  virtual void Frame(float) {}               // its share of the clip, 0 to 1
  virtual void End() {}                      // only after Start
  double length = 0;                         // of the clip, in seconds
};

struct ClipKind {
  const char* name;
  std::unique_ptr<ClipBehaviour> (*read)(const Json& values);  // none for wrong values
  std::unique_ptr<ClipBehaviour> (*copy)(const ClipBehaviour& original);
  const ClipKind* next;
  static const ClipKind* Find(std::string_view name);

 protected:
  void Register();
};
template <class T>
struct RegisteredClip : ClipKind {
  explicit RegisteredClip(const char* kind) {
    name = kind;
    read = [](const Json& values) -> std::unique_ptr<ClipBehaviour> {
      auto made = std::make_unique<T>();
      return ReadValue(values, *made) ? std::move(made) : nullptr;
    };
    copy = [](const ClipBehaviour& original) -> std::unique_ptr<ClipBehaviour> {
      return std::make_unique<T>(static_cast<const T&>(original));
    };
    Register();
  }
};

struct Timeline : Shared {
  struct Clip {
    double start, length;
    const ClipKind* kind;
    std::shared_ptr<const ClipBehaviour> original;  // each play gets a copy; this one keeps its pictures and sounds
  };
  std::vector<Clip> clips;                   // by track, then in their order
  double duration = 0;                       // where the last one ends
  static Ref<Timeline> Read(const Json& text, const std::string& file);  // what is wrong is logged and left out
  static Ref<Timeline> Read(const AssetFile& file);
};

// One evaluation is: all ends, then all starts, then a frame of every clip that is on, in their order.
class TimelinePlayer final : public Component {
 public:
  Setting<Ref<Timeline>> timeline{this, "timeline"};
  Event<> stopped;                           // at the end and by Stop; not when it plays anew

  void Play();                               // from the start, with fresh clips; the first step sees its own length
  void Play(Ref<Timeline> other);
  void Pause() { paused_ = true; }
  void Resume() { paused_ = false; }
  void Stop();
  void Evaluate(double seconds);
  bool Valid() const { return playing_; }    // has something to go on with
  bool Playing() const { return playing_ && !paused_; }
  double Time() const { return time_; }

 private:
  struct Running {
    double start, end;
    std::unique_ptr<ClipBehaviour> behaviour;
    enum { Coming, On, Over } state = Coming;
  };
  void OnDestroy() override;
  void EndClips();

  std::vector<std::shared_ptr<Running>> running_;
  double time_ = 0;
  bool playing_ = false, paused_ = false;
  int turn_ = 0;                             // tells a step that another play began inside it
};

}  // namespace engine
