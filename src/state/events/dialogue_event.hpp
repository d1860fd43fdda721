#pragma once
// The event in which a companion talks to the player.
#include "client.hpp"

namespace DataManager {

inline const auto& GetDialogueEventScripts() { return Tables().DialogueEvent; }
List<Ref<DialogueEventScript>> GetDialogueEventScripts(std::int32_t bundle, Defines::TimeEventType type);

}  // namespace DataManager
