#pragma once
// Popups whose type depends on what they are for.
#include "core/managers.hpp"

void ShowIndependentPopupEvent(Defines::TimeEventType event, int eventSubID);  // nothing for a negative id
void ShowSelectServerPopup(Ref<PopupArg> servers);
