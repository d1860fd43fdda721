/*
 * Decodes a sound file that lies in memory into 16-bit samples, through libsndfile and callbacks
 * that read from a string.
 */
#include "engine/audio/clip.hpp"

#include <sndfile.h>

#include <cstring>

namespace engine {

namespace {
// 20 minutes at 48 kHz, 57,600,000 frames; a longer sound is refused before room is made for its
// samples.
constexpr sf_count_t MaxFrames = 48000 * 60 * 20;

struct Memory {
  const std::string& file;
  sf_count_t at = 0;
};
Memory& In(void* memory) { return *static_cast<Memory*>(memory); }

SF_VIRTUAL_IO FromMemory() {
  return {
      [](void* m) { return sf_count_t(In(m).file.size()); },
      [](sf_count_t offset, int from, void* m) {
        auto base = from == SEEK_SET ? 0 : from == SEEK_CUR ? In(m).at : sf_count_t(In(m).file.size());
        // Keeps the position inside the file: at 90 of 100 bytes, a step of 20 ends at 100. The
        // read below relies on it, as its remainder can't be negative then.
        return In(m).at = std::clamp<sf_count_t>(base + offset, 0, sf_count_t(In(m).file.size()));
      },
      [](void* to, sf_count_t count, void* m) {
        count = std::min(count, sf_count_t(In(m).file.size()) - In(m).at);
        std::memcpy(to, In(m).file.data() + In(m).at, std::size_t(count));
        In(m).at += count;
        return count;
      },
      [](const void*, sf_count_t, void*) { return sf_count_t(0); },
      [](void* m) { return In(m).at; },
  };
}
}  // namespace

Ref<AudioClip> AudioClip::Read(const AssetFile& file) {
  Memory memory{file.content};
  auto access = FromMemory();
  SF_INFO about{};
  std::unique_ptr<SNDFILE, decltype(&sf_close)> sound(sf_open_virtual(&access, SFM_READ, &about, &memory), sf_close);
  if (!sound || about.channels < 1 || about.channels > 2 || about.samplerate < 1 || about.frames > MaxFrames)
    throw std::runtime_error("is no sound that can be played");
  Ref<AudioClip> clip(new AudioClip);
  clip->name = file.name;
  clip->rate = about.samplerate;
  clip->channels = about.channels;
  clip->samples.resize(std::size_t(about.frames * about.channels));
  // Fewer frames may be decoded than the header states, so the samples are cut to what came.
  clip->samples.resize(std::size_t(sf_readf_short(sound.get(), clip->samples.data(), about.frames) * about.channels));
  return clip;
}

}  // namespace engine
