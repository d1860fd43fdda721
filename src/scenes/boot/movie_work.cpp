/*
 * Wraps a movie player so that a movie that finishes by itself and one that is stopped both end in
 * EndMovie().
 */
#include "scenes/boot/movie_work.hpp"

void MovieWork::Start() {
  if (!mp) return;
  mp->Finished.Subscribe(this, [this] { EndMovie(); });
}
void MovieWork::PlayMovie() {
  isEnded_ = false;
  if (mp) mp->Play();
}
void MovieWork::StopAndEndMovie() {
  if (!IsPlaying()) return;
  mp->Stop();
  EndMovie();
}
void MovieWork::EndMovie() {
  // The flag is set before subjectEnd runs, so further calls do nothing until PlayMovie() clears
  // it.
  if (std::exchange(isEnded_, true)) return;
  if (subjectEnd) subjectEnd();
  node().SetActive(false);
}

static const Registered<MovieWork> registered("MovieWork");
