#pragma once
// Popups on the packed content, without a server: for a look at one, and for tests of all.
#include "core/managers.hpp"

namespace ShowRoom {
Task<> Open();                     // bundles, texts and tables, straight from where the build packs them
std::optional<Define::EPOPUP_TYPE> Find(std::string_view popup);  // a tooltip stands in a popup of its own
void Pop(std::string_view popup);  // with its example
bool IsTooltip(std::string_view name);
Ref<PopupArg> Tooltip(Define::ETOOLTIP_TYPE type);  // of something that the example player knows
void EnterPlayer();                // somebody who owns what the examples show
}
