/*
 * Keeps what a source plays as a few numbers: the position is worked out from the clock whenever
 * it is asked for. Play hands the source to the output, and the other calls count up changes_ when
 * they alter something.
 */
#include "engine/audio/source.hpp"

#include "engine/audio/output.hpp"
#include "engine/time.hpp"

namespace engine {

namespace {
const Registered<AudioSource> registered("AudioSource");
}

AudioSource::~AudioSource() { AudioOutput::Forget(*this); }

void AudioSource::Play() {
  Stop();
  if (!clip.value || !ActiveAndEnabled()) return;
  playing_ = clip.value;
  since_ = Clock::Real();
  offset_ = 0;
  AudioOutput::Follow(*this);
}
void AudioSource::Stop() {
  if (playing_) ++changes_;
  playing_ = nullptr;
  paused_ = false;
}
void AudioSource::Pause() {
  if (!IsPlaying()) return;
  // Read before paused_ is set, because from then on Time() answers with offset_ itself.
  offset_ = Time();
  paused_ = true;
  ++changes_;
}
void AudioSource::UnPause() {
  if (!paused_) return;
  since_ = Clock::Real();
  paused_ = false;
  ++changes_;
}
double AudioSource::Time() const {
  if (!playing_) return 0;
  double time = paused_ ? offset_ : offset_ + Clock::Real() - since_, length = playing_->Length();
  return loop && length > 0 ? std::fmod(time, length) : std::min(time, length);
}
// Time() stops at the clip's length unless looping, so getting there ends play though playing_
// stays set.
bool AudioSource::IsPlaying() const { return playing_ && !paused_ && (loop || Time() < playing_->Length() - 1e-9); }

}  // namespace engine
