#pragma once
// Popups whose type depends on what they are for.
#include "core/request_guard.hpp"

void ShowIndependentPopupEvent(Defines::TimeEventType event, int eventSubID);  // nothing for a negative id
Task<> ShowYsolaMissions(RequestGuard& asked);  // renewed; a notice when their event is over
void ShowSelectServerPopup(Ref<PopupArg> servers);
