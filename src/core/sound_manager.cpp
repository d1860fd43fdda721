/*
 * Plays music on two channels, and effects and voices on fixed sets of sources. Init must run
 * first, since it makes the mixer, the sources and the fading of each frame. Play sorts clips by
 * kind: for music, Change notes the wish and Fade carries it out over the next frames, while
 * effects and voices start at once. Fades move the volume of a source and the options move the
 * mixer's, so neither overwrites the other.
 */
#include "core/sound_manager.hpp"

#include "core/option.hpp"
#include "core/resource_manager.hpp"
#include "engine/audio/output.hpp"

using Define::Sound;

namespace {
constexpr int Effects = 10, Voices = 4;

// Maps 0 to -80 dB, 50 to about -6 dB and 100 to 0 dB. The small addend keeps the logarithm away
// from zero.
float Decibels(float volume) { return 20 * std::log10(volume * 0.9999f / 100 + 0.0001f); }

AudioSource* StartOn(AudioSource& source, Ref<AudioClip> clip, bool loop) {
  source.clip = std::move(clip);
  source.loop = loop;
  source.Play();
  return &source;
}
AudioSource* Free(const std::vector<Handle<AudioSource>>& sources) {
  for (auto& source : sources) if (!source->IsPlaying()) return source.get();
  return nullptr;
}
// Takes the sources in turn, after the last the first again. The list must not be empty.
AudioSource* CutOff(const std::vector<Handle<AudioSource>>& sources, std::size_t& next) {
  auto* source = sources[next].get();
  next = (next + 1) % sources.size();
  return source;
}
}  // namespace

void SoundManager::Init() {
  mixer_ = Resources::Load<AudioMixer>("MasterAudioMixer");
  // An empty mixer stands in, because MakeSource and SetSound use it without a check.
  if (!mixer_) mixer_ = Ref<AudioMixer>(new AudioMixer);
  root_ = &Scene::Persistent().AddRoot("@Sound");
  main_.source = &MakeSource("Bgm", "Bgm");
  other_.source = &MakeSource("AnotherBgm", "AnotherBgm");
  for (int i = 0; i < Effects; ++i) effects_.push_back(&MakeSource("Effect" + std::to_string(i), "Effect"));
  for (int i = 0; i < Voices; ++i) voices_.push_back(&MakeSource("Voice" + std::to_string(i), "Voice"));
  uiVoice_ = &MakeSource("UIVoice", "Voice");

  EachFrame(main_.source.get(), [this] { Fade(main_); Fade(other_); });
  Audio::ConfigurationChanged().Subscribe(main_.source.get(), [this](bool) {
    // The place in this list is also the index of the stored option, so the order matters.
    static constexpr Sound kinds[] = {Sound::Master, Sound::Bgm, Sound::Effect, Sound::Voice};
    for (int i = 0; i < 4; ++i)
      SetSound(kinds[i], float(Managers::Option().GetGamePlayOption(Defines::GamePlayOption::Sound, i)));
  });
}
AudioSource& SoundManager::MakeSource(std::string name, const char* group) {
  auto& source = root_->AddChild(std::move(name)).Add<AudioSource>();
  source.group = mixer_->FindGroup(group);
  return source;
}

// `next` and `fadingOut` stay as they are, so Fade still brings the volume down and then starts a
// waiting clip.
void SoundManager::Clear() {
  for (auto* channel : {&main_, &other_}) {
    channel->source->Stop();
    channel->source->clip = nullptr;
  }
}

void SoundManager::SetSound(Sound kind, float volume) {
  switch (kind) {
    // The master knows only on and off: any volume but 0 gives 0 dB.
    case Sound::Master: mixer_->SetFloat("MasterVolume", volume == 0 ? -80 : 0); break;
    case Sound::Bgm:
    case Sound::AnotherBgm:
      for (auto* parameter : {"BgmVolume", "ScenarioBgmVolume"}) mixer_->SetFloat(parameter, Decibels(volume));
      break;
    case Sound::Effect: mixer_->SetFloat("EffectVolume", Decibels(volume)); break;
    case Sound::Voice: mixer_->SetFloat("VoiceVolume", Decibels(volume)); break;
    case Sound::Max: break;
  }
}

// Music ------------------------------------------------------------------------------------------

AudioSource* SoundManager::Play(Ref<AudioClip> clip, Sound kind, bool mustPlay, bool uiVoice) {
  if (!clip) return nullptr;
  switch (kind) {
    case Sound::Voice:
      if (!uiVoice) return PlayVoice(std::move(clip), mustPlay);
      // While a UI line is being spoken the new clip is dropped, and the caller gets the source of
      // the old line.
      return uiVoice_->IsPlaying() ? uiVoice_.get() : StartOn(*uiVoice_, std::move(clip), false);
    case Sound::AnotherBgm:
      SetFocusAnotherBgm(true);
      Change(other_, std::move(clip));
      return nullptr;
    case Sound::Bgm: {
      SetFocusAnotherBgm(false);
      // Must be read before Change, which resets `fadingOut` and may replace the clip. For music
      // that simply plays on, the caller gets none.
      bool same = main_.source->clip.value == clip && !main_.fadingOut;
      Change(main_, std::move(clip));
      return same ? nullptr : main_.source.get();
    }
    default: return PlayAudioClipEffectSound(std::move(clip));
  }
}

