#pragma once
// A movie over the battle, which always ends: by itself, on request, or after nine seconds.
#include "battle/types.hpp"
#include "engine/audio/movie.hpp"

class SkillMovie final : public Component {
 public:
  Link<MoviePlayer> currentMediaPlayer{this, "currentMediaPlayer"};
  Link<Node> videoParent{this, "videoParent"};
  Setting<float> forceQuitDelay{this, "forceQuitDelay", 9};
  std::function<void()> subjectEnd;

  void PlayVideo(const std::string& path);
  void StopAndEndMovie();
  void EndMovie();
  bool IsPlaying() const;
  void ActiveFalse();
  void PlayMovie();

 private:
  void Start() override;
  void Update() override;
  float restTime = 0;
  bool isPlaying = false, isPause = false;
};
