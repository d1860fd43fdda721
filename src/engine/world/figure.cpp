/*
 * Runs named animations along a clock and works out limbs and colours from the moment reached. One
 * entry plays while others wait in a queue; Play, Queue and Stop change these, and Advance moves
 * them on. Ends and moments are gathered first and called at the close of Advance, so a callback
 * never runs in the middle of a change. Pose and ColorOf read the current entry afresh on every
 * call.
 */
#include "engine/world/figure.hpp"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/time.hpp"

namespace engine {

// Here, so that it is compiled once and not in every screen.
Figure::Figure() = default;

namespace {

// The first of that name, or null. The pointer leads into the list itself and holds as long as the
// list is left alone.
template <class List>
auto* Named(const List& list, std::string_view name) {
  auto found = std::find_if(list.begin(), list.end(), [=](auto& one) { return one.name == name; });
  return found == list.end() ? nullptr : &*found;
}

// The value of a track at a time; the first member of a key is its time.
template <class Key>
Key At(const std::vector<Key>& keys, float time) {
  if (keys.empty()) return {};
  // The key found is strictly later than the time, so the division below never meets 0, and two
  // keys at one time make a jump. Between 10 at time 0 and 30 at time 2, time 0.5 gives 15.
  // Outside the keys the nearest one holds.
  auto after = std::find_if(keys.begin(), keys.end(), [=](auto& key) { return key.x > time; });
  if (after == keys.begin()) return keys.front();
  if (after == keys.end()) return keys.back();
  auto before = after - 1;
  return Lerp(*before, *after, (time - before->x) / (after->x - before->x));
}

// Turns to the left: (0, 1) by 90 degrees becomes (-1, 0).
Vec2 Turned(Vec2 v, float degrees) {
  float angle = degrees * Pi / 180, c = std::cos(angle), s = std::sin(angle);
  return {v.x * c - v.y * s, v.x * s + v.y * c};
}

}  // namespace

extern const char* const PersonFigure;

const FigureAnimation* FigureData::Animation(std::string_view name) const { return Named(animations, name); }
const FigureSkin* FigureData::Skin(std::string_view name) const { return Named(skins, name); }

const Ref<FigureData>& FigureData::Person() {
  static auto& person = *new Ref<FigureData>([] {
    auto read = New<FigureData>();
    ReadValue(ReadJson(PersonFigure), *read);
    return read;
  }());
  return person;
}
// Begins with a copy of the person, so the shared one stays as it is. Animations of the person
// whose names are missing after reading are added at the end; one of the same name from the file
// stays.
Ref<FigureData> FigureData::Read(const AssetFile& file) {
  auto read = New<FigureData>(*Person());
  ReadSettings(file, [&](const Json& values) { return ReadValue(values, *read); });
  for (auto& one : Person()->animations) if (!read->Animation(one.name)) read->animations.push_back(one);
  return read;
}

// Playing ---------------------------------------------------------------------------------------

void Figure::SetData(Ref<FigureData> other) {
  // Must come first, as the entries point into the old data, which may go away with the
  // assignment.
  Stop();
  data = std::move(other);
}
// Something played before waking takes precedence over the animation in the settings.
void Figure::Awake() { if (!animation->empty() && !playing_.animation) Play(animation.value, true); }
void Figure::Update() { if (!byHand) Advance(realTime ? Clock::RealDelta() : Clock::Delta()); }

float Figure::Duration(std::string_view name) const {
  auto* found = Data().Animation(name);
  return found ? found->duration : 0;
}
const std::string& Figure::Playing() const {
  static const std::string none;
  return playing_.animation ? playing_.animation->name : none;
}

// Takes the callback out of the entry, so that later rounds of a loop, or a Stop after the end,
// find nothing more to tell.
void Figure::Ended(Entry& entry) { if (auto onEnd = std::exchange(entry.onEnd, {})) due_.push_back(std::move(onEnd)); }

bool Figure::Play(std::string_view name, bool loop, float speed, std::function<void()> onEnd) {
  Entry next{Data().Animation(name), loop, speed, 0, std::move(onEnd)};
  // A missing animation leaves the current one playing, and its end is told in the next Advance.
  if (!next.animation) { Ended(next); return false; }
  Stop();
  playing_ = std::move(next);
  return true;
}
bool Figure::Queue(std::string_view name, bool loop, float speed, std::function<void()> onEnd) {
  if (!playing_.animation) return Play(name, loop, speed, std::move(onEnd));
  Entry next{Data().Animation(name), loop, speed, 0, std::move(onEnd)};
  if (!next.animation) { Ended(next); return false; }
  queue_.push_back(std::move(next));
  return true;
}
void Figure::Stop() {
  Ended(playing_);
  for (auto& entry : queue_) Ended(entry);
  queue_.clear();
  playing_ = {};
}

// The end of the span is left out, so a moment exactly between two steps belongs to the later one
// alone. The name is copied because another animation may be playing when the call is made.
void Figure::PassMoments(float from, float to) {
  for (auto& moment : playing_.animation->events)
    if (moment.time >= from && moment.time < to) due_.push_back([this, name = moment.name] { happened.Fire(name); });
}

void Figure::Advance(float seconds) {
  // With nothing playing the loop is skipped, but the calls left by Stop or a missing animation
  // are still made below.
  float left = playing_.animation ? seconds * playing_.speed : 0;
  for (int turns = 0; left > 0 && turns < 100; ++turns) {  // a step may be longer than many rounds
    // The least duration keeps an animation of length 0 from taking no time at all. At 0.8 of 1, a
    // step of 0.5 leaves 0.3 for what follows.
    float duration = std::max(playing_.animation->duration, 1e-3f), from = playing_.time, to = from + left;
    PassMoments(from, std::min(to, duration));
    playing_.time = std::min(to, duration);
    if (to < duration) break;
    Ended(playing_);
    left = to - duration;
    // The queue goes before the loop, so a looped animation gives way at the end of its round.
    if (!queue_.empty()) {
      // What is left was measured at the old speed: 0.3 at speed 1 becomes 0.6 at speed 2.
      left *= queue_.front().speed / std::max(playing_.speed, 1e-6f);
      playing_ = std::move(queue_.front());
      queue_.erase(queue_.begin());
    } else if (playing_.loop) {
      playing_.time = 0;
    } else {
      // The finished animation stays current and holds its last pose; anything queued later takes
      // over in the next Advance.
      break;
    }
  }
  if (due_.empty()) return;
  Handle<Figure> self(this);
  // Calls that arise from these callbacks wait for the next Advance. A callback may destroy the
  // figure, so the handle is asked before each.
  for (auto& call : std::exchange(due_, {}))
    if (self) Guarded("animation", call);
}

// Looks -----------------------------------------------------------------------------------------

bool Figure::SetSkin(const std::string& name) {
  for (auto& wanted : {name, std::string("Default")})
    if (Data().Skin(wanted)) { skin = wanted; return true; }
  return false;
}
Color Figure::ColorOf(const std::string& part) const {
  auto* changed = playing_.animation ? &playing_.animation->colors : nullptr;
  auto colors = [](std::string_view name, const FigureData& of) {
    auto* worn = of.Skin(name);
    return worn ? &worn->colors : nullptr;
  };
  // The first list that names the part wins: the animation, the chosen skin, the figure's own
  // Default, then the person's.
  for (auto* worn :
       {changed, colors(skin.value, Data()), colors("Default", Data()), colors("Default", *FigureData::Person())})
    if (worn)
      for (auto& one : *worn) if (one.part == part) return one.color * tint;
  return tint;
}

// Animations lower the hip of whoever falls as suits a person; a stout or short-legged body would sink.
static void LieOnTheGround(std::vector<Figure::Limb>& limbs) {
  for (auto& [from, to, bone] : limbs) {
    if (bone->name != "trunk" || bone->length <= 0) continue;
    // Half the trunk's width, as far as it lies flat: 0 when upright. Lying flat with a width of
    // 0.6 it is 0.3, so a trunk at height 0.2 lifts the whole body by 0.1.
    float half = bone->width / 2 * std::abs(to.x - from.x) / bone->length;
    float sunk = half - std::min(from.y, to.y);
    if (sunk <= 0) return;
    for (auto& limb : limbs) limb.from.y += sunk, limb.to.y += sunk;
    return;
  }
}
std::vector<Figure::Limb> Figure::Pose() const {
  auto& bones = Data().bones;
  std::vector<Limb> limbs(bones.size());
  std::vector<float> angles(bones.size());
  for (std::size_t i = 0; i < bones.size(); ++i) {
    auto& bone = bones[i];
    float turn = 0;
    Vec2 moved;
    if (playing_.animation)
      for (auto& track : playing_.animation->tracks)
        if (track.bone == bone.name) {
          turn = At(track.turn, playing_.time).y;
          auto move = At(track.move, playing_.time);
          moved = {move.y, move.z};
        }
    Vec2 origin;
    float above = 0;
    // Only earlier bones are searched, which is why parents must come first; a bone whose parent
    // is not found starts at the object's origin.
    for (std::size_t p = 0; p < i; ++p)
      if (bones[p].name == bone.parent) { origin = limbs[p].to; above = angles[p]; }
    angles[i] = above + bone.angle + turn;
    // The joint turns with the parent, but the track's movement keeps to the object's own axes.
    Vec2 from = origin + Turned(bone.at, above) + moved;
    limbs[i] = {from, from + Turned({0, bone.length}, angles[i]), &bone};
  }
  LieOnTheGround(limbs);
  return limbs;
}
Vec3 Figure::Bone(std::string_view name) const {
  // The pose looks right, so x is mirrored for a figure that looks left.
  for (auto& limb : Pose())
    if (limb.bone->name == name) return node().ToWorld({left ? -limb.to.x : limb.to.x, limb.to.y, 0});
  return node().WorldPosition();
}

static const Registered<Figure> registered("Figure");

}  // namespace engine
