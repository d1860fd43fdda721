/*
 * Plays a movie on a RawImage and through an AudioStream, by a clock of its own. Open makes
 * reader, stream and sprite together and Close drops them together, so where there is a movie_ the
 * other two exist as well. Update moves time_ on, and Show brings picture and sound up to it.
 */
#include "engine/audio/movie.hpp"

#include "engine/audio/movie_file.hpp"
#include "engine/audio/output.hpp"

namespace engine {

namespace {
const Registered<MoviePlayer> registered("MoviePlayer");
}

MoviePlayer::MoviePlayer() = default;
MoviePlayer::~MoviePlayer() = default;

bool MoviePlayer::Open(MoviePlace from, const std::string& path, bool play) {
  Close();
  place = from;
  file = path;
  auto full = SafeJoin(folders[int(from)], path);
  if (!full) LogWarning("the movie {} lies outside its folder", path);
  movie_ = full ? MovieFile::Open(*full) : nullptr;
  if (!movie_) return false;
  sound_ = std::make_unique<AudioStream>(MovieFile::SoundRate);
  shown_ = SpriteOf(Ref<Picture>(new Picture(movie_->Width(), movie_->Height())), path);
  if (auto* image = OnScreen()) image->picture = shown_->picture;
  Show();
  if (play) Play();
  return true;
}
void MoviePlayer::Close() {
  if (auto* image = OnScreen()) image->picture = nullptr;
  playing_ = false;
  time_ = 0;
  movie_ = nullptr;
  sound_ = nullptr;
  shown_ = nullptr;
}

void MoviePlayer::Play() {
  if (!movie_ && !file->empty()) Open(place, file, false);
  if (!movie_ || playing_) return;
  // After the end time_ stays at the length, which is how a finished movie is told from a paused
  // one.
  if (time_ >= movie_->Length()) Seek(0);
  playing_ = true;
  sound_->Pause(false);
}
void MoviePlayer::Pause() {
  playing_ = false;
  if (sound_) sound_->Pause(true);
}
void MoviePlayer::Stop() {
  Pause();
  if (time_ > 0) Seek(0);
}
void MoviePlayer::Seek(double seconds) {
  if (!movie_) return;
  time_ = std::clamp(seconds, 0.0, movie_->Length());
  // Drops the sound queued from the old place, before Show pushes that of the new one.
  sound_->Clear();
  movie_->Seek(time_);
  Show();
}
double MoviePlayer::Length() const { return movie_ ? movie_->Length() : 0; }

// Fills the screen without being stretched: what is too much at two of its sides is cut off.
static void Cover(RawImage& image, const Picture& picture) {
  auto room = image.rect().Size();
  if (room.x <= 0 || room.y <= 0 || picture.width <= 0 || picture.height <= 0) return;
  // A 4:3 picture in a 16:9 room gives 1.33: the full width is shown and 0.75 of the height, from
  // 0.125 on. Below 1 the sides are cut instead.
  float wide = room.x / room.y * float(picture.height) / float(picture.width);  // the room, in pictures of its height
  image.uvRect = wide < 1 ? Rect{(1 - wide) / 2, 0, wide, 1} : Rect{0, (1 - 1 / wide) / 2, 1, 1 / wide};
}
void MoviePlayer::Show() {
  if (auto* image = OnScreen()) Cover(*image, *shown_->picture);
  std::vector<std::int16_t> sound;
  movie_->ReadTo(time_, *shown_->picture, sound);
  sound_->SetGain(mute ? 0 : Clamp01(volume));
  sound_->Push(sound);
}

void MoviePlayer::Update() {
  if (!playing_) return;
  time_ += Clock::RealDelta();
  Show();
  if (time_ < movie_->Length()) return;
  // A loop goes on playing and doesn't fire Finished.
  if (loop) return Seek(0);
  time_ = movie_->Length();
  playing_ = false;
  // Comes last, when the state is settled, so that a listener may call Play or Open.
  Finished.Fire();
}

}  // namespace engine
