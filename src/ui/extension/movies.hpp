#pragma once
#include "core/option.hpp"
#include "engine/audio/movie.hpp"

namespace ExtendedHelper {

// Options keep volumes as percentages, templates as fractions: from 1 on it is a percentage.
inline void SetVolume(engine::MoviePlayer& movie, float volume) {
  movie.volume = volume >= 1 ? volume * 0.01f : volume;
}

// A saved movie, as loud as the player's options want it. False when it can't be played.
inline bool PlayMovie(engine::MoviePlayer& movie, const std::string& path) {
  auto sound = [](int index) { return Managers::Option().GetGamePlayOption(Defines::GamePlayOption::Sound, index); };
  SetVolume(movie, float(sound(2)));
  movie.mute = sound(0) == 0;
  return movie.Open(MoviePlace::Saved, path);
}

// Until it ends. True when it played out, false when somebody stopped it.
inline engine::Task<bool> PlaysOut(engine::Handle<engine::MoviePlayer> movie) {
  co_await engine::Until([movie] { return !movie || (!movie->IsPlaying() && movie->ActiveAndEnabled()); });
  co_return movie && movie->Time() >= movie->Length();
}

}  // namespace ExtendedHelper
