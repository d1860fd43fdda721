#pragma once
// All sound of the client: the scene's music, the music of popups, effects, and voices.
//
// One of the two musics is heard at a time; the other plays on in silence. Ten effects and four voice
// lines overlap; the next effect cuts one off, the next voice is dropped unless it must be heard.
#include "core/managers.hpp"
#include "engine/audio/source.hpp"

class SoundManager {
 public:
  void Init();
  void Clear();  // the musics end; a change of music under way still happens

  void SetSound(Define::Sound kind, float volume);           // 0 to 100, as the options store it

  // Gives the source that plays, or none. Music fades in, after the music before it has faded out.
  AudioSource* Play(Ref<AudioClip> clip, Define::Sound kind, bool mustPlay = false, bool uiVoice = false);
  AudioSource* PlayAudioClipEffectSound(Ref<AudioClip> clip, bool loop = false);

  // Lines of a unit, by the folder that is named after it
  void PlaySoundVoiceBasic(Define::GameVoiceType line, std::string unit);
  void PlaySoundVoiceUI(Define::GameVoiceType line, std::string unit, bool mustPlay = false);
  void PlaySoundVoiceEtc(std::string line, std::string unit, bool mustPlay = false);
  bool CheckPlayUiVoiceSount() const { return !uiVoice_->IsPlaying(); }  // the next one would be heard

  Ref<AudioClip> GetClip() const { return main_.source->clip; }          // the scene's music
  void SetFocusAnotherBgm(bool other);                       // the music of a popup is heard, and not the scene's
  void SetMainOtherBgmMute(bool mute);                       // voices and effects
  void SetBgmMute(Define::Sound kind) { Music(kind).silent = true; }
  void SetBgmMuteOff(Define::Sound kind) { Music(kind).silent = false; }
  bool IsBgmMuted(Define::Sound kind) { return Music(kind).silent; }
  void PauseBgm();
  void ResumeBgm();
  void StopEffect();

 private:
  struct Channel {
    Handle<AudioSource> source;
    Ref<AudioClip> next;                                     // plays once the present one has faded out
    bool fadingOut = false, silent = false;
  };
  Channel& Music(Define::Sound kind) { return kind == Define::Sound::AnotherBgm ? other_ : main_; }
  void Change(Channel& channel, Ref<AudioClip> clip);
  static void Fade(Channel& channel);
  AudioSource* PlayVoice(Ref<AudioClip> clip, bool mustPlay);
  Task<> PlayVoice(std::string folder, std::string file, std::string unit, bool mustPlay, bool uiVoice);
  AudioSource& MakeSource(std::string name, const char* group);

  Ref<AudioMixer> mixer_;
  Handle<Node> root_;
  Channel main_, other_;
  std::vector<Handle<AudioSource>> effects_, voices_, paused_;
  Handle<AudioSource> uiVoice_;
  std::size_t nextEffect_ = 0, nextVoice_ = 0;               // cut off next when all are busy
};

namespace Managers {
inline SoundManager& Sound() { return Get<SoundManager>(); }
}

// As long as it lives no music is heard; afterwards what was heard before is heard again.
class MutedMusic {
 public:
  MutedMusic() {
    for (auto& [music, muted] : before_) {
      muted = Managers::Sound().IsBgmMuted(music);
      Managers::Sound().SetBgmMute(music);
    }
  }
  MutedMusic(const MutedMusic&) = delete;
  ~MutedMusic() {
    if (!Managers::Has<SoundManager>()) return;
    for (auto& [music, muted] : before_) if (!muted) Managers::Sound().SetBgmMuteOff(music);
  }

 private:
  std::pair<Define::Sound, bool> before_[2]{{Define::Sound::Bgm, false}, {Define::Sound::AnotherBgm, false}};
};
