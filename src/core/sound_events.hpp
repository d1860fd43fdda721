#pragma once
// Sounds that belong to moments rather than to screens: whoever fires one need not know its clip.
#include "core/serializable_dictionary.hpp"
#include "engine/audio/source.hpp"

class SoundEventDispatcher final : public Component {
 public:
  enum class ESOUND_TYPE {
    ENTRY_ZUB,
    ENTRY_ZUB2,
    EVENT_MARBLE_ADD_COMPLETE_CYCLE,
    EVENT_MARBLE_BACK_MOVE,
    EVENT_MARBLE_NEXT_MOVE,
    EVENT_MARBLE_ONE_MORE,
    EVENT_MARBLE_START_ROLL1,
    EVENT_MARBLE_START_ROLL2,
    EVENT_MARBLE_START_ROLL3,
    EVENT_MARBLE_RECOVERY
  };
  static inline Event<ESOUND_TYPE> SoundEvent;

  SerializableDictionary<ESOUND_TYPE, Ref<AudioClip>> dicSoundList{this, "dicSoundList"};

 private:
  void Start() override;
  Handle<AudioSource> playing_;
};
