#pragma once
#include "engine/audio/movie.hpp"

namespace ExtendedHelper {

// Options keep volumes as percentages, templates as fractions: from 1 on it is a percentage.
inline void SetVolume(engine::MoviePlayer& movie, float volume) {
  movie.volume = volume >= 1 ? volume * 0.01f : volume;
}

}  // namespace ExtendedHelper
