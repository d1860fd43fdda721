/*
 * Shows one movie at a time and tells subjectEnd when it is over. PlayVideo starts a countdown
 * with the movie; the player's Finished, the countdown in Update and StopAndEndMovie all lead to
 * EndMovie, which acts on the first of them only.
 */
#include "battle/presentation/skill_movie.hpp"

#include "core/option.hpp"
#include "engine/ui/rect_transform.hpp"
#include "ui/extension/movies.hpp"

void SkillMovie::Start() {
  if (currentMediaPlayer) {
    currentMediaPlayer->Finished.Subscribe(this, [this] { EndMovie(); });
    currentMediaPlayer->Stop();
  }
  if (auto* rect = node().rect()) rect->Stretch();
}

void SkillMovie::PlayVideo(const std::string& path) {
  if (isPlaying) return;
  if (videoParent) videoParent->SetActive(true);
  isPlaying = true;
  isPause = false;
  restTime = forceQuitDelay;
  // The countdown is already set, so even without a player the end is told after forceQuitDelay.
  if (!currentMediaPlayer) return;
  auto volume = [](Defines::Sound kind) {
    return Managers::Option().GetGamePlayOption(Defines::GamePlayOption::Sound, int(kind));
  };
  ExtendedHelper::SetVolume(*currentMediaPlayer, float(volume(Defines::Sound::Effect)));
  currentMediaPlayer->mute = volume(Defines::Sound::TotalSound) == 0;
  currentMediaPlayer->Open(MoviePlace::Saved, path);
}

void SkillMovie::Update() {
  if (restTime == 0) return;
  // Time under a popup that stops the game doesn't count; the first update after it resumes the
  // movie.
  if (Managers::Popup().IsShowPopup() && Managers::Popup().IsGameStopPopup()) {
    if (currentMediaPlayer) currentMediaPlayer->Pause();
    isPause = true;
    return;
  }
  if (std::exchange(isPause, false)) PlayMovie();
  restTime = std::max(0.f, restTime - Clock::Delta());
  if (restTime == 0) EndMovie();
}

void SkillMovie::EndMovie() {
  // The flag falls before subjectEnd is called, so a nested or later call returns here and the end
  // isn't told twice.
  if (!std::exchange(isPlaying, false)) return;
  restTime = 0;
  if (subjectEnd) subjectEnd();
  ActiveFalse();
}
void SkillMovie::StopAndEndMovie() {
  if (!IsPlaying()) return;
  currentMediaPlayer->Stop();
  EndMovie();
}

bool SkillMovie::IsPlaying() const { return currentMediaPlayer && currentMediaPlayer->IsPlaying(); }
void SkillMovie::ActiveFalse() { if (videoParent) videoParent->SetActive(false); }
void SkillMovie::PlayMovie() {
  if (currentMediaPlayer) currentMediaPlayer->Play();
  else LogError("mp missing");
}

static const Registered<SkillMovie> registered("SkillMovie");
