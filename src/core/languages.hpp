#pragma once
// The languages that a device may be set to.
#include "client.hpp"

namespace Languages {

// Where the one in use is stored. It outlasts a sign-out, which forgets the options.
inline constexpr const char* InUse = "HLV_LOCAL_LANGUAGE_OPTION";

std::string_view CodeOf(Defines::SystemLanguage language);  // "fr"; that of English where there is none
Defines::SystemLanguage OfDevice();                         // as its settings say

}  // namespace Languages
