#pragma once
// The languages that a device may be set to.
#include "client.hpp"

namespace Languages {

std::string_view CodeOf(Defines::SystemLanguage language);  // "fr"; that of English where there is none
std::string_view CodeOf(std::string_view name);             // by the language's name
Defines::SystemLanguage OfDevice();                         // as its settings say

}  // namespace Languages
