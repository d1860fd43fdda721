#pragma once
// Plays a movie file. Time is real time, of the frame loop: a movie ends at the same moment whether
// anybody sees and hears it or not.
#include "engine/assets/sprite.hpp"
#include "engine/event.hpp"
#include "engine/fields.hpp"
#include "engine/files.hpp"
#include "engine/ui/graphic.hpp"

namespace engine {

class AudioStream;
class MovieFile;

enum class MoviePlace { Package, Saved };  // where a path begins

class MoviePlayer : public Component {
 public:
  MoviePlayer();
  ~MoviePlayer() override;
  static inline fs::path folders[2] = {"movie", "movie"};  // of the places

  Setting<MoviePlace> place{this, "place"};
  Setting<std::string> file{this, "file"};  // opened on the first Play
  Setting<bool> playOnAwake{this, "playOnAwake", true};
  Setting<bool> loop{this, "loop"};
  Setting<float> volume{this, "volume", 1};  // 0 to 1
  Setting<bool> mute{this, "mute"};
  Link<RawImage> screen{this, "screen"};  // shows it; without one, that of its own object
  Event<> Finished;                       // played to its end; a file that can't be opened never is

  bool Open(MoviePlace from, const std::string& path, bool play = true);
  void Close();
  void Play();  // goes on, or starts again after the end
  void Pause();
  void Stop();  // back to the beginning
  void Seek(double seconds);
  bool IsPlaying() const { return playing_; }
  double Time() const { return time_; }
  double Length() const;  // 0 without a movie
  Ref<Sprite> Shown() const {
    return shown_;
  }  // the picture of the moment, the same sprite all through a movie

 protected:
  void OnEnable() override {
    if (playOnAwake && !file->empty()) Play();
  }
  void OnDisable() override { Pause(); }
  void Update() override;

 private:
  void Show();
  RawImage* OnScreen() const { return screen ? screen.get() : node().Get<RawImage>(); }

  std::unique_ptr<MovieFile> movie_;
  std::unique_ptr<AudioStream> sound_;
  Ref<Sprite> shown_;
  double time_ = 0;
  bool playing_ = false;
};

}  // namespace engine