// The newest wish counts: it also ends a change to another clip that is under way.
void SoundManager::Change(Channel& channel, Ref<AudioClip> clip) {
  channel.fadingOut = false;
  channel.next = nullptr;
  // Wishing for the clip that is just fading out ends here: with the flag cleared, Fade raises it
  // again from its present volume, without a restart.
  if (channel.source->clip.value == clip) return;
  if (!channel.source->clip.value) {
    // Nothing has to fade out first, so the clip starts at once, unheard, and Fade raises it.
    channel.source->volume = 0;
    StartOn(*channel.source, std::move(clip), true);
    return;
  }
  channel.next = std::move(clip);
  channel.fadingOut = true;
}

// With frames of 0.25 seconds the volume goes 1, 0.75, 0.5, 0.25, 0. The waiting clip starts in
// that last call and climbs from the next frame on.
void SoundManager::Fade(Channel& channel) {  // a full fade takes a second
  bool down = channel.silent || channel.fadingOut;
  auto& source = *channel.source;
  source.volume = Clamp01(source.volume + (down ? -Clock::Delta() : Clock::Delta()));
  // A silent channel keeps its waiting clip even at volume 0; the change happens once the channel
  // is to be heard again.
  if (channel.silent || !channel.fadingOut || source.volume > 0) return;
  channel.fadingOut = false;
  StartOn(source, std::exchange(channel.next, {}), true);
}

// Sets both flags, so starting music through Play also undoes an earlier SetBgmMute on that
// channel.
void SoundManager::SetFocusAnotherBgm(bool other) {
  main_.silent = other;
  other_.silent = !other;
}

// Effects and voices -----------------------------------------------------------------------------

AudioSource* SoundManager::PlayAudioClipEffectSound(Ref<AudioClip> clip, bool loop) {
  if (!clip) return nullptr;
  auto* source = Free(effects_);
  return StartOn(source ? *source : *CutOff(effects_, nextEffect_), std::move(clip), loop);
}
AudioSource* SoundManager::PlayVoice(Ref<AudioClip> clip, bool mustPlay) {
  auto* source = Free(voices_);
  // The clip is dropped, and the source given back is speaking another line.
  if (!source && !mustPlay) return voices_[0].get();
  return StartOn(source ? *source : *CutOff(voices_, nextVoice_), std::move(clip), false);
}

// The strings are taken by value because the task lives on past the call while the clip loads.
Task<> SoundManager::PlayVoice(std::string folder, std::string file, std::string unit, bool mustPlay, bool uiVoice) {
  auto clip =
      co_await Managers::Resource().LoadAudioClipAsync("player/unit/" + unit + "/Voice/" + folder, file + ".wav");
  Play(clip, Sound::Voice, mustPlay, uiVoice);
}
// Goes to the four voices and cuts one off when all are busy.
void SoundManager::PlaySoundVoiceBasic(Define::GameVoiceType line, std::string unit) {
  Start(PlayVoice("Basic", std::string(EnumName(line)), std::move(unit), true, false));
}
// `mustPlay` also picks the source: with it the line goes to the four voices, without it to the
// single UI voice, which drops lines while it speaks.
void SoundManager::PlaySoundVoiceUI(Define::GameVoiceType line, std::string unit, bool mustPlay) {
  Start(PlayVoice("UI", std::string(EnumName(line)), std::move(unit), mustPlay, !mustPlay));
}
void SoundManager::PlaySoundVoiceEtc(std::string line, std::string unit, bool mustPlay) {
  Start(PlayVoice("Etc", std::move(line), std::move(unit), mustPlay, !mustPlay));
}

// The UI voice and both musics are left as they are.
void SoundManager::SetMainOtherBgmMute(bool mute) {
  for (auto* sources : {&voices_, &effects_})
    for (auto& source : *sources) source->mute = mute;
}
// Covers every source under the root, effects and voices too. Only those playing now are noted, so
// ResumeBgm doesn't wake the others.
void SoundManager::PauseBgm() {
  for (auto* source : root_->GetAllInChildren<AudioSource>())
    if (source->IsPlaying()) {
      source->Pause();
      paused_.push_back(source);
    }
}
// Empties the list as it goes, so a second call does nothing.
void SoundManager::ResumeBgm() { for (auto& source : std::exchange(paused_, {})) source->UnPause(); }
void SoundManager::StopEffect() { for (auto& source : effects_) source->Stop(); }
