#pragma once
// What the popup rules know of a type before it opens.
#include "client.hpp"

namespace PopupTypes {

bool IsWindow(Define::EPOPUP_TYPE type);         // leaves the popups under it alone
bool OnlyOnce(Define::EPOPUP_TYPE type);         // refused while one is open
bool IsReused(Define::EPOPUP_TYPE type);         // an open one is filled again
bool StopsGame(Define::EPOPUP_TYPE type);        // fields and idle battles stand still meanwhile
bool MustStopGame(Define::EPOPUP_TYPE type);     // and so do the battles of all other modes
Defines::ContentsOpenType LockedContent(Define::EPOPUP_TYPE type);  // None: never locked

}  // namespace PopupTypes
