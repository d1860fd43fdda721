/*
 * Reads timelines from JSON and plays them. Each clip names a kind, which is looked up among the
 * registered ones and makes an original behaviour from the clip's values. Play copies every
 * original into a running clip, and Evaluate moves the time on and takes each copy from Coming
 * through On to Over, with Start, Frame and End on the way. Clips may call back into the player in
 * the middle of this, so the state is always changed before the call, and a turn number tells an
 * old play from a new one.
 */
#include "engine/world/timeline.hpp"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/log.hpp"

namespace engine {

namespace {
// Head of a linked list through the kinds themselves. It is null before any constructor of a
// static object runs, so kinds in other source files can register in whatever order those are
// built.
const ClipKind* kinds;
}
// Puts the kind in front of the list, which does not own it: it has to outlive every search and
// every timeline that uses it. Register each kind once; twice in a row would make it its own next,
// and a search for an unknown name would never end.
void ClipKind::Register() { next = std::exchange(kinds, this); }
// Of two kinds with the same name the one registered last is found. Null when there is none.
const ClipKind* ClipKind::Find(std::string_view wanted) {
  for (auto* kind = kinds; kind; kind = kind->next) if (wanted == kind->name) return kind;
  return nullptr;
}

// Puts the clips of all tracks into one list in the order of the text; which track a clip came
// from is not kept. A wrong clip costs only itself and a warning with its place, counted from 0.
// Without tracks the timeline is empty with duration 0, and playing it stops at the first
// Evaluate.
Ref<Timeline> Timeline::Read(const Json& text, const std::string& file) {
  auto timeline = New<Timeline>();
  auto* tracks = JsonMember(text, "tracks");
  for (std::size_t t = 0; tracks && tracks->is_array() && t < tracks->size(); ++t) {
    auto* clips = JsonMember((*tracks)[t], "clips");
    for (std::size_t c = 0; clips && clips->is_array() && c < clips->size(); ++c) {
      auto& values = (*clips)[c];
      std::string kind;
      double start = 0, length = 0;
      // False both when the member is missing and when it can't be read as the type of value, so
      // each of the three is required.
      auto read = [&](const char* name, auto& value) {
        auto* found = JsonMember(values, name);
        return found && ReadValue(*found, value);
      };
      bool good = values.is_object() && read("kind", kind) && read("start", start) && read("length", length) &&
                  start >= 0 && length >= 0;
      auto* known = ClipKind::Find(kind);
      // The kind gets the whole object and can read members of its own from it. It may also refuse
      // by returning null, which counts as a wrong clip like the rest.
      std::shared_ptr<ClipBehaviour> original = good && known ? known->read(values) : nullptr;
      if (!original) {
        LogWarning("{}: clip {} of track {} is wrong: {}", file, c, t, values.dump());
        continue;
      }
      // Set before Play can make any copy of the original.
      original->length = length;
      timeline->clips.push_back({start, length, known, std::move(original)});
      // The latest end counts, not the sum: clips of 0 to 1 and 0.5 to 2.5 make 2.5.
      timeline->duration = std::max(timeline->duration, start + length);
    }
  }
  return timeline;
}

Ref<Timeline> Timeline::Read(const AssetFile& file) { return Read(ReadJson(file.content), file.name); }

// Playing ---------------------------------------------------------------------------------------

void TimelinePlayer::OnDestroy() { if (std::exchange(playing_, false)) EndClips(); }

// Empties running_ before the first call, so an End that comes back here finds nothing to end
// twice. Clips still Coming become Over without an End, as they never had a Start. Setting the
// state also reaches the list that Evaluate may be holding, since both share the same clips.
void TimelinePlayer::EndClips() {
  for (auto& clip : std::exchange(running_, {}))
    if (std::exchange(clip->state, Running::Over) == Running::On)
      Guarded("end of a clip", [&] { clip->behaviour->End(); });
}

// The old clips can be ended after the change of timeline, because they run on copies of their
// own.
void TimelinePlayer::Play(Ref<Timeline> other) {
  timeline = std::move(other);
  Play();
}
// Starts from the beginning, also when it is already playing: the old clips get their End, but
// stopped is not fired. Without a timeline it ends what ran and stays still.
void TimelinePlayer::Play() {
  EndClips();
  // Tells an Evaluate that is still going through the old clips to leave the rest alone.
  ++turn_;
  time_ = 0;
  paused_ = false;
  playing_ = bool(timeline.value);
  if (!playing_) return;
  // Every play gets fresh copies, so what a behaviour changes in itself is not carried into the
  // next play through the original.
  for (auto& clip : timeline.value->clips)
    running_.push_back(
        std::make_shared<Running>(Running{clip.start, clip.start + clip.length, clip.kind->copy(*clip.original)}));
}
// Clears playing_ first, so a clip that calls Stop from its End returns at once and stopped fires
// once. It fires last, when all clips have ended and a listener can begin another play.
void TimelinePlayer::Stop() {
  if (!std::exchange(playing_, false)) return;
  EndClips();
  stopped.Fire();
}

// Takes the clips through one step in four passes: end, start, frame, end. The first pass lets a
// clip finish before the one that follows it starts. With clips of 0 to 1 and 1 to 2 and a step
// from 0.9 to 1.1, the first gets End, then the second gets Start and Frame(0.1).
void TimelinePlayer::Evaluate(double seconds) {
  if (!Playing()) return;
  time_ += seconds;
  int turn = turn_;
  // Copies the pointers, not the clips: the loop stays valid and the clips stay alive when
  // running_ is emptied or refilled under it.
  auto clips = running_;  // a clip may stop the player or begin another timeline
  // Asks again before every single call whether this play still goes on, so once a clip has
  // stopped or replaced it, no later clip or pass is called.
  auto each = [&](auto&& wanted, auto&& call) {
    for (auto& clip : clips)
      if (turn == turn_ && playing_ && wanted(*clip)) Guarded("clip", [&] { call(*clip); });
  };
  // Marks the clip Over before calling End, so that a Stop from inside that End does not end it a
  // second time.
  auto end = [](Running& clip) { clip.state = Running::Over; clip.behaviour->End(); };
  auto over = [&](Running& clip) { return clip.state == Running::On && time_ >= clip.end; };
  each(over, end);
  each([&](Running& clip) { return clip.state == Running::Coming && time_ >= clip.start; },
       [](Running& clip) { clip.state = Running::On; clip.behaviour->Start(); });
  // Gives the share of the clip that has passed, from 0 to just below 1; at its end a clip gets
  // End, not Frame(1). As time goes forward, a clip of length 0 never passes this test, which also
  // keeps the division from being by zero.
  each([&](Running& clip) { return clip.state == Running::On && time_ < clip.end; },
       [&](Running& clip) { clip.behaviour->Frame(float((time_ - clip.start) / (clip.end - clip.start))); });
  // A clip from 0.50 to 0.51 met by a step from 0.49 to 0.52 gets Start above and End here, with
  // no Frame between.
  each(over, end);  // those shorter than a step
  // The turn is checked once more because a clip may have begun another timeline, and that one
  // must not be stopped by this step. By now the clips that reached their end have had their End,
  // so Stop mostly has only the event left to fire.
  if (turn == turn_ && playing_ && time_ >= timeline.value->duration) Stop();
}

static const Registered<TimelinePlayer> registered("TimelinePlayer");

}  // namespace engine
