#pragma once
// The languages that a device may be set to.
#include "client.hpp"

namespace Languages {

std::string_view CodeOf(Defines::SystemLanguage language);  // "fr"; that of English where there is none
Defines::SystemLanguage OfDevice();                         // as its settings say

}  // namespace Languages
