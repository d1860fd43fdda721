/*
 * Narrows the dialogue table to rows whose bundle and event type both match, leaving out the
 * bundle's other types.
 */
#include "state/events/dialogue_event.hpp"

using namespace Defines;

namespace DataManager {

List<Ref<DialogueEventScript>> GetDialogueEventScripts(std::int32_t bundle, TimeEventType type) {
  return Tables().DialogueEvent.All(&DialogueEventScript::bundle, bundle,
                                    [=](auto& row) { return row.eventType == type; });
}

}  // namespace DataManager
