#pragma once
// Jointed people and beasts: named animations that take their time, tell of their moments and end.
//
// What a figure can do is data (FigureData), shared by all who look alike. Without a window a figure
// only keeps time. An animation that is missing, or cut short by the next one, still reports its end,
// so that nobody waits for ever.
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/bundle.hpp"
#include "engine/draw/drawn.hpp"
#include "engine/event.hpp"
#include "engine/node.hpp"

namespace engine {

struct FigureBone {
  std::string name, parent;
  Vec2 at;                       // from the end of its parent, turned with it
  float angle = 0;               // at rest, 0 points up, turning left; added to its parent's
  float length = 0, width = 0;   // of its limb; without a width it is only a point
  std::string part;              // which of the skin's colours it has
  template <class V> void Fields(V& v) {
    v("name", name);
    v("parent", parent);
    v("at", at);
    v("angle", angle);
    v("length", length);
    v("width", width);
    v("part", part);
  }
};
struct PartColor {
  std::string part;
  Color color;
  template <class V> void Fields(V& v) { v("part", part); v("color", color); }
};
struct FigureSkin {
  std::string name;
  std::vector<PartColor> colors;
  template <class V> void Fields(V& v) { v("name", name); v("colors", colors); }
};
struct FigureTrack {
  std::string bone;
  std::vector<Vec2> turn;        // time and degrees, straight between them
  std::vector<Vec3> move;        // time, x and y
  template <class V> void Fields(V& v) { v("bone", bone); v("turn", turn); v("move", move); }
};
struct FigureMoment {
  float time = 0;
  std::string name;
  template <class V> void Fields(V& v) { v("time", time); v("name", name); }
};
struct FigureAnimation {
  std::string name;
  float duration = 1;
  std::vector<FigureMoment> events;  // by time
  std::vector<FigureTrack> tracks;
  std::vector<PartColor> colors;     // worn while it plays, before all others
  template <class V>
  void Fields(V& v) {
    v("name", name);
    v("duration", duration);
    v("events", events);
    v("tracks", tracks);
    v("colors", colors);
  }
};
struct FigureData : Shared {
  Vec2 size{0.8f, 1.5f};
  std::vector<FigureBone> bones;     // parents first
  std::vector<FigureSkin> skins;
  std::vector<FigureAnimation> animations;
  template <class V>
  void Fields(V& v) {
    v("size", size);
    v("bones", bones);
    v("skins", skins);
    v("animations", animations);
  }

  const FigureAnimation* Animation(std::string_view name) const;
  const FigureSkin* Skin(std::string_view name) const;

  static const Ref<FigureData>& Person();        // who everybody is until somebody is drawn another way
  static Ref<FigureData> Read(const AssetFile& file);  // tells how somebody differs from the person
};

class Figure final : public Component, public Drawn {
 public:
  Figure();
  Setting<Ref<FigureData>> data{this, "data"};           // none: a person
  Setting<std::string> skin{this, "skin", "Default"};
  Setting<std::string> animation{this, "animation"};     // looped from the start
  Setting<bool> realTime{this, "realTime"};              // goes on while the game stands still
  bool byHand = false;                                   // only Advance moves it
  bool left = false;                                     // looks that way
  Color tint;                                            // over everything
  std::string layer = "unit";                            // what it is drawn with,
  int order = 0;                                         // and when: the greater, the later; 0: by where it stands

  const FigureData& Data() const { return data.value ? *data.value : *FigureData::Person(); }
  void SetData(Ref<FigureData> other);                   // stops what plays
  bool Has(std::string_view name) const { return Data().Animation(name); }
  float Duration(std::string_view name) const;           // 0 when it is missing

  // Each end is told once, from within Advance; of a looped animation, the first.
  bool Play(std::string_view name, bool loop = false, float speed = 1, std::function<void()> onEnd = {});
  bool Queue(std::string_view name, bool loop = false, float speed = 1, std::function<void()> onEnd = {});
  void Stop();                                           // back to rest
  void SetSpeed(float speed) { playing_.speed = speed; } // of what plays now
  const std::string& Playing() const;                    // "" when nothing does
  void Advance(float seconds);
  Event<const std::string&> happened;                    // moments of the animation, by name

  bool SetSkin(const std::string& name);                 // else "Default"; false when there is neither
  Vec2 Size() const { return Data().size; }
  Color ColorOf(const std::string& part) const;

  struct Limb { Vec2 from, to; const FigureBone* bone; };
  std::vector<Limb> Pose() const;                        // in the object's own measure, looking right
  Vec3 Bone(std::string_view name) const;                // its end in the world; the object's place when there is none
  void Draw(Painter& painter) const override;
  const Component& Self() const override { return *this; }
  std::string_view Layer() const override { return layer; }
  int Order() const override { return order ? order : OrderAt(node()); }

 private:
  struct Entry {
    const FigureAnimation* animation = nullptr;
    bool loop = false;
    float speed = 1, time = 0;
    std::function<void()> onEnd;
  };
  void Awake() override;
  void Update() override;
  void Ended(Entry& entry);
  void PassMoments(float from, float to);

  Entry playing_;
  std::vector<Entry> queue_;
  std::vector<std::function<void()>> due_;               // ends and moments to be told
};

}  // namespace engine
