#pragma once
// Opens a tooltip at the widget that was touched; the next touch anywhere closes it.
#include "model/popups/common.hpp"

void ShowTipAt(const Node& touched, const Ref<PBToolTipTouchOff>& tip);
