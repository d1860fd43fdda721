/*
 * Plays the clip that belongs to a fired event. An event without a clip returns early and leaves
 * the last sound playing.
 */
#include "core/sound_events.hpp"

#include "core/sound_manager.hpp"

void SoundEventDispatcher::Start() {
  SoundEvent.Subscribe(this, [this](ESOUND_TYPE event) {
    auto clip = dicSoundList[event];
    if (!clip) return;
    if (playing_) playing_->Stop();  // the last one of this component
    playing_ = Managers::Sound().PlayAudioClipEffectSound(clip);
  });
}

static const Registered<SoundEventDispatcher> registered("SoundEventDispatcher");
