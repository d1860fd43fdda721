#pragma once
// Reads a movie: its pictures in their time, and its sound.
#include <memory>
#include <vector>

#include "engine/assets/sprite.hpp"
#include "engine/files.hpp"

namespace engine {

class MovieFile {
 public:
  static std::unique_ptr<MovieFile> Open(
      const fs::path& file);  // none when it can't be played; the log tells why
  ~MovieFile();

  static constexpr int SoundRate = 48000;  // stereo
  int Width() const;
  int Height() const;
  double Length() const;  // seconds; of a file that breaks off, up to there once it is known

  // Reads on to a moment and a little beyond. Paints the last picture that is due; false when that is
  // the one of the last call. Sound is added to what is there.
  bool ReadTo(double time, Picture& picture, std::vector<std::int16_t>& sound);
  void Seek(double time);

 private:
  struct Reader;
  explicit MovieFile(std::unique_ptr<Reader> reader);
  std::unique_ptr<Reader> reader_;
};

}  // namespace engine
