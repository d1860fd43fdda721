#pragma once
// Plays a clip. Time is that of the frame loop, so what plays and for how long is the same with
// speakers and without.
#include "engine/audio/clip.hpp"
#include "engine/audio/mixer.hpp"

namespace engine {

class AudioSource : public Component {
 public:
  ~AudioSource() override;

  Setting<Ref<AudioClip>> clip{this, "clip"};  // a change is heard from the next Play on
  Setting<float> volume{this, "volume", 1};    // 0 to 1
  Setting<bool> loop{this, "loop"};
  Setting<bool> mute{this, "mute"};
  Setting<bool> playOnAwake{this, "playOnAwake"};
  Ref<AudioMixerGroup> group;

  void Play();  // from the start; nothing without a clip or while hidden
  void Stop();
  void Pause();
  void UnPause();          // goes on where it was paused
  bool IsPlaying() const;  // not while paused
  double Time() const;     // seconds into the clip

 protected:
  void OnEnable() override {
    if (playOnAwake) Play();
  }
  void OnDisable() override { Stop(); }

 private:
  friend struct AudioOutput;
  Ref<AudioClip> playing_;
  double since_ = 0, offset_ = 0;
  bool paused_ = false;
  int changes_ = 0;  // starts and stops, for the output to follow
};

}  // namespace engine
