#pragma once
// Plays the movie beside it, and says when it has ended.
#include "engine/audio/movie.hpp"
#include "engine/ui/widgets.hpp"

class MovieWork final : public Component {
 public:
  Link<MoviePlayer> mp{this, "mp"};
  std::function<void()> subjectEnd;

  void PlayMovie();
  void StopAndEndMovie();       // nothing when it doesn't play
  void EndMovie();              // reports the end, once for each time it was played
  bool IsPlaying() const { return mp && mp->IsPlaying(); }

 private:
  void Start() override;
  bool isEnded_ = false;
};
