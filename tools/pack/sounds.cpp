// Sounds as small tunes:
//
//   {"tune": "C5 E5 G5:2 - C5+E5", "beat": 0.15, "voice": "bell"}
//
// A note is a letter with an octave, ":2" makes it two beats long, "+" joins notes, "-" is a rest.
#include <nlohmann/json.hpp>
#include <numbers>
#include <sstream>

#include "world.hpp"

namespace {

// Turns a recipe into the bytes of a WAV file. MakeSound reads the tune word by word, adds up what
// Sample gives for each note of a word, and writes the sum as 16 bit mono behind a header. Words
// follow each other without overlap, so a note ends within its own length. Wrong values and
// unknown notes throw.
constexpr int Rate = 22050;

struct Tune {
  std::string tune, voice = "bell";  // bell, pad, buzz, drum
  float beat = 0.15f, volume = 0.5f;
  template <class V>
  void Fields(V& v) {
    v("tune", tune);
    v("voice", voice);
    v("beat", beat);
    v("volume", volume);
  }
};

double Frequency(const std::string& note) {
  // The position of a letter is its number of half tones above C; the blanks are the black keys.
  // A4 gives 440, and C5 is 9 half tones lower but an octave up, about 523.
  static const std::string Letters = "C D EF G A B";
  auto half = Letters.find(note[0]);
  if (half == Letters.npos || note.size() < 2) throw std::runtime_error("there is no note " + note);
  bool sharp = note[1] == '#';
  return 440 * std::pow(2, (double(half) + sharp - 9) / 12 + (note.back() - '0') - 4);
}

double Sample(const std::string& voice, double frequency, double time, double length, std::uint32_t& noise) {
  double turn = frequency * time * 2 * std::numbers::pi, left = length - time;
  if (voice == "pad")
    return (std::sin(turn) + 0.4 * std::sin(turn * 2.003)) * std::min({1.0, time * 6, left * 6}) * 0.6;
  if (voice == "buzz") return (std::fmod(frequency * time, 1) - 0.5) * std::min({1.0, time * 80, left * 20});
  if (voice == "drum") {
    // Wraps around on purpose; the upper 16 bits become a value from -1 to just below 1.
    noise = noise * 1664525 + 1013904223;
    return (0.7 * std::sin(turn * std::exp(-time * 9)) + 0.3 * (double(noise >> 16) / 32768 - 1)) *
           std::exp(-time * 14);
  }
  // Any other voice name sounds like this, too.
  return (std::sin(turn) + 0.5 * std::sin(turn * 2) * std::exp(-time * 6)) * std::exp(-time * 5) *
         std::min(1.0, left * 50);
}

// Lowest byte first, as WAV wants it.
void Append(std::string& file, std::uint32_t value, int bytes) {
  while (bytes--) file += char(value), value >>= 8;
}

}  // namespace

std::string MakeSound(const Json& recipe) {
  Tune tune;
  if (!ReadValue(recipe, tune)) throw std::runtime_error("a sound has wrong values: " + recipe.dump());
  std::vector<double> samples;
  std::istringstream words(tune.tune);
  for (std::string word; words >> word;) {
    double length = tune.beat;
    if (auto colon = word.find(':'); colon != word.npos)
      length *= std::stod(word.substr(colon + 1)), word.resize(colon);
    std::size_t begin = samples.size();
    // The new samples are zero, which is all a rest needs. Two beats of 0.15 are 6615 samples.
    samples.resize(begin + std::size_t(length * Rate));
    std::istringstream chord(word == "-" ? "" : word);
    std::uint32_t noise = 1;
    for (std::string note; std::getline(chord, note, '+');)
      for (std::size_t i = begin; i < samples.size(); ++i)
        samples[i] += Sample(tune.voice, Frequency(note), double(i - begin) / Rate, length, noise);
  }
  std::string file = "RIFF";
  auto bytes = std::uint32_t(samples.size() * 2);
  Append(file, 36 + bytes, 4);
  file += "WAVEfmt ";
  for (auto [value, size] : {std::pair(16, 4), {1, 2}, {1, 2}, {Rate, 4}, {Rate * 2, 4}, {2, 2}, {16, 2}})
    Append(file, std::uint32_t(value), size);
  file += "data";
  Append(file, bytes, 4);
  // Notes of a chord are added without being scaled down, so the sum is cut to the range before it
  // becomes a number of 16 bits.
  for (double sample : samples)
    Append(file, std::uint32_t(std::int32_t(std::clamp(sample * tune.volume, -1.0, 1.0) * 32767)), 2);
  return file;
}
