#pragma once
// Where sounds are heard. Until it is opened, everything plays in silence.
#include <vector>

#include "engine/event.hpp"

namespace engine {

class AudioSource;

namespace Audio {
bool Open();                                // the system's speakers; false when there are none
bool OpenRecorder(int rate);                // what would be heard is kept, for Record
std::vector<float> Record(double seconds);  // the next seconds of it: left, right, left, ...
void Close();
Event<bool>& ConfigurationChanged();  // the speakers went or came
}  // namespace Audio

// A stream of samples, such as a movie's sound track.
class AudioStream {
 public:
  explicit AudioStream(int rate) : rate_(rate) {}
  AudioStream(const AudioStream&) = delete;
  ~AudioStream();
  void Push(const std::vector<std::int16_t>& stereo);
  void SetGain(float gain);
  void Pause(bool paused);
  void Clear();

 private:
  void Unqueue();
  int rate_;
  unsigned voice_ = 0;
  int device_ = 0;  // of which the voice is
  std::vector<unsigned> buffers_;
  float gain_ = 1;
  bool paused_ = false;
};

// What a source asks of the output.
struct AudioOutput {
  static void Follow(AudioSource& source);
  static void Forget(AudioSource& source);
  static void Update();

  struct Voice;

 private:
  static void Sound(AudioSource& source, Voice& voice);
};

}  // namespace engine
