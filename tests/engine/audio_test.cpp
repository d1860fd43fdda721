/*
 * Checks that sources keep time with no output open, and that the sound reaching a recorder is as
 * loud as the source, its group and the group's parent allow. Loudness is compared with a
 * full-volume measurement taken first, so the tests don't depend on absolute levels.
 */
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "engine/audio/output.hpp"
#include "engine/audio/source.hpp"
#include "engine/engine.hpp"

using namespace engine;

namespace {

constexpr int Rate = 8000;

// The sign changes every 8 samples, so a period is 16 samples, or 500 Hz at this rate. The size of
// the samples is constant, which makes any stretch equally loud.
Ref<AudioClip> Clip(double seconds) {  // one loud steady tone
  Ref<AudioClip> clip(new AudioClip);
  clip->rate = Rate;
  clip->channels = 1;
  for (int i = 0; i < int(seconds * Rate); ++i) clip->samples.push_back(std::int16_t(i / 8 % 2 ? 16000 : -16000));
  return clip;
}
AudioSource& Source(Ref<AudioClip> clip) {
  auto& source = Scene::Active().AddRoot("source").Add<AudioSource>();
  source.clip = std::move(clip);
  return source;
}
// The root of the mean square, which grows in step with the volume: half the volume gives half the
// value.
float Loudness(double seconds) {
  float sum = 0;
  auto samples = Audio::Record(seconds);
  for (float sample : samples) sum += sample * sample;
  return std::sqrt(sum / float(samples.size()));
}

}  // namespace

TEST(Audio, KeepsTimeWithoutSpeakers) {
  auto& source = Source(Clip(0.5));
  source.Play();
  Loop::Frames(4, 0.1);
  EXPECT_TRUE(source.IsPlaying());
  source.Pause();
  EXPECT_FALSE(source.IsPlaying());
  Loop::Frames(10, 0.1);
  // 0.4 of the 0.5 seconds had played before the pause, and a second of paused frames adds
  // nothing. One more frame then reaches the end.
  EXPECT_NEAR(source.Time(), 0.4, 1e-6);
  source.UnPause();
  EXPECT_TRUE(source.IsPlaying());
  Loop::Frame(0.1);
  EXPECT_FALSE(source.IsPlaying());

  source.loop = true;
  source.Play();
  Loop::Frames(7, 0.1);
  EXPECT_TRUE(source.IsPlaying());
  // 0.7 seconds into a clip of 0.5 is 0.2 into its second round.
  EXPECT_NEAR(source.Time(), 0.2, 1e-6);
  source.node().SetActive(false);
  EXPECT_FALSE(source.IsPlaying());
  source.Play();
  EXPECT_FALSE(source.IsPlaying());  // hidden ones don't
}

TEST(Audio, IsHeardAsLoudAsItsGroupsAllow) {
  auto file = fs::temp_directory_path() / Random::NewGuid();
  WriteBundle(
      file, "sound",
      {{"mixer",
        R"({"groups": [{"name": "Master", "volume": "MasterVolume"}, {"name": "Bgm", "volume": "BgmVolume", "parent": "Master"}]})"},
       {"broken.wav", "RIFF and nothing more"}});
  auto bundle = Bundle::Open(file);
  // The open bundle goes on loading without its file's name on disk.
  fs::remove(file);
  EXPECT_FALSE(bundle->Load<AudioClip>("broken.wav"));
  auto mixer = bundle->Load<AudioMixer>("mixer");
  ASSERT_TRUE(mixer);
  ASSERT_TRUE(Audio::OpenRecorder(Rate));
  auto& source = Source(Clip(100));
  source.group = mixer->FindGroup("Bgm");
  source.Play();
  // The frame passes changed settings on, and the first tenth of a second is thrown away so that
  // only sound after the change is measured.
  auto heard = [] {
    Loop::Frame(0.1);
    Loudness(0.1);
    return Loudness(0.1);
  };
  float full = heard();
  EXPECT_GT(full, 0.1f);
  source.volume = 0.5f;
  EXPECT_NEAR(heard() / full, 0.5, 0.02);
  source.volume = 1;
  EXPECT_TRUE(mixer->SetFloat("BgmVolume", -12.04f));
  // -12.04 dB is a factor of 10^(-12.04 / 20), about 0.25.
  EXPECT_NEAR(heard() / full, 0.25, 0.02);
  mixer->SetFloat("MasterVolume", -80);
  // -80 dB on the parent silences the group below it entirely, where the formula alone would leave
  // 0.0001.
  EXPECT_EQ(heard(), 0);
  mixer->SetFloat("MasterVolume", 0);
  source.mute = true;
  EXPECT_EQ(heard(), 0);
  source.mute = false;
  EXPECT_GT(heard(), 0);
  ASSERT_TRUE(Audio::OpenRecorder(Rate));  // other speakers: it goes on where it was
  EXPECT_GT(heard(), 0);
  source.Stop();
  EXPECT_EQ(heard(), 0);
  // A parameter that no group names is refused.
  EXPECT_FALSE(mixer->SetFloat("OtherVolume", 0));
  Audio::Close();
}
