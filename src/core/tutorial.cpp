/*
 * Converts tutorial event types to names and back by searching a table that is generated from the
 * same list as the enum.
 */
#include "core/tutorial.hpp"

static constexpr std::pair<std::string_view, TutorialEventType> Names[] = {
#define EVENT(name, number) {#name, TutorialEventType::name},
#include "core/tutorial_events.inc"
#undef EVENT
};

std::string_view EnumName(TutorialEventType type) {
  for (auto& [name, value] : Names)
    if (value == type) return name;
  return {};
}
bool EnumFromName(std::string_view name, TutorialEventType& type) {
  for (auto& [known, value] : Names)
    if (known == name) return type = value, true;
  // An unknown name leaves type untouched.
  return false;
}
