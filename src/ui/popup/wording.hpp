#pragma once
// Records often bring either a text or the number of one.
#include "core/managers.hpp"

inline std::string WordingOf(const Text& text, int stringID) {
  return text.empty() ? Managers::String().GetString(stringID) : text.str();
}
