#pragma once
// A sound in memory.
#include <memory>
#include <vector>

#include "engine/assets/bundle.hpp"

namespace engine {

struct AudioClip : Shared {
  static Ref<AudioClip> Read(const AssetFile& file);  // WAV, OGG or FLAC, mono or stereo

  std::string name;
  int rate = 0, channels = 0;
  std::vector<std::int16_t> samples;
  double Length() const { return rate ? double(samples.size()) / channels / rate : 0; }
  mutable std::shared_ptr<void> buffer;  // what the output keeps for it
};

}  // namespace engine
