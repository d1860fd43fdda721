/*
 * Plays real movie files from a temporary folder and checks their time, pictures, sound and end.
 * Each test has a fresh player and moves it on by frames of a fixed length, so the time it should
 * show is known. The handler on Finished counts the ends, which tells one end from none or two.
 */
#include "engine/audio/movie.hpp"

#include <gtest/gtest.h>

#include "engine/audio/output.hpp"
#include "engine/engine.hpp"

using namespace engine;

namespace {

class Movies : public testing::Test {  // two seconds long
 protected:
  Movies() {
    MoviePlayer::folders[1] = folder;
    fs::create_directories(folder);
    fs::copy_file("build/content/network/movie/summon/unit_Hero.mp4", folder / "splash.mp4");
    player.playOnAwake = false;
    player.Finished.Subscribe(&player, [this] { ++finished; });
  }
  ~Movies() {
    // The player goes before its folder, and before the counter that its handler changes.
    player.node().DestroyNow();
    fs::remove_all(folder);
  }

  fs::path folder = fs::temp_directory_path() / Random::NewGuid();
  MoviePlayer& player = Scene::Active().AddRoot("movie").Add<MoviePlayer>();
  int finished = 0;
};

}  // namespace

TEST_F(Movies, KeepTimeAndEndOnce) {
  ASSERT_TRUE(player.Open(MoviePlace::Saved, "splash.mp4"));
  EXPECT_NEAR(player.Length(), 2, 0.1);
  Loop::Frames(10, 0.1);
  EXPECT_TRUE(player.IsPlaying());
  EXPECT_NEAR(player.Time(), 1, 0.05);
  player.Pause();
  // Three seconds, longer than the whole movie: a pause that let time run on would end it.
  Loop::Frames(30, 0.1);
  EXPECT_EQ(finished, 0);
  player.Play();
  // About one second is left; the other two check that the end is told only once.
  Loop::Frames(30, 0.1);
  EXPECT_EQ(finished, 1);
  EXPECT_FALSE(player.IsPlaying());
  player.Play();  // from the beginning
  Loop::Frame(0.1);
  EXPECT_NEAR(player.Time(), 0.1, 0.05);
}

TEST_F(Movies, ShowTheirPicturesWhereverTheyAre) {
  auto& screen = player.node().Add<RawImage>();
  player.Open(MoviePlace::Saved, "splash.mp4", false);
  EXPECT_EQ(screen.picture, player.Shown()->picture);
  auto light = [&](int x) {  // a light passes from left to right
    auto& picture = *player.Shown()->picture;
    return int(picture.Pixels()[std::size_t(100 * picture.width + x) * 4]);
  };
  player.Seek(0.6);
  int left = light(220), right = light(940);
  player.Seek(1.6);
  // At 0.6 seconds the light is near column 220, at 1.6 near column 940.
  EXPECT_GT(light(940), right + 20);
  EXPECT_LT(light(220), left - 20);
  player.Seek(0.6);
  EXPECT_NEAR(light(220), left, 6);
}

TEST_F(Movies, AreHeard) {
  ASSERT_TRUE(Audio::OpenRecorder(48000));
  auto loudness = [&](double seconds) {
    float sum = 0;
    for (int i = 0; i < int(seconds * 10); ++i) {
      Loop::Frame(0.1);
      for (float sample : Audio::Record(0.1)) sum += sample * sample;
    }
    return sum;
  };
  player.Open(MoviePlace::Saved, "splash.mp4");
  EXPECT_GT(loudness(0.5), 10);
  player.mute = true;
  // Throws away one frame, which may still hold sound from before the mute.
  loudness(0.1);
  // Squares cannot cancel each other out, so zero means real silence.
  EXPECT_EQ(loudness(0.5), 0);
  Audio::Close();
}

TEST_F(Movies, EndWhereTheirFileBreaksOff) {
  auto whole = *ReadFile("build/content/network/movie/skill/111_5.mkv");
  WriteFile(folder / "half.mkv", whole.substr(0, whole.size() / 4));
  ASSERT_TRUE(player.Open(MoviePlace::Saved, "half.mkv"));
  while (finished == 0 && player.Time() < 5) Loop::Frame(0.05);
  // A file that breaks off still ends its movie, and does so once. Without that the loop above
  // would stop at five seconds.
  EXPECT_EQ(finished, 1);
  EXPECT_GT(player.Time(), 0.3);
  EXPECT_LT(player.Time(), 1.7);
}

TEST_F(Movies, MissingAndBrokenFilesNeverEnd) {
  auto whole = *ReadFile(folder / "splash.mp4");
  WriteFile(folder / "half.mp4", whole.substr(0, whole.size() / 2));
  // Unlike the cut mkv, this half of an mp4 cannot be opened at all. The last path leads out of
  // the folder.
  for (auto* file : {"none.mp4", "half.mp4", "../splash.mp4"})
    EXPECT_FALSE(player.Open(MoviePlace::Saved, file)) << file;
  player.Play();
  Loop::Frames(30, 0.1);
  EXPECT_EQ(finished, 0);
  EXPECT_FALSE(player.IsPlaying());
}
