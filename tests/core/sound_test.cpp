/*
 * Checks who wins when sounds compete in SoundManager: music fades over, effects take turns on a
 * fixed number of sources, and voices are turned away when all are busy. Time moves only through
 * Pass, so a fade can be looked at midway.
 */
#include <gtest/gtest.h>

#include "core/sound_manager.hpp"

namespace {
Ref<AudioClip> Clip(double seconds) {
  Ref<AudioClip> clip(new AudioClip);
  clip->rate = 1000;
  clip->channels = 1;
  clip->samples.resize(std::size_t(seconds * 1000));
  return clip;
}
// Has to exist before Init and is declared ahead of the manager, so the file is removed after the
// manager has gone.
struct Builtin {
  fs::path file = fs::temp_directory_path() / Random::NewGuid();
  Builtin() { WriteBundle(file, "builtin", {{"none.txt", ""}}); Resources::Open(file); }
  ~Builtin() { fs::remove(file); }
};
// The added 0.5 rounds to the nearest whole frame; without it a quotient just under 30 would lose
// one.
void Pass(double seconds) { Loop::Frames(int(seconds / 0.05 + 0.5), 0.05); }
}  // namespace

TEST(Sound, MusicFadesOverAndTheNewestWishCounts) {
  Builtin builtin;
  SoundManager sound;
  sound.Init();
  auto first = Clip(100), second = Clip(100);
  auto* source = sound.Play(first, Define::Sound::Bgm);
  Pass(0.5);
  EXPECT_NEAR(source->volume, 0.5f, 0.06);
  Pass(1);
  // Asking for the music that already plays starts nothing and gives no source.
  EXPECT_EQ(sound.Play(first, Define::Sound::Bgm), nullptr);
  sound.Play(second, Define::Sound::Bgm);
  Pass(0.5);
  EXPECT_EQ(sound.GetClip(), first);
  sound.Play(first, Define::Sound::Bgm);  // back again before it was gone
  Pass(2);
  EXPECT_EQ(sound.GetClip(), first);
  EXPECT_EQ(source->volume, 1);
  sound.Play(second, Define::Sound::AnotherBgm);  // a popup's music silences the scene's
  Pass(1.5);
  EXPECT_EQ(source->volume, 0);
  // Silenced music runs on at volume 0, so it only has to fade in again below.
  EXPECT_TRUE(source->IsPlaying());
  sound.SetFocusAnotherBgm(false);
  Pass(1.5);
  EXPECT_EQ(source->volume, 1);
}

TEST(Sound, TheEleventhEffectCutsOffTheFirstAndAFifthVoiceIsDropped) {
  Builtin builtin;
  SoundManager sound;
  sound.Init();
  std::vector<AudioSource*> sources;
  for (int i = 0; i < 12; ++i) sources.push_back(sound.Play(Clip(5), Define::Sound::Effect));
  // There are ten sources, so the eleventh effect gets the first one's.
  EXPECT_EQ(sources[10], sources[0]);
  EXPECT_EQ(sources[11], sources[1]);
  auto line = Clip(5), late = Clip(5);
  auto* voice = sound.Play(line, Define::Sound::Voice);
  for (int i = 0; i < 3; ++i) sound.Play(Clip(5), Define::Sound::Voice);
  sound.Play(late, Define::Sound::Voice);
  EXPECT_EQ(voice->clip.value, line);
  // With the last argument set, a new voice takes the oldest one's source instead of being
  // dropped.
  sound.Play(late, Define::Sound::Voice, true);
  EXPECT_EQ(voice->clip.value, late);
}
